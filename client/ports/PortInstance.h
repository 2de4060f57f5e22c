#pragma once

#include "client/core/Db.h"
#include "client/ports/Port.h"

/// Defines Port::Instance. The build includes this file once for every port; no other file needs it.
namespace ulvar::ports {

template <typename T>
T& Port<T>::Instance() {
    if (void* port = living_.Youngest()) return static_cast<T&>(*static_cast<Port*>(port));
    static T nobody;
    if (living_.Youngest() == static_cast<Port*>(&nobody)) {
        living_.Remove(static_cast<Port*>(&nobody));
        Db::Log("Nobody is " + ClassName(typeid(T)));
    }
    return nobody;
}

}  // namespace ulvar::ports
