#include "client/board/BoardView.h"
#include "tests/client/support/GameRoomTest.h"

#include <QTest>

namespace ulvar {
namespace {

/// Mira can form a federation.
class FederationsPanelTest : public GameRoomTest {
protected:
    FederationsPanelTest() {
        Open("federation");
        room.Federations.Show();
        loop.RunFor(1);
    }
};

TEST_F(FederationsPanelTest, ASuggestionMakesAFederation) {
    SavePicture("federation-empty");
    Click("Suggestion0");
    loop.RunFor(0.5);
    SavePicture("federation");
    EXPECT_TRUE(Find("This makes a federation"));
    EXPECT_TRUE(Find("Confirm")->property("enabled").toBool());

    const auto* plan = qobject_cast<BoardView*>(Find("FederationMap"));
    const auto clickHex = [&](int hex) {
        QTest::mouseClick(&scene.Window(), Qt::LeftButton, {}, plan->mapToScene(plan->placeOf(hex)).toPoint());
        loop.RunFrame();
    };
    const int emptySpaceBeside = 158;
    clickHex(emptySpaceBeside);
    EXPECT_TRUE(Find("Fewer satellites would do"));
    EXPECT_FALSE(Find("Confirm")->property("enabled").toBool());
    Click("ShowBetter");
    EXPECT_TRUE(Find("This makes a federation"));

    const int ownMine = 174;
    clickHex(ownMine);
    SavePicture("federation-wrong");
    EXPECT_TRUE(Find("These buildings lack power"));
}

TEST_F(FederationsPanelTest, ATokenIsTaken) {
    scene.Theme().setProperty("compact", true);
    scene.Window().resize(1280, 720);
    SavePicture("federation-mobile");
    room.Federations.DoSelectFederationToken(Current().PlayerGuidsSorted.front());
    loop.RunFor(0.5);
    Click("FederationToken3");
    SavePicture("federation-token-mobile");
    scene.Theme().setProperty("compact", false);
    scene.Window().resize(1920, 1080);
    SavePicture("federation-token");
    EXPECT_TRUE(Find("Take"));
}

}  // namespace
}  // namespace ulvar
