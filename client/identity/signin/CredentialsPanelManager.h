#pragma once

#include "client/identity/signin/RegisterPanelManager.h"
#include "client/identity/signin/TokenDownloader.h"

namespace ulvar {

class CredentialsPanelManager : public Manager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by whoever puts the program together")
    Q_PROPERTY(ulvar::Tweener* tweener READ Panel CONSTANT)
    Q_PROPERTY(QString problem MEMBER problem_ NOTIFY changed)

public:
    explicit CredentialsPanelManager(RegisterPanelManager& registration);

    /// Shows the panel, and resolves with what the user types. Rejected when the user cancels or another caller asks.
    /// After the user has cancelled, every call is rejected at once, until AskAgain.
    Promise<Credentials> RetrieveCredentials();
    /// Shows the panel again with the credentials that the user typed before, and the problem with them.
    Promise<Credentials> AskOnceMore(const QString& problem, const Credentials& typed);
    void AskAgain() { isDeclined_ = false; }
    /// The same, if the user has pressed anything since.
    void AskAgainAfterPress() { isDeclined_ &= !hasPressedSince_; }

    Tweener* Panel() { return &tweener_; }
    Q_INVOKABLE void login(const QString& userName, const QString& password);
    /// Clears the problem when the user edits a field.
    Q_INVOKABLE void forgetProblem();
    Q_INVOKABLE void cancel();
    /// Closes the panel and rejects the question. The fields keep what the user has typed.
    Q_INVOKABLE void withdraw();
    /// Opens the panel for a new account, with the e-mail address that the user has already typed.
    Q_INVOKABLE void registerAccount(const QString& email);

Q_SIGNALS:
    /// The user has sent or cancelled the form. Its fields are cleared, so that no other user sees them.
    void answered();
    void askedOnceMore(const QString& userName, const QString& password);
    /// The platform has answered. `userName` is the name to sign in with, and empty when no account has been made.
    void registrationEnded(const QString& userName);

private:
    RegisterPanelManager& registration_;
    Tweener tweener_;
    QString problem_;
    Deferred<Credentials> answer_;
    bool isDeclined_ = false;
    bool hasPressedSince_ = false;
};

}  // namespace ulvar
