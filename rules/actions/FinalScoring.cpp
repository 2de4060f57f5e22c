/*
 * Works out the points given at the end of the game and ranks the players by their totals.
 * EndPhase runs the two tile bonuses, then research and resources, and only then sorts the totals
 * to report the result and the ranks. The bonus calculations overwrite their entries in
 * ScoreDetail instead of adding to them, so running them again does no harm. For a tile, the
 * players' counts are sorted and the rewards shared out by place.
 */
#include "rules/actions/FinalScoring.h"

#include "rules/base/ExactSort.h"
#include "rules/board/Federations.h"
#include "rules/economy/PlayerController.h"

#include <numeric>

namespace ulvar::GameLogicController {

namespace {

// A value with its owner; an empty id stands for the neutral competitor in a game of two.
template <class Value>
struct Standing {
    Guid id;
    Value value;
};

template <class Value>
void SortHighestFirst(std::vector<Standing<Value>>& standings) {
    ExactSort(standings, [](const auto& a, const auto& b) { return b.value <=> a.value; });
}

int SumOfResearch(const Player& player) {
    return std::accumulate(player.ResearchLevels.begin(), player.ResearchLevels.end(), 0);
}

int CountForEndScoring(const Game& game, const Player& player, SpecificEndScoring scoring) {
    switch (scoring) {
    case SpecificEndScoring::Structures: return MapController::NumberOfStructures(player);
    case SpecificEndScoring::StructuresInFederation: return MapController::NumberOfStructuresInFederations(player);
    case SpecificEndScoring::PlanetTypes: return MapController::NumberOfDifferentPlanetTypes(game.Map, player, true);
    case SpecificEndScoring::VessaPlanets:
        return MapController::NumberOfPlanetsOfType(game.Map, player, PlanetType::Vessa, true);
    case SpecificEndScoring::Sectors: return MapController::NumberOfOccupiedSectors(game.Map, player);
    case SpecificEndScoring::Satellites: return MapController::NumberOfSatellites(game.Map, player, true);
    case SpecificEndScoring::Research: return SumOfResearch(player);
    // Negated so that sorting the highest first puts the least research in front: sums of 5 and 9
    // become -5 and -9.
    case SpecificEndScoring::LeastResearch: return -SumOfResearch(player);
    case SpecificEndScoring::COUNT_WITH_CHALLENGES: break;
    }
    throw RulesError("Don't recognize end scoring");
}

/// Fills the position lists and hands out the rewards; tied players share those of the places they take.
void RewardPositions(Game& game, int bonusIndex, const std::vector<Standing<int>>& standings) {
    auto& rankings = game.FinalBonusRankings.at(bonusIndex);
    const std::size_t places = std::min<std::size_t>(standings.size(), rankings.size());
    for (std::size_t place = 0; place < places;) {
        std::size_t next = place;
        int reward = 0;
        // Runs to the end of the tie, even past the last place to be filled. Counts of 9, 7, 7 and
        // 4 give 18, then (12 + 6) / 2 = 9 each, then 0.
        while (next < standings.size() && standings[next].value == standings[place].value)
            reward += FinalScoringRewards.at(next++);
        const int share = reward / static_cast<int>(next - place);
        for (std::size_t i = place; i < next; ++i) {
            // Tied players are all listed under the first place they share; the other places of
            // the tie stay empty.
            rankings[place].push_back(standings[i].id);
            // The neutral competitor uses up a place and its reward, but has no player entry to
            // write to.
            if (!standings[i].id.IsEmpty())
                game.Players[standings[i].id].ScoreDetail.EndBonusScores.at(bonusIndex) = share;
        }
        place = next;
    }
}

}  // namespace

void EndPhase(Game& game, IUlvarMessageManager& messageManager) {
    game.GamePhase = GamePhase::EndPhase;
    // Remembers the earlier state, so that a second run doesn't count the win again in the
    // winner's statistics.
    const bool hasEndedBefore = std::exchange(game.MetaGameInfos.GameEnded, true);
    CalculateEndBonuses(game, 0);
    CalculateEndBonuses(game, 1);
    CalculateResearchBonuses(game);
    CalculateResourceBonuses(game);

    std::vector<Standing<float>> standings;
    for (auto& [id, player] : game.Players)
        standings.push_back({id, player.DroppedOut ? Player::DroppedOutScore : player.ScorePlayer()});
    SortHighestFirst(standings);

    Player& winner = game.Players[standings.at(0).id];
    if (winner.Faction != Faction::None && !hasEndedBefore) ++winner.Stats.WonAsFaction[winner.Faction];

    if (game.CurrentChallenge != ChallengeType::NONE) {
        messageManager.DisplayChallengeResult(game.CurrentChallenge, PassedChallenge(game));
    } else {
        std::vector<Guid> scoreorder;
        for (const auto& standing : standings) scoreorder.push_back(standing.id);
        messageManager.DisplayVictory(scoreorder);
    }

    std::vector<std::pair<Guid, double>> lowestFirst;
    // Walked backwards because CalculateEloPosition expects the lowest value first.
    for (auto standing = standings.rbegin(); standing != standings.rend(); ++standing)
        lowestFirst.emplace_back(standing->id, standing->value);
    game.MetaGameInfos.PlayerIdRankDictionary = CalculateEloPosition(lowestFirst);
}

Dictionary<Guid, int> CalculateEloPosition(const std::vector<std::pair<Guid, double>>& lowestFirst) {
    Dictionary<Guid, int> ranks;
    int rank = 0;
    for (std::size_t i = 0; i < lowestFirst.size(); ++i) {
        // Each new value raises the rank by one, however many shared the last: 50, 50 and 70 get
        // 0, 0 and 1. This compares neighbours alone, so it depends on sorted input.
        if (i > 0 && lowestFirst[i].second > lowestFirst[i - 1].second) ++rank;
        ranks.Set(lowestFirst[i].first, rank);
    }
    return ranks;
}

void CalculateEndBonuses(Game& game, int bonusIndex) {
    // RewardPositions appends to these lists, so the entries of an earlier run must go first.
    for (auto& position : game.FinalBonusRankings.at(bonusIndex)) position.clear();

    const auto scoring = static_cast<SpecificEndScoring>(game.EndScorings.at(bonusIndex));
    std::vector<Standing<int>> standings;
    for (auto& [id, player] : game.Players) {
        RefreshEndScoringValues(game, player, bonusIndex);
        player.ScoreDetail.EndBonusScores.at(bonusIndex) = 0;
        const int count = player.currentEndScoringValues.at(bonusIndex);
        // A count of 0 earns no place, except for the least research, where 0 is the best result
        // there is.
        if (count != 0 || scoring == SpecificEndScoring::LeastResearch) standings.push_back({id, count});
    }
    if (game.Players.size() == 2) standings.push_back({Guid::Empty, game.AllEndScorings.at(+scoring)->NeutralAmount});

    SortHighestFirst(standings);
    RewardPositions(game, bonusIndex, standings);
}

void RefreshEndScoringValues(const Game& game, Player& player, int bonusIndex) {
    const auto scoring = static_cast<SpecificEndScoring>(game.EndScorings.at(bonusIndex));
    player.currentEndScoringValues.at(bonusIndex) = CountForEndScoring(game, player, scoring);
}

void CalculateResearchBonuses(Game& game) {
    for (auto& [id, player] : game.Players) {
        player.ScoreDetail.ResearchScore = 0;
        // Levels 3, 4 and 5 give 4, 8 and 12 points; the max keeps lower levels from taking points
        // away.
        for (const int level : player.ResearchLevels) player.ScoreDetail.ResearchScore += std::max(0, 4 * level - 8);
    }
}

void CalculateResourceBonuses(Game& game) {
    for (auto& [id, player] : game.Players) {
        const int left = player.Resources[Resource::Credits] + player.Resources[Resource::Ore] +
                         player.Resources[Resource::Knowledge] + player.Resources[Resource::QIC] +
                         PlayerController::MaxPowerSpend(player, true, 0);
        const bool betterRate = Contains(player.FederationTileIds, +SpecificFederation::Score4QIC2EndResourceBonus);
        // Integer division drops the remainder: 11 left give 3 points, or 5 at the better rate.
        player.ScoreDetail.ResourceScore = left / (betterRate ? 2 : 3);
    }
}

bool HasEndGameScoring(const Game& game, SpecificEndScoring endScoring) {
    return Contains(game.EndScorings, +endScoring);
}

int RoundsUntilRoundScoring(const Game& game, SpecificRoundScoring roundScoring) {
    // Rounds are indexed from 0 to 5. At index 2, a scoring found at index 4 gives 2.
    for (int round = game.CurrentRoundIndex; round < 6; ++round)
        if (game.RoundScorings.at(round) == +roundScoring) return round - game.CurrentRoundIndex;
    return -1;
}

}  // namespace ulvar::GameLogicController
