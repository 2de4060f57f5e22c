#pragma once

#include "tests/support/platform/HostedGame.h"

namespace ulvar {

/// The platform of online games without its network: whoever brings it the calls of clients hands on what it pushes,
/// and lets the computer players play.
class Platform {
public:
    Platform(Clock utcNow, HostedGame::ComputerMaker makeComputer)
        : UtcNow(utcNow), makeComputer_(std::move(makeComputer)) {}

    const Clock UtcNow;

    /// Starts a custom game. The request holds what a client sends: whom it invites, the turn time and the settings.
    HostedGame& StartCustomGame(const PlayerIdNamePic& creator, const CustomGameDescription& request);
    /// Starts the game of a competition's match: the request names the match, and has its players among the invited.
    HostedGame& StartMatch(const Guid& competition, const CustomGameDescription& request);
    /// Starts a game for the players that matchmaking has brought together.
    HostedGame& StartRankedGame(const std::vector<MatchMakingQueueRequest>& requests,
                                const std::shared_ptr<IAdditionalGameData>& settings);

    /// The game does not take place, and nobody has played it.
    void CallOff(const Guid& gameId);

    /// Throws for a game that is not here.
    HostedGame& Find(const Guid& gameId) { return *games_.at(gameId); }
    std::vector<Guid> GamesOf(const Guid& account) const;
    std::vector<Guid> RunningGamesOf(const Guid& account) const;

    /// New games take place in a Steam session each.
    bool UsesSteamSessions = false;

    /// Called whenever all have agreed to play a game.
    std::vector<std::function<void(const Game& game)>> OnGameStarted;
    /// Called in this order whenever a game has ended, after the records of its players have counted it.
    std::vector<std::function<void(const Game& game)>> OnGameEnded;

    PlayerRecords& Records() { return records_; }

private:
    HostedGame& Start(CustomGameDescription description, const Guid& competition = {});
    HostedGame& Host(Game game, const std::shared_ptr<IAdditionalGameData>& settings,
                     const Dictionary<Guid, int>& computers);

    HostedGame::ComputerMaker makeComputer_;
    PlayerRecords records_;
    std::map<Guid, std::unique_ptr<HostedGame>> games_;
    std::vector<std::unique_ptr<HostedGame>> calledOff_;
};

}  // namespace ulvar
