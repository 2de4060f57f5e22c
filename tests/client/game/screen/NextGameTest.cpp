#include "client/game/screen/GoToNextGameManager.h"

#include "client/commands/core/Lifecycle.h"
#include "client/ports/game/Planning.h"
#include "client/ports/identity/People.h"
#include "client/ports/menu/Games.h"
#include "client/ports/tutorial/Tutorial.h"
#include "rules/protocol/GameMessages.h"
#include "rules/protocol/LobbyMessages.h"
#include "tests/client/support/GameTest.h"
#include "tests/client/support/PlatformStandIn.h"
#include "tests/support/NewGames.h"

namespace ulvar {
namespace {

class NextGameTest : public GameTest {
protected:
    struct Hub : PlatformStandIn {
        Hub() {
            On(GameCalls::GetNextGame, [this](const GuidSignal&) {
                ++questions;
                CompactGameReplySignal reply;
                // With an empty id the reply carries no game, which is how a test says that none
                // is waiting.
                if (!next.Id.IsEmpty()) reply.CompactGame = next;
                return Resolved(reply);
            });
            On(GameCalls::ArchiveGame, [this](const GuidSignal& game) {
                archived = game.Guid;
                return Resolved(EmptySignal());
            });
        }
        CompactGame next;
        int questions = 0;
        Guid archived;
    };
    struct Downloads : ports::GameByTurnstepDownloader {
        Promise<GamePtr> GetGame(const Guid& id) override {
            // Builds a game of three under the wanted id and puts it among the loaded games, so
            // that it can be told from the game of two on screen.
            ++number;
            game = std::make_shared<Game>(ReadyToStart(SettingsFor(3)));
            game->Id = id;
            game->Players[SeatId(0)].Faction = faction;
            GameHolder::Instance().SetGame(game);
            return Resolved(game);
        }
        Faction faction = Faction::None;
        GamePtr game;
        int number = 0;
    };
    struct Account : ports::HalvexIdentityManager {
        Guid HalvexId() const override { return SeatId(0); }
    };
    struct Tutorial : ports::TutorialManager {
        bool InTutorial() const override { return isOn; }
        bool isOn = false;
    };
    struct Screen : ports::MainGameScreenManager {
        Promise<> ToGameClicked(const Guid& gameId) override { return chosen = gameId, Resolved(); }
        Guid chosen;
    };
    struct Plan : ports::PlanningModeManager {
        Guid GameId() const override { return game; }
        Guid game;
    };

    NextGameTest() {
        Show(ReadyToStart(SettingsFor(2)), SeatId(0), false);
        hub.next.Id = {2, 2};
        hub.next.ETag = {9, 1};
    }
    // Four seconds give the question, the download and the showing time to finish.
    void Refresh() {
        button.UpdateData();
        loop.RunFor(4);
    }

    Hub hub;
    Downloads downloads;
    Account account;
    Tutorial tutorial;
    Screen screen;
    Plan plan;
    GoToNextGameManager button;
};

TEST_F(NextGameTest, SaysWhoWaitsThere) {
    Refresh();
    EXPECT_TRUE(button.Shown());
    // Three people play there, but the one at seat 0 is the user and is left out.
    EXPECT_EQ(button.Opponents(), "Player 2, Player 3");
    EXPECT_EQ(button.Sign(), "guest");

    downloads.faction = Faction::ZizOvid;
    // The new tag makes the loaded copy out of date. With the old one the button would have no
    // reason to load the game again and see the faction.
    hub.next.ETag = {9, 2};
    Refresh();
    EXPECT_EQ(button.Sign(), "faction-ziz-ovid");
}

TEST_F(NextGameTest, IsThereOnlyWhenItLeadsSomewhere) {
    // The cases build on each other, as the same button goes through all of them and each change
    // stays in force until another one replaces it.
    struct {
        const char* what;
        std::function<void()> change;
        bool isShown;
    } const cases[] = {
        {"in a tutorial", [this] { tutorial.isOn = true; }, false},
        {"after it", [this] { tutorial.isOn = false; }, true},
        {"the next game is on screen", [this] { hub.next.Id = games.CurrentGameGuid(); }, true},
        {"no next game", [this] { hub.next.Id = Guid::Empty; }, false},
        {"again one",
         [this] {
             hub.next.Id = {2, 3};
         },
         true},
        {"offline", [this] { hub.Online = false; }, false},
    };
    for (const auto& [what, change, isShown] : cases) {
        change();
        Refresh();
        EXPECT_EQ(button.Shown(), isShown) << what;
    }
    EXPECT_EQ(hub.questions, 5);

    hub.Online = true;
    const std::pair<const char*, std::function<void()>> news[]{
        // Nobody was told what happened meanwhile.
        {"the line is back", [this] { messages.HandleMessage(ports::LineIsBack(), false); }},
        {"it has ended", [this] { messages.HandleMessage(NotifyEndOfGameRanking(), false); }},
        {"a game begins",
         [this] {
             messages.HandleMessage(StartGameStreamMessage({2, 3}, "ulvar"), false);
         }},
        {"it was declined", [this] { messages.HandleMessage(NotifyCustomTwoplayerGameAnswerStremMessage(), false); }},
        {"the user's own turn has ended",
         [this] {
             NotifyGameTurnTimeInfo times;
             times.Quotas.emplace();
             times.PlayerDueTimes.emplace();
             messages.HandleMessage(times, false);
         }},
    };
    // Turns around after each message, so the button has to appear and vanish by turns. A message
    // that did not make it ask again would leave the former state and fail.
    bool isNext = true;
    for (const auto& [what, hear] : news) {
        hub.next.Id = isNext ? Guid(2, 3) : Guid();
        hear();
        loop.RunFor(5);
        EXPECT_EQ(button.Shown(), isNext) << what;
        isNext = !isNext;
    }
}

TEST_F(NextGameTest, CallsThePlayerBackFromAPlan) {
    const GamePtr real = std::make_shared<Game>(ReadyToStart(SettingsFor(2)));
    // The plan names this game as its origin, which lets the button tell that the person is only
    // trying things out.
    real->Id = plan.game = {3, 3};
    games.SetGame(real);
    Refresh();
    EXPECT_EQ(button.Title(), "Next game");
    // Another game goes on waiting, too.
    real->AwaitingInputFromPlayers = {SeatId(0)};
    // No loop is needed here: whose turn it is stands in the loaded game, so the title changes
    // within the call.
    button.UpdateData();
    EXPECT_EQ(button.Title(), "To your turn");
    Refresh();
    button.click();
    // The next game {2, 2} is waiting as well, but the person's own turn in the planned game goes
    // first.
    EXPECT_EQ(screen.chosen, real->Id);
}

TEST_F(NextGameTest, AsksSeldomAndLoadsAGameOnce) {
    for (int times = 0; times < 10; ++times) button.UpdateData();
    // Ten calls in a row ask once, and the ten seconds after them bring one more question. The tag
    // is the same both times, so the game is not loaded again.
    EXPECT_EQ(hub.questions, 1);
    loop.RunFor(10);
    EXPECT_EQ(hub.questions, 2);
    EXPECT_EQ(downloads.number, 1);
}

TEST_F(NextGameTest, AnEndedGameIsClosedOnTheWay) {
    Refresh();
    const Guid ended = games.CurrentGameGuid();
    games.CurrentGame().Data->MetaGameInfos.GameEnded = true;
    button.click();
    // Within the click the ended game stays the current one. Archiving it and going on to the next
    // follow in a later frame.
    EXPECT_EQ(games.CurrentGame().Data->Id, ended) << "others still need it";
    loop.RunFrame();
    EXPECT_EQ(hub.archived, ended);
    EXPECT_EQ(screen.chosen, Guid(2, 2));
    games.SetCurrentGameGuid(screen.chosen);
    EXPECT_FALSE(games.Find(ended));
}

}  // namespace
}  // namespace ulvar
