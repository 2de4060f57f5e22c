#pragma once

#include "publisher/rest/User.h"

namespace ulvar::rest {

/// The public part of an account.
struct UserSearchResult {
    int user_id = 0;
    Text login_name;
    Text avatar;
    std::optional<std::vector<std::string>> features;
    std::optional<std::vector<BoardGameOf<Blank::IsUnreadable>>> boardgames;
    std::optional<std::vector<OnlineGameOf<Blank::IsUnreadable>>> onlinegames;
    ULVAR_RECORD(UserSearchResult, user_id, login_name, avatar, features, boardgames, onlinegames)
};

struct UsersData {
    int total = 0;
    Links _links;
    std::vector<UserSearchResult> users;
    ULVAR_RECORD(UsersData, total, _links, users)
};

using UserSearch = RestCall<Page<UserSearchResult>>;

bool IsValidEmail(const QString& candidate);

/// Finds accounts that match all fields. Empty fields are left out. The avatar is always part of the result.
UserSearch SearchUsers(const QStringList& fields, int extras, int offset = 0, int limit = 0);
/// Throws if one of the login names is too short or has forbidden characters.
void CheckLogins(const QStringList& logins, int minimalLength);

inline UserSearch SearchByEmail(const QString& email, int extras) {
    Require(IsValidEmail(email), "'email' parameter cannot be null or empty, and it must have a valid email format");
    return SearchUsers({Field("email", email)}, extras);
}
UserSearch SearchById(const std::vector<int>& ids, int extras, int offset, int limit);
UserSearch SearchByLogin(const QStringList& logins, int extras, int offset, int limit);
inline UserSearch SearchByLogin(const QString& login, int extras, int offset, int limit) {
    return SearchByLogin(QStringList(login), extras, offset, limit);
}
UserSearch SearchLoginsStartingWith(const QString& start, int extras, int offset, int limit);
inline UserSearch SearchByPartner(int partnerId, const QString& partnerUser, int extras) {
    return SearchUsers({Field("partner", partnerId),
                        Field("partner_user", Given(partnerUser, "'partnerUser' cannot be null or empty"))},
                       extras);
}

}  // namespace ulvar::rest
