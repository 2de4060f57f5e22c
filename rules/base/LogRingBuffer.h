#pragma once

#include <algorithm>
#include <deque>
#include <sstream>
#include <string>
#include <vector>

namespace ulvar {

/// The last items of a stream, such as a log. A lowered limit takes effect with the next item.
template <class T>
class LogRingBuffer {
public:
    explicit LogRingBuffer(std::size_t limit) : Limit(limit) {}

    std::size_t Limit;

    void Enqueue(T item) {
        items_.push_back(std::move(item));
        while (items_.size() > Limit) items_.pop_front();
    }
    void Clear() { items_.clear(); }

    bool Contains(const T& item) const { return std::ranges::find(items_, item) != items_.end(); }
    /// The oldest first.
    std::vector<T> ToList() const { return {items_.begin(), items_.end()}; }
    std::string ToString() const {
        std::ostringstream text;
        for (const T& item : items_) text << item;
        return text.str();
    }

private:
    std::deque<T> items_;
};

}  // namespace ulvar
