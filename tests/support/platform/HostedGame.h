#pragma once

#include "server/BackendGameLogicController.h"
#include "tests/support/platform/PlayerRecords.h"

namespace ulvar {

/// An online game on the platform, without its network. Each command happens as a whole or, when it fails, not at all:
/// the game is then played again from its recorded messages. One thread at a time uses it.
class HostedGame {
public:
    using Signals = std::vector<std::shared_ptr<HalvexBaseSignal>>;

    /// A message on its way to a person's devices.
    struct Push {
        Guid Receiver;
        std::string Message;
    };

    /// Makes the computer player for the computer seats of a game.
    using ComputerMaker = std::function<std::shared_ptr<ComputerPlayer>(int level)>;

    /// Starts a new game. From then on its settings describe it. Those of the seats that are computer players come with
    /// their levels.
    HostedGame(Game game, const std::shared_ptr<IAdditionalGameData>& settings, const Dictionary<Guid, int>& computers,
               ComputerMaker makeComputer, PlayerRecords& records);
    HostedGame(const HostedGame&) = delete;
    HostedGame& operator=(const HostedGame&) = delete;

    // Commands of the people at the table. Each returns the number of the last recorded message.
    /// The same sending counts once: the player may be up again by the time it arrives a second time.
    int EndTurn(const Guid& account, const Signals& answers, const Guid& sending = {});
    int Surrender(const Guid& account);
    int EndGameBecauseOfDueTime(const Guid& account);

    /// The account is no more. The computer plays on for it.
    void Replace(const Guid& account);

    /// The account has accepted the game. It can be played before all have.
    void SetReady(const Guid& account);
    /// Keeps what the account plans for its next turn. The same sending counts once: it must not undo a later one.
    void SaveOfflineActions(const Guid& account, const Guid& sending, std::vector<AIActionHolder> actions);
    /// Pushes the game's messages again, from this number on.
    void RequestGameMessages(const Guid& account, int firstNumber);

    /// What a computer seat does in one turn, as the messages that tell of it.
    using ComputerTurn = std::vector<ServerMessageManager::Message>;
    /// Thinks about the next one, on any thread that keeps nobody waiting; nothing when no computer seat is awaited.
    std::function<ComputerTurn()> ThinkAboutComputerTurn();
    /// Plays it, unless the game has gone another way meanwhile.
    void PlayComputerTurn(const ComputerTurn& turn);
    /// Both at once; false when no computer seat is awaited.
    bool PlayComputerTurn();

    /// What was pushed since the last call, in order.
    std::vector<Push> TakePushes() { return std::exchange(pushes_, {}); }

    /// What a Steam session tells about its players; nothing in games without one.
    const Dictionary<Guid, std::string>& SteamStatus() const { return steamStatus_; }

    /// Called once, when the last person has accepted the game.
    std::function<void(const Game& game)> OnAccepted;
    /// Called once, when the records of its players have counted the game.
    std::function<void(const Game& game)> OnEnded;

    const Game& State() const { return game_; }
    /// What a device rebuilds its copy from, and the platform itself.
    const TurnStepAdditionalDataTuple& Stored() const { return stored_; }

private:
    std::vector<Guid> People() const;
    void RequirePerson(const Guid& account) const;
    ServerMessageManager PortFor(const Guid& account);
    TypeSwitch<HalvexBaseSignal> AnswersOf(const Guid& account, ServerMessageManager& port);
    template <class Command>
    void Perform(ServerMessageManager& port, Command command);
    void Store();
    void Announce(ServerMessageManager& port, const Guid& receiver, const ServerMessageManager::Message& message);
    void TellSteam(ServerMessageManager& port);
    void AnnounceTurnTimes(ServerMessageManager& port);
    void AnnounceResult(ServerMessageManager& port);
    void Send(ServerMessageManager& port);

    Game game_;
    PlayerRecords& records_;
    TurnStepAdditionalDataTuple stored_;
    Dictionary<Guid, int> computerLevels_;
    ComputerMaker makeComputer_;
    Dictionary<int, std::shared_ptr<ComputerPlayer>> computers_;
    std::vector<Push> pushes_;
    Dictionary<Guid, std::string> steamStatus_;
    std::set<Guid> timedOut_;
};

/// What the platform keeps of the game, for people who want to see it again.
GameReplayData RecordOf(const HostedGame& host);

}  // namespace ulvar
