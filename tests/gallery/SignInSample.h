/*
 * Lets QML log in, log out and try the account service, and tells the outcome of logins and tries
 * as one text. Text and flags change together in Tell. A running login is stopped through a stop
 * source, which belongs to one attempt only.
 */
#pragma once

#include "client/core/DeviceId.h"
#include "client/core/Preferences.h"
#include "client/core/ToQString.h"
#include "client/identity/IdentityRoom.h"
#include "client/online/web/WebClient.h"

namespace ulvar {

/// Signs in and out by hand, at whatever platform the options name.
class SignInSample : public Manager {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString text MEMBER text_ NOTIFY changed)
    Q_PROPERTY(QString device READ Device CONSTANT)
    Q_PROPERTY(bool running MEMBER isRunning_ NOTIFY changed)
    Q_PROPERTY(bool stoppable MEMBER isStoppable_ NOTIFY changed)

public:
    SignInSample() {
        for (const ScenePart& part : room_.Parts()) Scene::Instance().Add(part);
    }

    static QString Device() { return DeviceId(); }

    Q_INVOKABLE void startLogin() {
        // A stop source that was asked to stop stays that way. Without a new one, the login after
        // a cancelled one would get a token that is already stopped.
        stop_ = std::stop_source();
        room_.Credentials.AskAgain();
        Tell("Logging in ...", true);
        room_.Login.Login(stop_.get_token())
            .Done(this, [this] { Tell("Success!", false); })
            .Fail(this, [this](const QString& error) { Tell("Error: " + error, false); });
    }
    Q_INVOKABLE void cancelLogin() {
        // Only this flag falls here. The login still counts as running until it answers through
        // Done or Fail, which then set the text.
        isStoppable_ = false;
        Q_EMIT changed();
        stop_.request_stop();
    }
    Q_INVOKABLE void startLogout() { room_.Login.Logout(); }
    Q_INVOKABLE void testAccounts() {
        using Answer = ApiResult<EmptyApiReply>;
        room_.Accounts.Call<EmptyApiReply>(AuthAccountTestCommand())
            .Done(this, [this] { Tell("The account service answers.", false); })
            .Fail(this, [this](const Answer& answer) { Tell("Error: " + ToQString(answer.Problem.Title), false); });
    }
    /// As if nobody had ever signed in, from the next start on.
    Q_INVOKABLE void deleteToken() { Secrets().DeleteKey("token"); }

private:
    void Tell(const QString& text, bool isRunning) {
        text_ = text;
        isRunning_ = isStoppable_ = isRunning;
        Q_EMIT changed();
    }

    // Declared before the room, so it is made first and outlives it.
    WebClient web_;
    IdentityRoom room_;
    std::stop_source stop_;
    QString text_;
    bool isRunning_ = false;
    bool isStoppable_ = false;
};

}  // namespace ulvar
