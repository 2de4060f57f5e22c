#pragma once

#include "client/foundation/widgets/CountedList.h"
#include "client/stage/FrameLoop.h"

#include <QHash>
#include <algorithm>
#include <functional>
#include <vector>

namespace ulvar {

/// A list model for a `ListView`, filled with records: a log, a chat, games, a ranking. Each row has one role,
/// `modelData`.
///
/// A record is a Q_GADGET with an `==`. The manager calls `Set` with all records whenever something may have changed.
/// Only rows that differ are updated, so that the view stays where the user has scrolled to. If nearly all rows are
/// different, `layoutChanged` is emitted, and a view can go back to its beginning:
///
///     RecordList<ChatLine> lines_{[](const ChatLine& line) { return line.Id; }};
///     Q_PROPERTY(QAbstractItemModel* lines READ Lines CONSTANT)
///     lines_.Set(newLines);
///
///     ListView { model: root.manager.lines; delegate: Label { required property var modelData; text: modelData.text }
///     }
///
/// An empty view gets its new rows a few at a time, in one frame after the other.
///
/// JavaScript keeps each record that it has read for a long time. So a record that shares something large can have a
/// function `InSight`, which returns only what a row of the view needs.
///
/// `Key` tells a record apart from all others, even after its other values have changed. For lists of thousands it
/// should be a number, or something else that is quick to make.
template <typename Record, typename Key = QString>
class RecordList : public CountedList {
public:
    using KeyOf = std::function<Key(const Record&)>;

    explicit RecordList(KeyOf keyOf) : keyOf_(std::move(keyOf)) {}

    /// All records, including those that are not in the view yet.
    const std::vector<Record>& Records() const { return wanted_.empty() ? rows_ : wanted_; }

    void Set(std::vector<Record> records) {
        growing_.Cancel();
        wanted_.clear();
        const std::size_t next = rows_.size() + NewRowsInAFrame;
        const FrameLoop* loop = FrameLoop::InstanceOrNull();
        // In tests all rows come at once, so that the result doesn't depend on the number of frames.
        const bool comesAtOnce = !loop || loop->IsTurnedByHand();
        if (comesAtOnce || rows_.size() >= RowsInSight || records.size() <= next) return Show(std::move(records));
        Show({records.begin(), records.begin() + static_cast<std::ptrdiff_t>(next)});
        wanted_ = std::move(records);
        growing_ = FrameLoop::Instance().NextFrame(this, [this] { Set(std::exchange(wanted_, {})); });
    }

    /// Sets the records and shows all of them at once. For short lists, such as the buttons of a bar.
    void SetAtOnce(std::vector<Record> records) {
        growing_.Cancel();
        wanted_.clear();
        Show(std::move(records));
    }

    int rowCount(const QModelIndex& parent = {}) const override {
        return parent.isValid() ? 0 : static_cast<int>(shown_.size());
    }
    QVariant data(const QModelIndex& index, int role) const override {
        if (!index.isValid() || role != Qt::UserRole) return {};
        const Record& record = *shown_.at(index.row());
        if constexpr (requires { record.InSight(); }) {
            return QVariant::fromValue(record.InSight());
        } else {
            return QVariant::fromValue(record);
        }
    }
    QHash<int, QByteArray> roleNames() const override { return {{Qt::UserRole, "modelData"}}; }

private:
    /// How many rows are added to a view in each frame. A view takes a millisecond or two to make a row, and several
    /// views may be filled at the same time.
    static constexpr std::size_t NewRowsInAFrame = 2;
    static constexpr std::size_t RowsInSight = 16;
    /// If more steps than this are needed to change the old rows into the new ones, filling the list anew is faster.
    static constexpr int MostSteps = 200;
    static constexpr int Nowhere = -1;

    void Show(std::vector<Record> records) {
        std::vector<Key> keys;
        keys.reserve(records.size());
        for (const Record& record : records) keys.push_back(keyOf_(record));
        Plan plan(keys_, keys);
        keys_ = std::move(keys);
        if (plan.IsDear()) return Replace(std::move(records));
        Remove(plan.Places);
        Sort(plan.Places);
        Insert(plan.Places, records);
        Update(records);
        rows_ = std::move(records);
    }

    /// The place of each old row in the new list, and how much work the change is.
    struct Plan {
        Plan(const std::vector<Key>& before, const std::vector<Key>& after) {
            QHash<Key, int> wanted;
            wanted.reserve(static_cast<qsizetype>(after.size()));
            // If two records have the same key, the old row becomes the first of them.
            for (int i = static_cast<int>(after.size()); i-- > 0;) wanted.insert(after[i], i);
            std::vector<bool> isKept(after.size());
            Places.reserve(before.size());
            for (const Key& row : before) {
                const auto place = wanted.find(row);
                Places.push_back(place == wanted.end() ? Nowhere : *place);
                if (place == wanted.end()) continue;
                isKept[*place] = true;
                wanted.erase(place);
            }
            for (std::size_t i = 0; i < isKept.size(); i++) Steps += !isKept[i] && (i == 0 || isKept[i - 1]);
            for (std::size_t i = 0; i < Places.size(); i++)
                Steps += Places[i] == Nowhere && (i == 0 || Places[i - 1] != Nowhere);
            Kept = std::ranges::count_if(Places, [](int place) { return place != Nowhere; });
            Steps += static_cast<int>(Kept - static_cast<std::ptrdiff_t>(InOrder(Places).size()));
            Longest = std::max(Places.size(), isKept.size());
        }
        /// Whether filling the list anew is better than moving its rows: too many would move, or hardly any would stay.
        bool IsDear() const {
            const bool isOther = Kept > 0 && Kept < Longest / 2;
            return Steps > MostSteps || (Longest > MostSteps && isOther);
        }
        std::vector<int> Places;
        int Steps = 0;
        std::ptrdiff_t Kept = 0;
        std::ptrdiff_t Longest = 0;
    };

    /// The longest sequence of places that is already in ascending order. Its rows don't have to move.
    static std::vector<int> InOrder(const std::vector<int>& places) {
        std::vector<int> smallestEnds;
        std::vector<int> before(places.empty() ? 0 : std::ranges::max(places) + 1);
        for (const int place : places) {
            if (place == Nowhere) continue;
            const auto end = std::ranges::lower_bound(smallestEnds, place);
            before[place] = end == smallestEnds.begin() ? Nowhere : *std::prev(end);
            end == smallestEnds.end() ? smallestEnds.push_back(place) : void(*end = place);
        }
        std::vector<int> ascending;
        for (int place = smallestEnds.empty() ? Nowhere : smallestEnds.back(); place != Nowhere; place = before[place])
            ascending.push_back(place);
        std::ranges::reverse(ascending);
        return ascending;
    }

    void Remove(std::vector<int>& places) {
        for (int end = static_cast<int>(places.size()); end > 0; end--) {
            int first = end;
            while (first > 0 && places[first - 1] == Nowhere) first--;
            if (first == end) continue;
            beginRemoveRows({}, first, end - 1);
            shown_.erase(shown_.begin() + first, shown_.begin() + end);
            places.erase(places.begin() + first, places.begin() + end);
            endRemoveRows();
            end = first;
        }
    }

    void Sort(std::vector<int>& places) {
        std::vector<int> settled = InOrder(places);
        if (settled.size() == places.size()) return;
        for (const int place : std::vector<int>(places)) {
            const auto next = std::ranges::lower_bound(settled, place);
            if (next != settled.end() && *next == place) continue;
            const auto positionOf = [&](int wanted) { return IndexIn(places, wanted); };
            const int from = positionOf(place);
            const int to = next == settled.end() ? static_cast<int>(places.size()) : positionOf(*next);
            settled.insert(next, place);
            if (to == from || to == from + 1) continue;
            beginMoveRows({}, from, from, {}, to);
            Shift(shown_, from, to);
            Shift(places, from, to);
            endMoveRows();
        }
    }
    static int IndexIn(const std::vector<int>& places, int place) {
        return static_cast<int>(std::ranges::find(places, place) - places.begin());
    }
    template <typename T>
    static void Shift(std::vector<T>& rows, int from, int to) {
        const auto begin = rows.begin();
        from < to ? std::rotate(begin + from, begin + from + 1, begin + to)
                  : std::rotate(begin + to, begin + from, begin + from + 1);
    }

    void Insert(const std::vector<int>& places, const std::vector<Record>& records) {
        const int count = static_cast<int>(records.size());
        std::size_t kept = 0;
        for (int i = 0; i < count; i++) {
            const int end = kept < places.size() ? places[kept] : count;
            if (i < end) {
                // New rows that are neighbours are added together.
                beginInsertRows({}, i, end - 1);
                std::vector<const Record*> added;
                for (int j = i; j < end; j++) added.push_back(&records[j]);
                shown_.insert(shown_.begin() + i, added.begin(), added.end());
                endInsertRows();
                i = end;
            }
            kept++;
        }
    }

    void Update(const std::vector<Record>& records) {
        const int count = static_cast<int>(records.size());
        for (int i = 0; i < count; i++) {
            const int first = i;
            for (; i < count; i++) {
                const Record* before = std::exchange(shown_[i], &records[i]);
                if (before == &records[i] || *before == records[i]) break;
            }
            if (first < i) Q_EMIT dataChanged(index(first), index(i - 1));
        }
    }
    /// Lets the rows that exist show the new records, because making new rows would take longer.
    void Replace(std::vector<Record> records) {
        const int before = rowCount();
        const int after = static_cast<int>(records.size());
        if (after < before) {
            beginRemoveRows({}, after, before - 1);
            shown_.resize(after);
            endRemoveRows();
        } else if (after > before) {
            beginInsertRows({}, before, after - 1);
            for (int i = before; i < after; i++) shown_.push_back(&records[i]);
            endInsertRows();
        }
        Q_EMIT layoutAboutToBeChanged({}, VerticalSortHint);
        for (int i = 0; i < after; i++) shown_[i] = &records[i];
        rows_ = std::move(records);
        Q_EMIT layoutChanged({}, VerticalSortHint);
    }

    KeyOf keyOf_;
    /// The records that are still to be shown. Empty when all are in the view.
    std::vector<Record> wanted_;
    FrameTask growing_;
    std::vector<Record> rows_;
    std::vector<Key> keys_;
    /// The records in the view. During a change some of them are old ones.
    std::vector<const Record*> shown_;
};

}  // namespace ulvar
