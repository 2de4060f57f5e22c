/*
 * Builds calls that read rankings, and calls that read, store and remove a game's texts for a
 * user. Rankings and the data of a user given by id are asked for with the public token, while the
 * routes with "me" use the private one. Arguments are checked while a call is being built, so a
 * bad one is refused before there is a request. Replies with game data go through ReadGameData,
 * which has to know the game because the service files the texts under its name.
 */
#pragma once

#include "publisher/rest/RestCall.h"

/// Requests for data that a game stores for a user, and for the ranking of its players.
namespace ulvar::rest {

ULVAR_ENUM(RankingType, established, provisional)

struct GameRank {
    int id = 0;
    int name = 0;
    int nbgames = 0;
    int karma = 0;
    int score = 0;
    int rank = 0;
    bool operator==(const GameRank&) const = default;
    ULVAR_RECORD(GameRank, id, name, nbgames, karma, score, rank)
};

struct UserRank {
    int id = 0;
    int name = 0;
    int nbgames = 0;
    int rank = 0;
    int karma = 0;
    int score = 0;
    Text ranking;
    bool operator==(const UserRank&) const = default;
    ULVAR_RECORD(UserRank, id, name, nbgames, rank, karma, score, ranking)
};

struct GameRanksData {
    int total = 0;
    Links _links;
    std::vector<GameRank> ranks;
    ULVAR_RECORD(GameRanksData, total, _links, ranks)
};
// FetchRank hands out the UserRank inside, not this wrapper.
struct UserRankData {
    std::optional<UserRank> user;
    ULVAR_RECORD(UserRankData, user)
};

/// Keys with their texts. A value that isn't a text is left out, and its key is kept.
using GameData = std::vector<std::pair<QString, std::optional<QString>>>;

/// The longest key and text, in letters as the service counts them.
constexpr int MaxKeyLength = 32;
// Both limits are inclusive: a text of 2048 passes, and one of 2049 is refused.
constexpr int MaxValueLength = 2048;

// Shared by the calls for game data. The two ranking calls have texts of their own, since their
// arguments have other names.
inline constexpr const char* NoGame = "'game' argument cannot be null or empty";

/// Returns a function that reads the data of one game from a reply.
std::function<GameData(std::string_view)> ReadGameData(const QString& game);
// Packs the pairs into one JSON object. An empty list is refused, and a single pair that is too
// long refuses the whole list.
QJsonDocument CheckedGameData(const std::vector<std::pair<QString, QString>>& keyAndValue);

// The ranking type is a part of the path, while offset and limit follow in the query.
inline RestCall<Page<GameRank>> FetchGameRank(const QString& variant, RankingType type, int offset, int limit) {
    return {{".Game.FetchRank", "GET", TokenKind::Public,
             Route("/main/v1/game/%1/rank/%2", Given(variant, "'gameVariant' argument cannot be null or empty"), type) +
                 Query({Field("offset", offset), Field("limit", limit)})},
            ReadPage<&GameRanksData::ranks>};
}
inline RestCall<UserRank> FetchRank(int user, const QString& gameNameOrVariant) {
    return {{".User.FetchRank", "GET", TokenKind::Public,
             Route("/main/v1/user/%1/rank/%2", user,
                   Given(gameNameOrVariant, "'gameNameOrVariant' argument cannot be null or empty"))},
            ReadMember<&UserRankData::user>};
}
inline RestCall<GameData> GetGameData(const QString& game, int userId) {
    return {
        {".User.GameData", "GET", TokenKind::Public, Route("/main/v1/user/%1/data/%2", userId, Given(game, NoGame))},
        ReadGameData(game)};
}
// Without a user id the route says "me", so the token decides whose data is read. That is why this
// overload needs the private token.
inline RestCall<GameData> GetGameData(const QString& game) {
    return {{".User.GameData", "GET", TokenKind::Private, Route("/main/v1/user/me/data/%1", Given(game, NoGame))},
            ReadGameData(game)};
}
// The reply is read like that of GetGameData. If it has no object under the game's name, reading
// it throws a JsonError, even though the service has already answered the request.
inline RestCall<GameData> SetGameData(const QString& game,
                                      const std::vector<std::pair<QString, QString>>& keyAndValue) {
    return {{".User.GameData", "POST", TokenKind::Private, Route("/main/v1/user/me/data/%1", Given(game, NoGame)),
             CheckedGameData(keyAndValue)},
            ReadGameData(game)};
}
// The keys travel in the body of the DELETE request as a JSON array, such as ["a", "b"]. Of the
// reply, ReadNothing checks only that it is empty or JSON.
inline RestCall<Nothing> RemoveGameData(const QString& game, const QStringList& keys) {
    return {{".User.GameData", "DELETE", TokenKind::Private, Route("/main/v1/user/me/data/%1", Given(game, NoGame)),
             QJsonDocument(QJsonArray::fromStringList(Given(keys, "'keys' argument cannot be null or empty")))},
            ReadNothing};
}

}  // namespace ulvar::rest
