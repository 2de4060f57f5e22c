/*
 * Checks which moves are offered for a question and what they are worth. The tests start from a
 * FirstTurn game, set the state that matters for the question and ask for its moves; ArgumentsOf
 * and ValuesOf reduce these to plain lists, so that their order can be compared as well. Several
 * tests ask twice and change one condition in between, which shows that this condition decides.
 */
#include <gmock/gmock.h>

#include "rules/board/MapController.h"
#include "rules/content/GameComponentController.h"
#include "tests/support/FirstTurn.h"

namespace ulvar {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::Not;
using testing::ThrowsMessage;
using Answers = std::vector<std::vector<int>>;

Answers ArgumentsOf(const std::vector<AIActionHolder>& moves) {
    Answers answers;
    for (const AIActionHolder& move : moves) answers.push_back(move.Arguments);
    return answers;
}

std::vector<double> ValuesOf(const std::vector<AIActionHolder>& moves) {
    std::vector<double> values;
    for (const AIActionHolder& move : moves) values.push_back(move.Value);
    return values;
}

TEST(DecisionMoves, ConvertVessaTokensInEveryWay) {
    FirstTurn revorov({Faction::Revorov, Faction::Zerid});
    // Every answer accounts for all 7: the first number counts 1 each, the second 3, the last two
    // 4. So 4, 1, 0, 0 is 4 + 3, and 0, 1, 0, 1 is 3 + 4.
    EXPECT_EQ(
        ArgumentsOf(revorov.Moves({.Kind = QuestionKind::GainTerranResources, .Amount = 7})),
        (Answers{{7, 0, 0, 0}, {4, 1, 0, 0}, {1, 2, 0, 0}, {3, 0, 0, 1}, {0, 1, 0, 1}, {3, 0, 1, 0}, {0, 1, 1, 0}}));

    FirstTurn zivav({Faction::Zivav, Faction::Zerid});
    zivav.player.Resources[Resource::PowerVessa] = 9;
    // Nine tokens allow for two steps beyond doing nothing, and each step adds 54.
    EXPECT_THAT(ValuesOf(zivav.Moves(QuestionKind::ZivavVessaPhase)), ElementsAre(0, 54, 108));
}

TEST(DecisionMoves, FinishEachVessaProjectOnce) {
    FirstTurn turn({Faction::Revorov, Faction::Zerid});
    turn.game.PowerActions = GameComponentController::CreateAllPowerActions(ChallengeType::CrimsonPlague);
    turn.player.Resources[Resource::Power3] = 3;
    // A reference into the map, so turning bits off below changes the game. Both locations are
    // read before that.
    Bitboard& transdim = turn.game.Map.PlanetTypeBitboards[PlanetType::Transdim];
    const int finished = Bitboard::bitlist(transdim).at(0);
    const int begun = Bitboard::bitlist(transdim).at(1);
    turn.player.VessaformerBitboard = Bitboard{finished, begun};
    // What can still be finished is a location on both bitboards. This one is now left on the
    // player's alone, while begun is on both.
    transdim.turnOff(finished);
    const std::vector<int> finishing{+Enumerated::ChallengeAct3pTransdim};
    EXPECT_THAT(ArgumentsOf(turn.Moves(QuestionKind::PlayerTurn)), Contains(finishing));
    EXPECT_EQ(ArgumentsOf(turn.Moves(QuestionKind::ConvertTransdim)), (Answers{{begun}}));

    transdim.turnOff(begun);
    // No location is on both bitboards any more, so the action itself is no longer offered.
    EXPECT_THAT(ArgumentsOf(turn.Moves(QuestionKind::PlayerTurn)), Not(Contains(finishing)));
}

TEST(DecisionMoves, RotateSectorsUntilTheMapIsDone) {
    FirstTurn turn({Faction::Revorov, Faction::Zerid});
    ASSERT_TRUE(MapController::ValidSetup(turn.game.Map));
    // Copied before the moves are asked for, because valuing them draws from the game's generator.
    SubtractiveRandom expected = turn.game.RandGenerator;
    std::vector<AIActionHolder> moves = turn.Moves(QuestionKind::RotateSector);
    // Two moves for each sector, and one that ends the rotating.
    ASSERT_EQ(moves.size(), 2 * turn.game.Map.SectorLocationsInPlay.size() + 1);
    for (const AIActionHolder& move : moves) {
        // Ending is worth 1 less and a first argument of 2 is worth 1 more. A draw is added to
        // each move in the order of the list, which breaks ties at random.
        const int preference = move.Arguments[0] == -1 ? -1 : move.Arguments[0] == 2 ? 1 : 0;
        EXPECT_EQ(move.Value, preference + expected.NextDouble());
    }

    turn.game.SectorRotationsCount = 15;
    moves = turn.Moves(QuestionKind::RotateSector);
    EXPECT_EQ(ArgumentsOf(moves), (Answers{{-1, -1}}));
    // The only move left costs a draw as well, so the copy goes on from where the loop above left
    // it.
    EXPECT_EQ(moves[0].Value, expected.NextDouble() - 1);
}

TEST(DecisionMoves, TakeAdvancedTilesOnlyWithSomethingToCover) {
    FirstTurn turn({Faction::Revorov, Faction::Zerid});
    Player& player = turn.player;
    // The token, level 4 and an uncovered tile together open the advanced tile of this area.
    // Covering the tile further down is enough to close it again.
    player.FederationTileIds = {0};
    player.FederationsGreen = {true};
    player.ResearchLevels[ResearchArea::Economy] = 4;
    // This tile lies at index 0 of the free areas, so the answer 0, 0 would take it a second time.
    const int held = turn.game.StandardTechsOnFreeAreas[0];
    player.StandardTechTileIds = {held};
    player.StandardTechTileCovered = {false};
    // A first argument of 2 means the advanced tile of the area that follows it.
    const std::vector<int> advanced{2, +ResearchArea::Economy};
    const Answers open = ArgumentsOf(turn.Moves(QuestionKind::GainTechTile));
    EXPECT_EQ(open.size(), 9u);
    EXPECT_THAT(open, Contains(advanced));
    EXPECT_THAT(open, Not(Contains(std::vector<int>{0, 0})));

    player.StandardTechTileCovered = {true};
    EXPECT_THAT(ArgumentsOf(turn.Moves(QuestionKind::GainTechTile)), Not(Contains(advanced)));
}

TEST(DecisionMoves, CoverTilesByTheRulesOfTheVersion) {
    FirstTurn turn({Faction::Revorov, Faction::Zerid});
    turn.player.StandardTechTileIds = {+SpecificStandardTechTile::Range1, +SpecificStandardTechTile::Action4Power,
                                       +SpecificStandardTechTile::OreQIC, +SpecificStandardTechTile::Income4Credit};
    turn.player.StandardTechTileIds[0] = +SpecificStandardTechTile::IncomeOrePower;
    // The answers below are indices into these lists, not numbers of tiles. Index 0 is covered
    // already and is missing under both versions.
    turn.player.StandardTechTileCovered = {true, false, false, false};
    EXPECT_EQ(ArgumentsOf(turn.Moves(QuestionKind::CoverTechTile)), (Answers{{1}, {2}, {3}}));
    // Older games cover a tile that has done its work.
    turn.game.NetworkGameInfos->Version = 16;
    EXPECT_EQ(ArgumentsOf(turn.Moves(QuestionKind::CoverTechTile)), (Answers{{2}}));
}

TEST(DecisionMoves, ScoreEachKindOfTokenOnce) {
    FirstTurn turn({Faction::Revorov, Faction::Zerid});
    turn.player.FederationTileIds = {+SpecificFederation::Score12, +SpecificFederation::Score7Ore2,
                                     +SpecificFederation::Score12};
    const std::vector<AIActionHolder> moves = turn.Moves(QuestionKind::RescoreFederation);
    // Indices 0 and 2 hold the same kind of token, and the first of them stands for both.
    EXPECT_EQ(ArgumentsOf(moves), (Answers{{0}, {1}}));
    EXPECT_NEAR(moves[0].Value, 12 * 1.45, 1e-4);
}

TEST(DecisionMoves, PlaceAcademiesNearOpponents) {
    FirstTurn turn({Faction::Vavirud, Faction::Zerid});
    Player& player = turn.player;
    // Any mine will do as the place of the lab, so the first that the scan finds is taken.
    const int lab = Bitboard::bitscan(player.StructureBitboards[Structure::Mine]);
    player.StructureBitboards[Structure::ResearchLab] = Bitboard(lab);
    player.AcademyUpgradesFrom = Structure::ResearchLab;
    // One opponent next to the lab is what the values below react to.
    turn.opponent.StructureBitboards[Structure::Mine] = Bitboard(turn.game.Map.Hexes[lab].Neighbors[0]);
    turn.game.RoundScorings.fill(+SpecificRoundScoring::Step2);
    player.TriggerActions.clear();
    turn.game.CurrentRoundIndex = 2;

    std::vector<AIActionHolder> moves = turn.Moves(QuestionKind::UpgradeToAcademy);
    EXPECT_EQ(ArgumentsOf(moves), (Answers{{lab, 0}, {lab, 1}}));
    // The 30 and the 3 are common to both academies, the rest belongs to the first alone: 38
    // against 33.
    EXPECT_THAT(ValuesOf(moves), ElementsAre(30 + 3 + 11 - 6, 30 + 3));
    player.Resources[Resource::Academy1] = 1;
    // The value passed in takes the place of the 30, which leaves 12 + 3 = 15. The first academy
    // is already there and isn't offered again.
    moves = turn.Moves(QuestionKind::UpgradeToAcademy, {.fatherValue = 12});
    EXPECT_EQ(ArgumentsOf(moves), (Answers{{lab, 1}}));
    EXPECT_THAT(ValuesOf(moves), ElementsAre(12 + 3));

    // The institute's own value: by faction and round, and the mines built
    player.StructureBitboards[Structure::TradingStation] = Bitboard(lab);
    turn.game.CurrentRoundIndex = 3;
    player.Resources[Resource::Mines] = 4;
    EXPECT_NEAR(turn.Moves(QuestionKind::UpgradeToPlanetaryInstitute).at(0).Value, 13.5 + 2, 1e-5);
}

TEST(DecisionMoves, FailWithoutAnyExceptOnAWaterWorld) {
    FirstTurn turn({Faction::Revorov, Faction::Zerid});
    // With nothing in play there is no place for a station. Elsewhere that is an error, but on a
    // water world the answer -1 lets the game go on.
    turn.game.Map.InPlayBitboard = {};
    EXPECT_THAT([&] { turn.Moves(QuestionKind::PlaceSpaceStation); }, ThrowsMessage<RulesError>("No legal actions"));
    turn.game.CurrentChallenge = ChallengeType::WaterWorld;
    EXPECT_EQ(ArgumentsOf(turn.Moves(QuestionKind::PlaceSpaceStation)), (Answers{{-1}}));
}

}  // namespace
}  // namespace ulvar
