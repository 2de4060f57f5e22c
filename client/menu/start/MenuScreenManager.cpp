#include "client/menu/start/MenuScreenManager.h"

#include "client/commands/core/GameHolder.h"
#include "client/commands/lifecycle/SavedGames.h"
#include "client/core/ParameterHolder.h"
#include "client/core/Preferences.h"
#include "client/core/Texts.h"
#include "client/foundation/GameParameters.h"
#include "client/foundation/dialogs/Network.h"
#include "client/foundation/dialogs/SignInFailure.h"
#include "client/foundation/media/CloudAssetRepository.h"
#include "client/foundation/transitions/MenuPanelManager.h"
#include "client/menu/start/GameStarts.h"
#include "client/ports/commands/ComputerSeats.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/foundation/Media.h"
#include "client/ports/identity/People.h"
#include "client/ports/menu/Lobby.h"
#include "client/ports/menu/Options.h"
#include "client/ports/menu/Profile.h"
#include "client/ports/online/Calls.h"
#include "client/ports/online/Diagnostics.h"
#include "client/ports/online/PushedMessages.h"
#include "client/ports/tutorial/Tutorial.h"
#include "client/stage/Scene.h"
#include "rules/protocol/SocialMessages.h"

#include <algorithm>

namespace ulvar {

namespace {

constexpr double SecondsBetweenSignIns = 30;

struct Place {
    MenuTab Tab;
    const char* Term;
    const char* Sign;
    /// Whether the page is about players rather than about playing.
    bool IsLeft = false;
    bool NeedsNetwork = false;
    /// Whether the parental lock guards the page.
    bool IsLocked = false;
};

/// The entries in the order of the bar. A controller's bumpers use the same order.
constexpr Place Places[] = {
    {MenuTab::NewGame1, "Play", "play"},
    {MenuTab::RunningGames, "Running games", "running"},
    {MenuTab::Tutorial, "Learn", "help"},
    {MenuTab::Options, "Options", "options", false, false, true},
    {MenuTab::Credits, "Credits", "about"},
    {MenuTab::Lobbys, "Lobbies", "lobbies", true},
    {MenuTab::Profile, "Profile", "person", true, true, true},
    {MenuTab::Messages, "Messages", "messages", true, true, true},
    {MenuTab::MoreGames, "More games", "more-games", true, false, true},
};

/// The bar's entry for a page. Several pages belong to the entry for new games.
MenuTab EntryOf(MenuTab tab) {
    const bool isNewGame = tab == MenuTab::NewGame2 || tab == MenuTab::NewGame3 || tab == MenuTab::Scenarios;
    return isNewGame ? MenuTab::NewGame1 : tab;
}

const Place& PlaceOf(MenuTab tab) {
    for (const Place& place : Places) {
        if (place.Tab == EntryOf(tab)) return place;
    }
    throw std::invalid_argument("The menu has no such entry");
}

}  // namespace

MenuScreenManager::MenuScreenManager(const Pages& pages) : pages_(pages) {
    const auto count = [this](const auto&) { CountFriendRequests(); };
    ports::LPManager& messages = ports::LPManager::Instance();
    messages.AddListener<NotifyFriendRequest>(this, count);
    messages.AddListener<NotifyRemovedFromFriendList>(this, count);
    messages.AddListener<ports::LineIsBack>(this, count);
    messages.AddListener<ports::SignedOut>(this, [this](const ports::SignedOut&) {
        seenRequests_.clear();
        SetCount(MenuTab::Profile, 0);
    });
}

ports::MenuPage* MenuScreenManager::PageOf(MenuTab tab) const {
    const auto unlessMissing = [](auto& page) -> ports::MenuPage* { return page.Page() ? &page : nullptr; };
    const auto whereOnline = [&](auto& page) {
        return GameParameters::Current().AllowLobbys ? unlessMissing(page) : nullptr;
    };
    switch (tab) {
    case MenuTab::NewGame1:
    case MenuTab::NewGame2: return &pages_.Play;
    case MenuTab::NewGame3: return &pages_.Seats;
    case MenuTab::RunningGames: return &pages_.Running;
    case MenuTab::Credits: return &pages_.Credits;
    case MenuTab::Tutorial: return unlessMissing(ports::LearnPage::Instance());
    case MenuTab::Options: return unlessMissing(ports::OptionsPage::Instance());
    case MenuTab::Scenarios: return unlessMissing(ports::ScenariosPage::Instance());
    case MenuTab::Profile: return whereOnline(ports::ProfilePage::Instance());
    case MenuTab::Messages: return whereOnline(ports::MessagesPage::Instance());
    case MenuTab::MoreGames: return unlessMissing(ports::MoreGamesPage::Instance());
    case MenuTab::Lobbys: return whereOnline(ports::LobbysPage::Instance());
    case MenuTab::VorleskMoreGames:
    case MenuTab::Count: break;
    }
    return nullptr;
}

QList<MenuEntry> MenuScreenManager::Entries() const {
    const bool areGamesNew = Prefs().GetInt(pref::SeenGames, 0) < ParameterHolder::NewGamesVersion;
    QList<MenuEntry> entries;
    for (const Place& place : Places) {
        if (!PageOf(place.Tab)) continue;
        const QString term = QStringLiteral("Menu/") + place.Term;
        const bool isCounted = place.Tab != MenuTab::Profile && place.Tab != MenuTab::Messages;
        const int count = Count(place.Tab);
        entries.push_back({.Tab = static_cast<int>(place.Tab),
                           .Text = Translate(term),
                           .ShortText = Translate(HasText(term + " short") ? term + " short" : term),
                           .Sign = place.Sign,
                           .Count = isCounted ? count : 0,
                           .HasNews = place.Tab == MenuTab::MoreGames ? areGamesNew : !isCounted && count > 0,
                           .IsCurrent = place.Tab == EntryOf(tab_),
                           .IsLeft = place.IsLeft,
                           .IsBetween = place.Tab == MenuTab::Lobbys});
    }
    return entries;
}

void MenuScreenManager::SetCount(MenuTab tab, int count) {
    counts_[tab] = count;
    Q_EMIT changed();
}

int MenuScreenManager::Count(MenuTab tab) const {
    const auto count = counts_.find(tab);
    return count == counts_.end() ? 0 : count->second;
}

void MenuScreenManager::ShowPlanet(int kind) {
    planet_ = kind;
    Q_EMIT changed();
}

// The menu comes and goes

void MenuScreenManager::Hide() {
    if (std::exchange(shown_, false)) Q_EMIT left();
    // One game may follow another before the menu comes back.
    if (open_) left_ = open_;
    Leave(std::exchange(open_, nullptr));
    bars_.GoToTransition("Exit");
    notice_.GoToTransition("Exit");
    MenuPanelManager::Instance().HideAll();
    Q_EMIT changed();
}

void MenuScreenManager::PreLoaded() {
    shown_ = true;
    Q_EMIT changed();
}

void MenuScreenManager::FullyLoaded(bool goToPlay) {
    isFullyLoaded_ = true;
    shown_ = true;
    ports::SoundManager::Instance().PlayIfDone("Theme");
    ports::SoundManager::Instance().StopPlayingGameMusic();
    Q_EMIT changed();
    bars_.Enter();
    ports::ReportBugManager::Instance().AutoMatchMakeAction = [this] { MatchByItself(); };
    Entered(goToPlay);
    SignIn();
    // When a game of an automatic test has ended, the next one is looked for.
    if (isAutomatic_) MatchByItself();
    ShowNoticeOnce();
    Q_EMIT returned();
}

void MenuScreenManager::Entered(bool goToPlay) {
    ports::OptionsManager::Instance().SetSpeed(-1);
    if (Prefs().GetInt(pref::FirstTime, 1) && PageOf(MenuTab::Tutorial)) {
        Prefs().SetInt(pref::FirstTime, 0);
        GoToTab(MenuTab::Tutorial);
    } else if (goToPlay) {
        PlayClicked();
    }
}

/// Signs the user in, and loads what the menu's bar counts. Nobody waits for the end, and without a platform nothing
/// happens.
void MenuScreenManager::SignIn() {
    // The sign-in may bring another account, for which this function is called again. Only the latest call goes on.
    signIn_.Begin();
    // If there has never been a line, nobody tells when one comes.
    const auto tryLater = [this] {
        FrameLoop::Instance().After(SecondsBetweenSignIns, signIn_, [this] {
            if (shown_ && !OwnId().IsEmpty()) SignIn();
        });
    };
    FrameLoop::Instance().NextFrame(signIn_, [=, this] {
        const auto signedIn = ports::HalvexIdentityManager::Instance().RegisterOrLoginByItself();
        signedIn.Fail(signIn_, tryLater).Done(signIn_, [=, this] {
            const auto profile = ports::ProfileRepo::Instance().MyProfile();
            profile.Fail(signIn_, tryLater).Done(signIn_, [this] {
                CountFriendRequests();
                ports::RewardsManager::Instance().Init();
                ports::ChatThreadsManager::Instance().CheckForMessages();
            });
            pages_.Running.Update();
            pages_.Running.CountInvitations();
            ports::LobbysManager::Instance().UpdateLobbysInfo();
            ports::MatchmakingSelectManager::Instance().UpdateQueues();
            if (auto* pictures = CloudAssetRepository::InstanceOrNull()) pictures->ValidateCache();
        });
    });
}

/// Counts the friend requests that the user hasn't seen. The user's own profile shows all of them, and another player's
/// profile shows that player's.
void MenuScreenManager::CountFriendRequests() {
    ports::ProfileRepo::Instance().MyFriends().Done(this, [this](const std::vector<FriendInfo>& friends) {
        const bool isOnProfile = open_ == PageOf(MenuTab::Profile);
        const Guid shown = isOnProfile ? ports::ProfileManager::Instance().ShownFor() : Guid();
        std::set<Guid> waiting;
        for (const FriendInfo& person : friends) {
            if (!person.AcceptedOther || person.AcceptedSelf) continue;
            waiting.insert(person.HalvexAccountID);
            if (shown == OwnId() || shown == person.HalvexAccountID) seenRequests_.insert(person.HalvexAccountID);
        }
        // Answered requests are forgotten, so that another request by the same player counts as new.
        std::erase_if(seenRequests_, [&](const Guid& person) { return !waiting.contains(person); });
        SetCount(MenuTab::Profile, static_cast<int>(waiting.size() - seenRequests_.size()));
    });
}

void MenuScreenManager::ShowNoticeOnce() {
    if (!PageOf(MenuTab::Scenarios) || Prefs().GetInt(pref::HideScenarioUpdate, 0)) return;
    Prefs().SetInt(pref::HideScenarioUpdate, 1);
    notice_.Enter();
}

void MenuScreenManager::closeNotice(bool showScenarios) {
    notice_.Exit();
    if (showScenarios) GoToTab(MenuTab::Scenarios);
}

void MenuScreenManager::Quit() {
    const auto close = [] { Scene::Instance().Window().close(); };
    // Before the window closes, it asks by itself about a game that can't be saved.
    if (!GameHolder::Instance().SaveAll()) return void(close());
    ports::YesNoActionPanelManager::Instance().Show({Translate("Game/Really quit")}).Done(this, [close](bool yes) {
        if (yes) close();
    });
}

// Pages

/// A click on the entry of the open page does nothing. Only the entry of the profile leads from another player's
/// profile to the own one.
void MenuScreenManager::open(int tab) {
    const auto chosen = static_cast<MenuTab>(tab);
    if (open_ != PageOf(chosen) || chosen == MenuTab::Profile) GoToTab(chosen);
}

void MenuScreenManager::openControls() {
    GoToTab(MenuTab::Tutorial);
    ports::LearnManager::Instance().Init(ports::LearnManager::Filter::Controls);
}

void MenuScreenManager::GoToTab(MenuTab tab) {
    if (!PageOf(tab)) return;
    const Place& place = PlaceOf(tab);
    const auto open = [this, tab, &place] {
        if (!place.NeedsNetwork || Network::CheckConnection()) Open(tab);
    };
    place.IsLocked ? ports::ParentalLockManager::InitIfOn(open) : open();
    // After a game there is no other page yet.
    if (!open_ && tab != MenuTab::NewGame1) GoToTab(MenuTab::NewGame1);
}

void MenuScreenManager::Open(MenuTab tab) {
    // The answer that leads to this page has come too late: a game has opened.
    if (!shown_) return;
    tab_ = tab;
    if (tab == MenuTab::MoreGames) Prefs().SetInt(pref::SeenGames, ParameterHolder::NewGamesVersion);
    ports::SoundManager::Instance().ToggleCreditsSound(tab == MenuTab::Credits);
    Bring(*PageOf(tab));
}

void MenuScreenManager::Bring(ports::MenuPage& page) {
    if (!shown_) return;
    // The notice may cover the page's own buttons.
    if (notice_.Current() == "Enter") notice_.Exit();
    if (ports::MenuPage* before = std::exchange(open_, &page); before != &page) Leave(before);
    if (std::exchange(left_, nullptr) != &page) page.Forget();
    if (known_.insert(page.Page()).second) MenuPanelManager::Instance().add(page.Page());
    MenuPanelManager::Instance().Show(page.Page());
    // The page opens after its panel is shown. If it asks the user to sign in, the keyboard stays in that dialog.
    page.Open();
    Q_EMIT changed();
}

/// The page begins another visit, so that answers to its earlier requests are dropped.
void MenuScreenManager::Leave(ports::MenuPage* page) {
    if (auto* manager = dynamic_cast<Manager*>(page)) manager->BeginVisit();
    if (page) page->Leave();
}

void MenuScreenManager::PlayClicked() {
    ports::LoadingBlockerManager::Instance().HideBlock();
    GoToTab(MenuTab::NewGame1);
}

void MenuScreenManager::ShowEula() {
    GoToTab(MenuTab::Credits);
    pages_.Credits.OpenAt(true);
}

Promise<> MenuScreenManager::RunningClicked(const Guid& focusedGame) {
    GoToTab(MenuTab::RunningGames);
    if (!focusedGame.IsEmpty()) pages_.Running.OpenAt(focusedGame);
    return Resolved();
}

Promise<> MenuScreenManager::GoToProfile() {
    if (!PageOf(MenuTab::Profile) || !Network::CheckConnection()) return Rejected();
    Open(MenuTab::Profile);
    return Resolved();
}

// Games

Promise<> MenuScreenManager::ReloadGame(const Guid& gameId, bool isLocal) {
    ports::LoadingBlockerManager::Instance().HideBlock();
    if (!isLocal) return GameStarts::ReopenOnline(gameId);
    GameStarts::ReopenLocal(gameId, SavedGames::NameOf(gameId));
    return Resolved();
}

Promise<Guid> MenuScreenManager::OrderCustomGame(const std::vector<FriendInfo>& players,
                                                 const UlvarAdditionalData& settings) {
    return GameStarts::OrderCustomGame(players, settings);
}

void MenuScreenManager::StartLocalPlay(const std::vector<MenuPlayer>& players, bool fixedSeats) {
    std::vector<GameStarts::Seat> seats;
    for (const MenuPlayer& player : players) seats.push_back({player});
    const auto scenario = static_cast<ChallengeType>(Prefs().GetInt(pref::Scenario, 0));
    if (tab_ == MenuTab::Scenarios && scenario != ChallengeType::NONE) {
        GameStarts::StartScenario(seats, scenario, Prefs().GetInt(pref::ScenarioStars, 1));
    } else {
        GameStarts::StartLocal(std::move(seats), fixedSeats);
    }
}

void MenuScreenManager::LaunchMatchmaker(bool automatic) {
    if (!Network::CheckConnection()) return;
    ports::HalvexIdentityManager::Instance()
        .RegisterOrLogin()
        .Done(this, [automatic] { ports::MatchmakingSelectManager::Instance().Init(automatic); })
        .Fail(this, TellWhyNotSignedIn);
}

/// For automatic tests: looks for a ranked game, in which a computer plays for the user.
void MenuScreenManager::MatchByItself() {
    isAutomatic_ = true;
    ports::OptionsManager::Instance().SetSpeed(2);
    ports::AIHolder::Instance().SetAlwaysAI(true);
    LaunchMatchmaker(true);
}

QVariantMap MenuScreenManager::StoredPreferences() const {
    QVariantMap preferences;
    // Reports use this name for the language.
    if (Prefs().HasKey(pref::Language)) preferences["Qorn Language"] = Prefs().GetString(pref::Language);
    for (const char* key : {pref::FirstTime,
                            pref::PrivacySigned,
                            pref::SeenGames,
                            pref::PlayMusic,
                            pref::PlaySoundFX,
                            pref::Volume,
                            pref::DesktopView,
                            pref::FastPanels,
                            pref::Speed,
                            pref::RunningGamesFilter,
                            pref::WatchReplay,
                            pref::Shuffle,
                            pref::AutoConfirm,
                            "FirstGameSetup",
                            "PassingPlayerOrder",
                            "DelayPowerAccept",
                            "LastPlayerRotatesTiles",
                            "FactionAuction",
                            pref::NumberOfSectors,
                            pref::FactionSelectionMethod,
                            pref::Seed}) {
        if (Prefs().HasKey(key)) preferences[key] = Prefs().Values()[key];
    }
    for (const auto& [key, value] : Prefs().Values().asKeyValueRange()) {
        if (key.startsWith(pref::HideHelp)) preferences[key] = value;
    }
    return preferences;
}

}  // namespace ulvar
