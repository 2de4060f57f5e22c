/*
 * Pairs sample requests of the REST client with the text they should have on the wire: the verb,
 * public or private, the path with its query, and the JSON body if there is one. Nothing is sent
 * while the list is built; each entry holds a function that sends its request when called. In
 * these samples private goes with the paths under user/me and public with all others.
 */
#include "tests/publisher/EveryCall.h"

#include "publisher/rest/Accounts.h"
#include "publisher/rest/Achievements.h"
#include "publisher/rest/Contacts.h"
#include "publisher/rest/GameData.h"
#include "publisher/rest/Leaderboards.h"
#include "publisher/rest/Partners.h"
#include "publisher/rest/RecentGames.h"
#include "publisher/rest/RestClient.h"
#include "publisher/rest/Search.h"
#include "publisher/rest/Showcase.h"
#include "rules/base/HalvexConstants.h"

namespace ulvar {

// Both are user numbers, which go into the requests and into the expected texts alike.
std::vector<SampleCall> EveryCall(int me, int other) {
    using namespace rest;
    std::vector<SampleCall> calls;
    const auto add = [&](const auto& call, const char* expected) {
        // Upper-case ME and OTHER are places for the numbers: with 5 for me, user/ME/rank becomes
        // user/5/rank. The search heeds case, so /me/ in a path stays, but no expected text may
        // contain these capitals for another purpose.
        const QString numbers = QString(expected).replace("ME", QString::number(me));
        calls.push_back({QString(numbers).replace("OTHER", QString::number(other)),
                         [=]() -> Promise<> { return RestClient::Instance().Send(call); }});
    };

    add(RequestBanner(Channel::steam, "en"), "GET public /main/v3/showcase/banner/steam/en");
    add(RequestGames(Channel::steam, "by"), "GET public /main/v3/showcase/games/steam/by");
    // The tag becomes a query only when one is given; the request above has none.
    add(RequestGames(Channel::appstore, "en", GameProductTag::family),
        "GET public /main/v3/showcase/games/appstore/en?tag=family");
    add(RequestInterstitial(Channel::googleplay, "en"), "GET public /main/v3/showcase/interstitial/googleplay/en");

    // An achievement is named by its number or by its tag, in the same place of the path.
    add(GetAchievementById("ulvar", 7), "GET public /main/v1/game/ulvar/achievement/7");
    add(GetAchievementByTag("ulvar", "cup7"), "GET public /main/v1/game/ulvar/achievement/cup7");
    // These lists send their offset even when it is 0, while the contacts below leave it out.
    add(GetAchievementList("ulvar", 0, 5), "GET public /main/v1/game/ulvar/achievements?offset=0&limit=5");
    add(GetAchievementList(1, "ulvar", 0, 5),
        "GET public /main/v1/game/ulvar/achievements?category=1&offset=0&limit=5");
    add(GetAchievementList("ulvar", AchievementType::Officer, 0, 5),
        "GET public /main/v1/game/ulvar/achievements?type=officer&offset=0&limit=5");
    // The type comes before the category in the query, though the arguments have them the other
    // way round.
    add(GetAchievementList(1, "ulvar", AchievementType::Event, 0, 5),
        "GET public /main/v1/game/ulvar/achievements?type=event&category=1&offset=0&limit=5");
    // The number wins over the tag: the first award has both and sends 3, the second has only a
    // tag and sends that. A table goes along only where it is set.
    add(AddAwards({{.id = 3, .tag = "cup3", .table_id = 5}, {.tag = "cup4"}}),
        R"(POST private /main/v1/user/me/awards {"achievements":[{"achievement":3,"table_id":5},{"achievement":"cup4"}]})");
    // A category of 0 is a real value and is sent, while the -1 for the offset leaves it out.
    add(GetAwards(me, "ulvar", {}, 0, -1, 10), "GET public /main/v1/user/ME/awards?game=ulvar&category=0&limit=10");
    add(RemoveAwards({{.id = 3}}), R"(DELETE private /main/v1/user/me/awards {"achievements":[{"achievement":3}]})");

    // The number goes out twice, in the path and in the body.
    add(AddBuddy(other), R"(POST private /main/v1/user/me/buddies/OTHER {"buddyId":OTHER})");
    // An offset of 0 is left out, and so is the limit of 0 two samples further on, which leaves no
    // query at all.
    add(GetBuddies(0, 20), "GET private /main/v1/user/me/buddies?limit=20");
    add(RemoveBuddy(other), R"(DELETE private /main/v1/user/me/buddies/OTHER {"buddyId":OTHER})");
    add(AddIgnored(other), R"(POST private /main/v1/user/me/ignore/OTHER {"ignoredId":OTHER})");
    add(GetIgnored(0, 0), "GET private /main/v1/user/me/ignore");
    add(RemoveIgnored(other), R"(DELETE private /main/v1/user/me/ignore/OTHER {"ignoredId":OTHER})");
    // Address and newsletter share one route, and the body names only what is to change. A
    // newsletter of false is a change too and must not be dropped.
    add(UpdateEmail("mira@studio.company"), R"(PUT private /main/v1/user/me/email {"email":"mira@studio.company"})");
    add(UpdateNewsletter(false), R"(PUT private /main/v1/user/me/email {"newsletter":false})");
    add(UpdateEmailAndNewsletter("mira@example.org", true),
        R"(PUT private /main/v1/user/me/email {"email":"mira@example.org","newsletter":true})");

    // Here both zeros are sent.
    add(FetchGameRank("ulvar", RankingType::provisional, 0, 0),
        "GET public /main/v1/game/ulvar/rank/provisional?offset=0&limit=0");
    add(FetchRank(me, "ulvar"), "GET public /main/v1/user/ME/rank/ulvar");
    add(SetGameData("ulvar", {{"colour", "mint"}}), R"(POST private /main/v1/user/me/data/ulvar {"colour":"mint"})");
    // Without a user this reads one's own data by the private path. With a number it takes the
    // public path, even if the number is one's own.
    add(GetGameData("ulvar"), "GET private /main/v1/user/me/data/ulvar");
    add(GetGameData("ulvar", me), "GET public /main/v1/user/ME/data/ulvar");
    add(RemoveGameData("ulvar", {"colour"}), R"(DELETE private /main/v1/user/me/data/ulvar ["colour"])");

    add(GetUserDetails(other, Onlinegames), "GET public /main/v1/user/OTHER?extras=onlinegames");
    // Asking without a number means oneself. The extras have a fixed order, which the expected
    // text depends on.
    add(GetUserDetails(AllExtras), "GET private /main/v1/user/me?extras=partners,boardgames,onlinegames,features");
    // Only the members set here may appear in the body. They are set in another order than they
    // are expected in, as the keys of the JSON are sorted by name.
    User changes;
    changes.name = "Mira K.";
    changes.gender = UserGender::FEMALE;
    changes.language = UserLanguages::fr;
    changes.coppa = false;
    changes.birthday = *ReadMoment("2001-02-03");
    add(UpdateUserDetails(changes),
        R"(PUT private /main/v1/user/me {"birthday":"2001-02-03","coppa":false,"gender":"FEMALE","language":"fr","name":"Mira K."})");
    // The empty login name is left out instead of being sent as an empty string, so
    // PublisherServer::SignUp makes one from the address, here new_player.
    add(UserSignUp("", "s3cret", "new@example.org", true),
        R"(POST public /main/v2/user {"email":"new@example.org","newsletter":true,"password":"s3cret"})");
    // Even without anything to say, a DELETE for a password carries an empty object as its body.
    add(ResetPassword(other), "DELETE public /main/v1/user/OTHER/password {}");
    add(ResetPassword(), "DELETE private /main/v1/user/me/password {}");

    // The plus has to be sent as %2B, because a bare one in a query means a space. The avatar is
    // asked for in each search, even with no extras.
    add(SearchByEmail("mira+1@example.org", None),
        "GET public /main/v1/users?email=mira%2B1%40example.org&extras=avatar");
    add(SearchById({me, other}, Features, 1, 1),
        "GET public /main/v1/users?ids=ME,OTHER&extras=avatar,features&offset=1&limit=1");
    // The space in a login becomes a plus, while the comma between logins stays as it is. Both
    // values of -1 are left out, and Partners adds nothing to the extras of a search.
    add(SearchByLogin({"mira_k", "old joe"}, Partners, -1, -1),
        "GET public /main/v1/users?login=mira_k,old+joe&extras=avatar");
    add(SearchByLogin("mira_k", Boardgames | Onlinegames, 0, 10),
        "GET public /main/v1/users?login=mira_k&extras=avatar,boardgames,onlinegames&limit=10");
    // The client adds the % that asks for a beginning and encodes it as %25.
    // PublisherServer::Search looks for it at the end of a login.
    add(SearchLoginsStartingWith("ab", None, 0, 0), "GET public /main/v1/users?login=ab%25&extras=avatar");
    // An & inside the value has to be encoded, or it would end the parameter after the q.
    add(SearchByPartner(HalvexConstants::VorleskPartnerBrakkel, "q&a", None),
        "GET public /main/v1/users?partner=22&partner_user=q%26a&extras=avatar");

    // The rank is not sent, as only score and context belong to the body, but a score of 0 is.
    // Without a period the path ends with the name of the board.
    add(PublishScore("ulvar", "best", {.rank = 9, .score = 0}),
        R"(PUT private /main/v1/user/me/scores/ulvar/best {"score":0})");
    add(PublishScore("ulvar", "best", Period::week, {.score = 120, .context = "Terra"}),
        R"(PUT private /main/v1/user/me/scores/ulvar/best/week {"context":"Terra","score":120})");
    add(GetRankAndScore(me, "ulvar", "best", Period::ever), "GET public /main/v1/user/ME/scores/ulvar/best/ever");
    // Unlike in the searches, -1 is not left out here but sent as the limit.
    add(RequestLeaderboard("ulvar", "best", Period::day, 0, -1),
        "GET public /main/v1/game/ulvar/leaderboards/best/day?offset=0&limit=-1");

    // The game extends the path and the status goes into the query, so the four combinations
    // differ in form. The opponents below follow the same pattern.
    add(RecentGames(), "GET private /main/v1/user/me/lastgames");
    add(RecentGames("ulvar"), "GET private /main/v1/user/me/lastgames/ulvar");
    add(RecentGames(GameStatus::disconnected), "GET private /main/v1/user/me/lastgames?status=disconnected");
    add(RecentGames("ulvar", GameStatus::ended), "GET private /main/v1/user/me/lastgames/ulvar?status=ended");
    add(RecentOpponents(), "GET private /main/v1/user/me/lastopponents");
    add(RecentOpponents("ulvar"), "GET private /main/v1/user/me/lastopponents/ulvar");
    add(RecentOpponents(GameStatus::reserved), "GET private /main/v1/user/me/lastopponents?status=reserved");
    add(RecentOpponents("ulvar", GameStatus::ended), "GET private /main/v1/user/me/lastopponents/ulvar?status=ended");

    // Linking sends both lists, even an empty one. The features below leave the empty list out, so
    // the two bodies must not be built alike.
    add(LinkUnlinkMultiple({{HalvexConstants::VorleskPartnerSteam, "mira"}}, {}),
        R"(PATCH private /main/v1/user/me/link {"add":[{"partner":12,"partner_user":"mira"}],"remove":[]})");
    add(ChangeOnlineFeatures(other, {"beta"}, {}), R"(PATCH public /main/v1/user/OTHER/features {"add":["beta"]})");
    add(ChangeOnlineFeatures({}, {"beta"}), R"(PATCH private /main/v1/user/me/features {"remove":["beta"]})");
    return calls;
}

}  // namespace ulvar
