#pragma once

#include "client/core/Db.h"

#include <QObject>
#include <QStringList>
#include <functional>

namespace ulvar {

/// Amazon's sign-in kit on Android devices. Here there is none.
class AmazonAuthorization {
public:
    /// Exactly one of them is called, on whatever thread the kit likes.
    struct Listener {
        /// With the access token, if one was asked for.
        std::function<void(const QString& token)> OnSuccess;
        std::function<void(const QString& error)> OnError;
        std::function<void()> OnCancel;
    };

    virtual ~AmazonAuthorization() = default;
    virtual void Authorize(const QStringList& scopes, Listener listener) { listener.OnError("Not available"); }
    virtual void GetToken(const QStringList& scopes, Listener listener) { listener.OnError("Not available"); }
};

/// Lets people sign in with their account at Amazon. The signals come on the kit's own threads, so whoever shows
/// something connects with an owner.
class LoginWithAmazonAuthManager : public QObject {
    Q_OBJECT

public:
    explicit LoginWithAmazonAuthManager(AmazonAuthorization& kit) : kit_(kit) {}

    void Authorize();
    /// Only after a successful Authorize.
    void GetToken();
    bool IsAuthed() const { return authed_; }
    void Logout() { authed_ = false; }

Q_SIGNALS:
    void loginOnSuccess();
    void loginOnFailure(const QString& error);
    void loginOnCancel();
    void getTokenOnSuccess(const QString& token);
    void getTokenOnFailure(const QString& error);
    void getTokenOnCancel();

private:
    AmazonAuthorization& kit_;
    std::atomic<bool> authed_ = false;
};

}  // namespace ulvar
