/*
 * Condenses a full Game into the compact record shown in lists of games. Summarize copies the ids,
 * times and seats, and has SummarizeState build the state of map and scores; SummarizeLocal adds
 * the unoccupied planets to that result. The game is only read, and the summary does not follow
 * later changes to it.
 */
#include "rules/protocol/GameSummary.h"

namespace ulvar {
namespace {

PlayerIdNamePic SeatOf(const Player& player) {
    return {.Id = player.Id,
            .Name = player.Name,
            .AvatarElements = player.AvatarElements,
            .AvatarRank = player.AvatarRank,
            .ImageUrl = player.ImageUrl,
            .isAI = player.IsAI};
}

/// Once the game is over, what the ranking says.
float ScoreOf(const Game& game, const Player& player) {
    if (!game.MetaGameInfos.GameEnded) return player.Score;
    // A player who dropped out gets the fixed score even if the total says 140; anyone else gets
    // 140 as a float.
    return player.DroppedOut ? Player::DroppedOutScore : static_cast<float>(player.ScoreDetail.TotalScore);
}

CompactGameState SummarizeState(const Game& game) {
    CompactGameState state;
    state.HexesInPlay = game.Map.HexesInPlay;
    state.SectorLocationsInPlay = game.Map.SectorLocationsInPlay;
    // Creates the list before the loop pushes into it; with no hexes in play it stays present and
    // empty.
    state.HexesFaction.emplace();
    for (int hex : game.Map.HexesInPlay) {
        // One entry per hex in the order of HexesInPlay, so equal positions belong together. With
        // hexes 4 and 9 in play and 9 unowned, the second entry is Faction::None. The empty owner
        // is tested first because it names no player to look up.
        const Guid& owner = game.Map.Hexes[hex].PrimaryOwner;
        state.HexesFaction->push_back(+(owner.IsEmpty() ? Faction::None : game.Players[owner].Faction));
    }
    state.MapWidth = UlvarMap::MAP_WIDTH;
    state.Players.emplace();
    // Follows the sorted ids, whereas the seats in Summarize follow the order of game.Players.
    for (const Guid& id : game.PlayerGuidsSorted) {
        const Player& player = game.Players[id];
        state.Players->Set(id, {player.Faction, ScoreOf(game, player)});
    }
    state.RoundIndex = game.CurrentRoundIndex;
    state.Challenge = game.CurrentChallenge;
    state.ChallengeStars = game.CurrentChallengeStars;
    return state;
}

}  // namespace

CompactGame Summarize(const Game& game) {
    CompactGame summary;
    summary.Id = game.Id;
    // Players who owe an input come first. If A owes one and B only has to end the turn, the list
    // holds A; once no input is awaited, it holds B.
    summary.CurrentPlayers =
        game.AwaitingInputFromPlayers.empty() ? game.AwaitingEndTurnFromPlayers : game.AwaitingInputFromPlayers;
    summary.GameType = game.MetaGameInfos.GameType;
    summary.PlayerDueTimes = game.MetaGameInfos.PlayerDueTimes;
    summary.Players.emplace();
    for (const auto& [id, player] : game.Players) summary.Players->push_back(SeatOf(player));
    summary.GameEnded = game.MetaGameInfos.GameEnded;
    summary.GameState = std::make_shared<CompactGameState>(SummarizeState(game));
    // A game without network infos gets no ready list and an empty competition id.
    summary.ReadyPlayers = game.NetworkGameInfos ? game.NetworkGameInfos->Ready : std::nullopt;
    summary.CompetitionId = game.NetworkGameInfos ? game.NetworkGameInfos->Competition : Guid::Empty;
    return summary;
}

LocalGameSummary SummarizeLocal(const Game& game) {
    // Turns the bitboard into a list of the positions that are set.
    return {Summarize(game), Bitboard::bitlist(game.Map.UnoccupiedPlanetBitboard)};
}

}  // namespace ulvar
