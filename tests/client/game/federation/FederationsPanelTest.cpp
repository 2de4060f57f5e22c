/*
 * Drives the federation panel with clicks, keys and direct calls, then checks found items, pixels
 * of pictures or the game's own data. The tests on a large screen mostly share a fixture that has
 * the panel open already, while the phone tests open it themselves. A federation goes through a
 * fixed path: buildings are chosen, the payment is confirmed, then a token is taken. The loop has
 * to run between such steps, because the next one looks for what the last one brings up.
 */
#include "client/board/BoardView.h"
#include "client/core/Languages.h"
#include "client/core/Texts.h"
#include "client/stage/Surfaces.h"
#include "tests/client/support/PhoneTest.h"
#include "tests/client/support/PlayedGame.h"
#include "tests/support/GameFixtures.h"

#include <QTest>

namespace ulvar {
namespace {

// A test starts with the panel open and its help closed. Tests that change the game by hand
// afterwards hide and show the panel, so that it takes up the change.
class FederationsPanelTest : public GameRoomTest {
protected:
    FederationsPanelTest() {
        Open("federation");
        Click("Federation");
        loop.RunFor(0.5);
        room.Dialog.Hide();  // The first time there is help.
        loop.RunFor(0.5);
    }

    // Goes from the hex's place in the map to the scene and sends a real mouse click through the
    // window. The map must be on screen, as the pointer is used unchecked.
    void ClickHex(int hex) {
        const auto* plan = qobject_cast<BoardView*>(Find("FederationMap"));
        QTest::mouseClick(&scene.Window(), Qt::LeftButton, {}, plan->mapToScene(plan->placeOf(hex)).toPoint());
        loop.RunFrame();
    }
    /// Leads the focus there with the arrow keys.
    void GoToHex(int hex) {
        const auto* plan = qobject_cast<BoardView*>(Find("FederationMap"));
        const QPointF place = plan->mapToScene(plan->placeOf(hex));
        // The limit of 40 turns a focus that goes round in circles into a failure instead of an
        // endless loop.
        for (int steps = 0; steps < 40; steps++) {
            // The longer side of the remaining way decides the key. With 30 to the right and 12
            // up, Right is pressed; once 3 and 12 are left, Up. A rest below 5 in both directions
            // together counts as arrived.
            const QPointF way = place - MiddleOf(*focus.GetCurrentSelected());
            if (way.manhattanLength() < 5) return;
            const bool isAside = std::abs(way.x()) > std::abs(way.y());
            Press(isAside ? (way.x() > 0 ? Qt::Key_Right : Qt::Key_Left) : (way.y() > 0 ? Qt::Key_Down : Qt::Key_Up));
        }
        // FAIL leaves just this method, so the calling test goes on after it. It also needs the
        // method to return void.
        FAIL() << "No way leads to hex " << hex;
    }
    // The person at the screen has the first seat in the sorted order.
    const Player& Own() { return Current().Players[Current().PlayerGuidsSorted[0]]; }
};

TEST_F(FederationsPanelTest, TheBarJudgesTheSelection) {
    Click("Suggestion0");
    Look("game-federation");
    EXPECT_TRUE(Find("This makes a federation"));

    const int emptySpaceBeside = 158;
    // One empty hex too many leaves a federation that wastes a satellite. The bar then refuses to
    // confirm and offers the better choice instead.
    ClickHex(emptySpaceBeside);
    EXPECT_TRUE(Find("Fewer satellites would do"));
    EXPECT_FALSE(room.Bar.Commit().Enabled);
    Click("ShowBetter");
    EXPECT_TRUE(Find("This makes a federation"));

    const int ownMine = 174;
    ClickHex(ownMine);
    Look("federation-wrong");
    EXPECT_TRUE(Find("The power value is too low"));
}

TEST_F(FederationsPanelTest, FederationsAreLitWithTheirSatellites) {
    const int juno = 2;
    const Guid& player = Current().PlayerGuidsSorted[juno];
    // A satellite is a hex without a planet that counts among the player's federations.
    const auto isSatellite = [&](const Hex& hex) {
        return hex.Planet == PlanetType::None && Contains(hex.InFederations, player);
    };
    const int satellite = std::ranges::find_if(Current().Map.Hexes, isSatellite)->Id;
    const auto* plan = qobject_cast<BoardView*>(Find("FederationMap"));
    const QPoint place = plan->mapToScene(plan->placeOf(satellite)).toPoint();
    // Read before anything is lit, at the same pixel as later. The margin of 20 keeps slight
    // differences in drawing from passing: 60 before needs more than 80 after.
    const int before = Picture().pixelColor(place).lightness();
    room.Federations.lightUp(juno);
    loop.RunFor(0.3);
    EXPECT_GT(SavePicture("federation-of-other").pixelColor(place).lightness(), before + 20);
}

TEST_F(FederationsPanelTest, AMineBesideAnothersBuildingIsLitWithItsOwner) {
    const int tomas = 1;
    const int juno = 2;
    const auto isOfJuno = [&](const Hex& hex) {
        return hex.PrimaryOwner == Current().PlayerGuidsSorted[juno] && hex.Structure == Structure::Mine;
    };
    // A reference into the current game, so the second owner below is written to the map itself.
    Hex& shared = *std::ranges::find_if(Current().Map.Hexes, isOfJuno);
    shared.SecondaryOwner = Own().Id;
    room.Federations.Hide();
    room.Federations.Show();
    const auto* plan = qobject_cast<BoardView*>(Find("FederationMap"));
    const auto lightOfMine = [&](int seat) {
        room.Federations.lightUp(seat);
        loop.RunFor(0.5);
        const QRectF hex = plan->roomOf(shared.Id);
        // The second mine stands to the lower left of the hex's middle. In a hex 100 high that is
        // 29.5 to the left and 30 down.
        const QPointF mine = hex.center() + QPointF(-0.295, 0.3) * hex.height();
        return SavePicture(QString("federation-second-mine-%1").arg(seat))
            .pixelColor(plan->mapToScene(mine).toPoint())
            .lightness();
    };
    // Tomas has no part in this hex, so his picture gives the unlit mine to compare with.
    EXPECT_GT(lightOfMine(0), lightOfMine(tomas) + 20);
}

TEST_F(FederationsPanelTest, TheMapShowsWhatStandsToday) {
    const int ownMine = 174;
    room.Federations.Hide();
    // The building is changed while the panel is hidden, so what the map shows afterwards must
    // have been read on showing it.
    Current().Map.Hexes[ownMine].Structure = Structure::ResearchLab;
    room.Federations.Show();
    loop.RunFor(0.2);
    EXPECT_EQ(room.Federations.Map()->Look().Find(ownMine)->Building, "research-lab");
}

TEST_F(FederationsPanelTest, WhenTheGameIsOverThereIsOnlyThePicture) {
    Current().GamePhase = GamePhase::EndPhase;
    room.Federations.Hide();
    loop.RunFor(0.5);
    room.Federations.Show();
    loop.RunFor(0.5);
    Look("federation-over");
    // The panel still opens in the end phase, but the bar must neither ask for buildings nor offer
    // to confirm them.
    EXPECT_NE(room.Bar.Title(), "Choose the buildings of a federation");
    EXPECT_NE(room.Bar.Commit().Name, "Confirm");
}

TEST_F(FederationsPanelTest, BeforeTheFactionsAreChosenNobodyPlans) {
    // The single save point comes from before the factions are chosen, so going to stop 0 shows a
    // game in which nobody can have a federation.
    Current().SavePoints = {std::make_shared<Game>(GameFixture("factions"))};
    room.History.Show();
    room.Federations.Show();
    loop.RunFor(0.5);
    room.Federations.choose(0);
    room.History.goTo(0);
    loop.RunFor(0.5);
    // A planet that is missing would be told.
    Picture();
    EXPECT_TRUE(room.Federations.Shown());
}

TEST_F(FederationsPanelTest, AFederationIsFormedInTheHistory) {
    const std::size_t tokens = Own().FederationTileIds.size();
    room.Federations.Hide();
    loop.RunFor(0.5);
    Click("History");
    loop.RunFor(0.5);
    // This opens the map alone. Choosing buildings starts with the Federation button further down,
    // which is why Pass must still be found in between.
    Click("FederationsInHistory");
    loop.RunFor(0.5);
    Look("federation-log-map");
    EXPECT_TRUE(room.History.InView());
    EXPECT_TRUE(Find("Pass")) << "the map alone leaves the bar as it is";
    Click("Federation");
    loop.RunFor(0.5);
    Look("federation-history");
    Click("Suggestion0");
    loop.RunFor(0.2);
    Look("federation-history-chosen");
    Click("Confirm");
    // The payment has to be through before the token can be chosen, hence the longer wait.
    loop.RunFor(4);
    Look("federation-history-token");
    Click("FederationToken3");
    Click("Confirm");
    loop.RunFor(3);
    EXPECT_EQ(Own().FederationTileIds.size(), tokens + 1);
    EXPECT_TRUE(room.History.Shown());
}

/// Both have two buildings and no satellites.
TEST_F(GameRoomTest, SuggestionsBesideTheLogAreToldApart) {
    // Since C++17 what stands before the brackets is evaluated first, so Current() already means
    // the game that is opened here.
    Player& player = Open(PlayedUpTo(5, 7)).Players[Current().PlayerGuidsSorted[0]];
    player.FederationPowerLevel = 4;
    room.History.Show();
    room.Federations.DoAnyAction(player.Id);
    room.Federations.BeginForming();
    Look("federation-suggestions");
    const QList<BarButton> choices = room.Bar.Choices();
    // Asserted, because the lines below read both places. Their texts are equal, so the signs
    // alone tell them apart.
    ASSERT_EQ(choices.size(), 2);
    EXPECT_EQ(choices[0].Text, choices[1].Text);
    EXPECT_EQ(choices[0].Signs, QStringList({"planetary-institute", "mine"}));
    EXPECT_EQ(choices[1].Signs, QStringList({"mine", "academy"}));
}

TEST_F(FederationsPanelTest, AFederationIsPutTogetherByKeys) {
    const std::size_t tokens = Own().FederationTileIds.size();
    Press(Qt::Key_Tab);
    const std::vector<int> hexes = room.Federations.SuggestedFederations().at(0);
    for (const int hex : hexes) {
        // One building takes in those that it touches.
        if (Contains(room.Federations.Map()->Selected(), hex)) continue;
        GoToHex(hex);
        Press(Qt::Key_Return);
    }
    Look("federation-keys");
    const auto isMint = [this] { return focus.GetCurrentSelected()->property("filled").toBool(); };
    // Tab goes on until the focus is on a filled button, at most 50 times.
    for (int i = 0; i < 50 && !isMint(); i++) Press(Qt::Key_Tab);
    // Enter pays, closes the help, chooses the first token and takes it.
    for (int i = 0; i < 10 && Own().FederationTileIds.size() == tokens; i++) {
        Press(Qt::Key_Return);
        loop.RunFor(1);
    }
    // The loop above also ends after ten presses, so this tells whether the token was really
    // taken.
    EXPECT_EQ(Own().FederationTileIds.size(), tokens + 1);
}

TEST_F(FederationsPanelTest, EnterOnTheChosenSuggestionFormsIt) {
    for (const bool isInLog : {false, true}) {
        if (isInLog) {
            room.Federations.Hide();
            loop.RunFor(0.5);
            for (const char* button : {"History", "Federation"}) {
                Click(button);
                loop.RunFor(0.5);
            }
        }
        focus.GoTo(Find("Suggestion0"));
        // The first Enter may just choose the suggestion, the second has to form it. The second
        // pass also needs the first to have left no payment open and no main action taken, or its
        // first Enter would count as forming.
        for (const bool isFormed : {false, true}) {
            Press(Qt::Key_Return);
            loop.RunFor(1);
            EXPECT_EQ(room.Payment.Shown() || Own().TakenMainAction, isFormed) << isInLog;
        }
    }
}

TEST_F(FederationsPanelTest, TheWindowCanCloseWhileABuildingHasTheFocus) {
    // The test ends with the focus on a hex on purpose: what is tried is the teardown that
    // follows.
    Press(Qt::Key_Tab);
    EXPECT_EQ(focus.GetCurrentSelected()->objectName().left(4), "hex ");
}

TEST_F(FederationsPanelTest, AFederationIsFormedAndATokenTaken) {
    const std::size_t tokens = Own().FederationTileIds.size();
    Click("Suggestion0");
    // Before the payment a token can merely be read about, and the chosen buildings stay, as Clear
    // still being there shows.
    Click("FederationToken3");
    Look("federation-about-token");
    EXPECT_TRUE(Find("Clear"));
    Click("Confirm");
    EXPECT_TRUE(Current().AwaitingInputFromPlayers.size() == 1 && !Own().TakenMainAction) << "the payment is asked for";
    loop.RunFor(0.5);
    Look("federation-payment");
    Click("Confirm");
    loop.RunFor(4);
    Look("federation-token");
    const int emptySpace = 158;
    // Once paid, the buildings are settled, so a click on the map must select nothing.
    ClickHex(emptySpace);
    EXPECT_TRUE(room.Federations.Map()->Selected().empty());
    Click("FederationToken3");
    Click("Confirm");
    loop.RunFor(3);
    Look("federation-formed");
    EXPECT_EQ(Own().FederationTileIds.size(), tokens + 1);
    EXPECT_FALSE(room.Federations.Shown());
}

TEST_F(FederationsPanelTest, TokensForItAreMadeOfOreFirst) {
    Player& me = Current().Players[Current().PlayerGuidsSorted[0]];
    // With all three bowls empty, the tokens for the satellites have to come from the 15 ore.
    for (const Resource bowl : {Resource::Power1, Resource::Power2, Resource::Power3}) me.Resources[bowl] = 0;
    me.Resources[Resource::Ore] = 15;
    const std::size_t tokens = me.FederationTileIds.size();
    room.Panels.DoAnyAction(me.Id);
    Click("Suggestion0");
    Look("federation-after-exchange");
    Click("Confirm");
    loop.RunFor(0.3);
    Click("Way0");
    Click("Confirm");
    loop.RunFor(4);
    Click("FederationToken3");
    Click("Confirm");
    loop.RunFor(3);
    EXPECT_EQ(me.FederationTileIds.size(), tokens + 1);
    // Less ore than at the start shows that the exchange was really paid.
    EXPECT_LT(me.Resources[Resource::Ore], 15);
}

TEST_F(PhoneTest, ThereIsRoomForSuggestionsAndTokens) {
    Open("federation");
    room.Federations.Show();
    loop.RunFor(0.5);
    Look("phone-federation");
    const auto place = [this](const char* name) { return Find(name)->mapRectToScene({{}, Find(name)->size()}); };
    const QRectF suggestion = place("Suggestion0");
    // Two more rows, each with a gap of 16, have to fit below the first. With a height of 40 and a
    // bottom at 100, the last token must start below 212.
    EXPECT_LT(suggestion.bottom() + 2 * (suggestion.height() + 16), place("FederationToken5").top()) << "for three";
    EXPECT_FALSE(place("FederationMap").intersects(place("FederationToken0")));
}

TEST_F(PhoneTest, BesideTheLogWordsPlayersAndMapHaveRoom) {
    Open("federation");
    room.History.toggle();
    room.Federations.Show();
    const auto place = [this](const QString& name) { return Find(name)->mapRectToScene(Find(name)->boundingRect()); };
    for (const Language& language : Languages()) {
        // The language is changed before the title is looked up, since Translate gives the words
        // by which it is found.
        SpokenLanguage::Instance().Change(language.Name);
        Look("phone-federation-log-" + language.Name);
        EXPECT_LT(place(Translate("InGameMenu/FederationMap")).right(), place("LitPlayer0").left())
            << language.Name.toStdString();
        EXPECT_LE(place("PowerReached").bottom(), place("FederationMap").top()) << language.Name.toStdString();
    }
}

}  // namespace
}  // namespace ulvar
