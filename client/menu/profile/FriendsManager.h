#pragma once

#include "client/foundation/widgets/RecordList.h"
#include "client/menu/profile/PlayerSearchManager.h"
#include "client/menu/profile/ProfileManager.h"

namespace ulvar {

/// The friends of the player whose profile is shown. On the own profile, players who have asked the user come first.
class FriendsManager : public Manager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The menu's room has it")
    Q_PROPERTY(QAbstractItemModel* friends READ Friends CONSTANT)
    Q_PROPERTY(int count READ Count NOTIFY changed)
    Q_PROPERTY(int waiting READ Waiting NOTIFY changed)
    Q_PROPERTY(QString line READ Line NOTIFY changed)
    Q_PROPERTY(bool loading READ IsLoading NOTIFY changed)
    Q_PROPERTY(ulvar::PlayerSearchManager* search READ Search CONSTANT)

public:
    explicit FriendsManager(ProfileManager& profile);

    QAbstractItemModel* Friends() { return &rows_; }
    /// The number of friends, without requests that are still open.
    int Count() const { return count_; }
    /// How many friend requests wait for the user's answer.
    int Waiting() const;
    /// The text that stands in the place of an empty list.
    const QString& Line() const { return line_; }
    /// Whether the friends are being loaded and there is nothing to show yet.
    bool IsLoading() const { return rows_.Records().empty() && line_.isEmpty(); }
    PlayerSearchManager* Search() { return &search_; }

    Q_INVOKABLE void open(const QString& id) { profile_.openPerson(id); }
    Q_INVOKABLE void answer(const QString& id, bool accept);

private:
    void Load();
    void Show(std::vector<FriendInfo> friends);

    ProfileManager& profile_;
    PlayerSearchManager search_;
    RecordList<Person> rows_{[](const Person& person) { return person.Id; }};
    int count_ = 0;
    QString line_;
    /// The account whose friends are listed.
    Guid whose_;
};

}  // namespace ulvar
