#pragma once

#include "client/foundation/widgets/CountedList.h"
#include "client/stage/FrameLoop.h"

#include <QHash>
#include <algorithm>
#include <functional>
#include <vector>

namespace ulvar {

/// Rows for a `ListView`, from whatever grows: a log, a chat, games, a ranking. Each has one role, `modelData`.
///
/// Managers hold a RecordList of records that are Q_GADGETs with an `==`, and set it anew whenever something may have
/// changed. Only rows that differ are touched, so the view stays where people have scrolled to. Where hardly anything
/// stays as it was, `layoutChanged` says so to views that begin at the top again:
///
///     RecordList<ChatLine> lines_{[](const ChatLine& line) { return line.Id; }};
///     Q_PROPERTY(QAbstractItemModel* lines READ Lines CONSTANT)
///     lines_.Set(newLines);
///
///     ListView { model: root.manager.lines; delegate: Label { required property var modelData; text: modelData.text }
///     }
///
/// New rows come into an empty view a few in each frame.
///
/// Scripts let go of what they have read much later, all at once. Records that share something large have an `InSight`,
/// which tells what a row needs to know.
///
/// `Key` tells a row from all others, whatever else changes in it. Lists of thousands take one that costs nothing.
template <typename Record, typename Key = QString>
class RecordList : public CountedList {
public:
    using KeyOf = std::function<Key(const Record&)>;

    explicit RecordList(KeyOf keyOf) : keyOf_(std::move(keyOf)) {}

    /// All of them, also those that still have to come into view.
    const std::vector<Record>& Records() const { return wanted_.empty() ? rows_ : wanted_; }

    void Set(std::vector<Record> records) {
        growing_.Cancel();
        wanted_.clear();
        const std::size_t next = rows_.size() + NewRowsInAFrame;
        const FrameLoop* loop = FrameLoop::InstanceOrNull();
        // A loop that is turned by hand comes to the same result each time.
        const bool comesAtOnce = !loop || loop->IsTurnedByHand();
        if (comesAtOnce || rows_.size() >= RowsInSight || records.size() <= next) return Show(std::move(records));
        Show({records.begin(), records.begin() + static_cast<std::ptrdiff_t>(next)});
        wanted_ = std::move(records);
        growing_ = FrameLoop::Instance().NextFrame(this, [this] { Set(std::exchange(wanted_, {})); });
    }

    /// For the few that people see together, such as the buttons of a bar.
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
    /// A view makes all that it has room for at once, and each takes it a millisecond or two. Several may fill
    /// together.
    static constexpr std::size_t NewRowsInAFrame = 2;
    static constexpr std::size_t RowsInSight = 16;
    /// More are dearer than a list that is filled anew: another order of everything, or another search.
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

    /// Where each row that is shown will stand.
    struct Plan {
        Plan(const std::vector<Key>& before, const std::vector<Key>& after) {
            QHash<Key, int> wanted;
            wanted.reserve(static_cast<qsizetype>(after.size()));
            // Of a key that comes twice, the first is the old row.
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
        /// Hardly anything in sight would stay there, or too much would have to move.
        bool IsDear() const {
            const bool isOther = Kept > 0 && Kept < Longest / 2;
            return Steps > MostSteps || (Longest > MostSteps && isOther);
        }
        std::vector<int> Places;
        int Steps = 0;
        std::ptrdiff_t Kept = 0;
        std::ptrdiff_t Longest = 0;
    };

    /// The most places that ascend already, so that the fewest rows have to move.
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
                // Neighbours that are new come in together.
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
    /// The same rows show other records: new ones would be dear.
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
    /// Empty once all rows are there.
    std::vector<Record> wanted_;
    FrameTask growing_;
    std::vector<Record> rows_;
    std::vector<Key> keys_;
    /// The rows in their order; while they change, some of them are old and some new.
    std::vector<const Record*> shown_;
};

}  // namespace ulvar
