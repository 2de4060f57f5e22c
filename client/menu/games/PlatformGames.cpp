#include "client/menu/games/PlatformGames.h"

#include "client/commands/core/GameHolder.h"
#include "client/core/Options.h"
#include "client/core/Texts.h"
#include "client/foundation/GameParameters.h"
#include "client/foundation/dialogs/SignInFailure.h"
#include "client/ports/identity/People.h"
#include "client/ports/menu/Lobby.h"
#include "client/ports/menu/Profile.h"
#include "client/ports/menu/Start.h"
#include "client/ports/online/Calls.h"
#include "client/ports/online/PushedMessages.h"
#include "client/ports/online/ServerTime.h"

#include <algorithm>

namespace ulvar {

namespace {

/// After so many seconds an answer of the platform counts as lost.
constexpr double LongestAnswerSeconds = 15;

/// A game of the platform's list. It is an invitation only as long as no computer has taken the user's seat: to decline
/// it later would end the game of the others.
ListedGame OnlineGame(const CompactGame& game, bool isInvitation) {
    return ListedGame(game, {}, isInvitation && !HasLeft(game, OwnId()));
}

}  // namespace

PlatformGames::PlatformGames() {
    ports::LPManager::Instance().AddListener<ports::SignedOut>(this, [this](const auto&) {
        problem_.clear();
        games_.clear();
        tournaments_.clear();
        answer_.Cancel();
        Q_EMIT changed();
    });
}

bool PlatformGames::AreOffered() {
    const GameParameters& offers = GameParameters::Current();
    return offers.AllowRankedGames || offers.AllowCasualGames;
}

const ListedGame* PlatformGames::Find(const Guid& gameId) const {
    const auto game = std::ranges::find(games_, gameId, [](const ListedGame& listed) { return listed.Game.Id; });
    return game == games_.end() ? nullptr : &*game;
}

void PlatformGames::Fetch() {
    fetch_.Begin();
    isLoading_ = true;
    Q_EMIT fetching();
    const auto end = [this](const QString& problem) {
        isLoading_ = false;
        problem_ = problem;
        Q_EMIT fetching();
    };
    ports::HalvexIdentityManager::Instance()
        .RegisterOrLogin()
        // Without a platform there are no online games, which is no problem.
        .Fail(fetch_,
              [=, this](const QString& why) {
                  const char* notSignedIn = games_.empty() ? "Games/NotSignedIn" : "Account/NotSignedIn";
                  end(HasPlatform() ? WhyNotSignedIn(why, notSignedIn) : QString());
              })
        .Done(fetch_, [=, this] {
            // The list of games takes games that it lacks from the tournaments, so both are loaded.
            WhenAllEnd({LoadTournaments(), LoadGames()})
                // News may have asked for later lists meanwhile, and only the latest ones are taken.
                .Done(fetch_,
                      [=, this] {
                          WhenAllEnd({tournamentsRequest_.Answer, listRequest_.Answer}).Always(fetch_, [end] {
                              end({});
                          });
                      })
                .Fail(fetch_, [end] { end(Translate("Games/NotLoaded")); });
            ports::ChatThreadsManager::Instance().CheckForMessages();
        });
}

void PlatformGames::Update() {
    if (!AreOffered()) return;
    if (answer_.IsWaiting()) return void(updatesAgain_ = true);
    updatesAgain_ = false;
    // If no answer comes, the list is asked for again, because nothing else would bring the change. After a lost
    // connection that happens anyway.
    answer_ = FrameLoop::Instance().After(LongestAnswerSeconds, this, [this] {
        if (ports::Platform::Instance().IsOnline()) Update();
    });
    // Tournaments contain copies of their games, so both are loaded together.
    const bool isInTournament = std::ranges::any_of(tournaments_, [](const ListedTournament& listed) {
        return listed.IsParticipant && listed.Tournament.CompetitionState != CompetitionState::Ended;
    });
    update_.Begin();
    (isInTournament ? WhenAllEnd({LoadTournaments(), LoadGames()}) : LoadGames())
        .Done(update_,
              [this] {
                  answer_.Cancel();
                  Q_EMIT updated();
                  if (updatesAgain_) Update();
              })
        .Fail(update_, [this] {
            if (ports::Platform::IsAnswerLost()) answer_.Cancel();
        });
}

void PlatformGames::UpdateGame(const Guid& gameId) {
    if (!AreOffered()) return;
    // The answer that is under way may be older than this change, so the whole list has to be loaded again.
    const bool isListAsked = isLoading_ || answer_.IsWaiting();
    if (isListAsked || !Find(gameId)) return Update();
    ports::Platform& platform = ports::Platform::Instance();
    Visit& latest = gameRequests_.try_emplace(gameId, &listRequest_.Visit).first->second;
    latest.Begin();
    platform.Call(GameCalls::CompactGame, GuidSignal::OfGame(gameId))
        .Done(latest,
              [this](const CompactGameReplySignal& reply) {
                  if (reply.CompactGame) Take(*reply.CompactGame);
              })
        .Fail(this, [this] { Update(); });
    count_.Begin();
    platform.Call(GameCalls::MyRunningGamesWithMyTurnCount).Done(count_, [this](const IntegerSignal& games) {
        ports::MenuScreenManager::Instance().SetCount(MenuTab::RunningGames,
                                                      static_cast<int>(games.Integer) + WaitingInvitations());
    });
}

/// Sends a request and takes its answer, unless `latest` is a later request by then. Answers can overtake each other.
template <typename Call>
Promise<> PlatformGames::Load(const Call& call, Request& latest) {
    latest.Visit.Begin();
    return latest.Answer =
               ports::Platform::Instance().Call(call).Done(latest.Visit, [this](const auto& reply) { Take(reply); });
}

Promise<> PlatformGames::LoadGames() { return Load(GameCalls::MyGamesCompact, listRequest_); }

Promise<> PlatformGames::LoadTournaments() {
    if (!GameParameters::Current().AllowTournaments) return Resolved();
    return Load(TournamentCalls::AvailableKoTournaments, tournamentsRequest_);
}

void PlatformGames::Take(const MyGamesCompactReplySignal& reply) {
    ports::ServerTimeHolder::Instance().SetTime(reply.ServerTime);
    games_.clear();
    const auto add = [this](const std::optional<std::vector<CompactGame>>& games, bool areInvitations) {
        for (const CompactGame& game : games.value_or(std::vector<CompactGame>()))
            games_.push_back(OnlineGame(game, areInvitations));
    };
    add(reply.RunningGames, false);
    std::erase_if(games_, [](const ListedGame& listed) { return listed.Game.GameEnded; });
    add(reply.UnarchivedEndedGames, false);
    add(reply.Invites, true);
    Sort();
    AddGamesOfTournaments();
    Q_EMIT changed();
    ports::MatchmakingSelectManager::Instance().HearOfList(reply.RunningGames.value_or(std::vector<CompactGame>()));
}

void PlatformGames::Sort() {
    std::ranges::stable_sort(games_, std::greater(), [account = OwnId()](const ListedGame& listed) {
        return std::tuple(listed.IsInvitation, listed.Game.GameEnded, listed.IsAwaited(account));
    });
}

void PlatformGames::Take(const CompactGame& game) {
    const auto listed = std::ranges::find(games_, game.Id, [](const ListedGame& each) { return each.Game.Id; });
    if (listed == games_.end()) return;
    ListedGame newer = OnlineGame(game, listed->IsInvitation);
    newer.IsOfTournament = listed->IsOfTournament;
    *listed = std::move(newer);
    Sort();
    Q_EMIT changed();
}

void PlatformGames::Take(const KoTournamentsReplySignal& reply) {
    tournaments_.clear();
    const Guid account = OwnId();
    for (const auto* list : {&reply.PublicTournaments, &reply.PrivateTournaments}) {
        for (const KoTournament& tournament : list->value_or(std::vector<KoTournament>()))
            tournaments_.emplace_back(tournament, account);
    }
    AddGamesOfTournaments();
    Q_EMIT changed();
}

/// Adds the user's games in tournaments that the platform's list doesn't contain. They stand below their tournaments.
void PlatformGames::AddGamesOfTournaments() {
    // Games from an earlier list of tournaments are removed first.
    std::erase_if(games_, [](const ListedGame& listed) { return listed.IsOfTournament; });
    for (const ListedTournament& listed : tournaments_) {
        if (listed.Game && !Find(listed.Game->Id)) games_.emplace_back(*listed.Game).IsOfTournament = true;
    }
}

const ListedTournament* PlatformGames::TournamentOf(const Guid& gameId) const {
    const auto holds = [&](const ListedTournament& listed) { return listed.Game && listed.Game->Id == gameId; };
    const auto tournament = std::ranges::find_if(tournaments_, holds);
    return tournament == tournaments_.end() ? nullptr : &*tournament;
}

void PlatformGames::Remove(const Guid& gameId) {
    std::erase_if(games_, [&](const ListedGame& game) { return game.Game.Id == gameId; });
    if (GameHolder::Instance().CurrentGameGuid() != gameId) GameHolder::Instance().Games.erase(gameId);
    Q_EMIT changed();
}

int PlatformGames::WaitingInvitations() const {
    const auto isInvited = [account = OwnId()](const auto& listed) { return IsInvitedTo(listed.Tournament, account); };
    return static_cast<int>(std::ranges::count_if(games_, &ListedGame::IsInvitation) +
                            std::ranges::count_if(tournaments_, isInvited));
}

}  // namespace ulvar
