/*
 * Runs the profile page with its four tabs, and the small profile card, against a platform in
 * memory, and checks texts, places on the screen and requests. MirasPlatform answers from fields
 * that a test may change before the next load, and single answers can be replaced, refused or held
 * back. Dialogs keeps the last text that was shown and answers questions at once or when the test
 * decides. Much of this is about timing: answers that come after another person was opened,
 * questions that stand while the profile is loaded again, and lines that break in between. Tests
 * without a picture call people.Profile directly and skip the screen.
 */
#include "client/core/Preferences.h"
#include "client/core/Texts.h"
#include "client/foundation/media/CloudAssetRepository.h"
#include "client/identity/people/ProfileRepo.h"
#include "client/menu/profile/PeopleScreen.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/menu/Options.h"
#include "client/ports/online/PushedMessages.h"
#include "client/ports/tutorial/Tutorial.h"
#include "rules/protocol/SocialMessages.h"
#include "tests/client/support/PlatformStandIn.h"
#include "tests/client/support/ScreenTest.h"

#include <QDir>
#include <QTemporaryDir>
#include <QTest>

namespace ulvar {
namespace {

// Small numbers make ids that are easy to tell apart: Mira is 1, her friends are 2 to 8, the
// strangers in the search are 20 and 21. Replays begin at 102 and the rows of the ranking at 201,
// so they don't collide with the people.
Guid PersonId(int number) { return {0, static_cast<std::uint64_t>(number)}; }
const Guid MirasId = PersonId(1);
const Guid TomkesId = PersonId(21);

struct ListedPerson {
    const char* Name;
    const char* Portrait;
    int Rank;
    int MinutesSinceOnline;
};
/// They have the ids from 2 on. The first one wants to be a friend.
constexpr ListedPerson friendsOfMira[]{
    {"Ravi", "faction-vazerod", 3, 70}, {"Okon", "faction-zerura", 14, 180},
    {"Sef", "std", 2, 9 * 24 * 60},     {"Tomas", "faction-vavirud", 13, 2 * 24 * 60},
    {"Bo", "faction-vevuvu", 3, 0},     {"Ines", "faction-dizav", 8, 0},
    {"lena", "faction-zerid", 9, 12}};

// Questions, blocks and notifications write to the same Last, so it holds whichever came latest. A
// test that wants to see a question before its consequence has to hold the answer back.
struct Dialogs : ports::YesNoActionPanelManager, ports::LoadingBlockerManager, ports::NotificationsManager {
    Promise<bool> Show(const Question& question) override {
        Last = question.Text;
        // With Answer set, the question stays open until the test resolves it. Without it, the
        // answer is SaysYes, at once, and what follows from it has happened before Show() returns
        // to a caller that waits for nothing else.
        return Answer ? Promise<bool>(*Answer) : Resolved(SaysYes);
    }
    void ShowBlock(const Block& block) override {
        Last = block.Text;
        // The action of the block is kept so that a test can leave a wait that would otherwise go
        // on.
        Leave = block.Action;
        // Counts blocks but neither questions nor notifications.
        Messages++;
    }
    void NewNotification(const QString& text, std::function<void()>) override { Last = text; }
    QString Last;
    std::function<void()> Leave;
    int Messages = 0;
    bool SaysYes = true;
    /// People take their time.
    std::optional<Deferred<bool>> Answer;
};

/// The platform on which Mira is signed in, with the people that she knows.
struct MirasPlatform : PlatformStandIn, ports::HalvexIdentityManager {
    MirasPlatform() {
        Accept(SocialCalls::MyChatThreadInfosWithFriends, SocialCalls::RemoveFriend);
        // These handlers read name, friends, found, ranking and replays when they are called. A
        // test can change a field and load again, without a new handler.
        On(SocialCalls::MyProfile, [this](const EmptySignal&) { return Resolved(ProfileOf(MirasId, name)); });
        On(SocialCalls::Profile, [](const GuidSignal& id) { return Resolved(ProfileOf(id.Guid, "Okon")); });
        On(SocialCalls::Friends, [this](const GuidSignal&) {
            FriendInfosSignal all;
            all.Friends = friends;
            return Resolved(all);
        });
        On(SocialCalls::PublishFriendRequest, [](const FriendInfoSignal&) { return Resolved(BoolSignal(true)); });
        On(SocialCalls::SearchForUsersWithDisplayName, [this](const StringSignal&) {
            SearchForUsersWithDisplayNameAnswerSignal reply;
            reply.Users = found;
            return Resolved(reply);
        });
        On(GameCalls::Statistics, [](const StatisticsSignal& whose) {
            StatisticsReplySignal reply;
            reply.GameStatistics = std::make_shared<DummyStatistics>();
            IGameStatistics& results = *reply.GameStatistics;
            // The numbers add up: 71 won and 61 lost make 132, and 40 and 48 friendly ones make
            // 88.
            results.PlayedMatches = 132;
            results.WonMatches = 71;
            results.LostMatches = 61;
            results.PlayedFriendlyMatches = 88;
            results.WonFriendlyMatches = 40;
            results.LostFriendlyMatches = 48;
            results.HighestELOScore = 1341;
            results.CurrentELOScore = 1284;
            // Checked with each request for statistics that reaches this handler: results of other
            // games are asked for in their converted form, those of "ulvar" are not, and "vob"
            // isn't asked for, although the profile lists it.
            EXPECT_EQ(whose.ConvertToBaseStatistics, whose.Game != "ulvar");
            EXPECT_NE(whose.Game, "vob");
            reply.AllAchievements.emplace(40);
            reply.UnlockedAchievements.emplace(12);
            return Resolved(reply);
        });
        On(GameCalls::LocalAiStatistics, [](const GuidAndPrefixSignal&) {
            LocalAiStatisticsReplySignal reply;
            // The first two rows have the same level and count, but the first belongs to a
            // scenario. It must not be added to the second: 14 of 17 is 82 percent, while 15 of 18
            // would be 83.
            reply.LocalAiStatistics = {{.AiLevel = 1, .AiCount = 1, .Scenario = 3, .Games = 1, .Won = 1},
                                       {.AiLevel = 1, .AiCount = 1, .Games = 17, .Won = 14, .Highscore = 139},
                                       {.AiLevel = 2, .AiCount = 3, .Games = 0, .Won = 0},
                                       {.AiLevel = 3, .AiCount = 1, .Games = 6, .Won = 1, .Highscore = 104},
                                       {.AiLevel = 0, .AiCount = 3, .Games = 1223, .Won = 1223, .Highscore = 227}};
            return Resolved(reply);
        });
        On(GameCalls::Ranking, [this](const GuidSignal&) { return Resolved(ranking); });
        On(GameCalls::Achievements, [](const GuidSignal&) {
            AchievementsInfoSignal reply;
            // Seven of these eight are unlocked, but the page counts six, because one of the seven
            // isn't among those that it shows. "Unstoppable" has a count and is still locked.
            auto& earned = *reply.AchievementInfo.emplace().TriggeredAchievements;
            for (const char* name : {"Noob", "Champion", "Derarid", "RingWorld", "AvatarRingWorld", "OfAnotherTime"})
                earned.Set(name, {.Count = 1, .Unlocked = true});
            earned.Set("DavidGoliath", {.Count = 3, .Unlocked = true});
            earned.Set("Unstoppable", {.Count = 2, .Unlocked = false});
            return Resolved(reply);
        });
        On(SocialCalls::Replays, [this](const GuidAndPrefixSignal&) {
            ReplaysSignal reply;
            reply.Replays = replays;
            return Resolved(reply);
        });

        int number = 2;
        for (const ListedPerson& person : friendsOfMira) {
            // The members are initialised from top to bottom, so the id takes the number before it
            // is raised further down. AcceptedSelf is false for number 2 alone: Ravi has asked and
            // Mira hasn't answered.
            FriendInfo info{.HalvexAccountID = PersonId(number),
                            .DisplayName = person.Name,
                            .AvatarElements = {{std::string("avatars/ulvar_") + person.Portrait}},
                            .AvatarRank = person.Rank,
                            .AcceptedSelf = number++ > 2,
                            .AcceptedOther = true};
            // Relative to the present, so that the time since then stays the same whenever the
            // test runs. Okon's 180 minutes are three hours.
            info.GamesInfo.LastOnlineGlobalUTC =
                FrameLoop::UtcNow() + TimeSpan::FromMinutes(-person.MinutesSinceOnline);
            friends.push_back(info);
        }
        // Mira's segment begins at place 56, so index 5 is place 61, the same as MyRank. That row
        // gets her id; the others belong to people with ids from 256 on.
        ranking.RankingInfo = {
            .Top10 = RowsFrom(1, 1822), .MySegment = RowsFrom(56, 1297), .MyRank = 61, .MyRankName = "Rank8"};
        (*ranking.RankingInfo->MySegment)[5].AccountId = MirasId;
        // One friend, two strangers and Mira herself, so that a search has to tell the three kinds
        // apart.
        found = {*ProfileOf(PersonId(3), "Okon").AccountInfo, *ProfileOf(PersonId(20), "Atom").AccountInfo,
                 *ProfileOf(TomkesId, "Tomke").AccountInfo, *ProfileOf(MirasId, "Mira").AccountInfo};
        // Games for two, three and four players with the ids 102 to 104. In the last one, person 4
        // gets the picture of a computer.
        for (int players = 2; players <= 4; players++) {
            GameReplayData& replay = replays.emplace_back();
            replay.GameId = PersonId(100 + players);
            replay.GameStartTime = *DateTime::Parse("2026-09-28T21:40:00Z");
            replay.GameEndTime = *DateTime::Parse("2026-09-30T22:05:00Z");
            for (int seat = 1; seat <= players; seat++) {
                replay.PlayerOrder.push_back(PersonId(seat));
                replay.PlayerDict.Set(PersonId(seat), {.Name = seat == 1 ? "Mira" : friendsOfMira[seat].Name});
            }
            if (players == 4) replay.PlayerDict[PersonId(4)].AvatarElements = {{"avatars/AI_2"}};
        }
    }
    // Static, so that handlers in the tests can answer with the profile of somebody else, too. The
    // list of elements has a corner but no badge, and the single fields name both, which shows
    // what takes precedence.
    static AccountInfoSignal ProfileOf(const Guid& id, const std::string& name) {
        AccountInfoSignal reply;
        reply.AccountInfo = {.HalvexId = id,
                             .DisplayName = name,
                             .AvatarElements = {{"avatars/ulvar_faction-derarid", "corners/ulvar_trophy"}},
                             .ProfilePicUrl = "ulvar_faction-derarid",
                             .BadgePicUrl = "ulvar_star",
                             .CornerPicUrl = "ulvar_check"};
        for (const char* game : {"ulvar", "vob", "fer"})
            reply.AccountInfo->GamesInfo.SetLastOnline(game, FrameLoop::UtcNow);
        reply.AvatarRank = 2;
        return reply;
    }
    // Ten rows from the given place on, each rated three points below the one before: from 1822
    // down to 1795 for the first ten. The seven names repeat, but the ids differ.
    static std::vector<RankingEntry> RowsFrom(int place, int rating) {
        std::vector<RankingEntry> rows;
        for (int i = 0; i < 10; i++)
            rows.push_back({.AccountId = PersonId(place + 200 + i),
                            .DisplayName = friendsOfMira[i % 7].Name,
                            .EloScore = rating - 3 * i,
                            .Rank = place + i});
        return rows;
    }
    Guid HalvexId() const override { return MirasId; }
    Promise<QString> RegisterOrLogin() override { return Resolved(QString()); }
    // Tells the others through the message that a sign-out causes. The profile forgets the person
    // when it arrives.
    void Logout() override { ports::LPManager::Instance().HandleMessage(ports::SignedOut(), false); }

    std::string name = "Mira";
    std::vector<FriendInfo> friends;
    std::vector<HalvexAccountInfo> found;
    std::vector<GameReplayData> replays;
    RankingReplySignal ranking;
};

SetDisplayNameAnswerSignal AnswerOf(bool isDone, bool isAltered, const char* name, const char* error) {
    SetDisplayNameAnswerSignal answer;
    answer.Done = isDone;
    answer.NameChanged = isAltered;
    answer.DisplayName = name;
    answer.ErrorCode = error;
    return answer;
}

class ProfileTest : public ScreenTest {
protected:
    ProfileTest() : ScreenTest({1920, 1080}) { scene.SetReferenceResolution({1920, 1080}); }

    /// Adds the page, with Mira's own profile.
    void Open() {
        const ScenePart page = people.Parts().front();
        Show(page.Module, page.Element, page.Properties);
        people.Profile.Open();
        people.Profile.Page()->Enter();
        loop.RunFor(1);
    }
    void Choose(const QString& name) {
        Click(name);
        loop.RunFor(1);
    }
    void ShowOnPhone(bool phone) {
        scene.Window().resize(phone ? QSize(1280, 720) : QSize(1920, 1080));
        scene.SetReferenceResolution(phone ? QSizeF(1280, 720) : QSizeF(1920, 1080));
        scene.Theme().setProperty("compact", phone);
        loop.RunFor(0.5);
    }
    // Returns the visible text items of the window. Input fields have a contentWidth as well, so
    // the class is checked, too.
    QList<QQuickItem*> VisibleTexts() {
        // Draws the scene for the sake of the layout; the picture itself isn't needed.
        Picture();
        QList<QQuickItem*> texts;
        for (QQuickItem* item : scene.Window().contentItem()->findChildren<QQuickItem*>()) {
            if (item->isVisible() && item->property("contentWidth").isValid() && item->inherits("QQuickText"))
                texts += item;
        }
        return texts;
    }
    void SaveTabs(const QString& name) {
        for (const char* tab : {"Profile", "Friends", "Ranking", "Replays"}) {
            Choose(tab);
            SavePicture(name + '-' + QString(tab).toLower());
        }
    }

    // The members depend on those above them: pictures on the folder, people on the ports. They
    // are destroyed in reverse, so the ports outlive the screen that uses them.
    QTemporaryDir folder;
    CloudAssetRepository pictures{folder.path()};
    ports::LPManager messages;
    Dialogs dialogs;
    MirasPlatform platform;
    ProfileRepo repo;
    PeopleScreen people;
};

TEST_F(ProfileTest, ShowsPeopleOnDesktopAndPhone) {
    Open();
    // What the platform has given them counts where people wear nothing.
    const QStringList worn{"avatars/ulvar_faction-derarid", "corners/ulvar_trophy", "badges/ulvar_star"};
    EXPECT_EQ(people.Profile.Described().Elements, worn);
    Choose("Friends");
    people.Friends.Search()->search("tom");
    SaveTabs("people");
    // Row 2 is the game for four, and its last player is the one with the picture of a computer.
    const auto replay = people.Replays.Replays()->index(2, 0).data(Qt::UserRole).value<ReplayRow>();
    EXPECT_EQ(replay.Players.back().Elements, QStringList("avatars/AI_2")) << "a computer is no person";
    EXPECT_TRUE(replay.Start.contains("2026") && replay.End.contains("2026")) << "players watch old games, too";
    ShowOnPhone(true);
    SaveTabs("people-mobile");
    Choose("Friends");
    const QQuickItem* toggle = Find("TogglePlayerSearch");
    // On the phone, the list has to begin below the lower edge of the button that opens the
    // search, or the two would overlap.
    EXPECT_GE(Find("FriendList")->mapToScene({}).y(), toggle->mapToScene({0, toggle->height()}).y());
    Choose("TogglePlayerSearch");
    SavePicture("people-mobile-search");
}

TEST_F(ProfileTest, FriendsHaveBadgesOfTheirGames) {
    // The folder has to be there first, because QImage::save() creates none. The picture lies
    // where the repository of this fixture looks, so nothing has to be fetched for "fer".
    QDir(folder.path()).mkpath("CloudAssets/products/fer");
    QImage badge(64, 64, QImage::Format_RGB32);
    badge.fill("#f6a81b");
    badge.save(folder.filePath("CloudAssets/products/fer/badge.png"));
    // There is no picture for "new". The person keeps it among the games all the same, while the
    // badge of "fer" is drawn.
    for (const char* game : {"ulvar", "fer", "new"})
        platform.friends[2].GamesInfo.SetLastOnline(game, FrameLoop::UtcNow);
    Open();
    Choose("Friends");
    SavePicture("people-badges");
    EXPECT_TRUE(Find("Badge-fer"));
    EXPECT_EQ(Person::From(platform.friends[2]).Games, QStringList({"ulvar", "fer", "new"}));
}

TEST_F(ProfileTest, ResultsAndAchievementsFollowTheLanguage) {
    Open();
    // Reads the texts afresh with each call. Keeping them from the first call would compare
    // English with itself.
    const auto words = [this] {
        return QStringList{people.Achievements.All()[0].Title, TitleOfAchievement("Champion"),
                           people.Statistics.OtherGames().at(0).Title};
    };
    const QStringList english = words();
    SpokenLanguage::Instance().Change("Korean");
    for (int i = 0; i < english.size(); i++) EXPECT_NE(words()[i], english[i]);
    // The language belongs to the whole process, and other tests compare with English words, so it
    // has to be changed back. The checks above don't end the test when they fail, so this line is
    // reached then, too.
    SpokenLanguage::Instance().Change("English");
    EXPECT_EQ(words(), english);
}

TEST_F(ProfileTest, NamesKeepTheirPlaceWhateverTheyContain) {
    const std::string nasty[]{
        "<b>Bold</b><img src='x'>", std::string(10'000, 'W'), "\u202Eliame on", "One\nTwo\r\nThree", "%1 %2 $&",
        "\u05D0\u05D1\u05D2 abc"};
    int next = 0;
    // Gives the names the nasty texts in turn. The counter goes on from one list to the next: the
    // seventh friend gets the first text again, and the first person found gets the second.
    const auto spoil = [&](auto&... names) { ((names = nasty[next++ % 6]), ...); };
    platform.name = nasty[1];
    for (FriendInfo& person : platform.friends) spoil(person.DisplayName);
    for (HalvexAccountInfo& person : platform.found) spoil(person.DisplayName);
    for (RankingEntry& entry : *platform.ranking.RankingInfo->Top10) spoil(entry.DisplayName);
    for (RankingEntry& entry : *platform.ranking.RankingInfo->MySegment) spoil(entry.DisplayName);
    for (GameReplayData& replay : platform.replays) {
        for (auto& [id, player] : replay.PlayerDict) spoil(player.Name);
    }
    Open();
    people.Friends.Search()->search("tom");
    // They scroll.
    scene.Theme().setProperty("motion", 0);
    const auto expectPlaces = [this] {
        for (QQuickItem* item : VisibleTexts()) {
            // Measured by contentWidth, the width of the words themselves, because words that run
            // over their item don't make the item wider.
            const QRectF place = item->mapRectToScene({0, 0, item->property("contentWidth").toReal(), item->height()});
            // Words have to end within 92 percent of the width, which is at 1766 of 1920 pixels or
            // at 1177 of 1280.
            EXPECT_LE(place.right(), scene.Window().width() * 0.92)
                << item->property("text").toString().left(20).toStdString();
            EXPECT_EQ(item->property("lineCount"), 1);
            // Qt aligns text that begins with Hebrew letters to the right unless the alignment is
            // set. In a list it has to begin on the left like its neighbours.
            if (item->property("text").toString().contains("abc")) {
                EXPECT_EQ(item->property("effectiveHorizontalAlignment"), Qt::AlignLeft);
            }
        }
    };
    const auto check = [&](const QString& picture) {
        SavePicture("people-nasty-" + picture);
        expectPlaces();
    };
    for (const bool phone : {false, true}) {
        ShowOnPhone(phone);
        for (const char* tab : {"Profile", "Friends", "Ranking", "Replays"}) {
            Choose(tab);
            check(phone ? QString(tab) + "-mobile" : tab);
        }
    }
    // The window still has the size of the phone from the last pass, where the search is opened
    // with its own button.
    Choose("Friends");
    Choose("TogglePlayerSearch");
    check("search-mobile");

    const ScenePart card = people.Parts().back();
    Show(card.Module, card.Element, card.Properties);
    // Six names for the ids 3 to 8. These are friends, so the card offers RemoveFriend each time.
    int number = 3;
    for (const std::string& name : nasty) {
        people.Card.Init({{.HalvexAccountID = PersonId(number++), .DisplayName = name}});
        loop.RunFor(1);
        const QQuickItem* label = Find("SmallProfileName")->childItems().front();
        EXPECT_LE(label->property("contentWidth").toReal(), label->width());
        EXPECT_EQ(label->property("lineCount"), 1);
        Choose("RemoveFriend");
        // The question contains the name. With 10,000 letters in it, the end of the sentence would
        // be out of sight, so the name has to be shortened and its line breaks taken out.
        EXPECT_LT(dialogs.Last.size(), 150) << "what happens to the person is read to its end";
        EXPECT_FALSE(dialogs.Last.contains('\n'));
    }
    SavePicture("people-nasty-card");
}

TEST_F(ProfileTest, SaysWhatCouldNotBeLoadedOrRemoved) {
    // The refusals for the single replay have to be there before the clicks, but the list itself
    // still loads, or there would be nothing to play or remove.
    platform.Refuse(GameCalls::LocalAiStatistics, SocialCalls::ConcreteReplay, SocialCalls::RemoveReplayFromAccount);
    Open();
    EXPECT_TRUE(Find(Translate("Profile/ResultsNotLoaded")));
    Choose("Replays");
    Choose("Play");
    EXPECT_EQ(dialogs.Last, Translate("Profile/ReplayNotLoaded"));
    // Without a held answer, the yes would come at once, and Last would already say that the
    // removal failed instead of showing the question.
    dialogs.Answer.emplace();
    Choose("Remove");
    EXPECT_EQ(dialogs.Last, Translate("Profile/ReallyRemoveReplay"));
    dialogs.Answer->Resolve(true);
    EXPECT_EQ(dialogs.Last, Translate("Profile/ReplayNotRemoved"));
    platform.Refuse(SocialCalls::Replays);
    // Leaving the tab and coming back loads the replays again, this time with the refusal.
    Choose("Friends");
    Choose("Replays");
    EXPECT_TRUE(Find(Translate("Profile/ReplaysNotLoaded")));
}

TEST_F(ProfileTest, FindsPeopleAndAsksThem) {
    std::vector<std::string> searched;
    const Deferred<SearchForUsersWithDisplayNameAnswerSignal> late;
    platform.On(SocialCalls::SearchForUsersWithDisplayName,
                [&](const StringSignal& text) -> Promise<SearchForUsersWithDisplayNameAnswerSignal> {
                    // Written down before the answer is chosen, so a search that is too short
                    // shows itself by an empty list: it must not get as far as the platform.
                    searched.push_back(text.String.value());
                    SearchForUsersWithDisplayNameAnswerSignal reply;
                    if (text.String == "tom") reply.Users = platform.found;
                    if (text.String == "slow") return late;
                    return text.String == "lost" ? Rejected(reply) : Resolved(reply);
                });
    people.Profile.Open();
    PlayerSearchManager& search = *people.Friends.Search();
    // A stranger has a plus behind the name, and the line below the name follows without a space.
    // So "Tomke Has not answered yetAtom+ " is two people.
    const auto found = [&] {
        std::string names;
        for (int row = 0; row < search.Found()->rowCount(); row++) {
            const auto person = search.Found()->index(row, 0).data(Qt::UserRole).value<Person>();
            names += (person.Name + (person.IsStranger ? "+ " : " ") + person.Line).toStdString();
        }
        return names;
    };
    // The spaces don't count, so two letters remain, which are too few. Three letters as in "tom"
    // are enough.
    search.search(" to ");
    EXPECT_TRUE(searched.empty());
    EXPECT_EQ(dialogs.Last, Translate("Profile/SearchTooShort"));
    search.search("slow");
    search.search("tom");
    // The older search is answered last, and with nobody. Its answer must not replace what the
    // newer one has found.
    late.Resolve({});
    EXPECT_EQ(found(), "Tomke+ Atom+ Okon Mira ") << "strangers first";

    const int friends = people.Friends.Friends()->rowCount();
    search.add(QString::fromStdString(TomkesId.ToString()));
    EXPECT_EQ(dialogs.Last, "Ask Tomke to be your friend?");
    // Tomke is no stranger any more and would belong further down, but sorting again would move
    // the rows under the finger.
    EXPECT_EQ(found(), "Tomke Has not answered yetAtom+ Okon Mira ") << "everybody keeps their place";
    EXPECT_EQ(people.Friends.Friends()->rowCount(), friends + 1);

    // Atom asks while Mira still thinks about it.
    const Deferred<bool> yes = dialogs.Answer.emplace();
    search.add(QString::fromStdString(PersonId(20).ToString()));
    NotifyFriendRequest request;
    request.FriendInfo = {.HalvexAccountID = PersonId(20), .DisplayName = "Atom", .AcceptedOther = true};
    messages.HandleMessage(request, false);
    // Accepted from here on: when Mira says yes, Atom's own request has already come. Her yes then
    // has to make them friends instead of leaving two requests that wait for each other.
    platform.Accept(SocialCalls::AnswerFriendRequest);
    yes.Resolve(true);
    EXPECT_TRUE(repo.IsFriend(PersonId(20)));

    // An empty answer and a failed search are told in different words, and after either of them no
    // earlier results may be left.
    search.search("nobody");
    EXPECT_EQ(search.Line(), Translate("Profile/NobodyFound"));
    search.search("lost");
    EXPECT_EQ(search.Line(), Translate("Profile/SearchFailed"));
    EXPECT_EQ(found(), "");
}

TEST_F(ProfileTest, RequestsAreNewsUntilTheyAreAnswered) {
    platform.On(SocialCalls::AnswerFriendRequest,
                [](const AnswerFriendRequestSignal&) { return Resolved(EmptySignal()); });
    people.Profile.Open();
    EXPECT_EQ(people.Friends.Waiting(), 1);
    // Seven are listed, but Ravi is still waiting, so six count. After the yes it is seven.
    EXPECT_EQ(people.Friends.Count(), static_cast<int>(std::size(friendsOfMira)) - 1) << "one only wants to be";
    people.Friends.answer(QString::fromStdString(PersonId(2).ToString()), true);
    EXPECT_EQ(people.Friends.Waiting(), 0);
    EXPECT_EQ(people.Friends.Count(), static_cast<int>(std::size(friendsOfMira)));
}

TEST_F(ProfileTest, RenamesOnlyWhenAskedAndAsThePlatformSays) {
    SetDisplayNameAnswerSignal answer;
    SetProfileNameAndImageSignal sent;
    bool isReached = true;
    platform.On(SocialCalls::SetDisplayName, [&](const SetProfileNameAndImageSignal& wish) {
        sent = wish;
        return isReached ? Resolved(answer) : Rejected(answer);
    });
    Open();
    // Opens the field if it isn't open yet and types key by key. In a field that is still open,
    // the letters are added to those already there.
    const auto rename = [&](const char* letters) {
        if (!people.Profile.IsRenaming()) Choose("ChangeName");
        for (const char* letter = letters; *letter; letter++) QTest::keyClick(&scene.Window(), *letter);
    };
    const auto name = [&] { return people.Profile.Described().Name; };
    rename("bo");
    SavePicture("people-renaming");
    Choose("Ranking");
    // The tab with the field isn't shown now, so Escape must not throw the unfinished name away.
    // It is still there when they come back.
    Press(Qt::Key_Escape);
    EXPECT_FALSE(sent.NewName) << "clicks elsewhere don't rename";
    // A game opens by itself, and they come back.
    people.Profile.Page()->Exit();
    loop.RunFor(1);
    people.Profile.Open();
    people.Profile.Page()->Enter();
    loop.RunFor(1);
    EXPECT_EQ(Find("NewName")->property("text"), "bo");
    // Now the field is in sight, and Escape closes it. Keys pressed afterwards, even Return, must
    // not rename anybody.
    Press(Qt::Key_Escape);
    QTest::keyClick(&scene.Window(), 'y');
    Press(Qt::Key_Return);
    EXPECT_FALSE(sent.NewName) << "nobody sees the field any more";

    // The cases build on each other: the refused ones come first, as long as the name is still
    // "Mira". For "bo", the answer "bo2" counts as altered and "b" as shortened. The field stays
    // open when the platform wasn't reached, so that the name needn't be typed again.
    const struct {
        bool IsReached;
        SetDisplayNameAnswerSignal Answer;
        QString Name;
        const char* Message;
        bool StaysOpen;
    } cases[]{{false, {}, "Mira", "Profile/NameNotChanged", true},
              {true, AnswerOf(false, false, "", "taken"), "Mira", "Profile/NameTaken", false},
              {true, AnswerOf(false, false, "", "rude"), "Mira", "Profile/NameRefused", false},
              {true, AnswerOf(true, true, "bo2", ""), "bo2", "Profile/NameAltered", false},
              {true, AnswerOf(true, true, "b", ""), "b", "Profile/NameShortened", false},
              {true, AnswerOf(true, false, "bo", ""), "bo", "", false}};
    for (const auto& each : cases) {
        isReached = each.IsReached;
        answer = each.Answer;
        // Closes a field that the case before has left open. Otherwise the next letters would be
        // added to it and "bobo" would be sent.
        people.Profile.keepName();
        // Cleared after that, so that what is compared below comes from this attempt, also when no
        // message is expected.
        dialogs.Last.clear();
        rename("bo");
        Press(Qt::Key_Return);
        EXPECT_EQ(sent.NewName, "bo");
        EXPECT_EQ(sent.NewImage, "ulvar_faction-derarid");
        EXPECT_EQ(name(), each.Name);
        EXPECT_EQ(Prefs().GetString("ProfileName"), each.Name);
        EXPECT_EQ(dialogs.Last, *each.Message ? Translate(each.Message).replace("%1", each.Name) : QString());
        EXPECT_EQ(people.Profile.IsRenaming(), each.StaysOpen);
    }

    std::string names;
    platform.On(SocialCalls::SetDisplayName, [&](const SetProfileNameAndImageSignal& wish) {
        names += *wish.NewName + " ";
        // This answer stays open for good. Each attempt ends when the test leaves the block, while
        // its request is still on its way.
        return Deferred<SetDisplayNameAnswerSignal>();
    });
    for (const char* other : {"Ada", "Eve", "Ada"}) {
        people.Profile.rename(other);
        dialogs.Leave();
    }
    EXPECT_EQ(names, "Ada Eve Ada ") << "the last name counts, although it was already on its way before";
}

TEST_F(ProfileTest, AnAnswerCountsAlthoughTheProfileHasComeAnew) {
    std::string asked;
    platform.On(SocialCalls::RemoveFriend, [&](const GuidSignal&) {
        asked += "part ";
        return Resolved(EmptySignal());
    });
    platform.On(SocialCalls::DeleteAccount, [&](const EmptySignal&) {
        asked += "delete ";
        return Resolved(BoolSignal(false));
    });
    platform.On(SocialCalls::RemoveReplayFromAccount, [&](const RemoveReplayFromAccountSignal&) {
        asked += "forget ";
        return Resolved(EmptySignal());
    });
    // Asks while the profile is shown, loads it again while the question stands, and then answers.
    // The yes still has to count for what was asked.
    const auto answerLate = [&](const std::function<void()>& open, const std::function<void()>& ask) {
        open();
        const Deferred<bool> answer = dialogs.Answer.emplace();
        ask();
        open();
        // The copy keeps the open question. With Answer empty, a second question is answered at
        // once with SaysYes.
        dialogs.Answer.reset();
        answer.Resolve(true);
    };
    // Whoever presses "yes" twice keeps the account.
    for (const bool saysYes : {true, false}) {
        dialogs.SaysYes = saysYes;
        answerLate([&] { people.Profile.Open(); },
                   [&] {
                       // The profile still loads.
                       people.Profile.Forget();
                       people.Profile.DeleteProfile();
                   });
        EXPECT_EQ(asked, saysYes ? "" : "delete ");
    }
    // The replays are the tab with index 3, after profile, friends and ranking.
    people.Profile.chooseTab(3);
    answerLate([&] { people.Profile.Open(); }, [&] { people.Replays.remove({}); });
    answerLate([&] { people.Profile.OpenPerson(PersonId(3)); }, [&] { people.Profile.Friendship()->remove(); });
    // The string collects over the whole test, so it also shows that nothing was asked for twice.
    EXPECT_EQ(asked, "delete forget part ");
}

TEST_F(ProfileTest, AnAccountCountsAsDeletedWhenItIsGone) {
    // The second question has to be answered with no for the deletion to go ahead.
    dialogs.SaysYes = false;
    const struct {
        const char* What;
        Promise<BoolSignal> Answer;
        bool IsGone;
    } cases[]{{"refused", Rejected(BoolSignal()), false},
              {"not done", Resolved(BoolSignal(false)), false},
              {"another device was faster", Rejected(BoolSignal()), true},
              {"another device was faster, and that is no error", Resolved(BoolSignal(false)), true}};
    for (const auto& [what, answer, isGone] : cases) {
        SCOPED_TRACE(what);
        people.Profile.Open();
        platform.On(SocialCalls::DeleteAccount, [&](const EmptySignal&) { return answer; });
        // Replaced after the profile was opened. When the deletion seems to fail, the profile is
        // asked for once more, and an answer without an account means that it is gone.
        if (isGone) platform.Accept(SocialCalls::MyProfile);
        dialogs.Last.clear();
        const Deferred<bool> wanted = dialogs.Answer.emplace();
        people.Profile.DeleteProfile();
        dialogs.Answer.reset();
        wanted.Resolve(true);
        // When the account is gone, no message follows, so the last text is still the question.
        EXPECT_EQ(dialogs.Last, Translate(isGone ? "Profile/ReallyDeleteAccount" : "Profile/NotDeleted"));
        EXPECT_EQ(people.Profile.IsKnown(), !isGone) << "signed out";
    }
}

TEST_F(ProfileTest, WhoeverHasNoNameYetFindsEverythingElse) {
    platform.name.clear();
    Open();
    SavePicture("people-nameless");
    EXPECT_TRUE(Find("No name yet"));
    // The rest of the page has to work without a name, above all the button with which one is
    // chosen.
    EXPECT_TRUE(Find("Account"));
    Choose("ChangeName");
    EXPECT_TRUE(people.Profile.IsRenaming());
}

TEST_F(ProfileTest, ShowsWhatHasHappenedWithoutALine) {
    people.Profile.Open();
    people.Profile.chooseTab(1);
    const int before = people.Friends.Count();
    platform.name = "Bo";
    platform.friends.pop_back();
    // Changes that were made without a line come without a message of their own, so the profile
    // and its open tab have to be loaded again when the line is back.
    messages.HandleMessage(ports::LineIsBack(), false);
    EXPECT_EQ(people.Profile.Described().Name, "Bo");
    EXPECT_EQ(people.Friends.Count(), before - 1);

    // An answer without AccountInfo is a success and no error: there is no such account any more,
    // and the old id must not stay.
    platform.On(SocialCalls::MyProfile, [](const EmptySignal&) { return Resolved(AccountInfoSignal()); });
    messages.HandleMessage(ports::LineIsBack(), false);
    EXPECT_TRUE(people.Profile.Profile().HalvexId.IsEmpty()) << "the account has been deleted";
}

TEST_F(ProfileTest, SaysWhenTheWayBackToTheOwnProfileIsCut) {
    Open();
    people.Profile.OpenPerson(PersonId(3));
    platform.On(SocialCalls::RemoveFriend, [](const GuidSignal&) { return Resolved(EmptySignal()); });
    platform.On(SocialCalls::MyProfile, [](const EmptySignal&) { return Rejected(AccountInfoSignal()); });
    // Removing a friend leads from their profile back to the own one. That can't be loaded here,
    // so Okon stays in sight, now as somebody who can be added.
    people.Profile.Friendship()->remove();
    EXPECT_EQ(people.Profile.Described().Name, "Okon");
    EXPECT_TRUE(people.Profile.Friendship()->CanAdd());
    EXPECT_EQ(dialogs.Last, Translate("Profile/NotLoaded"));
}

TEST_F(ProfileTest, SaysWhyThereIsNoneAndWhatHelps) {
    // Made after the platform, which fills the same port, it decides in this test whether signing
    // in succeeds and whose id is known.
    struct : ports::HalvexIdentityManager {
        Promise<QString> RegisterOrLogin() override {
            return Problem.isEmpty() ? Resolved(Problem) : Rejected(Problem);
        }
        Guid HalvexId() const override { return Id; }
        QString Problem;
        Guid Id;
    } account;
    struct : ports::AccountManagementManager {
        void Show() override { Shown++; }
        int Shown = 0;
    } wayOut;
    platform.Refuse(SocialCalls::MyProfile);
    // A cancelled sign-in offers to sign in, the other two to try again. In the last case signing
    // in succeeds and only the profile is refused. Whoever has an id has an account to leave, and
    // so gets its button.
    const struct {
        QString Problem;
        const char* Text;
        const char* Button;
        bool CanSignOut;
    } cases[]{{ports::SignInCancelled, "Account/NotSignedIn", "Account/SignIn", false},
              {Translate("Account/Unreachable"), "Account/Unreachable", "Generic/TryAgain", true},
              {"", "Profile/NotLoaded", "Generic/TryAgain", true}};
    for (const auto& [problem, text, button, canSignOut] : cases) {
        account.Problem = problem;
        account.Id = canSignOut ? MirasId : Guid();
        people.Profile.backToOwn();
        // The first pass adds the page. The later ones find it shown, and backToOwn() is enough to
        // load anew.
        if (!people.Profile.Page()->IsShown()) Open();
        loop.RunFor(0.1);
        EXPECT_TRUE(Find(Translate(text)));
        EXPECT_TRUE(Find(Translate(button)));
        wayOut.Shown = 0;
        if (canSignOut) {
            Choose("Account");
        } else {
            // Find() throws when there is no such item, so a missing button is checked this way.
            EXPECT_ANY_THROW(Find("Account"));
        }
        EXPECT_EQ(wayOut.Shown, canSignOut);
    }
    SavePicture("people-not-loaded");
}

TEST_F(ProfileTest, SaysNothingOfSomebodyWhomNobodyWaitsFor) {
    const Deferred<AccountInfoSignal> late;
    platform.On(SocialCalls::Profile, [&](const GuidSignal&) -> Promise<AccountInfoSignal> { return late; });
    people.Profile.OpenPerson(PersonId(3));
    // With the own profile open, nobody waits for person 3 any more, so the failure that comes
    // afterwards is no news.
    people.Profile.Open();
    late.Reject();
    EXPECT_EQ(dialogs.Last, "");
}

TEST_F(ProfileTest, CountsGamesAndComputers) {
    people.Profile.Open();
    EXPECT_EQ(people.Statistics.OtherGames().size(), 1);
    // Three entries for each level, one for each number of computers: level 2 with three of them
    // is at 2 * 3 + 3 - 1 = 8.
    const auto computers = [&](int level, int count) { return people.Statistics.Computers()[level * 3 + count - 1]; };
    EXPECT_EQ(computers(1, 1).Share, 82);
    // 1 of 6 is 16.7 percent, which is cut off and not rounded.
    EXPECT_EQ(computers(3, 1).Share, 16);
    EXPECT_EQ(computers(2, 3).Games, 0);

    EXPECT_EQ(people.Ranking.Rank(), 8) << "the ranking knows better than the account";
    // "Rank8" gives 8. A name without a number, with one that is too high or with other words
    // gives none, and the rank 2 of the account counts again.
    for (const char* unknown : {"Rank", "Rank18", "Gold", ""}) {
        platform.ranking.RankingInfo->MyRankName = unknown;
        people.Profile.Open();
        EXPECT_EQ(people.Ranking.Rank(), 2) << unknown;
    }
    const Deferred<RankingReplySignal> late;
    platform.On(GameCalls::Ranking, [&](const GuidSignal&) { return late; });
    platform.On(GameCalls::LocalAiStatistics,
                [&](const GuidAndPrefixSignal&) { return Rejected(LocalAiStatisticsReplySignal()); });
    people.Profile.Open();
    // Mira's ranking is on its way by now, so this refusal meets the request for person 3. Her
    // late answer must not fill the empty place of the other one.
    platform.On(GameCalls::Ranking, [&](const GuidSignal&) { return Rejected(RankingReplySignal()); });
    people.Ranking.open(QString::fromStdString(PersonId(3).ToString()));
    EXPECT_EQ(computers(1, 1).Games, 0) << "those were somebody else's";
    late.Resolve(platform.ranking);
    EXPECT_EQ(people.Ranking.Place(), 0) << "it was somebody else's";
    EXPECT_EQ(dialogs.Last, "An error occured");
}

/// The line breaks before the second person's profile has come.
TEST_F(ProfileTest, NobodyGetsTheResultsOfWhoeverWasThereBefore) {
    Open();
    // Without results and a place to begin with, the checks at the end would prove nothing, so the
    // test stops here if they are missing.
    ASSERT_TRUE(people.Statistics.Results().IsKnown);
    ASSERT_GT(people.Ranking.Place(), 0);
    messages.HandleMessage(ports::SignedOut(), false);
    platform.On(SocialCalls::MyProfile,
                [](const EmptySignal&) { return Resolved(MirasPlatform::ProfileOf(TomkesId, "Tomke")); });
    // These answers don't come, so whatever is shown below could only be left over from Mira.
    platform.On(GameCalls::Statistics, [](const StatisticsSignal&) { return Deferred<StatisticsReplySignal>(); });
    platform.On(GameCalls::Ranking, [](const GuidSignal&) { return Deferred<RankingReplySignal>(); });
    people.Profile.Page()->Exit();
    // While the page isn't seen, the line's return must not load it. The same message loads it
    // after Enter().
    messages.HandleMessage(ports::LineIsBack(), false);
    EXPECT_FALSE(people.Profile.IsKnown()) << "nobody looks at it, or wants to read that the results are missing";
    people.Profile.Page()->Enter();
    messages.HandleMessage(ports::LineIsBack(), false);
    EXPECT_EQ(people.Profile.Described().Name, "Tomke");
    EXPECT_FALSE(people.Statistics.Results().IsKnown);
    EXPECT_EQ(people.Ranking.Place(), 0);
}

TEST_F(ProfileTest, AchievementsSayWhatTheyAreFor) {
    struct Scenarios : ports::ScenariosManager {
        void ShowRewardsOf(int challenge) override { shown = challenge; }
        int shown = 0;
    } scenarios;
    Open();
    EXPECT_EQ(people.Achievements.All().size(), 47);
    EXPECT_EQ(people.Achievements.Earned(), 6) << "of those that are shown";
    // The achievements of the challenges begin at index 18, and the challenges are counted from 1,
    // so challenge n stands at 18 + n - 1.
    const int ring = 18 + +ChallengeType::RingWorld - 1;
    // Index 2 lies before the challenges, so there are no rewards to show.
    people.Achievements.open(2);
    EXPECT_EQ(scenarios.shown, 0);
    Choose("Achievement" + QString::number(ring));
    EXPECT_EQ(Find("AchievementTitle")->property("text").toString(), "The ring");
    Choose("Achievement" + QString::number(ring));
    EXPECT_EQ(scenarios.shown, +ChallengeType::RingWorld);

    const std::unique_ptr<QPointingDevice> screen(QTest::createTouchDevice());
    // The first touch only tells what the achievement is for, and the second one opens the
    // rewards. A mouse can point without pressing; a finger can't.
    for (const int shown : {0, +ChallengeType::WaterWorld}) {
        scenarios.shown = 0;
        const QPoint place = Middle("Achievement" + QString::number(18 + +ChallengeType::WaterWorld - 1));
        QTest::touchEvent(&scene.Window(), screen.get()).press(0, place);
        // Each of these statements sends its own event, because the sequence is delivered when the
        // temporary object ends. The finger moves by one pixel, as fingers do, and it still has to
        // count as a tap.
        QTest::touchEvent(&scene.Window(), screen.get()).move(0, place + QPoint(1, 1));
        QTest::touchEvent(&scene.Window(), screen.get()).release(0, place + QPoint(1, 1));
        loop.RunFor(1);
        EXPECT_EQ(scenarios.shown, shown);
    }
    // The answer is empty from now on, so a zero shows that choosing the tab asks the platform
    // again.
    platform.Accept(GameCalls::Achievements);
    Choose("Profile");
    EXPECT_EQ(people.Achievements.Earned(), 0) << "the tab has loaded them anew";
}

TEST_F(ProfileTest, TheSmallProfileOffersWhatCanBeDone) {
    const ScenePart part = people.Parts().back();
    Show(part.Module, part.Element, part.Properties);
    // No page is opened here, so the friends have to be loaded by hand. The card needs them to
    // choose its buttons.
    repo.MyFriends();
    const auto person = [](int number) {
        return ports::SmallProfileManager::Person{
            {.HalvexAccountID = PersonId(number), .DisplayName = "Okon", .AvatarElements = {{"avatars/ulvar_34"}}}};
    };
    // Names the visible buttons in a fixed order, with "no " before those that can't be pressed.
    // Hidden ones are left out.
    const auto seen = [&] {
        loop.RunFor(1);
        QStringList names;
        for (const char* name : {"AddFriend", "RemoveFriend", "AcceptFriend", "DeclineFriend", "SmallProfileRating"}) {
            const auto* item = scene.Window().contentItem()->findChild<QQuickItem*>(name);
            if (item && item->isVisible()) names << (item->isEnabled() ? name : QString("no ") + name);
        }
        return names.join(' ');
    };
    people.Card.Init(person(20));
    EXPECT_EQ(seen(), "AddFriend SmallProfileRating");
    EXPECT_EQ(people.Card.Described().Rank, 8) << "the ranking knows better than the seat";
    EXPECT_EQ(Find("SmallProfileRank")->property("text"), "Silver 3");
    SavePicture("small-profile-stranger");
    people.Card.Init(person(2));
    EXPECT_EQ(seen(), "AcceptFriend DeclineFriend SmallProfileRating");
    people.Card.Init(person(3));
    EXPECT_EQ(seen(), "RemoveFriend SmallProfileRating");
    EXPECT_EQ(Find("RemoveFriend")->property("text"), "Remove friend");
    // Here Mira has asked and Tomke hasn't answered, the reverse of Ravi. The platform and the
    // repo both have to know it, so that a later load of the friends doesn't lose the request.
    platform.friends.push_back({.HalvexAccountID = TomkesId, .DisplayName = "Tomke", .AcceptedSelf = true});
    ports::ProfileRepo::Instance().AddFriend(platform.friends.back());
    // Without a picture of its own, so that the elements below can only come from the platform's
    // profile.
    people.Card.Init({{.HalvexAccountID = TomkesId, .DisplayName = "Tomke"}});
    EXPECT_EQ(seen(), "RemoveFriend SmallProfileRating");
    EXPECT_EQ(Find("RemoveFriend")->property("text"), "Take back request");
    EXPECT_FALSE(people.Card.Described().Elements.isEmpty()) << "the platform knows the picture";
    SavePicture("small-profile-unanswered");
    people.Card.Init(person(3));
    loop.RunFor(1);
    Choose("RemoveFriend");
    // After the removal, the card goes back to Mira, who can't add or remove herself.
    EXPECT_EQ(people.Card.ShownFor(), MirasId);
    EXPECT_EQ(seen(), "SmallProfileRating");

    ports::SmallProfileManager::Person atom = person(20);
    // With Stays, the card keeps showing Atom after the request. The button remains as well but
    // can't be pressed twice.
    atom.Stays = true;
    people.Card.Init(atom);
    Choose("AddFriend");
    EXPECT_EQ(people.Card.ShownFor(), PersonId(20));
    EXPECT_EQ(seen(), "no AddFriend SmallProfileRating");

    const Deferred<StatisticsReplySignal> late;
    platform.On(GameCalls::Statistics, [&](const StatisticsSignal&) { return late; });
    people.Card.Init(person(20));
    // The statistics of person 20 are still on their way when the card turns to Pip. The second
    // member, true, leaves no buttons and no rating to offer.
    people.Card.Init(
        {{.HalvexAccountID = PersonId(50), .DisplayName = "Pip", .AvatarElements = {{"avatars/ulvar_3"}}}, true});
    StatisticsReplySignal reply;
    reply.GameStatistics = std::make_shared<DummyStatistics>();
    late.Resolve(reply);
    EXPECT_FALSE(people.Card.Results().IsKnown) << "those were somebody else's";
    EXPECT_EQ(seen(), "");
    SavePicture("small-profile-guest");

    // Two requests fail for the same reason, but one message is enough.
    platform.Refuse(GameCalls::Statistics, GameCalls::Ranking);
    const int before = dialogs.Messages;
    people.Card.Init(person(20));
    loop.RunFor(1);
    EXPECT_EQ(dialogs.Messages, before + 1) << "a lost line is told once";
}

}  // namespace
}  // namespace ulvar
