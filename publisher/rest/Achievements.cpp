/*
 * Builds the requests that list achievements and awards, reads the awards from a reply, and writes
 * awards as JSON to send. An achievement is named by an id or by a tag, and -1 stands for an id
 * that isn't set. Since both travel in one JSON member, a tag made only of digits is refused in
 * either direction.
 */
#include "publisher/rest/Achievements.h"

namespace ulvar::rest {

namespace {

/// Whether the service would take the tag for an id.
bool HasOnlyDigits(const std::string& tag) {
    // Also true for an empty tag, so callers that allow one must test for it first.
    return std::ranges::all_of(tag, [](char letter) { return letter >= '0' && letter <= '9'; });
}

}  // namespace

bool Award::operator==(const Award& other) const {
    // An award with neither id nor tag equals nothing, not even itself. Two with id -1 and the
    // same tag are equal if their tables, infos and times match too.
    const auto isKnown = [](const Award& award) { return award.id != -1 || award.tag; };
    return isKnown(*this) && isKnown(other) && id == other.id && tag == other.tag && table_id == other.table_id &&
           info_id == other.info_id && awarded_utc == other.awarded_utc;
}

RestCall<Page<Achievement>> ListAchievements(const QString& game, const QStringList& conditions, int offset,
                                             int limit) {
    return {{".User.Achievement", "GET", TokenKind::Public,
             Route("/main/v1/game/%1/achievements", Given(game, NoGameParameter)) +
                 Query(conditions + QStringList{Field("offset", offset), Field("limit", limit)})},
            ReadPage<&AchievementsData::achievements>};
}

QString FieldOf(AchievementType type) { return Field("type", QString::fromStdString(NameOf(type)).toLower()); }

Page<Award> ReadAwards(std::string_view body) {
    Page<Award> page = ReadPage<&AwardsData::awards>(body);
    // A single bad tag rejects the whole page. A tag that is present but empty counts as bad here
    // as well.
    for (const Award& award : page.Elements) {
        if (award.tag && HasOnlyDigits(*award.tag))
            throw JsonError("The \"tag\" parameter must not be only composed by digit characters");
    }
    return page;
}

RestCall<Page<Award>> GetAwards(int userId, const QString& game, const QString& type, int category, int offset,
                                int limit) {
    // Null and empty differ: a null text means that the filter isn't wanted and its field is left
    // out, while an empty one is refused as a mistake of the caller.
    const auto isEmpty = [](const QString& text) { return text.isEmpty() && !text.isNull(); };
    Require(!isEmpty(game) && !isEmpty(type), "\"game\" and \"type\" parameters can not be empty if specified");
    return {
        {".User.Award", "GET", TokenKind::Public,
         Route("/main/v1/user/%1/awards", userId) +
             Query({game.isNull() ? QString() : Field("game", game), type.isNull() ? QString() : Field("type", type),
                    FieldFrom(0, "category", category), FieldFrom(0, "offset", offset), FieldFrom(0, "limit", limit)})},
        ReadAwards};
}

QJsonDocument ListOfAwards(const std::vector<Award>& awards) {
    QJsonArray list;
    for (const Award& award : Given(awards,
                                    "The \"achievements\" parameter (Achievements[] achievements) must at "
                                    "least contain one item")) {
        // A missing tag is treated like an empty one from here on.
        const std::string tag = award.tag.value_or("");
        Require(award.id != -1 || !tag.empty(),
                "An instance of Achievement has neither an Id nor a Tag, and thus can not be used.");
        // Checked even if the id is the one to be sent: id 12 with the tag "34" is refused.
        Require(tag.empty() || !HasOnlyDigits(tag),
                "The \"tag\" parameter must not be only composed by digit characters");
        QJsonObject entry;
        // The id wins over the tag: id 12 with the tag "first" gives 12, and id -1 with the same
        // tag gives "first".
        entry["achievement"] = award.id != -1 ? QJsonValue(award.id) : QJsonValue(QString::fromStdString(tag));
        // Ids that aren't set are left out, so -1 is never sent.
        if (award.table_id != -1) entry["table_id"] = award.table_id;
        if (award.info_id != -1) entry["info_id"] = award.info_id;
        list += entry;
    }
    return QJsonDocument(QJsonObject{{"achievements", list}});
}

}  // namespace ulvar::rest
