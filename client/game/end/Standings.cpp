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
    std::vector<int> points;
    int next = 18;
    for (const std::vector<Guid>& tied : scored.FinalBonusRankings[finalScoring]) {
        int sum = 0;
        for (std::size_t i = 0; i < tied.size(); i++, next -= 6) sum += std::max(next, 0);
        for (const Guid& id : tied) {
            points.push_back(sum / static_cast<int>(tied.size()));
            if (!id.IsEmpty()) ranking.push_back({id, scored.Players[id].currentEndScoringValues[finalScoring]});
        }
    }
    for (const Guid& seat : scored.PlayerGuidsSorted) {
        const bool isListed = std::ranges::find(ranking, seat, &Place::PlayerId) != ranking.end();
        if (!isListed) ranking.push_back({seat, scored.Players[seat].currentEndScoringValues[finalScoring]});
    }
    if (scored.PlayerGuidsSorted.size() == 2) {
        const auto scoring = static_cast<std::size_t>(scored.EndScorings[finalScoring]);
        const int neutral = scored.AllEndScorings.at(scoring)->NeutralAmount;
        const auto below = std::ranges::find_if(ranking, [&](const Place& place) { return place.Value < neutral; });
        ranking.insert(below, {Guid::Empty, neutral});
    }
    for (std::size_t i = 0; i < ranking.size(); i++) ranking[i].Points = i < points.size() ? points[i] : 0;
    // Least research counts downwards, and is shown without its sign.
    for (Place& place : ranking) place.Value = std::abs(place.Value);
    return ranking;
}

std::vector<Guid> Standings::BestFirst() const {
    std::vector<Guid> order;
    for (const auto& [id, score] : Scores) order.push_back(id);
    std::ranges::stable_sort(order, std::greater{},
                             [&](const Guid& id) { return std::pair(!Contains(gaveUp_, id), Scores[id].TotalScore); });
    return order;
}

}  // namespace ulvar
