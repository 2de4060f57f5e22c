/*
 * Plays on the board as part of the whole game room, where the bar, the close-up of a planet, the
 * log and other panels all react to what is chosen. A test opens a game, clicks hexes and named
 * buttons, and lets the loop run until the room has settled. It then compares the board's rings
 * and chosen hex with what the bar offers and with the game itself. Several tests go into the past
 * through the log, which needs save points in the game.
 */
#include "client/board/BoardView.h"
#include "client/board/HexActions.h"
#include "client/board/HexTooltip.h"
#include "client/elements/Effect.h"
#include "client/ports/foundation/Media.h"
#include "client/ports/foundation/Widgets.h"
#include "tests/client/support/GameRoomTest.h"
#include "tests/client/support/PlayedGame.h"

#include <QTest>

namespace ulvar {
namespace {

class PlayingOnTheBoardTest : public GameRoomTest {
protected:
    // Looks the view up for each click and maps the hex anew, so it still hits after the camera
    // has moved. The time afterwards lets the room react before the next step.
    void ClickHex(int hex) {
        const auto* view = qobject_cast<BoardView*>(Find("Board"));
        QTest::mouseClick(&scene.Window(), Qt::LeftButton, {}, view->mapToScene(view->placeOf(hex)).toPoint());
        loop.RunFor(0.3);
    }
};

TEST_F(PlayingOnTheBoardTest, AMineIsBuilt) {
    Open("round-4");
    const int vessaPlanet = 85;
    Click("Mine");
    ClickHex(vessaPlanet);
    Look("game-mine");
    Click("HexAction0");
    Click("Confirm");
    // 0.9 seconds catch the mine while it grows; the two seconds after that let the animation end
    // before the game is checked.
    loop.RunFor(0.9);
    SavePicture("game-mine-grows");
    loop.RunFor(2);
    Look("game-mine-built");
    EXPECT_EQ(Current().Map.Hexes[vessaPlanet].Structure, Structure::Mine);
    EXPECT_TRUE(board.GetRings().empty());
}

TEST_F(PlayingOnTheBoardTest, UndoLeavesTheBoardWherePeopleHavePutIt) {
    Open("round-4");
    board.Camera().Zoom(3, {800, 300});
    loop.RunFor(1);
    // The target is where the camera is heading, so this is compared and not a place on the way.
    // The difference must be exactly zero: neither the building nor the undo may set a new target.
    const BoardCamera::Place before = board.Camera().Target();
    ClickHex(85);
    Click("HexAction0");
    Click("Confirm");
    loop.RunFor(2);
    ASSERT_TRUE(room.Screen.CanUndo());
    Click("Undo");
    loop.RunFor(1);
    ASSERT_FALSE(room.Screen.CanUndo());
    EXPECT_EQ((board.Camera().Target() - before).Length(), 0);
}

TEST_F(PlayingOnTheBoardTest, EscapeLeavesOneThingAfterTheOther) {
    const Game& game = Open("round-4");
    Click("Mine");
    const auto empty = [](const Hex& hex) { return hex.InPlay && hex.Planet == PlanetType::None; };
    // The hex is empty space, so it is merely looked at while the question for a mine stays open.
    // The first Escape drops that look, the second the question, and neither may get as far as the
    // menu.
    board.Click(std::ranges::find_if(game.Map.Hexes, empty)->Id, {});
    Press(Qt::Key_Escape);
    EXPECT_FALSE(board.GetRings().empty()) << "where mines can be built";
    Press(Qt::Key_Escape);
    EXPECT_TRUE(board.GetRings().empty());
    EXPECT_FALSE(room.Screen.Menu()->Shown());
}

TEST_F(PlayingOnTheBoardTest, OnlyWhatHasSomethingToShowCoversTheFinalScoring) {
    const Game& game = Open("round-4");
    for (const bool isEmpty : {true, false}) {
        // Finds a hex outside all federations that is empty space in the first pass and a planet
        // in the second. Empty space has nothing to show and leaves the scores open to view; a
        // planet does not.
        const auto isMeant = [&](const Hex& hex) {
            return hex.InPlay && hex.InFederations.empty() && (hex.Planet == PlanetType::None) == isEmpty;
        };
        ClickHex(std::ranges::find_if(game.Map.Hexes, isMeant)->Id);
        Look(isEmpty ? "game-empty-space" : "game-planet");
        Click("FinalScoring");
        loop.RunFor(1);
        EXPECT_EQ(room.Scores.Shown(), isEmpty);
        room.Panels.HideAll();
        loop.RunFor(1);
    }
}

TEST_F(PlayingOnTheBoardTest, WhatIsChosenIsDroppedBelowALargePanel) {
    Open("round-4");
    ClickHex(85);
    Click("History");
    loop.RunFor(0.5);
    // The log keeps the choice, but the research panel drops it, and the bar then falls back to
    // ending the turn.
    EXPECT_TRUE(room.Bar.IsSelecting()) << "the log leaves the board in view";
    room.Research.Show();
    loop.RunFor(0.3);
    EXPECT_EQ(room.Bar.Commit().Name, "EndTurn");
}

TEST_F(PlayingOnTheBoardTest, WhatIsChosenWaitsForThoseWhoLookIntoThePast) {
    const Game& game = Open("round-4");
    // A copy of the game as it is now becomes the single save point, so that the log has an entry
    // 0 to go to.
    Current().SavePoints = {std::make_shared<Game>(game, false, false)};
    ClickHex(85);
    room.History.Show();
    room.History.goTo(0);
    loop.RunFor(0.5);
    // In the past another hex can be looked at. It must not replace the choice made in the
    // present, which returns with its selection as soon as the log is closed.
    ClickHex(174);
    ASSERT_EQ(board.Chosen(), 174);
    room.History.Hide();
    loop.RunFor(0.5);
    EXPECT_EQ(board.Chosen(), 85);
    EXPECT_TRUE(room.Bar.IsSelecting());
}

TEST_F(PlayingOnTheBoardTest, BothAcademiesKeepTheirSignsInThePast) {
    // Looks into the last save point, not the present game, for a player who owns both academies,
    // and returns the hexes they stand on. Going back one step then still shows both. The list is
    // empty if nobody has them, and there must be at least one save point.
    const auto academies = [](const Game& game) {
        for (const auto& [id, player] : game.SavePoints->back()->Players) {
            const bool hasBoth = player.Resources[Resource::Academy1] > 0 && player.Resources[Resource::Academy2] > 0;
            if (hasBoth) return Bitboard::bitlist(player.StructureBitboards[Structure::Academy]);
        }
        return std::vector<int>();
    };
    const Game& game = Open(PlayedUntil([&](const Game& played) { return !academies(played).empty(); }, 9));
    const std::vector<int> hexes = academies(game);
    ASSERT_EQ(hexes.size(), 2);
    const auto signs = [&] {
        loop.RunFor(0.5);
        return std::array{board.Look().Find(hexes[0])->Building.toStdString(),
                          board.Look().Find(hexes[1])->Building.toStdString()};
    };
    const auto now = signs();
    // The two signs must differ to begin with; otherwise the comparison in the past could not tell
    // whether they were mixed up.
    EXPECT_NE(now[0], now[1]);
    room.History.Show();
    room.History.goTo(room.History.Now() - 1);
    EXPECT_EQ(signs(), now);
    Look("game-academies-in-the-past");
}

TEST_F(PlayingOnTheBoardTest, NothingIsBuiltOnAPlanetThatHasLostItsRing) {
    const Game& game = Open("round-4");
    Current().SavePoints = {std::make_shared<Game>(game, false, false)};
    // Goes into the past, looks at another hex there and returns to the present, with the log
    // still open.
    const auto lookIntoThePast = [&] {
        room.History.Show();
        room.History.goTo(0);
        loop.RunFor(0.5);
        ClickHex(174);
        room.History.goTo(room.History.Now());
        loop.RunFor(0.5);
    };
    // Chooses another hex while the log is open and cancels that choice, after which the first one
    // must not come back.
    const auto chooseAnotherBesideTheLog = [&] {
        room.History.Show();
        ClickHex(228);
        room.HexMenu.cancel();
        room.History.Hide();
    };
    // Five ways to leave a planet: a click beside the board, the button of the close-up, a key,
    // another choice beside the log, and a look into the past.
    const std::function<void()> ways[] = {[&] { board.Click(-1, {}); }, [&] { Click("PlanetDetail"); },
                                          [&] { Press(Qt::Key_T); }, chooseAnotherBesideTheLog, lookIntoThePast};
    for (const auto& leave : ways) {
        ClickHex(85);
        Click("HexAction0");
        // Makes sure that a building is waiting for its confirmation. Without that, the checks
        // after leaving would pass with nothing to drop.
        ASSERT_EQ(room.Bar.Commit().Name, "Confirm");
        leave();
        EXPECT_FALSE(room.PlanetDetail.Shown());
        EXPECT_EQ(board.Chosen(), -1);
        EXPECT_FALSE(room.Bar.IsSelecting());
    }
}

TEST_F(PlayingOnTheBoardTest, NoOtherButtonComesBelowThePointerThatHasChosenABuilding) {
    Open("round-4");
    scene.Theme().setProperty("compact", true);
    ClickHex(85);
    // Just the horizontal place counts: choosing a building may shift the button by up to 10
    // pixels, so that no other one slides below a pointer that has not moved.
    const int cancel = Middle("Cancel").x();
    Click("HexAction0");
    EXPECT_NEAR(Middle("Cancel").x(), cancel, 10);
}

TEST_F(PlayingOnTheBoardTest, ButtonsStayWhereTheyAreWhenTheNextPlanetIsTooDear) {
    Open("round-4");
    const Player& me = Current().Players[Current().PlayerGuidsSorted[0]];
    Click("PowerQic");
    loop.RunFor(0.5);
    // Takes the power action for one step first, which is why the sites below are worked out with
    // one free step.
    Click("Act3pw1step");
    Click("Confirm");
    loop.RunFor(2);
    std::map<Payable, std::pair<QPoint, QPoint>> places;
    for (const auto& [hex, price] : MineSites(Current(), me, 1)) {
        const Payable payable = HowToPay(me, price);
        // One hex for each way of paying is enough, as the buttons depend on how the price can be
        // paid and not on the place.
        if (places.contains(payable)) continue;
        board.Click(hex, {});
        loop.RunFor(0.5);
        places[payable] = {Middle("Undo"), Middle("Cancel")};
        SavePicture("game-mine-" + QString::number(int(payable)));
    }
    // A planet that is too dear and one that can be paid at once must leave both buttons at the
    // same point, so people can go from one to the other without looking for them.
    EXPECT_EQ(places[Payable::Not], places[Payable::AtOnce]);
}

TEST_F(PlayingOnTheBoardTest, EscapeDropsThePaymentBeforeThePlanet) {
    Open("round-4");
    ClickHex(85);
    Click("HexAction0");
    ASSERT_TRUE(room.Bar.Commit().Enabled);
    Press(Qt::Key_Escape);
    // The first Escape takes back the building and its payment, while the planet stays chosen and
    // another building can be picked.
    EXPECT_FALSE(room.Bar.Commit().Enabled);
    EXPECT_EQ(board.Chosen(), 85);

    Click("HexAction0");
    room.Research.Show();
    EXPECT_FALSE(room.Bar.IsSelecting()) << "the panel covers the planet";
}

TEST_F(PlayingOnTheBoardTest, AMineHasItsPriceWhereAVessaProjectIsFinished) {
    Open("round-4");
    Player& player = Current().Players[Current().PlayerGuidsSorted[0]];
    const int vessaPlanet = 85;
    // These three changes make up a finished project by hand: the planet carries the player's
    // mark, counts as a Vessa planet and is no longer free.
    player.VessaformerBitboard.turnOn(vessaPlanet);
    Current().Map.PlanetTypeBitboards[PlanetType::Vessa].turnOn(vessaPlanet);
    Current().Map.UnoccupiedPlanetBitboard.turnOff(vessaPlanet);
    board.DoBuildMine(player.Id, 0, 0);
    ClickHex(vessaPlanet);
    // The price has as many parts as the plain cost of a mine, so nothing is added for range or
    // terraforming.
    EXPECT_EQ(room.Bar.Commit().Price.size(), static_cast<int>(player.MineCost.size()));
    EXPECT_EQ(room.Bar.Title(), "Mine");
}

TEST_F(PlayingOnTheBoardTest, TheCloseUpIsHeardOnlyWhenItOpens) {
    struct Sounds : ports::SoundManager {
        void Play(const QString& name) override { played += name; }
        QStringList played;
    } sounds;
    Open("round-4");
    board.AnyActionDone();
    for (const int hex : {85, 228, 174}) ClickHex(hex);
    EXPECT_EQ(board.Chosen(), 174);
    // Three planets are chosen one after the other. The close-up stays open and changes its
    // content, so its sound is heard for the first alone.
    EXPECT_EQ(sounds.played.count("SmallPanel"), 1);
}

TEST_F(PlayingOnTheBoardTest, ThePlanetFromCloseByIsTheOneThatIsPaidFor) {
    const Game& game = Open("round-4");
    const Player& player = game.Players[game.PlayerGuidsSorted[0]];
    board.DoPlaceLostPlanet(player.Id);
    // A copy, since the board's own rings are gone once the lost planet is placed, while the
    // search below still needs them.
    const Rings rings = board.GetRings();
    // Finds the first ring that is reached for nothing, or the first that has a price. An empty
    // price means that the hex is within range already.
    const auto find = [&](bool isNear) {
        return std::ranges::find_if(
                   rings, [&](const auto& ring) { return PriceToReach(game, player, ring.first).empty() == isNear; })
            ->first;
    };
    // Hex 85 is not among the places for the lost planet, so the click opens its close-up without
    // offering a payment.
    board.Click(85, {});
    ASSERT_EQ(room.PlanetDetail.HexId(), 85) << "anybody may look at a planet meanwhile";
    board.Click(find(false), {});
    EXPECT_EQ(room.PlanetDetail.HexId(), find(false));
    EXPECT_EQ(board.Chosen(), find(false));
    // Looking at another planet has to drop the payment for the hex before; otherwise confirming
    // would place the lost planet where nobody is looking.
    board.Click(85, {});
    EXPECT_FALSE(room.Bar.IsSelecting()) << "the lost planet would come to the hex before";
    EXPECT_EQ(board.Chosen(), 85);
    board.Click(find(false), {});
    loop.RunFor(0.3);
    Click("Cancel");
    EXPECT_FALSE(room.PlanetDetail.Shown());
    EXPECT_EQ(board.Chosen(), -1);

    // From here on the view for desktops is off. The manager is made this late so that the steps
    // above still run with the usual setting.
    struct : ports::DesktopViewManager {
        bool DesktopViewEnabled() const override { return false; }
    } phone;
    board.Click(find(false), {});
    // A hex with a price was chosen just before. Going on to one that costs nothing must place the
    // planet there at once, with no confirmation left in the bar.
    board.Click(find(true), {});
    EXPECT_TRUE(board.GetRings().empty()) << "what costs nothing takes one press";
    EXPECT_FALSE(room.Bar.IsSelecting());
}

TEST_F(PlayingOnTheBoardTest, ATipNamesThePriceThatTheQuestionHas) {
    const Game& game = Open("round-4");
    const Player& player = game.Players[game.PlayerGuidsSorted[0]];
    const auto* view = qobject_cast<BoardView*>(Find("Board"));
    const auto* tip = view->parentItem()->findChild<HexTooltip*>();
    ASSERT_TRUE(tip);
    const auto nothing = [](int) { return ResourceList(); };
    // The price for questions in which the building itself is free and just the range has to be
    // paid.
    const auto wayThere = [&](int hex) { return PriceToReach(game, player, hex); };
    // Each case names the question, asks it, and tells the price that the rules give for a hex.
    // The tip must come to the same price on its own.
    const struct {
        const char* question;
        std::function<void()> ask;
        std::function<ResourceList(int hex)> price;
    } cases[] = {
        {"first mine", [&] { board.DoSelectStartPlanet(player.Id); }, nothing},
        {"lab", [&] { board.DoDowngradeResearchLab(player.Id); }, nothing},
        {"institute", [&] { board.DoSwapPlanetaryInstitute(player.Id); }, nothing},
        {"lost planet", [&] { board.DoPlaceLostPlanet(player.Id); }, wayThere},
        {"space station", [&] { board.DoBuildSpaceStation(player.Id); }, wayThere},
        {"free steps", [&] { board.DoBuildMine(player.Id, 2, 0); },
         [&](int hex) { return *PriceOf(MineSites(game, player, 2), hex); }},
    };
    for (const auto& [question, ask, price] : cases) {
        ask();
        loop.RunFor(0.5);
        const Rings rings = board.GetRings();
        ASSERT_FALSE(rings.empty()) << question;
        // The dearest, if there is a choice.
        const int hex = std::ranges::max_element(rings, {}, [&](const auto& ring) {
                            const ResourceList parts = price(ring.first);
                            // Rings are ranked by the amount of the last part of the price. A
                            // price of 2 and then 3 counts as 3, and one without parts as 0.
                            return parts.empty() ? 0 : parts.back().Amount;
                        })->first;
        QTest::mouseMove(&scene.Window(), view->mapToScene(view->placeOf(hex)).toPoint());
        loop.RunFor(1);
        QList<EffectPart> named;
        for (const TipLine& line : tip->Lines()) named += line.Price;
        EXPECT_TRUE(tip->Shown()) << question;
        // Price parts from all lines of the tip are joined and compared with the short form of the
        // expected price. For a free hex both lists are empty.
        EXPECT_EQ(named, AmountsOf(InShort(price(hex)))) << question;
    }
}

TEST_F(PlayingOnTheBoardTest, EachPlanetOfSeveralVessaProjectsChangesInItsTurn) {
    Game& game = Open("round-4");
    speed.Length = 1;
    const std::vector<int> planets = Bitboard::bitlist(game.Map.PlanetTypeBitboards[PlanetType::Transdim]);
    ASSERT_GE(planets.size(), 2u);
    for (const int planet : {planets[0], planets[1]}) {
        // The game changes both planets right away, while the display is told of them one by one.
        // The board must therefore show an older state than the game for a while.
        game.Map.Hexes[planet].Planet = PlanetType::Vessa;
        services.Port.DisplayConvertTransdim(game.CurrentPlayer, MapController::GetCoordinate(planet));
    }
    loop.RunFor(0.5);
    EXPECT_EQ(board.Look().Find(planets[0])->Planet, PlanetType::Vessa);
    // After half a second the second planet still looks as before although the game has changed
    // it. After a full second it has had its turn.
    EXPECT_EQ(board.Look().Find(planets[1])->Planet, PlanetType::Transdim);
    loop.RunFor(0.5);
    EXPECT_EQ(board.Look().Find(planets[1])->Planet, PlanetType::Vessa);
}

TEST_F(PlayingOnTheBoardTest, ADragMovesTheBoardAndChoosesNothing) {
    Open("round-4");
    const auto* view = qobject_cast<BoardView*>(Find("Board"));
    const QPoint from = view->mapToScene(view->placeOf(85)).toPoint();
    QTest::mousePress(&scene.Window(), Qt::LeftButton, {}, from);
    // Ten moves of 10 pixels make a drag of 100 to the left. The hex must end up as far from where
    // it began, within 2 pixels, and the release must not count as a click on it.
    for (int i = 1; i <= 10; i++) QTest::mouseMove(&scene.Window(), from - QPoint(10 * i, 0));
    QTest::mouseRelease(&scene.Window(), Qt::LeftButton, {}, from - QPoint(100, 0));
    loop.RunFor(2);
    EXPECT_EQ(board.Chosen(), -1);
    EXPECT_NEAR(view->mapToScene(view->placeOf(85)).x(), from.x() - 100, 2);
    SavePicture("game-moved");
}

TEST_F(PlayingOnTheBoardTest, BesideTheLogOnePressActs) {
    const int farPlanet = 228;
    // None of these ends with a press on "Confirm": beside the log, the last press has to act by
    // itself.
    const std::function<void()> actions[] = {[this] { Click("Research"); },
                                             [this] {
                                                 Click("PowerQic");
                                                 Look("log-actions");
                                                 Click("Act3pw2t");
                                             },
                                             [this] {
                                                 ClickHex(farPlanet);
                                                 Look("log-hex");
                                                 Click("HexAction2");
                                             }};
    const Guid me = Open("round-4").PlayerGuidsSorted[0];
    room.History.Show();
    loop.RunFor(0.5);
    for (const auto& act : actions) {
        act();
        loop.RunFor(2);
        EXPECT_TRUE(room.Screen.CanUndo());
        EXPECT_TRUE(Current().Players[me].TakenMainAction);
        EXPECT_TRUE(room.History.Shown());
        room.Screen.OnUndoClicked();
        loop.RunFor(1);
        // The undo must give the main action back, or the next way would start in a turn that is
        // already used up. That is why the test stops here if it fails.
        ASSERT_FALSE(Current().Players[me].TakenMainAction);
    }
}

TEST_F(PlayingOnTheBoardTest, BesideTheLogExchangesStayListed) {
    Game& game = Open("round-4");
    game.SavePoints = {std::make_shared<Game>(game, false, false)};
    Player& me = game.Players[game.PlayerGuidsSorted[0]];
    // Knowledge for exactly two exchanges, so the four presses below go beyond what can be paid.
    me.Resources[Resource::Knowledge] = 2;
    room.History.Show();
    Click("Exchange");
    const auto names = [this] {
        QStringList all;
        for (const BarButton& choice : room.Bar.Choices()) all << choice.Name;
        return all;
    };
    const QStringList listed = names();
    ASSERT_TRUE(listed.contains("Exch1k1c"));
    // The place is taken once and pressed four times, as by somebody who does not look. The first
    // two presses use up the knowledge; the other two must do nothing, and above all not hit a
    // button that has moved there, such as the one for passing.
    const QPoint place = Middle("Exch1k1c");
    for (int press = 0; press < 4; press++) {
        QTest::mouseClick(&scene.Window(), Qt::LeftButton, {}, place);
        loop.RunFor(0.5);
    }
    Look("log-exchanges");
    EXPECT_EQ(me.Resources[Resource::Knowledge], 0);
    // The list may grow at its end, but what was listed keeps its order, including exchanges that
    // can no longer be paid.
    EXPECT_EQ(names().first(listed.size()), listed);
    EXPECT_FALSE(me.HasPassed);

    room.History.goTo(0);
    room.History.goTo(room.History.Now());
    EXPECT_TRUE(names().contains("Pass")) << "they belonged to the present";
}

TEST_F(PlayingOnTheBoardTest, SectorsAreTurned) {
    Game& game = Open("round-4");
    Bitboard& ice = game.Map.PlanetTypeBitboards[PlanetType::Ice];
    const int planet = *Hexes(ice).begin();
    // Marks the first neighbour as an ice planet too, so two planets of the same type lie side by
    // side, which makes the conflict.
    ice.turnOn(game.Map.Hexes[planet].Neighbors[0]);
    board.DoRotateSector(game.CurrentPlayer);
    board.Click(planet, {});
    // No sector is taken up for turning, which -1 stands for. The click on hex 133 further down
    // does bring the menu.
    EXPECT_EQ(board.TurnedSector(), -1) << "a planet in conflict is no handle";
    loop.RunFor(0.3);
    SavePicture("game-turning");
    ClickHex(133);
    Look("game-turning-menu");
    EXPECT_TRUE(Find("Turn right"));
}

}  // namespace
}  // namespace ulvar
