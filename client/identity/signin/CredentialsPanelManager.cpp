#include "client/identity/signin/CredentialsPanelManager.h"

#include "client/foundation/input/InputTypeHelper.h"

namespace ulvar {

CredentialsPanelManager::CredentialsPanelManager(RegisterPanelManager& registration) : registration_(registration) {
    if (const InputTypeHelper* input = InputTypeHelper::InstanceOrNull())
        connect(input, &InputTypeHelper::pressed, this, [this] { hasPressedSince_ = true; });
}

Promise<Credentials> CredentialsPanelManager::RetrieveCredentials() {
    if (isDeclined_) return Rejected(Credentials());
    const Deferred<Credentials> replaced = std::exchange(answer_, {});
    const Promise<Credentials> answer = answer_;
    problem_.clear();
    Q_EMIT changed();
    tweener_.Enter();
    replaced.Reject();
    return answer;
}

Promise<Credentials> CredentialsPanelManager::AskOnceMore(const QString& problem, const Credentials& typed) {
    const Promise<Credentials> answer = RetrieveCredentials();
    problem_ = problem;
    Q_EMIT changed();
    Q_EMIT askedOnceMore(typed.UserName, typed.Password);
    return answer;
}

void CredentialsPanelManager::login(const QString& userName, const QString& password) {
    tweener_.Exit();
    // `answered` clears the fields. It comes before the promise resolves, because a failed sign-in fills the fields
    // again.
    Q_EMIT answered();
    answer_.Resolve({userName.trimmed(), password});
}

void CredentialsPanelManager::cancel() {
    isDeclined_ = true;
    hasPressedSince_ = false;
    Q_EMIT answered();
    registration_.cancel();
    withdraw();
}

void CredentialsPanelManager::withdraw() {
    registration_.withdraw();
    tweener_.Exit();
    answer_.Reject();
}

void CredentialsPanelManager::forgetProblem() {
    problem_.clear();
    Q_EMIT changed();
}

void CredentialsPanelManager::registerAccount(const QString& email) {
    forgetProblem();
    registration_.Register(email.trimmed()).Done(this, [this](const QString& name) { Q_EMIT registrationEnded(name); });
}

}  // namespace ulvar
