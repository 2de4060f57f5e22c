/*
 * Plays the tutorial's chapters from start to end without a screen and checks what the guide
 * allows, refuses and leaves behind. Pupil looks up what the tutorial manager waits for, sends the
 * requests that belong to that step and then reports it as done. Panels stands in for the ports of
 * the game screen, so that undoing, paying and leaving work on the game in GameHolder. The tests
 * alternate clicks with RunFor on the loop, which gives dialogs and animations the time they need.
 */
#include "client/tutorial/lessons/TutorialManager.h"

#include "client/commands/core/AutoReplyManager.h"
#include "client/commands/core/Dispatcher.h"
#include "client/commands/core/EngineCommands.h"
#include "client/commands/core/GameHolder.h"
#include "client/commands/core/MessageManager.h"
#include "client/core/ParameterHolder.h"
#include "client/core/Texts.h"
#include "client/ports/game/Decisions.h"
#include "client/ports/game/Federation.h"
#include "client/ports/game/History.h"
#include "client/ports/game/Screen.h"
#include "client/ports/menu/Start.h"
#include "client/ports/online/PushedMessages.h"
#include "client/stage/Pause.h"
#include "rules/board/Federations.h"
#include "rules/engine/AskAgain.h"
#include "tests/client/support/ClientTest.h"

#include <QRegularExpression>

namespace ulvar {
namespace {

// Looked up anew on each call, since an undo puts another copy of the game into GameHolder.
Game& GameOnScreen() { return *GameHolder::Instance().CurrentGame().Data; }

/// A person who does what the guide waits for, without a screen: the answers are those that the screen would give.
class Pupil {
public:
    explicit Pupil(TutorialManager& tutorial) : tutorial_(tutorial) {}

    /// One click, if there is anything to click.
    void Click() {
        // The dialog comes first: while the guide has something to read or to ask, the click goes
        // there and no step is taken.
        GuideDialog& dialog = tutorial_.Dialog;
        if (dialog.CanContinue()) return dialog.proceed();
        if (dialog.HasYes()) return dialog.answer(true);
        const auto& awaited = tutorial_.Steps.AwaitedSteps();
        // The screen offers nothing while it still shows the last move.
        if (awaited.empty() || !Dispatcher::Instance().AllShown().IsResolved()) return;
        const StepGate::Awaited next = awaited.front();
        // The first awaited step has to be open and one that is not awaited has to be closed.
        // Allows is asked before Take, because Take may already change the game, and Happened
        // follows last, as the guide moves on from there.
        ASSERT_TRUE(tutorial_.Allows(next.What, next.About));
        ASSERT_FALSE(tutorial_.Allows(Step::ScoringPanel, {}));
        Take(next.What, next.About.Number());
        tutorial_.Happened(next.What, next.About);
    }

private:
    // Gathers what a panel would hold until its button is pressed. Unless the log is in view,
    // nothing is sent before a later Confirm step calls Confirm.
    void Choose(Enumerated choice, std::vector<int> answers) {
        choices_ = {choice};
        answers_ = std::move(answers);
        // Beside the log one press acts.
        if (ports::HistoryPanelManager::Instance().InView()) Confirm();
    }

    // Sends the gathered parts in the order in which the game asks for them: the choice, then the
    // single numbers, then the tile. Each part is emptied before its request goes out, so a second
    // Confirm without a new choice sends nothing.
    void Confirm() {
        MessageManager& port = MessageManager::Instance();
        const Game& game = GameOnScreen();
        const Guid& learner = tutorial_.IdOf(LessonSeat::Learner);
        if (!choices_.empty()) port.RequestCompleteEnumList(learner, std::exchange(choices_, {}), game.Id);
        for (int answer : std::exchange(answers_, {})) port.RequestCompleteInteger(learner, answer, game.Id);
        if (!tile_.empty()) port.RequestCompleteIntegerList(learner, std::exchange(tile_, {}), game.Id);
    }

    // Once the main action has been taken, the game waits for a choice, and EndTurn has to be
    // given as that choice before the turn itself can be ended. In other phases, or before a main
    // action, the second request is enough.
    void EndTurn() {
        MessageManager& port = MessageManager::Instance();
        const Game& game = GameOnScreen();
        const Guid& learner = tutorial_.IdOf(LessonSeat::Learner);
        const bool hasActed = game.GamePhase == GamePhase::ActionPhase && game.Players[learner].TakenMainAction;
        if (hasActed) port.RequestCompleteEnumList(learner, {Enumerated::EndTurn}, game.Id);
        port.RequestEndTurn(learner, game.Id);
    }

    // What about means depends on the step: a hex, a research track, an exchange, a number of
    // times, or the Id of a tile or booster. Steps that fall to the default need no request; that
    // Click reports them is enough.
    void Take(Step step, int about) {
        const Game& game = GameOnScreen();
        switch (step) {
        case Step::SelectHex: hex_ = about; break;
        case Step::BuildMine: return Choose(Enumerated::PlayerBuildMine, {hex_});
        // The booster asks two questions. With hex 189 chosen, Confirm sends PlayerBooster, then
        // 0, then 189.
        case Step::BuildMineWithRangeAction: return Choose(Enumerated::PlayerBooster, {0, hex_});
        case Step::UpgradeToTradingStation: return Choose(Enumerated::PlayerBuildTradingStation, {hex_});
        case Step::UpgradeToResearchLab: return Choose(Enumerated::PlayerBuildResearchLab, {hex_});
        case Step::UpgradeToPlanetaryInstitute: return Choose(Enumerated::PlayerBuildPlanetaryInstitute, {hex_});
        case Step::StartVessaProject: return Choose(Enumerated::PlayerStartVessaProject, {hex_});
        case Step::AdvanceResearch:
            // The reply is registered before anything is confirmed, because the question about the
            // track can follow as soon as the choice has been sent. The track is copied into the
            // reply, which outlives this call.
            choices_ = {Enumerated::PlayerAdvanceResearch};
            // The track is asked for when the step has been paid.
            AutoReplyManager::Instance().Add<InteractionAdvanceResearchCommand>([answer = about](const auto& question) {
                MessageManager::Instance().RequestCompleteInteger(question.PlayerId, answer, GameOnScreen().Id);
            });
            // Beside the log it is paid already.
            return ports::HistoryPanelManager::Instance().Shown() ? Confirm() : void();
        case Step::SelectExchange: choices_ = {static_cast<Enumerated>(about)}; break;
        // The number is the total and not an addition: 3 turns the one chosen exchange into three
        // equal entries. SelectExchange must have come before, as front() needs an entry to copy.
        case Step::IncreaseExchange: choices_.resize(static_cast<std::size_t>(about), choices_.front()); break;
        // The step names the tile, while the answer gives its place among the tiles on the
        // research areas.
        case Step::SelectTechTile: tile_ = {1, IndexOf(game.StandardTechsOnResearchAreas, about)}; break;
        case Step::SelectRoundBooster: {
            // The game wants the position in the list instead of the Id: a booster that lies third
            // is answered with 2.
            const auto booster = std::ranges::find(game.RoundBoosters, about, &RoundBooster::Id);
            answers_ = {static_cast<int>(booster - game.RoundBoosters.begin())};
            break;
        }
        case Step::SelectPQSAction: return Choose(static_cast<Enumerated>(about), {});
        case Step::Pass: choices_ = {Enumerated::Pass}; return Confirm();
        case Step::PassivePowerGain:
            // A plain yes, sent at once without passing through Confirm.
            return MessageManager::Instance().RequestCompleteBoolean(tutorial_.IdOf(LessonSeat::Learner), true,
                                                                     game.Id);
        // One call serves these four, because the parts gathered before decide what is sent.
        case Step::ConfirmExchange:
        case Step::ConfirmPayment:
        case Step::ConfirmTechTile:
        case Step::ConfirmRoundBooster: return Confirm();

        case Step::EndTurn: return EndTurn();
        case Step::Undo: return ports::MainGameScreenManager::Instance().OnUndoClicked();
        default: break;
        }
    }

    TutorialManager& tutorial_;
    // Set by SelectHex and read by the building step after it; -1 until a hex has been chosen.
    int hex_ = -1;
    std::vector<Enumerated> choices_;
    std::vector<int> answers_;
    std::vector<int> tile_;
};

/// Whatever the lessons need of the game's screen.
struct Panels {
    // Lets each placed piece take SecondsPerPiece. Pupil takes no step until the dispatcher has
    // shown everything, so a slow board holds the lesson up.
    struct Board : ports::MapViewController {
        Promise<> AnimatePlaceStructure(Coordinate, Structure) override { return Pause(SecondsPerPiece, nullptr); }
        Promise<> AnimatePlaceSatellite(Coordinate, int) override { return Pause(SecondsPerPiece, nullptr); }
        double SecondsPerPiece = 0;
    };
    struct Screen : ports::MainGameScreenManager {
        Board& Map() override { return board; }
        void ToMainMenuClicked() override { EndGame(false, MenuTab::Tutorial); }
        void EndGame(bool, MenuTab) override {
            isLeft = true;
            // Ends the lesson as well; otherwise a loop that waits for InTutorial to turn false
            // would go on.
            ports::TutorialManager::Instance().Reset();
        }
        // Puts the question to the first awaited player again, so the game must be waiting for
        // somebody. The player is announced before the question arrives.
        void LoadInteraction(const GamePtr& game) override {
            const Guid player = game->AwaitingInputFromPlayers.front();
            MessageManager::Instance().DisplayChangeCurrentPlayer(player);
            GameLogicController::AskAgain(*game, player, MessageManager::Instance());
        }
        // A copy, because play goes on in the game on screen and would change the point to return
        // to.
        void SetResetPoint(bool) override { undoPoint = CopyToPlayOn(GameOnScreen()); }
        void OnUndoClicked() override {
            // Commands still in the queues belong to the game that is being given up, so they go
            // before the old state returns. That state is copied once more, which keeps undoPoint
            // unplayed for another undo.
            Dispatcher::Instance().EmptyQueues();
            LoadInteraction(GameHolder::Instance().SetGame(CopyToPlayOn(*undoPoint)).Data);
        }
        Board board;
        GamePtr undoPoint;
        bool isLeft = false;
    } screen;
    struct Payment : ports::PaymentPanelManager {
        // An empty list stands for no exchange: the learner pays with what is there, and the game
        // need not wait for a panel.
        void DoExchangesBeforeBuying(const Guid& player, const ResourceList&) override {
            MessageManager::Instance().RequestCompleteEnumList(player, {}, GameOnScreen().Id);
        }
    } payment;
    struct History : ports::HistoryPanelManager {
        bool Shown() const override { return shown; }
        bool Show() override { return shown = true; }
        void Hide() override { shown = false; }
        bool shown = false;
    } history;
    struct Federations : ports::FederationsPanelManager {
        // Works out the suggestions for the current player directly from the rules, with caches
        // that last for one call.
        std::vector<std::vector<int>> SuggestedFederations() const override {
            Game& game = GameOnScreen();
            const FederationCaches caches;
            return MapController::TopThreeFederations(game, game.Players[game.CurrentPlayer], caches);
        }
    } federations;
};

class LessonsTest : public ClientTest {
protected:
    /// Until its end. No step takes longer than half a minute.
    void PlayLesson(int number) {
        // Runs one chapter and fails when its progress stands still for too long.
        port.DisplayStartTutorial(number);
        // The board may still show the last move of the lesson before.
        loop.RunFor(6);
        ASSERT_TRUE(tutorial.InTutorial());
        QString step;
        for (double seconds = 0; tutorial.InTutorial(); seconds += 0.25) {
            // The exchange stores the new progress and hands back the former one. When they differ
            // a new step has begun and its time starts at 0, so the limit holds for each step and
            // not for the chapter.
            if (std::exchange(step, tutorial.Progress()) != tutorial.Progress()) seconds = 0;
            ASSERT_LT(seconds, 30) << step.toStdString();
            pupil.Click();
            loop.RunFor(0.25);
        }
    }

    ports::LPManager messages;
    GameHolder games;
    Dispatcher dispatcher;
    AutoReplyManager replies;
    MessageManager port;
    Panels panels;
    // Declared before pupil, which keeps a reference to it, and after the managers and panels,
    // which therefore outlive it.
    TutorialManager tutorial;
    Pupil pupil{tutorial};
};

TEST_F(LessonsTest, EachIsPlayedToItsEndHoweverLongTheBoardTakes) {
    int failures = 0;
    QObject::connect(&dispatcher, &Dispatcher::commandFailed, [&] { failures++; });
    // Each chapter is played with pieces that appear at once and with pieces that take 5 seconds,
    // so a lesson may not rely on either.
    for (const int seconds : {0, 5}) {
        panels.screen.board.SecondsPerPiece = seconds;
        for (int chapter = 0; chapter < Lessons::NumberOfChapters; chapter++) {
            SCOPED_TRACE("chapter " + std::to_string(chapter) + ", " + std::to_string(seconds) + " s for each piece");
            // Cleared, so that the mark checked below, "Tutorial0" for chapter 0, comes from this
            // run and not from an earlier one.
            Prefs() = {};
            PlayLesson(chapter);
            EXPECT_EQ(Prefs().GetInt(QString("Tutorial%1").arg(chapter), 0), 1);
            // The count is not reset between chapters, so one failed command shows up in those
            // that follow too.
            EXPECT_EQ(failures, 0);
        }
    }
}

TEST_F(LessonsTest, OnlyTheAwaitedStepIsAllowedAndLeavingLeavesNoTrace) {
    port.DisplayStartTutorial(1);
    loop.RunFor(3);
    // Reads on until the guide wants something done; up to then Click can only turn pages.
    while (tutorial.Steps.AwaitedSteps().empty()) {
        pupil.Click();
        loop.RunFor(0.25);
    }
    EXPECT_EQ(tutorial.Progress(), "PlanetaryPlanning: FilterMines1");
    EXPECT_TRUE(tutorial.Allows(Step::FilterMines, {}));
    EXPECT_FALSE(tutorial.Allows(Step::FilterUpgrades, {}));
    EXPECT_FALSE(tutorial.Allows(Step::SelectHex, 189));
    // A step that was not awaited is reported anyway, and the progress must not move.
    tutorial.Happened(Step::SelectHex, 189);
    EXPECT_EQ(tutorial.Progress(), "PlanetaryPlanning: FilterMines1");

    for (const int steps : {3, 4}) {  // While the learner acts, and while the guide speaks.
        port.DisplayStartTutorial(1);
        loop.RunFor(3);
        for (int i = 0; i < steps; i++) {
            pupil.Click();
            loop.RunFor(4);
        }
        tutorial.Reset();
        // The same step was refused during the lesson. After Reset the game is free again.
        EXPECT_TRUE(tutorial.Allows(Step::FilterUpgrades, {}));
        // Long enough for anything the lesson had still planned, which must not bring the guide
        // back.
        loop.RunFor(20);
        EXPECT_FALSE(tutorial.Dialog.BlocksScreen());
        EXPECT_FALSE(tutorial.Dialog.Panel()->IsShown());
        EXPECT_EQ(tutorial.Progress(), "");
    }
}

TEST_F(LessonsTest, WhoeverLooksAroundClosesWhatIsOpen) {
    port.DisplayStartTutorial(4);
    loop.RunFor(3);
    while (tutorial.InTutorial() && tutorial.Progress() != "VictoryWheresThePoints: Federations") {
        pupil.Click();
        loop.RunFor(0.25);
    }
    // While federations are awaited, another panel may be opened and closed again. Each step is
    // reported before the next is asked about, as closing makes sense once a panel is open.
    for (const Step step : {Step::RoundPanel, Step::ClosePanel, Step::ResearchPanel}) {
        EXPECT_TRUE(tutorial.Allows(step, {})) << static_cast<int>(step);
        tutorial.Happened(step, {});
    }
}

TEST_F(LessonsTest, WithoutItsGameALessonLeadsBackToTheMenu) {
    // No game belongs to this chapter, so the lesson has to leave through the screen, which sets
    // isLeft.
    port.DisplayStartTutorial(99);
    loop.RunFor(1);
    EXPECT_TRUE(panels.screen.isLeft);
    EXPECT_FALSE(tutorial.InTutorial());
}

TEST_F(LessonsTest, TextsGoOnWhenTheyHaveBeenRead) {
    ParameterHolder::GUIMovementDuration = 0.5;
    const auto read = tutorial.Dialog.Read(QStringList(20, "word").join(' '));
    // Twenty words are not yet read after 3.2 seconds, so this press has no effect. A tenth of a
    // second later the text may be left.
    loop.RunFor(3.2);
    tutorial.Dialog.proceed();
    EXPECT_FALSE(tutorial.Dialog.CanContinue());
    loop.RunFor(0.1);
    EXPECT_TRUE(tutorial.Dialog.CanContinue());
    tutorial.Dialog.proceed();
    // A second press directly after the first changes nothing. The promise is resolved neither by
    // the first nor by the second, but within 0.6 seconds, which covers the movement of 0.5.
    tutorial.Dialog.proceed();
    EXPECT_FALSE(read.IsResolved());
    loop.RunFor(0.6);
    EXPECT_TRUE(read.IsResolved());
}

TEST(LessonTextsTest, AreShort) {
    // First and last number of each group, both included.
    for (const auto& [first, last] : {std::pair{0, 21}, {100, 110}, {200, 226}, {300, 316}, {400, 419}, {500, 523}}) {
        for (int text = first; text <= last; text++) {
            // Padded with zeros to three digits: 7 becomes "Tutorial/Tutorial_007".
            const QString term = QString("Tutorial/Tutorial_%1").arg(text, 3, 10, QChar('0'));
            ASSERT_TRUE(HasText(term)) << term.toStdString();
            EXPECT_LE(Translate(term).split(QRegularExpression("\\s+")).size(), 40) << term.toStdString();
        }
    }
}

}  // namespace
}  // namespace ulvar
