#include "client/commands/core/Lifecycle.h"

#include "client/ports/commands/Lifecycle.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/game/Planning.h"
#include "client/ports/game/Screen.h"
#include "client/ports/identity/People.h"
#include "client/ports/menu/Start.h"
#include "tests/client/support/GameTest.h"
#include "tests/support/NewGames.h"

namespace ulvar {
namespace {

/// Everybody who helps to leave a game notes in `log` what is asked for.
class LifecycleTest : public GameTest {
protected:
    struct Screen : ports::MainGameScreenManager {
        explicit Screen(std::string& notes) : log(notes) {}
        void SaveLocalGame() override { log += "save "; }
        void EndGame(bool, MenuTab) override { log += "end "; }
        std::string& log;
    };
    struct Menu : ports::MenuScreenManager {
        explicit Menu(std::string& notes) : log(notes) {}
        void PreLoaded() override { log += "prepare "; }
        void PlayClicked() override { log += "play "; }
        void FullyLoaded(bool) override { log += "menu "; }
        std::string& log;
    };
    struct Transitions : ports::TransitionQueueManager {
        explicit Transitions(std::string& notes) : log(notes) {}
        // The comma operator notes the name first and then returns a promise that is already
        // resolved, so a transition takes no time.
        Promise<> Play(const QString& name) override { return log += name.toStdString() + " ", Resolved(); }
        std::string& log;
    };
    struct Account : ports::HalvexIdentityManager {
        explicit Account(std::string& notes) : log(notes) {}
        void Logout() override { log += "logout "; }
        std::string& log;
    };
    struct Plan : ports::PlanningModeManager {
        bool Planning() const override { return planning; }
        bool planning = false;
    };

    std::string log;
    Screen screen{log};
    Menu menu{log};
    Transitions transitions{log};
    Account account{log};
    Plan plan;
};

TEST_F(LifecycleTest, RestartLeadsToTheMenuFromAnywhere) {
    // Leaves a command waiting, so that the empty queues below are the work of the restart.
    dispatcher.TryDisplay(ports::GameLifecycle::Instance().DisplayReadyToPlay({}));
    Lifecycle::RestartApp();
    EXPECT_TRUE(dispatcher.AreQueuesEmpty());
    // The steps to the menu need some frames, unlike the end of a shown game further down, which
    // is noted at once.
    loop.RunFor(0.1);
    EXPECT_EQ(log, "save logout ToLoadingScreen prepare ExitSideBars play menu ");

    log.clear();
    Show(ReadyToStart(SettingsFor(2)), SeatId(0), true);
    // Saving and logging out come first here too, but then the screen ends the game and the menu
    // is not called directly.
    Lifecycle::RestartApp();
    EXPECT_EQ(log, "save logout end ");
}

TEST_F(LifecycleTest, AGameIsSavedBeforeAnotherOneComesUnlessItIsAPlan) {
    Lifecycle::RequestChangeGame({1, 1});
    plan.planning = true;
    Lifecycle::RequestChangeGame({1, 2});
    // Two requests but one save: the second came while planning, so the plan did not get saved
    // over the game.
    EXPECT_EQ(log, "save ");
    EXPECT_TRUE(screen.SkipAnimations);
    EXPECT_NE(dispatcher.NextRequest(), nullptr);
}

}  // namespace
}  // namespace ulvar
