#include "client/stage/Surfaces.h"
#include "tests/client/support/ArrowWalk.h"
#include "tests/client/support/Destinations.h"
#include "tests/client/support/ScreenTest.h"

#include <QTest>

namespace ulvar {
namespace {

struct Screen {
    const char* Name;
    QSize Window;
    bool HasKeyboard;
};
void PrintTo(const Screen& screen, std::ostream* out) { *out << screen.Name; }

class EveryWayTest : public ScreenTest, public testing::WithParamInterface<Screen> {
protected:
    EveryWayTest() : ScreenTest(GetParam().Window) {
        device.program->FinishPreparation();
        loop.RunFor(2);
    }

    void Push(ArrowWalk::Arrow arrow) {
        constexpr std::array keys{Qt::Key_Down, Qt::Key_Right, Qt::Key_Up, Qt::Key_Left};
        constexpr std::array directions{QPointF(0, -1), QPointF(1, 0), QPointF(0, 1), QPointF(-1, 0)};
        if (GetParam().HasKeyboard) {
            QTest::keyClick(&scene.Window(), keys.at(arrow));
        } else {
            Gamepad& pad = device.program->Foundation.Input.Pad();
            pad.Stick = directions.at(arrow);
            loop.RunFrame();
            pad.Stick = {};
        }
        for (int i = 0; i < 2; i++) loop.RunFrame(0.3);
    }

    void ExpectWaysAround(const QQuickItem& surface) {
        ArrowWalk walk(scene.Window(), surface, [this](ArrowWalk::Arrow arrow) { Push(arrow); });
        const std::string missed = walk.GoEverywhere();
        EXPECT_TRUE(missed.empty()) << missed;
    }

    Device device{loop, !GetParam().HasKeyboard};
};

INSTANTIATE_TEST_SUITE_P(, EveryWayTest,
                         testing::Values(Screen{"Desktop", {1920, 1080}, true},
                                         Screen{"SmallWindow", {1366, 768}, true}, Screen{"Phone", {1280, 720}, false}),
                         [](const auto& screen) { return std::string(screen.param.Name); });

TEST_P(EveryWayTest, LeadsAroundEachPageByArrowsAlone) {
    device.SignIn(0);
    for (const Destination& place : Destinations()) {
        SCOPED_TRACE(place.Name);
        device.Go(place);
        const QQuickItem* dialog = Surfaces(scene.Window()).Dialog();
        ExpectWaysAround(dialog ? *dialog : *scene.Window().contentItem());
    }
}

}  // namespace
}  // namespace ulvar
