#pragma once

#include "client/core/Promise.h"
#include "client/ports/Port.h"
#include "rules/model/PlatformRecords.h"
#include "rules/protocol/AccountRecords.h"

#include <QString>
#include <QVariantMap>

namespace ulvar {

/// The tabs of the main menu. `Count` stands for no tab.
enum class MenuTab {
    NewGame1 = 0,
    NewGame2 = 1,
    NewGame3 = 2,
    RunningGames = 3,
    Tutorial = 4,
    Options = 5,
    Credits = 7,
    Profile = 8,
    Messages = 9,
    MoreGames = 10,
    VorleskMoreGames = 11,
    Lobbys = 12,
    Scenarios = 13,
    Count = 14,
};

class Tweener;

/// A player of a new local game. The name of a computer player includes its level: "Juno (Hard)".
struct MenuPlayer {
    QString Name;
    bool IsComputer = false;
};

namespace ports {

/// A page of the main menu. The class that shows the page derives from its port below, such as OptionsPage. The menu
/// has no entry for a page that no class has made.
class MenuPage {
public:
    virtual ~MenuPage() = default;
    /// The panel of the page, which the menu moves in and out; null when there is no page.
    virtual Tweener* Page() { return nullptr; }
    /// Forgets what the user did at the last visit. The menu calls it whenever it brings the page, unless the user
    /// comes back from a game to the page that led there.
    virtual void Forget() {}
    /// Prepares the page. It is called before the page comes on screen.
    virtual void Open() {}
    /// Called when the user leaves the page for another one or for a game.
    virtual void Leave() {}
};
class OptionsPage : public MenuPage, public Port<OptionsPage> {};
class LearnPage : public MenuPage, public Port<LearnPage> {};
class ScenariosPage : public MenuPage, public Port<ScenariosPage> {};
class LobbysPage : public MenuPage, public Port<LobbysPage> {};
class MessagesPage : public MenuPage, public Port<MessagesPage> {};
class ProfilePage : public MenuPage, public Port<ProfilePage> {};
class MoreGamesPage : public MenuPage, public Port<MoreGamesPage> {};

class MenuScreenManager : public Port<MenuScreenManager> {
public:
    virtual bool Shown() const { return false; }
    /// Hides the menu, because a game is shown.
    virtual void Hide() {}
    virtual MenuTab Tab() const { return MenuTab::Count; }

    /// Prepares the menu after a game. FullyLoaded, which shows it, follows.
    virtual void PreLoaded() {}
    virtual void FullyLoaded(bool goToPlay) {}
    virtual bool IsFullyLoaded() const { return false; }
    /// Asks whether to end the program, and ends it after a yes.
    virtual void Quit() {}
    /// Signs in without asking if the user has declined to sign in before. Then loads what the menu shows of the
    /// account.
    virtual void SignIn() {}

    /// Shows this kind of planet, large, behind the menu.
    virtual void ShowPlanet(int kind) {}
    virtual void GoToTab(MenuTab tab) {}
    /// Opens a page that has no entry in the menu's bar. The entry from which the user came stays marked.
    virtual void Bring(MenuPage& page) {}
    virtual void PlayClicked() {}
    virtual Promise<> RunningClicked(const Guid& focusedGame = {}) { return Resolved(); }
    /// Opens the credits at the licence agreement.
    virtual void ShowEula() {}
    /// Opens the user's profile. Rejected when the platform can't be reached or the user has cancelled the sign-in.
    virtual Promise<> GoToProfile() { return Resolved(); }

    /// Opens a running game: from this device's disk if it is local, otherwise from the platform. Rejected if the
    /// platform's game can't be loaded, or if the user cancels the download.
    virtual Promise<> ReloadGame(const Guid& gameId, bool isLocal) { return Resolved(); }
    /// Starts a local game with these players. Its settings are those on the page for new games, or those of the open
    /// scenario.
    virtual void StartLocalPlay(const std::vector<MenuPlayer>& players, bool fixedSeats) {}
    /// Asks the platform for an online game with these people. Resolves with the game's id; rejected when the platform
    /// refuses or doesn't answer.
    virtual Promise<Guid> OrderCustomGame(const std::vector<FriendInfo>& players, const UlvarAdditionalData& settings) {
        return Rejected(Guid());
    }

    /// Sets the number that the badge of a menu entry shows, such as the number of unread messages.
    virtual void SetCount(MenuTab tab, int count) {}
    virtual int Count(MenuTab tab) const { return 0; }
    /// Counts anew how many people want to be friends. It is called when the user has answered one of them, and when a
    /// profile comes on screen.
    virtual void CountFriendRequests() {}
    virtual bool AutoMatchMake() const { return false; }
    virtual void LaunchMatchmaker(bool autoMatchMake) {}
    /// The user's settings for a bug report. No secret is among them.
    virtual QVariantMap StoredPreferences() const { return {}; }
};
inline MenuScreenManager& MenuScreen() { return MenuScreenManager::Instance(); }

class IntroManager : public Port<IntroManager> {
public:
    /// Skips the intro and opens the menu.
    virtual void SkipAll() {}
    /// Sets what happens after the intro instead of the menu's own start.
    virtual void SetAfterStart(std::function<void()> action) {}
};

class PrivacySignerManager : public Port<PrivacySignerManager> {
public:
    struct LegalTexts {
        bool Licence = false;
        bool PrivacyPolicy = false;
        bool TermsOfUse = false;
        /// Whether the user is asked to accept them. Otherwise they are shown as accepted.
        bool AsksForConsent = false;
        /// Whether the consent is kept on this device instead of the platform.
        bool StaysHere = false;
    };
    /// Opens the chosen legal texts.
    virtual void Init(const LegalTexts& texts) {}
    /// Shows a long text to read. Its title is the term with "Title" at its end.
    virtual void ShowText(const QString& term) {}
};

}  // namespace ports
}  // namespace ulvar
