#pragma once

#include "client/core/Db.h"

#include <stdexcept>

namespace ulvar {

/// A manager of which one lives at a time, reached from anywhere through its type:
///
///     class SoundManager : public QObject, public Singleton<SoundManager> { ... };
///     SoundManager::Instance().Play("Click");
///
/// It registers while it is constructed and signs off when it is destroyed. A second one beside a living first is a
/// fault in the set-up: it is logged, and the first goes on being the one.
template <typename T>
class Singleton {
public:
    /// Throws when there is none.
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
