/*
 * Puts questions straight to the panels of a game room, answers them by mouse, key or gamepad, and
 * checks which request this leaves in the queue. The fixture opens a saved game and pauses
 * playback, so that Answer can take the request out and turn it into text. Between steps the loop
 * has to run for a while, because panels slide in and out. Many tests put a panel aside or cover
 * it with the history, as the bar then has to offer the same choices and lead to the same answer.
 */
#include "client/commands/core/AnswerCommands.h"
#include "client/commands/core/EngineCommands.h"
#include "client/commands/display/Advice.h"
#include "client/elements/Words.h"
#include "client/game/decisions/BrainstoneSwitches.h"
#include "rules/protocol/AnswerSignals.h"
#include "tests/client/support/GameRoomTest.h"
#include "tests/support/NewGames.h"

#include <QTest>

namespace ulvar {
namespace {

/// Questions of the rules, put to the person at this device. The answers stay where they can be read.
class DecisionPanelsTest : public GameRoomTest {
protected:
    explicit DecisionPanelsTest(bool compact = false) : GameRoomTest(compact) {
        me = Open("round-4").PlayerGuidsSorted[0];
        room.Actions.AnyActionDone();
        // Answer depends on this pause: with playback running, a request could leave the queue
        // before it is read.
        services.Queues.SetMessagePlaybackPause(true);
    }
    /// In words, such as "2", "yes" or "4 0 1".
    std::string Answer() {
        const auto request = std::dynamic_pointer_cast<RequestCommand>(services.Queues.NextRequest());
        // Whatever else is waiting goes too, so that the next question of the same test starts
        // with empty queues. The request itself lives on through the pointer held here.
        services.Queues.ClearQueues();
        if (!request) return "nothing";
        // Stays empty for a signal of another kind. That differs from "nothing", so tests that
        // only want some answer still pass.
        std::string text;
        if (const auto* number = dynamic_cast<RequestCompleteIntegerSignal*>(request->Given.get())) {
            text = std::to_string(number->Integer);
        } else if (const auto* yes = dynamic_cast<RequestCompleteBooleanSignal*>(request->Given.get())) {
            text = yes->Boolean ? "yes" : "no";
        } else if (const auto* list = dynamic_cast<RequestCompleteIntegerListSignal*>(request->Given.get())) {
            // Each number is followed by a space, the last one too: 0, 0, 0 and 1 become "0 0 0 1
            // ".
            for (const int part : list->List.value()) text += std::to_string(part) + ' ';
        }
        return text;
    }
    static ActionPtr Gain(ResourceList gains) {
        const auto action = std::make_shared<GainResourceAction>();
        action->ResourcesAndAmounts = std::move(gains);
        return action;
    }
    // The gains are known to the tests by their index: Gain0 charges 3, Gain1 charges 1 and Gain2
    // brings 2 tokens. Two charges and one gain of tokens are needed, since only the order between
    // the two kinds matters.
    void AskForOrder() {
        room.PowerOrder.DoSelectPowerOrder(me, {Gain({{Resource::PowerAmount, 3}}), Gain({{Resource::PowerAmount, 1}}),
                                                Gain({{Resource::PowerToken, 2}})});
    }
    void Wait() { loop.RunFor(0.5); }
    /// Presses the button that asks by gamepad, then the others.
    void PressByPad(const std::function<void()>& ask, const std::vector<Gamepad::Button>& buttons) {
        // The question is asked by a button of the bar, so that the gamepad already has a focus
        // when the panel opens.
        room.Bar.Select(this, {.Title = "Form", .Commit = {.Text = "Form", .Act = ask}});
        loop.RunFor(1);
        // The stick is pushed for one frame and let go before the focus is set, as a stick still
        // held could move the focus on.
        inputType.Pad().Stick = {0.3, 0};
        loop.RunFrame();
        inputType.Pad().Stick = {};
        focus.GoTo(Find("Confirm"));
        loop.RunFor(1);
        inputType.Pad().Press(Gamepad::Button::A);
        for (const Gamepad::Button button : buttons) {
            // The wait comes before each press, because the press before it may have opened or
            // changed a panel.
            loop.RunFor(1);
            inputType.Pad().Press(button);
        }
        loop.RunFor(1);
    }

    Guid me;
};

TEST_F(DecisionPanelsTest, PowerFromANeighbour) {
    room.ChargePower.DoCharge(2, 3);
    Wait();
    Look("question-charge");
    Click("Decline");
    EXPECT_EQ(Answer(), "no");

    // Put aside, the bar has the choices.
    room.ChargePower.DoCharge(2, 3);
    Wait();
    // From here on the panel is out of the way, and the "Accept" that is clicked below belongs to
    // the bar.
    Click("aside");
    Wait();
    Look("question-aside");
    Click("Accept");
    EXPECT_EQ(Answer(), "yes");
    EXPECT_FALSE(room.ChargePower.Shown());
}

TEST_F(DecisionPanelsTest, TheBarSaysAllThatComes) {
    Player& player = Current().Players[me];
    // The faction and its institute are what add the token to the text expected below.
    player.Faction = Faction::Vazerod;
    player.Resources[Resource::PlanetaryInstitute] = 1;
    // The first number is the price in points and the second the power: 1 and 2 read as 2 power
    // for 1 point.
    room.ChargePower.DoCharge(1, 2);
    room.ChargePower.PutAside(true);
    EXPECT_EQ(room.Bar.Choices().at(0).Text, "Charge 2 power and gain a token for 1 point");
    room.ChargePower.accept();
    room.PowerOrder.DoSelectPowerOrder(me, {Gain({{Resource::PowerAmount, 2}}), Gain({{Resource::PowerToken, 1}})});
    room.PowerOrder.PutAside(true);
    // Choice 0 is the first gain still open, the charge of 2.
    EXPECT_EQ(room.Bar.Choices().at(0).Price, QList<EffectPart>({{"power-gain", "2"}}));
}

TEST_F(DecisionPanelsTest, GainsInOrder) {
    AskForOrder();
    Wait();
    Click("Gain2");
    // One of three gains has its place, and the order can't be confirmed before all have one.
    EXPECT_FALSE(Find("ConfirmOrder")->isEnabled());
    Look("question-order");
    // Gain2 is in place already. Gain0 comes second, Place1 takes it out again, and Gain1 and
    // Gain0 follow, which makes the order 2, 1, 0.
    for (const char* gain : {"Gain0", "Place1", "Gain1", "Gain0"}) {
        Wait();
        Click(gain);
    }
    Wait();
    Click("ConfirmOrder");
    // The answer names only the gain that comes first. What is left, 1 and 0, are both charges, so
    // no reply is kept for a later question.
    EXPECT_EQ(Answer(), "2");
    EXPECT_FALSE(room.PowerOrder.HasReply()) << "among charges the order makes no difference";
}

TEST_F(DecisionPanelsTest, TheBarGoesOnWithTheOrderThatWasBegunInThePanel) {
    AskForOrder();
    for (const char* gain : {"Gain0", "Gain2"}) {
        Wait();
        Click(gain);
    }
    // The history covers the panel, so the remaining gain has to be taken from the bar.
    room.History.Show();
    Wait();
    // Measured while Gain0 and Gain2 are gone, and compared below with the place when only Gain0
    // is gone.
    const QPoint place = Middle("Gain1");
    Click("Gain1");
    EXPECT_EQ(Answer(), "0");
    // After Gain0, tokens and a charge are left. Their order matters, so it is kept as the reply
    // to the next question.
    EXPECT_TRUE(room.PowerOrder.HasReply());

    // Without this the kept reply could answer the question that is asked again here.
    room.PowerOrder.ClearCommittedEntries();
    AskForOrder();
    Wait();
    Click("Gain0");
    Wait();
    Look("question-order-in-bar");
    EXPECT_EQ(Middle("Gain1"), place) << "the next gain doesn't come to lie below the pointer";
    // On the bar the second gain is enough, because only one order is possible for the last.
    Click("Gain2");
    EXPECT_EQ(Answer(), "0");
}

TEST_F(DecisionPanelsTest, EnterPutsAllGainsInOrderAndThenConfirms) {
    inputType.TakeKeys();
    AskForOrder();
    loop.RunFor(1);
    // Three presses place the gains from the top, and the fourth confirms. Gain0 comes first,
    // hence the answer "0".
    for (int i = 0; i < 4; i++) {
        Press(Qt::Key_Return);
        loop.RunFor(1);
    }
    EXPECT_EQ(Answer(), "0");
}

TEST_F(DecisionPanelsTest, AGamepadPutsAllGainsInOrderAndThenConfirms) {
    PressByPad([this] { AskForOrder(); }, std::vector(4, Gamepad::Button::A));
    EXPECT_EQ(Answer(), "0");
}

TEST_F(DecisionPanelsTest, AGamepadGoesOnWithTheGainThatWasTakenOut) {
    PressByPad([this] { AskForOrder(); }, {Gamepad::Button::A});
    focus.GoTo(Find("Place0"));
    // The first press takes Gain0 out, three more place all gains, and the fifth confirms. Which
    // gain comes first is left open.
    for (int i = 0; i < 5; i++) {
        loop.RunFor(1);
        inputType.Pad().Press(Gamepad::Button::A);
    }
    loop.RunFor(1);
    EXPECT_NE(Answer(), "nothing");
}

/// The button that was pressed before has become the one that ends the turn, which is off.
TEST_F(DecisionPanelsTest, AGamepadLeadsFromAClosedQuestionToItsChoices) {
    PressByPad([this] { room.Federations.DoSelectFederationToken(me); }, {Gamepad::Button::B});
    EXPECT_FALSE(room.Federations.Shown());
    EXPECT_EQ(focus.GetCurrentSelected()->objectName(), "FederationToken0");
}

/// At the quickest speed each answer brings the next question at once, at the same place.
TEST_F(DecisionPanelsTest, QuickAnswersAreAllHeard) {
    // Clicks go to a fixed point and not to a named button, so they hit whatever lies there at
    // that moment.
    const auto click = [this](QPoint place) { QTest::mouseClick(&scene.Window(), Qt::LeftButton, {}, place); };
    const auto halfASecond = [this] {
        Picture();
        loop.RunFor(0.5);
        Picture();
    };
    room.ChargePower.DoCharge(2, 3);
    halfASecond();
    // Measured once. The clicks that follow fail if a later question puts its button elsewhere.
    const QPoint accept = Middle("Accept");
    for (int i = 0; i < 2; i++) {
        click(accept);
        EXPECT_EQ(Answer(), "yes") << i;
        room.ChargePower.DoCharge(2, 3);
        halfASecond();
    }
    click(accept);

    ActionList gains;
    for (int i = 1; i <= 5; i++) gains.push_back(Gain({{Resource::PowerAmount, i}}));
    room.PowerOrder.DoSelectPowerOrder(me, gains);
    halfASecond();
    const QPoint top = Middle("Gain0");
    // Of five gains four are taken at the same point, so after each click the next open gain has
    // to move up to the top. The number still open goes from 4 to 1.
    for (int left = 4; left > 0; left--) {
        click(top);
        EXPECT_EQ(room.PowerOrder.Open().size(), left);
        halfASecond();
    }
}

TEST_F(DecisionPanelsTest, PowerForResources) {
    room.TerranResources.DoTerranResourceExchange(me, 4);
    Wait();
    Look("question-resources");
    EXPECT_FALSE(Find("ConfirmCounts")->isEnabled());
    room.TerranResources.PutAside(true);
    // Nothing has been chosen yet, so this confirmation must not close the question.
    room.TerranResources.confirm();
    EXPECT_TRUE(room.TerranResources.InView()) << "it tells how much is left";
    room.TerranResources.Counters()[0]->SetValue(4);
    // Counter 0 has used up all 4 power, so nothing is left for counter 3.
    EXPECT_EQ(room.TerranResources.Counters()[3]->MaxValue, 0);
    // Has to come before the next line, since counter 3 can't rise while counter 0 holds all the
    // power.
    room.TerranResources.Counters()[0]->SetValue(0);
    room.TerranResources.Counters()[3]->SetValue(1);
    Wait();
    Click("ConfirmCounts");
    EXPECT_EQ(Answer(), "0 0 0 1 ");
}

TEST_F(DecisionPanelsTest, TheBarCountsWithThePanel) {
    // Checks both directions: 2 set on the panel has to show in the bar, and one more in the bar
    // has to make 3 on the panel. The panel therefore needs room for at least 3.
    const auto expectTheSameCount = [this](GamePanelBase& panel, Counter& onPanel) {
        onPanel.SetValue(2);
        panel.PutAside(true);
        Counter& inBar = *room.Bar.Counters().at(0);
        EXPECT_EQ(inBar.Value(), 2);
        inBar.plus();
        EXPECT_EQ(onPanel.Value(), 3);
    };
    room.TerranResources.DoTerranResourceExchange(me, 6);
    expectTheSameCount(room.TerranResources, *room.TerranResources.Counters()[0]);
    room.Dialog.ShowMessage({.CounterText = "Tiles", .CounterMax = 6});
    expectTheSameCount(room.Dialog, *room.Dialog.HowMany());
}

TEST_F(DecisionPanelsTest, OneOfSeveralGains) {
    room.Bonus.DoSelectBonusResource(
        me, {Gain({{Resource::QIC, 1}}), Gain({{Resource::Credits, 4}}), Gain({{Resource::Score, 3}})},
        "From the scenario");
    Wait();
    Click("Bonus1");
    Wait();
    Look("question-bonus");
    EXPECT_TRUE(room.Bar.Choices().isEmpty()) << "they stand on the panel";
    Click("ConfirmBonus");
    // A late choice must neither bring the choices back to the bar nor change the answer that was
    // confirmed.
    room.Bonus.choose(0);
    EXPECT_TRUE(room.Bar.Choices().isEmpty()) << "the panel is sliding away";
    EXPECT_EQ(Answer(), "1");
}

TEST_F(DecisionPanelsTest, WhatTheBarListsIsTakenAtOnce) {
    Current().AvailableFactions = {Faction::Rarudir};
    const std::pair<const char*, std::function<void()>> questions[] = {
        {"faction", [&] { room.FactionChoice.DoSelectFaction(me); }},
        {"booster", [&] { room.Rounds.DoSelectRoundBooster(me); }},
        {"track", [&] { room.Research.DoSelectResearchArea(me, false); }},
        {"tile", [&] { room.Research.DoSelectTechTile(me); }},
        {"tile to cover", [&] { room.FactionBoard.DoSelectStandardTechTile(me); }},
        {"token", [&] { room.Federations.DoSelectFederationToken(me); }},
    };
    for (const auto& [thing, ask] : questions) {
        ask();
        // With the panels hidden and the history in their place, the choices have to stand in the
        // bar. The question must be asked before that, or its panel would open on top.
        room.Panels.HideAll(ports::GamePanelManager::Group::Full);
        room.History.Show();
        ASSERT_FALSE(room.Bar.Choices().isEmpty()) << thing;
        room.Bar.choose(0);
        EXPECT_NE(Answer(), "nothing") << thing;
    }
}

TEST_F(DecisionPanelsTest, SwitchesAnswerForTheBrainstone) {
    BrainstoneSwitches switches;
    // The page gets a pointer, not a copy, so a click on it changes the very object that is asked
    // below.
    Show("Ulvar.Game", "BrainstoneOptions", {{"switches", QVariant::fromValue(&switches)}, {"width", 300}});
    Click("Use the brainstone as a token");
    // Only the switch for tokens was turned on. Spending is a switch of its own and still says no.
    switches.DoSpendBrainstone(me);
    EXPECT_EQ(Answer(), "no");
    switches.DoUseBrainstoneAsTokenLost(me);
    EXPECT_EQ(Answer(), "yes");
}

TEST_F(DecisionPanelsTest, YesOrNoThatHelpDoesNotHide) {
    room.Dialog.DoYesOrNo(me, "Spend the brainstone", "Do you want to pay with the brainstone?");
    bool isRead = false;
    const auto help = [&] {
        // The toggle is read when the message is confirmed, so isRead tells both that this
        // happened and that the toggle was on by then.
        room.Dialog.ShowMessage({.Title = "Spending power",
                                 .Text = "Tokens that you spend go back to bowl 1.",
                                 .Confirm = [&] { isRead = room.Dialog.IsToggleOn(); },
                                 .ToggleText = "Don't show again",
                                 .DisplayOnly = true});
        Wait();
    };
    // The question is still open, and has to stay in front. The same help is shown again below,
    // when nothing is waiting.
    help();
    Look("question-yes-no");
    Click("Yes");
    EXPECT_EQ(Answer(), "yes");
    EXPECT_FALSE(room.Dialog.Shown());
    help();
    Look("question-help");
    Click("Don't show again");
    Click("Got it");
    EXPECT_TRUE(isRead);
    // Closing a help must not send anything to the rules.
    EXPECT_EQ(Answer(), "nothing");
}

TEST_F(DecisionPanelsTest, AFreeStepToTheTopNamesTheTrackAndWhatItTakes) {
    Player& player = Current().Players[me];
    // The two lists belong together by index. Only the second token is green, so it is the one
    // that the text has to name.
    player.FederationTileIds = {0, 1};
    player.FederationsGreen = {false, true};
    const auto step = std::make_shared<AdvanceResearchAction>();
    step->restrictedTrack = true;
    step->trackIndex = ResearchArea::Navigation;
    const auto offer = std::make_shared<OptionalAction>();
    offer->Action = step;
    // Executed directly, because playback of the queues is paused.
    InteractionOptionalCommand(me, offer).Execute();
    EXPECT_TRUE(room.Dialog.Text().contains("Navigation")) << room.Dialog.Text().toStdString();
    EXPECT_TRUE(room.Dialog.Text().contains(Words::FederationToken(1))) << room.Dialog.Text().toStdString();
}

TEST_F(DecisionPanelsTest, OnlyAQuestionStaysWhenSomethingElseComes) {
    const auto tell = [this](const char* title) { room.Dialog.ShowMessage({.Title = title, .DisplayOnly = true}); };
    const auto warn = [this] { room.Dialog.ShowMessage({.Title = "Sure?", .DisplayOnly = true, .Warning = true}); };
    const auto title = [this] { return room.Dialog.Shown() ? room.Dialog.Open().Title.toStdString() : "nothing"; };
    // A help gives way to the next help, and then to the warning.
    for (const char* help : {"Power", "Income"}) {
        tell(help);
        EXPECT_EQ(title(), help);
    }
    warn();
    EXPECT_EQ(title(), "Sure?");
    room.Dialog.DoYesOrNo(me, "Burn?", "");
    tell("Power");
    warn();
    EXPECT_EQ(title(), "Burn?") << "the game waits for the answer";
    // This must reach the question and not the messages that came after it. Those were dropped and
    // not put in line, as the empty title below shows.
    room.Dialog.Confirm();
    EXPECT_EQ(Answer(), "yes");
    EXPECT_EQ(title(), "nothing");
    tell("Tiles");
    CloseHelp();
    EXPECT_EQ(title(), "nothing") << "the tile has been taken";
}

// Runs only its own tests on the compact layout. Those of the base fixture aren't repeated for it.
struct DecisionsOnPhonesTest : DecisionPanelsTest {
    DecisionsOnPhonesTest() : DecisionPanelsTest(true) {}
};

TEST_F(DecisionsOnPhonesTest, HintsCanBeToldToStayAway) {
    room.Dialog.ShowMessage({.Title = "Spending power",
                             .Text = "Tokens that you spend go back to bowl 1.",
                             .ToggleText = "Don't show again",
                             .DisplayOnly = true});
    Wait();
    Click("Don't show again");
    Look("question-help-mobile");
    // Turning the toggle must not close the message, which still has to be confirmed.
    EXPECT_TRUE(room.Dialog.IsToggleOn());
    EXPECT_TRUE(room.Dialog.Shown());
}

}  // namespace
}  // namespace ulvar
