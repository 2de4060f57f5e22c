/*
 * Checks the context of a score, turns a score into the body of a request, and reads a
 * leaderboard's reply into a page.
 */
#include "publisher/rest/Leaderboards.h"

#include "client/core/ToQString.h"

namespace ulvar::rest {

std::vector<FieldError> Validate(const LeaderboardScore& score) {
    // A context of exactly 200 passes, and one of 201 gives an error.
    if (ToQString(score.context).size() <= MaxContextLength) return {};
    return {{"Context", "\"context\" length must not exceed 200 characters"}};
}

LeaderboardPage ReadLeaderboard(std::string_view body) {
    const auto leaderboard = ReadMember<&LeaderboardData::leaderboard>(body);
    // The inner braces fill the Page base. The second value is cut down to its GameLeaderboard
    // part, as the page already holds the total and the links.
    return {{leaderboard.total, leaderboard.players, leaderboard._links}, leaderboard};
}

QJsonDocument ScoreToPublish(const LeaderboardScore& score) {
    Require(score.score != LeaderboardScore::None, "A score must be specified to call this endpoint");
    QJsonObject body{{"score", score.score}};
    const std::string context = score.context.value_or("");
    // A missing context and an empty one are treated alike: the member is left out.
    if (!context.empty()) body["context"] = QString::fromStdString(context);
    return QJsonDocument(body);
}

}  // namespace ulvar::rest
