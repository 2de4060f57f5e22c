/*
 * Fills a platform with invented accounts around one given account: their results, achievements,
 * friendships, chats and replays. MakeUpPeople is the entry; it first gives the account itself a
 * past and then adds people by number through AddPerson. The number decides who somebody is in the
 * table and whether they become a friend, ask to be one or remain a stranger. Everything but the
 * replays follows from fixed tables and formulas, with times counted back from the platform's
 * clock.
 */
#include "tests/platform/MadeUpPeople.h"

#include "server/ServerAchievementsManager.h"
#include "tests/platform/GameStarts.h"
#include "tests/support/platform/OnlineClient.h"

namespace ulvar {

namespace {

// In minutes, like the times in the table below.
constexpr int Day = 24 * 60;

// A MinutesSinceOnline of 0 makes a person permanently online, and a DaysSinceWritten of 0 leaves
// a friend other than the first without a chat.
struct MadeUpPerson {
    const char* Name;
    int Rating;
    const char* Picture;
    int MinutesSinceOnline;
    /// Since the last line of their thread.
    int DaysSinceWritten = 0;
};

/// Friends come first.
constexpr MadeUpPerson madeUpPeople[]{
    {"Okon", 1281, "faction-zerura", 3 * 60, 0},
    {"Tomas", 1291, "faction-vavirud", 2 * Day, 1},
    {"Lena", 940, "faction-zerid", 12, 5},
    {"Ines", 905, "faction-dizav", 0, 12},
    {"Bo", 430, "faction-vevuvu", 0, 27},
    {"Sef", 120, "std", 9 * Day},
    {"Ravi", 385, "faction-vazerod", 70},
    {"Halvard", 1822, "36", 1},
    {"Suri", 1790, "faction-rurud", 90},
    {"kestrel", 1764, "30", 150},
    {"Anouk", 1731, "faction-revorov", 7},
    {"Bram V.", 1718, "faction-zivav", Day},
    {"Yusra", 1702, "35", 4 * Day},
    {"Old Comet", 1689, "nebula", 30},
    {"Petra", 1671, "faction-derarid", 6},
    {"nine_moons", 1660, "28", 5 * 60},
    {"Idris", 1655, "faction-rarudir", 3},
    {"Marek", 1297, "std", 20 * Day},
    {"Wren", 1294, "31", 40},
    {"Kaya", 1288, "faction-ziz-ovid", 400 * Day},
    {"Pell", 1286, "faction-rezide-revedu", 2 * 60},
    {"Sunniva", 1277, "33", 8},
    {"dust", 1275, "std", 3 * Day},
    {"Ilse", 1270, "faction-vevizo", 15},
    {"Tomke", 210, "std", 55},
    {"tommaso_g", 880, "faction-vevizo", 6 * Day},
    {"Atom", 0, "faction-revorov", 2},
};
constexpr int numMadeUpPeople = std::size(madeUpPeople);
constexpr int ratingOfAccount = 1284;
constexpr int numReplays = 3;

constexpr const char* madeUpLines[]{"That last round was close. One more federation and you had me.",
                                    "I kept two power tokens for it and then forgot them.",
                                    "Again tonight? Ten sectors, just the two of us.", "Yes! I set it up at eight.",
                                    "Then I take the ice this time."};

/// Results against one, two and three computers of each level.
const std::vector<LocalAiStatistics> localResults{
    {.AiLevel = 0, .AiCount = 1, .Games = 9, .Won = 9, .Highscore = 148},
    {.AiLevel = 0, .AiCount = 2, .Games = 4, .Won = 4, .Highscore = 131},
    {.AiLevel = 0, .AiCount = 3, .Games = 2, .Won = 2, .Highscore = 127},
    {.AiLevel = 1, .AiCount = 1, .Games = 217, .Won = 184, .Highscore = 139},
    {.AiLevel = 1, .AiCount = 2, .Games = 8, .Won = 6, .Highscore = 128},
    {.AiLevel = 1, .AiCount = 3, .Games = 5, .Won = 3, .Highscore = 119},
    {.AiLevel = 2, .AiCount = 1, .Games = 23, .Won = 11, .Highscore = 126},
    {.AiLevel = 2, .AiCount = 2, .Games = 7, .Won = 2, .Highscore = 117},
    {.AiLevel = 3, .AiCount = 1, .Games = 6, .Won = 1, .Highscore = 104},
};

/// The better people are, the more they have played and won.
Statistics ResultsOf(int rating) {
    // A rating of 1284 gives 132 matches, 71 won and 61 lost, and 88 friendly ones with 40 won.
    // The products come before the divisions because integer division would otherwise round the
    // shares down to 0. Ratings above 2380 would yield more wins than matches.
    Statistics results;
    results.PlayedMatches = rating / 10 + 4;
    results.WonMatches = results.PlayedMatches * rating / 2380;
    results.LostMatches = results.PlayedMatches - results.WonMatches;
    results.PlayedFriendlyMatches = results.PlayedMatches * 2 / 3;
    results.WonFriendlyMatches = results.WonMatches * 4 / 7;
    results.LostFriendlyMatches = results.PlayedFriendlyMatches - results.WonFriendlyMatches;
    results.CurrentELOScore = rating;
    results.HighestELOScore = rating + 57;
    // Squares modulo 14 stay within the indexes 0 to 13 and spread the wins unevenly: the first
    // ones go to 0, 1, 4, 9, 2, 11, 8 and 7, and then some of these repeat.
    for (int game = 0; game < results.WonMatches; ++game) ++results.WonAsFaction[game * game % 14];
    return results;
}

void GivePast(PlatformServer& platform, HalvexAccountInfo& profile, int rating) {
    PlayerRecords::Record& record = platform.Games.Records().Of(profile.HalvexId);
    record.Statistics = ResultsOf(rating);
    record.Rating = {.Uncertainty = 50, .HiddenRating = rating + 150.0, .PublicRating = rating};
    profile.AvatarRank = PlayerRecords::RankNumberOf(rating);

    // The server's own rules derive the achievements from the results, so both fit together. The
    // results must therefore be set before.
    ServerAchievementsManager earned;
    earned.CheckStatisticsAchievements(record.Statistics, profile.HalvexId);
    for (const auto& achievement : earned.AchievementsToUnlock) record.Achievements.insert(achievement.AchievementName);

    // Two levels of a scenario bring its portrait, four its own achievement.
    record.LocalResults = localResults;
    // One scenario for each full 200 points: 1284 gives scenarios 1 to 6. Odd ones are won on four
    // levels and even ones on two, so 1, 3 and 5 also bring their own achievement.
    for (int scenario = 1; scenario <= rating / 200; ++scenario) {
        const int levels = scenario % 2 == 0 ? 2 : 4;
        const std::string name = NameOf(static_cast<ChallengeType>(scenario));
        record.Achievements.insert("Avatar" + name);
        if (levels == 4) record.Achievements.insert(name);
        profile.UnlockedElements->push_back("avatars/ulvar_" + std::to_string(27 + scenario));
        // These results are added to the general ones assigned above; assigning those later would
        // wipe them out.
        for (int level = 1; level <= levels; ++level)
            record.LocalResults.push_back(
                {.AiLevel = level, .AiCount = 1, .Scenario = scenario, .Games = 2, .Won = 1, .Highscore = 90 + level});
    }
}

DateTime MinutesBefore(DateTime time, int minutes) { return time + TimeSpan::FromMinutes(-minutes); }

void SetLastOnline(HalvexAccountInfo& profile, const std::string& game, DateTime time) {
    profile.GamesInfo.LastOnlineSpecificGameUTC.Set(game, time);
    // Each call overwrites the global time, whichever game it is for, so the most recent game has
    // to be set last.
    profile.GamesInfo.LastOnlineGlobalUTC = time;
}

void PlayAnotherGame(PlatformServer& platform, HalvexAccountInfo& profile, int rating) {
    const std::string game = "fer";
    SetLastOnline(profile, game, MinutesBefore(platform.Games.UtcNow(), 30 * Day));
    DummyStatistics& results = platform.Games.Records().Of(profile.HalvexId).OtherGames[game];
    // Only the part that the games' statistics have in common is written; the rest of the record
    // stays as it is.
    static_cast<IGameStatistics&>(results) = ResultsOf(rating);
}

Guid AddPerson(PlatformServer& platform, int number) {
    const MadeUpPerson& person = madeUpPeople[number % numMadeUpPeople];
    // Numbers beyond the table start over with a suffix and a slightly lower rating. With 27
    // entries, number 27 is "Okon 2" with 1281 - 3 = 1278. The suffix keeps names and logins
    // distinct, and the rating never falls below 0.
    const int round = number / numMadeUpPeople;
    const std::string name = person.Name + (round > 0 ? " " + std::to_string(round + 1) : "");
    const QString email = QString::fromStdString(name).toLower().replace(' ', '.') + "@example.org";
    Account* account = platform.People.Register(email, QString::fromStdString(name), name);
    if (!account) throw std::runtime_error(name + " is there already");

    account->IsAlwaysOnline = person.MinutesSinceOnline == 0;
    HalvexAccountInfo& profile = account->Profile;
    profile.ProfilePicUrl = std::string("ulvar_") + person.Picture;
    profile.AvatarElements = {"avatars/" + *profile.ProfilePicUrl};
    GivePast(platform, profile, std::max(0, person.Rating - 3 * round));
    // Numbers 0, 3, 6 and so on have another game too. Its time lies 30 days back, so the line for
    // this game has to follow, or the global time would be that old.
    if (number % 3 == 0) PlayAnotherGame(platform, profile, person.Rating / 2);
    SetLastOnline(profile, "ulvar", MinutesBefore(platform.Games.UtcNow(), person.MinutesSinceOnline));
    return profile.HalvexId;
}

/// A game that both have played to its end, at random. It leaves no mark but its replay.
void PlayGame(PlatformServer& platform, const Guid& one, const Guid& other) {
    // A full copy taken before the game and put back after it, so that its result changes neither
    // ratings nor statistics.
    const PlayerRecords records = platform.Games.Records();
    HostedGame& game = GameStarts::StartCasual(platform, one, {GameStarts::SeatFor(platform, other)},
                                               GameStarts::UsualSettings(2), GameStarts::UsualMinutes);
    // Both devices show the same game, one from each player's seat; the order here is what the
    // index below relies on.
    OnlineClient devices[]{{one, game, 1}, {other, game, 2}};
    while (!game.State().MetaGameInfos.GameEnded) {
        for (OnlineClient& device : devices) {
            if (device.IsAwaited()) device.PlayTurn();
            // After each device's turn the waiting messages go to their receivers, so the next
            // device acts on the current state of the game.
            for (const HostedGame::Push& push : game.TakePushes())
                devices[push.Receiver == one ? 0 : 1].Receive(push.Message);
        }
    }
    platform.Games.Records() = records;
}

}  // namespace

void MakeUpPeople(PlatformServer& platform, const Guid& account, int friends, int lines) {
    HalvexAccountInfo& profile = platform.People.Find(account)->Profile;
    GivePast(platform, profile, ratingOfAccount);
    PlayAnotherGame(platform, profile, 640);
    SetLastOnline(profile, "ulvar", platform.Games.UtcNow());
    profile.AvatarElements = {"avatars/ulvar_33", "corners/ulvar_trophy", "badges/ulvar_faction-vevizo"};

    Acquaintances& known = platform.Known;
    const DateTime now = platform.Games.UtcNow();
    // The person opens and the two take turns. Lines lie two minutes apart and the final one is at
    // the given time: three lines are written 4, 2 and 0 minutes before it. Longer chats repeat
    // the texts from the start.
    const auto write = [&](const Guid& person, int count, DateTime last) {
        for (int line = 0; line < count; ++line) {
            const bool isOwn = line % 2 == 1;
            known.Say(isOwn ? account : person, isOwn ? person : account, madeUpLines[line % std::size(madeUpLines)],
                      MinutesBefore(last, 2 * (count - 1 - line)));
        }
    };
    // With 5 friends, numbers 0 to 4 become friends, number 5 is the one after them, and the rest
    // are strangers. The upper bound makes sure that this next person exists even if there are
    // more friends than table entries.
    for (int number = 0; number < std::max(friends + 1, numMadeUpPeople); ++number) {
        const Guid person = AddPerson(platform, number);
        // Friendship needs both sides to accept. For the number equal to friends only the person
        // does, which leaves one request open for the account.
        if (number <= friends) known.Accept(person, account);
        if (number >= friends) continue;
        known.Accept(account, person);
        // Only the first three friends have played with the account, since each replay takes a
        // whole game to make.
        if (number < numReplays) PlayGame(platform, account, person);
        const int days = madeUpPeople[number % numMadeUpPeople].DaysSinceWritten;
        if (number == 0) {
            write(person, lines, now);
            // Marks the long chat as read to its last line.
            known.Between(account, person).Read[account] = lines;
        } else if (days > 0) {
            // One day back gives three lines, so the friend has the last word; older chats have
            // two and end with the account's own line.
            write(person, days == 1 ? 3 : 2, MinutesBefore(now, days * Day));
        }
    }
}

}  // namespace ulvar
