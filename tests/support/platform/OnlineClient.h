#pragma once

#include "rules/engine/ReloadMessageManager.h"
#include "tests/support/platform/HostedGame.h"

namespace ulvar {

/// A device on which a person plays an online game at random. It keeps a copy of the game up to date with the messages
/// that it gets, and asks for those it misses.
class OnlineClient {
public:
    OnlineClient(const Guid& account, HostedGame& host, int seed);

    /// Takes a message once, and only when it is the next one.
    void Receive(const std::string& message);
    /// After a connection was lost.
    void AskForMissingMessages() {
        host_.RequestGameMessages(account_, game_->MetaGameInfos.CurrentMessageSequence + 1);
    }

    /// Whether the copy waits for the person.
    bool IsAwaited() const;
    /// Plays the person's turn to its end and hands it in.
    void PlayTurn();
    /// Plays the person's turn on the copy alone, up to its end, and tells what was decided.
    std::vector<AIActionHolder> DecideTurn();

    const Guid& Account() const { return account_; }
    const Game& Copy() const { return *game_; }
    int NumReloads() const { return numReloads_; }

private:
    void Reload();

    Guid account_;
    HostedGame& host_;
    std::unique_ptr<Game> game_;
    std::optional<ReloadMessageManager> port_;
    std::unique_ptr<ComputerPlayer> decides_;
    SubtractiveRandom random_;
    std::vector<Guid> received_;
    int numReloads_ = -1;
};

}  // namespace ulvar
