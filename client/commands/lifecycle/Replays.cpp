#include "client/commands/core/Dispatcher.h"
#include "client/commands/core/GameHolder.h"
#include "client/commands/core/Lifecycle.h"
#include "client/commands/core/MessageManager.h"
#include "client/commands/lifecycle/OntoScreen.h"
#include "client/ports/game/History.h"
#include "client/ports/game/Screen.h"
#include "client/ports/online/PushedMessages.h"
#include "rules/engine/GameLogicController.h"
#include "rules/engine/RecordedGame.h"

namespace ulvar {

namespace {

constexpr int ReplayTurnMinutes = 30;

/// The recorded game before its first move. No seat is played on this device, because the recorded messages give the
/// answers.
GamePtr FirstPosition(const GameReplayData& data) {
    UlvarAdditionalData settings = OwnSettings(data.AdditionalGameData);
    const auto seats = std::exchange(settings.SortedPlayerNamePairs, std::vector<PlayerIdNamePic>());
    settings.GameType = GameType::Replay;
    settings.GameId = data.GameId;
    settings.TurnTimeInMinutes = ReplayTurnMinutes;
    for (const Guid& id : data.PlayerOrder) {
        const ReplayPlayerInfo& player = data.PlayerDict[id];
        settings.SortedPlayerNamePairs->push_back({.Id = id,
                                                   .Name = player.Name,
                                                   .AvatarElements = player.AvatarElements,
                                                   .AvatarRank = player.AvatarRank,
                                                   .ImageUrl = player.ProfilePic});
    }
    const auto game = std::make_shared<Game>(GameLogicController::CreateNewGame(settings, FrameLoop::UtcNow));
    // The rules need to know the computer players. When the computer takes over a seat later, a message tells of it.
    for (const PlayerIdNamePic& seat : seats.value_or(std::vector<PlayerIdNamePic>())) {
        if (seat.isAI) game->Players[seat.Id].IsAI = true;
    }
    game->NetworkGameInfos.emplace().Version = data.Version;
    game->TurnSteps = data.TurnSteps;
    AddMissingGameIds(*game);
    return game;
}

struct DisplayReplayGameCommand final : ICommand {
    explicit DisplayReplayGameCommand(const GameReplayData& data) : Data(data) {}

    GameReplayData Data;

    Promise<> Execute() override {
        GameHolder::Instance().Games[Data.GameId] = {.Data = FirstPosition(Data), .IsLocal = true};
        GameHolder::Instance().SetCurrentGameGuid(Data.GameId);
        return OntoScreen::Open(Data.GameId, Begin);
    }

    static void Begin() {
        GameLogicController::StartGame(*GameHolder::Instance().CurrentGame().Data, MessageManager::Instance());
        ports::MainGameScreenManager::Instance().BeginPlaying();
        ports::ReplayManager& replay = ports::ReplayManager::Instance();
        replay.TurnStepIndex = 0;
        replay.ActionIndex = 0;
        replay.SetPlaying(true);
        replay.ToggleControls(true);
        Lifecycle::InteractionAdvanceReplay();
    }
};

/// Plays recorded messages until one of them gives something to show. While the replay is paused, plays one message.
struct InteractionAdvanceReplayCommand final : ICommand {
    /// The step that waits in the dispatcher, if there is one.
    static inline std::weak_ptr<ICommand> Waiting;

    Promise<> Execute() override {
        Waiting.reset();
        const GamePtr game = GameHolder::Instance().CurrentGame().Data;
        ports::ReplayManager& replay = ports::ReplayManager::Instance();
        if (!game->TurnSteps) return Resolved();
        if (replay.TurnStepIndex >= static_cast<int>(game->TurnSteps->size())) {
            // The controls stay, and say that the game is over.
            replay.ToggleControls(true);
            return Resolved();
        }

        const bool somebodyLeaves = Dispatcher::Instance().NextRequest() != nullptr;
        const bool isComplete = !somebodyLeaves && PlayOn(game->TurnSteps->at(replay.TurnStepIndex), replay);
        if (isComplete) {
            replay.ActionIndex = 0;
            replay.TurnStepIndex++;
        }
        if (!isComplete && !replay.Playing()) return Resolved();
        // The next step is queued in the next frame, so that waiting requests get their turn before it.
        FrameLoop::Instance().NextFrame(&Dispatcher::Instance(), [game] {
            const GameData* current = GameHolder::Instance().CurrentGameOrNull();
            if (current && current->Data == game) Lifecycle::InteractionAdvanceReplay();
        });
        return Resolved();
    }

private:
    /// Plays messages of this turn, and returns whether the turn is over.
    static bool PlayOn(const TurnStep& turn, ports::ReplayManager& replay) {
        while (replay.ActionIndex < static_cast<int>(turn.Actions.size())) {
            const HalvexMessageBase& message = *turn.Actions[replay.ActionIndex];
            if (message.GameId != GameHolder::Instance().CurrentGameGuid()) return false;
            ports::LPManager::Instance().HandleMessage(message, true);
            replay.ActionIndex++;
            if (!replay.Playing() || !Dispatcher::Instance().AreQueuesEmpty()) return false;
        }
        return true;
    }
};

}  // namespace

void Lifecycle::DisplayReplayGame(const GameReplayData& data) {
    Dispatcher::Instance().TryDisplay(std::make_shared<DisplayReplayGameCommand>(data));
}

void Lifecycle::InteractionAdvanceReplay() {
    // One waiting step is enough while the replay plays by itself. While the replay is paused, each press counts.
    if (!InteractionAdvanceReplayCommand::Waiting.expired() && ports::ReplayManager::Instance().Playing()) return;
    const auto step = std::make_shared<InteractionAdvanceReplayCommand>();
    InteractionAdvanceReplayCommand::Waiting = step;
    Dispatcher::Instance().TryInteraction(step);
}

}  // namespace ulvar
