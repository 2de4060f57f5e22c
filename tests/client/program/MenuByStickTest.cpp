/*
 * Checks that a gamepad's stick alone leads from each button of a menu tab to the others, once in
 * the desktop layout and once in the phone layout. For every tab the test puts the focus on a
 * button, pushes the stick in four directions and notes which button is selected afterwards. The
 * moves are kept twice, forwards and reversed, and ReachedFrom walks both maps from the same
 * button. The buttons are known by name throughout, since the items behind them may be replaced
 * between two pushes.
 */
#include "client/core/Preferences.h"
#include "client/program/Program.h"
#include "client/stage/Surfaces.h"
#include "tests/client/support/ScreenTest.h"

#include <map>
#include <set>

namespace ulvar {
namespace {

using ButtonNames = std::set<std::string>;
using WaysOfStick = std::map<std::string, ButtonNames>;

// A name goes on the stack only when it is new in the set, so circles come to an end. The map
// isn't const because looking up a button without a recorded way adds an empty entry.
ButtonNames ReachedFrom(const std::string& start, WaysOfStick& ways) {
    ButtonNames reached{start};
    for (std::vector next{start}; !next.empty();) {
        const std::string from = next.back();
        next.pop_back();
        for (const std::string& to : ways[from])
            if (reached.insert(to).second) next.push_back(to);
    }
    return reached;
}

/// On a desktop the way to the pages is a bar above them; on a phone it stands at both sides.
class MenuByStickTest : public ScreenTest, public testing::WithParamInterface<const char*> {
protected:
    // The layout is needed before the base class is built. That works because IsPhone is static
    // and reads only the test's parameter.
    MenuByStickTest() : ScreenTest(IsPhone() ? QSize(1280, 720) : QSize(1366, 768)) {
        Prefs().SetInt("FirstTime", 0);
        Prefs().SetInt("DesktopViewEnabled", !IsPhone());
        program.emplace();
        program->Menu.Intro.SkipAll();
        program->FinishPreparation();
        loop.RunFor(2);
    }
    static bool IsPhone() { return GetParam() == std::string("Phone"); }

    // The frame with the stick at rest ends the push, so that the next one starts from the middle
    // again, even in the same direction.
    void Push(QPointF direction) {
        program->Foundation.Input.Pad().Stick = direction;
        loop.RunFrame();
        program->Foundation.Input.Pad().Stick = {};
        loop.RunFrame();
    }
    /// By name: lists make their rows anew while they scroll.
    std::map<std::string, QQuickItem*> Stops() {
        // Buttons with the same object name and text are told apart by plus signs in the order
        // they are listed: the second "a|Ok" becomes "a|Ok+". The pointers are good only until
        // rows are made anew, which is why callers fetch the map again after a push.
        std::map<std::string, QQuickItem*> stops;
        for (QQuickItem* stop : Surfaces(scene.Window()).Stops()) {
            std::string name = (stop->objectName() + '|' + stop->property("text").toString()).toStdString();
            while (stops.contains(name)) name += '+';
            stops[name] = stop;
        }
        return stops;
    }

    std::optional<Program> program;
};

INSTANTIATE_TEST_SUITE_P(, MenuByStickTest, testing::Values("Desktop", "Phone"),
                         [](const auto& device) { return std::string(device.param); });

TEST_P(MenuByStickTest, EveryButtonLeadsToEveryOther) {
    Push({0, 1});
    for (int tab = 0; tab < static_cast<int>(MenuTab::Count); ++tab) {
        SCOPED_TRACE("tab " + std::to_string(tab));
        program->Menu.Screen.open(tab);
        loop.RunFor(1);
        ButtonNames names;
        for (const auto& [name, stop] : Stops()) names.insert(name);
        WaysOfStick there, back;
        for (const std::string& from : names) {
            for (const QPointF direction : {QPointF(0, 1), QPointF(1, 0), QPointF(0, -1), QPointF(-1, 0)}) {
                const auto stops = Stops();
                if (!stops.contains(from)) continue;
                program->Foundation.Focus.GoTo(stops.at(from));
                Push(direction);
                for (const auto& [to, stop] : Stops()) {
                    // A push that moves nothing is recorded as a way from the button to itself.
                    // That adds nothing to what can be reached, but it keeps the name in the list
                    // below.
                    if (stop != program->Foundation.Focus.GetCurrentSelected()) continue;
                    there[from].insert(to);
                    back[to].insert(from);
                }
            }
        }
        // Lists take away what has been scrolled too far.
        std::erase_if(names, [&](const std::string& name) { return !there.contains(name); });
        // One start is enough: if A leads to X and to Y, and both lead back to A, then X leads to
        // Y by way of A.
        const ButtonNames reached = ReachedFrom(*names.begin(), there);
        const ButtonNames leading = ReachedFrom(*names.begin(), back);
        for (const std::string& name : names) {
            EXPECT_TRUE(reached.contains(name)) << "nothing leads to " << name;
            EXPECT_TRUE(leading.contains(name)) << "nothing leads back from " << name;
        }
    }
}

}  // namespace
}  // namespace ulvar
