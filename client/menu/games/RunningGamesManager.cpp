#include "client/menu/games/RunningGamesManager.h"

#include "client/commands/core/GameHolder.h"
#include "client/commands/lifecycle/SavedGames.h"
#include "client/core/Preferences.h"
#include "client/core/Texts.h"
#include "client/elements/PlayerNames.h"
#include "client/foundation/GameParameters.h"
#include "client/foundation/PlatformTime.h"
#include "client/foundation/dialogs/Cover.h"
#include "client/foundation/dialogs/LatePlayers.h"
#include "client/foundation/dialogs/Message.h"
#include "client/foundation/dialogs/Network.h"
#include "client/menu/start/GameStarts.h"
#include "client/ports/game/End.h"
#include "client/ports/identity/People.h"
#include "client/ports/menu/Lobby.h"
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

void AskBefore(const QString& text, const QObject* owner, std::function<void()> action) {
    ports::YesNoActionPanelManager::Instance().Show({text}).Done(owner, [action = std::move(action)](bool yes) {
        if (yes) action();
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
        this, [this](const auto&) { !online_.Problem().isEmpty() && IsOnScreen() ? online_.Fetch() : Update(); });
    ports::LPManager::Instance().AddListener<ports::SignedOut>(this, [this](const auto&) { OpenNextAt({}, false); });
    connect(&online_, &PlatformGames::changed, this, [this] { ShowChange(); });
    connect(&online_, &PlatformGames::updated, this, [this] { ShowWhatWaits(); });
    connect(&online_, &PlatformGames::fetching, this, [this] {
        UpdateRows();
        if (online_.IsLoading()) return;
        const QString& problem = online_.Problem();
        if (problem.isEmpty()) return ShowWhatWaits();
        // An empty page shows the problem itself.
        if (rows_.rowCount() > 0 && IsOnScreen()) ShowNotice(problem);
    });
}

// The tabs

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
        for (const ListedTournament& listed : online_.Tournaments()) {
            contents.Games += listed.IsParticipant;
            contents.Waiting += IsInvitedTo(listed.Tournament, account);
        }
    }
    for (const auto* games : {&local_, &online_.Games()}) {
        for (const ListedGame& game : *games) {
            if (TabOf(game) != tab) continue;
            contents.Games += !online_.TournamentOf(game.Game.Id);
            contents.Waiting += game.IsAwaited(account);
        }
    }
    return contents;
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
    if (wasOnDevice && tab != Tab::Local) online_.Fetch();
}

/// Turns to the tab with the marked game. The game may still have to be loaded.
void RunningGamesManager::TurnToFocused() {
    if (tab_ || focused_.IsEmpty()) return;
    const auto isFocused = [&](const ListedTournament& listed) { return listed.Tournament.Id == focused_; };
    if (std::ranges::any_of(online_.Tournaments(), isFocused)) {
        tab_ = Tab::Tournament;
    } else if (const ListedGame* game = online_.Find(focused_)) {
        tab_ = TabOf(*game);
    }
}

/// Once the list has opened and its games are known, leads to the marked one or, without a mark, to the first that
/// waits. Only an empty tab is left for that.
void RunningGamesManager::ShowWhatWaits() {
    if (online_.IsLoading() || !std::exchange(isOpening_, false)) return;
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
    if (IsOnline() && (isLedOnline || !isOnDevice)) return online_.Fetch();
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
    if (Network::CheckConnection()) online_.Fetch();
}

void RunningGamesManager::Mark(const Guid& gameId) {
    // While the list is on its way, it still leads to the game that the user was promised.
    if (!IsOnScreen() || (!tab_ && !focused_.IsEmpty())) return;
    tab_ = ChosenTab();
    focused_ = gameId;
}

void RunningGamesManager::UpdateRows() {
    TurnToFocused();
    const Guid account = OwnId();
    const DateTime now = PlatformNow();
    const Tab tab = ChosenTab();
    std::vector<GameRow> rows;
    if (tab == Tab::Tournament) ListTournaments(rows, now);
    for (const auto* games : {&online_.Games(), &std::as_const(local_)}) {
        for (const ListedGame& game : *games) {
            if (TabOf(game) != tab || online_.TournamentOf(game.Game.Id)) continue;
            rows.push_back(Describe(game, account, now));
            rows.back().IsFocused = game.Game.Id == focused_;
        }
    }
    rows_.Set(std::move(rows));
    Q_EMIT changed();
}

void RunningGamesManager::ListTournaments(std::vector<GameRow>& rows, DateTime now) const {
    for (const ListedTournament& listed : online_.Tournaments()) {
        rows.push_back(listed.Row);
        rows.back().IsFocused = listed.Tournament.Id == focused_;
        if (!listed.Game) continue;
        const ListedGame* game = online_.Find(listed.Game->Id);
        if (!game) continue;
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

const ListedGame* RunningGamesManager::Find(const QString& id) const {
    for (const auto* games : {&local_, &online_.Games()}) {
        for (const ListedGame& game : *games) {
            if (game.Id() == id) return &game;
        }
    }
    return nullptr;
}

void RunningGamesManager::AddGameForDebugging(const GamePtr& game) {
    GameHolder::Instance().SetGame(game);
    local_.emplace(local_.begin(), SummarizeLocal(*game), SavedGames::NameOf(game->Id));
    focused_ = game->Id;
    UpdateRows();
}

// What the user does

void RunningGamesManager::open(const QString& id) {
    const auto& tournaments = online_.Tournaments();
    const auto tournament = std::ranges::find(tournaments, id, [](const auto& listed) { return listed.Row.Id; });
    if (tournament != tournaments.end()) {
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
    if (action == "claim") return AskToClaim(*game);
    if (action == "surrender") {
        return AskBefore(Translate("Matchmaking/Surrender Popup"), this, [this, gameId] { ends_.Surrender(gameId); });
    }
    if (!game->IsLocal()) return ends_.PutAway(gameId);
    AskBefore(Translate("Games/ReallyRemove"), this, [this, id] {
        if (const ListedGame* local = Find(id)) RemoveLocal(*local);
    });
}

void RunningGamesManager::RemoveLocal(const ListedGame& game) {
    SavedGames::Instance().Remove(game.File);
    GameHolder::Instance().Games.erase(game.Game.Id);
    std::erase_if(local_, [file = game.File](const ListedGame& each) { return each.File == file; });
    ShowChange();
}

void RunningGamesManager::AskToClaim(const ListedGame& listed) {
    const Guid gameId = listed.Game.Id;
    const auto players = listed.Game.Players.value_or(std::vector<PlayerIdNamePic>());
    const auto late = std::ranges::find(players, listed.Game.CurrentPlayers->front(), &PlayerIdNamePic::Id);
    const auto isLate = [this, id = listed.Id()] {
        const ListedGame* game = Find(id);
        return game && Describe(*game, OwnId(), PlatformNow()).Action == "claim";
    };
    AskToClaimVictory(NameInSentence(late->Name), isLate).Done(this, [=, this](bool yes) {
        if (yes) ends_.Claim(gameId);
    });
}

void RunningGamesManager::answer(const QString& id, bool accept) {
    const ListedGame* invitation = Find(id);
    if (!invitation) return;
    const Guid gameId = invitation->Game.Id;
    // The screen is covered meanwhile, because a second press would hit the row that takes this one's place.
    if (!accept) return void(CoverDeed(Invitations::Answer(gameId, false, online_), [this] { online_.Fetch(); }));
    ports::TransitionQueueManager::Instance().Play("ToLoadingScreen").Always(Anywhere(), [=, this] {
        const auto back = [] { ports::TransitionQueueManager::Instance().Play("MenuStart"); };
        const auto leave = [=, this] {
            back();
            online_.Fetch();
        };
        CoverDeed(Invitations::Answer(gameId, true, online_), leave).Fail(back).Done([=, this] {
            nextTab_ = ChosenTab();
            OpenAt(gameId);
            CoverUntil(Loading()).Always(back);
        });
    });
}

}  // namespace ulvar
