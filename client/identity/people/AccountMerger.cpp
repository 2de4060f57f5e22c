/*
 * Runs the dialog that shows the user's own key and takes the key of another account to merge into
 * this one. Show clears the old key, asks the platform for the current one and opens the dialog
 * without waiting for the reply. A sign-out clears the key and closes the dialog. merge checks the
 * typed key, closes the dialog and reports the outcome in a message.
 */
#include "client/identity/people/AccountMerger.h"

#include "client/core/Db.h"
#include "client/core/Texts.h"
#include "client/core/ToQString.h"
#include "client/foundation/dialogs/Cover.h"
#include "client/foundation/dialogs/Message.h"
#include "client/ports/online/Calls.h"
#include "client/ports/online/PushedMessages.h"

#include <QClipboard>
#include <QGuiApplication>

namespace ulvar {

namespace {

constexpr qsizetype LengthOfSecret = 9;

/// The account and the secret in a key. The last hyphen separates them, because the account may have some, too.
std::pair<QString, QString> PartsOf(const QString& key) {
    // "ab-cd-123456789" gives "ab-cd" and "123456789". A key without a hyphen gets an empty
    // secret, which accepts then turns down for its length.
    const qsizetype hyphen = key.lastIndexOf('-');
    return hyphen < 0 ? std::pair(key, QString()) : std::pair(key.left(hyphen), key.mid(hyphen + 1));
}

Promise<QString> AskForOwnKey() {
    const Deferred<QString> key;
    ports::Platform::Instance()
        .Call(SocialCalls::MergeKey)
        .Done([key](const StringSignal& reply) { key.Resolve(ToQString(reply.String)); })
        .Fail([key] { key.Reject(); });
    return key;
}

}  // namespace

AccountMerger::AccountMerger() {
    ports::LPManager::Instance().AddListener<ports::SignedOut>(this, [this](const auto&) {
        Forget();
        tweener_.Exit();
    });
    ports::LPManager::Instance().AddListener<ports::LineIsBack>(this, [this](const auto&) {
        // Asks again only if the dialog is open and its key has never arrived; a key already shown
        // stays.
        if (key_.isEmpty() && tweener_.Current() == "Enter") Show();
    });
}

/// Clears the own key after a sign-out, and before it is asked for anew. Anybody who knows the key can take the account
/// over.
void AccountMerger::Forget() {
    BeginVisit();
    key_.clear();
    Q_EMIT changed();
}

void AccountMerger::Show() {
    Forget();
    AskForOwnKey().Done(this, [this](const QString& key) {
        key_ = key;
        Q_EMIT changed();
    });
    tweener_.Enter();
}

bool AccountMerger::accepts(const QString& otherKey) const {
    // Checks the form alone, and that it isn't the own key. Whether such an account exists, only
    // the platform can tell.
    return otherKey != key_ && PartsOf(otherKey).second.size() == LengthOfSecret;
}

void AccountMerger::merge(const QString& otherKey) {
    // Without the own key, accepts can't notice that the user has typed just that one, because an
    // empty key_ differs from it.
    if (key_.isEmpty() || !accepts(otherKey)) return;
    tweener_.Exit();
    const auto deed = ports::Platform::Instance().CallOnce(SocialCalls::MergeAccountIntoThisAccount,
                                                           StringSignal(otherKey.toStdString()));
    const auto leave = [deed] { deed.Done([] { ShowNotice(Translate("Account/MergeSuccess")); }); };
    CoverDeed(deed, leave, Translate("Account/MergingAccounts"))
        .Done([] {
            Db::Log("Merge successful.");
            ShowMessage(Translate("Account/MergeSuccess"));
        })
        .Fail([](const EmptySignal& reply) {
            Db::LogError("Merge failed.");
            // A refusal is a definite no. Without an answer the outcome is unknown, so the user
            // gets another text.
            const bool isRefused = ports::Platform::Instance().HasRefused(reply);
            ShowMessage(Translate(isRefused ? "Account/MergeFail" : "Account/MergeNotAnswered"));
        });
}

void AccountMerger::copyKey() { QGuiApplication::clipboard()->setText(key_); }

void AccountMerger::explainKey() {
    AskForOwnKey().Done(this, [this](const QString& key) {
        // The reply may come after the dialog was closed, and then no message should pop up.
        if (tweener_.Current() != "Enter") return;
        const auto [account, secret] = PartsOf(key);
        ShowMessage(Translate("Account/KeyInParts").arg(account, secret));
    });
}

}  // namespace ulvar
