#include "client/board/BoardView.h"
#include "client/board/MapViewController.h"
#include "client/commands/GameServices.h"
#include "client/game/GameRoom.h"
#include "client/ports/game/Players.h"
#include "tests/client/support/ScreenTest.h"
#include "tests/support/GameFixtures.h"

#include <QTest>

namespace ulvar {
namespace {

/// Mira can form a federation.
class FederationsPanelTest : public ScreenTest {
protected:
    struct Strips : ports::PlayerInfoManager {
        Guid FocusPlayer() const override { return player; }
        Guid player;
    };

    FederationsPanelTest() {
        scene.Window().resize(1920, 1080);
        GameData& entry = services.Games.SetGame(std::make_shared<Game>(GameFixture("federation")));
        entry.IsLocal = true;
        strips.player = entry.Data->CurrentPlayer;
        entry.LocalPlayers = {strips.player};
        services.Games.SetCurrentGameGuid(entry.Data->Id);
        map.LinkToGame(entry.Data);
        for (const ScenePart& part : room.Parts()) scene.Add(part);
        room.Frame.Enter();
        room.Federations.LinkToGame(entry.Data);
        room.Federations.DoAnyAction(strips.player);
        room.Federations.Show();
        loop.RunFor(1);
    }

    GameServices services;
    Strips strips;
    MapViewController map;
    GameRoom room{map};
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
    room.Federations.DoSelectFederationToken(strips.player);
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
