/*
 * Drives RankedGamesManager and its dialog as a user would, with a second player, Tomas, on the
 * same test server, and checks the queue card, the notices and the games that get opened. Clicks
 * and FollowWindow go into the manager, its requests go to platform.Server, and news comes back as
 * pushes that the fixture passes on to messages. Small recording ports stand in for the card,
 * menu, list, notifications and blocker, so a test reads the last value each received. Tests call
 * Open() before they choose anything in the dialog, and swap single server replies with
 * platform.On to delay, lose or reject them.
 */
#include "client/commands/core/Dispatcher.h"
#include "client/commands/core/GameHolder.h"
#include "client/menu/lobby/RankedGamesManager.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/menu/Games.h"
#include "client/ports/menu/NewGame.h"
#include "client/ports/menu/Start.h"
#include "client/ports/online/PushedMessages.h"
#include "tests/client/support/ScreenTest.h"
#include "tests/client/support/SharedPlatform.h"

namespace ulvar {
namespace {

// The manager is declared last among the members, so it is constructed after the ports and the
// platform and destroyed before them.
class RankedGamesTest : public ScreenTest {
protected:
    RankedGamesTest() : ScreenTest({1920, 1080}) {
        using namespace MatchMakingCalls;
        platform.Take(MatchMakingRequestInfo);
        platform.Take(JoinQueue);
        platform.Take(CancelMatchMaking);
        platform.Take(FastQueue);
        platform.Take(GameCalls::CompactGame);
        // The server pushes to both players, so news for Tomas is dropped here; otherwise the
        // manager would hear of his matches as if they were its own.
        platform.Server.OnPush = [this](const Guid& account, const std::string& message) {
            if (account != platform.Self.Id) return;
            // Others listen to the rest.
            const auto news = MessageFromJson(message);
            // The fold compares the exact type of the message with each kind in the list, so a
            // class derived from a listed kind would not pass.
            const auto is = [&]<class... Kinds>(TypeList<Kinds...>) {
                return (... || (typeid(*news) == typeid(Kinds)));
            };
            if (is(LobbyMessages())) messages.HandleMessage(*news, false);
        };
        Show("Ulvar.Menu", "RankedGamesDialog", {{"manager", QVariant::fromValue(&ranked)}});
    }
    // Takes either a fixed name such as "WaitForGames" or the text shown, such as "Wait for 2
    // games"; clicking by text also proves that the label is right.
    void Choose(const QString& name) {
        Click(name);
        loop.RunFor(0.5);
    }
    void Open() {
        ranked.Init(false);
        loop.RunFor(0.5);
    }
    // Tomas asks the server directly, without a manager of his own. With 0 games he leaves the
    // long queue alone and can join the fast one only, and the two seconds leave time for a match
    // and its pushes.
    void LetTomasWait(int games, bool isFast) {
        JoinQueueSignal join;
        join.GameRequestCount = games;
        if (games > 0) platform.Server.Ask(platform.People[1], MatchMakingCalls::JoinQueue, join);
        if (isFast) platform.Server.Ask(platform.People[1], MatchMakingCalls::FastQueue, BoolSignal(true));
        loop.RunFor(2);
    }

    Dispatcher queues;
    GameHolder holder;
    ports::LPManager messages;
    SharedPlatform platform{"Mira", "Tomas"};
    struct : ports::RankedQueue {
        void SetWaiting(int games, bool isForFastOne) override { Known = {games, isForFastOne}; }
        std::pair<int, bool> Known;
    } card;
    struct : ports::MenuScreenManager {
        bool Shown() const override { return true; }
        // The comma stores the id first and then returns Opens, which a test can replace with a
        // rejected promise to make the opening fail.
        Promise<> ReloadGame(const Guid& game, bool) override { return Opened = game, Opens; }
        Promise<> RunningClicked(const Guid& game) override {
            Listed = game;
            return Resolved();
        }
        Promise<> Opens = Resolved();
        Guid Opened;
        Guid Listed;
    } menu;
    struct : ports::OnlinePlayManager {
        void Update() override { Updates++; }
        int Updates = 0;
    } list;
    struct : ports::NotificationsManager {
        void NewNotification(const QString& text, std::function<void()> onClick) override {
            Last = text;
            Click = std::move(onClick);
        }
        QString Last;
        // Calling this plays the user's click on the latest notification. It throws
        // std::bad_function_call if none has come with a callback.
        std::function<void()> Click;
    } notices;
    struct : ports::LoadingBlockerManager {
        void ShowBlock(const Block& block) override { Last = block.Text; }
        QString Last;
    } blocker;
    RankedGamesManager ranked;
};

TEST_F(RankedGamesTest, PeopleWaitInTwoQueuesUntilTheyAreMatched) {
    Open();
    EXPECT_FALSE(ranked.CanCommit());
    EXPECT_EQ(ranked.Commit(), "Wait for 0 games");
    // Seven presses stop at the limit of 5; the three presses of FewerGames below then leave 2.
    for (int i = 0; i < 7; i++) ranked.Games()->plus();
    EXPECT_EQ(ranked.Games()->Value(), 5);
    for (const char* button : {"FewerGames", "FewerGames", "FewerGames", "FastGame"}) Choose(button);
    SavePicture("ranked-games-wishes");
    Choose("Wait for 2 games");
    EXPECT_EQ(ranked.Panel()->Current(), "Exit");
    EXPECT_EQ(card.Known, std::pair(2, true));

    // A game with long turns waits in the list, a fast one opens.
    LetTomasWait(1, false);
    EXPECT_EQ(card.Known, std::pair(1, true));
    EXPECT_TRUE(menu.Opened.IsEmpty());
    notices.Click();
    EXPECT_FALSE(menu.Listed.IsEmpty());
    Open();
    LetTomasWait(0, true);
    EXPECT_EQ(card.Known, std::pair(1, false));
    EXPECT_FALSE(menu.Opened.IsEmpty());
    EXPECT_NE(menu.Opened, menu.Listed);

    // The matches above may have updated the list already, so only the difference counts.
    const int updates = list.Updates;
    messages.HandleMessage(StartGameStreamMessage({5, 5}, "ulvar"), false);
    loop.RunFor(2);
    EXPECT_EQ(list.Updates, updates + 1) << "the menu counts the game of a lobby";

    messages.HandleMessage(MatchmakingCanceledStreamMessage(menu.Opened, "ulvar"), false);
    EXPECT_EQ(blocker.Last, "The other player has left the game.");

    Open();
    // Going from 1 to 0 changes the button's text to "Stop waiting", and committing that empties
    // the queue.
    for (const char* button : {"FewerGames", "Stop waiting"}) Choose(button);
    EXPECT_EQ(card.Known, std::pair(0, false));
}

TEST_F(RankedGamesTest, TheOpenDialogCountsOnlyGamesThatAreStillToBeFound) {
    Open();
    for (const char* button : {"MoreGames", "MoreGames", "FastGame", "WaitForGames"}) Choose(button);
    Open();
    // The dialog now wants 3 while the server still knows 2. The game Tomas takes comes off the
    // open dialog too, which leaves 3 - 1 = 2.
    Choose("MoreGames");
    LetTomasWait(1, false);
    EXPECT_EQ(ranked.Commit(), "Wait for 2 games");
    EXPECT_TRUE(ranked.WantsFastGame());

    // Without pushes the manager can't hear that the fast game was found, so it has to learn it
    // when the line is back.
    platform.Server.OnPush = {};
    LetTomasWait(0, true);
    messages.HandleMessage(ports::LineIsBack(), false);
    EXPECT_FALSE(ranked.WantsFastGame());
    // Each click flips the wish, first on and then off. Neither state may be overwritten by what
    // the server says when the line is back.
    for (const bool wants : {true, false}) {
        Choose("FastGame");
        messages.HandleMessage(ports::LineIsBack(), false);
        EXPECT_EQ(ranked.WantsFastGame(), wants) << "the user has just changed it";
    }
    Choose("Wait for 2 games");
    EXPECT_EQ(card.Known, std::pair(2, false));
    EXPECT_EQ(ranked.Commit(), "Wait for 2 games") << "the dialog may still be fading out";
}

TEST_F(RankedGamesTest, AGameIsAnnouncedOnceWhetherItsMessageOrTheListComesFirst) {
    CompactGame game;
    game.GameType = GameType::Ranked;
    // These lambdas read game when they are called, so changing game.Id below gives each round a
    // new game.
    const auto hearOfList = [&] { ranked.HearOfList({game}); };
    const auto hearOfStart = [&] { messages.HandleMessage(StartGameStreamMessage(game.Id, "ulvar"), false); };
    // Opening fails throughout, and even then the message of a fast match must not add a second
    // notice.
    menu.Opens = Rejected();
    const auto found = [&] {
        MatchMakedGameCreatedStreamMessage message;
        message.GameId = game.Id;
        message.Prefix = "ulvar";
        message.FastQueue = true;
        return message;
    };
    hearOfList();
    EXPECT_EQ(notices.Last, "") << "it was there at the sign-in";
    for (const bool isListFirst : {false, true}) {
        game.Id = {7, isListFirst};
        isListFirst ? hearOfList() : hearOfStart();
        // The exchange empties Last, so a repeated announcement from any of the three later
        // reports would show up.
        EXPECT_EQ(std::exchange(notices.Last, {}), "New Game started!");
        hearOfStart();
        hearOfList();
        messages.HandleMessage(found(), false);
        EXPECT_EQ(notices.Last, "");
    }
}

TEST_F(RankedGamesTest, WhoeverLooksAwayLeavesTheFastQueueOnly) {
    for (const bool isAnswered : {true, false}) {
        SCOPED_TRACE(isAnswered);
        if (!isAnswered) {
            // Nobody settles these promises, so the second round checks that the card drops the
            // fast queue without waiting for the server.
            const auto wait = [](const auto&) { return Deferred<EmptySignal>(); };
            platform.On(MatchMakingCalls::FastQueue, wait);
            platform.On(MatchMakingCalls::JoinQueue, wait);
        }
        Open();
        for (const char* button : {"MoreGames", "FastGame", "WaitForGames"}) Choose(button);
        ranked.FollowWindow(Qt::ApplicationInactive);
        EXPECT_FALSE(card.Known.second);
        EXPECT_GT(card.Known.first, 0);
        notices.Last.clear();
        // Only the first return follows an absence; a second activation in a row has nothing to
        // tell.
        for (const bool isTold : {true, false}) {
            ranked.FollowWindow(Qt::ApplicationActive);
            EXPECT_EQ(!notices.Last.isEmpty(), isTold);
            notices.Last.clear();
        }
    }
}

TEST_F(RankedGamesTest, TheReportOfLeavingEndsWhenTheUserWaitsAgain) {
    for (const bool waitsAgain : {true, false}) {
        SCOPED_TRACE(waitsAgain);
        platform.Take(MatchMakingCalls::FastQueue);
        platform.Server.Ask(platform.Self.Id, MatchMakingCalls::FastQueue, BoolSignal(true));
        ranked.UpdateQueues();
        // Stays open so that the request to leave is still under way when the user comes back and
        // chooses again.
        const Deferred<EmptySignal> answer;
        platform.On(MatchMakingCalls::FastQueue, [&](const auto&) { return answer; });
        ranked.FollowWindow(Qt::ApplicationInactive);
        ranked.FollowWindow(Qt::ApplicationActive);

        platform.Take(MatchMakingCalls::FastQueue);
        Open();
        // The server never heard of the leaving, so the dialog opens with the fast game chosen,
        // and one click takes it off.
        if (!waitsAgain) Choose("FastGame");
        Choose("WaitForGames");
        // Puts the account back in the fast queue in both rounds. After the late failure it may
        // stay there only if the user chose to wait again; otherwise the card must end up without
        // it.
        platform.Server.Ask(platform.Self.Id, MatchMakingCalls::FastQueue, BoolSignal(true));
        EmptySignal lost;
        lost.Error = "Timeout";
        answer.Reject(lost);
        platform.SendDelayed();
        ranked.UpdateQueues();
        EXPECT_EQ(card.Known.second, waitsAgain);
    }
}

TEST_F(RankedGamesTest, TheDialogCountsEachGameOnceWhenTheLineComesBackMeanwhile) {
    std::vector<Deferred<MatchMakingRequestInfoSignal>> answers;
    // The caller gets a copy of the stored Deferred, and resolving the stored one later settles
    // both.
    platform.On(MatchMakingCalls::MatchMakingRequestInfo, [&](const auto&) { return answers.emplace_back(); });
    Open();
    messages.HandleMessage(ports::LineIsBack(), false);
    MatchMakingRequestInfoSignal two;
    two.MatchMakingQueueRequest.emplace().RequestedGamesCount = 2;
    // Opening and the returning line each asked, and both answers say 2. Adding them up would give
    // 4.
    for (const auto& answer : answers) answer.Resolve(two);
    EXPECT_EQ(ranked.Commit(), "Wait for 2 games");
}

TEST_F(RankedGamesTest, EveryRefusalIsSaidAndTheCardShowsWhatIsTrue) {
    platform.Refused = "MatchMakingRequestInfo";
    Open();
    EXPECT_FALSE(notices.Last.isEmpty());
    EXPECT_EQ(ranked.Panel()->Current(), "Exit");
    const struct {
        const char* Refused;
        const char* Button;
        std::pair<int, bool> Known;
        bool IsNoted;
    } cases[]{{"JoinQueue", "MoreGames", {0, false}, false},
              {"FastQueue", "MoreGames", {1, false}, true},
              {"CancelMatchMaking", "FewerGames", {1, false}, false}};
    // The cases build on one another: the refused join leaves 0, the next one reaches 1, and the
    // refused cancel keeps that 1. In the second case only the number changes, so a refusal of
    // FastQueue does no harm.
    for (const auto& [refused, button, known, isNoted] : cases) {
        SCOPED_TRACE(refused);
        platform.Refused.clear();
        Open();
        platform.Refused = refused;
        Choose(button);
        Choose("WaitForGames");
        // EXPECT_NE on two booleans: the complaint must appear exactly when IsNoted is false.
        EXPECT_NE(notices.Last.startsWith("Not all of your choices"), isNoted) << notices.Last.toStdString();
        EXPECT_EQ(card.Known, known);
    }

    // Only the answer gets lost.
    platform.Refused.clear();
    // The server does take the wish, but the manager sees a failure. The user must still get the
    // normal confirmation, because the wish counts.
    platform.On(MatchMakingCalls::JoinQueue, [this](const JoinQueueSignal& wish) {
        platform.Server.Ask(platform.Self.Id, MatchMakingCalls::JoinQueue, wish);
        return Rejected(EmptySignal());
    });
    Open();
    for (const char* button : {"MoreGames", "WaitForGames"}) Choose(button);
    EXPECT_EQ(notices.Last, "We will tell you as soon as an opponent is found.");

    // What becomes of a wish isn't told any more after the next one.
    const Deferred<EmptySignal> answer;
    platform.On(MatchMakingCalls::JoinQueue, [&](const auto&) { return answer; });
    Open();
    for (const char* button : {"MoreGames", "WaitForGames"}) Choose(button);
    // The second wish is answered by the server again, while the first still hangs on answer.
    platform.Take(MatchMakingCalls::JoinQueue);
    Open();
    for (const char* button : {"MoreGames", "WaitForGames"}) Choose(button);
    // Cleared just before the rejection, so any text found afterwards could come only from the
    // outdated wish.
    notices.Last.clear();
    answer.Reject();
    EXPECT_EQ(notices.Last, "");
}

}  // namespace
}  // namespace ulvar
