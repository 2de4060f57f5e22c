#pragma once

#include "publisher/rest/User.h"

/// Accounts of the publisher's service.
namespace ulvar::rest {

struct SignedUp {
    int user_id = 0;
    Text login_name;
    ULVAR_RECORD(SignedUp, user_id, login_name)
};

/// "?extras=partners,boardgames".
QString ExtrasQuery(int extras);
User ReadUser(std::string_view body);
/// The members that the user has and may change.
QJsonObject ChangesOf(const User& user);

inline RestCall<User> GetUserDetails(int userId, int extras) {
    return {{"GET", TokenKind::Public, Route("/main/v1/user/%1", userId) + ExtrasQuery(extras)}, ReadUser};
}
/// Of whoever has signed in.
inline RestCall<User> GetUserDetails(int extras) {
    return {{"GET", TokenKind::Private, "/main/v1/user/me" + ExtrasQuery(extras)}, ReadUser};
}
inline RestCall<Nothing> UpdateUserDetails(const User& user) {
    return {{"PUT", TokenKind::Private, "/main/v1/user/me", QJsonDocument(ChangesOf(user))}, ReadNothing};
}
/// Without a login name the service makes one up.
RestCall<SignedUp> UserSignUp(const QString& loginName, const QString& password, const QString& email,
                              bool subscribeNewsletter);
/// The service sends an e-mail that tells people how to go on.
inline RestCall<Nothing> ResetPassword(int userId) {
    return {{"DELETE", TokenKind::Public, Route("/main/v1/user/%1/password", userId), QJsonDocument(QJsonObject())},
            ReadNothing};
}
inline RestCall<Nothing> ResetPassword() {
    return {{"DELETE", TokenKind::Private, "/main/v1/user/me/password", QJsonDocument(QJsonObject())}, ReadNothing};
}

}  // namespace ulvar::rest
