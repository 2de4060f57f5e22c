#pragma once

#include <utility>
#include <vector>

namespace ulvar {

/// A binary min-heap. Which of several equal priorities comes first depends on the exact exchanges, and results of the
/// game depend on that, so the standard heap can't stand in for it.
template <class Node>
class SearchHeap {
public:
    explicit SearchHeap(std::size_t capacity) { entries_.reserve(capacity); }

    bool empty() const { return entries_.empty(); }
    void clear() { entries_.clear(); }

    void Enqueue(Node node, int priority) {
        std::size_t place = entries_.size();
        entries_.push_back({priority, std::move(node)});
        while (place > 0 && entries_[place].priority < entries_[(place - 1) / 2].priority) {
            std::swap(entries_[place], entries_[(place - 1) / 2]);
            place = (place - 1) / 2;
        }
    }

    /// Removes the first node and returns it with its priority.
    std::pair<Node, int> Dequeue() {
        std::pair<Node, int> first{std::move(entries_.front().node), entries_.front().priority};
        if (entries_.size() > 1) entries_.front() = std::move(entries_.back());
        entries_.pop_back();
        SinkFirst();
        return first;
    }

private:
    struct Entry {
        int priority;
        Node node;
    };

    void SinkFirst() {
        std::size_t place = 0;
        for (std::size_t child = 1; child < entries_.size(); child = 2 * place + 1) {
            // Of two equal children the second one rises.
            if (child + 1 < entries_.size() && !(entries_[child].priority < entries_[child + 1].priority)) ++child;
            if (!(entries_[child].priority < entries_[place].priority)) return;
            std::swap(entries_[place], entries_[child]);
            place = child;
        }
    }

    std::vector<Entry> entries_;
};

}  // namespace ulvar
