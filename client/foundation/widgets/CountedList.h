#pragma once

#include <QAbstractListModel>

namespace ulvar {

/// Says how many rows there are. A view's own `count` doesn't tell of rows that come and go within a frame, and whoever
/// has read it in between would never learn that nothing is there.
class CountedList : public QAbstractListModel {
    Q_OBJECT
    Q_PROPERTY(int count READ Count NOTIFY countChanged)

public:
    CountedList() {
        connect(this, &QAbstractItemModel::rowsInserted, this, &CountedList::countChanged);
        connect(this, &QAbstractItemModel::rowsRemoved, this, &CountedList::countChanged);
    }
    int Count() const { return rowCount(); }

Q_SIGNALS:
    void countChanged();
};

}  // namespace ulvar
