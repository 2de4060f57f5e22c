/*
 * Checks how the focus is chosen and moved by a gamepad: the angles that stick directions are
 * sorted into, the requests with their priorities, the links between neighbours, and the buttons
 * that reach the chosen item. The fixture builds a small tree of items and drives the pad by
 * setting its state and running frames. Nothing happens to the focus or the input type until a
 * frame has run, except through direct calls to the managers.
 */
#include "client/foundation/input/FocusManager.h"
#include "client/foundation/input/InputTypeHelper.h"
#include "client/foundation/input/Steering.h"
#include "tests/client/support/ScreenTest.h"

#include <QSignalSpy>

namespace ulvar {
namespace {

using namespace AngularRanges;

TEST(AngularRange, KnowsItsAngles) {
    // A range includes its start and excludes its end: 45 is inside Right90 and 135 is not. Ranges
    // may pass 360: the left half turned by 90 runs from 270 to 450, so 450 - 360.1 = 89.9 is
    // inside and 90 is outside.
    const struct {
        AngularRange Range;
        std::vector<double> Inside;
        std::vector<double> Outside;
    } cases[] = {
        {Full360, {0, 180, 359.9}, {}},
        {Right90, {45, 90, 134.9}, {44.9, 135}},
        {Top90, {315, 0, 360, 44.9}, {45, 180, 314.9}},
        {Left180.Rotated(90), {270, 0, 450 - 360.1}, {90, 269.9}},
    };
    for (const auto& [range, inside, outside] : cases) {
        for (const double angle : inside) EXPECT_TRUE(range.Contains(angle)) << range.Start << " " << angle;
        for (const double angle : outside) EXPECT_FALSE(range.Contains(angle)) << range.Start << " " << angle;
    }
    EXPECT_TRUE(Bottom90.Contains(Bottom60) && Bottom90.Contains(Bottom90) && !Bottom90.Contains(Bottom180));
    // Angles run clockwise from straight up, so down is 180 and left is 270.
    EXPECT_EQ(AngularRange::AngleOf({0, -1}), 180);
    EXPECT_EQ(AngularRange::AngleOf({-1, 0}), 270);
}

/// A dialog with two buttons over a screen with one.
class FocusTest : public ScreenTest {
protected:
    FocusTest() {
        int i = 0;
        // The names are single letters in the order of the list: s, b, d, n and y. The tests
        // compare the focus by them.
        for (QQuickItem* item : {&screen, &below, &dialog, &no, &yes}) item->setObjectName(QString("sbdny"[i++]));
    }

    /// Turns to the controller without moving the focus.
    void Steer() {
        // A deflection of 0.2 isn't enough to turn to the controller, and this is just above it.
        inputType.Pad().Stick = {0.21, 0};
        loop.RunFrame();
        inputType.Pad().Stick = {};
    }
    void Push(QPointF direction) {
        inputType.Pad().Stick = direction;
        loop.RunFrame();
        inputType.Pad().Stick = {};
        // The frame with the stick at rest makes the next push a new one instead of a stick that
        // is still held.
        loop.RunFrame();
    }
    QString Focus() { return focus.GetCurrentSelected() ? focus.GetCurrentSelected()->objectName() : ""; }

    InputTypeHelper inputType;
    FocusManager focus;
    Steering steering;
    // The items are declared from parent to child, and after the managers. They are destroyed in
    // reverse, so no parent deletes a member of the fixture and the managers are still there when
    // the items go.
    QQuickItem root{&scene.Layer(SceneLayer::Screens)};
    QQuickItem screen{&root};
    QQuickItem below{&screen};
    QQuickItem dialog{&root};
    QQuickItem no{&dialog};
    QQuickItem yes{&dialog};
};

TEST_F(FocusTest, ThePointerAndTheStickTakeTurns) {
    EXPECT_FALSE(inputType.UsesPad());
    inputType.Pad().Stick = {0, -0.2};
    loop.RunFrame();
    EXPECT_FALSE(inputType.UsesPad());
    inputType.Pad().Stick = {0, -0.21};
    loop.RunFrame();
    EXPECT_TRUE(inputType.UsesPad());
    inputType.ForceEnablePointer();
    loop.RunFrame();
    EXPECT_FALSE(inputType.UsesPad());
    EXPECT_FALSE(InputTypeHelper::Controller());
}

TEST_F(FocusTest, TheHighestPriorityAndThenWhatIsInFrontHasTheFocus) {
    Steer();
    focus.LogFocus = true;
    focus.RequestFocus(&dialog);
    focus.RequestFocus(&below);
    focus.RequestFocus(&below);
    // The item that was requested twice is listed once. The dialog has the focus although it was
    // requested first, because it lies in front of the screen.
    EXPECT_EQ(Db::RecentEntries().back().Condition, "focus: b, d");
    focus.LogFocus = false;
    EXPECT_EQ(Focus(), "d");
    focus.RequestFocus(&below, 2);
    focus.RequestFocus(&yes, 1);
    // A request for nothing is ignored, even with the highest priority.
    focus.RequestFocus(nullptr, 3);
    EXPECT_EQ(Focus(), "b");
    focus.RevokeFocus(&below, 2);
    EXPECT_EQ(Focus(), "y");
    // This also takes away the request of the button inside the dialog. What remains is the plain
    // request for the item below, which outlived the revoking of its priority 2.
    focus.RevokeAllFocus(&dialog);
    EXPECT_EQ(Focus(), "b");
    focus.RevokeFocus(&below);
    EXPECT_EQ(Focus(), "");

    auto shortLived = std::make_unique<QQuickItem>(&dialog);
    focus.RequestFocus(&below);
    focus.RequestFocus(shortLived.get());
    // The item goes without revoking its request. The focus must fall back to the next request and
    // not point to the deleted item.
    shortLived.reset();
    loop.RunFrame();
    EXPECT_EQ(Focus(), "b");
}

TEST_F(FocusTest, TheStickLeadsFromNeighbourToNeighbour) {
    ControllerSelectable fromNo(&no);
    ControllerSelectable fromYes(&yes);
    fromNo.SetNavigation({.Down = &below, .Right = &yes});
    fromYes.SetNavigation({.Left = &no});
    fromNo.requestFocus();
    // The push is slanted, but more to the right than up, so it counts as right.
    Push({0.9, 0.3});
    EXPECT_EQ(Focus(), "y");
    // There is no neighbour above, so the focus stays where it is.
    Push({0, 1});
    EXPECT_EQ(Focus(), "y");
    Push({-1, 0});
    EXPECT_EQ(Focus(), "n");

    // Just the directions that are given are replaced, so the link to the right survives.
    fromNo.ReplaceNavigation({.Down = &screen});
    EXPECT_EQ(fromNo.Down(), &screen);
    EXPECT_EQ(fromNo.Right(), &yes);
    // The four places share the circle, and 45 is the middle of the first one. The second covers
    // 90 to 180 and holds 179, the third is empty at 181, and -1 is the same as 359, in the
    // fourth. Removing the navigation leaves this ring in place.
    fromNo.setRing({QVariant(), QVariant::fromValue(&below), QVariant(), QVariant::fromValue(&yes)}, 45);
    fromNo.RemoveNavigation();
    EXPECT_EQ(fromNo.GetSelectable(179), &below);
    EXPECT_EQ(fromNo.GetSelectable(181), nullptr);
    EXPECT_EQ(fromNo.GetSelectable(-1), &yes);
}

TEST_F(FocusTest, AHeldStickGoesOn) {
    std::vector<std::unique_ptr<QQuickItem>> row;
    for (int i = 0; i < 20; i++) {
        row.push_back(std::make_unique<QQuickItem>(&screen));
        if (i > 0) (new ControllerSelectable(row[i - 1].get()))->SetRight(row[i].get());
    }
    const auto place = [&] {
        return std::ranges::find(row, focus.GetCurrentSelected(), &std::unique_ptr<QQuickItem>::get) - row.begin();
    };
    // A disabled item is passed over, so the first step goes from 0 to 2.
    row[1]->setEnabled(false);
    focus.RequestFocus(row[0].get());
    inputType.Pad().Stick = {1, 0};
    loop.RunFor(0.4);
    EXPECT_EQ(place(), 2);
    // After the first step the stick repeats faster: about four more steps in half a second, with
    // one step of tolerance.
    loop.RunFor(0.5);
    EXPECT_NEAR(place(), 6, 1);
}

TEST_F(FocusTest, ButtonsReachTheChosenItem) {
    ControllerSelectable dialogs(&dialog);
    ControllerSelectable yesses(&yes);
    QSignalSpy submitted(&yesses, &ControllerSelectable::submitted);
    QSignalSpy cancelled(&dialogs, &ControllerSelectable::cancelled);
    QSignalSpy x(&yesses, &ControllerSelectable::xPressed);
    const auto press = [&](Gamepad::Button button) {
        inputType.Pad().Press(button);
        loop.RunFor(1);
    };
    focus.RequestFocus(&yes);
    press(Gamepad::Button::A);
    // The pointer is still in use, so the button does nothing although the item has been
    // requested.
    EXPECT_EQ(submitted.count(), 0);
    Steer();
    press(Gamepad::Button::A);
    press(Gamepad::Button::X);
    // The dialog around both ends, whichever of them is chosen.
    press(Gamepad::Button::B);
    focus.MoveFocus(&yes, &no);
    press(Gamepad::Button::B);
    EXPECT_EQ(submitted.count(), 1);
    EXPECT_EQ(x.count(), 1);
    EXPECT_EQ(cancelled.count(), 2);
}

}  // namespace
}  // namespace ulvar
