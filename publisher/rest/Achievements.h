#pragma once

#include "publisher/rest/RestCall.h"

/// Requests for achievements of a game, and for the awards of users who have earned them.
namespace ulvar::rest {

ULVAR_ENUM(AchievementStatus, New, Active, Retired)
ULVAR_ENUM(AchievementUnicity, All, First, Float)
ULVAR_ENUM(AchievementType, Normal, Officer, Event, Community)

struct AchievementText {
    Text lang;
    Text name;
    Text description;
    bool operator==(const AchievementText&) const = default;
    ULVAR_RECORD(AchievementText, lang, name, description)
};

struct Achievement {
    int id = 0;
    Text tag;
    NamedInAnyCase<AchievementStatus> status;
    NamedInAnyCase<AchievementUnicity> unicity;
    Text game;
    NamedInAnyCase<AchievementType> type;
    bool secret = false;
    int treasure = 0;
    int category = 0;
    Text picture;
    Text ribbon;
    Unordered<AchievementText> texts;
    bool operator==(const Achievement&) const = default;
    ULVAR_RECORD(Achievement, id, tag, status, unicity, game, type, secret, treasure, category, picture, ribbon, texts)
};

/// An achievement that a user has earned. It is identified by its id or its tag.
struct Award {
    int id = -1;
    Text tag;
    int table_id = -1;
    int info_id = -1;
    Moment<> awarded_utc;
    ULVAR_RECORD(Award, id, tag, table_id, info_id, awarded_utc)

    /// Compares all members. Awards with neither id nor tag are never equal.
    bool operator==(const Award& other) const;
};

struct AchievementData {
    std::optional<Achievement> achievement;
    ULVAR_RECORD(AchievementData, achievement)
};
struct AchievementsData {
    int total = 0;
    Links _links;
    std::vector<Achievement> achievements;
    ULVAR_RECORD(AchievementsData, total, _links, achievements)
};
struct AwardsData {
    int total = 0;
    Links _links;
    std::vector<Award> awards;
    ULVAR_RECORD(AwardsData, total, _links, awards)
};

inline constexpr const char* NoGameArgument = "'game' argument cannot be null or empty";
inline constexpr const char* NoGameParameter = "'game' parameter cannot be null or empty";

/// Lists the achievements of a game that meet all conditions.
RestCall<Page<Achievement>> ListAchievements(const QString& game, const QStringList& conditions, int offset, int limit);
Page<Award> ReadAwards(std::string_view body);
QJsonDocument ListOfAwards(const std::vector<Award>& awards);
/// The name of the type in lower case, as requests need it.
QString FieldOf(AchievementType type);

inline RestCall<Achievement> GetAchievementById(const QString& game, int id) {
    return {{".User.Achievement", "GET", TokenKind::Public,
             Route("/main/v1/game/%1/achievement/%2", Given(game, NoGameArgument), id)},
            ReadMember<&AchievementData::achievement>};
}
inline RestCall<Achievement> GetAchievementByTag(const QString& game, const QString& tag) {
    return {{".User.Achievement", "GET", TokenKind::Public,
             Route("/main/v1/game/%1/achievement/%2", Given(game, NoGameArgument),
                   Given(tag, "'tag' argument cannot be null or empty"))},
            ReadMember<&AchievementData::achievement>};
}
inline RestCall<Page<Achievement>> GetAchievementList(const QString& game, int offset, int limit) {
    return ListAchievements(game, {}, offset, limit);
}
inline RestCall<Page<Achievement>> GetAchievementList(int category, const QString& game, int offset, int limit) {
    return ListAchievements(game, {Field("category", category)}, offset, limit);
}
inline RestCall<Page<Achievement>> GetAchievementList(const QString& game, AchievementType type, int offset,
                                                      int limit) {
    return ListAchievements(game, {FieldOf(type)}, offset, limit);
}
inline RestCall<Page<Achievement>> GetAchievementList(int category, const QString& game, AchievementType type,
                                                      int offset, int limit) {
    return ListAchievements(game, {FieldOf(type), Field("category", category)}, offset, limit);
}
/// Lists the awards of a user. A null text or a negative number means that this condition is left out.
RestCall<Page<Award>> GetAwards(int userId, const QString& game, const QString& type, int category, int offset,
                                int limit);
inline RestCall<Nothing> AddAwards(const std::vector<Award>& awards) {
    return {{".User.Award", "POST", TokenKind::Private, "/main/v1/user/me/awards", ListOfAwards(awards)}, ReadNothing};
}
/// Takes awards from the user. If it fails, the error names awards that the user doesn't have or that don't exist.
inline RestCall<Nothing> RemoveAwards(const std::vector<Award>& awards) {
    return {{".User.Award", "DELETE", TokenKind::Private, "/main/v1/user/me/awards", ListOfAwards(awards)},
            ReadNothing};
}

}  // namespace ulvar::rest
