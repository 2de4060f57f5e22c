#pragma once

#include "client/foundation/transitions/Tweener.h"
#include "publisher/core/OAuthGate.h"
#include "publisher/rest/Search.h"

namespace ulvar {

/// Leads people to their account of the publisher, or to a new one. Each step is a dialog, which shows `problem` under
/// its field until somebody types, and calls one of the operations below.
class AccountFlow : public Manager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by whoever puts the program together")
    Q_PROPERTY(ulvar::Tweener* dialog READ Dialog CONSTANT)
    Q_PROPERTY(ulvar::AccountFlow::Step step READ CurrentStep NOTIFY changed)
    Q_PROPERTY(QString problem READ Problem NOTIFY changed)
    Q_PROPERTY(bool busy READ IsBusy NOTIFY changed)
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

    /// Resolves when somebody is signed in, at once or without a question if it can be, and is rejected with a sentence
    /// for people. While one runs it is everybody's.
    Promise<QString> Login() { return Start(false); }
    /// Signs in whoever did last time, if that needs no question.
    Promise<QString> Resume() { return gate_.RemembersSomebody() ? Start(true) : Rejected(QString()); }

    /// In while there is a step.
    Tweener* Dialog() { return &dialog_; }
    Step CurrentStep() const { return step_; }
    /// Why the step cannot be left. Texts of the service are among these.
    const QString& Problem() const { return problem_; }
    /// An answer is awaited.
    bool IsBusy() const { return isBusy_ || (isRunning_ && !isQuiet_ && step_ == Step::Closed); }
    /// The name or e-mail address to begin the sign-in with.
    const QString& TypedName() const { return typedName_; }
    bool NameIsFree() const { return nameIsFree_; }
    /// The login name of whoever is signed in, or signs in. Empty when nobody knows it.
    QString Person() const;
    bool IsSignedIn() const { return gate_.IsSignedIn(); }

    Q_INVOKABLE void login() { Login(); }
    Q_INVOKABLE void logout() { gate_.LogOut(); }
    /// To whoever is signed in, where there is no room to say so all the time.
    Q_INVOKABLE void showPerson() { GoTo(Step::Logged); }

    /// To the first question.
    Q_INVOKABLE void answer(bool hasAccount);
    /// The name or e-mail address of an account that is there.
    Q_INVOKABLE void search(const QString& nameOrEmail);
    Q_INVOKABLE void enterPassword(const QString& password);
    Q_INVOKABLE void resetPassword();
    /// For a new account; a known address leads to its password.
    Q_INVOKABLE void enterEmail(const QString& email, bool subscribesNewsletter);
    /// While the name is being typed.
    Q_INVOKABLE void checkName(const QString& loginName);
    Q_INVOKABLE void signUp(const QString& loginName, const QString& password);

    /// Somebody types.
    Q_INVOKABLE void forgetProblem();
    /// One step back, and out of the first and the last ones.
    Q_INVOKABLE void back();

Q_SIGNALS:
    void changed();

private:
    using Take = std::function<void(const rest::UserSearchResult* user)>;

    Promise<QString> Start(bool isQuiet);
    void Ask();
    void End(const QString& why);
    void GoTo(Step step);
    void Say(const QString& problem);

    /// Takes the first account that is found, or none.
    void Find(const std::function<rest::UserSearch()>& search, const QString& whyImpossible, const Take& take);
    void EnterPasswordOf(const rest::UserSearchResult& user, const QString& typedName);
    /// Goes on when it has worked, and says why not, unless people have gone elsewhere meanwhile.
    template <class Reply>
    void Await(const Promise<Reply>& promise, const std::function<void(const Reply& reply)>& goOn);

    OAuthGate& gate_;
    Deferred<QString> login_;
    bool isRunning_ = false;
    /// Nobody is asked anything.
    bool isQuiet_ = false;

    Tweener dialog_;
    Step step_ = Step::Closed;
    QString problem_;
    bool isBusy_ = false;
    /// Only the answer to the latest question counts.
    int question_ = 0;

    rest::UserSearchResult user_;
    QString typedName_;
    QString email_;
    bool subscribesNewsletter_ = false;
    bool nameIsFree_ = false;
};

}  // namespace ulvar
