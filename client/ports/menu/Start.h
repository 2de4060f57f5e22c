#pragma once

#include "client/core/Promise.h"
#include "client/ports/Port.h"
#include "rules/model/PlatformRecords.h"
#include "rules/protocol/AccountRecords.h"

#include <QString>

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

namespace ports {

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

    virtual void GoToTab(MenuTab tab) {}
    virtual void PlayClicked() {}
    virtual Promise<> RunningClicked(const Guid& focusedGame = {}) { return Resolved(); }
    virtual bool RunningGamesButtonEnabled() const { return false; }
    virtual void TutorialClicked() {}
    virtual void OptionsClicked() {}
    virtual void CreditsClicked() {}
    virtual void ProfileClicked() {}
    virtual void MessagesClicked() {}
    virtual void MoreGamesClicked() {}
    /// Rejected when offline or cancelled.
    virtual Promise<> GoToProfile() { return Resolved(); }

    /// Asks the platform for a game with these people. Rejected when it says no, or nothing.
    virtual Promise<Guid> OrderCustomGame(const std::vector<FriendInfo>& players, const UlvarAdditionalData& settings) {
        return Rejected(Guid());
    }

    virtual void UpdateGame(const Guid& gameId) {}
    virtual void ShowProfileNotification(bool show) {}
    virtual void ShowMessagesNotification(bool show) {}
    virtual bool AutoMatchMake() const { return false; }
    virtual void LaunchMatchmaker(bool autoMatchMake) {}
    virtual void ShowMobileDebugButton(bool show) {}
};

class PrivacySignerManager : public Port<PrivacySignerManager> {
public:
    /// Asks for consent to the chosen legal texts.
    virtual void Init(bool showEula, bool showPrivacy, bool showTerms, bool saveInPrefs, bool interactable) {}
    /// A long text to read, with its title below the same term and "Title".
    virtual void ShowText(const QString& term) {}
};

class TopPanelManager : public Port<TopPanelManager> {
public:
    virtual void UpdateMessageImage(bool newMessage) {}
};

}  // namespace ports
}  // namespace ulvar
