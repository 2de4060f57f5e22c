#pragma once

#include "publisher/rest/RestCall.h"

namespace ulvar::rest {

ULVAR_ENUM(UserGender, MALE, FEMALE, UNSPECIFIED)
ULVAR_ENUM(UserLanguages, en, fr, de)

/// Additional lists that can be requested with an account. Several are joined by "|".
enum Extras { None = 0, Boardgames = 1, Onlinegames = 2, Features = 4, Partners = 8, AllExtras = 15 };

template <Blank blank>
struct BoardGameOf {
    Text code;
    Text name;
    Moment<blank> registered_date;
    ULVAR_RECORD(BoardGameOf, code, name, registered_date)
};

template <Blank blank>
struct OnlineGameOf {
    Text game;
    int nbgames = 0;
    int karma = 0;
    float rankscore = 0;
    int rank = 0;
    Moment<blank> lastgame;
    Text variant;
    ULVAR_RECORD(OnlineGameOf, game, nbgames, karma, rankscore, rank, lastgame, variant)
};

/// An account of another platform that is linked to the user's account.
struct UserPartner {
    int partner_id = 0;
    Text partner_user_id;
    Moment<> created_at;
    ULVAR_RECORD(UserPartner, partner_id, partner_user_id, created_at)
};

/// An account of the publisher's service. After it has been read, an empty text counts as missing.
struct User {
    int user_id = -1;
    Text login_name;
    Text country;
    std::optional<bool> email_valid;
    Named<UserLanguages> language;
    Text time_zone;
    int posted_msg_count = -1;
    int last_post_id = -1;
    std::optional<bool> validated;
    Text avatar;
    Moment<> join_date;
    Moment<> last_visit;
    Text zipcode;
    MomentIfAny birthday;
    Text email;
    Named<UserGender> gender;
    std::optional<bool> coppa;
    /// The name that other users see.
    Text name;
    /// Whether the user wants the newsletter. It is only sent, never received.
    std::optional<bool> newsletter;
    std::optional<std::vector<std::string>> features;
    std::optional<std::vector<BoardGameOf<Blank::IsNothing>>> boardgames;
    std::optional<std::vector<OnlineGameOf<Blank::IsNothing>>> onlinegames;
    std::optional<std::vector<UserPartner>> partners;
    ULVAR_RECORD(User, user_id, login_name, country, email_valid, language, time_zone, posted_msg_count, last_post_id,
                 validated, avatar, join_date, last_visit, zipcode, birthday, email, gender, coppa, name, newsletter,
                 features, boardgames, onlinegames, partners)
};

struct UserData {
    std::optional<User> user;
    ULVAR_RECORD(UserData, user)
};

/// A member with a value that the service would refuse, and the reason.
struct FieldError {
    QString Field;
    QString Reason;
    QString ToString() const { return QString("'%1' field is badly formatted. The reason is '%2'").arg(Field, Reason); }
};

constexpr int LoginNameMinimalLength = 5;
constexpr int LoginNameMaximalLength = 50;
constexpr int NameMinimalLength = 5;
constexpr int NameMaximalLength = 80;
inline const QString ForbiddenInLoginNames = QStringLiteral("()#|@^*%§!?:;.,$~");

bool HasForbiddenCharacter(const QString& loginName);
/// Everything that is wrong with the names of a new account. Names that are missing are not checked.
std::vector<FieldError> Validate(const User& user);

}  // namespace ulvar::rest
