/*
 * Checks account data before it goes to the service, writes the requests for sign-up and search,
 * and converts accounts from and to JSON. The searches by id, login or start of a login check
 * their arguments, turn them into one field of the query and leave the rest to SearchUsers, which
 * adds extras and paging. Bad search arguments throw std::invalid_argument, whereas Validate
 * collects its findings in a list.
 */
#include "publisher/rest/Accounts.h"
#include "publisher/rest/Search.h"

#include <QRegularExpression>

namespace ulvar::rest {

bool HasForbiddenCharacter(const QString& loginName) {
    return std::ranges::any_of(loginName, [](QChar letter) { return ForbiddenInLoginNames.contains(letter); });
}

std::vector<FieldError> Validate(const User& user) {
    std::vector<FieldError> errors;
    // Both limits are allowed: a login name of 5 or 50 characters passes, one of 4 or 51 doesn't.
    // QString::size() counts UTF-16 units, so an emoji counts as two or more.
    const auto checkLength = [&](const QString& field, const QString& text, int least, int most) {
        if (text.size() < least || text.size() > most) {
            errors.push_back({field, QString("User %1 length must be not be less than %2 characters and more than %3 "
                                             "characters")
                                         .arg(field)
                                         .arg(least)
                                         .arg(most)});
        }
    };
    // Length and characters are checked independently, so "a#b" yields two errors.
    if (user.login_name) {
        const QString login = QString::fromStdString(*user.login_name);
        checkLength("LoginName", login, LoginNameMinimalLength, LoginNameMaximalLength);
        if (HasForbiddenCharacter(login)) {
            errors.push_back({"LoginName", "User LoginName cannot contain any character in the following set : '" +
                                               ForbiddenInLoginNames + '\''});
        }
    }
    if (user.name) checkLength("Name", QString::fromStdString(*user.name), NameMinimalLength, NameMaximalLength);
    return errors;
}

// The result brings its own "?", so it must be the start of the query. For Boardgames | Partners,
// which is 9, it is "?extras=partners,boardgames"; for None it is empty.
QString ExtrasQuery(int extras) {
    QStringList names;
    if (extras & Partners) names += "partners";
    if (extras & Boardgames) names += "boardgames";
    if (extras & Onlinegames) names += "onlinegames";
    if (extras & Features) names += "features";
    return names.isEmpty() ? QString() : "?extras=" + names.join(',');
}

User ReadUser(std::string_view body) {
    User user = ReadMember<&UserData::user>(body);
    // Without this, a text that is present but empty would pass for a value, for example in
    // ChangesOf, which tests only for presence.
    for (Text* text :
         {&user.login_name, &user.country, &user.time_zone, &user.avatar, &user.zipcode, &user.email, &user.name}) {
        if (*text == "") text->reset();
    }
    return user;
}

QJsonObject ChangesOf(const User& user) {
    QJsonObject changes;
    const auto add = [&](const char* name, const auto& member, const auto& write) {
        // Tests whether the member is present, not its value: `coppa` set to false is sent, while
        // a missing member is left out of the changes.
        if (member) changes[name] = write(*member);
    };
    const auto asText = [](const std::string& text) { return QString::fromStdString(text); };
    const auto asName = [](auto value) { return QString::fromStdString(NameOf(value)); };
    const auto asIs = [](bool value) { return value; };
    add("login_name", user.login_name, asText);
    add("name", user.name, asText);
    add("gender", user.gender, asName);
    add("birthday", user.birthday, [](const DateTime& day) { return QString::fromStdString(day.ToString()).left(10); });
    add("zipcode", user.zipcode, asText);
    add("country", user.country, asText);
    add("language", user.language, asName);
    add("time_zone", user.time_zone, asText);
    add("avatar", user.avatar, asText);
    add("coppa", user.coppa, asIs);
    add("newsletter", user.newsletter, asIs);
    return changes;
}

RestCall<SignedUp> UserSignUp(const QString& loginName, const QString& password, const QString& email,
                              bool subscribeNewsletter) {
    QJsonObject body{{"email", Given(email, "'email' must not be null or empty")},
                     {"password", Given(password, "'password' must not be null or empty")},
                     {"newsletter", subscribeNewsletter}};
    // An empty login name is left out instead of being sent as an empty text.
    if (!loginName.isEmpty()) body["login_name"] = loginName;
    return {{".User.SignUp", "POST", TokenKind::Public, "/main/v2/user", QJsonDocument(body)}, ReadData<SignedUp>};
}

/// An address is valid if it has a usual form, `usual`, or one of the rare forms that mail servers also accept, `rare`.
bool IsValidEmail(const QString& candidate) {
    // Needs at least one dot in the domain, and allows dots before the @ only between other
    // characters.
    static const QRegularExpression usual(
        R"(^[a-z0-9!#$%&'*+/=?^_`{|}~-]+(\.[a-z0-9!#$%&'*+/=?^_`{|}~-]+)*@([a-z0-9]([a-z0-9-]*[a-z0-9])?\.)+[a-z0-9]([a-z0-9-]*[a-z0-9])?$)",
        QRegularExpression::CaseInsensitiveOption);
    // Also accepts a quoted text before the @ and, after it, four groups of digits in square
    // brackets. Without brackets, the last label must have 2 to 6 letters.
    static const QRegularExpression rare(
        R"(^("[^"]+"@|[0-9a-z]((\.(?!\.)|[-!#$%&'*+/=?^`{}|~\w])*[0-9a-z])?@)(\[(\d{1,3}\.){3}\d{1,3}\]|([0-9a-z][-\w]*[0-9a-z]\.)+[a-z]{2,6})$)",
        QRegularExpression::CaseInsensitiveOption | QRegularExpression::UseUnicodePropertiesOption);
    return usual.match(candidate).hasMatch() || rare.match(candidate).hasMatch();
}

UserSearch SearchUsers(const QStringList& fields, int extras, int offset, int limit) {
    // Partners has no effect here, and UserSearchResult has no member for it.
    QString names = "extras=avatar";
    if (extras & Boardgames) names += ",boardgames";
    if (extras & Onlinegames) names += ",onlinegames";
    if (extras & Features) names += ",features";
    // FieldFrom turns an offset or limit below 1 into an empty text, which Query drops. ReadPage
    // also takes the total and the links from UsersData, and RestClient makes the loaders of other
    // pages from those links.
    return {{".User.Search", "GET", TokenKind::Public,
             "/main/v1/users" +
                 Query(fields + QStringList{names, FieldFrom(1, "offset", offset), FieldFrom(1, "limit", limit)})},
            ReadPage<&UsersData::users>};
}

void CheckLogins(const QStringList& logins, int minimalLength) {
    const auto isShort = [=](const QString& login) { return login.size() < minimalLength; };
    Require(!logins.isEmpty(), "Logins array cannot be null and must at least contain one item.");
    // Finds empty texts too, since Qt's == treats a null and an empty QString as equal.
    Require(!logins.contains(QString()), "A login cannot be null or empty.");
    Require(std::ranges::none_of(logins, isShort),
            qPrintable(QString("A login must be %1 characters long minimum.").arg(minimalLength)));
    Require(std::ranges::none_of(logins, HasForbiddenCharacter),
            qUtf8Printable("A login cannot contain item from the following set : " + ForbiddenInLoginNames));
}

UserSearch SearchById(const std::vector<int>& ids, int extras, int offset, int limit) {
    QStringList numbers;
    for (int id : Given(ids, "'ids' parameter cannot be null or empty")) numbers += QString::number(id);
    // The commas are separators: the ids 3, 7 and 12 become "ids=3,7,12".
    return SearchUsers({"ids=" + numbers.join(',')}, extras, offset, limit);
}

UserSearch SearchByLogin(const QStringList& logins, int extras, int offset, int limit) {
    constexpr int MinimalLength = 4;
    CheckLogins(logins, MinimalLength);
    QStringList escaped;
    // Escapes each login on its own, so that the commas added by join stay separators: "blue fox"
    // and "marten" become "login=blue+fox,marten".
    for (const QString& login : logins) escaped += Escaped(login).replace("%20", "+");
    return SearchUsers({"login=" + escaped.join(',')}, extras, offset, limit);
}

UserSearch SearchLoginsStartingWith(const QString& start, int extras, int offset, int limit) {
    constexpr int MinimalLength = 2;
    Require(!HasForbiddenCharacter(start),
            qUtf8Printable("A login cannot contain item from the following set : " + ForbiddenInLoginNames));
    CheckLogins({start}, MinimalLength);
    // The "%" is appended only after the checks, because it is itself a forbidden character. Field
    // then escapes it.
    return SearchUsers({Field("login", start + '%')}, extras, offset, limit);
}

}  // namespace ulvar::rest
