/*
 * Puts the questions of the rules to players and checks where they arrive: on the person's screen,
 * with the computer, or as a mere prompt that somebody else is busy. Put executes one question and
 * returns what the screen was told to show, and TakeAnswer reads the waiting answer from the
 * dispatcher without carrying it out. The entry of the current game and the switches of the
 * doubles for computer and plan steer the way a question takes. Where waiting, order or failure
 * matters, the tests go through port and the frame loop instead.
 */
#include "client/commands/core/AnswerCommands.h"
#include "client/commands/core/EngineCommands.h"
#include "client/core/Texts.h"
#include "client/ports/board/Board.h"
#include "client/ports/commands/ComputerSeats.h"
#include "client/ports/game/Panels.h"
#include "client/ports/game/Planning.h"
#include "client/ports/identity/People.h"
#include "client/ports/tutorial/Tutorial.h"
#include "rules/content/ContentBuilder.h"
#include "rules/engine/TypeSwitch.h"
#include "rules/protocol/AnswerSignals.h"
#include "tests/client/support/GameTest.h"
#include "tests/client/support/PersonsScreen.h"
#include "tests/support/FirstTurn.h"
#include "tests/support/NewGames.h"

namespace ulvar {
namespace {

/// The first turn of a game of two, a person on this device and a computer. Questions are put one by one; answers wait
/// in the queue.
class QuestionsTest : public GameTest {
protected:
    struct Computer : ports::AIHolder {
        bool AlwaysAI() const override { return playsAll; }
        void Execute(const Question& question) override { asked.push_back(question); }
        // Makes the computer answer for seats that are played on this device, too. It has no
        // effect on those of other people online.
        bool playsAll = false;
        std::vector<Question> asked;
    };
    // Keeps the last text and flag until the next call. Tests that check that nothing was said
    // therefore set or reset them beforehand.
    struct Prompt : ports::CallToActionManager {
        void SetCallToAction(const QString& text, bool wait) override {
            shown = text;
            isWaiting = wait;
        }
        QString shown;
        bool isWaiting = false;
    };
    struct Plan : ports::PlanningModeManager {
        bool Planning() const override { return isOn; }
        bool Executing() const override { return isPlayed; }
        Promise<bool> ExecutePlanning() override { return wantsToPlay; }
        bool isOn = false;
        bool isPlayed = false;
        // Resolved to false by default, so questions go straight on to the person. A test that
        // puts in an open promise holds them up until it resolves it.
        Promise<bool> wantsToPlay = Resolved(false);
    };
    QuestionsTest() {
        FirstTurn start({Faction::Revorov, Faction::Zivav});
        // Points into the collection of open games, so what a test changes here is what the
        // commands see.
        game = &Show(std::move(start.game), me, true);
    }

    /// Puts a question, and tells what is asked on screen.
    std::string Put(InteractionCommand&& question) {
        // The command must be finished when Execute returns. A question that waits for a decision,
        // as about a plan, would fail here and has to go through the dispatcher.
        EXPECT_TRUE(question.Execute().IsResolved());
        return screen.Take();
    }

    /// The answer that waits, in words.
    std::string TakeAnswer() {
        // Both casts look at the same request at the head of the queue. The shared pointer keeps
        // it alive when the queues are cleared below, and with nothing waiting both are null,
        // which gives "none".
        const auto request = std::dynamic_pointer_cast<RequestCommand>(dispatcher.NextRequest());
        const bool isEndOfTurn = std::dynamic_pointer_cast<RequestEndTurnCommand>(dispatcher.NextRequest()) != nullptr;
        dispatcher.ClearQueues();
        if (isEndOfTurn) return "end of turn";
        if (!request) return "none";
        std::string answer;
        TypeSwitch<HalvexBaseSignal>()
            .Case<RequestCompleteBooleanSignal>([&](const auto& given) { answer = given.Boolean ? "yes" : "no"; })
            .Case<RequestCompleteIntegerSignal>([&](const auto& given) { answer = std::to_string(given.Integer); })
            .Case<RequestCompleteIntegerListSignal>([&](const auto& given) {
                // Each number is followed by a space, so a list of 1 and 2 reads "1 2 ".
                for (const int number : *given.List) answer += std::to_string(number) + " ";
            })
            .Case<RequestCompleteEnumListSignal>([&](const auto& given) {
                for (const Enumerated choice : *given.EnumeratedActions) answer += NameOf(choice);
            })
            .Switch(*request->Given);
        return answer;
    }

    // The 1 needn't suit the question. The tests look only at whether an answer waits, and nothing
    // carries it out.
    void GiveAnyAnswer() { port.RequestCompleteInteger(me, 1, game->Id); }

    const Guid me = SeatId(0);
    const Guid opponent = SeatId(1);
    Game* game = nullptr;
    Computer computer;
    Prompt prompt;
    Plan plan;
    PersonsScreen screen;
};

TEST_F(QuestionsTest, WhoIsAsked) {
    enum Party { Person, ComputerPlayer, Elsewhere };
    // Each row describes one seat, me, from four sides. A seat in both lists is left to the person
    // in an online game, and computerPlaysAll counts only where the person's seat is played here.
    struct {
        const char* what;
        bool isLocalGame;
        bool isPersonsSeat;
        bool isComputersSeat;
        bool computerPlaysAll;
        Party asked;
    } const cases[] = {
        {"person", true, true, false, false, Person},
        {"computer", true, false, true, false, ComputerPlayer},
        {"nobody's seat in a local game", true, false, false, false, Elsewhere},
        {"online opponent", false, false, false, false, Elsewhere},
        {"online computer", false, false, true, false, Elsewhere},
        {"online computer, played here", false, true, true, false, Person},
        {"the computer plays for the person", false, true, false, true, ComputerPlayer},
        {"but not for others", false, false, false, true, Elsewhere},
    };
    for (const auto& [what, isLocalGame, isPersonsSeat, isComputersSeat, computerPlaysAll, party] : cases) {
        SCOPED_TRACE(what);
        GameData& entry = games.CurrentGame();
        entry.IsLocal = isLocalGame;
        entry.LocalPlayers = isPersonsSeat ? std::vector{me} : std::vector<Guid>();
        entry.AiPlayers = isComputersSeat ? std::vector{me} : std::vector<Guid>();
        computer.playsAll = computerPlaysAll;
        computer.asked.clear();
        // Would otherwise still be set from the row before and hide a prompt that never came.
        prompt.isWaiting = false;

        EXPECT_EQ(Put(InteractionBuildMineCommand(me, 1, 2)), party == Person ? "Mine 1 2" : "");
        // Shows nothing through Put even for the person, so the empty string proves little. What
        // counts are the flag and the number of questions below, which is two for the computer:
        // this one and the mine.
        EXPECT_EQ(Put(InteractionFormFederationCommand(me)), "");
        EXPECT_EQ(prompt.isWaiting, party != Person);
        EXPECT_EQ(computer.asked.size(), party == ComputerPlayer ? 2u : 0u);
        if (party == ComputerPlayer) {
            // The mine was asked for with the numbers 1 and 2; the second has to reach the
            // computer as the bonus range.
            EXPECT_EQ(computer.asked.at(0).BonusRange, 2);
        }
        if (party == Elsewhere) {
            EXPECT_EQ(prompt.shown, Translate("CallToAction/WaitForOpponent"));
        }
    }
}

TEST_F(QuestionsTest, WhatTheScreenHasAnsweredIsNotAsked) {
    // Plays a screen that has its answer ready when the question comes. Each reply serves once:
    // the first mine is answered without being shown, the second one is put to the person.
    const auto reply = [&](const auto&) { GiveAnyAnswer(); };
    replies.Add<InteractionBuildMineCommand>(reply);
    replies.Add<InteractionConvertTransdimCommand>(reply);
    replies.Add<InteractionAdvanceResearchCommand>(reply);
    replies.Add<InteractionSelectActionCommand>(reply);

    EXPECT_EQ(Put(InteractionBuildMineCommand(me, 0, 0)), "");
    EXPECT_EQ(TakeAnswer(), "1");
    EXPECT_EQ(Put(InteractionBuildMineCommand(me, 0, 0)), "Mine 0 0");
    EXPECT_EQ(Put(InteractionConvertTransdimCommand(me)), "");
    EXPECT_EQ(prompt.shown, Translate("CallToAction/FinishVessaProject"));
    EXPECT_EQ(TakeAnswer(), "1");
    // Its answer isn't taken, so it still waits in the queue while the next two questions are put.
    EXPECT_EQ(Put(InteractionAdvanceResearchCommand(me)), "");

    // Another request doesn't answer these.
    EXPECT_EQ(Put(InteractionPlaceLostPlanetCommand(me)), "LostPlanet");
    EXPECT_EQ(Put(InteractionGainTechTileCommand(me)), "GainTile");
    // While a plan is being played, the same two questions no longer reach the screen.
    plan.isPlayed = true;
    EXPECT_EQ(Put(InteractionPlaceLostPlanetCommand(me)), "");
    EXPECT_EQ(Put(InteractionGainTechTileCommand(me)), "");
    EXPECT_EQ(Put(InteractionPlayerTurnCommand(me)), "");
}

TEST_F(QuestionsTest, EveryTurnWaitsForThePressThatEndsIt) {
    screen.Hurry();
    for (const GamePhase phase : {GamePhase::ActionPhase, GamePhase::PassiveCharging}) {
        game->GamePhase = phase;
        EXPECT_EQ(Put(InteractionEndTurnCommand(me)), "Commit") << "although nothing was asked before";
    }
}

TEST_F(QuestionsTest, WhileAllBidTheBarNamesThoseWhoStillHaveTo) {
    // Online, the opponent's questions are answered elsewhere, so what this person sees of them is
    // just the prompt.
    games.CurrentGame().IsLocal = false;
    game->GamePhase = GamePhase::FactionAuctionPhase;
    game->AwaitingInputFromPlayers = {me, opponent};
    // Set by hand, so that any command that replaces it too early is noticed.
    prompt.shown = "Bid for the factions";
    Put(InteractionFactionBidCommand(opponent, {}));
    Put(InteractionEndTurnCommand(opponent));
    EXPECT_EQ(prompt.shown, "Bid for the factions") << "which this person is asked";
    game->AwaitingInputFromPlayers = {opponent};
    game->AwaitingEndTurnFromPlayers = {me};
    Put(InteractionFactionBidCommand(opponent, {}));
    EXPECT_EQ(prompt.shown, "Bid for the factions") << "until this person has ended the turn";
    game->AwaitingEndTurnFromPlayers.clear();
    // The prompt changes here and not at a question: the person's turn is over, and the one player
    // still awaited is named.
    DisplayPlayerTurnEndedCommand(me).Execute();
    EXPECT_EQ(prompt.shown, "Still bidding: Player 2");
}

TEST_F(QuestionsTest, PlannedMovesAreOfferedFirst) {
    int failures = 0;
    // Counts over the whole test, so the 2 at its end also rules out failures in the steps before.
    QObject::connect(&dispatcher, &Dispatcher::commandFailed, [&] { failures++; });
    for (const bool playsPlan : {true, false}) {
        const Deferred<bool> wantsToPlay;
        plan.wantsToPlay = wantsToPlay;
        port.InteractionRotateSector(me);
        port.InteractionGainFederationToken(me);
        loop.RunFrame();
        // Neither question shows yet. The first waits for the decision about the plan, and the
        // second waits behind it.
        EXPECT_EQ(screen.Take(), "");
        wantsToPlay.Resolve(playsPlan);
        // If the plan is played, it answers the first question and only the second is shown. If
        // not, the person gets the first, then the press that commits it, then the second.
        EXPECT_EQ(screen.Take(), playsPlan ? "GainToken" : "RotateSector, Commit, GainToken");
    }

    using content::Gain;
    plan.wantsToPlay = Resolved(true);
    const ActionList income{Gain({{Resource::PowerToken, 1}}), Gain({{Resource::PowerAmount, 4}})};
    EXPECT_NE(Put(InteractionSelectActionCommand(me, income)), "") << "no plan begins with it";

    // The question ends even if the person cannot be asked any more.
    const Deferred<bool> wantsToPlay;
    plan.wantsToPlay = wantsToPlay;
    port.InteractionPlayerTurn(me);
    port.InteractionGainFederationToken(me);
    loop.RunFrame();
    // The game is gone from the screen while the decision is open. Both questions then fail, but
    // they must leave the queues, or nothing after them would ever be played.
    games.SetCurrentGameGuid(Guid::Empty);
    wantsToPlay.Resolve(false);
    EXPECT_EQ(failures, 2);
    EXPECT_TRUE(dispatcher.AreQueuesEmpty());
}

TEST_F(QuestionsTest, ATurnIsAnnouncedOnce) {
    struct Overlays : ports::UlvarOverlaysManager {
        // The promise is never resolved, so the test also shows that a turn doesn't wait for its
        // announcement to end.
        Promise<> AnimateNewTurn(const Player&) override { return shown += "somebody's ", Deferred<>(); }
        Promise<> AnimateYourTurn() override { return shown += "yours ", Deferred<>(); }
        std::string shown;
    } overlays;
    struct Identity : ports::HalvexIdentityManager {
        Guid HalvexId() const override { return SeatId(0); }
    } identity;

    for (const bool isLocal : {true, false}) {
        games.CurrentGame().IsLocal = isLocal;
        for (const Guid& player : {me, opponent}) {
            port.DisplayChangeCurrentPlayer(player);
            port.InteractionPlayerTurn(player);
            // The repeated question belongs to the same turn. Eight questions in four turns must
            // lead to four announcements.
            port.InteractionPlayerTurn(player);
            loop.RunFrame();
        }
    }
    // In a local game even the person's turn is announced by player, since several people may
    // share the device. Only online does seat 0, the user's own, get "yours".
    EXPECT_EQ(overlays.shown, "somebody's somebody's yours somebody's ");
    EXPECT_EQ(screen.TakeUndoPoints(), "can undo, fixed, can undo, fixed");
}

TEST_F(QuestionsTest, SelectionsComeInThreeForms) {
    using namespace content;
    const ActionPtr power = Gain({{Resource::PowerAmount, 4}});
    const ActionPtr token = Gain({{Resource::PowerToken, 1}});
    const ActionPtr mine = Do<BuildMineAction>().With(&BuildMineAction::RangeBonus, 3);
    const ActionPtr project = Do<StartVessaProjectAction>();
    const ActionPtr qic = Gain({{Resource::QIC, 2}});
    const ActionPtr credits = Gain({{Resource::Credits, 8}});
    const ActionPtr ore = Gain({{Resource::Ore, 2}});
    // Each row gives the choices, the panel expected for them and the undo point. A single choice,
    // as in the second row, leaves nothing to ask.
    struct {
        ActionList actions;
        const char* asked;
        const char* undoPoints;
    } const cases[] = {
        {{token, power}, "PowerOrder", "can undo"},
        {{power}, "", ""},
        {{mine, project}, "MineOrProject 0 3 0 1", ""},
        {{project, mine}, "MineOrProject 0 3 1 0", ""},
        {{ore, credits}, "Bonus", ""},
        {{qic, ore, credits}, "Bonus", ""},
    };
    for (const auto& [actions, asked, undoPoints] : cases) {
        EXPECT_EQ(Put(InteractionSelectActionCommand(me, actions)), asked);
        EXPECT_EQ(screen.TakeUndoPoints(), undoPoints);
    }

    // Otherwise the computer would be asked for the opponent. With its seat played by nobody here,
    // only the prompt can tell what is going on.
    games.CurrentGame().AiPlayers.clear();
    Put(InteractionSelectActionCommand(opponent, {token, power}));
    EXPECT_EQ(prompt.shown, Translate("CallToAction/OpponentPowerOrder"));
}

TEST_F(QuestionsTest, PanelsGetTheirNumbers) {
    EXPECT_EQ(Put(InteractionAcceptPowerCommand(me, 1)), "Charge 0 1");
    EXPECT_EQ(Put(InteractionGainTerranResourcesCommand(me, 5)), "TerranResources 5");
    EXPECT_EQ(Put(InteractionUpgradeLowestResearchCommand(me)), "LowestArea");

    EXPECT_EQ(Put(InteractionZivavVessaPhaseCommand(me, 3)), "Number 3");
    // The panel was given 3, and the person settles for 2; the answer has to carry the person's
    // number, not the panel's.
    screen.Confirm(2);
    EXPECT_EQ(TakeAnswer(), "2");
}

TEST_F(QuestionsTest, TheTutorialPaysForItsOwnSeat) {
    struct Tutorial : ports::TutorialManager {
        bool InTutorial() const override { return isOn; }
        bool isOn = false;
    } tutorial;
    // Takes the opponent's seat from the computer, so that the tutorial alone decides whether its
    // exchanges come to this screen.
    games.CurrentGame().AiPlayers.clear();
    EXPECT_EQ(Put(InteractionExchangeBeforeBuyingCommand(me, {})), "Exchanges");
    EXPECT_EQ(Put(InteractionExchangeBeforeBuyingCommand(opponent, {})), "");
    // Outside the tutorial this question passes in silence, without even the prompt to wait.
    EXPECT_EQ(prompt.shown, "");
    tutorial.isOn = true;
    EXPECT_EQ(Put(InteractionExchangeBeforeBuyingCommand(opponent, {})), "Exchanges");
    computer.playsAll = true;
    EXPECT_EQ(Put(InteractionExchangeBeforeBuyingCommand(me, {})), "");
    // Exactly one: the computer gets the last question, and none of the three before it had gone
    // there.
    EXPECT_EQ(computer.asked.size(), 1u);
}

}  // namespace
}  // namespace ulvar
