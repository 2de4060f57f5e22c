#pragma once

#include <bit>
#include <cstddef>
#include <ranges>
#include <span>
#include <stdexcept>
#include <utility>

namespace ulvar {

/// Sorts a list in place. Equal entries end up in an order of this sort's own, not in the one they had. Results of a
/// game depend on it: recorded games, the platform and other devices have this very order, so no other sort can replace
/// it.
///
/// `compare(a, b)` gives a number below, at or above 0 (or the result of `<=>`) when a comes before, beside or after b.
/// Throws std::logic_error when its answers contradict each other so far that no order can be found.
template <std::ranges::contiguous_range List, class Compare>
void ExactSort(List&& list, Compare compare);

/// The steps of ExactSort: an introspective sort, each of whose comparisons and exchanges is fixed.
template <class T, class Compare>
class ExactSorter {
public:
    ExactSorter(std::span<T> items, Compare& compare) : items_(items), compare_(compare) {}

    void Sort() {
        const std::size_t count = items_.size();
        if (count > 1) Sort(0, static_cast<Index>(count) - 1, 2 * static_cast<int>(std::bit_width(count)));
    }

private:
    using Index = std::ptrdiff_t;

    bool Less(const T& a, const T& b) { return compare_(a, b) < 0; }
    void Swap(Index i, Index j) { std::ranges::swap(items_[i], items_[j]); }
    void Order(Index i, Index j) {
        if (compare_(items_[i], items_[j]) > 0) Swap(i, j);
    }

    void Sort(Index low, Index high, int partitionsLeft) {
        while (high > low) {
            const Index count = high - low + 1;
            if (count == 2) return Order(low, high);
            if (count == 3) {
                Order(low, high - 1);
                Order(low, high);
                return Order(high - 1, high);
            }
            if (count <= 16) return InsertionSort(low, high);
            if (partitionsLeft-- == 0) return HeapSort(low, count);
            const Index pivot = Partition(low, high);
            Sort(pivot + 1, high, partitionsLeft);
            high = pivot - 1;
        }
    }

    Index Partition(Index low, Index high) {
        const Index middle = low + (high - low) / 2;
        Order(low, middle);
        Order(low, high);
        Order(middle, high);
        Swap(middle, high - 1);
        const T& pivot = items_[high - 1];
        Index left = low;
        Index right = high - 1;
        while (left < right) {
            do {
                if (++left > high) ThrowContradiction();
            } while (Less(items_[left], pivot));
            do {
                if (--right < low) ThrowContradiction();
            } while (Less(pivot, items_[right]));
            if (left < right) Swap(left, right);
        }
        if (left != high - 1) Swap(left, high - 1);
        return left;
    }

    void InsertionSort(Index low, Index high) {
        for (Index next = low + 1; next <= high; ++next) {
            T item = std::move(items_[next]);
            Index place = next;
            for (; place > low && Less(item, items_[place - 1]); --place) items_[place] = std::move(items_[place - 1]);
            items_[place] = std::move(item);
        }
    }

    void HeapSort(Index low, Index count) {
        for (Index root = count / 2; root >= 1; --root) Sink(low, root, count);
        for (Index last = count; last > 1; --last) {
            Swap(low, low + last - 1);
            Sink(low, 1, last - 1);
        }
    }

    // Heap places count from 1: the children of i are 2i and 2i + 1.
    void Sink(Index low, Index place, Index count) {
        const std::span<T> heap = items_.subspan(low, count);
        T item = std::move(heap[place - 1]);
        while (place <= count / 2) {
            Index child = 2 * place;
            if (child < count && Less(heap[child - 1], heap[child])) ++child;
            if (!Less(item, heap[child - 1])) break;
            heap[place - 1] = std::move(heap[child - 1]);
            place = child;
        }
        heap[place - 1] = std::move(item);
    }

    [[noreturn]] static void ThrowContradiction() { throw std::logic_error("The comparison contradicts itself"); }

    std::span<T> items_;
    Compare& compare_;
};

template <std::ranges::contiguous_range List, class Compare>
void ExactSort(List&& list, Compare compare) {
    ExactSorter(std::span(list), compare).Sort();
}

}  // namespace ulvar
