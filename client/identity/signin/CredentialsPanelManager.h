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
    /// Something else has come up: whoever needs an answer asks again. What people have typed waits for that.
    void Withdraw();

    Tweener* Panel() { return &tweener_; }
    Q_INVOKABLE void login(const QString& userName, const QString& password);
    /// People type it anew.
    Q_INVOKABLE void forgetProblem();
    Q_INVOKABLE void cancel();
    /// Those who have no account yet have typed their address already.
    Q_INVOKABLE void registerAccount(const QString& email);

Q_SIGNALS:
    void changed();
    /// People are done with the form, which somebody else may see next.
    void answered();
    void askedOnceMore(const QString& userName, const QString& password);
    /// The name under which people can sign in now.
    void registered(const QString& userName);

private:
    RegisterPanelManager& registration_;
    Tweener tweener_;
    QString problem_;
    Deferred<Credentials> answer_;
    bool isDeclined_ = false;
};

}  // namespace ulvar
