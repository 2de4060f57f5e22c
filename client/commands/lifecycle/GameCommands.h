#pragma once

#include "client/ports/commands/Lifecycle.h"

namespace ulvar {

/// Makes the commands that put games on the screen and take them off again. While one of them runs, the dispatcher
/// starts nothing else, so nobody is asked anything before the game is to be seen. One that fails has left the screen
/// behind its curtain, from where the program leads back to the menu.
class GameCommands : public ports::GameLifecycle {
public:
    CommandPtr DisplayStartGame(const NewGame& game) override;
    CommandPtr DisplayReadyToPlay(const Guid& gameId) override;

    CommandPtr DisplayReloadGame(const GamePtr& game, bool isLocal) override;
    CommandPtr DisplayReloadGameAsItIs(const GamePtr& game, bool isLocal) override;
    CommandPtr DisplayLastTurnOf(const GamePtr& game) override;
    CommandPtr DisplayUnlockReload(std::function<void()> unlock, DateTime timeLeft) override;

    CommandPtr DisplayReplayGame(const GameReplayData& data) override;
    CommandPtr InteractionAdvanceReplay() override;

    CommandPtr DisplaySetDueTime(const Guid& gameId, const Dictionary<Guid, TimeSpan>& quotas,
                                 const Dictionary<Guid, DateTime>& dueTimes) override;

    CommandPtr RequestBackToMenu(bool toRunning, MenuTab tab) override;
    CommandPtr RequestChangeGame(const Guid& gameId) override;
    CommandPtr RequestSurrender(const Guid& surrenderId, const Guid& gameId) override;
    CommandPtr DisplaySurrender(const Guid& surrenderId, const Guid& gameId) override;
    CommandPtr DisplayEndOfGameRanking(const std::vector<MatchResult>& eloRanks, const Guid& gameId) override;

private:
    /// The step of a replay that waits for its turn. One is enough while it plays by itself.
    std::weak_ptr<ICommand> nextStep_;
};

}  // namespace ulvar
