#pragma once

#include "client/identity/signin/ApiClient.h"
#include "client/identity/signin/InfoPanelManager.h"

namespace ulvar {

class RegisterPanelManager : public Manager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by whoever puts the program together")
    Q_PROPERTY(ulvar::Tweener* tweener READ Panel CONSTANT)
    Q_PROPERTY(QString email MEMBER email_ NOTIFY changed)
    Q_PROPERTY(bool busy MEMBER isBusy_ NOTIFY changed)
    Q_PROPERTY(bool emailsDiffer MEMBER emailsDiffer_ NOTIFY changed)
    Q_PROPERTY(bool passwordsDiffer MEMBER passwordsDiffer_ NOTIFY changed)

public:
    RegisterPanelManager(ApiClient& accounts, InfoPanelManager& info) : accounts_(accounts), info_(info) {}

    /// Shows the panel. Resolves with the new account's e-mail address, or with an empty one when the platform refuses.
    /// Rejected when the user cancels.
    Promise<QString> Register(const QString& email = {});

    Tweener* Panel() { return &tweener_; }
    /// Sends the form. The user types address and password twice, because a mistake would only show at the next
    /// sign-in.
    Q_INVOKABLE void submit(const QString& email, const QString& email2, const QString& password,
                            const QString& password2);
    /// Clears the mistakes that are shown when the user edits a field.
    Q_INVOKABLE void forgetProblem();
    Q_INVOKABLE void cancel();
    /// Closes the panel and rejects the promise of Register. The fields keep their texts.
    Q_INVOKABLE void withdraw();

Q_SIGNALS:
    /// An account has been made, or the user has cancelled. The fields are cleared, so that no other user sees them.
    void answered();

private:
    void End(const QString& email, const QString& message);

    ApiClient& accounts_;
    InfoPanelManager& info_;
    Tweener tweener_;
    Deferred<QString> registered_;
    /// The form whose answer is awaited, even if the user has cancelled, and that answer.
    std::string sent_;
    Promise<ApiResult<RegisterAccountReply>> answer_ = Resolved(ApiResult<RegisterAccountReply>());
    /// The time in which nobody waits for the answer.
    Visit unawaited_;
    QString email_;
    bool isBusy_ = false;
    bool emailsDiffer_ = false;
    bool passwordsDiffer_ = false;
};

}  // namespace ulvar
