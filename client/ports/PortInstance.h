#pragma once

#include "client/core/Db.h"
#include "client/ports/Port.h"

/// Only who makes a port that does nothing needs this: the build does it once for all of them, which saves every other
/// file from compiling them again.
namespace ulvar::ports {

template <typename T>
T& Port<T>::Instance() {
    if (!living_.empty()) return static_cast<T&>(*living_.back());
    static T nobody;
    if (std::erase(living_, &nobody)) Db::Log("Nobody is " + ClassName(typeid(T)));
    return nobody;
}

}  // namespace ulvar::ports
