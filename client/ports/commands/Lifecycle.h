/*
 * Each operation builds a command and leaves the work to that command's Execute, which runs when
 * its turn in the queue comes. Until a class overrides an operation, it ignores its arguments and
 * returns a command that ends at once. A caller can therefore queue the result without a null
 * check, even when no room implements the port.
 */
#pragma once

#include "client/ports/Command.h"
#include "client/ports/Games.h"
#include "client/ports/menu/Start.h"
#include "rules/protocol/OnlineGames.h"

namespace ulvar::ports {

/// The commands that start, reload, replay and leave games. The dispatcher queues them.
class GameLifecycle : public Port<GameLifecycle> {
public:
    // Passed by reference, while the command runs after the call has returned, so an override must
    // copy what its command needs.
    struct NewGame {
        bool Local = false;
        // The type is qualified because the member has the same name; the braces keep the value
        // from being indeterminate.
        ulvar::GameType GameType{};
        std::vector<Guid> AiPlayers;
        std::vector<PlayerIdNamePic> PlayerIdNamePics;
        std::vector<Guid> LocalPlayers;
        Guid GameId;
        int TurnTimeInMinutes = 0;
        // Null unless the caller sets it.
        std::shared_ptr<IAdditionalGameData> AdditionalGameData;
    };
    virtual CommandPtr DisplayStartGame(const NewGame& game) { return Nothing(); }
    virtual CommandPtr DisplayReadyToPlay(const Guid& gameId) { return Nothing(); }
    virtual CommandPtr DisplayReloadGame(const GamePtr& game, bool isLocal) { return Nothing(); }
    /// Without the moves that have been played since the user's turn.
    virtual CommandPtr DisplayReloadGameAsItIs(const GamePtr& game, bool isLocal) { return Nothing(); }
    /// An online game with the last turn that was recorded, whoever has played it.
    virtual CommandPtr DisplayLastTurnOf(const GamePtr& game) { return Nothing(); }
    virtual CommandPtr DisplayReplayGame(const GameReplayData& data) { return Nothing(); }
    virtual CommandPtr InteractionAdvanceReplay() { return Nothing(); }
    virtual CommandPtr DisplaySurrender(const Guid& surrenderId, const Guid& gameId) { return Nothing(); }
    virtual CommandPtr DisplayEndOfGameRanking(const std::vector<MatchResult>& eloRanks, const Guid& gameId) {
        return Nothing();
    }
    virtual CommandPtr DisplaySetDueTime(const Guid& gameId, const Dictionary<Guid, TimeSpan>& quotas,
                                         const Dictionary<Guid, DateTime>& dueTimes) {
        return Nothing();
    }
    // The default drops `unlock` without calling it.
    virtual CommandPtr DisplayUnlockReload(std::function<void()> unlock, DateTime timeLeft) { return Nothing(); }
    virtual CommandPtr RequestBackToMenu(bool toRunning, MenuTab tab) { return Nothing(); }
    virtual CommandPtr RequestChangeGame(const Guid& gameId) { return Nothing(); }
    virtual CommandPtr RequestSurrender(const Guid& surrenderId, const Guid& gameId) { return Nothing(); }

protected:
    // Makes a new command for each call, so no two queue entries share one.
    static CommandPtr Nothing() {
        struct Command : ICommand {
            // The promise has already ended, so the next command needn't wait.
            Promise<> Execute() override { return Resolved(); }
        };
        return std::make_shared<Command>();
    }
};

}  // namespace ulvar::ports
