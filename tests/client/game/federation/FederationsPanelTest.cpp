#include "client/board/BoardView.h"
#include "tests/client/support/GameRoomTest.h"

#include <QTest>

namespace ulvar {
namespace {

class FederationsPanelTest : public GameRoomTest {
protected:
    FederationsPanelTest() {
        Open("federation");
        Click("Federation");
        loop.RunFor(0.5);
        room.Dialog.Hide();  // The first time there is help.
        loop.RunFor(0.5);
    }

    void ClickHex(int hex) {
        const auto* plan = qobject_cast<BoardView*>(Find("FederationMap"));
        QTest::mouseClick(&scene.Window(), Qt::LeftButton, {}, plan->mapToScene(plan->placeOf(hex)).toPoint());
        loop.RunFrame();
    }
    const Player& Own() { return Current().Players[Current().PlayerGuidsSorted[0]]; }
};

TEST_F(FederationsPanelTest, TheBarJudgesTheSelection) {
    Click("Suggestion0");
    Look("game-federation");
    EXPECT_TRUE(Find("This makes a federation"));

    const int emptySpaceBeside = 158;
    ClickHex(emptySpaceBeside);
    EXPECT_TRUE(Find("Fewer satellites would do"));
    EXPECT_FALSE(Find("Confirm")->property("enabled").toBool());
    Click("ShowBetter");
    EXPECT_TRUE(Find("This makes a federation"));

    const int ownMine = 174;
    ClickHex(ownMine);
    Look("federation-wrong");
    EXPECT_TRUE(Find("These buildings lack power"));
}

TEST_F(FederationsPanelTest, AFederationIsFormedInTheHistory) {
    const std::size_t tokens = Own().FederationTileIds.size();
    room.Federations.Hide();
    loop.RunFor(0.5);
    Click("History");
    loop.RunFor(0.5);
    Click("FederationsInHistory");
    loop.RunFor(0.5);
    Look("federation-history");
    Click("Suggestion0");
    loop.RunFor(0.2);
    Look("federation-history-chosen");
    Click("Confirm");
    loop.RunFor(4);
    Look("federation-history-token");
    Click("FederationToken3");
    Click("Confirm");
    loop.RunFor(3);
    EXPECT_EQ(Own().FederationTileIds.size(), tokens + 1);
    EXPECT_TRUE(room.History.Shown());
}

TEST_F(FederationsPanelTest, AFederationIsFormedAndATokenTaken) {
    const std::size_t tokens = Own().FederationTileIds.size();
    Click("Suggestion0");
    Click("Confirm");
    loop.RunFor(4);
    Look("federation-token");
    Click("FederationToken3");
    Click("Confirm");
    loop.RunFor(3);
    Look("federation-formed");
    EXPECT_EQ(Own().FederationTileIds.size(), tokens + 1);
    EXPECT_FALSE(room.Federations.Shown());
}

}  // namespace
}  // namespace ulvar
