/*
 * Checks how single preconditions and combinations of them are answered, and how they decide
 * whether an action may be taken. The fixture's helpers put a precondition, a research area or a
 * whole action before PreconditionController and ask without insisting, so a refusal is a plain
 * false. One test insists instead, where an unmet precondition throws and its message is compared.
 * State builds up within a test, so an expectation often depends on changes made well above it.
 */
#include "rules/actions/PreconditionController.h"
#include "rules/content/ContentBuilder.h"
#include "tests/support/FactionGame.h"

#include <gmock/gmock.h>

namespace ulvar {
namespace {

using enum Resource;
using content::AllOf;
using content::AnyOf;
using content::Check;
using content::Has;
using content::HasAtMost;
using content::WithoutExchanges;

class Preconditions : public testing::Test {
protected:
    FactionGame test{Faction::Zerid};
    Game& game = test.game;
    Player& player = test.player;
    Player& opponent = Seat(game, 1);

    bool Holds(const PreconditionPtr& precondition) const {
        return PreconditionController::EvaluatePrecondition(*precondition, game, player, true);
    }
    // For preconditions that have no fields to fill in.
    template <class T>
    bool Holds() const {
        return Holds(Check<T>());
    }
    bool CanAdvance(ResearchArea area) const {
        return PreconditionController::EvaluateCanAdvanceInSpecificResearchPrecondition(area, game, player);
    }
    bool MayTake(const UlvarActionBase& action) const {
        return PreconditionController::CheckAllPreconditions(action, game, player, true);
    }
};

TEST_F(Preconditions, DecideWhetherAnActionMayBeTaken) {
    PassAction pass;
    EXPECT_TRUE(MayTake(pass));
    // All entries must hold. The empty one asks for nothing and passes, so the missing mine alone
    // blocks the action.
    pass.Preconditions = {Has({}), Has({{Mines, 1}})};
    EXPECT_FALSE(MayTake(pass));
    player.Resources[Mines] = 1;
    EXPECT_TRUE(MayTake(pass));

    pass.UsesMainAction = pass.Exhaustable = true;
    EXPECT_TRUE(MayTake(pass));
    player.TakenMainAction = true;
    EXPECT_FALSE(MayTake(pass));
    // Cleared again so that only Exhausted can cause the next refusal.
    player.TakenMainAction = false;
    pass.Exhausted = true;
    EXPECT_FALSE(MayTake(pass));

    SelectActionAction choice;
    EXPECT_FALSE(MayTake(choice));
    // The player has one mine, so this precondition isn't met, yet the choice is allowed: what
    // counts is that at least one of its options may be taken. The first is a copy of the
    // exhausted pass and fails, the second is a fresh one and passes. Without any options the
    // choice was refused.
    choice.Preconditions = {Has({{Mines, 2}})};
    choice.ActionsToSelectFrom = {std::make_shared<PassAction>(pass), std::make_shared<PassAction>()};
    EXPECT_TRUE(MayTake(choice));
}

TEST_F(Preconditions, StopTheGameWhenTheyShouldHold) {
    const auto evaluate = [&](const PreconditionPtr& precondition) {
        return PreconditionController::EvaluatePrecondition(*precondition, game, player, false);
    };
    // The return type is spelled out so that the message is copied into a string before the caught
    // exception is gone.
    const auto error = [&](const PreconditionPtr& precondition) -> std::string {
        try {
            evaluate(precondition);
        } catch (const RulesError& refusal) {
            return refusal.what();
        }
        return "none";
    };
    EXPECT_EQ(error(Has({{Mines, 1}})), "Precondition: HasMinResources Blocked!  Zerid");
    EXPECT_EQ(error(Check<CanFormFederationPrecondition>()), "Precondition: CanFormFederation Blocked!  Zerid");
    // Of a combination only the whole can stop the game.
    EXPECT_EQ(error(AnyOf({Has({{Mines, 1}}), Has({})})), "none");
    // Nothing to satisfy counts as satisfied, but a choice among nothing can't be met, so the
    // empty AnyOf throws under its own name.
    EXPECT_EQ(error(AllOf({})), "none");
    EXPECT_EQ(error(AnyOf({})), "Precondition: LogicalOr Blocked!  Zerid");
    // Called directly and not through error, so an exception would fail the test: Quietly has to
    // turn the same unmet need into false.
    EXPECT_FALSE(evaluate(content::Quietly(Has({{Mines, 1}}))));
}

TEST_F(Preconditions, CountResources) {
    player.Resources[Ore] = 1;
    player.Resources[Power2] = 2;
    player.Resources[Power3] = 4;
    // Location 1 is bowl 2, so Has finds 2 + 1 = 3 tokens there and 2 + 4 + 1 = 7 in all, while
    // the power to spend stays at the four in bowl 3.
    player.BrainstoneLocation = 1;
    // No QIC is in stock; the four power buy one, which is why the answer changes as soon as
    // exchanges are ruled out.
    EXPECT_TRUE(Holds(Has({{QIC, 1}})));
    EXPECT_FALSE(Holds(Has({{QIC, 1}}, WithoutExchanges)));
    EXPECT_TRUE(Holds(Has({{Power2, 3}, {PowerToken, 7}, {PowerAmount, 4}}, WithoutExchanges)));
    EXPECT_FALSE(Holds(Has({{Power3, 5}}, WithoutExchanges)));
    EXPECT_FALSE(Holds(Has({{PowerAmount, 5}}, WithoutExchanges)));
    EXPECT_TRUE(Holds(Has({{Score, 10}}, WithoutExchanges)));
    EXPECT_FALSE(Holds(Has({{Score, 11}}, WithoutExchanges)));

    EXPECT_TRUE(Holds(HasAtMost({{Power2, 2}, {PowerToken, 7}, {PowerAmount, 4}, {Score, 0}})));
    EXPECT_FALSE(Holds(HasAtMost({{PowerToken, 6}})));
    EXPECT_FALSE(Holds(HasAtMost({{Ore, 0}})));

    // Exchanges aren't counted for an AI here, so the QIC that passed above is now refused.
    player.IsAI = true;
    EXPECT_FALSE(Holds(Has({{QIC, 1}})));
}

TEST_F(Preconditions, KnowWhoMayResearchAndTakeTiles) {
    // The step from 4 to 5 needs a green federation token. Two tokens of which one is green allow
    // it, until the opponent is listed on level 5 and the place is taken.
    player.ResearchLevels[ResearchArea::Science] = 4;
    EXPECT_FALSE(CanAdvance(ResearchArea::Science));
    player.FederationTileIds = {1, 2};
    player.FederationsGreen = {false, true};
    EXPECT_TRUE(CanAdvance(ResearchArea::Science));
    game.ResearchRankings[ResearchArea::Science][5] = {opponent.Id};
    EXPECT_FALSE(CanAdvance(ResearchArea::Science));
    player.UnableToGainNavigation = true;
    EXPECT_FALSE(CanAdvance(ResearchArea::Navigation));
    EXPECT_TRUE(Holds<CanAdvanceAnyResearchPrecondition>());
    // Leaves no way up: four areas are at the top, Navigation at 0 is barred by the flag above,
    // and Science at 4 finds its last level taken.
    player.ResearchLevels = {{5, 0, 5, 5, 5, 4}};
    EXPECT_FALSE(Holds<CanAdvanceAnyResearchPrecondition>());

    EXPECT_FALSE(Holds<HasTechTileToCoverPrecondition>());
    EXPECT_TRUE(Holds<CanGainTechTilePrecondition>());
    // With tiles 0 to 8 in hand no standard tile is left to gain, so the answers below depend on
    // the advanced ones. The tile with id 3 lies on an area where the player is at level 0 and
    // doesn't help. The one on Science, at level 4, does, but only while a green token is there to
    // spend.
    player.StandardTechTileIds = {0, 1, 2, 3, 4, 5, 6, 7, 8};
    player.StandardTechTileCovered = {true, false};
    EXPECT_TRUE(Holds<HasTechTileToCoverPrecondition>());
    game.AdvancedTechsOnResearchAreas = {{-1, 3, -1, -1, -1, -1}};
    EXPECT_FALSE(Holds<CanGainTechTilePrecondition>());
    game.AdvancedTechsOnResearchAreas[ResearchArea::Science] = 4;
    EXPECT_TRUE(Holds<CanGainTechTilePrecondition>());
    player.FederationsGreen = {false, false};
    EXPECT_FALSE(Holds<CanGainTechTilePrecondition>());

    // Both tokens are still held after losing their green side, so having any federation and
    // having a green one are different questions.
    EXPECT_TRUE(Holds<HasAnyFederationPrecondition>());
    EXPECT_FALSE(Holds<HasGreenFederationPrecondition>());
    // The seventh token belongs to the Vevuvu.
    game.FederationTilesLeft = {0, 0, 0, 0, 0, 0, 1};
    EXPECT_FALSE(Holds<AnyFederationTokensLeftPrecondition>());
    game.FederationTilesLeft[2] = 1;
    EXPECT_TRUE(Holds<AnyFederationTokensLeftPrecondition>());
}

/// On this board a Desert planet (138) touches a Terra planet (137), and an Oxide one (101) lies two steps away.
TEST_F(Preconditions, LookAtTheNeighbourhood) {
    HasOpponentWithinRangeOfUpgradableMinePrecondition nearMine;
    HasOpponentWithinRangeOfSpecificPlanetPrecondition nearPlanet;
    HasPlanetOfTypePrecondition hasPlanet;
    const auto holds = [&](const PreconditionBase& precondition) {
        return PreconditionController::EvaluatePrecondition(precondition, game, player, true);
    };
    PlaceStructure(game, player, 137, Structure::Mine);
    PlaceStructure(game, opponent, 101, Structure::Mine);
    nearMine.Range = nearPlanet.Range = 1;
    nearPlanet.Location = 137;
    EXPECT_FALSE(holds(nearMine));
    EXPECT_FALSE(holds(nearPlanet));
    // The opponent on 101 is two steps from 137, so this range is the smallest that finds it.
    nearMine.Range = nearPlanet.Range = 2;
    EXPECT_TRUE(holds(nearMine));
    EXPECT_TRUE(holds(nearPlanet));
    EXPECT_TRUE(Holds<HasUpgradableMinePrecondition>());
    // Marks the player's only mine as a secondary one, which can't be upgraded. With no upgradable
    // mine left there is nothing to measure the range from, so nearMine fails too.
    player.SecondaryMineBitboard.turnOn(137);
    EXPECT_FALSE(holds(nearMine));
    EXPECT_FALSE(Holds<HasUpgradableMinePrecondition>());

    hasPlanet.PlanetType = PlanetType::Terra;
    EXPECT_TRUE(holds(hasPlanet));
    hasPlanet.PlanetType = PlanetType::Transdim;
    EXPECT_FALSE(holds(hasPlanet));
    player.VessaformerBitboard.turnOn(138);
    EXPECT_FALSE(holds(hasPlanet));
    // The type is read from the map's bitboards, so the Vessaformer on 138 counts for Transdim
    // only once the map lists the hex as such.
    game.Map.PlanetTypeBitboards[PlanetType::Transdim].turnOn(138);
    EXPECT_TRUE(holds(hasPlanet));

    // The only other planet in range carries the player's own Vessaformer.
    EXPECT_FALSE(Holds<CanDestroyPlanetPrecondition>());
    // A QIC extends the range, which brings in planets other than 137 and 138.
    player.Resources[QIC] = 1;
    EXPECT_TRUE(Holds<CanDestroyPlanetPrecondition>());
}

}  // namespace
}  // namespace ulvar
