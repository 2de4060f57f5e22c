/*
 * Puts a player into a chosen position and checks which moves are listed from there, with which
 * arguments and values. FirstTurn supplies the game, the player and the caches; a test overwrites
 * what it needs of them and then asks Moves for a whole list or TurnMove for one kind of move.
 * Within a test the position is carried on from step to step, so a later expectation also depends
 * on what earlier lines left behind. Values are compared with sums written out by hand or taken
 * from Valuation.
 */
#include <gmock/gmock.h>

#include "ai/Valuation.h"
#include "rules/board/Federations.h"
#include "tests/support/FirstTurn.h"

namespace ulvar {
namespace {

using testing::Contains;
using testing::Each;
using testing::ElementsAre;
using testing::Field;
using testing::Not;

auto IsMove(MoveKind kind) { return Field(&AIActionHolder::ActionIdentifier, kind); }

// Sets only these six amounts. QICs, buildings and the like keep what FirstTurn or an earlier line
// gave them. The bowls are reached by counting up from Power1, so the three power resources must
// follow one another in the enumeration.
void SetResources(Player& player, int credits, int ore, int knowledge, std::array<int, 3> bowls) {
    player.Resources[Resource::Credits] = credits;
    player.Resources[Resource::Ore] = ore;
    player.Resources[Resource::Knowledge] = knowledge;
    for (int bowl = 0; bowl < 3; ++bowl) player.Resources[+Resource::Power1 + bowl] = bowls[bowl];
}

TEST(TurnMoves, AfterTheMainActionOnlyExchangesAndTheEndOfTheTurnAreLeft) {
    FirstTurn turn({Faction::Zivav, Faction::Zerid});
    // Four tokens in the third bowl are enough for the exchange of three power for an ore that is
    // expected below.
    SetResources(turn.player, 0, 4, 3, {4, 0, 4});
    turn.player.Resources[Resource::QIC] = 1;
    turn.player.TakenMainAction = true;
    std::vector<AIActionHolder> moves = turn.Moves(QuestionKind::PlayerTurn);
    EXPECT_EQ(moves.at(0).ActionIdentifier, MoveKind::RequestEndTurn);
    // Ending the turn comes first in the list. It is taken off so that what remains can be checked
    // to hold nothing but exchanges.
    moves.erase(moves.begin());
    EXPECT_THAT(moves, Each(IsMove(MoveKind::RequestExchangeAction)));
    EXPECT_THAT(moves, Contains(Field(&AIActionHolder::Arguments, ElementsAre(+Enumerated::Exch3pw1o))));
    // The player does hold a QIC, so this exchange is missing although it could be paid for.
    EXPECT_THAT(moves, Not(Contains(Field(&AIActionHolder::Arguments, ElementsAre(+Enumerated::Exch1q1o)))));
}

TEST(TurnMoves, BringTheExchangesThatPayForThem) {
    FirstTurn turn({Faction::Revorov, Faction::Zerid});
    Player& player = turn.player;
    // Turns the mines into trading stations on the same hexes, as a research lab is built on a
    // trading station. The copy must come before the mines are cleared.
    player.StructureBitboards[Structure::TradingStation] = player.StructureBitboards[Structure::Mine];
    player.StructureBitboards[Structure::Mine] = {};
    player.Resources[Resource::TradingStations] = 2;
    // One ore too few for a research lab
    SetResources(player, 5, 2, 0, {0, 0, 3});

    const auto lab = turn.TurnMove(MoveKind::RequestActionList);
    ASSERT_TRUE(lab);
    // The three charged tokens buy the third ore, and exchange and building come as one list in
    // the order in which they are to be carried out.
    EXPECT_THAT(lab->Arguments, ElementsAre(+Enumerated::Exch3pw1o, +Enumerated::PlayerBuildResearchLab));
    // In a simulation the same position offers no such list.
    EXPECT_FALSE(turn.TurnMove(MoveKind::RequestActionList, {.simulationPhase = true}));

    // With the third ore at hand no exchange is needed, and the building is offered as a plain
    // move.
    SetResources(player, 5, 3, 0, {0, 0, 3});
    EXPECT_TRUE(turn.TurnMove(MoveKind::RequestBuildResearchLab));
}

TEST(TurnMoves, SpendChargedTokensBeforeAVessaProjectTakesThem) {
    FirstTurn turn({Faction::Revorov, Faction::Zerid});
    // The player has 1 + 5 = 6 tokens and the project costs 6, so it takes the charged ones as
    // well. Spending those five first gets an ore for three and a credit for each of the other
    // two.
    SetResources(turn.player, 9, 2, 0, {1, 0, 5});
    turn.player.Resources[Resource::Vessaformer] = 1;
    turn.player.ResearchLevels[ResearchArea::VessaProject] = 1;
    turn.game.EndScorings = {+SpecificEndScoring::Structures, +SpecificEndScoring::VessaPlanets};
    turn.player.StartVessaProjectAction->Cost = 6;

    std::vector<AIActionHolder> moves = turn.Moves(QuestionKind::PlayerTurn);
    std::erase_if(moves, [](const AIActionHolder& move) {
        // Moves without arguments must be sorted out first, since back() may not be called on an
        // empty list.
        return move.Arguments.empty() || move.Arguments.back() != +Enumerated::PlayerStartVessaProject;
    });
    ASSERT_EQ(moves.size(), 1u);
    EXPECT_THAT(moves[0].Arguments, ElementsAre(+Enumerated::Exch3pw1o, +Enumerated::Exch1pw1c, +Enumerated::Exch1pw1c,
                                                +Enumerated::PlayerStartVessaProject));
    EXPECT_FLOAT_EQ(moves[0].Value, 14 - 9 + 4);
}

TEST(TurnMoves, HaveFinerValuesForWhoAsks) {
    FirstTurn turn({Faction::Revorov, Faction::Zerid});
    SetResources(turn.player, 9, 9, 0, {4, 4, 0});
    auto special = std::make_shared<PlaceVessaformerInVessaAreaAction>();
    special->Source = Source::Faction;
    turn.player.AdditionalActions = {special};
    const auto valueOf = [&](MoveKind kind, bool finer) {
        return turn.TurnMove(kind, {.finerValues = finer}).value().Value;
    };
    EXPECT_EQ(valueOf(MoveKind::RequestAdditionalAction, false), 10);
    EXPECT_EQ(valueOf(MoveKind::RequestAdditionalAction, true), 20);

    // The cheapest site decides, however many dear ones there are.
    double best = -9999;
    const Valuation worth(turn.game, turn.player);
    for (const auto& site :
         MapController::GetListOfPotentialMines(turn.game.Map, turn.game, turn.player, 2, 0, 0, false))
        best = std::max<double>(best, worth.Cost(site.resourcesAndAmounts));
    // Only the difference between the two ways of asking is checked, so the expectation needs no
    // full value of building a mine.
    EXPECT_FLOAT_EQ(valueOf(MoveKind::RequestBuildMine, true) - valueOf(MoveKind::RequestBuildMine, false),
                    best + worth.Gain(Resource::Mines) - 5);
}

TEST(TurnMoves, PassingIsNoMoveWhileItWastesSomething) {
    FirstTurn turn({Faction::Revorov, Faction::Zerid});
    turn.game.RoundScorings.fill(+SpecificRoundScoring::Step2);
    const auto canPass = [&](MoveListing listing = {}) {
        return turn.TurnMove(MoveKind::RequestPass, listing).has_value();
    };
    turn.player.AdditionalActions.clear();
    SetResources(turn.player, 2, 0, 3, {4, 4, 0});
    EXPECT_TRUE(canPass());
    // One more knowledge than before is enough to rule passing out.
    SetResources(turn.player, 2, 0, 4, {4, 4, 0});
    EXPECT_FALSE(canPass());
    // The knowledge is still 4. Changing this one round scoring makes passing possible again.
    turn.game.RoundScorings[1] = +SpecificRoundScoring::AdvanceResearch2;
    EXPECT_TRUE(canPass());
    SetResources(turn.player, 2, 3, 0, {4, 1, 3});
    EXPECT_FALSE(canPass());
    SetResources(turn.player, 0, 0, 0, {4, 0, 1});
    turn.player.Resources[Resource::QIC] = 2;  // for an action
    EXPECT_TRUE(canPass());
    // Nothing but the listing differs from the line before: once power has been burnt, the same
    // position no longer allows a pass.
    EXPECT_FALSE(canPass({.hasBurntPower = true}));
}

TEST(TurnMoves, FormAFederationWhenTheCachesSaySo) {
    FirstTurn turn({Faction::Revorov, Faction::Zerid});
    turn.game.CurrentRoundIndex = 5;
    SetResources(turn.player, 0, 0, 0, {2, 0, 0});
    turn.player.Resources[Resource::PowerVessa] = 1;
    turn.player.BrainstoneLocation = Player::NoBrainstone;
    turn.game.RoundScorings.fill(+SpecificRoundScoring::Step2);
    turn.game.EndScorings = {+SpecificEndScoring::Structures, +SpecificEndScoring::Sectors};
    EXPECT_FALSE(turn.TurnMove(MoveKind::RequestFormFederation));

    // Both tokens can become satellites: the fewer are left, the worse.
    const int neededPower = std::exchange(turn.player.FederationPowerLevel, 1);
    const std::uint64_t key = GetLongFederationKey(turn.game, turn.player, 2);
    // Lists four federations by their hexes and number of satellites. With two tokens the player
    // can't pay for three satellites, so three of the four become moves.
    turn.caches.RealFederationHash.record(
        key, {{Bitboard({7, 8}), 0}, {Bitboard({9}), 1}, {Bitboard({10}), 2}, {Bitboard({11}), 3}});
    EXPECT_EQ(turn.TurnMove(MoveKind::RequestFormFederation)->Value, 11);

    const float tokenCost = 0.8f * 0.95f;
    // The bracket of lost tokens grows as a square: 0.7 times 4, 9 and 16 for none, one and two
    // satellites. So before is 20.8, and the moves come to 18, about 13.74 and about 8.08.
    const float before = 3 + 15 + 0.7f * 4;
    const std::vector<AIActionHolder> moves = turn.Moves(QuestionKind::FormFederation);
    ASSERT_EQ(moves.size(), 3u);
    EXPECT_THAT(moves[0].Arguments, ElementsAre(7, 8));
    EXPECT_NEAR(moves[0].Value, before - 0.7f * 4, 1e-5);
    EXPECT_NEAR(moves[1].Value, before - tokenCost - 0.7f * 9, 1e-5);
    EXPECT_NEAR(moves[2].Value, before - 2 * tokenCost - 0.7f * 16, 1e-5);

    // An empty list means that a short search found nothing, so a full one follows.
    turn.player.FederationPowerLevel = neededPower;
    turn.caches.RealFederationHash.record(key, {});
    EXPECT_THAT([&] { turn.Moves(QuestionKind::FormFederation); },
                testing::ThrowsMessage<RulesError>("No legal actions Revorov"));
}

}  // namespace
}  // namespace ulvar
