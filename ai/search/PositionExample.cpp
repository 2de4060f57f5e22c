/*
 * Makes the examples that networks learn from: the position as counts or packed flags, and later
 * how the game ended for each player.
 */
#include "ai/search/PositionExample.h"

#include "ai/nn/Flags.h"
#include "ai/search/PositionInputs.h"
#include "rules/model/JsonForm.h"


namespace ulvar {
namespace {

std::array<int, PlayerResult::NumPoints> PointsOf(const Player& player) {
    const UlvarScoreDetail& score = player.ScoreDetail;
    // The total has to come first, because NetworkParts::TotalsOf reads only that entry.
    return {score.TotalScore,       score.EndBonusScores[0] + score.EndBonusScores[1],
            score.RoundBonusScore,  score.ResearchScore,
            score.FederationsScore, score.AdvancedTechScore + score.StandardTechScore,
            score.RoundBoosterScore};
}

}  // namespace

PositionExample PositionExample::Of(const Game& game, QuestionKind question, NetworkType type) {
    PositionExample example;
    example.Round = std::max(0, game.CurrentRoundIndex);
    if (type == NetworkType::Simple) {
        // Simple networks get counts for each player, and Seats and Flags stay empty.
        for (const auto& [id, player] : game.Players) example.Counts.push_back(PositionInputs::CountsFor(game, player));
        return example;
    }
    // FlagsFor describes players in this same order, so Seats tells whose block of flags is whose.
    for (const Guid& player : PositionInputs::PlayerOrder(game))
        example.Seats.push_back(IndexOf(game.PlayerGuidsSorted, player));
    example.Flags = nn::Pack(PositionInputs::FlagsFor(game, question));
    return example;
}

std::vector<PlayerResult> PositionExample::ResultsOf(const Game& endedGame) {
    std::vector<PlayerResult> results;
    // The means must be complete before any difference is taken, hence two passes over the
    // players. Totals of 150, 120 and 90 have the mean 120 and become 30, 0 and -30.
    std::array<float, PlayerResult::NumPoints> means{};
    for (const auto& [id, player] : endedGame.Players)
        for (std::size_t i = 0; int points : PointsOf(player))
            means[i++] += static_cast<float>(points) / static_cast<float>(endedGame.Players.size());
    for (const auto& [id, player] : endedGame.Players) {
        PlayerResult& result = results.emplace_back();
        for (std::size_t i = 0; int points : PointsOf(player))
            result.Points.push_back(static_cast<float>(points) - means[i++]);
        result.Hexes = Bitboard::bitlist(player.StructureBitboards[Structure::ALL]);
    }
    return results;
}

ULVAR_JSON(std::vector<PositionExample>)

}  // namespace ulvar
