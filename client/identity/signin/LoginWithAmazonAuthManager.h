#pragma once

#include "client/core/Db.h"

#include <QObject>
#include <QStringList>
#include <functional>

namespace ulvar {

/// The sign-in kit of Amazon's Android devices. This base class stands for a device without the kit.
class AmazonAuthorization {
public:
    /// The kit calls exactly one of these functions, on any thread.
    struct Listener {
        /// The token is empty unless GetToken has asked for it.
        std::function<void(const QString& token)> OnSuccess;
        std::function<void(const QString& error)> OnError;
        std::function<void()> OnCancel;
    };

    virtual ~AmazonAuthorization() = default;
    virtual void Authorize(const QStringList& scopes, Listener listener) { listener.OnError("Not available"); }
    virtual void GetToken(const QStringList& scopes, Listener listener) { listener.OnError("Not available"); }
};

/// Signs in with an account at Amazon. The signals come on the kit's own threads, so a receiver that changes the screen
/// connects with an owner.
class LoginWithAmazonAuthManager : public QObject {
    Q_OBJECT

public:
    explicit LoginWithAmazonAuthManager(AmazonAuthorization& kit) : kit_(kit) {}

    void Authorize();
    /// Asks for the access token. Needs a successful Authorize first.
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
