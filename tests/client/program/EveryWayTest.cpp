/*
 * Checks that people can get to whatever can be chosen with arrow keys, a gamepad's stick or a
 * finger. EveryWayTest runs for several screens: ExpectWaysAround() gives an ArrowWalk the
 * function that pushes one arrow, and first measures the room around buttons where there is no
 * keyboard. EveryPanelTest inherits this and applies it to what opens over a game.
 * KeysInTheMenuTest instead follows given keys from one named item to another in a small window,
 * also while answers are late and on the way back from a replay.
 */
#include "client/commands/core/Lifecycle.h"
#include "client/core/ClassName.h"
#include "client/foundation/input/Fingertip.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/game/Panels.h"
#include "client/stage/Surfaces.h"
#include "tests/client/support/ArrowWalk.h"
#include "tests/client/support/Destinations.h"
#include "tests/client/support/ScreenTest.h"
#include "tests/support/GameFixtures.h"
#include "tests/support/platform/CustomGames.h"

#include <QTest>
#include <ranges>

namespace ulvar {
namespace {

// HasKeyboard decides three things: whether arrows are keys or pushes of the stick, which kind of
// device is built, and whether the room for fingers is measured.
struct Screen {
    const char* Name;
    QSize Window;
    bool HasKeyboard;
};
// GoogleTest finds this by the namespace of Screen and uses it to name the parameter in its
// messages, in place of raw bytes.
void PrintTo(const Screen& screen, std::ostream* out) { *out << screen.Name; }

/// People have scrolled a part of it away.
bool IsCutOff(const QQuickItem& item) {
    const QRectF room = item.mapRectToScene({{}, item.size()});
    for (const QQuickItem* view = item.parentItem(); view; view = view->parentItem()) {
        // The topmost item counts as clipping whatever it says of itself, so what lies outside the
        // window is cut off too.
        const bool clips = view->clip() || !view->parentItem();
        // One pixel on each side is allowed for rounding.
        if (clips && !view->mapRectToScene({{}, view->size()}).adjusted(-1, -1, 1, 1).contains(room)) return true;
    }
    return false;
}

class EveryWayTest : public ScreenTest, public testing::WithParamInterface<Screen> {
protected:
    EveryWayTest() : ScreenTest(GetParam().Window) {
        device.program->FinishPreparation();
        loop.RunFor(2);
    }

    void Push(ArrowWalk::Arrow arrow) {
        // The arrow is the index into both arrays, so their order must be that of
        // ArrowWalk::Arrow: down, right, up, left.
        constexpr std::array keys{Qt::Key_Down, Qt::Key_Right, Qt::Key_Up, Qt::Key_Left};
        // The stick's y grows upwards, against that of the window, so down is -1.
        constexpr std::array directions{QPointF(0, -1), QPointF(1, 0), QPointF(0, 1), QPointF(-1, 0)};
        if (GetParam().HasKeyboard) {
            QTest::keyClick(&scene.Window(), keys.at(arrow));
        } else {
            Gamepad& pad = device.program->Foundation.Input.Pad();
            // Held for one frame and then let go, so that one push makes one step.
            pad.Stick = directions.at(arrow);
            loop.RunFrame();
            pad.Stick = {};
        }
        // Gives the focus and any scrolling time to settle before the walk looks where it has got
        // to.
        for (int i = 0; i < 2; i++) loop.RunFrame(0.3);
    }

    /// Whatever can be pressed gets the presses around it, too, up to its neighbours.
    void ExpectRoomForFingers(const QQuickItem& surface) {
        const QQuickWindow& window = scene.Window();
        const Surfaces surfaces(scene.Window());
        const auto whoGets = [&](QPointF place) { return surfaces.WhoIsPressed(surfaces.Aim(place, Fingertip::Size)); };
        // The theme's measure is in units of the canvas, so it is scaled to pixels of the window,
        // less one for rounding. A measure of 40 at a scale of 1.5 asks for 59 pixels.
        const double least = scene.Theme().property("touch").toDouble() * scene.CanvasItem().scale() - 1;
        for (const QQuickItem* item : surfaces.Clickable()) {
            // In the ranking a miss only explains the line beside it.
            const bool isExplained = item->objectName().startsWith("Category");
            if (!surface.isAncestorOf(item) || !item->inherits("QQuickAbstractButton") || isExplained ||
                IsCutOff(*item))
                continue;
            // Goes outwards from the middle, pixel by pixel, until a press no longer goes to the
            // item or something inside it, and returns how many pixels still did. If the twentieth
            // is the first to go elsewhere, the result is 19. It looks no further than half a
            // fingertip.
            const auto roomTowards = [&](QPointF step) {
                for (int pixels = 1; pixels < Fingertip::Size / 2; pixels++) {
                    const QPointF place = MiddleOf(*item) + pixels * step;
                    const QQuickItem* hit = whoGets(place);
                    if (hit == item || item->isAncestorOf(hit)) continue;
                    // A press may go to a neighbour, but may be lost only outside the window.
                    EXPECT_TRUE(hit || !QRectF({}, QSizeF(window.size())).contains(place))
                        << "nothing is pressed " << pixels << " pixels beside " << ArrowWalk::NameOf(item);
                    return pixels - 1;
                }
                return static_cast<int>(Fingertip::Size / 2);
            };
            // The two sides and the middle pixel make the width: 19 to the left and 24 to the
            // right are 44.
            EXPECT_GE(roomTowards({-1, 0}) + 1 + roomTowards({1, 0}), least) << ArrowWalk::NameOf(item);
            EXPECT_GE(roomTowards({0, -1}) + 1 + roomTowards({0, 1}), least) << ArrowWalk::NameOf(item);
        }
    }

    void ExpectWaysAround(const QQuickItem& surface) {
        if (!GetParam().HasKeyboard) ExpectRoomForFingers(surface);
        ArrowWalk walk(scene.Window(), surface, [this](ArrowWalk::Arrow arrow) { Push(arrow); });
        // The walk returns a description of what it could not reach, which is empty when all went
        // well.
        const std::string missed = walk.GoEverywhere();
        EXPECT_TRUE(missed.empty()) << missed;
    }

    // Built after ScreenTest has given the window its size, and before the constructor's body uses
    // it.
    Device device{loop, !GetParam().HasKeyboard};
};

INSTANTIATE_TEST_SUITE_P(, EveryWayTest,
                         testing::Values(Screen{"Desktop", {1920, 1080}, true},
                                         Screen{"SmallWindow", {1366, 768}, true}, Screen{"Phone", {844, 390}, false}),
                         [](const auto& screen) { return std::string(screen.param.Name); });

TEST_P(EveryWayTest, LeadsAroundEachPageByArrowsAlone) {
    device.SignIn(0);
    for (const Destination& place : Destinations()) {
        SCOPED_TRACE(place.Name);
        device.Go(place);
        // An open dialog keeps the arrows to itself, so the walk covers the dialog alone;
        // otherwise it covers the whole window.
        const QQuickItem* dialog = Surfaces(scene.Window()).Dialog();
        ExpectWaysAround(dialog ? *dialog : *scene.Window().contentItem());
    }
}

/// Where keys lead in a small window.
class KeysInTheMenuTest : public ScreenTest {
protected:
    KeysInTheMenuTest() : ScreenTest({1366, 768}) {
        device.program->FinishPreparation();
        loop.RunFor(2);
        device.SignIn(0);
    }

    Device device{loop};
};

TEST_F(KeysInTheMenuTest, LeadWherePeopleMeanToGo) {
    using enum MenuTab;
    // Start and End are object names. The keys are pressed one by one from Start, and the focus
    // must then be on End.
    const struct {
        const char* About;
        MenuTab Page;
        const char* Start;
        std::vector<Qt::Key> Keys;
        const char* End;
    } cases[] = {
        {"back from a look at the menu",
         NewGame3,
         "GameSettings",
         {Qt::Key_Right, Qt::Key_Down, Qt::Key_Up, Qt::Key_Left},
         "GameSettings"},
        {"from a cross to no other cross", NewGame3, "Leave0", {Qt::Key_Return}, "Candidate0"},
        {"past the crosses", NewGame3, "Candidate1", {Qt::Key_Up}, "GameSettings"},
        {"back from the settings",
         NewGame3,
         "GameSettings",
         {Qt::Key_Return, Qt::Key_Down, Qt::Key_Escape},
         "GameSettings"},
        {"back to what led to another page", NewGame1, "Tournament", {Qt::Key_Return, Qt::Key_Escape}, "Tournament"},
        {"to the first choice, whatever was chosen before on the same page",
         NewGame1,
         "CasualGame",
         {Qt::Key_Return, Qt::Key_Escape, Qt::Key_Left, Qt::Key_Return},
         "Candidate1"},
        {"to the first choice also after the way back",
         NewGame3,
         "Back",
         {Qt::Key_Return, Qt::Key_Return},
         "Candidate1"},
        {"back from the licence", Options, "Licence", {Qt::Key_Return, Qt::Key_Escape}, "Licence"},
        {"not to the other side of the window", Messages, "Menulobbies", {Qt::Key_Up}, "Menulobbies"},
        {"to the nearest column", Profile, "Menuperson", {Qt::Key_Right}, "Account"},
    };
    device.program->Foundation.Arrangement.ToggleDesktopView(false);
    for (const auto& [about, page, start, keys, end] : cases) {
        SCOPED_TRACE(about);
        device.program->Menu.Screen.GoToTab(page);
        // The seats are filled anew for each case on this page, so that one case does not depend
        // on what the keys of another did there.
        if (page == NewGame3) device.program->Menu.Seats.InitLocalGame();
        loop.RunFor(1);
        // Controls show their focus frame when the focus comes by keyboard, so the reason given
        // here matters to the check of visualFocus below.
        Find(start)->forceActiveFocus(Qt::TabFocusReason);
        for (const Qt::Key key : keys) {
            Press(key);
            loop.RunFor(1);
        }
        SavePicture(QString("menu-keys-%1-%2").arg(start, end));
        const QQuickItem* chosen = scene.Window().activeFocusItem();
        EXPECT_EQ(chosen->objectName().toStdString(), end);
        EXPECT_TRUE(chosen->property("visualFocus").toBool());
        // What has opened over the page.
        while (Surfaces(scene.Window()).Dialog()) {
            Press(Qt::Key_Escape);
            loop.RunFor(1);
        }
    }
}

TEST_F(KeysInTheMenuTest, BeginWhenThePageIsFilled) {
    Program& program = *device.program;
    const auto focused = [&] { return program.Foundation.Focus.GetCurrentSelected()->objectName().toStdString(); };
    Guid game;
    // Two games are made, and the variable keeps the second, so the focus has to find one certain
    // row among several.
    for (const int seed : {1, 2}) {
        CustomGameDescription request = RequestFor(2, 0, seed);
        request.Invitees->front().HalvexAccountID = device.people[1];
        game = device.platform->Server.Games.StartCustomGame({.Id = device.people[0]}, request).State().Id;
    }
    const struct {
        const char* About;
        std::function<void()> Open;
        std::string Start;
    } cases[] = {{"friends",
                  [&] {
                      program.Menu.Seats.InitCustomGame();
                      program.Menu.Screen.GoToTab(MenuTab::NewGame3);
                  },
                  "Candidate1"},
                 {"a new game", [&] { program.Menu.Screen.RunningClicked(game); }, "Game" + game.ToString()}};
    program.Foundation.Input.TakeKeys();
    for (const auto& [about, open, start] : cases) {
        // Each page is opened twice: once left alone until the answers come, and once with an
        // arrow pressed in between.
        for (const bool isMoved : {false, true}) {
            SCOPED_TRACE(std::string(about) + (isMoved ? ", but somebody has moved on" : ""));
            // Another page comes first, so that the one under test is really opened again.
            program.Menu.Screen.GoToTab(MenuTab::Options);
            loop.RunFor(1);
            // Slow before the page opens, so that it is shown without its contents at first.
            device.platform->IsSlow = true;
            open();
            loop.RunFor(1);
            if (isMoved) Press(Qt::Key_Down);
            const std::string before = focused();
            // If the focus were at the expected place already, the comparison after the answers
            // would prove nothing.
            EXPECT_NE(before, start);
            while (device.platform->IsAwaited()) {
                device.platform->AnswerAll();
                loop.RunFor(1);
            }
            // The late contents take the focus to the first choice, but not away from somebody who
            // has chosen another place meanwhile.
            EXPECT_EQ(focused(), isMoved ? before : start);
            device.platform->IsSlow = false;
        }
    }
}

TEST_F(KeysInTheMenuTest, LeadBackFromAReplayToItsRow) {
    Program& program = *device.program;
    program.Menu.Screen.GoToTab(MenuTab::Profile);
    program.Menu.People.Profile.chooseTab(3);
    loop.RunFor(1);
    Picture();
    const auto isReplay = [](const QQuickItem* stop) { return stop->objectName().startsWith("Replay"); };
    const std::vector<QQuickItem*> stops = Surfaces(scene.Window()).Stops();
    // Searches from the end, which gives the last replay in the order of stops. There must be at
    // least one.
    QQuickItem* row = *std::ranges::find_if(stops | std::views::reverse, isReplay);
    // The name is kept instead of the pointer, because the row may have been made anew by the time
    // the game is left.
    const std::string name = row->objectName().toStdString();
    program.Foundation.Focus.GoTo(row);
    Press(Qt::Key_Return);
    loop.RunFor(5);
    ASSERT_TRUE(program.Game.Frame.IsShown());
    // Escape and then Return lead out of the replay.
    for (const Qt::Key key : {Qt::Key_Escape, Qt::Key_Return}) {
        Press(key);
        loop.RunFor(3);
    }
    EXPECT_EQ(program.Foundation.Focus.GetCurrentSelected()->objectName().toStdString(), name);
}

/// What opens over a game.
class EveryPanelTest : public EveryWayTest {
protected:
    EveryPanelTest() {
        device.SignIn(0);
        const auto game = std::make_shared<Game>(GameFixture("round-4"));
        Lifecycle::DisplayReloadGame(game, true);
        loop.RunFor(3);
        me = game->PlayerGuidsSorted[0];
        Push(ArrowWalk::Right);
    }

    /// Some have nothing to say until the game has asked.
    void Ask(const ports::GamePanel& panel) {
        const auto gain = [](Resource resource) {
            const auto action = std::make_shared<GainResourceAction>();
            action->ResourcesAndAmounts = {{resource, 1}};
            return action;
        };
        // Three different gains, so that the panels that let people choose or order have several
        // things to walk between.
        const ActionList gains{gain(Resource::PowerAmount), gain(Resource::PowerToken), gain(Resource::QIC)};
        // Panels are told apart by their address. One that matches no line is left as it is, and
        // the test shows it itself.
        if (&panel == &room.FactionBoard) room.FactionBoard.SetSelectedPlayerId(me);
        if (&panel == &room.Dialog) room.Dialog.DoYesOrNo(me, "Power", "Accept it?");
        if (&panel == &room.FactionBids) {
            room.FactionBids.DoFactionBid(me, {Faction::Derarid, Faction::Vavirud});
            // The card that says who bids next.
            ports::YesNoActionPanelManager::Instance().Hide();
        }
        if (&panel == &room.ChargePower) room.ChargePower.DoCharge(2, 3);
        if (&panel == &room.PowerOrder) room.PowerOrder.DoSelectPowerOrder(me, gains);
        if (&panel == &room.TerranResources) room.TerranResources.DoTerranResourceExchange(me, 4);
        if (&panel == &room.Bonus) room.Bonus.DoSelectBonusResource(me, gains, "From the scenario");
    }

    void Visit(const QQuickItem& surface) {
        loop.RunFor(1);
        ExpectWaysAround(surface);
        visits++;
    }

    // Refers into the device of the base class, which is built before the members here.
    GameRoom& room = device.program->Game;
    Guid me;
    int visits = 0;
};

// A derived fixture does not take over the screens of its base, so it needs its own list.
INSTANTIATE_TEST_SUITE_P(, EveryPanelTest,
                         testing::Values(Screen{"SmallWindow", {1366, 768}, true}, Screen{"Phone", {844, 390}, false}),
                         [](const auto& screen) { return std::string(screen.param.Name); });

TEST_P(EveryPanelTest, LeadsAroundByArrowsAlone) {
    for (const QQuickItem* part : scene.Layer(SceneLayer::Panels).childItems()) {
        // Parts of the layer without a manager give null here, and pass through the checks below
        // without a visit.
        auto* manager = part->property("manager").value<QObject*>();
        SCOPED_TRACE(manager ? ClassName(*manager) : "");
        // The chat has a switch of its own, which is turned back after the visit so that it does
        // not lie over the next part.
        if (manager == &room.Chat) {
            room.Chat.SetShown(true);
            Visit(*part);
            room.Chat.SetShown(false);
        }
        if (manager == room.Screen.Menu()) {
            // The same call opens the menu and, after the visit, closes it again.
            room.Screen.ToMenuView();
            Visit(*part);
            room.Screen.ToMenuView();
        }
        auto* panel = dynamic_cast<ports::GamePanel*>(manager);
        // Passes over what is not a panel, and panels that are shown already and were not opened
        // by this loop.
        if (!panel || panel->Shown()) continue;
        Ask(*panel);
        // Some of the questions in Ask() have already brought their panel up.
        if (!panel->Shown()) panel->Show();
        Visit(*part);
        panel->Hide();
    }
    // This question lies on a layer of its own, so the loop over the panels does not meet it.
    ports::YesNoActionPanelManager::Instance().Show({"Leave the game?"});
    Visit(scene.Layer(SceneLayer::Blocker));
    EXPECT_GT(visits, 15);
}

}  // namespace
}  // namespace ulvar
