/*
 * Drives the research board through clicks, key presses and direct calls, then compares what the
 * room shows with the levels the game records. A step or tile can be asked for by the game or
 * picked freely, and the cases differ in which of these holds when the press comes. The loop runs
 * between action and check, because presses take effect over time.
 */
#include "client/stage/Surfaces.h"
#include "tests/client/support/GameRoomTest.h"

namespace ulvar {
namespace {

class ResearchBoardTest : public GameRoomTest {};

TEST_F(ResearchBoardTest, AStepIsChosenAndPaid) {
    const Game& game = Open("round-4");
    const Guid player = game.PlayerGuidsSorted.front();
    // Copied as a number before anything is pressed, since the checks at the end are relative to
    // it.
    const int level = game.Players[player].ResearchLevels[ResearchArea::Intelligence];
    Click("ResearchPart");
    loop.RunFor(0.5);
    // The head of the track and the step itself lead to the same offer. Pressing the second after
    // the first must not add another level: both times the title says level + 1.
    for (const char* place : {"TrackHead2", "Step25"}) {
        Click(place);
        loop.RunFor(0.5);
        EXPECT_EQ(room.Bar.Title(), QString("Intelligence, level %1").arg(level + 1)) << place;
        EXPECT_TRUE(room.Bar.Commit().Enabled) << place;
    }
    Look("game-research");
    Click("Confirm");
    loop.RunFor(1);
    EXPECT_EQ(Current().Players[player].ResearchLevels[ResearchArea::Intelligence], level + 1);
    EXPECT_FALSE(room.Research.Shown());
}

TEST_F(ResearchBoardTest, APressOnATrackAnswersTheGame) {
    const Game& game = Open("round-4");
    const Guid player = game.PlayerGuidsSorted.front();
    const int level = game.Players[player].ResearchLevels[ResearchArea::Intelligence];
    // Here the game itself asks for an advance, so the later press on a track is the whole answer
    // and no Confirm follows.
    services.Port.RequestCompleteEnumList(player, {Enumerated::PlayerAdvanceResearch}, game.Id);
    loop.RunFor(1);
    // Whoever looks at the main board first comes back by a press on one of the small tracks.
    room.Research.Hide();
    loop.RunFor(0.5);
    Click("ResearchPart");
    loop.RunFor(0.5);
    ASSERT_EQ(room.Research.WhatIsAsked(), ResearchBoardPanelManager::Track);
    Click("Track2");
    loop.RunFor(1);
    EXPECT_EQ(Current().Players[player].ResearchLevels[ResearchArea::Intelligence], level + 1);
    EXPECT_FALSE(room.Research.Shown());
}

TEST_F(ResearchBoardTest, NothingIsTakenBesideTheBoard) {
    // With automatic confirmation a stop that chose something by mistake would go through without
    // a further press.
    struct : Speed {
        bool IsAutoConfirm() const override { return true; }
    } hurried;
    const Guid player = Open("round-4").PlayerGuidsSorted.front();
    using Board = ResearchBoardPanelManager;
    // For FreeStep nothing is called, as it is what the board asks when nobody has put a question.
    for (const Board::Asked question : {Board::FreeStep, Board::Track, Board::Tile}) {
        if (question == Board::Track) room.Research.DoSelectResearchArea(player, false);
        if (question == Board::Tile) room.Research.DoSelectTechTile(player);
        for (QQuickItem* stop : Surfaces(scene.Window()).Stops()) {
            if (!Find("ResearchPart")->isAncestorOf(stop)) continue;
            focus.GoTo(stop);
            Press(Qt::Key_Return);
            loop.RunFor(0.5);
            ASSERT_TRUE(room.Research.Shown());
            ASSERT_EQ(room.Research.WhatIsAsked(), question);
            const QVariant track = stop->property("track");
            // Stops without a track pass; one that names a track must have marked that track as
            // chosen.
            EXPECT_TRUE(!track.isValid() || room.Research.Tracks()[track.toInt()].Chosen > 0);
            // Hidden again so that the next stop has to open the board by its own press.
            room.Research.Hide();
            loop.RunFor(0.5);
        }
    }
}

TEST_F(ResearchBoardTest, WhoPressesAnotherTrackBesideTheBoardDoesNotPayForTheFirst) {
    Open("round-4");
    room.Research.Show();
    room.Research.chooseTrack(2);
    loop.RunFor(0.5);
    ASSERT_TRUE(room.Payment.InView());
    room.Research.chooseBesideBoard(1);
    loop.RunFor(0.5);
    EXPECT_FALSE(room.Payment.InView());
}

TEST_F(ResearchBoardTest, NoTilesLieThereBeforeTheyAreDrawn) {
    Open("factions");
    room.Research.Show();
    loop.RunFor(0.5);
    // Looked up while the tiles are still laid out; the same three items are checked after the
    // update.
    const QQuickItem* const tiles[] = {Find("Tile0"), Find("AdvancedTile0"), Find("FreeTile0")};
    Current().CurrentPlayerOrder.clear();
    room.Panels.UpdateAll();
    loop.RunFor(0.1);
    EXPECT_TRUE(std::ranges::none_of(tiles, &QQuickItem::isVisible));
}

class PhoneResearchTest : public GameRoomTest {
protected:
    PhoneResearchTest() : GameRoomTest(true) {}
};

TEST_F(PhoneResearchTest, ATileIsChosenOnThePhone) {
    const Game& game = Open("round-4");
    const Guid player = game.PlayerGuidsSorted.front();
    Look("game-mobile");
    room.Research.Show();
    // A free step has a price to show, which must be gone once a tile has been chosen.
    EXPECT_NE(room.Research.StepPrice(), "");
    room.Research.DoSelectTechTile(player);
    loop.RunFor(0.5);
    Click("Tile3");
    loop.RunFor(0.5);
    EXPECT_TRUE(Find("3 points for each mine on a Vessa planet"));
    loop.RunFor(0.5);
    Look("game-research-mobile");
    EXPECT_EQ(room.Research.StepPrice(), "") << "a tile's step is free";
}

}  // namespace
}  // namespace ulvar
