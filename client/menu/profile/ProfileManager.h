#pragma once

#include "client/foundation/transitions/Tweener.h"
#include "client/menu/people/FriendButtonsManager.h"
#include "client/menu/people/Person.h"
#include "client/ports/menu/Profile.h"
#include "client/ports/menu/Start.h"
#include "rules/protocol/AccountSignals.h"

namespace ulvar {

/// The profile of the user or of somebody else: who it is, what can be done about them, and which tab is open. What the
/// tabs show is others' business, who hear of `shown` and `tabOpened` and load it.
class ProfileManager : public Manager, public ports::ProfilePage, public ports::ProfileManager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The menu's room has it")
    Q_PROPERTY(ulvar::Tweener* tweener READ Page CONSTANT)
    Q_PROPERTY(ulvar::FriendButtonsManager* friendship READ Friendship CONSTANT)
    Q_PROPERTY(ulvar::Person person READ Described NOTIFY changed)
    Q_PROPERTY(bool known READ IsKnown NOTIFY changed)
    Q_PROPERTY(bool own READ IsOwn NOTIFY changed)
    Q_PROPERTY(bool loading READ IsLoading NOTIFY changed)
    Q_PROPERTY(bool failed READ HasFailed NOTIFY changed)
    Q_PROPERTY(int tab READ CurrentTab NOTIFY changed)
    Q_PROPERTY(bool renaming READ IsRenaming NOTIFY changed)

public:
    ProfileManager();

    Tweener* Page() override { return &tweener_; }
    /// Shows the user's own.
    void Open() override;
    void Init(const HalvexAccountInfo& profile, bool isOwn, bool canAddFriend, bool acceptRejectFriend,
              Tab tab) override;
    /// Somebody from a list.
    void OpenPerson(const Guid& id);
    void LogoutClicked() override;
    void DeleteProfile() override;

    /// Nobody until a profile has arrived.
    const HalvexAccountInfo& Profile() const { return profile_; }
    bool IsKnown() const { return !profile_.HalvexId.IsEmpty(); }
    bool IsOwn() const { return isOwn_; }
    FriendButtonsManager* Friendship() { return &friendship_; }
    /// With the corner and the badge that the platform has given them.
    Person Described() const;
    bool IsLoading() const { return isLoading_; }
    /// There is nothing to show, because nobody is signed in or the platform does not answer.
    bool HasFailed() const { return hasFailed_; }
    int CurrentTab() const { return static_cast<int>(tab_); }
    /// The user types another name.
    bool IsRenaming() const { return isRenaming_; }

    /// The platform has given the user another picture.
    void TakeAvatar(const HalvexAccountInfo& own);

    Q_INVOKABLE void chooseTab(int tab);
    Q_INVOKABLE void openPerson(const QString& id);
    Q_INVOKABLE void backToOwn() { Open(); }
    Q_INVOKABLE void showAccount();
    Q_INVOKABLE void changeName() { SetRenaming(true); }
    Q_INVOKABLE void keepName() { SetRenaming(false); }
    /// The platform may refuse the name, or give another one that is like it.
    Q_INVOKABLE void rename(const QString& name);

Q_SIGNALS:
    void changed();
    /// Another profile, or the same one anew.
    void shown();
    void tabOpened(int tab);

private:
    /// The answer to what is asked next is the one that counts.
    void Ask();
    void Fail();
    void Take(const HalvexAccountInfo& profile);
    void Delete();
    void SetRenaming(bool isRenaming);
    static void TakeName(const QString& wanted, const SetDisplayNameAnswerSignal& answer);

    Tweener tweener_;
    Visit question_{&CurrentVisit()};
    FriendButtonsManager friendship_{FriendButtonsManager::Asks::First};
    HalvexAccountInfo profile_;
    bool isOwn_ = false;
    Tab tab_ = Tab::Profile;
    bool isLoading_ = false;
    bool hasFailed_ = false;
    bool isRenaming_ = false;
};

}  // namespace ulvar
