#pragma once

#include "client/core/Promise.h"
#include "client/core/Visit.h"
#include "client/menu/games/GameRow.h"
#include "client/stage/FrameLoop.h"
#include "rules/protocol/CompetitionSignals.h"
#include "rules/protocol/GameSignals.h"

#include <map>

namespace ulvar {

/// The user's games, invitations and tournaments on the platform, as the platform has told last.
class PlatformGames : public QObject {
    Q_OBJECT

public:
    PlatformGames();

    /// Whether the program offers games on the platform.
    static bool AreOffered();
    /// The games and invitations. Those that wait for the user come first, and then those that are over.
    const std::vector<ListedGame>& Games() const { return games_; }
    const std::vector<ListedTournament>& Tournaments() const { return tournaments_; }
    const ListedGame* Find(const Guid& gameId) const;
    /// The tournament in which this is the user's latest game; null if there is none.
    const ListedTournament* TournamentOf(const Guid& gameId) const;

    /// Signs the user in and loads everything, for a user who waits for it.
    void Fetch();
    bool IsLoading() const { return isLoading_; }
    /// Why games may be missing.
    const QString& Problem() const { return problem_; }

    /// Loads the games again. All changes that happen during the request are covered by one further request.
    void Update();
    /// Loads one game anew, and how many games wait for the user.
    void UpdateGame(const Guid& gameId);
    Promise<> LoadGames();
    Promise<> LoadTournaments();
    /// Ends with the latest request for the games.
    Promise<> Loading() const { return listRequest_.Answer; }
    void Remove(const Guid& gameId);

Q_SIGNALS:
    void changed();
    /// Fetch begins or ends.
    void fetching();
    /// Update has loaded the games.
    void updated();

private:
    struct Request {
        ulvar::Visit Visit;
        Promise<> Answer = Resolved();
    };

    template <typename Call>
    Promise<> Load(const Call& call, Request& latest);
    void Take(const MyGamesCompactReplySignal& reply);
    void Take(const CompactGame& game);
    void Take(const KoTournamentsReplySignal& reply);
    void AddGamesOfTournaments();
    void Sort();
    int WaitingInvitations() const;

    std::vector<ListedGame> games_;
    std::vector<ListedTournament> tournaments_;
    bool isLoading_ = false;
    QString problem_;
    /// The latest requests for the two lists, and for single games since then. Answers to earlier ones are dropped.
    Request listRequest_;
    Request tournamentsRequest_;
    std::map<Guid, Visit> gameRequests_;
    Visit count_;
    Visit fetch_;
    Visit update_;
    /// Runs while an update is under way, until its answer counts as lost.
    FrameTask answer_;
    bool updatesAgain_ = false;
};

}  // namespace ulvar
