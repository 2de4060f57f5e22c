/*
 * Shows the board alone, without the rest of the game screen, and checks how it looks and how it
 * reacts to mouse, touchpad and fingers. A fixture game goes into the holder and the map
 * controller, and the view gets that controller as its manager. Tests then either change the
 * controller and compare pictures, or send window events and read back the camera, the tip or the
 * offered actions. The loop has to run between a step and its check, since camera, tips and
 * animations take time.
 */
#include "client/board/BoardColors.h"
#include "client/board/BoardView.h"
#include "client/board/MapViewController.h"
#include "client/commands/core/GameHolder.h"
#include "client/foundation/input/InputTypeHelper.h"
#include "client/ports/game/Actions.h"
#include "client/ports/game/Players.h"
#include "client/stage/Modal.h"
#include "tests/client/support/ScreenTest.h"
#include "tests/support/GameFixtures.h"

#include <QTest>
#include <future>

namespace ulvar {
namespace {

/// The board of a running game, in its usual place.
class BoardViewTest : public ScreenTest {
protected:
    // The map is linked to the game before the view exists, so the view finds a complete board
    // when it receives its manager. The rectangle fixes where the board lies in the window, and
    // tests that compare pictures repeat the same numbers.
    BoardViewTest() {
        scene.Window().resize(1920, 1080);
        games.SetGame(game);
        games.SetCurrentGameGuid(game->Id);
        map.LinkToGame(game);
        const QVariantMap place{{"x", 344}, {"y", 128}, {"width", 1112}, {"height", 792}};
        QVariantMap properties = place;
        properties["manager"] = QVariant::fromValue(&map);
        view = qobject_cast<BoardView*>(&Show("Ulvar.Board", "Board", properties));
    }

    // Hexes are placed in the view's own coordinates while mouse events need those of the window,
    // so each place is mapped anew, after whatever the camera has done.
    QPoint PlaceOf(int hex) const { return view->mapToScene(view->placeOf(hex)).toPoint(); }
    void Point(int hex) {
        // Qt tells only of moves that it has seen begin.
        QTest::mouseMove(&scene.Window(), PlaceOf(hex) + QPoint(5, 5));
        QTest::mouseMove(&scene.Window(), PlaceOf(hex));
        QCoreApplication::processEvents();
        loop.RunFor(0.6);
    }
    /// At its edge, from where the hand slips to the neighbour.
    void ClickHex(int hex) {
        const QPoint edge = view->mapToScene({view->roomOf(hex).right(), view->placeOf(hex).y()}).toPoint();
        const auto beside = [&](int pixels) { return edge + QPoint(pixels, 0); };
        // The press lands 4 pixels inside the right edge and the release 4 pixels outside it. Such
        // a slip of 8 pixels still has to count as a click on the hex that was pressed.
        QTest::mousePress(&scene.Window(), Qt::LeftButton, {}, beside(-4));
        QTest::mouseMove(&scene.Window(), beside(4));
        QTest::mouseRelease(&scene.Window(), Qt::LeftButton, {}, beside(4));
        loop.RunFrame();
    }

    InputTypeHelper inputType;
    GamePtr game = std::make_shared<Game>(GameFixture("round-4"));
    GameHolder games;
    MapViewController map;
    BoardView* view = nullptr;
};

/// With a graphics card, the first frame is painted by another thread.
TEST_F(ScreenTest, AnotherThreadCanPaintABoardThatHasJustBeenMade) {
    const BoardView board;
    // The board is made on this thread, but the colours are read on another one. The wait in get()
    // keeps the board alive until that is done.
    EXPECT_GT(std::async(std::launch::async, [] { return BoardColors::Instance().Veil; }).get(), 0);
}

TEST_F(BoardViewTest, ShowsWhatCanBeChosen) {
    SavePicture("board");
    const Bitboard payable{66, 85, 190, 224, 225};
    const Bitboard afterExchange{106, 212, 228};
    // The groups are told apart by position: first what can be paid now, then what needs an
    // exchange, then a third that stays empty here.
    map.SetHighlights({payable, afterExchange, {}});
    map.ShowFixedSelector(85);
    loop.RunFor(0.5);
    SavePicture("board-choice");
    // This is a place within the view, so the offset of 344 and 128 in the window is not part of
    // it.
    EXPECT_EQ(view->placeOf(85).toPoint(), QPoint(578, 620));
}

/// How much the colours of two pictures differ on average, from 0 to 255.
double Difference(const QImage& one, const QImage& other) {
    // The differences of the three channels are summed over all pixels, then divided by 3 and by
    // the size. If red alone differs by 30 everywhere, the result is 10. Both pictures must have
    // the same size, and it must not be zero.
    double sum = 0;
    for (int y = 0; y < one.height(); y++) {
        for (int x = 0; x < one.width(); x++) {
            const QColor a = one.pixelColor(x, y);
            const QColor b = other.pixelColor(x, y);
            sum += std::abs(a.red() - b.red()) + std::abs(a.green() - b.green()) + std::abs(a.blue() - b.blue());
        }
    }
    return sum / 3 / one.width() / one.height();
}

TEST_F(BoardViewTest, APlanetThatChangesIsSeenWithoutItsBuilding) {
    const int freeVessaPlanet = 85;
    const int project = 190;
    // Cuts out 24 by 24 pixels around the middle of a hex, so that neighbours have little
    // influence on the comparison.
    const auto look = [&](int hex) { return Picture().copy(QRect(PlaceOf(hex) - QPoint(12, 12), QSize(24, 24))); };
    map.SetHighlights({Bitboard{freeVessaPlanet}, {}, {}});
    loop.RunFor(0.5);
    // A free planet of the new type serves as the model: while the other one changes, it should
    // look like this, with no building on it.
    const QImage planet = look(freeVessaPlanet);
    map.ClearHighlights();
    // The game already holds the new planet, its owner and the building before the animation is
    // asked for. The view must therefore hold the building back by itself.
    Hex& hex = game->Map.Hexes[project];
    hex.Planet = PlanetType::Vessa;
    hex.HasVessaformer = true;
    hex.PrimaryOwner = game->CurrentPlayer;
    map.AnimateConvertTransdim(MapController::GetCoordinate(project));
    loop.RunFor(0.7);
    SavePicture("board-changing-planet");
    // After 0.7 seconds the changed planet is nearly the bare model. Two seconds later the
    // building has to make a clear difference, hence a lower bound there.
    EXPECT_LT(Difference(look(project), planet), 10);
    loop.RunFor(2);
    EXPECT_GT(Difference(look(project), planet), 40);
}

TEST_F(BoardViewTest, OnItsWayTheBoardIsMovedAndLooksAsIfItWerePaintedAnew) {
    const QRect place(344, 128, 1112, 792);
    const QImage atRest = Picture().copy(place);
    const struct {
        const char* Way;
        std::function<void(BoardCamera& camera)> Go;
    } ways[]{{"dragged",
              [](BoardCamera& camera) {
                  camera.Glide({1, 0.5}, 0.2);
              }},
             {"nearer",
              [](BoardCamera& camera) {
                  camera.Zoom(2, {300, 200});
              }},
             {"tilted", [](BoardCamera& camera) { camera.Set3D(true); }}};
    for (const auto& [way, go] : ways) {
        SCOPED_TRACE(way);
        // Each way starts from the same resting camera. The two seconds let the previous movement
        // die away, or the ways would add up.
        map.Camera().Reset();
        loop.RunFor(2);
        go(map.Camera());
        loop.RunFrame();
        // The result is not needed, but taking a picture here has the board painted early in the
        // movement, so that the next one can show it moved from there.
        Picture();
        loop.RunFor(0.3);
        const QImage moved = SavePicture(QString("board-") + way).copy(place);
        // If the camera had arrived already, the pictures would say nothing about a board on its
        // way.
        EXPECT_FALSE(map.Camera().IsAtRest());
        // The signal asks for a fresh painting while the camera stays where it is, so both
        // pictures show the same moment.
        Q_EMIT map.lookChanged();
        const QImage painted = Picture().copy(place);
        EXPECT_NE(moved, painted);
        // The moved picture may be less exact but must be close. If the fresh painting differs
        // from the board at rest by 20, it may differ from the moved one by less than 4.
        EXPECT_LT(Difference(moved, painted), Difference(atRest, painted) / 5);
    }
}

TEST_F(BoardViewTest, ATouchpadZoomsAsFarAsAWheel) {
    // Returns how much nearer the camera is going to be. It reads the target, not the present
    // place, so no time has to pass. Given pixels, the event also gets the scroll phase of a
    // touchpad.
    const auto zoom = [&](int steps, int angle, int pixels = 0) {
        const QPointF place = view->mapToScene({500, 400});
        map.Camera().Reset();
        const double before = map.Camera().Target().Distance;
        for (int i = 0; i < steps; i++) {
            QWheelEvent wheel(place, place, {0, pixels}, {0, angle}, Qt::NoButton, {},
                              pixels ? Qt::ScrollUpdate : Qt::NoScrollPhase, false);
            QCoreApplication::sendEvent(&scene.Window(), &wheel);
        }
        return before - map.Camera().Target().Distance;
    };
    const double notches = zoom(3, 120);
    EXPECT_GT(notches, 0);
    // 45 steps of 8 make 360, as do 3 notches of 120. Rounding each step down to whole notches
    // would lose all of them.
    EXPECT_NEAR(zoom(45, 8), notches, 0.1);
    // Here the angles add up to 2160, six times too much, while the pixels add up to 180. The zoom
    // only fits if the pixels decide, at 60 for a notch.
    EXPECT_NEAR(zoom(36, 60, 5), notches, 0.1) << "where it tells how far the fingers have moved";
}

TEST_F(BoardViewTest, ATipTellsAboutTheHexUnderTheMouse) {
    struct Strips : ports::PlayerInfoManager {
        explicit Strips(const Guid& player) : focus(player) {}
        Guid FocusPlayer() const override { return focus; }
        Guid focus;
    } strips(game->CurrentPlayer);
    games.CurrentGame().LocalPlayers = {game->CurrentPlayer};
    Point(66);
    Point(85);
    SavePicture("board-tip");
    EXPECT_TRUE(Find("Mine, Vessa planet"));
    Point(171);
    SavePicture("board-tip-of-others");
    for (const char* line : {"Swamp planet", "(Terraformed Oxide planet)", "Trading station (Dizav)"}) Find(line);
}

TEST_F(BoardViewTest, RingAndTipFollowTheMouseWhenTheBoardMoves) {
    // The mouse brings them in small windows, too.
    scene.Theme().setProperty("compact", true);
    const QPoint place = PlaceOf(85);
    // Looks for the hex whose middle is within 20 pixels of the resting mouse. The place was
    // worked out before the board moved, so it stays the same on the screen. The result is -1 if
    // no hex is that near.
    const auto hexBelow = [&] {
        for (const HexLook& hex : map.Look().Hexes) {
            if (QLineF(PlaceOf(hex.Id), place).length() < 20) return hex.Id;
        }
        return -1;
    };
    Point(85);
    EXPECT_TRUE(Find("HexTip"));

    // To the planet beside it, and there the tip takes its time.
    const int next = 66;
    // The drag takes hold of the neighbour and brings it to where hex 85 was. The mouse itself
    // does not move, so the ring and the tip have to notice the change without a mouse event.
    map.Camera().StartDragging(view->placeOf(next), 10);
    map.Camera().Drag(view->placeOf(85));
    map.Camera().StopDragging();
    loop.RunFor(0.2);
    // After 0.2 seconds the old tip must be gone and the new one not yet there; three seconds are
    // enough for it to come.
    EXPECT_FALSE(scene.Find("HexTip"));
    loop.RunFor(3);
    EXPECT_EQ(hexBelow(), next);
    EXPECT_EQ(view->Pointed(), next);
    EXPECT_TRUE(scene.Find("HexTip"));

    // A hex with the focus stays the one that is pointed at.
    view->findChild<HexStop*>("hex 85")->forceActiveFocus(Qt::TabFocusReason);
    loop.RunFor(1);
    // Zooming around the neighbour keeps that one in place and pushes hex 85 away from the mouse.
    // The tip must go with hex 85, which has the focus.
    map.Camera().Zoom(2, view->placeOf(next));
    loop.RunFor(3);
    EXPECT_NEAR(Middle("HexTip").x(), PlaceOf(85).x(), 1);

    Modal dialog(view->parentItem());
    dialog.setSize(view->parentItem()->size());
    dialog.setAcceptedMouseButtons(Qt::LeftButton);
    dialog.SetOpen(true);
    loop.RunFor(3);
    EXPECT_FALSE(scene.Find("HexTip")) << "it would cover what has opened";
    scene.Theme().setProperty("compact", false);
}

TEST_F(BoardViewTest, FingersMoveTheBoardAndPointAtNothing) {
    const std::unique_ptr<QPointingDevice> screen(QTest::createTouchDevice());
    // Each call makes a temporary sequence that is sent when its statement ends. Points chained in
    // one statement therefore arrive as one event, and separate statements as several.
    const auto fingers = [&] { return QTest::touchEvent(&scene.Window(), screen.get()); };
    Point(85);
    EXPECT_TRUE(scene.Find("HexTip")) << "the mouse rests there";
    const QPoint left(800, 500);
    const QPoint right(1000, 500);
    fingers().press(0, left).press(1, right);
    // Five steps move each finger 50 pixels outwards, so their distance grows from 200 to 300
    // pixels.
    for (int i = 1; i <= 5; i++) fingers().move(0, left - QPoint(10 * i, 0)).move(1, right + QPoint(10 * i, 0));
    loop.RunFor(2);
    // Kept to see that the board does not jump when one finger is left. That finger moves by just
    // one pixel afterwards, so a large change could only come from the lifting.
    const QPointF eye = map.Camera().Target().Eye;
    EXPECT_TRUE(map.Camera().IsZoomed());
    // Nobody lifts both at once.
    fingers().release(0, left - QPoint(50, 0)).move(1, right + QPoint(50, 0));
    fingers().move(1, right + QPoint(51, 0));
    fingers().release(1, right + QPoint(51, 0));
    loop.RunFor(2);
    EXPECT_LT(QLineF(eye, map.Camera().Target().Eye).length(), 10);
    EXPECT_EQ(view->Pointed(), -1);
    EXPECT_FALSE(scene.Find("HexTip"));
}

TEST_F(BoardViewTest, TheWholeBoardIsSeenFromEverySide) {
    for (const bool isTilted : {false, true}) {
        map.Camera().Set3D(isTilted);
        loop.RunFor(2);
        QRectF board;
        // The union of all hexes in play is the extent of the board. It must fit into the view,
        // lie within 5 units of its middle and fill over 95 percent of its width, flat as well as
        // tilted.
        for (const int hex : game->Map.HexesInPlay) board |= view->roomOf(hex);
        const QRectF room({}, view->size());
        EXPECT_TRUE(room.contains(board));
        EXPECT_LT(QLineF(room.center(), board.center()).length(), 5);
        EXPECT_GT(board.width(), 0.95 * room.width());
    }
}

TEST_F(BoardViewTest, AClickOffersWhatAHexIsGoodFor) {
    struct Bar : ports::ActionsListViewManager {
        // Writes each action as one line of hex, text, price and, if needed, the exchange, such as
        // "85 Mine 2 Credits 1 Ore 1 QIC". The order of actions and of price parts is kept, so the
        // test checks that too.
        void OfferPlanetActions(int hexId, const std::vector<ports::HexAction>& actions) override {
            for (const ports::HexAction& action : actions) {
                offered += std::to_string(hexId) + " " + action.Text.toStdString();
                for (const auto& [resource, amount] : action.Price) {
                    offered += " " + std::to_string(amount) + " " + std::string(NameOf(resource));
                }
                offered += action.AfterExchange ? " after an exchange\n" : "\n";
            }
        }
        std::string offered;
    } bar;
    // As small as on phones.
    scene.SetReferenceResolution({3840, 2160});
    // Opens the question that the clicks answer. All three hexes are then clicked without choosing
    // anything, which shows that one offer does not block the next.
    map.DoAnyAction(game->CurrentPlayer);
    const int vessaPlanet = 85;
    const int planetFarAway = 228;
    const int ownLab = 175;
    for (const int hex : {vessaPlanet, planetFarAway, ownLab}) ClickHex(hex);
    EXPECT_EQ(bar.offered,
              "85 Mine 2 Credits 1 Ore 1 QIC\n"
              "228 Mine 2 Credits 3 Ore 1 QIC\n"
              "228 Mine, range +3 2 Credits 3 Ore\n"
              "175 Academy for knowledge 6 Credits 6 Ore after an exchange\n"
              "175 Academy for QIC 6 Credits 6 Ore after an exchange\n");
}

}  // namespace
}  // namespace ulvar
