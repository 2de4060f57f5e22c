#pragma once

#include "publisher/rest/User.h"

namespace ulvar::rest {

struct SignedUp {
    int user_id = 0;
    Text login_name;
    ULVAR_RECORD(SignedUp, user_id, login_name)
};

/// The part of a route that asks for additional lists: "?extras=partners,boardgames".
QString ExtrasQuery(int extras);
User ReadUser(std::string_view body);
/// The members of the user that have a value and may be changed.
QJsonObject ChangesOf(const User& user);

inline RestCall<User> GetUserDetails(int userId, int extras) {
    return {{".User", "GET", TokenKind::Public, Route("/main/v1/user/%1", userId) + ExtrasQuery(extras)}, ReadUser};
}
inline RestCall<User> GetUserDetails(int extras) {
    return {{".User", "GET", TokenKind::Private, "/main/v1/user/me" + ExtrasQuery(extras)}, ReadUser};
}
inline RestCall<Nothing> UpdateUserDetails(const User& user) {
    return {{".User", "PUT", TokenKind::Private, "/main/v1/user/me", QJsonDocument(ChangesOf(user))}, ReadNothing};
}
/// Makes a new account. Without a login name the service chooses one.
RestCall<SignedUp> UserSignUp(const QString& loginName, const QString& password, const QString& email,
                              bool subscribeNewsletter);
/// Asks the service to send the user an e-mail for a new password.
inline RestCall<Nothing> ResetPassword(int userId) {
    return {{".User.ResetPassword", "DELETE", TokenKind::Public, Route("/main/v1/user/%1/password", userId),
             QJsonDocument(QJsonObject())},
            ReadNothing};
}
inline RestCall<Nothing> ResetPassword() {
    return {{".User.ResetPassword", "DELETE", TokenKind::Private, "/main/v1/user/me/password",
             QJsonDocument(QJsonObject())},
            ReadNothing};
}

}  // namespace ulvar::rest
