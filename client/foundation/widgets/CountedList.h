#pragma once

#include <QAbstractListModel>

namespace ulvar {

/// A list model that tells its number of rows as `count`. QML can't rely on the `count` of a view: the view doesn't
/// tell of rows that appear and disappear within one frame.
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
