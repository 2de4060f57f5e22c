#pragma once

#include "rules/base/Collections.h"
#include "rules/model/ActionRecords.h"

#include <atomic>

/// Filling a copy again. The copy ends up equal to its source and independent of it, and keeps its memory: lists their
/// room, action records themselves.
namespace ulvar {

/// Gives a record what CopyAction gives a new one. Both have the same type.
void CopyContents(UlvarActionBase& copy, const UlvarActionBase& source);

template <class T>
void Refresh(T& copy, const T& source) {
    copy = source;
}

/// A record that somebody else still holds, such as a queue or a component that games share, is left to them.
template <std::derived_from<UlvarActionBase> T>
void Refresh(std::shared_ptr<T>& copy, const std::shared_ptr<T>& source) {
    if (!copy || !source || copy.use_count() > 1 || copy->Type != source->Type) {
        copy = CopyAction(source);
        return;
    }
    // The last other holder may have let go on another thread.
    std::atomic_thread_fence(std::memory_order_acquire);
    CopyContents(*copy, *source);
}

template <std::derived_from<UlvarActionBase> T, std::size_t N>
void Refresh(std::array<std::shared_ptr<T>, N>& copy, const std::array<std::shared_ptr<T>, N>& source) {
    for (std::size_t i = 0; i < N; ++i) Refresh(copy[i], source[i]);
}

template <std::derived_from<UlvarActionBase> T>
void Refresh(std::vector<std::shared_ptr<T>>& copy, const std::vector<std::shared_ptr<T>>& source) {
    copy.resize(source.size());
    for (std::size_t i = 0; i < source.size(); ++i) Refresh(copy[i], source[i]);
}

/// Gives the copy the source's keys in the source's order. The values are then filled one by one.
template <class Key, class Value>
void RefreshKeys(Dictionary<Key, Value>& copy, const Dictionary<Key, Value>& source) {
    using Entry = std::pair<Key, Value>;
    if (std::ranges::equal(copy, source, {}, &Entry::first, &Entry::first)) return;
    copy.clear();
    for (const Entry& entry : source) copy.Set(entry.first, Value());
}

template <class Key>
void Refresh(Dictionary<Key, ActionList>& copy, const Dictionary<Key, ActionList>& source) {
    RefreshKeys(copy, source);
    for (auto to = copy.begin(); const auto& from : source) Refresh((to++)->second, from.second);
}

}  // namespace ulvar
