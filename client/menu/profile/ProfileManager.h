#pragma once

#include "client/foundation/transitions/Tweener.h"
#include "client/menu/people/FriendButtonsManager.h"
#include "client/menu/people/Person.h"
#include "client/ports/menu/Profile.h"
#include "client/ports/menu/Start.h"
#include "rules/protocol/AccountSignals.h"

namespace ulvar {

/// The profile of the user or of another player: who it is, what the user can do, and which tab is open. Other managers
/// load what the tabs show when `shown` or `tabOpened` is emitted.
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
    Q_PROPERTY(QString problem READ Problem NOTIFY changed)
    Q_PROPERTY(bool hasAccount READ HasAccount NOTIFY changed)
    Q_PROPERTY(int tab READ CurrentTab NOTIFY changed)
    Q_PROPERTY(bool renaming READ IsRenaming NOTIFY changed)

public:
    enum class Tab { Profile, Friends, Ranking, Replays };

    ProfileManager();

    Tweener* Page() override { return &tweener_; }
    void Forget() override;
    /// Shows the user's own profile.
    void Open() override;
    void OpenPerson(const Guid& id) override;
    Guid ShownFor() const override { return profile_.HalvexId; }
    void LogoutClicked(bool wasAsked = false) override;
    void DeleteProfile() override;

    /// The account that is shown. Its id is empty until a profile has been loaded.
    const HalvexAccountInfo& Profile() const { return profile_; }
    bool IsKnown() const { return !profile_.HalvexId.IsEmpty(); }
    bool IsOwn() const { return isOwn_; }
    FriendButtonsManager* Friendship() { return &friendship_; }
    /// The shown player, with the corner and the badge that the platform has given.
    Person Described() const;
    bool IsLoading() const { return isLoading_; }
    /// Why the page is empty, such as that the user isn't signed in. Empty while a profile is shown or loaded.
    QString Problem() const { return problem_; }
    /// Whether this device belongs to an account, even if its profile can't be loaded.
    bool HasAccount() const;
    int CurrentTab() const { return static_cast<int>(tab_); }
    bool IsRenaming() const { return isRenaming_; }

    /// The platform hasn't answered yet. A portrait that is sent meanwhile has to bring this name along.
    Text NameOnItsWay;
    /// Takes over a new picture of the user that the platform has accepted.
    void TakeAvatar(const HalvexAccountInfo& own);

    Q_INVOKABLE void chooseTab(int tab);
    Q_INVOKABLE void openPerson(const QString& id);
    Q_INVOKABLE void backToOwn() { Open(); }
    Q_INVOKABLE void showAccount();
    Q_INVOKABLE void changeName() {
        isNameSent_ = false;
        SetRenaming(true);
    }
    /// The user changes the text in the field for a new name. A late answer about another name then leaves it open.
    Q_INVOKABLE void typeName() { isNameSent_ = false; }
    Q_INVOKABLE void keepName() { SetRenaming(false); }
    /// Gives the user another name. The platform may refuse it, or change it a little.
    Q_INVOKABLE void rename(const QString& name);

Q_SIGNALS:
    /// Another profile is shown, or the same one has been loaded anew.
    void shown();
    void tabOpened(int tab);

private:
    /// Begins a request for a profile. Answers to earlier requests are dropped.
    void Ask();
    void Fail(const QString& problem);
    void Show(const HalvexAccountInfo& profile);
    void Take(const HalvexAccountInfo& profile);
    void Delete();
    void SetRenaming(bool isRenaming);
    void TakeName(const SetDisplayNameAnswerSignal& answer);

    Tweener tweener_;
    Visit question_{&CurrentVisit()};
    FriendButtonsManager friendship_{FriendButtonsManager::Asks::First};
    HalvexAccountInfo profile_;
    bool isOwn_ = false;
    Tab tab_ = Tab::Profile;
    bool isLoading_ = false;
    QString problem_;
    bool isRenaming_ = false;
    /// Whether the platform has been asked for the name in the field.
    bool isNameSent_ = false;
};

}  // namespace ulvar
