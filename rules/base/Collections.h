#pragma once

#include "rules/base/Record.h"

#include <algorithm>
#include <array>
#include <initializer_list>

namespace ulvar {

/// A fixed array indexed by an enumeration or, with E = int, by a number such as a hex id. A wrong index throws.
template <class E, class T, int N>
struct EnumArray {
    std::array<T, N> values{};

    constexpr T& operator[](int index) { return values.at(static_cast<std::size_t>(index)); }
    constexpr const T& operator[](int index) const { return values.at(static_cast<std::size_t>(index)); }
    constexpr T& operator[](E e) requires std::is_enum_v<E> { return (*this)[static_cast<int>(e)]; }
    constexpr const T& operator[](E e) const requires std::is_enum_v<E> { return (*this)[static_cast<int>(e)]; }

    constexpr auto begin() { return values.begin(); }
    constexpr auto end() { return values.end(); }
    constexpr auto begin() const { return values.begin(); }
    constexpr auto end() const { return values.end(); }
    static constexpr int size() { return N; }
    constexpr bool operator==(const EnumArray&) const = default;
};

/// A list of at most N entries that lies in place and is copied like a number.
template <class T, int N>
class InlineList {
public:
    using value_type = T;

    constexpr InlineList() = default;
    constexpr InlineList(std::initializer_list<T> items) {
        for (const T& item : items) push_back(item);
    }

    constexpr void push_back(const T& item) {
        if (size_ == N) throw std::length_error("List is full");
        items_[size_++] = item;
    }
    constexpr void Remove(const T& item) {
        size_ = static_cast<std::uint32_t>(std::remove(begin(), end(), item) - begin());
    }
    constexpr void clear() { size_ = 0; }
    constexpr std::size_t size() const { return size_; }
    static constexpr std::size_t max_size() { return N; }
    constexpr bool empty() const { return size_ == 0; }
    constexpr bool contains(const T& item) const { return std::find(begin(), end(), item) != end(); }

    constexpr const T& operator[](std::size_t index) const { return items_[Checked(index)]; }
    constexpr T& operator[](std::size_t index) { return items_[Checked(index)]; }
    constexpr const T* begin() const { return items_.data(); }
    constexpr const T* end() const { return items_.data() + size_; }
    constexpr T* begin() { return items_.data(); }
    constexpr T* end() { return items_.data() + size_; }

    constexpr bool operator==(const InlineList& other) const {
        return std::equal(begin(), end(), other.begin(), other.end());
    }

private:
    constexpr std::size_t Checked(std::size_t index) const {
        return index < size_ ? index : throw std::out_of_range("No such entry");
    }

    std::array<T, N> items_{};
    std::uint32_t size_ = 0;
};

/// A small table that keeps the order in which it was filled. Looking up a missing key throws.
template <class Key, class Value>
class Dictionary {
public:
    using Entry = std::pair<Key, Value>;

    Value* Find(const Key& key) {
        for (Entry& entry : entries_)
            if (entry.first == key) return &entry.second;
        return nullptr;
    }
    const Value* Find(const Key& key) const { return const_cast<Dictionary*>(this)->Find(key); }
    bool Contains(const Key& key) const { return Find(key) != nullptr; }

    Value& operator[](const Key& key) {
        if (Value* value = Find(key)) return *value;
        throw std::out_of_range("The given key was not present in the dictionary.");
    }
    const Value& operator[](const Key& key) const { return const_cast<Dictionary&>(*this)[key]; }

    /// Adds the entry at the end, or replaces the value of the one that is there.
    Value& Set(const Key& key, Value value) {
        if (Value* present = Find(key)) return *present = std::move(value);
        return entries_.emplace_back(key, std::move(value)).second;
    }
    bool Remove(const Key& key) {
        return std::erase_if(entries_, [&](const Entry& entry) { return entry.first == key; }) > 0;
    }

    void clear() { entries_.clear(); }
    std::size_t size() const { return entries_.size(); }
    bool empty() const { return entries_.empty(); }
    auto begin() { return entries_.begin(); }
    auto end() { return entries_.end(); }
    auto begin() const { return entries_.begin(); }
    auto end() const { return entries_.end(); }

    bool operator==(const Dictionary&) const = default;

private:
    std::vector<Entry> entries_;
};

/// Whether a list holds the item.
template <class List, class T>
bool Contains(const List& list, const T& item) {
    return std::find(std::begin(list), std::end(list), item) != std::end(list);
}

/// The item's position in the list, -1 where it is missing.
template <class List, class T>
int IndexOf(const List& list, const T& item) {
    const auto found = std::find(std::begin(list), std::end(list), item);
    return found == std::end(list) ? -1 : static_cast<int>(found - std::begin(list));
}

}  // namespace ulvar
