/*
 * Scores a copy of the game as if it ended at once and keeps the outcome as scores by player and
 * rankings by final scoring. The constructor does the counting in a fixed order: bonuses first,
 * then each player's score, then the rankings, which read values from the scored copy. BestFirst
 * sorts the stored scores later without counting again.
 */
#include "client/game/end/Standings.h"

#include "rules/actions/FinalScoring.h"

#include <algorithm>

namespace ulvar {

Standings::Standings(const Game& game) {
    Game scored(game, false, false);
    for (int scoring = 0; scoring < 2; scoring++) GameLogicController::CalculateEndBonuses(scored, scoring);
    GameLogicController::CalculateResearchBonuses(scored);
    GameLogicController::CalculateResourceBonuses(scored);
    for (const Guid& seat : scored.PlayerGuidsSorted) {
        Player& player = scored.Players[seat];
        player.ScorePlayer();
        Scores.Set(seat, player.ScoreDetail);
        if (player.DroppedOut) gaveUp_.push_back(seat);
    }
    for (std::size_t i = 0; i < FinalScorings.size(); i++) FinalScorings[i] = RankingOf(scored, i);
}

std::vector<Standings::Place> Standings::RankingOf(const Game& scored, std::size_t finalScoring) {
    std::vector<Place> ranking;
    for (const Guid& seat : scored.PlayerGuidsSorted) {
        const Player& player = scored.Players[seat];
        ranking.push_back(
            {seat, player.currentEndScoringValues[finalScoring], player.ScoreDetail.EndBonusScores[finalScoring]});
    }
    std::ranges::stable_sort(ranking, std::greater{}, &Place::Value);
    if (ranking.size() == 2) {
        const auto scoring = static_cast<std::size_t>(scored.EndScorings[finalScoring]);
        const int neutral = scored.AllEndScorings.at(scoring)->NeutralAmount;
        const auto below = std::ranges::find_if(ranking, [&](const Place& place) { return place.Value < neutral; });
        // With a neutral amount of 5, values 7 and 4 put the neutral competitor at index 1, with
        // the reward for that index. Values 7 and 5 are a tie, so it goes in behind the 5 and
        // takes that player's points instead.
        const bool isTied = below != ranking.begin() && std::prev(below)->Value == neutral;
        const int points =
            isTied ? std::prev(below)->Points
                   : GameLogicController::FinalScoringRewards.at(static_cast<std::size_t>(below - ranking.begin()));
        ranking.insert(below, {Guid::Empty, neutral, points});
    }
    // The scoring for least research counts in negative numbers, which are shown without the sign.
    for (Place& place : ranking) place.Value = std::abs(place.Value);
    return ranking;
}

std::vector<Guid> Standings::BestFirst() const {
    std::vector<Guid> order;
    for (const auto& [id, score] : Scores) order.push_back(id);
    // Pairs compare their first halves first, so a player who stayed with 90 points comes before
    // one who gave up with 120.
    std::ranges::stable_sort(order, std::greater{},
                             [&](const Guid& id) { return std::pair(!Contains(gaveUp_, id), Scores[id].TotalScore); });
    return order;
}

}  // namespace ulvar
