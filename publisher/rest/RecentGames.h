/*
 * Builds private GET requests for recent games and recent opponents, for all of them or narrowed
 * to one game, one status or both. The overloads of RecentGames and RecentOpponents put together
 * the end of a route with OfGame and With. ListGames and ListOpponents append it to their fixed
 * start and choose the member of the reply that is handed out.
 */
#pragma once

#include "publisher/rest/RestCall.h"

/// Requests for the games that the signed-in user has played lately, and for the opponents.
namespace ulvar::rest {

// Replies are matched against these names without a change of case, so renaming a value changes
// which word is understood.
ULVAR_ENUM(GameStatus, reserved, ended, disconnected, proposed, scheduled)

struct OtherPlayer {
    int id = 0;
    Text login_name;
    Text avatar;
    int score = 0;
    bool operator==(const OtherPlayer&) const = default;
    ULVAR_RECORD(OtherPlayer, id, login_name, avatar, score)
};

struct RecentGame {
    Text table_id;
    // Kept as the text that the service sent. It isn't parsed, so an unusual date can't make the
    // reply unreadable.
    Text date;
    Text game;
    Text options;
    // An empty word here makes the whole reply unreadable, as does an unknown one.
    Named<GameStatus, Blank::IsUnreadable> status;
    Text variant;
    int score = 0;
    // A missing list and an empty one are different values and compare as unequal. Within a list,
    // the order of the players doesn't matter.
    std::optional<Unordered<OtherPlayer>> other_players;
    bool operator==(const RecentGame&) const = default;
    ULVAR_RECORD(RecentGame, table_id, date, game, options, status, variant, score, other_players)
};

/// A game against a certain opponent, with the scores of both players.
struct GameAgainst {
    Text table_id;
    Text game;
    Text date;
    Named<GameStatus, Blank::IsUnreadable> status;
    int other_score = 0;
    int score = 0;
    bool operator==(const GameAgainst&) const = default;
    ULVAR_RECORD(GameAgainst, table_id, game, date, status, other_score, score)
};

struct RecentOpponent {
    int id = 0;
    Text login_name;
    Text avatar;
    Text last_game_date;
    Unordered<GameAgainst> games;
    bool operator==(const RecentOpponent&) const = default;
    ULVAR_RECORD(RecentOpponent, id, login_name, avatar, last_game_date, games)
};

struct RecentGamesData {
    std::vector<RecentGame> games;
    ULVAR_RECORD(RecentGamesData, games)
};
struct RecentOpponentsData {
    std::vector<RecentOpponent> opponents;
    ULVAR_RECORD(RecentOpponentsData, opponents)
};

using GamesCall = RestCall<std::vector<RecentGame>>;
using OpponentsCall = RestCall<std::vector<RecentOpponent>>;

// `route` is appended as it is, so it must be empty or start with a slash or a question mark.
inline GamesCall ListGames(const QString& route) {
    return {{".User.RecentGames", "GET", TokenKind::Private, "/main/v1/user/me/lastgames" + route},
            ReadMember<&RecentGamesData::games>};
}
inline OpponentsCall ListOpponents(const QString& route) {
    return {{".User.RecentOpponents", "GET", TokenKind::Private, "/main/v1/user/me/lastopponents" + route},
            ReadMember<&RecentOpponentsData::opponents>};
}
// Returns a piece of a path with its leading slash: "chess" gives "/chess". An empty game is
// refused, as it would otherwise ask for the games of all kinds.
inline QString OfGame(const QString& game) {
    return Route("/%1", Given(game, "'game' parameter cannot be null or empty"));
}
// The result starts with a question mark, so it has to be the last part of a route.
inline QString With(GameStatus status) { return Query({Field("status", status)}); }

// The empty route sets no condition.
inline GamesCall RecentGames() { return ListGames({}); }
inline GamesCall RecentGames(const QString& game) { return ListGames(OfGame(game)); }
inline GamesCall RecentGames(GameStatus status) { return ListGames(With(status)); }
// The game belongs to the path and must come before the status, because everything after the
// question mark is query.
inline GamesCall RecentGames(const QString& game, GameStatus status) { return ListGames(OfGame(game) + With(status)); }
inline OpponentsCall RecentOpponents() { return ListOpponents({}); }
inline OpponentsCall RecentOpponents(const QString& game) { return ListOpponents(OfGame(game)); }
inline OpponentsCall RecentOpponents(GameStatus status) { return ListOpponents(With(status)); }
inline OpponentsCall RecentOpponents(const QString& game, GameStatus status) {
    return ListOpponents(OfGame(game) + With(status));
}

}  // namespace ulvar::rest
