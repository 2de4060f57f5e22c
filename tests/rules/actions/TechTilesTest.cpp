/*
 * Takes tech tiles, covers them and checks which follow-up steps result. An answer is a row and a
 * column: row 0 holds the free tiles, row 1 the tiles below the research tracks and row 2 the
 * advanced ones. Taking an advanced tile costs a green federation token and requires a standard
 * tile to cover, and covering queues the step that undoes the lasting effect of that tile. A
 * player's tiles and their covered flags are parallel lists.
 */
#include "rules/engine/Consistency.h"
#include "tests/support/SettledGame.h"

#include <gmock/gmock.h>

namespace ulvar {
namespace {

using namespace content;
using Tile = SpecificStandardTechTile;

const ActionPtr takeTile = Do<GainTechTileAction>();

// Adds the tiles without their effects. Id and flag are pushed together, since the same index is
// used for both.
void Give(Player& player, std::initializer_list<Tile> tiles) {
    for (Tile tile : tiles) {
        player.StandardTechTileIds.push_back(+tile);
        player.StandardTechTileCovered.push_back(false);
    }
}

TEST(TechTilesTest, OfTheStandardKindComeWithAnAdvance) {
    SettledGame play(Faction::ZizOvid);
    play.game.StandardTechsOnResearchAreas = {
        {+Tile::Score7, +Tile::Income4Credit, +Tile::OreQIC, +Tile::PowerLevelTo4, +Tile::Action4Power, +Tile::Range1}};
    play.game.StandardTechsOnFreeAreas = {+Tile::IncomeOrePower, +Tile::IncomeKnowledgeCredit, +Tile::Score7};
    EXPECT_EQ(play.Complete(takeTile, {0, 0}), "AddIncome, AdvanceResearch");
    // Entry 1 is the advance behind the tile's own effect. A free tile lets the player pick the
    // track, a tile from row 1 fixes it.
    EXPECT_FALSE(As<AdvanceResearchAction>(play.queue[1]).restrictedTrack);
    EXPECT_EQ(play.Complete(takeTile, {1, 0}), "gain 7 Score, AdvanceResearch");
    EXPECT_TRUE(As<AdvanceResearchAction>(play.queue[1]).restrictedTrack);
    // This faction can't navigate.
    EXPECT_EQ(play.Complete(takeTile, {1, 1}), "AddIncome");
    // The same tile was already taken from the other row; ownership goes by the tile, not by the
    // place it lies in.
    EXPECT_EQ(play.Complete(takeTile, {0, 2}), "Already have tech 3");
    EXPECT_EQ(play.Complete(takeTile, {3, 0}), "Invalid row choice");
    // Too few values, and columns just outside each row: the free row has three tiles, the track
    // rows have six.
    for (const std::vector<int>& broken : {std::vector<int>{}, {1}, {0, 3}, {0, -1}, {1, 6}, {2, 6}})
        EXPECT_NE(play.Complete(takeTile, broken), "");
    EXPECT_EQ(play.player.StandardTechTileIds.size(), 3);
}

TEST(TechTilesTest, OfTheAdvancedKindCoverAnother) {
    SettledGame play(Faction::Revorov);
    const auto track = ResearchArea::Science;
    const std::vector<int> answer{2, +track};
    Player& player = play.player;
    // The id is also kept locally, to compare it with what the player owns at the end.
    const int id = play.game.AdvancedTechsOnResearchAreas[track] = +SpecificAdvancedTechTile::Action3Ore;

    // The requirements are checked in a fixed order: level, green token, tile to cover. Each step
    // below meets just one more of them, so the next refusal comes up.
    EXPECT_EQ(play.Complete(takeTile, answer), "Can't tech advanced tech unless at level 4 in research");
    player.ResearchLevels[track] = 4;
    EXPECT_EQ(play.Complete(takeTile, answer), "Can't take advanced tech without green federation");
    player.FederationTileIds = {+SpecificFederation::Score7Ore2};
    player.FederationsGreen = {true};
    Give(player, {Tile::Score7});
    // Overwrites the flag set by the helper, so the player does own a standard tile but none that
    // can still be covered.
    player.StandardTechTileCovered = {true};
    EXPECT_EQ(play.Complete(takeTile, answer), "No standard techs to cover");
    player.StandardTechTileCovered = {false};

    EXPECT_EQ(play.Complete(takeTile, answer), "CoverTechTile, AddSpecialAction, AdvanceResearch");
    EXPECT_EQ(player.AdvancedTechTileIds, std::vector{id});
    // The token is kept but has lost its green side, and the tile can't be taken again.
    EXPECT_EQ(player.FederationsGreen, std::vector{false});
    EXPECT_EQ(play.Complete(takeTile, answer), "Tech has already been taken");
}

TEST(TechTilesTest, LoseTheirEffectWhenCovered) {
    const struct {
        Tile tile;
        // The queued step that takes the effect back. A tile that only scored once has nothing to
        // undo, so its result is empty.
        std::string result;
    } cases[] = {{Tile::Action4Power, "RemoveSpecial"},
                 {Tile::Score3WhenVessaMine, "RemoveTrigger"},
                 {Tile::Income4Credit, "RemoveIncome"},
                 {Tile::PowerLevelTo4, "ChangeInstituteAcademyPowerLevel"},
                 {Tile::Score7, ""}};
    const ActionPtr cover = Do<CoverTechTileAction>();
    for (const auto& c : cases) {
        SettledGame play(Faction::Revorov);
        Give(play.player, {Tile::OreQIC, c.tile});
        // The answer is an index into the player's own tiles. The tile at 0 must stay uncovered,
        // and 2 lies just past the two tiles owned.
        EXPECT_EQ(play.Complete(cover, 1), c.result);
        EXPECT_EQ(play.player.StandardTechTileCovered, (std::vector{false, true}));
        EXPECT_EQ(play.Complete(cover, 1), "Tech tile already covered");
        EXPECT_NE(play.Complete(cover, 2), "");
    }
}

/// Under early rules a tile without further use was covered without a question.
TEST(TechTilesTest, AreCoveredByChoice) {
    // Score7 is covered unasked at version 16 but not at 17. At version 16 an income tile is
    // useless only in the last round, index 5, and KnowledgePerPlanetType counts as useless at
    // version 12 but not at 11. A single tile leaves no choice under any version.
    const struct {
        int version;
        int round;
        std::initializer_list<Tile> tiles;
        bool isAsked;
    } cases[] = {
        {17, 0, {Tile::Action4Power, Tile::Score7}, true},
        {16, 0, {Tile::Action4Power, Tile::Score7}, false},
        {16, 0, {Tile::Action4Power, Tile::Income4Credit}, true},
        {16, 5, {Tile::Action4Power, Tile::Income4Credit}, false},
        {12, 0, {Tile::Action4Power, Tile::KnowledgePerPlanetType}, false},
        {11, 0, {Tile::Action4Power, Tile::KnowledgePerPlanetType}, true},
        {42, 0, {Tile::Action4Power}, false},
    };
    for (const auto& c : cases) {
        SettledGame play(Faction::Revorov);
        play.game.NetworkGameInfos->Version = c.version;
        play.game.CurrentRoundIndex = c.round;
        Give(play.player, c.tiles);
        play.Run(Do<CoverTechTileAction>());
        // The tile that might be covered unasked is the last in each list. While the question is
        // open it is still uncovered, so the flag is the opposite of isAsked.
        EXPECT_EQ(play.player.StandardTechTileCovered.back(), !c.isAsked) << c.version << ", round " << c.round;
    }
}

}  // namespace
}  // namespace ulvar
