#pragma once

#include "client/foundation/transitions/Tweener.h"
#include "publisher/core/OAuthGate.h"
#include "publisher/rest/Search.h"

namespace ulvar {

/// The steps that lead the user to an account of the publisher, or to a new one. A dialog shows each step. It calls one
/// of the functions below when the user has answered, and shows `problem` if the answer was wrong.
class AccountFlow : public Manager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by whoever puts the program together")
    Q_PROPERTY(ulvar::Tweener* dialog READ Dialog CONSTANT)
    Q_PROPERTY(ulvar::AccountFlow::Step step READ CurrentStep NOTIFY changed)
    Q_PROPERTY(QString problem READ Problem NOTIFY changed)
    Q_PROPERTY(bool busy READ IsBusy NOTIFY changed)
    Q_PROPERTY(bool checking READ IsChecking NOTIFY changed)
    Q_PROPERTY(QString typedName READ TypedName NOTIFY changed)
    Q_PROPERTY(bool nameIsFree READ NameIsFree NOTIFY changed)
    Q_PROPERTY(QString person READ Person NOTIFY changed)
    Q_PROPERTY(bool signedIn READ IsSignedIn NOTIFY changed)

public:
    enum class Step {
        Closed,
        DoYouHaveAnAccount,
        SearchLoginOrEmail,
        EnterPassword,
        PasswordReset,
        AccountCreation,
        ChooseLoginName,
        SignedUp,
        Logged,
    };
    Q_ENUM(Step)

    explicit AccountFlow(OAuthGate& gate);
    ~AccountFlow() override { gate_.SetSSOHandler({}); }

    /// Signs in and resolves when that has worked. The user is asked only if it is necessary. Calls during a sign-in
    /// share its result. A rejection's value is the reason, as a sentence for the user.
    Promise<QString> Login() { return Start(false); }
    /// Signs in to the last account again if that needs no question; rejected otherwise.
    Promise<QString> Resume() { return gate_.RemembersSomebody() ? Start(true) : Rejected(QString()); }

    /// The tweener of the dialog. The dialog is open while there is a step.
    Tweener* Dialog() { return &dialog_; }
    Step CurrentStep() const { return step_; }
    /// Why the user can't go on to the next step, as a sentence. It may come from the publisher's service.
    const QString& Problem() const { return problem_; }
    bool IsBusy() const { return isBusy_ || (isRunning_ && !isQuiet_ && step_ == Step::Closed); }
    /// The name or e-mail address with which the user has begun to sign in.
    const QString& TypedName() const { return typedName_; }
    /// Whether the service only checks a login name, which the user can still change.
    bool IsChecking() const { return isChecking_; }
    /// Whether the login name is valid, and nobody is known to have it.
    bool NameIsFree() const { return nameIsFree_; }
    /// The login name of the account that is signed in, or about to be. Empty when it isn't known.
    QString Person() const;
    bool IsSignedIn() const { return gate_.IsSignedIn(); }

    Q_INVOKABLE void login() { Login(); }
    Q_INVOKABLE void logout() { gate_.LogOut(); }
    /// Opens the step that shows the signed-in account, for screens that have no room for its name.
    Q_INVOKABLE void showPerson() { GoTo(Step::Logged); }

    /// Answers the first step: whether the user has an account.
    Q_INVOKABLE void answer(bool hasAccount);
    /// Looks for an account by its login name or e-mail address. If there is one, the step for its password follows.
    Q_INVOKABLE void search(const QString& nameOrEmail);
    Q_INVOKABLE void enterPassword(const QString& password);
    Q_INVOKABLE void resetPassword();
    /// Begins a new account with this e-mail address. If it has an account already, the step for the password follows.
    Q_INVOKABLE void enterEmail(const QString& email);
    /// Checks whether a login name is valid and free. It is called while the user types.
    Q_INVOKABLE void checkName(const QString& loginName);
    Q_INVOKABLE void signUp(const QString& loginName, const QString& password, bool subscribesNewsletter);

    /// Removes the problem, because the user has begun to type another answer.
    Q_INVOKABLE void forgetProblem();
    /// Goes back by one step. In the first and the last steps it closes the dialog.
    Q_INVOKABLE void back();
    /// Closes the dialog because the user leaves the screen. A sign-in that still waits for the service asks nothing
    /// any more.
    Q_INVOKABLE void close();

private:
    using Take = std::function<void(const rest::UserSearchResult* user)>;

    Promise<QString> Start(bool isQuiet);
    void Ask();
    void End(const QString& why);
    void GoTo(Step step);
    void Say(const QString& problem);

    /// Looks for an account and calls `take` with the first one that is found, or with null. `whyImpossible` is shown
    /// as the problem if there can be no such account.
    void Find(const std::function<rest::UserSearch()>& search, const QString& whyImpossible, const Take& take);
    void EnterPasswordOf(const rest::UserSearchResult& user, const QString& typedName);
    /// Calls `goOn` when the promise resolves, and shows the reason as the problem when it is rejected. Does neither if
    /// the user has gone to another step meanwhile.
    template <class Reply>
    void Await(const Promise<Reply>& promise, const std::function<void(const Reply& reply)>& goOn);

    OAuthGate& gate_;
    Deferred<QString> login_;
    bool isRunning_ = false;
    /// Whether the sign-in ends instead of asking the user.
    bool isQuiet_ = false;

    Tweener dialog_;
    Step step_ = Step::Closed;
    QString problem_;
    bool isBusy_ = false;
    bool isChecking_ = false;
    /// The latest request. Answers to older requests are dropped.
    Visit question_;

    rest::UserSearchResult user_;
    QString typedName_;
    QString email_;
    bool nameIsFree_ = false;
    /// The new account for whose answer the user waits.
    Promise<> signUp_ = Resolved();
};

}  // namespace ulvar
