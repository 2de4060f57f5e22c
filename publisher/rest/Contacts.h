/*
 * Builds REST calls for two lists of users, buddies and ignored, and for two e-mail settings. The
 * functions for one list or setting choose the log suffix, verb, route and names, and
 * ChangeContact, ListContacts and ChangeEmail turn these into private requests under
 * /main/v1/user/me. A RestCall pairs such a request with the function that reads its reply.
 */
#pragma once

#include "publisher/rest/RestCall.h"

/// Requests for the users whom the signed-in user knows or ignores, and for the user's e-mail settings.
namespace ulvar::rest {

struct BuddyOrIgnored {
    int id = -1;
    Text login_name;
    bool operator==(const BuddyOrIgnored&) const = default;
    ULVAR_RECORD(BuddyOrIgnored, id, login_name)
};

// One form serves the replies of both lists: GetBuddies takes `buddies` out of it, and GetIgnored
// takes `ignored`.
struct ContactsData {
    int total = 0;
    Links _links;
    std::vector<BuddyOrIgnored> buddies;
    std::vector<BuddyOrIgnored> ignored;
    ULVAR_RECORD(ContactsData, total, _links, buddies, ignored)
};

using Contacts = Page<BuddyOrIgnored>;

/// Adds a user to a list of the signed-in user, or removes that user.
inline RestCall<Nothing> ChangeContact(const char* logSuffix, const char* verb, const char* route, const char* name,
                                       int id) {
    // The id goes out twice, in the route and in the body: AddBuddy(7) posts {"buddyId": 7} to
    // /main/v1/user/me/buddies/7.
    return {{logSuffix, verb, TokenKind::Private, Route(route, id), QJsonDocument(QJsonObject{{name, id}})},
            ReadNothing};
}
inline RestRequest ListContacts(const char* logSuffix, const char* route, int offset, int limit) {
    // Query drops empty fields, and adds no question mark if none are left.
    return {logSuffix, "GET", TokenKind::Private,
            route + Query({FieldFrom(1, "offset", offset), FieldFrom(1, "limit", limit)})};
}
// The body holds just the settings passed in, so UpdateNewsletter sends no "email" member and
// UpdateEmail sends no "newsletter" member.
inline RestCall<Nothing> ChangeEmail(const QJsonObject& settings) {
    return {{".User.Mail", "PUT", TokenKind::Private, "/main/v1/user/me/email", QJsonDocument(settings)}, ReadNothing};
}

inline RestCall<Nothing> AddBuddy(int id) {
    return ChangeContact(".User.Buddies", "POST", "/main/v1/user/me/buddies/%1", "buddyId", id);
}
inline RestCall<Contacts> GetBuddies(int offset, int limit) {
    return {ListContacts(".User.Buddies", "/main/v1/user/me/buddies", offset, limit), ReadPage<&ContactsData::buddies>};
}
inline RestCall<Nothing> RemoveBuddy(int id) {
    return ChangeContact(".User.Buddies", "DELETE", "/main/v1/user/me/buddies/%1", "buddyId", id);
}
inline RestCall<Nothing> AddIgnored(int id) {
    return ChangeContact(".User.Ignore", "POST", "/main/v1/user/me/ignore/%1", "ignoredId", id);
}
inline RestCall<Contacts> GetIgnored(int offset, int limit) {
    return {ListContacts(".User.Ignore", "/main/v1/user/me/ignore", offset, limit), ReadPage<&ContactsData::ignored>};
}
inline RestCall<Nothing> RemoveIgnored(int id) {
    return ChangeContact(".User.Ignore", "DELETE", "/main/v1/user/me/ignore/%1", "ignoredId", id);
}

inline constexpr const char* NoEmail = "\"email\" parameter cannot be null";

inline RestCall<Nothing> UpdateEmail(const QString& email) {
    // This refuses a null QString only. An empty text that isn't null passes and is sent.
    Require(!email.isNull(), NoEmail);
    return ChangeEmail({{"email", email}});
}
inline RestCall<Nothing> UpdateNewsletter(bool receiveNewsletter) {
    return ChangeEmail({{"newsletter", receiveNewsletter}});
}
inline RestCall<Nothing> UpdateEmailAndNewsletter(const QString& email, bool receiveNewsletter) {
    Require(!email.isNull(), NoEmail);
    return ChangeEmail({{"email", email}, {"newsletter", receiveNewsletter}});
}

}  // namespace ulvar::rest
