#pragma once

#include "publisher/rest/User.h"

/// Requests for the best scores of a game: of the day, of the week and of all time.
namespace ulvar::rest {

ULVAR_ENUM(Period, day, week, ever)

/// A score to be published, or the result of publishing it.
struct LeaderboardScore {
    /// Stands for a number that isn't given.
    static constexpr int None = -1;

    std::optional<bool> isNew;
    int rank = None;
    int score = None;
    /// A text that is stored and shown with the score.
    Text context;
    Moment<Blank::IsUnreadable> when;
    ULVAR_RECORD(LeaderboardScore, isNew, rank, score, context, when)
};

constexpr int MaxContextLength = 200;
/// Everything that is wrong with a score that is to be published. Empty if it is valid.
std::vector<FieldError> Validate(const LeaderboardScore& score);

struct PublishedScores {
    LeaderboardScore day;
    LeaderboardScore week;
    LeaderboardScore ever;
    ULVAR_RECORD(PublishedScores, day, week, ever)
};

struct LeaderboardPlayer {
    int rank = 0;
    int id = 0;
    int score = 0;
    Text context;
    Text name;
    Text avatar;
    Moment<Blank::IsUnreadable> when;
    bool operator==(const LeaderboardPlayer&) const = default;
    ULVAR_RECORD(LeaderboardPlayer, rank, id, score, context, name, avatar, when)
};

struct GameLeaderboard {
    Text id;
    Text game;
    Named<Period, Blank::IsUnreadable> period;
    Unordered<LeaderboardPlayer> players;
    bool operator==(const GameLeaderboard&) const = default;
    ULVAR_RECORD(GameLeaderboard, id, game, period, players)
};

struct LinkedLeaderboard : GameLeaderboard {
    Links _links;
    int total = 0;
    ULVAR_DERIVED_RECORD(LinkedLeaderboard, GameLeaderboard, _links, total)
};

/// A page of a leaderboard's players, with a description of the leaderboard.
struct LeaderboardPage : Page<LeaderboardPlayer> {
    GameLeaderboard Leaderboard;
};

struct ScoreData {
    std::optional<LeaderboardScore> user;
    ULVAR_RECORD(ScoreData, user)
};
struct ScoresData {
    std::optional<PublishedScores> user;
    ULVAR_RECORD(ScoresData, user)
};
struct LeaderboardData {
    std::optional<LinkedLeaderboard> leaderboard;
    ULVAR_RECORD(LeaderboardData, leaderboard)
};

LeaderboardPage ReadLeaderboard(std::string_view body);
/// The score as a request needs it. Throws if it has no score.
QJsonDocument ScoreToPublish(const LeaderboardScore& score);

inline RestCall<LeaderboardScore> GetRankAndScore(int userId, const QString& game, const QString& leaderboard,
                                                  Period period) {
    return {{".User.Scores", "GET", TokenKind::Public,
             Route("/main/v1/user/%1/scores/%2/%3/%4", userId, game, leaderboard, period)},
            ReadMember<&ScoreData::user>};
}
inline RestCall<PublishedScores> PublishScore(const QString& game, const QString& leaderboard,
                                              const LeaderboardScore& score) {
    return {{".User.Scores", "PUT", TokenKind::Private, Route("/main/v1/user/me/scores/%1/%2", game, leaderboard),
             ScoreToPublish(score)},
            ReadMember<&ScoresData::user>};
}
inline RestCall<LeaderboardScore> PublishScore(const QString& game, const QString& leaderboard, Period period,
                                               const LeaderboardScore& score) {
    return {{".User.Scores", "PUT", TokenKind::Private,
             Route("/main/v1/user/me/scores/%1/%2/%3", game, leaderboard, period), ScoreToPublish(score)},
            ReadMember<&ScoreData::user>};
}
inline RestCall<LeaderboardPage> RequestLeaderboard(const QString& game, const QString& leaderboard, Period period,
                                                    int offset, int limit) {
    return {{"", "GET", TokenKind::Public,
             Route("/main/v1/game/%1/leaderboards/%2/%3", Given(game, "'game' argument cannot be null or empty"),
                   Given(leaderboard, "'leaderboard' argument cannot be null or empty"), period) +
                 Query({Field("offset", offset), Field("limit", limit)})},
            ReadLeaderboard};
}

}  // namespace ulvar::rest
