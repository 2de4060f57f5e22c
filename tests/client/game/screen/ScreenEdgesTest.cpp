#include "client/commands/core/EngineCommands.h"
#include "client/commands/core/MessageManager.h"
#include "client/core/Options.h"
#include "client/foundation/dialogs/YesNoActionPanelManager.h"
#include "client/foundation/input/InputTypeHelper.h"
#include "client/foundation/input/Steering.h"
#include "client/foundation/transitions/Tweener.h"
#include "client/game/panels/ActionBarManager.h"
#include "client/game/screen/ActionIndicator.h"
#include "client/game/screen/BoardButtons.h"
#include "client/game/screen/Shortcuts.h"
#include "client/game/screen/TurnTimer.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/game/History.h"
#include "client/ports/game/Players.h"
#include "client/ports/identity/People.h"
#include "client/ports/menu/Profile.h"
#include "client/tutorial/learn/LearnManager.h"
#include "tests/client/support/GameTest.h"
#include "tests/client/support/PlatformStandIn.h"
#include "tests/client/support/ScreenTest.h"
#include "tests/support/NewGames.h"

#include <QKeyEvent>

namespace ulvar {
namespace {

/// An online game of three, in which the person at this device has the first seat.
class OnlineGameTest : public GameTest {
protected:
    OnlineGameTest() : game(Show(ReadyToStart(SettingsFor(3)), me, false)) {
        game.MetaGameInfos.GameType = GameType::Casual;
    }
    struct Account : ports::HalvexIdentityManager {
        Guid HalvexId() const override { return SeatId(0); }
    };

    // Has to stand before the game, which is a reference set in the constructor with the help of
    // this id.
    const Guid me = SeatId(0);
    Account account;
    Game& game;
};

TEST_F(OnlineGameTest, TheTimerCountsForWhomTheGameWaits) {
    PlatformStandIn platform;
    int claims = 0;
    bool isReached = false;
    // Counts the claims that get as far as the platform. While isReached is false they are
    // rejected, like a claim that never arrived.
    platform.On(GameCalls::EndGameBecauseOfDueTime, [&](const GuidSignal&) {
        claims++;
        return isReached ? Resolved(GameCommandReplySignal()) : Rejected(GameCommandReplySignal());
    });
    struct Dialog : ports::YesNoActionPanelManager {
        Promise<bool> Show(const Question& question) override {
            // Keeps the text of messages that leave no choice. Real questions are not kept, and
            // all get a yes at once.
            if (question.OnlyTells) told = question.Text.toStdString();
            return Resolved(true);
        }
        std::string told;
    } dialog;
    // The third player has no due time, which is not the same as one that has run out.
    game.MetaGameInfos.PlayerDueTimes.Remove(SeatId(2));
    TurnTimer timer;
    // Sets whom the game waits for and how many seconds this person and the second player have
    // left, then returns all the timer says as one text. The frame takes no time, so the seconds
    // come out exactly as given.
    const auto let = [&](std::vector<Guid> awaited, std::int64_t myTime, std::int64_t othersTime) {
        game.AwaitingInputFromPlayers = std::move(awaited);
        const DateTime now = FrameLoop::UtcNow();
        game.MetaGameInfos.PlayerDueTimes.Set(me, now + TimeSpan::FromSeconds(myTime));
        game.MetaGameInfos.PlayerDueTimes.Set(SeatId(1), now + TimeSpan::FromSeconds(othersTime));
        loop.RunFrame(0);
        return (timer.Text() + (timer.IsYours() ? " yours" : "") + (timer.CanClaimVictory() ? " claim" : ""))
            .toStdString();
    };
    const int hour = 3600;
    for (const GameType type : {GameType::Competition, GameType::Ranked, GameType::Casual}) {
        game.MetaGameInfos.GameType = type;
        // 7 hours, 5 minutes and 9 seconds are left, written with two digits each. A competition
        // shows no time at all.
        EXPECT_EQ(let({SeatId(1)}, 0, 7 * hour + 5 * 60 + 9), type == GameType::Competition ? "" : "07:05:09");
    }
    // If the user is among those awaited, their own time counts and not the 60 seconds of the
    // other. Hours go on past 24 instead of turning into days.
    EXPECT_EQ(let({SeatId(1), me}, 123 * hour + 41, 60), "123:00:41 yours");
    EXPECT_EQ(let({me}, -1, 60), "Time is up yours");
    EXPECT_EQ(let({SeatId(2)}, 60, 60), "") << "nobody has told how long";
    // The player without a due time is passed over, and the other is one second late, so the
    // victory can be claimed.
    EXPECT_EQ(let({SeatId(2), SeatId(1)}, 60, -1), "Time is up claim");

    QString& noKicksBefore = Options<ConnectionOptions>().NoKicksBefore;
    // Far in the future, so the claim ends in a message and the platform hears nothing. The date
    // further down is long past and no longer holds claims back.
    noKicksBefore = "2999-12-31 18:00";
    timer.ClaimVictory();
    EXPECT_EQ(claims, 0);
    EXPECT_EQ(dialog.told, "Until 31 December 2999, 18:00, nobody can lose a game by being late.");
    noKicksBefore = "2020-12-31 18:00";
    timer.ClaimVictory();
    EXPECT_EQ(let({SeatId(1)}, 60, -1), "Time is up claim") << "it has not arrived";
    isReached = true;
    timer.ClaimVictory();
    noKicksBefore.clear();
    // The rejected claim and the accepted one. The one stopped by the date never got there.
    EXPECT_EQ(claims, 2);
    EXPECT_EQ(let({SeatId(1)}, 60, -1), "Time is up");
    // An accepted claim hides the button, but not for good: after 121 seconds it can be pressed
    // again if the game still waits.
    loop.RunFor(121);
    EXPECT_TRUE(timer.CanClaimVictory());
    timer.ClaimVictory();
    struct : ports::MainGameScreenManager {
        GameStage Stage() const override { return stage; }
        GameStage stage = GameStage::Loading;
    } screen;
    // The timer has to see the stage Loading for a frame. Going on to Playing then makes it forget
    // the claim made just before.
    loop.RunFrame();
    screen.stage = GameStage::Playing;
    EXPECT_EQ(let({SeatId(1)}, 60, -1), "Time is up claim") << "the game was loaded again";

    YesNoActionPanelManager question;
    timer.ClaimVictory();
    loop.RunFor(1);
    EXPECT_TRUE(question.Active());
    // The game waits for the user now, so the claim has lost its ground and its question must
    // close by itself.
    let({me}, 60, -1);
    loop.RunFrame();
    EXPECT_FALSE(question.Active()) << "the other player has moved after all";

    games.CurrentGame().Data->MetaGameInfos.GameType = GameType::Local;
    EXPECT_EQ(let({SeatId(1)}, 60, 60), "");
}

TEST_F(OnlineGameTest, StripsSayWhatOpponentsDoBeforeItIsShown) {
    struct Strips : ports::PlayerInfoManager {
        struct Strip : ports::PlayerInfoController {
            void ShowAction(const QString& sign, const ActionPtr& action) override {
                // Writes the sign first and, where an action comes with it, its name after " of ",
                // so that one text covers both.
                shown = sign.toStdString() + (action ? " of " + std::string(NameOf(action->EnumeratedId)) : "");
            }
            std::string shown;
        };
        // Makes a strip for a player at the first call. Entries of a std::map keep their address,
        // so the pointer stays good when others are added.
        ports::PlayerInfoController* FindPlayerInfo(const Guid& id) override { return &strips[id]; }
        std::map<Guid, Strip> strips;
    } strips;
    // Never finishes, as nobody resolves its promise. Commands behind it stay in the queue, which
    // is where the indicator has to find them.
    struct Slow : ICommand {
        Promise<> Execute() override { return Deferred<>(); }
    };
    ActionIndicator indicator;
    game.GamePhase = GamePhase::ActionPhase;
    dispatcher.TryDisplay(std::make_shared<Slow>());
    dispatcher.TryDisplay(std::make_shared<DisplayBuildMineCommand>(me, Coordinate()));
    dispatcher.TryDisplay(std::make_shared<DisplayAdvanceResearchCommand>(SeatId(1), ResearchArea::Science, 2));
    loop.RunFor(0.1);
    // The user's own move waits in the queue too, but it is not announced. It must not hide the
    // opponent's move behind it either.
    EXPECT_EQ(strips.strips[me].shown, "");
    EXPECT_EQ(strips.strips[SeatId(1)].shown, "track-science");

    // The slow command would block the queue for ever, so it has to be thrown out before the next
    // case.
    dispatcher.EmptyQueues();
    dispatcher.TryDisplay(std::make_shared<Slow>());
    dispatcher.TryDisplay(std::make_shared<DisplayExhaustActionCommand>(SeatId(1), game.QICActions.at(0)));
    loop.RunFor(0.1);
    EXPECT_EQ(strips.strips[SeatId(1)].shown, "qic-action of Act2qVP_types");

    game.Players[SeatId(1)].Faction = Faction::ZizOvid;
    dispatcher.EmptyQueues();
    dispatcher.TryDisplay(std::make_shared<Slow>());
    dispatcher.TryDisplay(std::make_shared<DisplayUpgradeToAcademyCommand>(SeatId(1), Coordinate(), true));
    loop.RunFor(0.1);
    EXPECT_EQ(strips.strips[SeatId(1)].shown, "academy-credits");

    dispatcher.EmptyQueues();
    indicator.Hide(true);
    // Gives the strip time to be cleared after hiding; the text of the academy would still be
    // there otherwise.
    loop.RunFor(2);
    EXPECT_EQ(strips.strips[SeatId(1)].shown, "");
}

TEST_F(ScreenTest, KeysAndRoundButtonsOpenThePartsOfAGame) {
    struct Tabs : ports::GameTabsManager {
        void OnResearchTabClicked() override { log += "research "; }
        void OnHistoryTabClicked() override { log += "history "; }
        void OnInfoLayerClicked() override { log += "labels "; }
        void OnUndoClicked() override { log += "undo "; }
        std::string log;
    } tabs;
    // Within this test the name hides the game of the rules, which is therefore written
    // ulvar::Game further down.
    struct Game : ports::MainGameScreenManager {
        explicit Game(std::string& notes) : log(notes) {}
        void ToMenuView() override { log += "menu ", isOpen = !isOpen; }
        void ToggleChatView() override { log += "chat "; }
        void ShowSmallProfile(int seat, bool) override {
            // Translates the seat into the id of the player, so the test can tell whose card was
            // opened.
            card.shown = GameHolder::Instance().CurrentGame().Data->PlayerGuidsSorted[seat];
        }
        struct Card : ports::SmallProfileManager {
            Guid ShownFor() const override { return shown; }
            void Close() override { shown = {}; }
            Guid shown;
        } card;
        std::string& log;
        bool isOpen = false;
    } screen(tabs.log);
    struct Dialog : ports::YesNoActionPanelManager {
        // Leaves the question open for ever, so any attempt to leave would stay visible in isOpen.
        Promise<bool> Show(const Question&) override { return isOpen = true, Deferred<bool>(); }
        void Hide() override { isOpen = false; }
        bool Active() const override { return isOpen; }
        bool isOpen = false;
    } dialog;
    ports::LPManager messages;
    GameHolder games;
    const MessageManager port;
    scene.SetReferenceResolution({1920, 1080});
    games.SetGame(std::make_shared<ulvar::Game>(ReadyToStart(SettingsFor(3))));
    games.SetCurrentGameGuid(SettingsFor(3).GameId);

    Tweener frame;
    BoardButtons buttons;
    const ActionBarManager bar;
    const InputTypeHelper inputType;
    const FocusManager focus;
    const Steering steering;
    const Shortcuts keys(frame, bar);
    Show("Ulvar.Game", "RoundButtons",
         {{"frame", QVariant::fromValue(&frame)}, {"manager", QVariant::fromValue(&buttons)}});
    frame.Enter();
    loop.RunFor(0.5);
    SavePicture("round-buttons");
    for (const char* button : {"Menu", "Chat", "History", "Labels"}) Click(button);
    // Takes the log and empties it in one step, so the next check sees new calls alone.
    EXPECT_EQ(std::exchange(tabs.log, {}), "menu chat history labels ");

    // The click on the round button has turned this on. Escape is checked below from a closed
    // menu.
    screen.isOpen = false;
    {
        // While this lives, a moment of the past is on screen. Z would undo and must do nothing,
        // whereas W just opens a part to look at. The end of the block brings the present back.
        struct : ports::HistoryPanelManager {
            GamePtr Moment() const override { return std::make_shared<ulvar::Game>(); }
        } history;
        for (const Qt::Key key : {Qt::Key_Z, Qt::Key_W}) Press(key);
        EXPECT_EQ(std::exchange(tabs.log, {}), "research ") << "the past can only be looked at";
    }
    for (const Qt::Key key : {Qt::Key_W, Qt::Key_P, Qt::Key_I}) Press(key);
    EXPECT_EQ(std::exchange(tabs.log, {}), "research chat labels ");

    // The first press opens the menu and the second closes it.
    for (const bool isOpen : {true, false}) {
        Press(Qt::Key_Escape);
        EXPECT_EQ(screen.isOpen, isOpen);
        EXPECT_FALSE(dialog.isOpen) << "nobody wants to leave yet";
    }

    // People can read about each letter. Where some keyboards have Z, others have Y.
    const struct : ports::Platform {
        bool IsOnline() const override { return true; }
    } platform;
    LearnManager learn;
    learn.Init(LearnManager::Filter::Controls);
    QString listed = "Y";
    // Takes titles of a single character, as longer ones do not name a letter key. Y is put in by
    // hand, because the list does not have it.
    for (const LearnEntry& control : learn.Controls()) listed += control.Title.size() == 1 ? control.Title : "";
    for (char letter = 'A'; letter <= 'Z'; letter++) {
        // Qt gives the keys A to Z the same codes as the capital letters, so the letter can serve
        // as the key. The loop checks both ways: listed letters must be accepted and the others
        // left alone.
        QKeyEvent press(QEvent::KeyPress, letter, {});
        QCoreApplication::sendEvent(scene.Window().contentItem(), &press);
        EXPECT_EQ(press.isAccepted(), listed.contains(QChar(letter))) << letter;
    }

    // Who sits there; the same key closes it again.
    tabs.log.clear();
    // F1 opens the card of the first seat and F3 goes on to the third, which has index 2. With a
    // card open, W must not reach the research below.
    for (const Qt::Key key : {Qt::Key_F1, Qt::Key_F3, Qt::Key_W}) Press(key);
    EXPECT_EQ(screen.card.shown, games.CurrentGame().Data->PlayerGuidsSorted[2]);
    Press(Qt::Key_F3);
    EXPECT_TRUE(screen.card.shown.IsEmpty());
    EXPECT_EQ(tabs.log, "") << "the keys are not for what lies below";
}

}  // namespace
}  // namespace ulvar
