#pragma once

#include "client/core/Promise.h"

#include <QString>
#include <stop_token>

namespace ulvar {

/// A way to sign in. Each kind of device has its own.
class ILoginStrategy {
public:
    virtual ~ILoginStrategy() = default;
    virtual void Logout() = 0;
    /// Signs in, and may ask the user to. Resolves with the access token; the value of a rejection says why.
    virtual Promise<QString> Login(std::stop_token stop) = 0;
    /// Resolves if the device still vouches for its user, without asking the user. The value of a rejection says why
    /// not.
    virtual Promise<QString> SilentPlatformLogin(std::stop_token stop) = 0;
};

/// Resolves or rejects `promise` as soon as `other` ends, with the same value.
inline void EndLike(const Promise<QString>& other, const Deferred<QString>& promise) {
    other.Done([promise](const QString& value) { promise.Resolve(value); }).Fail([promise](const QString& value) {
        promise.Reject(value);
    });
}

inline void EndWhenStopped(const Deferred<QString>& promise, const std::stop_token& stop) {
    const auto cancel = [promise] { promise.Reject("Cancellation requested."); };
    const auto cancelling = std::make_shared<std::stop_callback<std::function<void()>>>(stop, cancel);
    promise.Always([cancelling] {});
}

}  // namespace ulvar
