#pragma once

#include "client/core/Manager.h"
#include "client/foundation/widgets/RecordList.h"
#include "client/menu/people/Person.h"

#include <QtQml/qqmlregistration.h>

namespace ulvar {

/// Finds players by a part of their names, and sends them friend requests.
class PlayerSearchManager : public Manager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The page with the friends has it")
    Q_PROPERTY(QAbstractItemModel* found READ Found CONSTANT)
    Q_PROPERTY(bool searching READ IsSearching NOTIFY changed)
    Q_PROPERTY(QString line READ Line NOTIFY changed)
    Q_PROPERTY(bool hasHelp READ HasHelp CONSTANT)

public:
    QAbstractItemModel* Found() { return &rows_; }
    bool IsSearching() const { return isSearching_; }
    /// Why the search has found nobody; empty before the first search.
    const QString& Line() const { return line_; }
    /// Whether there is a video about finding friends.
    bool HasHelp() const;

    /// Updates the results after a change of friendships.
    void Update();

    /// Forgets the last search.
    Q_INVOKABLE void clear();
    Q_INVOKABLE void search(const QString& name);
    Q_INVOKABLE void add(const QString& id);
    Q_INVOKABLE void showHelp();

Q_SIGNALS:
    /// The user has sent a friend request, or the platform has answered it.
    void asked();

private:
    void Show(std::vector<HalvexAccountInfo> found);

    /// The accounts that were found, in the order of the list.
    std::vector<HalvexAccountInfo> found_;
    RecordList<Person> rows_{[](const Person& person) { return person.Id; }};
    QString line_;
    bool isSearching_ = false;
};

}  // namespace ulvar
