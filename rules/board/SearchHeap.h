#pragma once

#include <utility>
#include <vector>

namespace ulvar {

/// A binary heap with the lowest priority first. Which of several equal ones that is depends on the exact exchanges,
/// and results of the game depend on it, so the standard heap can't stand in.
template <class Node>
class SearchHeap {
public:
    SearchHeap() { entries_.reserve(100); }

    struct Entry {
        Node node;
        int priority;
    };

    const std::vector<Entry>& Entries() const { return entries_; }
    bool empty() const { return entries_.empty(); }
    void clear() { entries_.clear(); }

    void Enqueue(Node node, int priority) {
        std::size_t place = entries_.size();
        entries_.push_back({std::move(node), priority});
        while (place > 0 && entries_[place].priority < entries_[(place - 1) / 2].priority) {
            std::swap(entries_[place], entries_[(place - 1) / 2]);
            place = (place - 1) / 2;
        }
    }

    Entry Dequeue() {
        Entry first = std::move(entries_.front());
        if (entries_.size() > 1) entries_.front() = std::move(entries_.back());
        entries_.pop_back();
        SinkFirst();
        return first;
    }

private:
    void SinkFirst() {
        std::size_t place = 0;
        for (std::size_t child = 1; child < entries_.size(); child = 2 * place + 1) {
            // Of two equal children the second one rises.
            if (child + 1 < entries_.size() && entries_[child + 1].priority <= entries_[child].priority) ++child;
            if (entries_[place].priority <= entries_[child].priority) return;
            std::swap(entries_[place], entries_[child]);
            place = child;
        }
    }

    std::vector<Entry> entries_;
};

}  // namespace ulvar
