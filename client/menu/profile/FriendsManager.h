#pragma once

#include "client/foundation/widgets/RecordList.h"
#include "client/menu/profile/PlayerSearchManager.h"
#include "client/menu/profile/ProfileManager.h"

namespace ulvar {

/// The friends of whoever's profile is shown. On the own profile those who ask the user come first.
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
    /// Without those whose friendship waits for an answer.
    int Count() const { return count_; }
    /// How many wait for the user's answer.
    int Waiting() const;
    /// In the place of an empty list.
    const QString& Line() const { return line_; }
    /// There is nothing to show yet.
    bool IsLoading() const { return rows_.Records().empty() && line_.isEmpty(); }
    PlayerSearchManager* Search() { return &search_; }

    Q_INVOKABLE void open(const QString& id) { profile_.openPerson(id); }
    Q_INVOKABLE void answer(const QString& id, bool accept);

Q_SIGNALS:
    void changed();
    /// Somebody wants to see the friends, who may be in sight already.
    void opened();

private:
    void Load();
    void Show(std::vector<FriendInfo> friends);

    ProfileManager& profile_;
    PlayerSearchManager search_;
    RecordList<Person> rows_{[](const Person& person) { return person.Id; }};
    int count_ = 0;
    QString line_;
    /// Whose friends stand there.
    Guid whose_;
};

}  // namespace ulvar
