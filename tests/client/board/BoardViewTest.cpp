#include "client/board/BoardView.h"
#include "tests/client/support/ScreenTest.h"
#include "tests/support/GameFixtures.h"

namespace ulvar {
namespace {

class BoardViewTest : public ScreenTest {
protected:
    BoardViewTest() {
        scene.Window().resize(1920, 1080);
        map.LinkToModel(std::make_shared<Game>(GameFixture("round-4")));
        view = qobject_cast<BoardView*>(
            &Show("Ulvar.Board", "BoardView",
                  {{"manager", QVariant::fromValue(&map)}, {"x", 344}, {"y", 128}, {"width", 1112}, {"height", 792}}));
    }

    MapViewController map;
    BoardView* view = nullptr;
};

TEST_F(BoardViewTest, ShowsARunningGameAndWhatCanBeChosen) {
    SavePicture("board");
    map.SetRings({{66, Ring::Asked},
                  {85, Ring::Asked},
                  {190, Ring::Asked},
                  {224, Ring::Asked},
                  {225, Ring::Asked},
                  {228, Ring::Exchange},
                  {212, Ring::Exchange},
                  {106, Ring::Exchange}},
                 85);
    loop.RunFor(0.5);
    SavePicture("board-choice");
    EXPECT_EQ(view->placeOf(85).toPoint(), QPoint(578, 620));
}

}  // namespace
}  // namespace ulvar
