#pragma once

#include "client/identity/signin/ApiClient.h"
#include "client/identity/signin/InfoPanelManager.h"

namespace ulvar {

/// Makes an account for an e-mail address.
class RegisterPanelManager : public Manager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by whoever puts the program together")
    Q_PROPERTY(ulvar::Tweener* tweener READ Panel CONSTANT)
    /// What people have typed elsewhere.
    Q_PROPERTY(QString email MEMBER email_ NOTIFY changed)
    Q_PROPERTY(bool busy MEMBER isBusy_ NOTIFY changed)
    Q_PROPERTY(bool emailsDiffer MEMBER emailsDiffer_ NOTIFY changed)
    Q_PROPERTY(bool passwordsDiffer MEMBER passwordsDiffer_ NOTIFY changed)

public:
    RegisterPanelManager(ApiClient& accounts, InfoPanelManager& info) : accounts_(accounts), info_(info) {}

    /// Resolves with the account's e-mail address; it is empty when no account was made.
    Promise<QString> Register(const QString& email = {});
    /// Something else has come up. What people have typed waits for the next time.
    void Withdraw();

    Tweener* Panel() { return &tweener_; }
    /// People type both twice, because they would not notice a mistake before they need the account again.
    Q_INVOKABLE void submit(const QString& email, const QString& email2, const QString& password,
                            const QString& password2);
    /// People type it anew.
    Q_INVOKABLE void forgetProblem();
    Q_INVOKABLE void cancel();

Q_SIGNALS:
    void changed();
    /// People are done with the form, which somebody else may see next.
    void answered();

private:
    void End(const QString& email, const QString& message);

    ApiClient& accounts_;
    InfoPanelManager& info_;
    Tweener tweener_;
    Deferred<QString> registered_;
    QString email_;
    bool isBusy_ = false;
    bool emailsDiffer_ = false;
    bool passwordsDiffer_ = false;
};

}  // namespace ulvar
