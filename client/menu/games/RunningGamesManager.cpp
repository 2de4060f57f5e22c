#include "client/menu/games/RunningGamesManager.h"

#include "client/commands/core/GameHolder.h"
#include "client/commands/core/Lifecycle.h"
#include "client/commands/lifecycle/SavedGames.h"
#include "client/core/Options.h"
#include "client/core/Preferences.h"
#include "client/core/Texts.h"
#include "client/elements/PlayerNames.h"
#include "client/foundation/GameParameters.h"
#include "client/foundation/PlatformTime.h"
#include "client/foundation/dialogs/Cover.h"
#include "client/foundation/dialogs/LatePlayers.h"
#include "client/foundation/dialogs/Message.h"
#include "client/foundation/dialogs/Network.h"
#include "client/foundation/dialogs/SignInFailure.h"
#include "client/menu/start/GameStarts.h"
#include "client/ports/game/End.h"
#include "client/ports/identity/People.h"
#include "client/ports/menu/Lobby.h"
#include "client/ports/menu/Profile.h"
#include "client/ports/online/Calls.h"
#include "client/ports/online/PushedMessages.h"
#include "rules/protocol/GameSummary.h"

#include <QElapsedTimer>
#include <algorithm>

namespace ulvar {

namespace {

constexpr const char* TabNames[] = {"Ranked", "Casual", "Local", "Tournaments", "Events"};

/// So many files are read before the list is shown. A window has room for fewer rows.
constexpr int FirstFiles = 12;
/// The time for reading further files in each frame.
constexpr qint64 ReadingMilliseconds = 6;
/// After so many seconds an answer of the platform counts as lost.
constexpr double LongestAnswerSeconds = 15;

const Guid& IdOf(const ListedGame& listed) { return listed.Game.Id; }
const Guid& IdOf(const ListedTournament& listed) { return listed.Tournament.Id; }

/// A game of the platform's list. It is an invitation only as long as no computer has taken the user's seat: to decline
/// it later would end the game of the others.
ListedGame OnlineGame(const CompactGame& game, bool isInvitation) {
    return ListedGame(game, {}, isInvitation && !HasLeft(game, OwnId()));
}

void AskBefore(const QString& text, const QObject* owner, std::function<void()> action) {
    ports::YesNoActionPanelManager::Instance().Show({text}).Done(owner, [action = std::move(action)](bool yes) {
        if (yes) action();
    });
}

void AskWhetherToKeepReplay(const Guid& gameId) {
    ports::YesNoActionPanelManager::Instance()
        .Show({.Text = Translate("Games/KeepReplay"), .YesFirst = true})
        .Done([gameId](bool yes) {
            if (!yes) Lifecycle::RemoveReplay(gameId);
        });
}

}  // namespace

RunningGamesManager::RunningGamesManager() : rows_([](const GameRow& row) { return row.Id; }) {
    clock_ = FrameLoop::Instance().EveryFrame(FrameStage::Update, this, [this, since = 0.0](double seconds) mutable {
        since += seconds;
        if (since < 1) return;
        since = 0;
        KeepTime();
    });
    ports::LPManager::Instance().AddListener<ports::LineIsBack>(
        this, [this](const auto&) { !problem_.isEmpty() && IsOnScreen() ? Fetch() : Update(); });
    ports::LPManager::Instance().AddListener<ports::SignedOut>(this, [this](const auto&) {
        problem_.clear();
        OpenNextAt({}, false);
        online_.clear();
        tournaments_.clear();
        answer_.Cancel();
        ShowChange();
    });
}

// The tabs

bool RunningGamesManager::IsOnline() const {
    const GameParameters& offers = GameParameters::Current();
    return offers.AllowRankedGames || offers.AllowCasualGames;
}

bool RunningGamesManager::ShowsMoves() const { return Prefs().GetInt(pref::WatchReplay, 1) == 1; }

RunningGamesManager::Tab RunningGamesManager::TabOf(GameType type) {
    switch (type) {
    case GameType::Ranked: return Tab::Ranked;
    case GameType::Casual: return Tab::Casual;
    case GameType::League:
    case GameType::Competition: return Tab::Tournament;
    default: return Tab::Local;
    }
}

std::vector<RunningGamesManager::Tab> RunningGamesManager::ShownTabs() const {
    if (!IsOnline()) return {Tab::Local};
    std::vector<Tab> tabs{Tab::Ranked, Tab::Casual, Tab::Local};
    if (GameParameters::Current().AllowTournaments) tabs.insert(tabs.end(), {Tab::Tournament, Tab::Event});
    return tabs;
}

RunningGamesManager::Tab RunningGamesManager::UsualTab() const {
    // Without an account there are only the games on this device.
    if (OwnId().IsEmpty()) return Tab::Local;
    const auto usual = static_cast<Tab>(Prefs().GetInt(pref::RunningGamesFilter, static_cast<int>(Tab::Ranked)));
    return Contains(ShownTabs(), usual) ? usual : Tab::Local;
}

int RunningGamesManager::CurrentTab() const { return IndexOf(ShownTabs(), ChosenTab()); }

RunningGamesManager::Contents RunningGamesManager::In(Tab tab) const {
    const Guid account = OwnId();
    Contents contents;
    if (tab == Tab::Tournament) {
        for (const ListedTournament& listed : tournaments_) {
            contents.Games += listed.IsParticipant;
            contents.Waiting += IsInvitedTo(listed.Tournament, account);
        }
    }
    for (const auto* games : {&local_, &online_}) {
        for (const ListedGame& game : *games) {
            if (TabOf(game) != tab) continue;
            contents.Games += !TournamentOf(game.Game.Id);
            contents.Waiting += game.IsAwaited(account);
        }
    }
    return contents;
}

int RunningGamesManager::WaitingInvitations() const {
    const auto isInvited = [account = OwnId()](const auto& listed) { return IsInvitedTo(listed.Tournament, account); };
    return static_cast<int>(std::ranges::count_if(online_, &ListedGame::IsInvitation) +
                            std::ranges::count_if(tournaments_, isInvited));
}

QVariantList RunningGamesManager::Tabs() const {
    QVariantList tabs;
    for (const Tab tab : ShownTabs()) {
        const Contents contents = In(tab);
        tabs += QVariantMap{{"text", Translate(QStringLiteral("Games/") + TabNames[static_cast<int>(tab)])},
                            {"count", contents.Games},
                            {"waiting", contents.Waiting}};
    }
    return tabs;
}

void RunningGamesManager::chooseTab(int index) {
    const Tab tab = ShownTabs().at(index);
    const bool wasOnDevice = ChosenTab() == Tab::Local;
    Prefs().SetInt(pref::RunningGamesFilter, static_cast<int>(tab));
    tab_ = tab;
    UpdateRows();
    // The list opens at the games on this device without a sign-in.
    if (wasOnDevice && tab != Tab::Local) Fetch();
}

/// Turns to the tab with the marked game. The game may still have to be loaded.
void RunningGamesManager::TurnToFocused() {
    if (tab_ || focused_.IsEmpty()) return;
    const auto isFocused = [&](const auto& listed) { return IdOf(listed) == focused_; };
    const auto game = std::ranges::find_if(online_, isFocused);
    if (std::ranges::any_of(tournaments_, isFocused)) {
        tab_ = Tab::Tournament;
    } else if (game != online_.end()) {
        tab_ = TabOf(*game);
    }
}

/// Once the list has opened and its games are known, leads to the marked one or, without a mark, to the first that
/// waits. Only an empty tab is left for that.
void RunningGamesManager::ShowWhatWaits() {
    if (isLoading_ || !std::exchange(isOpening_, false)) return;
    const std::vector<Tab> tabs = ShownTabs();
    const auto waiting = std::ranges::find_if(tabs, [this](Tab tab) { return In(tab).Waiting > 0; });
    if (!tab_ && rows_.Records().empty() && waiting != tabs.end()) {
        tab_ = *waiting;
        UpdateRows();
    }
    std::vector<GameRow> rows = rows_.Records();
    const bool hasMark = std::ranges::any_of(rows, &GameRow::IsFocused);
    const auto row = std::ranges::find_if(rows, [&](const GameRow& each) {
        const ListedGame* game = Find(each.Id);
        return hasMark ? each.IsFocused : game && game->IsAwaited(OwnId());
    });
    if (row == rows.end()) return;
    const auto index = static_cast<int>(row - rows.begin());
    // The view can't go to a row that it doesn't have yet.
    rows_.SetAtOnce(std::move(rows));
    Q_EMIT led(index);
}

void RunningGamesManager::showMoves(bool show) {
    Prefs().SetInt(pref::WatchReplay, show);
    Q_EMIT changed();
}

// Filling the list

void RunningGamesManager::OpenNextAt(const Guid& gameId, bool isLocal) {
    next_ = gameId;
    // The tab of an online game is known once the game has been loaded.
    nextTab_ = isLocal ? std::optional(Tab::Local) : std::nullopt;
}

void RunningGamesManager::OpenNextAtGamesOf(GameType type) {
    next_ = {};
    nextTab_ = TabOf(type);
}

void RunningGamesManager::OpenAt(const Guid& focusedGame) {
    focused_ = focusedGame;
    isOpening_ = true;
    Q_EMIT opens();
    if (!focusedGame.IsEmpty()) arrivals_++;
    tab_ = std::exchange(nextTab_, {});
    const bool isLedOnline = !focusedGame.IsEmpty() && tab_ != Tab::Local;
    ReadLocalGames();
    if (tab_ == Tab::Local && !Find(QString::fromStdString(focusedGame.ToString()))) {
        // The user has played a local game to its end, so there is nothing to come back to.
        focused_ = {};
        tab_.reset();
        UpdateRows();
    }
    const bool isOnDevice = OwnId().IsEmpty() || ChosenTab() == Tab::Local;
    if (IsOnline() && (isLedOnline || !isOnDevice)) return Fetch();
    if (rows_.rowCount() > 0) ShowWhatWaits();
    // The numbers on the other tabs and in the menu may have changed on another device.
    if (ports::Platform::Instance().IsOnline()) Update();
}

void RunningGamesManager::ReadLocalGames() {
    local_.clear();
    files_ = SavedGames::Instance().Names();
    for (const GamePtr& game : GameHolder::Instance().LeftUnsaved()) {
        // A game that could not be saved is newer than its file.
        files_.removeAll(SavedGames::NameOf(game->Id));
        local_.emplace_back(SummarizeLocal(*game), SavedGames::NameOf(game->Id));
    }
    reading_.Cancel();
    ReadSome();
    if (!files_.isEmpty()) {
        reading_ = FrameLoop::Instance().EveryFrame(FrameStage::Update, this, [this](double) { ReadSome(); });
    }
}

void RunningGamesManager::ReadSome() {
    QElapsedTimer time;
    time.start();
    while (!files_.isEmpty()) {
        const bool isFirstView = local_.size() < FirstFiles;
        if (!isFirstView && time.elapsed() >= ReadingMilliseconds) break;
        const QString file = files_.takeFirst();
        const QDateTime saved = SavedGames::Instance().SavedAt(file);
        const auto game = SavedGames::Instance().Summary(file);
        if (!game) continue;
        local_.emplace_back(*game, file, saved);
    }
    if (files_.isEmpty()) reading_.Cancel();
    UpdateRows();
}

void RunningGamesManager::refresh() {
    if (Network::CheckConnection()) Fetch();
}

void RunningGamesManager::Fetch() {
    fetch_.Begin();
    isLoading_ = true;
    UpdateRows();
    const auto end = [this](const QString& problem) {
        isLoading_ = false;
        problem_ = problem;
        UpdateRows();
        // An empty page shows the problem itself.
        if (!problem.isEmpty() && rows_.rowCount() > 0 && IsOnScreen()) ShowNotice(problem);
        if (problem.isEmpty()) ShowWhatWaits();
    };
    ports::HalvexIdentityManager::Instance()
        .RegisterOrLogin()
        // Without a platform there are no online games, which is no problem.
        .Fail(fetch_,
              [=, this](const QString& why) {
                  const char* notSignedIn = online_.empty() ? "Games/NotSignedIn" : "Account/NotSignedIn";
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

/// Loads the list of online games again. All changes that happen during the request are covered by one further request.
void RunningGamesManager::Update() {
    if (!IsOnline()) return;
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
                  ShowWhatWaits();
                  if (updatesAgain_) Update();
              })
        .Fail(update_, [this] {
            if (ports::Platform::IsAnswerLost()) answer_.Cancel();
        });
}

void RunningGamesManager::UpdateGame(const Guid& gameId) {
    if (!IsOnline()) return;
    // The answer that is under way may be older than this change, so the whole list has to be loaded again.
    const bool isListAsked = isLoading_ || answer_.IsWaiting();
    if (isListAsked || !Find(QString::fromStdString(gameId.ToString()))) return Update();
    ports::Platform& platform = ports::Platform::Instance();
    Visit& latest = gameRequests_.try_emplace(gameId, &listRequest_.Visit).first->second;
    latest.Begin();
    platform.Call(GameCalls::CompactGame, GuidSignal::OfGame(gameId))
        .Done(latest,
              [this](const CompactGameReplySignal& reply) {
                  if (reply.CompactGame) Take(*reply.CompactGame);
              })
        .Fail(Anywhere(), [this] { Update(); });
    count_.Begin();
    platform.Call(GameCalls::MyRunningGamesWithMyTurnCount).Done(count_, [this](const IntegerSignal& games) {
        ports::MenuScreenManager::Instance().SetCount(MenuTab::RunningGames,
                                                      static_cast<int>(games.Integer) + WaitingInvitations());
    });
}

void RunningGamesManager::Mark(const Guid& gameId) {
    // While the list is on its way, it still leads to the game that the user was promised.
    if (!IsOnScreen() || (!tab_ && !focused_.IsEmpty())) return;
    tab_ = ChosenTab();
    focused_ = gameId;
}

/// Sends a request and takes its answer, unless `latest` is a later request by then. Answers can overtake each other.
template <typename Call>
Promise<> RunningGamesManager::Load(const Call& call, Request& latest) {
    latest.Visit.Begin();
    return latest.Answer =
               ports::Platform::Instance().Call(call).Done(latest.Visit, [this](const auto& reply) { Take(reply); });
}

Promise<> RunningGamesManager::LoadGames() { return Load(GameCalls::MyGamesCompact, listRequest_); }

Promise<> RunningGamesManager::LoadTournaments() {
    if (!GameParameters::Current().AllowTournaments) return Resolved();
    return Load(TournamentCalls::AvailableKoTournaments, tournamentsRequest_);
}

void RunningGamesManager::Take(const MyGamesCompactReplySignal& reply) {
    ports::ServerTimeHolder::Instance().SetTime(reply.ServerTime);
    online_.clear();
    const auto add = [this](const std::optional<std::vector<CompactGame>>& games, bool areInvitations) {
        for (const CompactGame& game : games.value_or(std::vector<CompactGame>()))
            online_.push_back(OnlineGame(game, areInvitations));
    };
    add(reply.RunningGames, false);
    std::erase_if(online_, [](const ListedGame& listed) { return listed.Game.GameEnded; });
    add(reply.UnarchivedEndedGames, false);
    add(reply.Invites, true);
    SortOnlineGames();
    AddGamesOfTournaments();
    ShowChange();
    ports::MatchmakingSelectManager::Instance().HearOfList(reply.RunningGames.value_or(std::vector<CompactGame>()));
}

void RunningGamesManager::SortOnlineGames() {
    std::ranges::stable_sort(online_, std::greater(), [account = OwnId()](const ListedGame& listed) {
        return std::tuple(listed.IsInvitation, listed.Game.GameEnded, listed.IsAwaited(account));
    });
}

void RunningGamesManager::Take(const CompactGame& game) {
    const auto listed = std::ranges::find(online_, game.Id, [](const ListedGame& each) { return each.Game.Id; });
    if (listed == online_.end()) return;
    ListedGame changed = OnlineGame(game, listed->IsInvitation);
    changed.IsOfTournament = listed->IsOfTournament;
    *listed = std::move(changed);
    SortOnlineGames();
    ShowChange();
}

void RunningGamesManager::Take(const KoTournamentsReplySignal& reply) {
    tournaments_.clear();
    const Guid account = OwnId();
    for (const auto* list : {&reply.PublicTournaments, &reply.PrivateTournaments}) {
        for (const KoTournament& tournament : list->value_or(std::vector<KoTournament>()))
            tournaments_.emplace_back(tournament, account);
    }
    AddGamesOfTournaments();
    ShowChange();
}

/// Adds the user's games in tournaments that the platform's list doesn't contain. They stand below their tournaments.
void RunningGamesManager::AddGamesOfTournaments() {
    // Games from an earlier list of tournaments are removed first.
    std::erase_if(online_, [](const ListedGame& listed) { return listed.IsOfTournament; });
    for (const ListedTournament& listed : tournaments_) {
        if (listed.Game && !Find(ListedGame(*listed.Game).Id()))
            online_.emplace_back(*listed.Game).IsOfTournament = true;
    }
}

const ListedTournament* RunningGamesManager::TournamentOf(const Guid& gameId) const {
    const auto holds = [&](const ListedTournament& listed) { return listed.Game && listed.Game->Id == gameId; };
    const auto tournament = std::ranges::find_if(tournaments_, holds);
    return tournament == tournaments_.end() ? nullptr : &*tournament;
}

void RunningGamesManager::UpdateRows() {
    TurnToFocused();
    const Guid account = OwnId();
    const DateTime now = PlatformNow();
    const Tab tab = ChosenTab();
    std::vector<GameRow> rows;
    if (tab == Tab::Tournament) ListTournaments(rows, now);
    for (const auto* games : {&online_, &local_}) {
        for (const ListedGame& game : *games) {
            if (TabOf(game) != tab || TournamentOf(game.Game.Id)) continue;
            rows.push_back(Describe(game, account, now));
            rows.back().IsFocused = game.Game.Id == focused_;
        }
    }
    rows_.Set(std::move(rows));
    Q_EMIT changed();
}

void RunningGamesManager::ListTournaments(std::vector<GameRow>& rows, DateTime now) const {
    for (const ListedTournament& listed : tournaments_) {
        rows.push_back(listed.Row);
        rows.back().IsFocused = listed.Tournament.Id == focused_;
        if (!listed.Game) continue;
        const auto game =
            std::ranges::find(online_, listed.Game->Id, [](const ListedGame& each) { return each.Game.Id; });
        if (game == online_.end()) continue;
        rows.push_back(Describe(*game, OwnId(), now));
        rows.back().IsNested = true;
        rows.back().IsFocused = game->Game.Id == focused_;
        // The game leaves the list together with its tournament, and can't be put away alone.
        if (rows.back().Action == "putAway") rows.back().Action.clear();
    }
}

void RunningGamesManager::ShowChange() {
    int waiting = 0;
    for (const Tab tab : ShownTabs()) waiting += In(tab).Waiting;
    ports::MenuScreenManager::Instance().SetCount(MenuTab::RunningGames, waiting);
    // After the end of a game, the score board shows who has invited the user to another one.
    if (GameHolder::CurrentGameOrNull()) ports::ScoringBoardPanelManager::Instance().UpdateView();
    UpdateRows();
}

/// Updates the clocks of online games once a second.
void RunningGamesManager::KeepTime() {
    if (IsOnScreen() && ChosenTab() != Tab::Local) UpdateRows();
}

// Changes to the list

ListedGame* RunningGamesManager::Find(const QString& id) {
    for (auto* games : {&local_, &online_}) {
        for (ListedGame& game : *games) {
            if (game.Id() == id) return &game;
        }
    }
    return nullptr;
}

void RunningGamesManager::Drop(const QString& id) {
    for (auto* games : {&local_, &online_}) {
        std::erase_if(*games, [&](const ListedGame& game) { return game.Id() == id; });
    }
    ShowChange();
}

void RunningGamesManager::RemoveGame(const Guid& gameId) {
    for (auto* games : {&local_, &online_}) {
        std::erase_if(*games, [&](const ListedGame& game) { return game.Game.Id == gameId; });
    }
    if (GameHolder::Instance().CurrentGameGuid() != gameId) GameHolder::Instance().Games.erase(gameId);
    ShowChange();
}

void RunningGamesManager::AddGameForDebugging(const GamePtr& game) {
    GameHolder::Instance().SetGame(game);
    local_.emplace(local_.begin(), SummarizeLocal(*game), SavedGames::NameOf(game->Id));
    focused_ = game->Id;
    UpdateRows();
}

// What the user does

void RunningGamesManager::open(const QString& id) {
    const auto tournament = std::ranges::find(tournaments_, id, [](const auto& listed) { return listed.Row.Id; });
    if (tournament != tournaments_.end()) {
        return ports::TournamentManager::Instance().Init(tournament->Tournament);
    }
    const ListedGame* game = Find(id);
    if (!game || game->IsInvitation || game->Game.GameType == GameType::Tutorial) return;
    if (game->IsLocal()) return GameStarts::ReopenLocal(game->Game.Id, game->File);
    const Guid gameId = game->Game.Id;
    // The list also leads back to a game that can't be loaded.
    OpenNextAt(gameId, false);
    GameStarts::ReopenOnline(gameId);
}

void RunningGamesManager::act(const QString& id) {
    const ListedGame* game = Find(id);
    if (!game) return;
    const Guid gameId = game->Game.Id;
    const QString action = Describe(*game, OwnId(), PlatformNow()).Action;
    if (action == "claim") return Claim(*game);
    if (action == "surrender") {
        return AskBefore(Translate("Matchmaking/Surrender Popup"), this, [this, gameId] { Surrender(gameId); });
    }
    if (!game->IsLocal()) return PutAway(gameId);
    AskBefore(Translate("Games/ReallyRemove"), this, [this, id] {
        if (const ListedGame* local = Find(id)) RemoveLocal(*local);
    });
}

void RunningGamesManager::RemoveLocal(const ListedGame& game) {
    SavedGames::Instance().Remove(game.File);
    GameHolder::Instance().Games.erase(game.Game.Id);
    Drop(game.Id());
}

void RunningGamesManager::PutAway(const Guid& gameId) {
    ports::Platform::Instance()
        .Call(GameCalls::ArchiveGame, GuidSignal::OfGame(gameId))
        .Fail(Anywhere(), [] { ShowNotice(Translate("Games/NotPutAway")); })
        .Always(Anywhere(), [this] { Update(); });
    RemoveGame(gameId);
    // On other pages the user wouldn't know which game the question is about.
    if (IsOnScreen()) AskWhetherToKeepReplay(gameId);
}

/// Covers the list until the platform has ended a game. Users who stop waiting see there what has come of it.
Promise<GameCommandReplySignal> RunningGamesManager::AwaitEnd(const Promise<GameCommandReplySignal>& end) {
    const auto look = [this] { Fetch(); };
    return CoverDeed(end, [=, this] { look(), end.Done(Anywhere(), look); });
}

/// Gives up a game. The game stays in the list until the platform has agreed.
void RunningGamesManager::Surrender(const Guid& gameId) {
    AwaitEnd(ports::Platform::Instance().CallOnce(GameCalls::SurrenderGame, GuidSignal::OfGame(gameId)))
        .Done(Anywhere(), [=, this] { Leave(gameId); })
        .Fail(Anywhere(), [=, this] { TellUnlessOver(gameId, "Notifications/SurrenderFailed"); });
}

void RunningGamesManager::Claim(const ListedGame& listed) {
    const Guid gameId = listed.Game.Id;
    const auto players = listed.Game.Players.value_or(std::vector<PlayerIdNamePic>());
    const auto late = std::ranges::find(players, listed.Game.CurrentPlayers->front(), &PlayerIdNamePic::Id);
    const auto isLate = [this, id = listed.Id()] {
        const ListedGame* game = Find(id);
        return game && Describe(*game, OwnId(), PlatformNow()).Action == "claim";
    };
    AskToClaimVictory(NameInSentence(late->Name), isLate).Done(this, [=, this](bool yes) {
        if (!yes) return;
        AwaitEnd(ports::Platform::Instance().CallOnce(GameCalls::EndGameBecauseOfDueTime, GuidSignal::OfGame(gameId)))
            // The late player may have moved just before, and with several people the game goes on.
            .Done(Anywhere(),
                  [=, this] {
                      IsOver(gameId).Always(Anywhere(), [=, this](bool isOver) { isOver ? Leave(gameId) : Fetch(); });
                  })
            .Fail(Anywhere(), [=, this] { TellUnlessOver(gameId, "Games/NotClaimed"); });
    });
}

/// A game of a tournament stays in the list as long as its tournament.
void RunningGamesManager::Leave(const Guid& gameId) { TournamentOf(gameId) ? Fetch() : PutAway(gameId); }

/// Asks the platform whether the game is over for the user. Rejected with false if there is no answer.
Promise<bool> RunningGamesManager::IsOver(const Guid& gameId) {
    const Deferred<bool> isOver;
    ports::Platform::Instance()
        .Call(GameCalls::CompactGame, GuidSignal::OfGame(gameId))
        .Fail([isOver] { isOver.Reject(false); })
        .Done([isOver](const CompactGameReplySignal& reply) {
            const auto& game = reply.CompactGame;
            isOver.Resolve(game && (game->GameEnded || HasLeft(*game, OwnId())));
        });
    return isOver;
}

void RunningGamesManager::TellUnlessOver(const Guid& gameId, const char* problem) {
    IsOver(gameId).Always(Anywhere(), [=, this](bool isOver) {
        if (!isOver) ShowNotice(Translate(problem));
        Update();
    });
}

/// Answers an invitation. If that fails, the list says whether the user is still invited, and the promise is rejected
/// with it: the answer may have arrived, also from another device, and the host may have called the game off.
Promise<bool> RunningGamesManager::Reply(const Guid& invitation, bool accept) {
    const Deferred<bool> answered;
    ports::Platform::Instance()
        .CallOnce(GameCalls::CustomGameReply, CustomGameReplySignal(accept, invitation))
        .Done(Anywhere(),
              [=, this] {
                  RemoveGame(invitation);
                  Update();
                  answered.Resolve();
              })
        .Fail(Anywhere(), [=, this] {
            const auto look = [=, this] {
                const ListedGame* listed = Find(QString::fromStdString(invitation.ToString()));
                const bool isOpen = listRequest_.Answer.IsRejected() || (listed && listed->IsInvitation);
                if (isOpen) ShowNotice(Translate("Games/NotAnswered"));
                isOpen || (accept && !listed) ? answered.Reject(isOpen) : answered.Resolve();
            };
            // A newer request may have taken the place of this one.
            LoadGames().Always(Anywhere(), [=, this] { Loading().Always(Anywhere(), look); });
        });
    return answered;
}

void RunningGamesManager::answer(const QString& id, bool accept) {
    const ListedGame* invitation = Find(id);
    if (!invitation) return;
    const Guid gameId = invitation->Game.Id;
    // The screen is covered meanwhile, because a second press would hit the row that takes this one's place.
    if (!accept) return void(CoverDeed(Reply(gameId, false), [this] { Fetch(); }));
    ports::TransitionQueueManager::Instance().Play("ToLoadingScreen").Always(Anywhere(), [=, this] {
        const auto back = [] { ports::TransitionQueueManager::Instance().Play("MenuStart"); };
        const auto leave = [=, this] {
            back();
            Fetch();
        };
        CoverDeed(Reply(gameId, true), leave).Fail(back).Done([=, this] {
            nextTab_ = ChosenTab();
            OpenAt(gameId);
            CoverUntil(listRequest_.Answer).Always(back);
        });
    });
}

std::vector<ports::GameInvitation> RunningGamesManager::InvitationsOf(const std::vector<Guid>& people) const {
    std::vector<ports::GameInvitation> invitations;
    for (const ListedGame& listed : online_) {
        if (listed.IsInvitation && std::ranges::is_permutation(PeopleOf(listed.Game), people))
            invitations.push_back({listed.Game.Id, InviterOf(listed, OwnId())});
    }
    return invitations;
}

Promise<Guid> RunningGamesManager::AcceptInvitation(const Guid& gameId) {
    const Deferred<Guid> accepted;
    Reply(gameId, true).Done([=] { accepted.Resolve(gameId); }).Fail([=](bool isInvited) {
        accepted.Reject(isInvited ? gameId : Guid());
    });
    return accepted;
}

}  // namespace ulvar
