#include "client/commands/lifecycle/SavedGames.h"
#include "client/core/Options.h"
#include "client/core/Preferences.h"
#include "client/core/Texts.h"
#include "client/elements/Factions.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/identity/People.h"
#include "client/ports/menu/Lobby.h"
#include "client/ports/online/Diagnostics.h"
#include "client/program/Program.h"
#include "tests/client/support/FullDisk.h"
#include "tests/client/support/ScreenTest.h"
#include "tests/support/FirstTurn.h"

#include <QTest>
#include <ranges>

namespace ulvar {
namespace {

/// The whole program, past its intro.
class MenuTest : public ScreenTest {
protected:
    // The program is a member and exists before this body runs. What matters is that the
    // preference is set before the intro is skipped, because the menu opens after that.
    MenuTest() {
        scene.Window().resize(1920, 1080);
        // Newcomers are shown how to play first.
        Prefs().SetInt("FirstTime", 0);
        program.Menu.Intro.SkipAll();
        loop.RunFor(1);
    }

    Program program;
};

TEST_F(MenuTest, PeoplePutTogetherANewGame) {
    SavePicture("menu-new-game");
    Click("LocalGame");
    loop.RunFor(1);
    // The owner of the device has a seat from the start, but one player alone can't begin.
    EXPECT_FALSE(Find("Play")->isEnabled());
    for (const char* newcomer : {"Candidate1", "Candidate4"}) Click(newcomer);
    loop.RunFor(1);
    SavePicture("menu-seats");
    Click("Change settings");
    SavePicture("menu-seats-first-game");
    Click("FirstGameSetup");
    loop.RunFor(1);
    SavePicture("menu-seats-settings");

    program.Foundation.Arrangement.ToggleDesktopView(false);
    loop.RunFor(1);
    SavePicture("menu-seats-mobile");
    program.Foundation.Arrangement.ToggleDesktopView(true);
    loop.RunFor(1);

    Click("Play");
    loop.RunFor(3);
    SavePicture("menu-game-started");
    // Stops the test here if no game has started, since the next line needs one.
    ASSERT_TRUE(program.Services.Games.CurrentGameOrNull());
    const GameData& game = program.Services.Games.CurrentGame();
    // The owner and the guest from Candidate1 play at this device, and Candidate4 is a computer:
    // two local players and one AI.
    EXPECT_EQ(game.LocalPlayers.size(), 2u);
    EXPECT_EQ(game.AiPlayers.size(), 1u);
}

TEST_F(MenuTest, WhoOpensAPageWithoutAPointerGoesOnThere) {
    for (const bool hasPad : {false, true}) {
        // One frame with the stick pushed makes the controller the current input. It is let go
        // before the menu is used, so that it doesn't move the focus as well. In the first round
        // it stays at rest, and the pad must not count as used.
        program.Foundation.Input.Pad().Stick = {0, hasPad ? 1.0 : 0.0};
        loop.RunFrame();
        program.Foundation.Input.Pad().Stick = {};
        EXPECT_EQ(program.Foundation.Input.UsesPad(), hasPad);
        for (const MenuEntry& entry : program.Menu.Screen.Entries() | std::views::reverse) {
            program.Foundation.Focus.GoTo(Find("Menu" + entry.Sign));
            Press(Qt::Key_Return);
            loop.RunFor(1);
            // The focus has to lie inside the page that has opened. If it stayed on the menu
            // entry, people without a pointer could not reach the page.
            EXPECT_TRUE(Modal::Around(program.Foundation.Focus.GetCurrentSelected())) << entry.Text.toStdString();
        }
    }
}

TEST_F(MenuTest, TheRightTriggerStartsAGameThatIsReady) {
    // Pulls the trigger, leaves time for a start and tells whether there is a game now. It serves
    // for the refusal and for the success.
    const auto pull = [this] {
        program.Foundation.Input.Pad().Press(Gamepad::Button::RightTrigger);
        loop.RunFor(3);
        return program.Services.Games.CurrentGameOrNull() != nullptr;
    };
    Click("LocalGame");
    loop.RunFor(1);
    EXPECT_FALSE(pull());
    for (const char* newcomer : {"Candidate1", "Candidate4"}) Click(newcomer);
    loop.RunFor(1);
    EXPECT_TRUE(pull());
}

TEST_F(MenuTest, ComputersDoNotPlayAlone) {
    Click("LocalGame");
    loop.RunFor(1);
    // Frees the owner's seat, so that the two computers are alone at the table.
    Click("Leave0");
    for (const char* computer : {"Candidate2", "Candidate3"}) Click(computer);
    loop.RunFor(1);
    EXPECT_FALSE(Find("Play")->isEnabled());
    EXPECT_TRUE(Find("Somebody has to play against the computers. Add yourself or a guest."));
    Click("Candidate1");
    loop.RunFor(1);
    EXPECT_TRUE(Find("Play")->isEnabled());
}

TEST_F(MenuTest, PlayersTakeAndLeaveTheirSeatsByMouse) {
    // Gives the names of all four seats with a space between them, and an empty seat as an empty
    // name. "Player  Juno " therefore means that seats 1 and 3 are free.
    const auto sitters = [&] {
        QStringList names;
        for (const Sitter& sitter : program.Menu.Seats.Seats()) names += sitter.Name;
        return names.join(' ');
    };
    const auto drag = [this](QPoint from, QPoint to) {
        Drag(from, to);
        Release(to);
    };
    for (const bool isPhone : {false, true}) {
        SCOPED_TRACE(isPhone);
        program.Foundation.Arrangement.ToggleDesktopView(!isPhone);
        loop.RunFor(1);
        Click("LocalGame");
        loop.RunFor(1);
        Click("Candidate1");
        loop.RunFor(1);
        Click("Candidate4");
        loop.RunFor(1);
        if (isPhone) {
            // Not all have room beside each other.
            const int last = Middle("Candidate5").x();
            Click("Part1");
            loop.RunFor(1);
            EXPECT_LT(Middle("Candidate5").x(), last);
            Click("Part0");
            loop.RunFor(1);
            EXPECT_EQ(Middle("Candidate5").x(), last);
        }
        SavePicture("menu-seats-by-mouse-" + QString::number(isPhone));
        EXPECT_EQ(sitters(), "Player Guest Juno ");
        // Whoever is dropped there takes the seat, and a click beside the portrait counts, too.
        drag(Middle("Candidate2"), Middle("Sitter1"));
        EXPECT_EQ(sitters(), "Player Pip Juno ");
        // A drag that ends where it began is a click. 55 pixels to the right of the middle it
        // still makes the guest's successor get up, so "Pip" disappears from seat 1.
        const QPoint beside = Middle("Sitter1") + QPoint(55, 0);
        Drag(beside, beside);
        Release(beside);
        loop.RunFor(1);
        EXPECT_EQ(sitters(), "Player  Juno ");
        // Juno moves from seat 2 to the owner's seat. The two don't change places: the owner gets
        // up, and seat 2 is left empty.
        drag(Middle("Sitter2"), Middle("Sitter0"));
        EXPECT_EQ(sitters(), "Juno   ");
        // This point belongs to no seat, so whoever is dropped there leaves the table.
        drag(Middle("Sitter0"), {10, 10});
        EXPECT_EQ(sitters(), "   ");
        Click("Candidate1");
        // Leaves the set-up with a guest seated. Had the seats been kept, the next visit would
        // show the guest and not the owner.
        program.Menu.Screen.PlayClicked();
        loop.RunFor(1);
        Click("LocalGame");
        loop.RunFor(1);
        EXPECT_EQ(sitters(), "Player   ") << "each set-up begins anew";
        program.Menu.Screen.PlayClicked();
        loop.RunFor(1);
    }
}

TEST_F(MenuTest, ADoubleClickGivesOneSeatAndPullingTheListNone) {
    program.Foundation.Arrangement.ToggleDesktopView(false);
    loop.RunFor(1);
    Click("LocalGame");
    loop.RunFor(1);
    // The owner sits there already.
    int seated = 1;
    const auto count = [&] {
        // Free seats have a negative id and don't count.
        return std::ranges::count_if(program.Menu.Seats.Seats(), [](const Sitter& sitter) { return sitter.Id >= 0; });
    };
    for (const char* candidate : {"Candidate1", "Candidate2"}) {
        // Two quick clicks must not act twice. A computer may take several seats, so the second
        // click could otherwise add it again. The count goes from 1 to 2 with the first candidate
        // and to 3 with the second.
        QTest::mouseDClick(&scene.Window(), Qt::LeftButton, {}, Middle(candidate));
        loop.RunFor(1);
        EXPECT_EQ(count(), ++seated) << candidate;
    }
    const QPoint first = Middle("Candidate1");
    // A pull of 60 pixels sideways moves the list and must not be taken for a click on the
    // candidate under the pointer.
    Drag(first, first + QPoint(60, 0));
    Release(first + QPoint(60, 0));
    EXPECT_EQ(count(), seated);
    // The list moves back from the next event on.
    QCoreApplication::processEvents();
    loop.RunFor(1);
    EXPECT_EQ(Middle("Candidate1"), first) << "it is back at its place";
}

TEST_F(MenuTest, ThePagesOfFactionsTellWhatPowerComesEachRound) {
    program.Menu.Screen.Bring(program.Menu.Factions);
    const std::pair<Faction, QList<int>> incomes[]{
        {Faction::Revorov, {0, 0}}, {Faction::Zivav, {1, 0}}, {Faction::Rurud, {1, 4}}};
    // The expected pair is compared with the faction's profile, and the picture shows the page
    // that goes with it.
    for (const auto& [faction, income] : incomes) {
        const QString name = QString::fromStdString(NameOf(faction));
        program.Menu.Factions.selectFaction(static_cast<int>(faction));
        loop.RunFor(1);
        SavePicture("menu-factions-" + name);
        EXPECT_EQ(ProfileOf(faction).PowerIncome, income) << name.toStdString();
    }
    // Phones have less room for the same.
    program.Foundation.Arrangement.ToggleDesktopView(false);
    for (const Faction faction : {Faction::Revorov, Faction::Rarudir}) {
        program.Menu.Factions.selectFaction(+faction);
        loop.RunFor(1);
        SavePicture("menu-factions-mobile-" + QString::fromStdString(NameOf(faction)));
        EXPECT_TRUE(Find(Translate("Factions/FirstStepShort")));
    }
}

TEST_F(MenuTest, EscapeLeadsBackAndAtLastOut) {
    Click("LocalGame");
    loop.RunFor(1);
    Press(Qt::Key_Escape);
    loop.RunFor(1);
    EXPECT_TRUE(Find("LocalGame"));
    // The first entry is left out, because Escape there asks about quitting, as the end of this
    // test shows.
    for (const MenuEntry& entry : program.Menu.Screen.Entries() | std::views::drop(1)) {
        SCOPED_TRACE(entry.Text.toStdString());
        program.Menu.Screen.open(entry.Tab);
        loop.RunFor(1);
        // Opens by code and then puts the focus on the menu entry, so Escape is pressed outside
        // the page's own items.
        Find("Menu" + entry.Sign)->forceActiveFocus();
        Press(Qt::Key_Escape);
        loop.RunFor(1);
        EXPECT_TRUE(Find("LocalGame"));
    }
    Press(Qt::Key_Escape);
    loop.RunFor(1);
    EXPECT_TRUE(Find(Translate("Game/Really quit")));
}

TEST_F(MenuTest, OnlyAGameThatTheDiskStillRefusesIsLostOnQuitting) {
    // It warns, too.
    qInstallMessageHandler(nullptr);
    struct : ports::YesNoActionPanelManager {
        // Notes the question first and then says yes at once, so quitting goes on without waiting.
        Promise<bool> Show(const Question& question) override { return Asked << question.Text, Resolved(true); }
        QStringList Asked;
    } dialog;
    const auto game = std::make_shared<Game>(std::move(FirstTurn({Faction::Revorov, Faction::Zivav}).game));
    // The game is put straight into the holder as a local one, without having been saved before.
    program.Services.Games.Games[game->Id] = {.Data = game, .IsLocal = true};
    {
        // The disk refuses as long as this object lives. The end of the block gives it back, and
        // the second attempt to quit finds it working.
        const FullDisk disk(100);
        program.Menu.Screen.Quit();
        loop.RunFor(4);
        EXPECT_EQ(dialog.Asked, QStringList(Translate("Game/Really quit unsaved"))) << "once";
        EXPECT_FALSE(scene.Window().isVisible());
    }
    // Quitting has hidden the window, so it is shown again. The notes are cleared to see the
    // second question alone.
    scene.Window().show();
    dialog.Asked.clear();
    program.Menu.Screen.Quit();
    EXPECT_EQ(dialog.Asked, QStringList(Translate("Game/Really quit")));
    // The usual question was right: the game can be read from the disk.
    EXPECT_TRUE(SavedGames::Instance().Load(SavedGames::NameOf(game->Id)));
}

TEST_F(MenuTest, TestersOfMatchmakingWaitAgainAfterEachGameAndReadWhyNot) {
    struct : ports::HalvexIdentityManager {
        // An empty problem means a successful sign-in, any other text is the reason for a refusal.
        Promise<QString> RegisterOrLogin() override {
            return Problem.isEmpty() ? Resolved(Problem) : Rejected(Problem);
        }
        QString Problem;
    } account;
    struct : ports::MatchmakingSelectManager {
        void Init(bool) override { Games++; }
        int Games = 0;
    } queue;
    ports::ReportBugManager::Instance().AutoMatchMakeAction();
    EXPECT_EQ(queue.Games, 1);
    // Coming back to the menu enters the queue once more, so the count rises from 1 to 2.
    program.Menu.Screen.FullyLoaded(true);
    EXPECT_EQ(queue.Games, 2);

    Options<ConnectionOptions>().IdentitySettings.TokenEndpoint = "https://platform.example/token";
    account.Problem = "It sleeps.";
    program.Menu.Screen.LaunchMatchmaker(false);
    loop.RunFor(1);
    // The reason given by the account is appended to the general message, so people read both.
    EXPECT_TRUE(Find("You are not signed in. It sleeps."));
}

TEST_F(MenuTest, AGameThatWasLeftGoesOnFromTheList) {
    // Somebody with such a name is a person all the same.
    Prefs().SetString("ProfileName", "Mira (Hard)");
    // The keys lead to a local game, to the second computer, and on to Play.
    for (const Qt::Key key : {Qt::Key_Down, Qt::Key_Space, Qt::Key_Right, Qt::Key_Space, Qt::Key_Down, Qt::Key_Space}) {
        Press(key);
        loop.RunFor(1);
    }
    loop.RunFor(3);
    ASSERT_TRUE(program.Services.Games.CurrentGameOrNull());
    // Keeps the game alive after the holder has let it go, since its id is needed to find the row.
    const GamePtr left = program.Services.Games.CurrentGame().Data;
    const std::size_t decisions = left->GameHistory.size();

    program.Game.Screen.ToRunningGamesClicked();
    loop.RunFor(3);
    EXPECT_FALSE(program.Services.Games.CurrentGameOrNull());
    SavePicture("menu-running-games");
    Click("Game" + QString::fromStdString(left->Id.ToString()));
    loop.RunFor(3);
    ASSERT_TRUE(program.Services.Games.CurrentGameOrNull());
    const GameData& game = program.Services.Games.CurrentGame();
    // The computer may have decided something more since then, so the history can be longer but
    // not shorter.
    EXPECT_GE(game.Data->GameHistory.size(), decisions);
    ASSERT_EQ(game.LocalPlayers.size(), 1u);
    // The ending "(Hard)" must not turn the person into a computer when the game is read back. The
    // one AI player is still the computer that was seated.
    EXPECT_EQ(game.Data->Players[game.LocalPlayers.front()].Name, "Mira (Hard)");
    ASSERT_EQ(game.AiPlayers.size(), 1u);
    EXPECT_EQ(game.Data->Players[game.AiPlayers.front()].Name, "Pip (Easy)");
}

}  // namespace
}  // namespace ulvar
