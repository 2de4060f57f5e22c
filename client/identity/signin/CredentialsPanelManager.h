#pragma once

#include "client/identity/signin/RegisterPanelManager.h"
#include "client/identity/signin/TokenDownloader.h"

namespace ulvar {

/// Asks people for the e-mail and password of their account.
class CredentialsPanelManager : public Manager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by whoever puts the program together")
    Q_PROPERTY(ulvar::Tweener* tweener READ Panel CONSTANT)
    Q_PROPERTY(QString problem MEMBER problem_ NOTIFY changed)

public:
    explicit CredentialsPanelManager(RegisterPanelManager& registration) : registration_(registration) {}

    /// Rejected when people cancel, when somebody else asks, and at once when people have cancelled before. Then the
    /// question has to wait until they want to sign in.
    Promise<Credentials> RetrieveCredentials();
    /// Says why, and leaves what they typed.
    Promise<Credentials> AskOnceMore(const QString& problem, const Credentials& typed);
    void AskAgain() { isDeclined_ = false; }
    /// Something else has come up: whoever needs an answer asks again.
    void Withdraw();

    Tweener* Panel() { return &tweener_; }
    Q_INVOKABLE void login(const QString& userName, const QString& password);
    Q_INVOKABLE void cancel();
    Q_INVOKABLE void registerAccount();

Q_SIGNALS:
    void changed();
    void askedOnceMore(const QString& userName, const QString& password);
    /// The name under which people can sign in now; empty when there is no new account.
    void registered(const QString& userName);

private:
    RegisterPanelManager& registration_;
    Tweener tweener_;
    QString problem_;
    Deferred<Credentials> answer_;
    bool isDeclined_ = false;
};

}  // namespace ulvar
