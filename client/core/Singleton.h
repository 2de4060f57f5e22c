#pragma once

#include "client/core/Db.h"

#include <stdexcept>

namespace ulvar {

/// A manager of which there is only one. Its class gives access to it from anywhere:
///
///     class SoundManager : public QObject, public Singleton<SoundManager> { ... };
///     SoundManager::Instance().Play("Click");
///
/// The constructor registers the object, and the destructor removes it. A second object beside a living first one is an
/// error in the set-up: it is logged, and `Instance` still returns the first.
template <typename T>
class Singleton {
public:
    /// The one object of this class. Throws when there is none.
    static T& Instance() {
        if (!instance_) throw std::runtime_error("There is no " + ClassName(typeid(T)));
        return static_cast<T&>(*instance_);
    }
    static T* InstanceOrNull() { return static_cast<T*>(instance_); }

protected:
    Singleton() {
        if (instance_) {
            Db::LogError("There is already a " + ClassName(typeid(T)) + "; the second one is not used");
        } else {
            instance_ = this;
        }
    }
    ~Singleton() {
        if (instance_ == this) instance_ = nullptr;
    }
    Singleton(const Singleton&) = delete;
    Singleton& operator=(const Singleton&) = delete;

private:
    static inline Singleton* instance_ = nullptr;
};

}  // namespace ulvar
