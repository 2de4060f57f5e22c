/*
 * Brings a stored online game back to its position by playing it again. The order is fixed: seats
 * and settings go in first, then the game starts, then the recorded messages run through a
 * ReloadMessageManager, and last the stored times and waiting answers replace what the replay
 * left. The settings object is shared between the game and RestoreTimes, so what is written there
 * at the end shows in the game.
 */
#include "rules/engine/RecordedGame.h"

#include "rules/engine/GameLogicController.h"
#include "rules/engine/ReloadMessageManager.h"

namespace ulvar {
namespace {

/// What the rules read has to be there before the game starts.
void SetUpSeatsAndVersion(Game& game, const TurnStepAdditionalDataTuple& stored,
                          std::shared_ptr<UlvarAdditionalData> settings) {
    NetworkGameInfos& infos = game.NetworkGameInfos.emplace();
    infos.AdditionalGameData = std::move(settings);
    infos.Ready = stored.ReadyPlayers;
    infos.Version = stored.Version;
    infos.EloMatchResults = stored.EloMatchResults;
    infos.PureAIPlayers = stored.PureAIPlayers.value_or(std::vector<Guid>{});
    // No message tells of those who were computer players from the start.
    for (const Guid& player : *infos.PureAIPlayers) game.Players[player].IsAI = true;
}

void PlayAgain(Game& game, const std::vector<TurnStep>& turns) {
    ReloadMessageManager port(game);
    for (const TurnStep& turn : turns)
        for (std::size_t i = 0; i < turn.Actions.size(); ++i) {
            // The missing message is thrown inside the try, so it is reported with its index too.
            // The index starts again at 0 in each turn: the third message of the second turn is
            // reported as 2.
            try {
                if (!turn.Actions[i]) throw RulesError("A message is missing");
                port.HandleMessage(*turn.Actions[i]);
            } catch (const std::exception& error) {
                throw RulesError("Reloadexception at index: " + std::to_string(i) + ": " + error.what());
            }
        }
}

/// The due times that the platform keeps. What playing again made of them does not count.
void RestoreTimes(Game& game, const TurnStepAdditionalDataTuple& stored, UlvarAdditionalData& settings) {
    MetaGameInfos& infos = game.MetaGameInfos;
    infos.CurrentMessageSequence = settings.CurrentSequenceNumber;
    infos.AdditionalTimePerTurn = TimeSpan::FromMinutes(stored.AdditionalTimePerTurnInMinutes);
    infos.PlayerTurnTimeQuotas = stored.PlayerTurnTimeQuotas.value_or(Dictionary<Guid, TimeSpan>{});
    // Emptied first, so no due time from the replay survives for a player whom the settings don't
    // name, or when they have no due times at all.
    infos.PlayerDueTimes.clear();
    if (settings.PlayerDueTimes)
        for (const auto& [player, ticks] : *settings.PlayerDueTimes)
            infos.PlayerDueTimes.Set(player, {ticks, DateTimeKind::Utc});

    if (infos.GameEnded) return;
    // Awaited input goes before awaited ends of turns, and the first in the list counts. If A owes
    // an answer and B an end of turn, A's due time becomes the next one.
    const auto& awaited =
        game.AwaitingInputFromPlayers.empty() ? game.AwaitingEndTurnFromPlayers : game.AwaitingInputFromPlayers;
    if (!awaited.empty()) settings.NextTurnDueTime = infos.PlayerDueTimes[awaited.front()].Ticks;
}

}  // namespace

Game RebuildGame(const TurnStepAdditionalDataTuple& stored, Clock utcNow) {
    return RebuildGame(stored, GameLogicController::CreateNewGame(OwnSettings(stored.AdditionalGameData), utcNow));
}

Game RebuildGame(const TurnStepAdditionalDataTuple& stored, Game game) {
    const auto settings = std::make_shared<UlvarAdditionalData>(OwnSettings(stored.AdditionalGameData));
    // The start hands out time quotas, so the time per turn is set before it. RestoreTimes sets it
    // once more after the replay.
    game.MetaGameInfos.AdditionalTimePerTurn = TimeSpan::FromMinutes(stored.AdditionalTimePerTurnInMinutes);
    game.TurnSteps = stored.TurnSteps;
    AddMissingGameIds(game);
    SetUpSeatsAndVersion(game, stored, settings);

    UlvarDummyMessageManager nobody;
    GameLogicController::StartGame(game, nobody);
    // The replay reads the stored messages, not the game's copies with the added ids. That makes
    // no difference, because the port ignores the ids.
    if (stored.TurnSteps) PlayAgain(game, *stored.TurnSteps);

    RestoreTimes(game, stored, *settings);
    game.TIdPre = stored.Etag;
    game.StoredOfflineActions = stored.StoredOfflineActions;
    return game;
}

void AddMissingGameIds(Game& game) {
    if (!game.TurnSteps) return;
    for (TurnStep& turn : *game.TurnSteps)
        for (auto& message : turn.Actions) {
            // A missing message stays in the list as it is; PlayAgain is where it fails.
            if (!message || !message->GameId.IsEmpty()) continue;
            // The record shares the message, and another thread may be reading it.
            message = message->Copy();
            message->GameId = game.Id;
        }
}

}  // namespace ulvar
