#include "client/game/screen/MainGameScreenManager.h"

#include "client/commands/core/Lifecycle.h"
#include "client/commands/lifecycle/SavedGames.h"
#include "client/core/Texts.h"
#include "client/elements/PlayerNames.h"
#include "client/ports/board/Board.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/game/Actions.h"
#include "client/ports/game/Chat.h"
#include "client/ports/game/End.h"
#include "client/ports/identity/People.h"
#include "client/ports/menu/Options.h"
#include "client/ports/menu/Profile.h"
#include "client/ports/menu/Start.h"
#include "client/stage/Scene.h"
#include "rules/protocol/AnswerSignals.h"
#include "rules/protocol/StoredGame.h"
#include "tests/client/support/GameTest.h"
#include "tests/client/support/PlatformStandIn.h"
#include "tests/support/FirstTurn.h"
#include "tests/support/NewGames.h"

#include <QTemporaryDir>

namespace ulvar {
namespace {

/// The first turn of a game of two, and it is that of the person at this device.
class GameScreenTest : public GameTest {
protected:
    struct Options : ports::OptionsManager {
        void SetSpeed(int value) override { speed = value; }
        int speed = 0;
    };
    struct Chat : ports::GameChatManager {
        bool Shown() const override { return shown; }
        void SetShown(bool value) override { shown = value; }
        bool shown = false;
    };
    // Puts a new game on screen and returns it as it is at that moment. A test that has another
    // game set must read games.CurrentGame().Data instead of this reference. The frame at the end
    // lets the first question reach the list that LastQuestion reads.
    Game& Open(bool isLocal) {
        FirstTurn start({Faction::Revorov, Faction::Zivav});
        Game& game = Show(std::move(start.game), me, isLocal);
        screen.InitGameScreen();
        screen.LoadInteraction(games.CurrentGame().Data);
        loop.RunFrame();
        return game;
    }
    // Answers in the name of this person for the game on screen, then runs a frame so that the
    // answer is worked through before the next line. An empty list is an answer too.
    void Give(const std::vector<Enumerated>& choices) {
        port.RequestCompleteEnumList(me, choices, games.CurrentGameGuid());
        loop.RunFrame();
    }
    // Needs at least one question so far, as back() on an empty list is undefined. The list is a
    // history, so a kind found here may belong to a question long answered.
    QuestionKind LastQuestion() const { return seats.Asked.back().Kind; }

    const Guid me = SeatId(0);
    // The board stands before the screen because members are built in this order and the screen
    // takes the board in its constructor.
    ports::MapViewController board;
    MainGameScreenManager screen{board};
    Options options;
    Chat chat;
    PlatformStandIn hub;
};

TEST_F(GameScreenTest, UndoReturnsToTheSamePointAgainAndAgain) {
    Open(false);
    // Such an answer belongs to the turn, but to nothing that can be undone.
    games.CurrentGame().Unsent = {std::make_shared<RequestCompleteBooleanSignal>(games.CurrentGameGuid(), true)};
    // Set before the reset point: a number that changes after it would rule out undoing, as the
    // next test shows.
    games.CurrentGame().Data->MetaGameInfos.CurrentMessageSequence = 7;
    screen.SetResetPoint(true);
    // What undo returns to, written out as text, so that one comparison covers all that a saved
    // game holds.
    const std::string before = SaveGame(*screen.LastStadium());

    // The second round begins where the first undo ended, without a new reset point, so undoing
    // must leave the old one usable.
    for (int times = 0; times < 2; ++times) {
        Give({Enumerated::PlayerAdvanceResearch});
        Give({});
        // One answer was there before the reset point and two calls of Give add one each, which
        // makes three. After the undo the first alone is left.
        EXPECT_EQ(games.CurrentGame().Unsent.size(), 3u);
        ASSERT_TRUE(screen.CanUndo());
        // The click does not finish the undo; that happens while the loop runs. The answer sent in
        // between must leave no trace in the game or among the unsent ones.
        screen.OnUndoClicked();
        // Too late: the question is about to go.
        port.RequestCompleteInteger(me, +ResearchArea::Economy, games.CurrentGameGuid());
        loop.RunFor(0.1);
        EXPECT_EQ(SaveGame(*games.CurrentGame().Data), before);
        EXPECT_EQ(games.CurrentGame().Unsent.size(), 1u);
        EXPECT_EQ(LastQuestion(), QuestionKind::PlayerTurn);
    }

    // Looks the game up at each call, as an undo may put another one in its place. Without the
    // "auto&" the lambda would return a copy, and Set would change nothing in the game.
    const auto dueTimes = [this]() -> auto& { return games.CurrentGame().Data->MetaGameInfos.PlayerDueTimes; };
    // Comes after the reset point, so the stored state does not know these 7 ticks. They survive
    // if undo carries the due times over from the game it replaces.
    dueTimes().Set(me, {7, DateTimeKind::Utc});
    Give({Enumerated::PlayerAdvanceResearch});
    screen.OnUndoClicked();
    loop.RunFor(0.1);
    EXPECT_EQ(dueTimes()[me].Ticks, 7) << "the platform has told the time since, and nobody takes that back";
}

TEST_F(GameScreenTest, SomeMovesCannotBeTakenBack) {
    Open(false);
    EXPECT_FALSE(screen.CanUndo()) << "nothing has been done";
    // Raising the count is enough to make the screen believe that something has been done, without
    // a real move.
    const auto act = [&] { port.NumAnswers++; };
    act();
    EXPECT_TRUE(screen.CanUndo());
    // With false the point is set but closed: even a later answer cannot be undone. The next call
    // with true opens undo again, so each block starts from a fresh point.
    screen.SetResetPoint(false);
    act();
    EXPECT_FALSE(screen.CanUndo()) << "a fixed decision";

    screen.SetResetPoint(true);
    act();
    // The number now differs from that at the reset point, and going back would contradict what
    // the platform already has.
    games.CurrentGame().Data->MetaGameInfos.CurrentMessageSequence++;
    EXPECT_FALSE(screen.CanUndo()) << "the turn is on the platform";

    screen.SetResetPoint(true);
    act();
    // The new game is made from the one on screen, so it is the replacing itself that ends the
    // undo and not another position.
    games.SetGame(CopyToPlayOn(*games.CurrentGame().Data));
    EXPECT_FALSE(screen.CanUndo()) << "the game was loaded anew";

    screen.SetResetPoint(true);
    act();
    // The request for the menu waits in the queue when undo is clicked. Undo must not sweep it
    // away, or the person would be stuck in the game.
    Lifecycle::RequestBackToMenu(false);
    screen.OnUndoClicked();
    EXPECT_NE(dispatcher.NextRequest(), nullptr) << "the way out stays open";
}

TEST_F(GameScreenTest, AsksWhatTheGameWaitsFor) {
    struct Scores : ports::ScoringBoardPanelManager {
        bool Show() override { return shown = true; }
        bool shown = false;
    } scores;
    Game& game = Open(true);
    EXPECT_EQ(LastQuestion(), QuestionKind::PlayerTurn);
    // The same person is awaited, but for ending the turn, and the kind of question must follow
    // from that.
    game.AwaitingEndTurnFromPlayers = {me};
    screen.LoadInteraction(games.CurrentGame().Data);
    loop.RunFrame();
    EXPECT_EQ(LastQuestion(), QuestionKind::EndTurn);

    game.MetaGameInfos.GameEnded = true;
    // The menu is opened on purpose, to see that the end of the game closes it before the scores
    // are shown.
    screen.ToMenuView();
    // Adds up both seats with their factions, so a win counted for either would raise the sum by
    // one. Loading an ended local game must leave it alone.
    const int wins = game.Players[me].Stats.WonAsFaction[Faction::Revorov] +
                     game.Players[SeatId(1)].Stats.WonAsFaction[Faction::Zivav];
    screen.LoadInteraction(games.CurrentGame().Data);
    loop.RunFrame();
    EXPECT_TRUE(scores.shown);
    EXPECT_FALSE(screen.Menu()->Shown());
    EXPECT_EQ(game.Players[me].Stats.WonAsFaction[Faction::Revorov] +
                  game.Players[SeatId(1)].Stats.WonAsFaction[Faction::Zivav],
              wins);
}

TEST_F(GameScreenTest, RankedGamesWithShortTurnsAreFast) {
    // An hour is the border and does not count as short: 59 minutes in a ranked game give speed 3,
    // while 60 give -1. The second case also shows that a 3 from before does not stay. A casual
    // game gets -1 even with 59 minutes.
    struct {
        GameType type;
        int minutes;
        int speed;
    } const cases[] = {{GameType::Ranked, 59, 3}, {GameType::Ranked, 60, -1}, {GameType::Casual, 59, -1}};
    Game& game = Open(false);
    for (const auto& [type, minutes, speed] : cases) {
        game.MetaGameInfos.GameType = type;
        game.MetaGameInfos.TimeForTurn = TimeSpan::FromMinutes(minutes);
        screen.InitGameScreen();
        EXPECT_EQ(options.speed, speed) << NameOf(type) << ' ' << minutes;
    }
}

TEST_F(GameScreenTest, SaysWhoGivesUpWhereSeveralShareTheDevice) {
    struct Dialog : ports::YesNoActionPanelManager {
        // Notes the text, then says no, so that nobody gives up and the same game can be used for
        // the second click.
        Promise<bool> Show(const Question& question) override { return asked = question.Text, Resolved(false); }
        QString asked;
    } dialog;
    const Game& game = Open(true);
    screen.SurrenderClicked();
    EXPECT_EQ(dialog.asked, Translate("Matchmaking/Surrender Popup"));

    // Two people share the device now, so the question must say whom it is about. This person has
    // the turn but stands second in the list, so taking the first local player would give the
    // wrong name.
    games.CurrentGame().LocalPlayers = {SeatId(1), me};
    screen.SurrenderClicked();
    EXPECT_EQ(dialog.asked, Translate("Matchmaking/SurrenderForAll").arg(NameOnScreen(game, game.Players[me])));
}

TEST_F(GameScreenTest, OnlyWhoeverWasAskedGivesUp) {
    struct Dialog : ports::YesNoActionPanelManager {
        // Hands out an answer that is still open, which leaves time for the game to go on between
        // the click and the yes.
        Promise<bool> Show(const Question&) override { return answer; }
        Deferred<bool> answer;
    };
    // Whoever was asked gives up even if the game waits for the other one by then. Once the game
    // has ended, a late yes changes nothing.
    const struct {
        const char* What;
        std::function<void(Game& game)> GoOn;
        bool GivesUp;
    } cases[]{
        {"it is another player's turn by then", [](Game& game) { game.AwaitingInputFromPlayers = {SeatId(1)}; }, true},
        {"the game has ended by then", [](Game& game) { game.MetaGameInfos.GameEnded = true; }, false},
    };
    for (const auto& [what, goOn, givesUp] : cases) {
        SCOPED_TRACE(what);
        // Made anew for each case, as an answer that was resolved once would already be there at
        // the next click.
        const Dialog dialog;
        Game& game = Open(true);
        games.CurrentGame().LocalPlayers = {SeatId(1), me};
        screen.SurrenderClicked();
        goOn(game);
        dialog.answer.Resolve(true);
        loop.RunFor(0.1);
        EXPECT_EQ(game.Players[me].DroppedOut, givesUp);
        EXPECT_FALSE(game.Players[SeatId(1)].DroppedOut);
    }
}

TEST_F(GameScreenTest, OnlyPlayersOfLocalGamesAndLessonsHaveABareCard) {
    struct : ports::SmallProfileManager {
        void Init(const Person& person) override { isBare = person.IsLocal; }
        // Empty until a card is opened. An empty optional equals neither true nor false, so a card
        // that never opens fails in the cases for false as well.
        std::optional<bool> isBare;
    } card;
    struct : ports::ProfileRepo {
        Promise<std::vector<FriendInfo>> MyFriends() override { return Resolved(std::vector<FriendInfo>()); }
    } friends;
    // The game is opened as a local one for all four types. Replay and casual games still expect a
    // full card, so the type decides and not that flag.
    Game& game = Open(true);
    // The copy for a plan has the type of its game.
    for (const auto& [type, isBare] : {std::pair(GameType::Local, true), std::pair(GameType::Tutorial, true),
                                       std::pair(GameType::Replay, false), std::pair(GameType::Casual, false)}) {
        game.MetaGameInfos.GameType = type;
        card.isBare.reset();
        screen.ShowSmallProfile(0, false);
        EXPECT_EQ(card.isBare, isBare) << NameOf(type);
    }
}

TEST_F(GameScreenTest, MenuAndChatTakeTurns) {
    Open(false);
    // First the menu, then the chat. Comparing both at once shows that opening one closes the
    // other.
    const auto open = [this] { return std::pair(screen.Menu()->Shown(), chat.shown); };
    screen.ToMenuView();
    EXPECT_EQ(open(), std::pair(true, false));
    screen.ToggleChatView();
    EXPECT_EQ(open(), std::pair(false, true));
    screen.ToMenuView();
    EXPECT_EQ(open(), std::pair(true, false));
    // A second click on the menu closes it, and the chat that was open before does not come back.
    screen.ToMenuView();
    EXPECT_EQ(open(), std::pair(false, false));

    // Changed while the game is open, so the chat has to look at this flag at the click and not
    // when the screen was set up.
    games.CurrentGame().IsLocal = true;
    screen.ToggleChatView();
    EXPECT_FALSE(chat.shown);
}

TEST_F(GameScreenTest, LeavingEndsOnTheMenu) {
    // All calls write into one string, so the test sees their order as well as their number.
    struct Menu : ports::MenuScreenManager {
        void FullyLoaded(bool toNewGame) override { log += toNewGame ? "new game " : "loaded "; }
        void GoToTab(MenuTab tab) override { log += "tab " + std::to_string(static_cast<int>(tab)) + ' '; }
        Promise<> RunningClicked(const Guid&) override { return log += "running games ", Resolved(); }
        std::string log;
    } menu;
    struct Rewards : ports::AchievementsManager {
        void UnlockQueuedAchievements() override { announced++; }
        int announced = 0;
    } rewards;
    // MenuTab::Count stands for no tab at all: the first two cases log none. Asking for the
    // running games or for a tab makes the menu load without going to a new game.
    struct {
        bool toRunning;
        MenuTab tab;
        const char* end;
    } const cases[] = {{false, MenuTab::Count, "new game "},
                       {true, MenuTab::Count, "loaded running games "},
                       {false, MenuTab::Messages, "loaded tab 9 "}};
    for (const auto& [toRunning, tab, end] : cases) {
        Open(true);
        menu.log.clear();
        screen.EndGame(toRunning, tab);
        loop.RunFor(0.1);
        EXPECT_EQ(menu.log, end);
        EXPECT_EQ(games.CurrentGameOrNull(), nullptr);
        EXPECT_FALSE(screen.CanUndo());
    }
    // One announcement for each of the three games that ended above.
    EXPECT_EQ(rewards.announced, 3);
}

TEST_F(GameScreenTest, PeopleWhoLeaveInTheMiddleOfATurnHearThatItStartsAnew) {
    struct Notices : ports::NotificationsManager {
        void NewNotification(const QString& text, std::function<void()>) override { last = text; }
        QString last;
    } notices;
    const QTemporaryDir disk;
    SavedGames saved(disk.path());
    // Plays leaving and coming back without closing the program. The last notice is wiped first,
    // so an empty text means that nothing was said this time.
    const auto comeBack = [&] {
        notices.last.clear();
        screen.BeginLoading();
        screen.BeginPlaying();
        return notices.last;
    };
    Open(true);
    screen.SetResetPoint(true);
    screen.SaveLocalGame();
    // The game was saved right at the reset point, so no step of the turn is lost and there is
    // nothing to tell.
    EXPECT_EQ(comeBack(), "");
    Give({Enumerated::PlayerAdvanceResearch});
    screen.SaveLocalGame();
    EXPECT_EQ(comeBack(), Translate("Notifications/TurnStartsAnew"));
    // The notice belongs to one return. Coming back again without saving in between stays silent.
    EXPECT_EQ(comeBack(), "");
}

TEST_F(GameScreenTest, NobodyLosesABegunTurnWithoutBeingAsked) {
    struct Dialog : ports::YesNoActionPanelManager {
        Promise<bool> Show(const Question&) override { return questions++, Resolved(answer); }
        int questions = 0;
        bool answer = false;
    } dialog;
    const std::function<void()> waysOut[]{[this] { screen.ToMainMenuClicked(); },
                                          [this] { screen.ToRunningGamesClicked(); },
                                          [this] {
                                              screen.ToGameClicked({2, 2});
                                          }};
    for (const bool isLocal : {true, false}) {
        Open(isLocal);
        for (const auto& leave : waysOut) {
            // Tries one way out and tells whether it worked. If so, it finishes the leaving and
            // opens a new game with its own reset point, ready for the next try. If not, the game
            // stays as it is, with its begun turn.
            const auto leaves = [&] {
                leave();
                if (screen.Stage() != GameStage::Leaving) return false;
                screen.EndGame(false, MenuTab::Count);
                loop.RunFor(0.1);
                Open(isLocal);
                screen.SetResetPoint(true);
                return true;
            };
            dialog.questions = 0;
            screen.SetResetPoint(true);
            EXPECT_TRUE(leaves()) << "nothing has been done";
            EXPECT_EQ(dialog.questions, 0);
            port.NumAnswers++;
            // Online, a begun turn also has answers that have not been sent, so one is put there
            // by hand.
            if (!isLocal) games.CurrentGame().Unsent = {std::make_shared<RequestCompleteBooleanSignal>()};
            dialog.answer = false;
            EXPECT_FALSE(leaves());
            dialog.answer = true;
            EXPECT_TRUE(leaves());
            // One question was answered with no and one with yes. The first way out, with nothing
            // done, asked none.
            EXPECT_EQ(dialog.questions, 2);
            if (isLocal) continue;
            games.CurrentGame().Unsent.clear();
            // A promise that nobody resolves keeps the turn under way for the whole check. Nothing
            // is left to lose here, so the count of questions stays at 2.
            port.LastTurn = TurnOnItsWay{games.CurrentGameGuid(), Deferred<>()};
            EXPECT_TRUE(leaves()) << "the turn is on its way";
            EXPECT_EQ(dialog.questions, 2);
            // Otherwise the next way out would begin with a turn still under way.
            port.LastTurn = {};
        }
    }
}

TEST_F(GameScreenTest, KeepsTheLook) {
    screen.SetRetroLook(true);
    // A second manager, built after the change, has to know the look, so it cannot live in the
    // first one alone.
    EXPECT_TRUE(MainGameScreenManager(board).RetroLook());
}

}  // namespace
}  // namespace ulvar
