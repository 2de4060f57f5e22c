#pragma once

#include "client/core/Promise.h"
#include "client/ports/Port.h"
#include "rules/model/PlatformRecords.h"
#include "rules/protocol/AccountRecords.h"

#include <QString>
#include <QVariantMap>

namespace ulvar {

/// The tabs of the main menu; Count stands for none in particular.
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

/// Somebody who plays a new local game, by name. That of a computer says how strong it is: "Juno (Hard)".
struct MenuPlayer {
    QString Name;
    bool IsComputer = false;
};

namespace ports {

/// A page to which the bar of the main menu leads. The room that has it derives its manager from the page's own port
/// below; the bar leaves out pages that nobody has made.
class MenuPage {
public:
    virtual ~MenuPage() = default;
    /// What comes and goes, like every panel of the menu; null for no page.
    virtual Tweener* Page() { return nullptr; }
    /// Somebody goes there: the page gets ready, then it comes in.
    virtual void Open() {}
    /// Somebody goes elsewhere: to another page, or into a game.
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
    /// Whether the main menu is on screen.
    virtual bool Shown() const { return false; }
    /// A game takes its place.
    virtual void Hide() {}
    virtual MenuTab Tab() const { return MenuTab::Count; }

    /// When the menu returns after a game: first this, then FullyLoaded.
    virtual void PreLoaded() {}
    virtual void FullyLoaded(bool goToPlay) {}
    virtual bool IsFullyLoaded() const { return false; }
    /// Asks whether people want to end the program, and does so.
    virtual void Quit() {}
    /// Signs in if that needs no question that people have declined, and fetches what the menu shows of the account.
    virtual void SignIn() {}

    virtual void GoToTab(MenuTab tab) {}
    /// Opens a page that has no entry of its own in the bar. The entry that led there stays the current one.
    virtual void Bring(MenuPage& page) {}
    virtual void PlayClicked() {}
    virtual Promise<> RunningClicked(const Guid& focusedGame = {}) { return Resolved(); }
    virtual bool RunningGamesButtonEnabled() const { return false; }
    /// The credits, at the text of the licence.
    virtual void ShowEula() {}
    /// Rejected when offline or cancelled.
    virtual Promise<> GoToProfile() { return Resolved(); }

    /// Opens a running game: one from this device's disk, or one from the platform.
    virtual void ReloadGame(const Guid& gameId, bool isLocal) {}
    /// Starts a game on this device, with the settings that people have chosen for new games, or those of the scenario
    /// that is open.
    virtual void StartLocalPlay(const std::vector<MenuPlayer>& players, bool fixedSeats) {}
    /// Asks the platform for a game with these people. Rejected when it says no, or nothing.
    virtual Promise<Guid> OrderCustomGame(const std::vector<FriendInfo>& players, const UlvarAdditionalData& settings) {
        return Rejected(Guid());
    }

    /// How many things wait behind an entry of the bar.
    virtual void SetCount(MenuTab tab, int count) {}
    virtual int Count(MenuTab tab) const { return 0; }
    virtual bool AutoMatchMake() const { return false; }
    virtual void LaunchMatchmaker(bool autoMatchMake) {}
    /// What people have chosen, for a bug report. Nothing secret is among it.
    virtual QVariantMap StoredPreferences() const { return {}; }
};

class IntroManager : public Port<IntroManager> {
public:
    /// Straight to the menu.
    virtual void SkipAll() {}
    /// What happens then, in place of the menu's own start.
    virtual void SetAfterStart(std::function<void()> action) {}
};

class PrivacySignerManager : public Port<PrivacySignerManager> {
public:
    /// Asks for consent to the chosen legal texts.
    virtual void Init(bool showEula, bool showPrivacy, bool showTerms, bool saveInPrefs, bool interactable) {}
    /// A long text to read, with its title below the same term and "Title".
    virtual void ShowText(const QString& term) {}
};

}  // namespace ports
}  // namespace ulvar
