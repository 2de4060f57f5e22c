/*
 * Plays the publisher's account service: signing up, details, contacts, linked partners, features
 * and search. The handlers change the server's accounts directly, so later requests see the
 * result. The account that asks is ask.Me, and what a * in a route stands for arrives as text in
 * ask.Parts. Welcomes and new passwords go out through OnEmail.
 */
#include "publisher/rest/Accounts.h"
#include "publisher/rest/Search.h"
#include "tests/publisher/PublisherServer.h"

/// Accounts, and whom they know.
namespace ulvar {

void PublisherServer::AddAccountRoutes() {
    On("POST", "/main/v2/user", [this](const Ask& ask) { return SignUp(ask); });
    On("GET", "/main/v1/users", [this](const Ask& ask) { return Search(ask); });

    const auto details = [](const PublisherAccount& account, const Ask& ask) {
        // A copy, so that what is dropped or added for this reply does not touch the account.
        rest::User user = account.Details;
        const QStringList extras = ask.Field("extras").split(',');
        // Features are shown only on request. Partners that are asked for but were never set
        // become an empty list instead of a missing one.
        if (!extras.contains("features")) user.features.reset();
        if (extras.contains("partners") && !user.partners) user.partners.emplace();
        return Reply(rest::UserData{user});
    };
    On("GET", "/main/v1/user/me", [=](const Ask& ask) { return details(*ask.Me, ask); });
    On("PUT", "/main/v1/user/me", [](const Ask& ask) {
        // Changes are gathered in a copy and checked as a whole, so a refusal leaves the account
        // as it was, even if only one of several members was invalid.
        rest::User changed = ask.Me->Details;
        const auto set = [&](const char* name, rest::Text& member) {
            // Only strings are taken over. A member that is absent, null or a number keeps its old
            // value.
            if (ask.Body[name].isString()) member = ask.Body[name].toString().toStdString();
        };
        set("login_name", changed.login_name);
        set("name", changed.name);
        set("country", changed.country);
        set("zipcode", changed.zipcode);
        set("time_zone", changed.time_zone);
        set("avatar", changed.avatar);
        if (const auto errors = rest::Validate(changed); !errors.empty())
            return Refuse(400, "invalid_user", errors.front().ToString());
        ask.Me->Details = changed;
        return Done();
    });
    On("DELETE", "/main/v1/user/me/password", [this](const Ask& ask) { return ResetPassword(*ask.Me); });
    On("DELETE", "/main/v1/user/*/password", [this](const Ask& ask) {
        // Text that is no number becomes 0 and is looked up as such.
        PublisherAccount* account = Find(ask.Parts[0].toInt());
        return account ? ResetPassword(*account) : Refuse(404, "unknown_user", "Nobody has this number");
    });
    On("GET", "/main/v1/user/*", [=, this](const Ask& ask) {
        const PublisherAccount* account = Find(ask.Parts[0].toInt());
        return account ? details(*account, ask) : Refuse(404, "unknown_user", "Nobody has this number");
    });

    // Registers the same three routes for either list. The first member pointer says where an
    // account keeps its contacts, the second under which member of the reply they are sent.
    const auto addContacts = [this](const QString& route, std::vector<rest::BuddyOrIgnored> PublisherAccount::*list,
                                    std::vector<rest::BuddyOrIgnored> rest::ContactsData::*sent) {
        On("GET", route, [=, this](const Ask& ask) { return PageOf(ask, ask.Me->*list, sent); });
        On("POST", route + "/*", [=, this](const Ask& ask) {
            const PublisherAccount* account = Find(ask.Parts[0].toInt());
            // The login name is copied along with the number, so a contact keeps the name it was
            // added with.
            if (!account) return Refuse(404, "unknown_user", "Nobody has this number");
            (ask.Me->*list).push_back({account->Details.user_id, account->Details.login_name});
            return Done();
        });
        On("DELETE", route + "/*", [=](const Ask& ask) {
            // Takes out all entries with this number. If there are none the answer is the same, so
            // deleting twice does no harm.
            std::erase_if(ask.Me->*list, [&](const auto& contact) { return contact.id == ask.Parts[0].toInt(); });
            return Done();
        });
    };
    addContacts("/main/v1/user/me/buddies", &PublisherAccount::Buddies, &rest::ContactsData::buddies);
    addContacts("/main/v1/user/me/ignore", &PublisherAccount::Ignored, &rest::ContactsData::ignored);

    On("PUT", "/main/v1/user/me/email", [](const Ask& ask) {
        // Address and newsletter are independent: a request may bring either or both, and what is
        // missing or of another type stays unchanged.
        if (ask.Body["email"].isString()) ask.Me->Details.email = ask.Body["email"].toString().toStdString();
        if (ask.Body["newsletter"].isBool()) ask.Me->Details.newsletter = ask.Body["newsletter"].toBool();
        return Done();
    });
    On("PATCH", "/main/v1/user/me/link", [](const Ask& ask) {
        auto& partners = ask.Me->Details.partners.emplace();
        for (const QJsonValue& account : ask.Body["add"].toArray())
            partners.push_back({account["partner"].toInt(), account["partner_user"].toString().toStdString()});
        // Any request to remove is refused, but only after the additions above have been made. The
        // first entry goes back with its reason: {"partner":12} returns as
        // {"partner":12,"error_code":"not_linked"}.
        if (ask.Body["remove"].toArray().isEmpty()) return Done();
        QJsonObject failure = ask.Body["remove"][0].toObject();
        failure["error_code"] = "not_linked";
        return Refuse(400, "link_failed", "Some accounts could not be changed", {{"remove", QJsonArray{failure}}});
    });
    for (const char* route : {"/main/v1/user/me/features", "/main/v1/user/*/features"}) {
        On("PATCH", route, [this](const Ask& ask) {
            // The route for oneself has no *, so its Parts are empty, and reading the first would
            // fail.
            PublisherAccount* account = ask.Parts.isEmpty() ? ask.Me : Find(ask.Parts[0].toInt());
            if (!account) return Refuse(404, "unknown_user", "Nobody has this number");
            // The account must have a list of features, even an empty one, because it is
            // dereferenced here. Additions come first, so a feature named in both lists ends up
            // removed. One that was added twice is there twice, and a single removal takes out
            // both.
            for (const QJsonValue& feature : ask.Body["add"].toArray())
                account->Details.features->push_back(feature.toString().toStdString());
            for (const QJsonValue& feature : ask.Body["remove"].toArray())
                std::erase(*account->Details.features, feature.toString().toStdString());
            return Done();
        });
    }
}

WebAnswer PublisherServer::SignUp(const Ask& ask) {
    const QString email = ask.Body["email"].toString();
    const QString login = ask.Body["login_name"].toString(email.section('@', 0, 0) + "_player");
    rest::User wanted;
    wanted.login_name = login.toStdString();
    // Only the login name is set in this user, so only that is judged here.
    if (const auto errors = rest::Validate(wanted); !errors.empty())
        return Refuse(400, "invalid_login", errors.front().Reason);
    // Both names are looked up before Register, so a refused request creates no account.
    if (FindByName(email) || FindByName(login)) return Refuse(409, "already_there", "Somebody has this name already.");
    PublisherAccount& account = Register(email, login, ask.Body["password"].toString());
    account.Details.newsletter = ask.Body["newsletter"].toBool();
    OnEmail(email, "Welcome, " + login + ". Your address is confirmed.");
    return Reply(rest::SignedUp{account.Details.user_id, account.Details.login_name});
}

WebAnswer PublisherServer::Search(const Ask& ask) {
    const QStringList ids = ask.Field("ids").split(',', Qt::SkipEmptyParts);
    const QStringList logins = ask.Field("login").split(',', Qt::SkipEmptyParts);
    const QString email = ask.Field("email");
    const auto isWanted = [&](const rest::User& user) {
        const QString name = QString::fromStdString(*user.login_name);
        // The first kind of filter that is present decides alone: the address, then the numbers,
        // then the logins. Without any of them any_of runs over an empty list, and nobody is
        // found.
        if (!email.isEmpty()) return email.compare(QString::fromStdString(*user.email), Qt::CaseInsensitive) == 0;
        // Numbers are compared as text, so 07 does not find user 7.
        if (!ids.isEmpty()) return ids.contains(QString::number(user.user_id));
        return std::ranges::any_of(logins, [&](const QString& login) {
            // A % at the end asks for a beginning: "ab%" finds Abel and abby, and % alone finds
            // everybody. Without it the whole name must match, apart from case.
            return login.endsWith('%') ? name.startsWith(login.chopped(1), Qt::CaseInsensitive)
                                       : name.compare(login, Qt::CaseInsensitive) == 0;
        });
    };
    std::vector<rest::UserSearchResult> found;
    for (const auto& account : accounts_)
        if (isWanted(account->Details)) found.push_back({account->Details.user_id, account->Details.login_name, ""});
    return PageOf(ask, found, &rest::UsersData::users);
}

WebAnswer PublisherServer::ResetPassword(PublisherAccount& account) {
    // The new password follows from the user number, so a test can work it out: user 7 gets
    // reset-7.
    account.Password = "reset-" + QString::number(account.Details.user_id);
    OnEmail(QString::fromStdString(*account.Details.email), "Your new password is " + account.Password);
    return Done();
}

}  // namespace ulvar
