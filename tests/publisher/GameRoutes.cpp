/*
 * Adds the made-up publisher's routes for the showcase, achievements, awards, ranks, game data,
 * scores and recent games. AddGameRoutes runs once from the constructor and gives On a lambda for
 * each route; AnswerRoute later calls the first whose verb and pattern fit. What belongs to an
 * account is kept in PublisherAccount, so a later GET sees what a POST, PUT or DELETE has changed,
 * while achievements, ranks and recent games are computed anew. Handlers for "me" use ask.Me
 * without a check, because AnswerRoute refuses them when nobody has signed in.
 */
#include "publisher/rest/GameData.h"
#include "publisher/rest/RecentGames.h"
#include "tests/publisher/PublisherServer.h"

/// Games, and what people have achieved in them.
namespace ulvar {

namespace {

// The number decides everything, so the list and the single route describe the same achievement: 4
// gives the tag cup4, category 0 and the type with the value 1.
rest::Achievement MadeUpAchievement(int id) {
    rest::Achievement achievement{.id = id, .tag = "cup" + std::to_string(id), .game = "ulvar", .category = id % 2};
    achievement.status = rest::AchievementStatus::Active;
    achievement.type = static_cast<rest::AchievementType>(id % 3);
    achievement.texts.push_back({"en", "Cup " + std::to_string(id), "For a game well played"});
    return achievement;
}

// An empty game or status lets everything through. Tables 0, 2 and 4 are of ulvar, and tables 0 to
// 2 have ended, so asking for ulvar and the name of the ended status leaves tables 0 and 2.
std::vector<rest::RecentGame> MadeUpRecentGames(const QString& game, const QString& status) {
    std::vector<rest::RecentGame> games;
    for (int i = 0; i < 5; i++) {
        rest::RecentGame played{
            .table_id = std::to_string(i), .game = i % 2 == 0 ? "ulvar" : "kettles", .score = 90 + i};
        played.status = i < 3 ? rest::GameStatus::ended : rest::GameStatus::disconnected;
        played.other_players = {{1001, "mira_k", {}, 80 + i}};
        const bool isWanted = (game.isEmpty() || game.toStdString() == played.game) &&
                              (status.isEmpty() || status.toStdString() == NameOf(*played.status));
        if (isWanted) games.push_back(played);
    }
    return games;
}

}  // namespace

void PublisherServer::AddGameRoutes() {
    On("GET", "/main/v3/showcase/banner/*/*",
       [this](const Ask&) { return Reply(rest::BannerData{games_.front().Product}); });
    On("GET", "/main/v3/showcase/games/*/*", [this](const Ask& ask) {
        const auto tag = FromName<rest::GameProductTag>(ask.Field("tag").toStdString());
        rest::ProductsData data;
        for (const auto& [product, tags] : games_)
            if (!tag || Contains(tags, *tag)) data.products.push_back(product);
        return Reply(std::move(data));
    });
    // Takes the fifth and sixth row of MadeUpGames by position, so these have to stay Chimney Row
    // and Borrowed Ladders. Both are copies: the list of games keeps the missing shop and the
    // picture that is none, which are replaced here.
    On("GET", "/main/v3/showcase/interstitial/*/*", [this](const Ask&) {
        rest::ShowcaseProduct chimneys = games_.at(4).Product;
        rest::ShowcaseProduct ladders = games_.at(5).Product;
        ladders.tile->image_url = (Url() + "/pictures/ladders-1x1.png").toStdString();
        chimneys.shop_digital_url = ladders.shop_digital_url;
        return Reply(rest::ProductsData{{chimneys, ladders}});
    });

    On("GET", "/main/v1/game/*/achievement/*", [](const Ask& ask) {
        // Takes both cup7 and 7. Text that is no number becomes 0 and is refused.
        const int id = QString(ask.Parts[1]).remove("cup").toInt();
        if (id < 1) return Refuse(404, "unknown_achievement", "Nobody can achieve this");
        return Reply(rest::AchievementData{MadeUpAchievement(id)});
    });
    On("GET", "/main/v1/game/*/achievements", [this](const Ask& ask) {
        std::vector<rest::Achievement> all;
        for (int id = 1; id <= 50; id++) {
            const rest::Achievement achievement = MadeUpAchievement(id);
            const bool isWanted =
                (ask.Field("category").isEmpty() || ask.Field("category").toInt() == achievement.category) &&
                (ask.Field("type").isEmpty() ||
                 ask.Field("type") == QString::fromStdString(NameOf(*achievement.type)).toLower());
            if (isWanted) all.push_back(achievement);
        }
        // Filtering comes before paging, so total and the links count the matches alone: category
        // 1 leaves 25 of the 50, and an offset of 20 then yields the last five.
        return PageOf(ask, all, &rest::AchievementsData::achievements);
    });
    On("GET", "/main/v1/user/*/awards", [this](const Ask& ask) {
        const PublisherAccount* account = Find(ask.Parts[0].toInt());
        if (!account) return Refuse(404, "unknown_user", "Nobody has this number");
        return PageOf(ask, account->Awards, &rest::AwardsData::awards);
    });
    On("POST", "/main/v1/user/me/awards", [this](const Ask& ask) { return ChangeAwards(ask); });
    On("DELETE", "/main/v1/user/me/awards", [this](const Ask& ask) { return ChangeAwards(ask); });

    On("GET", "/main/v1/game/*/rank/*", [this](const Ask& ask) {
        std::vector<rest::GameRank> ranks;
        for (int rank = 1; rank <= 30; rank++) ranks.push_back({rank, rank, 10, 100, 1000 - rank, rank});
        return PageOf(ask, ranks, &rest::GameRanksData::ranks);
    });
    On("GET", "/main/v1/user/*/rank/*", [](const Ask& ask) {
        return Reply(rest::UserRankData{{{ask.Parts[0].toInt(), 0, 12, 3, 100, 997, "established"}}});
    });

    // The game's name is itself the key, as in {"data":{"ulvar":{}}}, which is also the answer for
    // a game without data. The handlers below copy this lambda, since they outlive the function.
    const auto dataOf = [](const PublisherAccount& account, const QString& game) {
        const QJsonObject data{{game, account.GameData[game].toObject()}};
        return WebAnswer{.Body = QJsonDocument(QJsonObject{{"data", data}}).toJson()};
    };
    // Has to be added before the route with *, which would match "me" as well, turn it into user 0
    // and answer 404.
    On("GET", "/main/v1/user/me/data/*", [=](const Ask& ask) { return dataOf(*ask.Me, ask.Parts[0]); });
    On("GET", "/main/v1/user/*/data/*", [=, this](const Ask& ask) {
        const PublisherAccount* account = Find(ask.Parts[0].toInt());
        return account ? dataOf(*account, ask.Parts[1]) : Refuse(404, "unknown_user", "Nobody has this number");
    });
    On("POST", "/main/v1/user/me/data/*", [=](const Ask& ask) {
        QJsonObject data = ask.Me->GameData[ask.Parts[0]].toObject();
        const QJsonObject changes = ask.Body.object();
        // Keys that the request doesn't name stay: {"a":1,"b":2} changed by {"b":3} becomes
        // {"a":1,"b":3}. toObject gives a copy, so the result has to be stored again.
        for (const QString& key : changes.keys()) data[key] = changes[key];
        ask.Me->GameData[ask.Parts[0]] = data;
        return dataOf(*ask.Me, ask.Parts[0]);
    });
    On("DELETE", "/main/v1/user/me/data/*", [](const Ask& ask) {
        QJsonObject data = ask.Me->GameData[ask.Parts[0]].toObject();
        for (const QJsonValue& key : ask.Body.array()) data.remove(key.toString());
        ask.Me->GameData[ask.Parts[0]] = data;
        return Done();
    });

    On("GET", "/main/v1/user/*/scores/*/*/*", [this](const Ask& ask) {
        const PublisherAccount* account = Find(ask.Parts[0].toInt());
        // Leaving out the user gives the key under which Publish stores, such as ulvar/points/day.
        const auto key = ask.Parts.mid(1).join('/');
        if (!account || !account->Scores.contains(key)) return Refuse(404, "no_score", "There is no such score");
        return Reply(rest::ScoreData{account->Scores.at(key)});
    });
    On("PUT", "/main/v1/user/me/scores/*/*/*", [this](const Ask& ask) { return Publish(ask); });
    On("PUT", "/main/v1/user/me/scores/*/*", [this](const Ask& ask) { return Publish(ask); });
    On("GET", "/main/v1/game/*/leaderboards/*/*", [this](const Ask& ask) {
        rest::LinkedLeaderboard board;
        board.id = ask.Parts[1].toStdString();
        board.game = ask.Parts[0].toStdString();
        static_cast<std::optional<rest::Period>&>(board.period) = FromName<rest::Period>(ask.Parts[2].toStdString());
        std::vector<rest::LeaderboardPlayer> players;
        for (const auto& account : accounts_) {
            const auto score = account->Scores.find(ask.Parts.join('/'));
            if (score == account->Scores.end()) continue;
            players.push_back(
                {0, account->Details.user_id, score->second.score, score->second.context, account->Details.login_name});
        }
        std::ranges::sort(players, std::greater(), &rest::LeaderboardPlayer::score);
        // Ranks are given to the whole sorted list before it is cut, so a page from offset 20
        // begins with rank 21 and not with 1. Equal scores still get different ranks.
        for (std::size_t i = 0; i < players.size(); i++) players[i].rank = static_cast<int>(i) + 1;
        Cut(ask, static_cast<int>(players.size()), board.total, board._links,
            [&](int index) { board.players.push_back(players[static_cast<std::size_t>(index)]); });
        return Reply(rest::LeaderboardData{board});
    });

    // A * needs at least one character, so the form without a game is a route of its own. There
    // value(0) gives an empty text, where [0] would be out of range.
    for (const char* route : {"/main/v1/user/me/lastgames", "/main/v1/user/me/lastgames/*"}) {
        On("GET", route, [](const Ask& ask) {
            return Reply(rest::RecentGamesData{MadeUpRecentGames(ask.Parts.value(0), ask.Field("status"))});
        });
    }
    for (const char* route : {"/main/v1/user/me/lastopponents", "/main/v1/user/me/lastopponents/*"}) {
        On("GET", route, [](const Ask& ask) {
            rest::RecentOpponent opponent{.id = 1001, .login_name = "mira_k"};
            for (const auto& game : MadeUpRecentGames(ask.Parts.value(0), ask.Field("status")))
                opponent.games.push_back({game.table_id, game.game, game.date, game.status, 80, game.score});
            return Reply(rest::RecentOpponentsData{{opponent}});
        });
    }
}

// Takes achievements as numbers or as tags such as cup7. Taking away removes an award for all
// tables at once. An entry that isn't owned doesn't stop the others: they are gone even when the
// answer is 400 and lists the missing ones.
WebAnswer PublisherServer::ChangeAwards(const Ask& ask) {
    const bool adds = ask.Call.Verb == "POST";
    QJsonArray notOwned;
    for (const QJsonValue& entry : ask.Body["achievements"].toArray()) {
        const QJsonValue achievement = entry["achievement"];
        const int id = achievement.isString() ? achievement.toString().remove("cup").toInt() : achievement.toInt();
        const auto isIt = [&](const rest::Award& award) { return award.id == id; };
        if (adds) {
            rest::Award award{.id = id, .tag = "cup" + std::to_string(id)};
            award.table_id = entry["table_id"].toInt(-1);
            award.info_id = entry["info_id"].toInt(-1);
            // Once for each table.
            if (!Contains(ask.Me->Awards, award)) ask.Me->Awards.push_back(award);
        } else if (std::erase_if(ask.Me->Awards, isIt) == 0) {
            notOwned += achievement.toVariant().toString();
        }
    }
    if (notOwned.isEmpty()) return Done();
    return Refuse(400, "not_owned", "Only awards that somebody has can be taken away",
                  {{"not_owned_awards", notOwned}});
}

WebAnswer PublisherServer::Publish(const Ask& ask) {
    rest::LeaderboardScore score{.isNew = true, .rank = 1, .score = ask.Body["score"].toInt()};
    if (ask.Body["context"].isString()) score.context = ask.Body["context"].toString().toStdString();
    // Comes before anything is stored, so a refused score leaves the old one in place.
    if (const auto errors = rest::Validate(score); !errors.empty())
        return Refuse(400, "invalid_score", errors.front().ToString());
    // Returns a copy of what it has stored, so dropping isNew below changes the answer alone.
    const auto keep = [&](const QString& period) {
        return ask.Me->Scores[ask.Parts[0] + '/' + ask.Parts[1] + '/' + period] = score;
    };
    // With a period in the address one score is stored; without it, the same score goes under day,
    // week and ever.
    if (ask.Parts.size() > 2) {
        rest::LeaderboardScore kept = keep(ask.Parts[2]);
        kept.isNew.reset();
        return Reply(rest::ScoreData{kept});
    }
    return Reply(rest::ScoresData{{{keep("day"), keep("week"), keep("ever")}}});
}

}  // namespace ulvar
