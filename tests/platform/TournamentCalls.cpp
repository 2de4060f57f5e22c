/*
 * Keeps the knockout tournaments of the test platform in memory and answers the calls about them.
 * The call handlers share one Tournaments object, which finds the tournament, checks who asks and
 * leaves the bracket itself to KoTournaments; a refusal leaves as an exception. Starting a
 * tournament starts a game for its current matches. When such a game ends, its ranking rates the
 * match, and whatever matches are current after that get their games in turn.
 */
#include "rules/base/ShuffleExtension.h"
#include "rules/protocol/KoTournament.h"
#include "tests/platform/GameStarts.h"

namespace ulvar {

namespace {

// Turns a refusal by the rules into an exception, so that it leaves a handler in the same way as
// the checks made here.
void Demand(const Result& result) {
    if (result.Failure()) throw std::runtime_error(result.Error);
}

/// The platform's tournaments. Their rules are those of everybody; this knows who asks, and plays the games.
class Tournaments {
public:
    static constexpr int MostPlayers = 256;

    explicit Tournaments(PlatformServer& platform) : platform_(platform) {}

    KoTournament& Create(const Guid& owner, const CreateKoTournamentSignal& wanted) {
        // A minimum of 8 with a maximum of 4 fails the second test, 2 with 300 the third.
        const bool hasSize = wanted.MinPlayers >= KoTournaments::PlayersPerGame &&
                             wanted.MaxPlayers >= wanted.MinPlayers && wanted.MaxPlayers <= MostPlayers;
        if (!hasSize) throw std::runtime_error("A tournament has two to 256 players");
        PlayGroup group =
            KoTournaments::CreatePlayGroup(Guid::NewGuid(), owner, wanted.MaxPlayers, wanted.PlayGroupAccessMode);
        KoTournament tournament =
            KoTournaments::Create("ulvar", wanted.Name, std::move(group), wanted.MinPlayers, wanted.MaxPlayers);
        tournament.SerializedAdditionalGameData = ToJson(GameStarts::UsualSettings(KoTournaments::PlayersPerGame));
        // Guests are added before the tournament is stored, so when AddPlayers refuses them the
        // exception leaves nothing behind in the map.
        AddInvited(tournament, wanted.Invites.value_or(std::vector<Guid>()));
        // The id is still readable on the left, because std::move only casts and the assignment
        // runs after both sides are evaluated. The returned reference stays valid until Cancel
        // erases the entry, since a std::map never relocates its elements.
        return tournaments_[tournament.Id] = std::move(tournament);
    }
    KoTournament& Find(const Guid& id) {
        const auto found = tournaments_.find(id);
        if (found == tournaments_.end()) throw std::runtime_error("There is no such tournament");
        return found->second;
    }
    /// For those who take part or may join.
    KoTournament& FindFor(const Guid& account, const Guid& id) {
        KoTournament& tournament = Find(id);
        if (!IsPublic(tournament) && !TakesPart(account, tournament))
            throw std::runtime_error("This tournament is private");
        return tournament;
    }
    // Checks the owner but not the state. Cancel therefore adds RequireOpen, while Start and the
    // replies to invites leave that question to KoTournaments.
    KoTournament& FindOwn(const Guid& owner, const Guid& id) {
        KoTournament& tournament = Find(id);
        if (tournament.PlayGroup->Owner != owner) throw std::runtime_error("Only the owner does this");
        return tournament;
    }

    void Invite(const Guid& account, const InviteToCompetitionSignal& signal) {
        KoTournament& tournament = Find(signal.CompetitionId);
        if (!TakesPart(account, tournament)) throw std::runtime_error("Only those who take part invite others");
        RequireOpen(tournament);
        AddInvited(tournament, signal.Invites.value_or(std::vector<Guid>()));
    }
    void Cancel(const Guid& owner, const Guid& id) {
        // A started tournament has to stay in the map, because its games look it up by id when
        // they end.
        RequireOpen(FindOwn(owner, id));
        tournaments_.erase(id);
    }
    void Start(const Guid& owner, const Guid& id) {
        KoTournament& tournament = FindOwn(owner, id);
        // AI players have to come in before the start. Both steps throw on failure, so no game
        // begins for a tournament that could not be started.
        if (platform_.FillsTournaments) Demand(KoTournaments::FillWithAiPlayers(tournament));
        Demand(KoTournaments::Start(tournament));
        StartGames(tournament);
    }
    /// The game of a match decides it, and lots do when both are equally good.
    void OnEnded(const Game& game) {
        const auto tournament = tournaments_.find(game.NetworkGameInfos->Competition);
        // A game whose competition is not kept here has nothing to rate.
        if (tournament == tournaments_.end()) return;
        Dictionary<Guid, int> ranking = game.MetaGameInfos.PlayerIdRankDictionary;
        std::vector<Guid> best;
        // The highest number is the best rank here. The ranking must not be empty, since
        // std::ranges::max has no result for an empty range.
        const int highest = std::ranges::max(ranking, {}, &std::pair<Guid, int>::second).second;
        for (const auto& [player, rank] : ranking)
            if (rank == highest) best.push_back(player);
        // Lots are drawn by shuffling those with the best rank and lifting the first of them by
        // one, which leaves exactly one winner. Ranks 1 and 1 become 2 and 1 for one of the two by
        // chance; ranks 2 and 1 become 3 and 1, so a clear result keeps its order.
        ShuffleExtension::Shuffle(best);
        ranking.Set(best.front(), highest + 1);
        Demand(KoTournaments::RateMatch(tournament->second, game.Id, ranking));
        // Rating a match can make others current. StartGames passes over those that already have a
        // game, so calling it after each game is harmless.
        StartGames(tournament->second);
    }

    static bool IsPublic(const KoTournament& tournament) {
        return tournament.PlayGroup->AccessMode == PlayGroupAccessMode::Public;
    }
    static bool TakesPart(const Guid& account, const KoTournament& tournament) {
        // The search uses a participant with nothing but its id set, so it relies on participants
        // being compared by id. The list also holds people whose state is still Invited.
        return Contains(tournament.PlayGroup->Participants, Participant{.Id = account});
    }
    std::vector<KoTournament> List(const std::function<bool(const KoTournament&)>& isWanted) const {
        std::vector<KoTournament> list;
        for (const auto& [id, tournament] : tournaments_)
            if (isWanted(tournament)) list.push_back(UpToDate(tournament));
        return list;
    }
    /// With its games as they stand now.
    KoTournament UpToDate(KoTournament tournament) const {
        // Works on its own copy, so the fresh games go into the reply while the stored tournament
        // stays as it was. A match and its game share one id, which OnEnded relies on too when it
        // rates by the id of the game. Matches without a game are left alone.
        for (Round& round : tournament.Rounds)
            for (Match& match : round.Matches)
                if (match.CompactGame)
                    match.CompactGame =
                        BackendGameLogicController::CreateCompactGame(platform_.Games.Find(match.Id).State());
        return tournament;
    }

private:
    static void RequireOpen(const KoTournament& tournament) {
        if (tournament.CompetitionState != CompetitionState::Open)
            throw std::runtime_error("Competition already started");
    }
    void AddInvited(KoTournament& tournament, const std::vector<Guid>& invited) {
        std::vector<Participant> guests;
        for (const Guid& id : invited) {
            platform_.ProfileOf(id);
            // Whoever is in the group already is passed over, so a repeated invitation changes
            // nothing for them.
            if (!TakesPart(id, tournament)) guests.push_back({.Id = id});
        }
        Demand(KoTournaments::AddPlayers(*tournament.PlayGroup, guests));
    }
    void StartGames(KoTournament& tournament) {
        for (const Match& match : KoTournaments::CurrentMatches(tournament)) {
            if (match.MatchState == MatchState::Ended || match.CompactGame) continue;
            HostedGame& game = GameStarts::StartMatch(platform_, tournament, match);
            // The stored game also marks the match as begun. Without it the next call of
            // StartGames would start a second game for the same match.
            KoTournaments::SetCompactGameForMatch(tournament,
                                                  BackendGameLogicController::CreateCompactGame(game.State()));
            // Comes last, so that players who ask for the tournament as soon as they hear of the
            // game already find it there.
            GameStarts::TellOfStart(platform_, game);
        }
    }

    PlatformServer& platform_;
    std::map<Guid, KoTournament> tournaments_;
};

}  // namespace

void PlatformServer::AddTournamentCalls() {
    using namespace TournamentCalls;
    // Each handler copies this pointer, which keeps the one set of tournaments alive after this
    // function has returned.
    const auto tournaments = std::make_shared<Tournaments>(*this);
    Games.OnGameEnded.push_back([=](const Game& game) { tournaments->OnEnded(game); });

    On(AvailableKoTournaments, [=](const Guid& account, const EmptySignal&) {
        // The first list holds the public tournaments, the second the private ones this account
        // takes part in, so none is in both. The account can be captured by reference, as List
        // calls the filter before it returns.
        return KoTournamentsReplySignal(
            tournaments->List(Tournaments::IsPublic), tournaments->List([&](const KoTournament& tournament) {
                return !Tournaments::IsPublic(tournament) && Tournaments::TakesPart(account, tournament);
            }));
    });
    On(GetKoTournament, [=](const Guid& account, const GuidSignal& id) {
        return SingleKoTournamentReplySignal(tournaments->UpToDate(tournaments->FindFor(account, id.Guid)));
    });
    On(PlayersInCompetition, [=, this](const Guid& account, const GuidSignal& id) {
        PlayersInCompetitionSignal reply;
        // Makes an empty list first, so that the reply has one even if no participant has an
        // account. Those without an account are left out below.
        reply.Players.emplace();
        for (const Participant& player : tournaments->FindFor(account, id.Guid).PlayGroup->Participants)
            if (const Account* person = People.Find(player.Id))
                reply.Players->push_back({player.Id, person->Profile.DisplayName, person->Profile.ProfilePicUrl});
        return reply;
    });

    // What people do

    const auto act = [=, this](const auto& call, auto perform) {
        // Wraps calls that only do something: success is an empty signal, and a failure has to be
        // thrown by perform.
        On(call, [=](const Guid& account, const auto& signal) {
            perform(account, signal);
            return EmptySignal();
        });
    };
    On(CreateKoTournament, [=](const Guid& account, const CreateKoTournamentSignal& signal) {
        return SingleKoTournamentReplySignal(tournaments->Create(account, signal));
    });
    act(StartCompetition, [=](const Guid& account, const GuidSignal& id) { tournaments->Start(account, id.Guid); });
    act(CancelCompetition, [=](const Guid& account, const GuidSignal& id) { tournaments->Cancel(account, id.Guid); });
    act(InviteToCompetition,
        [=](const Guid& account, const InviteToCompetitionSignal& signal) { tournaments->Invite(account, signal); });
    act(RemovePlayer, [=](const Guid& account, const RemovePlayerFromCompetitionSignal& signal) {
        // Find checks no rights, so the account that asks is handed to the rules along with the
        // one to be removed.
        Demand(KoTournaments::RemovePlayer(tournaments->Find(signal.CompetitionId), account, signal.Participant));
    });
    act(AcceptPendingInvites, [=](const Guid& account, const ReplyCompetitionInviteSignal& signal) {
        KoTournament& tournament = tournaments->FindOwn(account, signal.CompetitionId);
        std::vector<Result> replies;
        // The owner answers for all who are still invited, with the same yes or no. The loop runs
        // over a copy, because ReplyInvite works on the tournament that owns this list, and a
        // change to it would break the iteration.
        for (const Participant& player : std::vector(tournament.PlayGroup->Participants))
            if (player.ParticipantState == ParticipantState::Invited)
                replies.push_back(KoTournaments::ReplyInvite(tournament, player.Id, signal.Accept));
        // Failures are looked at only after each invite has had its reply, so one that fails does
        // not hold up the others.
        Demand(Result::Combine(replies));
    });
    act(ReplyCompetition, [=](const Guid& account, const ReplyCompetitionInviteSignal& signal) {
        Demand(KoTournaments::ReplyInvite(tournaments->Find(signal.CompetitionId), account, signal.Accept));
    });
    act(JoinCompetition, [=](const Guid& account, const GuidSignal& id) {
        Demand(KoTournaments::Join(tournaments->Find(id.Guid), account));
    });
    act(LeaveCompetition, [=](const Guid& account, const GuidSignal& id) {
        Demand(KoTournaments::Leave(tournaments->Find(id.Guid), account));
    });
}

}  // namespace ulvar
