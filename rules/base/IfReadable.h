#pragma once

#include <memory>

namespace ulvar {

/// A record from strangers that others can do without: one that cannot be read counts as missing, and spoils nothing
/// else.
template <class T>
struct IfReadable : std::shared_ptr<T> {
    using std::shared_ptr<T>::shared_ptr;
    IfReadable(std::shared_ptr<T> record) : std::shared_ptr<T>(std::move(record)) {}
};

}  // namespace ulvar
