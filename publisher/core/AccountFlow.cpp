/*
 * Joins two things that run side by side: a sign-in, whose callers wait for `login_`, and the
 * dialog, whose place is `step_`. `Start` asks the gate for a token, and the gate calls `Ask` if
 * it needs the user. The answers then move the dialog on through `GoTo`, with `Await` guarding
 * each request. `End` settles the sign-in once, whether through the token, a failure, a cancelled
 * dialog or a new account that still has to be confirmed.
 */
#include "publisher/core/AccountFlow.h"

#include "client/core/Texts.h"
#include "client/core/ToQString.h"
#include "client/foundation/dialogs/Message.h"
#include "publisher/core/Problems.h"
#include "publisher/rest/Accounts.h"
#include "publisher/rest/RestClient.h"

namespace ulvar {

namespace {

// These overloads let `Await` read the error from a plain error and from a whole reply alike.
const rest::WebError& ErrorOf(const rest::WebError& error) { return error; }
template <class Result>
const rest::WebError& ErrorOf(const rest::RestReply<Result>& reply) {
    return reply.Error;
}

}  // namespace

AccountFlow::AccountFlow(OAuthGate& gate) : gate_(gate) {
    // The handler holds `this`, so the destructor has to remove it from the gate.
    gate_.SetSSOHandler([this] { Ask(); });
    connect(&gate_, &OAuthGate::personChanged, this, [this] {
        // Forgets the account that was found, so that its name isn't shown after the sign-out.
        if (!gate_.IsSignedIn()) user_ = {};
        Q_EMIT changed();
    });
}

Promise<QString> AccountFlow::Start(bool isQuiet) {
    // A sign-in is quiet only if all its callers want that. `Login` during a quiet one makes it
    // ask, and `Resume` during one that may ask doesn't silence it.
    isQuiet_ = isQuiet && (isQuiet_ || !isRunning_);
    const bool isFirst = !std::exchange(isRunning_, true);
    Q_EMIT changed();
    // Copied before the token is requested, because `End` replaces `login_`, and the caller has to
    // get the promise of this sign-in.
    const Promise<QString> login = login_;
    if (!isFirst) return login;
    gate_.GetAccessToken(TokenKind::Private)
        .Done(this,
              [this] {
                  // If no dialog was needed, none is opened just to report the success.
                  if (step_ != Step::Closed) GoTo(Step::Logged);
                  End({});
              })
        .Fail(this, [this](const rest::WebError& error) {
            // After a sign-up the gate gives up as well, but the user still has to see the step
            // that reports the new account.
            if (step_ != Step::SignedUp) GoTo(Step::Closed);
            End(SentenceFor(error));
        });
    return login;
}

void AccountFlow::Ask() { isQuiet_ ? gate_.GiveUp() : GoTo(Step::DoYouHaveAnAccount); }

void AccountFlow::End(const QString& why) {
    // Only the first result counts; later calls do nothing until another sign-in starts.
    if (!std::exchange(isRunning_, false)) return;
    // A fresh `login_` is in place before the callers hear the result, so one that calls `Login`
    // at once starts a new sign-in.
    const Deferred<QString> ended = std::exchange(login_, {});
    Q_EMIT changed();
    // An empty reason means success.
    why.isEmpty() ? ended.Resolve() : ended.Reject(why);
}

void AccountFlow::GoTo(Step step) {
    step_ = step;
    step == Step::Closed ? dialog_.Exit() : dialog_.Enter();
    nameIsFree_ = false;
    // This also drops requests of the step that is left, so a late answer can't move the dialog.
    Say({});
}

void AccountFlow::Say(const QString& problem) {
    // Makes answers to earlier requests outdated, which is why the busy marks can be cleared here.
    question_.Begin();
    isBusy_ = isChecking_ = false;
    problem_ = problem;
    Q_EMIT changed();
}

void AccountFlow::forgetProblem() {
    // The login name isn't free, and another password doesn't change that, so the problem stays.
    if (step_ == Step::ChooseLoginName && !nameIsFree_) return;
    problem_.clear();
    Q_EMIT changed();
}

QString AccountFlow::Person() const {
    const std::optional<rest::User>& user = gate_.UserDetails();
    // The gate's details come first. The account found by the search serves until the gate has
    // them.
    return ToQString(user ? user->login_name : user_.login_name);
}

void AccountFlow::answer(bool hasAccount) {
    typedName_.clear();
    GoTo(hasAccount ? Step::SearchLoginOrEmail : Step::AccountCreation);
}

template <class Reply>
void AccountFlow::Await(const Promise<Reply>& promise, const std::function<void(const Reply& reply)>& goOn) {
    // Comes before the handlers are attached, so that they belong to this request and not to the
    // one before it.
    question_.Begin();
    isBusy_ = true;
    problem_.clear();
    Q_EMIT changed();
    promise
        .Done(question_,
              [=, this](const Reply& reply) {
                  // Clears the state before `goOn` runs. The other way round, it would wipe out a
                  // problem that `goOn` reports, such as a name that is taken.
                  Say({});
                  goOn(reply);
              })
        .Fail(question_, [this](const Reply& reply) { Say(SentenceFor(ErrorOf(reply))); });
}

void AccountFlow::Find(const std::function<rest::UserSearch()>& search, const QString& whyImpossible,
                       const Take& take) {
    std::optional<rest::UserSearch> call;
    try {
        // Building the call can throw for a name or address that isn't valid. Then nothing is
        // sent.
        call = search();
    } catch (const std::invalid_argument&) {
        return Say(whyImpossible);
    }
    Await<rest::RestReply<rest::Page<rest::UserSearchResult>>>(RestClient::Instance().Send(*call),
                                                               [=](const auto& reply) {
                                                                   const auto& users = reply.Value.Elements;
                                                                   // The pointer leads into the reply and is valid only
                                                                   // during `take`, so `EnterPasswordOf` copies the
                                                                   // user.
                                                                   take(users.empty() ? nullptr : &users.front());
                                                               });
}

void AccountFlow::search(const QString& nameOrEmail) {
    const QString name = nameOrEmail.trimmed();
    const QString nobody = Translate("Publisher/NobodyFound");
    const auto call = [=] {
        return rest::IsValidEmail(name) ? rest::SearchByEmail(name, rest::None)
                                        : rest::SearchByLogin(name, rest::None, 0, 0);
    };
    Find(call, nobody,
         [=, this](const rest::UserSearchResult* user) { user ? EnterPasswordOf(*user, name) : Say(nobody); });
}

void AccountFlow::EnterPasswordOf(const rest::UserSearchResult& user, const QString& typedName) {
    // Both values are stored before `GoTo` emits `changed`, so the password step shows the right
    // name. `resetPassword` later needs the user's id.
    user_ = user;
    typedName_ = typedName;
    GoTo(Step::EnterPassword);
}

void AccountFlow::enterPassword(const QString& password) {
    // A second press while the request runs would send the password again.
    if (isBusy_) return;
    Await<rest::WebError>(gate_.SignIn(ToQString(user_.login_name), password),
                          [this](const rest::WebError&) { GoTo(Step::Logged); });
}

void AccountFlow::resetPassword() {
    if (isBusy_) return;
    Await<rest::RestReply<rest::Nothing>>(RestClient::Instance().Send(rest::ResetPassword(user_.user_id)),
                                          [this](const auto&) { GoTo(Step::PasswordReset); });
}

void AccountFlow::enterEmail(const QString& email) {
    // Kept for `signUp`, which comes a step later and isn't given the address.
    email_ = email.trimmed();
    Find([this] { return rest::SearchByEmail(email_, rest::None); }, Translate("Publisher/InvalidEmail"),
         [this](const rest::UserSearchResult* user) {
             user ? EnterPasswordOf(*user, email_) : GoTo(Step::ChooseLoginName);
         });
}

void AccountFlow::checkName(const QString& loginName) {
    nameIsFree_ = false;
    // An empty field is no mistake. `Say` still drops the check of the text that stood there
    // before.
    if (loginName.isEmpty()) return Say({});
    const QString invalid = Translate("Publisher/InvalidLoginName");
    rest::User wanted;
    wanted.login_name = loginName.toStdString();
    // Only the login name is filled in, so the result depends on it and on what an otherwise empty
    // user yields.
    if (!rest::Validate(wanted).empty()) return Say(invalid);
    // If the check fails, the user can still sign up, which checks the name again.
    nameIsFree_ = isChecking_ = true;
    // `Await` marks the flow as busy but leaves `isChecking_` alone. The next `Say` clears both.
    Find([=] { return rest::SearchByLogin(loginName, rest::None, 0, 0); }, invalid,
         [this](const rest::UserSearchResult* user) {
             nameIsFree_ = !user;
             if (user) Say(Translate("Publisher/NameTaken"));
         });
}

void AccountFlow::signUp(const QString& loginName, const QString& password, bool subscribesNewsletter) {
    if (isBusy_ || password.isEmpty()) return;
    const auto answer =
        RestClient::Instance().Send(rest::UserSignUp(loginName, password, email_, subscribesNewsletter));
    // Kept apart from `question_`, so that `back` can still report the new account after the
    // dialog has dropped the answer.
    signUp_ = answer;
    Await<rest::RestReply<rest::SignedUp>>(answer, [this](const auto&) {
        // The new account can't be used before the user has confirmed the e-mail address.
        GoTo(Step::SignedUp);
        // The sign-in ends with this sentence before the gate gives up. A failure that the gate
        // reports afterwards finds it ended and changes nothing.
        End(Translate("Publisher/SignedUp"));
        gate_.GiveUp();
    });
}

void AccountFlow::back() {
    // `signUp_` is replaced on the first step back, so `close`, which may go back several times,
    // prepares the notice only once.
    gate_.StopSignIn();
    // The new account may still be made.
    if (const Promise<> left = std::exchange(signUp_, Resolved()); !left.IsFulfilled())
        left.Done([] { ShowNotice(Translate("Publisher/SignedUp")); });
    switch (step_) {
    case Step::SearchLoginOrEmail:
    case Step::AccountCreation: return GoTo(Step::DoYouHaveAnAccount);
    case Step::EnterPassword: return GoTo(Step::SearchLoginOrEmail);
    case Step::PasswordReset: return GoTo(Step::EnterPassword);
    case Step::ChooseLoginName: return GoTo(Step::AccountCreation);
    // Leaving the first question cancels the whole sign-in, so its callers are rejected and the
    // gate stops waiting.
    case Step::DoYouHaveAnAccount:
        GoTo(Step::Closed);
        End(Translate("Generic/Cancel"));
        return gate_.GiveUp();
    case Step::Closed:
    case Step::SignedUp:
    case Step::Logged: return GoTo(Step::Closed);
    }
}

void AccountFlow::close() {
    while (step_ != Step::Closed) back();
    // The sign-in may still be waiting without a dialog. If the gate then asks, `Ask` gives up. A
    // later `Login` makes it ask again.
    isQuiet_ = true;
}

}  // namespace ulvar
