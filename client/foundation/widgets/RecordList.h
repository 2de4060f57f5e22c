#pragma once

#include <QAbstractListModel>
#include <QSet>
#include <algorithm>
#include <functional>
#include <vector>

namespace ulvar {

/// Rows for a `ListView`, from whatever grows: a log, a chat, games, a ranking. Each has one role, `modelData`.
///
/// Managers hold a RecordList of records that are Q_GADGETs with an `==`, and set it anew whenever something may have
/// changed. Only rows that differ are touched, so the view stays where people have scrolled to:
///
///     RecordList<ChatLine> lines_{[](const ChatLine& line) { return line.Id; }};
///     Q_PROPERTY(QAbstractItemModel* lines READ Lines CONSTANT)
///     lines_.Set(newLines);
///
///     ListView { model: root.manager.lines; delegate: Label { required property var modelData; text: modelData.text }
///     }
template <typename Record>
class RecordList : public QAbstractListModel {
public:
    /// What tells a row from all others, whatever else changes in it.
    using Key = std::function<QString(const Record&)>;

    explicit RecordList(Key key) : key_(std::move(key)) {}

    const std::vector<Record>& Records() const { return rows_; }

    void Set(std::vector<Record> records) {
        QSet<QString> wanted;
        for (const Record& record : records) wanted.insert(key_(record));
        RemoveAllBut(wanted);

        for (int i = 0; i < static_cast<int>(records.size()); i++) {
            const QString key = key_(records[i]);
            const int place = Find(key, i);
            if (place < 0) {
                // Neighbours that are new come in together.
                int end = i + 1;
                while (end < static_cast<int>(records.size()) && Find(key_(records[end]), i) < 0) end++;
                beginInsertRows({}, i, end - 1);
                rows_.insert(rows_.begin() + i, records.begin() + i, records.begin() + end);
                endInsertRows();
                i = end - 1;
                continue;
            }
            if (place != i) {
                beginMoveRows({}, place, place, {}, i);
                std::rotate(rows_.begin() + i, rows_.begin() + place, rows_.begin() + place + 1);
                endMoveRows();
            }
            if (rows_[i] == records[i]) continue;
            rows_[i] = records[i];
            Q_EMIT dataChanged(index(i), index(i));
        }
        // A key that came twice leaves a row over.
        RemoveFrom(static_cast<int>(records.size()), static_cast<int>(rows_.size()));
    }

    int rowCount(const QModelIndex& parent = {}) const override {
        return parent.isValid() ? 0 : static_cast<int>(rows_.size());
    }
    QVariant data(const QModelIndex& index, int role) const override {
        return index.isValid() && role == Qt::UserRole ? QVariant::fromValue(rows_.at(index.row())) : QVariant();
    }
    QHash<int, QByteArray> roleNames() const override { return {{Qt::UserRole, "modelData"}}; }

private:
    int Find(const QString& key, int from) const {
        const auto row = std::find_if(rows_.begin() + std::min<std::size_t>(from, rows_.size()), rows_.end(),
                                      [&](const Record& record) { return key_(record) == key; });
        return row == rows_.end() ? -1 : static_cast<int>(row - rows_.begin());
    }

    void RemoveAllBut(const QSet<QString>& wanted) {
        for (int end = static_cast<int>(rows_.size()); end > 0; end--) {
            int first = end;
            while (first > 0 && !wanted.contains(key_(rows_[first - 1]))) first--;
            RemoveFrom(first, end);
            end = first;
        }
    }
    void RemoveFrom(int first, int end) {
        if (first >= end) return;
        beginRemoveRows({}, first, end - 1);
        rows_.erase(rows_.begin() + first, rows_.begin() + end);
        endRemoveRows();
    }

    Key key_;
    std::vector<Record> rows_;
};

}  // namespace ulvar
