#include "client/commands/display/Advice.h"

#include "client/commands/core/EngineCommands.h"
#include "client/core/Texts.h"
#include "client/ports/game/Decisions.h"
#include "client/ports/game/History.h"
#include "client/ports/game/Panels.h"
#include "client/ports/game/Planning.h"
#include "client/ports/game/Screen.h"
#include "client/ports/tutorial/Tutorial.h"
#include "tests/client/support/GameTest.h"
#include "tests/support/NewGames.h"

namespace ulvar {
namespace {

class AdviceTest : public GameTest {
protected:
    // Keeps the latest message and stays open until a test closes it. Confirming closes it before
    // the message's own function runs, so that function may open another; a message without one is
    // allowed.
    struct Dialog : ports::DialogPanelManager {
        bool Shown() const override { return shown; }
        void ShowMessage(const Message& message) override {
            open = message;
            shown = true;
        }
        const Message& Open() const override { return open; }
        bool IsToggleOn() const override { return isToggleOn; }
        void Confirm() {
            shown = false;
            if (open.Confirm) open.Confirm();
        }
        Message open;
        bool shown = false;
        bool isToggleOn = false;
    };
    struct Tutorial : ports::TutorialManager {
        bool InTutorial() const override { return isOn; }
        bool isOn = false;
    };
    struct History : ports::HistoryPanelManager {
        bool Shown() const override { return isOn; }
        bool isOn = false;
    };
    struct Screen : ports::MainGameScreenManager {
        bool AutoConfirm() const override { return isOn; }
        bool isOn = false;
    };
    struct Plan : ports::PlanningModeManager {
        bool Executing() const override { return isPlayed; }
        bool isPlayed = false;
    };

    AdviceTest() { Show(ReadyToStart(SettingsFor(2)), me, true); }

    // Returns whether a dialog came up and closes it in the same step, so several calls in a row
    // do not influence each other.
    bool Warns(const Guid& player = SeatId(0)) {
        port.DisplayWarning(player, WarningType::BurningBrainstone);
        loop.RunFrame();
        return std::exchange(dialog.shown, false);
    }
    // Leaves the dialog open, unlike the check for warnings, because some tests go on to confirm
    // it. Whoever calls it again has to close the dialog first, or the old one would count.
    bool Helps(InGameHelpType type) {
        port.DisplayInGameHelp(me, type);
        loop.RunFrame();
        return dialog.shown && !dialog.open.Warning;
    }

    const Guid me = SeatId(0);
    Dialog dialog;
    Tutorial tutorial;
    History history;
    Screen screen;
    Plan planning;
};

TEST_F(AdviceTest, IsForPeopleWhoWatchTheGame) {
    EXPECT_TRUE(Warns());
    EXPECT_FALSE(Warns(SeatId(1)));
    // Every one of these conditions must be enough by itself to silence both kinds of advice, so
    // each is switched off again before the next.
    for (bool* reason : {&tutorial.isOn, &history.isOn, &screen.isOn, &planning.isPlayed}) {
        *reason = true;
        EXPECT_FALSE(Warns());
        EXPECT_FALSE(Helps(InGameHelpType::GainTechTile));
        *reason = false;
    }
}

TEST_F(AdviceTest, AllWarningsOfAMoveShareOneDialog) {
    port.DisplayWarning(me, WarningType::BurningBrainstone);
    port.DisplayWarning(me, WarningType::SpendTokenFromBowl3);
    // The help arrives in the same frame as the warnings but must not appear in their dialog:
    // title and text below consist of the warnings and the closing question.
    port.DisplayInGameHelp(me, InGameHelpType::GainTechTile);
    loop.RunFrame();
    EXPECT_EQ(dialog.open.Title,
              Translate("Warnings/BurningBrainstoneTitle") + ", " + Translate("Warnings/SpendTokenFromBowl3Title"));
    EXPECT_EQ(dialog.open.Text, Translate("Warnings/BurningBrainstone") + "\n\n" +
                                    Translate("Warnings/SpendTokenFromBowl3") + "\n\n" +
                                    Translate("Warnings/AreYouSure"));

    struct Tabs : ports::GameTabsManager {
        void OnUndoClicked() override { undone++; }
        int undone = 0;
    } tabs;
    // Cancelling the warning takes the move back, exactly once although two warnings shared the
    // dialog.
    dialog.open.Cancel();
    EXPECT_EQ(tabs.undone, 1);
}

TEST_F(AdviceTest, HelpIsReadOnce) {
    const InGameHelpType type = InGameHelpType::SelectRoundBooster;
    EXPECT_TRUE(Helps(type));
    // Closed without confirming, so the help does not count as read and must come again.
    dialog.shown = false;
    EXPECT_TRUE(Helps(type)) << "nobody has read it yet";
    dialog.Confirm();
    EXPECT_FALSE(Helps(type));
    EXPECT_FALSE(Prefs().HasKey("HideHelpSelectRoundBooster")) << "it comes again when the program has started anew";

    EXPECT_TRUE(Helps(InGameHelpType::FactionBid));
    // With the toggle on, confirming also writes a preference, which outlasts the running program.
    // Without it, the help is just kept quiet for now.
    dialog.isToggleOn = true;
    dialog.Confirm();
    EXPECT_EQ(Prefs().GetInt("HideHelpFactionBid", 0), 1);
    // The stored preference is enough, even for a help text that has not been shown in this run.
    Prefs().SetInt("HideHelpRotateSector", 1);
    EXPECT_FALSE(Helps(InGameHelpType::RotateSector));
}

TEST_F(AdviceTest, PeopleReadWhatConcernsThem) {
    const Guid other = SeatId(1);
    // Sent for the other seat, which is not the one at this device. Help on a phase of the game is
    // shown all the same.
    port.DisplayInGameHelp(other, InGameHelpType::IncomePhase);
    loop.RunFrame();
    EXPECT_EQ(dialog.open.Title, Translate("Help/IncomePhaseTitle")) << "everybody gets it";

    games.CurrentGame().LocalPlayers = {me, other};
    for (const Guid& next : {me, other}) {
        dialog.shown = false;
        // Help for one player and the next question fall into the same frame. If the question goes
        // to the other player, the device changes hands and the help must not be shown to the
        // wrong person.
        port.DisplayInGameHelp(me, InGameHelpType::GainPower);
        port.InteractionAdvanceResearch(next);
        loop.RunFrame();
        EXPECT_EQ(dialog.shown, next == me) << "whoever has the device next has gained nothing";
    }
}

TEST_F(AdviceTest, SomeHelpComesOnlyWhenItIsAskedFor) {
    EXPECT_TRUE(Helps(InGameHelpType::AdvanceResearch));
    dialog.shown = false;
    // The player has chosen the track already.
    replies.Add<InteractionAdvanceResearchCommand>([](const auto&) {});
    for (const InGameHelpType type :
         {InGameHelpType::FormFederation, InGameHelpType::StartVessaProject, InGameHelpType::AdvanceResearch}) {
        SCOPED_TRACE(NameOf(type));
        EXPECT_FALSE(Helps(type));
        // Asking for help directly gets past what held it back a moment ago, and the dialog is
        // there without waiting for a frame.
        ShowHelp(me, type);
        EXPECT_TRUE(dialog.shown);
        dialog.shown = false;
    }
}

}  // namespace
}  // namespace ulvar
