#pragma once

#include <memory>

namespace ulvar {

/// A record in a place where the platform allows several kinds, so that it travels with its type's name. This game puts
/// and accepts only the kind T there.
template <class T>
struct TypeNamed : std::shared_ptr<T> {
    using std::shared_ptr<T>::shared_ptr;
    TypeNamed(std::shared_ptr<T> record) : std::shared_ptr<T>(std::move(record)) {}
};

}  // namespace ulvar
