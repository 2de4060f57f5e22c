#include "client/identity/signin/RegisterPanelManager.h"

#include "client/core/ToQString.h"
#include "client/foundation/dialogs/Message.h"

namespace ulvar {

Promise<QString> RegisterPanelManager::Register(const QString& email) {
    BeginVisit();
    email_ = email;
    const Deferred<QString> replaced = std::exchange(registered_, {});
    const Promise<QString> registered = registered_;
    isBusy_ = emailsDiffer_ = passwordsDiffer_ = false;
    Q_EMIT changed();
    tweener_.Enter();
    replaced.Reject();
    return registered;
}

void RegisterPanelManager::submit(const QString& email, const QString& email2, const QString& password,
                                  const QString& password2) {
    if (isBusy_) return;
    emailsDiffer_ = email.trimmed() != email2.trimmed();
    passwordsDiffer_ = password != password2;
    isBusy_ = !emailsDiffer_ && !passwordsDiffer_;
    Q_EMIT changed();
    if (!isBusy_) return;

    RegisterAccountCommand command;
    command.Account = {.Email = email.trimmed().toStdString(), .Password = password.toStdString()};
    unawaited_.Begin();
    if (const std::string form = ToJson(command); form != sent_) {
        sent_ = form;
        answer_ = accounts_.Call<RegisterAccountReply>(command);
        answer_.Always(Anywhere(), [this] { sent_.clear(); });
    }
    answer_
        .Done(this,
              [this](const ApiResult<RegisterAccountReply>& result) {
                  const HalvexAccountBase account = result.Reply.Account.value_or(HalvexAccountBase());
                  End(ToQString(account.Email), Translate("Account/Registered"));
              })
        .Fail(this,
              [this](const ApiResult<RegisterAccountReply>& result) { End({}, ToQString(result.Problem.Title)); });
}

void RegisterPanelManager::forgetProblem() {
    emailsDiffer_ = passwordsDiffer_ = false;
    Q_EMIT changed();
}

void RegisterPanelManager::End(const QString& email, const QString& message) {
    if (!email.isEmpty()) Q_EMIT answered();
    registered_.Resolve(email);
    info_.Show(message).Done(this, [this] { tweener_.Exit(); });
}

void RegisterPanelManager::cancel() {
    // The account may still be made.
    if (std::exchange(isBusy_, false) && !answer_.IsFulfilled())
        answer_.Done(unawaited_, [] { ShowNotice(Translate("Account/Registered")); });
    Q_EMIT answered();
    withdraw();
}

void RegisterPanelManager::withdraw() {
    tweener_.Exit();
    BeginVisit();
    registered_.Reject();
}

}  // namespace ulvar
