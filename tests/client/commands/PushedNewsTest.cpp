/*
 * Feeds pushed messages into the client and checks which parts of it react, in what order and
 * when. Test doubles for screen, menu, sound and platform each write words into one shared log.
 * Hear hands over a message and returns what was noted during the call, while LogAfter runs the
 * frame loop to catch what comes later. Reading the log empties it, so an expectation covers just
 * what has happened since the last reading. Clicks on news and blocks are kept by their doubles
 * and pressed by the tests, often after the user has moved between a game and the menu.
 */
#include "client/commands/core/Lifecycle.h"
#include "client/core/ParameterHolder.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/foundation/Media.h"
#include "client/ports/game/Chat.h"
#include "client/ports/game/Screen.h"
#include "client/ports/identity/People.h"
#include "client/ports/menu/Games.h"
#include "client/ports/menu/Profile.h"
#include "client/ports/menu/Start.h"
#include "rules/protocol/LobbyMessages.h"
#include "rules/protocol/ServiceMessages.h"
#include "tests/client/support/GameTest.h"
#include "tests/client/support/PlatformStandIn.h"
#include "tests/support/FirstTurn.h"
#include "tests/support/NewGames.h"

#include <sstream>

namespace ulvar {
namespace {

// Shared by all doubles, because the expectations also check the order among them. It is global
// since the nested structs have no way to the members of the fixture.
std::string g_log;

// Puts a space after each word, the last one included, which is why the expected logs end with
// one. A bool comes out as a digit: Note("sign", false, true, false) adds "sign 0 1 0 ".
template <typename... Words>
void Note(const Words&... words) {
    std::ostringstream line;
    ((line << words << ' '), ...);
    g_log += line.str();
}

/// Two online games are open, and the first is on screen. Everybody whom the news reach notes it.
class PushedNewsTest : public GameTest {
protected:
    // The user sits in seat 0. So a message that names SeatId(0) is about the user, and SeatId(1)
    // is the other player.
    struct Account : ports::HalvexIdentityManager {
        Guid HalvexId() const override { return SeatId(0); }
    } account;
    struct Hub : PlatformStandIn {
        Hub() {
            Accept(GameCalls::RequestGameMessages);
            On(SocialCalls::SignPrivacyPolicy, [](const SignPrivacyPolicySignal& signal) {
                Note("sign", signal.AcceptEula, signal.AcceptPrivacyPolicy, signal.AcceptTermsOfUse);
                return Resolved(EmptySignal());
            });
            On(SocialCalls::RemovePersistedNotification,
               [](const auto&) { return Note("forget"), Resolved(EmptySignal()); });
        }
    } hub;
    struct Menu : ports::MenuScreenManager {
        // The comma operator notes the word first and then yields a promise that is already
        // resolved, so whatever is chained to it needn't wait for a later frame.
        Promise<> RunningClicked(const Guid&) override { return Note("running"), Resolved(); }
        Promise<> GoToProfile() override { return Note("profile"), Resolved(); }
        bool AutoMatchMake() const override { return autoMatchMake; }
        // Decides what a server error looks like: a question whether to start again while it is
        // false, the error's own text while it is true.
        bool autoMatchMake = false;
    } menu;
    struct Consent : ports::PrivacySignerManager {
        void Init(const LegalTexts& texts) override { Note("consent", texts.Licence, texts.PrivacyPolicy); }
    } consent;
    // Only the click of the latest news is kept. A test that wants to press an earlier one has to
    // do so before the next news arrives.
    struct Toasts : ports::NotificationsManager {
        void NewNotification(const QString& text, std::function<void()> onClick) override {
            Note('"' + text.toStdString() + '"');
            click = std::move(onClick);
        }
        std::function<void()> click;
    } toasts;
    struct Blocker : ports::LoadingBlockerManager {
        void ShowBlock(const Block& block) override {
            // The exclamation mark tells a forced block from one that isn't, so a change of that
            // flag breaks the expected text.
            Note(block.Forced ? "block!" : "block", '"' + block.Text.toStdString() + '"');
            click = block.Action;
        }
        std::function<void()> click;
    } blocker;
    struct Sounds : ports::SoundManager {
        void Play(const QString& name) override { Note("sound", name.toStdString()); }
    } sounds;
    struct NextGame : ports::GoToNextGameManager {
        void UpdateData() override { Note("next"); }
    } nextGame;
    struct Chat : ports::GameChatManager {
        void AddChat(const ChatThreadMessage& line) override { Note("chat", *line.Message); }
    } chat;
    struct Threads : ports::ChatThreadsManager {
        void NewChatMessageReceived(const NotifyNewChatMessage&) override { Note("thread"); }
        void NewCustomTwoPlayerGameCreated(const NotifyCustomTwoPlayerGameCreated&) override { Note("thread"); }
    } threads;
    struct RunningGames : ports::OnlinePlayManager {
        void Update() override { Note("list"); }
        void UpdateGame(const Guid&) override { Note("entry"); }
        void RemoveGame(const Guid&) override { Note("remove"); }
        void Mark(const Guid&) override { Note("mark"); }
        Promise<Guid> AcceptInvitation(const Guid& id) override { return Note("accept"), Resolved(id); }
    } runningGames;
    struct Profile : ports::ProfileManager {
        void OpenPerson(const Guid&) override { Note("person"); }
    } profile;
    struct SmallProfile : ports::SmallProfileManager {
        void Init(const Person& person) override { Note("small", *person.Account.DisplayName); }
    } smallProfile;
    struct Achievements : ports::AchievementsManager {
        void UnlockAchievement(const std::string& name) override { Note("unlock", name); }
    } achievements;
    struct Screen : ports::MainGameScreenManager {
        void EndGame(bool, MenuTab) override { Note("leave"); }
        void BeginLoading() override { Note("reload"); }
        void UpdateRanking(const std::vector<MatchResult>&) override { Note("ranking"); }
    } screen;
    // Delivers an empty game at once. A test that needs a download to stay under way declares its
    // own double.
    struct Downloads : ports::GameByTurnstepDownloader {
        Promise<GamePtr> GetGame(const Guid&) override { return Resolved(std::make_shared<Game>()); }
    } downloads;

    void SetUp() override {
        // The order matters: the game opened last is the one on screen, so shown has to come after
        // other.
        for (const Guid& id : {other, shown}) {
            FirstTurn start({Faction::Revorov, Faction::Zivav});
            start.game.Id = id;
            Show(std::move(start.game), SeatId(0), false);
        }
        // Whatever the opening of the two games has noted must not show up in a test's first
        // expectation.
        g_log.clear();
    }

    /// What comes of a message about a game, in the same frame.
    template <typename Message>
    std::string Hear(Message message, const Guid& gameId = {}, bool priority = false, const char* prefix = "ulvar") {
        message.GameId = gameId;
        message.GamePrefix = prefix;
        messages.HandleMessage(message, priority);
        return TakeLog();
    }
    std::string TakeLog() { return std::exchange(g_log, {}); }
    std::string LogAfter(double seconds) {
        loop.RunFor(seconds);
        return TakeLog();
    }

    const Guid shown{1, 1};
    const Guid other{1, 2};
    // No game with this id is ever opened here, so it stands for one that the platform knows and
    // this client hasn't loaded.
    const Guid unknown{1, 3};
};

TEST_F(PushedNewsTest, TurnsEndOnScreenOrInTheBackground) {
    const NotifyEndTurnMessage endTurn(SeatId(0));
    EXPECT_EQ(Hear(endTurn, unknown), "next ");
    // With priority the message is put into the display queue during the call. No frame runs in
    // between, so it can be counted there and then be cleared away before the next step.
    EXPECT_EQ(Hear(endTurn, shown, true), "next ");
    EXPECT_EQ(dispatcher.QueuedDisplays().size(), 1u) << "a message that is fed again comes first";
    dispatcher.ClearQueues();

    Game& onScreen = *games.Find(shown)->Data;
    onScreen.AwaitingInputFromPlayers.clear();
    onScreen.AwaitingEndTurnFromPlayers = {SeatId(0)};
    // The same message without priority isn't in the display queue after the call. The turn ends
    // in the game's data only while the loop runs, within two seconds here.
    Hear(endTurn, shown);
    EXPECT_TRUE(dispatcher.QueuedDisplays().empty());
    LogAfter(2);
    EXPECT_TRUE(onScreen.AwaitingEndTurnFromPlayers.empty());

    Game& game = *games.Find(other)->Data;
    game.AwaitingEndTurnFromPlayers = {SeatId(0)};
    // Nobody watches this game, so its data changes during the call and nothing has to be
    // displayed first. The hint for the next game is refreshed twice at once and a third time
    // within 1.1 seconds.
    EXPECT_EQ(Hear(NotifyEndTurnMessage(SeatId(0)), other), "next next ");
    EXPECT_TRUE(game.AwaitingEndTurnFromPlayers.empty());
    EXPECT_EQ(LogAfter(1.1), "next ");

    NotifyGameTurnTimeInfo times;
    // Both tables exist but are empty at first. For a game that isn't loaded that is enough to
    // refresh the hint for the next game.
    times.Quotas.emplace();
    times.PlayerDueTimes.emplace();
    EXPECT_EQ(Hear(times, unknown), "next ");
    const DateTime due = FrameLoop::UtcNow() + TimeSpan::FromMinutes(7);
    for (const Guid& seat : {SeatId(0), SeatId(1)}) {
        times.Quotas->Set(seat, TimeSpan::FromMinutes(5));
        times.PlayerDueTimes->Set(seat, due);
    }
    const auto hasTime = [&](const Game& of) { return of.MetaGameInfos.PlayerDueTimes == *times.PlayerDueTimes; };
    Hear(times, other);
    EXPECT_TRUE(hasTime(game));
    Hear(times, shown);
    EXPECT_TRUE(hasTime(onScreen)) << "people may be thinking about a question";
    // The due times are set twice, during the call and again once the queue gets there. Wiping
    // them in between shows the second time; without it the check below would pass on the strength
    // of the first.
    onScreen.MetaGameInfos.PlayerDueTimes.clear();
    LogAfter(0.1);
    EXPECT_TRUE(hasTime(onScreen)) << "the moves that have led to them set others";

    // Takes over the questions to the user's seat and pauses the playback when one arrives. That
    // is how the queue stands still at a question, as it does while a person thinks.
    struct Thinker : ports::AIHolder {
        bool AlwaysAI() const override { return true; }
        void Execute(const Question&) override { Dispatcher::Instance().SetMessagePlaybackPause(true); }
    } thinker;
    onScreen.MetaGameInfos.GameType = GameType::Casual;
    onScreen.UtcNow = FrameLoop::UtcNow;
    onScreen.AwaitingInputFromPlayers.clear();
    onScreen.AwaitingEndTurnFromPlayers = {SeatId(1)};
    // The end of seat 1's turn leads to a question, which pauses the queue before the times behind
    // it could have their turn. They have to be there all the same.
    Hear(NotifyEndTurnMessage(SeatId(1)), shown);
    Hear(times, shown);
    LogAfter(0.1);
    // Has to hold before the next line means anything: without the pause the times might have come
    // through the queue in the ordinary way.
    ASSERT_TRUE(dispatcher.IsPaused()) << "the last move has led to a question";
    EXPECT_TRUE(hasTime(onScreen)) << "the question may stay open for long";
    // Lets the playback go on, which nothing else in this test would do.
    dispatcher.SetMessagePlaybackPause(false);

    // In the menu it may be the user's turn now.
    games.SetCurrentGameGuid(Guid::Empty);
    // With no game on screen the list entry is refreshed instead of the hint for the next game.
    EXPECT_EQ(Hear(endTurn, unknown), "entry ");
    EXPECT_EQ(Hear(NotifyAiTakeOverMessage(), unknown), "entry ");
}

TEST_F(PushedNewsTest, GamesThatEndByTimeAreLoadedAsThePlatformKnowsThem) {
    const NotifyEndGameBecauseOfTimeOutStreamMessage timeOut;
    EXPECT_EQ(Hear(timeOut, unknown), "entry ");
    EXPECT_EQ(Hear(timeOut, other), "\"You have lost a game because your time was up.\" entry ");
    // Both seats are awaited now, but seat 0 has a minute left. So it must be seat 1 that was too
    // slow, and the text names Player 2 instead of the user.
    games.Find(other)->Data->AwaitingInputFromPlayers = {SeatId(0), SeatId(1)};
    games.Find(other)->Data->MetaGameInfos.PlayerDueTimes.Set(SeatId(0),
                                                              FrameLoop::UtcNow() + TimeSpan::FromMinutes(1));
    EXPECT_EQ(Hear(timeOut, other), "\"Player 2 ran out of time, so your game has ended.\" entry ");
    // With priority the game on screen is dealt with at once and without a block; the second that
    // follows adds nothing.
    EXPECT_EQ(Hear(timeOut, shown, true), "entry ");
    EXPECT_EQ(LogAfter(1), "") << "it is being loaded already";

    Hear(timeOut, shown);
    // Without priority the user is told first. The block is forced, and the game is loaded anew
    // only after the click.
    EXPECT_EQ(LogAfter(0.1), "block! \"The game has ended because a player's time was up.\" ");
    blocker.click();
    EXPECT_EQ(LogAfter(0.1), "reload ");
}

TEST_F(PushedNewsTest, AGameIsLoadedAnewWhileAnotherOneIsStillOnItsWay) {
    struct SlowDownloads : ports::GameByTurnstepDownloader {
        // Records the request and returns a promise that nobody resolves, so each download stays
        // under way until the test ends.
        Promise<GamePtr> GetGame(const Guid& id) override { return asked.push_back(id), Deferred<GamePtr>(); }
        std::vector<Guid> asked;
    } slow;
    // Three requests lead to two downloads. The second one for shown is dropped because that game
    // is on its way already, but the one for other must not be held up by it.
    for (const Guid& id : {shown, shown, other}) {
        games.SetCurrentGameGuid(id);
        port.LoadAnew();
    }
    EXPECT_EQ(slow.asked, (std::vector{shown, other}));
}

TEST_F(PushedNewsTest, ARatingIsShownWhereTheUserIsThen) {
    NotifyEndOfGameRanking rating;
    Hear(rating, shown);
    // EloRanks is still empty here, so the entry is refreshed and no ranking appears.
    EXPECT_EQ(LogAfter(2.1), "next entry ") << "a game without ratings";
    rating.EloRanks.emplace();
    Hear(rating, shown, false, "");
    // Together the two waits pin the delay down: nothing more after 1.9 seconds, the ranking by
    // 2.1. Whoever changes the delay has to move both.
    EXPECT_EQ(LogAfter(1.9), "next ");
    EXPECT_EQ(LogAfter(0.2), "entry ranking ");
    Hear(rating, shown);
    games.Find(shown)->Data->MetaGameInfos.GameEnded = true;
    // The user leaves for the menu after the message has arrived and before the delay is over. The
    // place is looked up at the end of the delay, so news takes the place of the ranking.
    games.SetCurrentGameGuid({});
    EXPECT_EQ(LogAfter(2.1), "entry \"One of your games has ended.\" ");
    {
        Hear(rating, shown);
        // Becomes the current identity just by being declared, and stops being it at the end of
        // the block. It comes after Hear, so the user changes while the rating is waiting, and the
        // rating is then dropped without a word.
        const struct : ports::HalvexIdentityManager {
            Guid HalvexId() const override { return SeatId(7); }
        } next;
        EXPECT_EQ(LogAfter(2.1), "") << "somebody else reads it";
    }
    Hear(rating, unknown);
    EXPECT_EQ(LogAfter(2.1), "entry ") << "it is not open here";
}

TEST_F(PushedNewsTest, InvitationsLeadToGames) {
    NotifyCustomTwoPlayerGameCreated invitation;
    invitation.CreatorID = SeatId(0);
    EXPECT_EQ(Hear(invitation, unknown), "list ") << "one's own";
    invitation.CreatorID = SeatId(1);
    // The name contains markup and a marker such as QString::arg replaces. Both have to come out
    // exactly as they went in.
    invitation.CreatorName = "<b>Mira</b> %1";
    EXPECT_EQ(Hear(invitation, unknown), "thread \"<b>Mira</b> %1 invites you to a game.\" mark list ");
    toasts.click();
    // The click does nothing while a game is on screen, but it isn't used up: the same one works a
    // few lines below, from the menu. There it accepts, removes the stored notification and opens
    // the game, in this order.
    EXPECT_EQ(TakeLog(), "") << "during a game nobody means to accept";
    games.SetCurrentGameGuid({});
    toasts.click();
    EXPECT_EQ(TakeLog(), "accept forget running ");

    games.SetCurrentGameGuid(shown);
    NotifyCustomTwoplayerGameAnswerStremMessage answer;
    // An answer that isn't a yes takes the game off the list. With the prefix of another game, in
    // the next line, there is no entry to refresh here.
    EXPECT_EQ(Hear(answer, other), "next remove entry ");
    EXPECT_EQ(Hear(answer, unknown, false, "fer"), "next remove ") << "which nobody can open here";
    answer.AcceptorName = "Player 2";
    answer.Answer = true;
    // Refers into the loaded game, so the next check sees what the message has changed there. The
    // player is found by name: Player 2 sits in seat 1.
    auto& accepted = games.Find(other)->Data->NetworkGameInfos.emplace().Ready;
    EXPECT_EQ(Hear(answer, other), "next entry ");
    EXPECT_EQ(accepted, std::vector{SeatId(1)});
    answer.Answer = false;
    answer.AcceptorName = "Mira";
    // The game on screen can't just vanish, so a forced block comes first; leaving and removing
    // wait for the click.
    EXPECT_EQ(Hear(answer, shown), "next block! \"Mira has declined, so the game will not take place.\" entry ");
    blocker.click();
    EXPECT_EQ(TakeLog(), "leave remove ");
}

TEST_F(PushedNewsTest, FriendsAreAClickAway) {
    NotifyFriendRequest request;
    request.FriendInfo.emplace().DisplayName = "Mira";
    EXPECT_EQ(Hear(request), "\"Mira wants to be your friend.\" ");
    toasts.click();
    // A request opens the small profile even during a game, since that doesn't lead away from it.
    // The accepted request below needs the profile page and so does nothing until the user is in
    // the menu.
    EXPECT_EQ(TakeLog(), "small Mira ");

    NotifyFriendRequestAnswer answer;
    answer.FriendInfo.emplace().DisplayName = "Mira";
    answer.FriendInfo->AcceptedOther = true;
    EXPECT_EQ(Hear(answer), "\"Mira has accepted your friend request.\" ");
    toasts.click();
    EXPECT_EQ(TakeLog(), "");
    games.SetCurrentGameGuid({});
    toasts.click();
    EXPECT_EQ(TakeLog(), "profile person ");
    Hear(request);
    toasts.click();
    // From the menu a request leads to the full profile page as well, not to the small one.
    EXPECT_EQ(TakeLog(), "profile person ");
}

TEST_F(PushedNewsTest, LongNamesLeaveRoomForTheNews) {
    const std::string name(10'000, 'W');
    NotifyCustomTwoPlayerGameCreated invitation;
    invitation.CreatorName = name;
    NotifyFriendRequest request;
    request.FriendInfo.emplace().DisplayName = name;
    NotifyFriendRequestAnswer answer;
    answer.FriendInfo = request.FriendInfo;
    // The elements of a braced list are evaluated from left to right, and each Hear empties the
    // log, so each text is measured by itself. The limit of 150 covers the whole log, with words
    // such as mark and list besides the news.
    for (const std::string& news : {Hear(invitation), Hear(request), Hear(answer)}) EXPECT_LT(news.size(), 150);
}

TEST_F(PushedNewsTest, FriendsAreNamedWhenTheyPlay) {
    struct Friends : ports::ProfileRepo {
        Promise<std::vector<FriendInfo>> MyFriends() override {
            // The first name has a line break and a marker in it. In the news the break has become
            // a space and %3 is left as it is.
            return Resolved(std::vector<FriendInfo>{{.HalvexAccountID = {7, 1}, .DisplayName = "Okon\n%3"},
                                                    {.HalvexAccountID = {7, 2}, .DisplayName = "Ravi"}});
        }
    } friends;
    NotifyGameWithFriendsStarted started;
    started.GameType = "Ranked";
    started.PlayerIds = {{{8, 8}, {9, 9}}};
    // Neither of these players is a friend, so there is nothing to tell.
    EXPECT_EQ(Hear(started), "");
    started.PlayerIds = {{{7, 2}, {9, 9}, {7, 1}}};
    // Okon comes first although Ravi is the first player in the message, and the stranger between
    // them is left out.
    EXPECT_EQ(Hear(started), "\"A game with Okon %3 and Ravi has started (Ranked).\" ");

    NotifyGameWithFriendsEnded ended;
    ended.GameType = "Casual";
    ended.PlayerIds = {{{7, 2}, {9, 9}}};
    ended.WinnerId = {9, 9};
    // The winner is no friend, so the news doesn't mention who has won; the next case adds that
    // sentence.
    EXPECT_EQ(Hear(ended), "\"A game with Ravi has ended (Casual).\" ");
    ended.WinnerId = {7, 2};
    EXPECT_EQ(Hear(ended), "\"A game with Ravi has ended (Casual). Ravi has won.\" ");

    // The user plays in these, too. They tell it by themselves if they can, a moment earlier or later.
    started.PlayerIds = ended.PlayerIds = {{SeatId(0), {7, 2}}};
    const std::string newGame = "\"A game with Ravi has started (Ranked).\" ";
    const std::string ownEnd = "\"A game with Ravi has ended (Casual). Ravi has won.\" ";
    // In the first round the game that is open here reports its own start and ranking, so the news
    // about friends must stay away. In the second the ranking belongs to a game that isn't open
    // here, and both pieces of news have to come.
    for (const bool isTold : {true, false}) {
        if (isTold) Hear(StartGameStreamMessage(other, "ulvar"));
        Hear(NotifyEndOfGameRanking(), isTold ? other : unknown);
        // In both rounds nothing is said at once, since it is still open whether the game will
        // speak for itself. The decision falls within the six seconds below.
        EXPECT_EQ(Hear(started) + Hear(ended), "");
        const std::string log = LogAfter(6);
        // Both sides are bools: the text is absent exactly when the game has told it by itself.
        EXPECT_EQ(log.find(newGame) == std::string::npos, isTold) << log;
        EXPECT_EQ(log.find(ownEnd) == std::string::npos, isTold) << log;
        // Lets whatever is still pending run out, so that the second round doesn't inherit it.
        LogAfter(6);
    }

    NotifyFriendEloRankChanged rating;
    rating.MatchResult.emplace().AccountId = {7, 2};
    rating.MatchResult->RankName = "Rank8";
    EXPECT_EQ(Hear(rating), "\"Ravi has a new rating in Ulvar. Rank: Silver 3\" ");
    rating.GamePrefix = "vob";
    // Goes past Hear, which would set the prefix back to ulvar. For another game the news gives no
    // rank.
    messages.HandleMessage(rating, false);
    EXPECT_EQ(TakeLog(), "\"Ravi has a new rating in another game.\" ");
    rating.MatchResult->AccountId = {9, 9};
    EXPECT_EQ(Hear(rating), "");
}

TEST_F(PushedNewsTest, ChatLinesGoWhereTheyBelong) {
    NotifyNewChatMessage line;
    line.Msg.emplace().Message = "Hello";
    // Changes the one shared message and returns a copy of it, so each call sets both the sender
    // and the target anew.
    const auto from = [&](const Guid& sender, ChatTargetType target) {
        line.Msg->Sender = sender;
        line.TargetType = target;
        return line;
    };
    // The user's own line appears in the chat but makes no sound. Lines from others sound, and the
    // target decides whether they go to the threads, to the chat on screen or, for a game in the
    // background, nowhere else.
    EXPECT_EQ(Hear(from(SeatId(0), ChatTargetType::Game), shown), "chat Hello ") << "it has arrived";
    EXPECT_EQ(Hear(from(SeatId(1), ChatTargetType::Player)), "sound Message thread ");
    EXPECT_EQ(Hear(from(SeatId(1), ChatTargetType::Game), other), "sound Message ");
    EXPECT_EQ(Hear(from(SeatId(1), ChatTargetType::Game), shown), "sound Message chat Hello ");
    EXPECT_EQ(Hear(from(SeatId(1), ChatTargetType::Game), unknown, false, "fer"), "");
}

TEST_F(PushedNewsTest, ThePlatformSpeaksOfItself) {
    NotifyLimitReachedMessage limit;
    limit.ErrorCode = LimitCodes::Games;
    limit.Limit = 20;
    EXPECT_EQ(Hear(limit), "block! \"You can only have 20 open Games.\" ");
    // A number that has no text of its own still has to lead to a message, and the limit of 20
    // isn't mentioned then.
    limit.ErrorCode = static_cast<LimitCodes>(7);
    EXPECT_EQ(Hear(limit), "block! \"Unknown limit reached.\" ");

    NotifyServerException failure;
    failure.ErrorMessage = "<img src=x>";
    EXPECT_EQ(Hear(failure), "sound Error block! \"Something went wrong. Start again?\" ");
    menu.autoMatchMake = true;
    EXPECT_EQ(Hear(failure), "sound Error block! \"<img src=x>\" ");
    blocker.click();
    EXPECT_EQ(TakeLog(), "leave ");
    // A local game doesn't depend on the server, so the sound is all that is left and no block
    // interrupts it.
    messages.CurrentGameIsLocal = true;
    EXPECT_EQ(Hear(failure), "sound Error ");

    NotifyNotSignedPrivacyAgreement missing;
    EXPECT_EQ(Hear(missing), "");
    missing.MissingPrivacy = missing.MissingEula = true;
    EXPECT_EQ(Hear(missing), "consent 0 1 ");
    // With this preference set, the signature goes to the platform at once and the consent screen
    // stays closed. Of the three flags only the one for the privacy policy is true.
    Prefs().SetInt("PrivacySigned", 1);
    EXPECT_EQ(Hear(missing), "sign 0 1 0 ");

    NotifyAchievementUnlocked achievement;
    achievement.AchievementType = "FirstMine";
    // Achievements of other games arrive here as well; the identifier decides, not the prefix,
    // which Hear sets to ulvar in both cases.
    achievement.GameUniqueIdentifier = "another";
    EXPECT_EQ(Hear(achievement), "");
    achievement.GameUniqueIdentifier = "ulvar";
    EXPECT_EQ(Hear(achievement), "unlock FirstMine ");
}

}  // namespace
}  // namespace ulvar
