/*
 * Checks the arithmetic on a player's stock: how much power can be gained or spent, whether free
 * conversions cover a price, what the next income brings, and how resource lists are added and
 * subtracted. Power is given as text with four numbers, the three bowls and then the tokens
 * outside them, and an asterisk puts the brainstone beside the tokens of that place. The income
 * test changes one game step by step, so each forecast depends on the lines before it.
 */
#include "rules/content/ContentBuilder.h"
#include "tests/support/FactionGame.h"

#include <gmock/gmock.h>

namespace ulvar {
namespace {

using enum Resource;
using namespace PlayerController;
using namespace content;
using testing::ElementsAre;

// With "2 4 1 3" the two tokens in bowl 1 can move twice and the four in bowl 2 once, so the gain
// is 2 * 2 + 4 = 8. Burning two in bowl 2 lifts the other two, which makes 1 + 2 = 3 to spend.
// With "0 4* 1 0" the brainstone is lifted first and is worth three: 1 + 3 + 1 = 5.
TEST(EconomyTest, CountsPowerAndTokensWithTheBrainstone) {
    const struct {
        const char* power;
        int gain, spend, spendAfterBurning, tokensInBowls, allTokens;
    } cases[] = {
        {"2 4 1 3", 8, 1, 3, 7, 10}, {"2* 4 1 3", 10, 1, 3, 8, 11}, {"0 4* 1 0", 5, 1, 5, 6, 6},
        {"0 1* 0 0", 2, 0, 3, 2, 2}, {"0 0* 0 0", 1, 0, 0, 1, 1},  // Nothing to burn beside the brainstone
        {"0 4 1* 0", 4, 4, 6, 6, 6}, {"1 0 0 2*", 2, 0, 0, 1, 4},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.power);
        const ResourceGame game(c.power);
        EXPECT_EQ(MaxPowerGain(game.player), c.gain);
        EXPECT_EQ(MaxPowerSpend(game.player, false, 0), c.spend);
        EXPECT_EQ(MaxPowerSpend(game.player, true, 0), c.spendAfterBurning);
        EXPECT_EQ(NumberOfTokens(game.player, false, true), c.tokensInBowls);
        EXPECT_EQ(NumberOfTokens(game.player, true, true), c.allTokens);
    }
    ResourceGame vevizo("0 5 1 0", Faction::Vevizo);
    // Each token in bowl 3 now spends as two. One is there and burning lifts two of the five in
    // bowl 2, so 3 * 2 = 6.
    vevizo.player.SpendPowerValue = 2;
    EXPECT_EQ(MaxPowerSpend(vevizo.player, true, 0), 6);
    EXPECT_EQ(MaxPowerSpend(vevizo.player, true, 2), 4);
}

TEST(EconomyTest, FreeConversionsHelpToPay) {
    // One ore, one knowledge and one QIC cover two ore and one credit with nothing left for a
    // second credit. In the last "2 4 2 0" row the tokens in bowl 1 pay the token price, so all
    // four in bowl 2 remain for burning: two are lifted, and 2 + 2 = 4 power buy the QIC. Twelve
    // credits buy two QIC and a knowledge only with the planetary institute.
    const struct {
        Faction faction;
        ResourceList held;
        const char* power;
        ResourceList price;
        bool canAfford;
    } cases[] = {
        {Faction::Zerid, {}, "0 0 0 0", {}, true},
        {Faction::Zerid, {}, "0 4 1 0", {{PowerAmount, 3}}, true},
        {Faction::Zerid, {}, "0 4 1 0", {{PowerAmount, 4}}, false},
        {Faction::Zerid, {{Mines, 2}}, "0 0 0 0", {{Mines, 2}}, true},
        {Faction::Zerid, {{Mines, 2}}, "0 0 0 0", {{Mines, 3}}, false},
        {Faction::Zerid, {{Ore, 2}}, "0 0 0 0", {{Credits, 2}}, true},
        {Faction::Zerid, {{Ore, 1}, {Knowledge, 1}, {QIC, 1}}, "0 0 0 0", {{Ore, 2}, {Credits, 1}}, true},
        {Faction::Zerid, {{Ore, 1}, {Knowledge, 1}, {QIC, 1}}, "0 0 0 0", {{Ore, 2}, {Credits, 2}}, false},
        {Faction::Zerid, {}, "0 0 4 0", {{QIC, 1}}, true},
        {Faction::Vevuvu, {}, "0 0 4 0", {{QIC, 1}}, false},
        // Tokens that are paid out of bowl 2 can't be burnt.
        {Faction::Zerid, {}, "0 4 2 0", {{PowerToken, 2}, {QIC, 1}}, false},
        {Faction::Zerid, {}, "2 4 2 0", {{PowerToken, 2}, {QIC, 1}}, true},
        {Faction::ZizOvid, {{Vessaformer, 1}}, "0 0 0 0", {{QIC, 1}}, true},
        {Faction::ZizOvid, {{Vessaformer, 1}}, "0 0 0 0", {{Vessaformer, 1}, {QIC, 1}}, false},
        {Faction::RezideRevedu, {{Credits, 12}}, "0 0 0 0", {{QIC, 2}, {Knowledge, 1}}, false},
        {Faction::RezideRevedu, {{Credits, 12}, {PlanetaryInstitute, 1}}, "0 0 0 0", {{QIC, 2}, {Knowledge, 1}}, true},
    };
    for (std::size_t i = 0; i < std::size(cases); ++i) {
        const auto& c = cases[i];
        EXPECT_EQ(CanAffordWithConversions(FactionGame(c.faction, c.held, c.power).player, c.price), c.canAfford) << i;
    }
    // Power combined with ore in one price is rejected with an error instead of being answered
    // with false.
    const ResourceList impossible{{PowerAmount, 1}, {Ore, 1}};
    EXPECT_THROW(CanAffordWithConversions(ResourceGame().player, impossible), RulesError);
}

TEST(EconomyTest, ForecastsTheNextIncome) {
    FactionGame test(Faction::Zerid, {{Mines, 2}, {TradingStations, 1}, {ResearchLabs, 1}, {Academy1, 1}});
    Game& game = test.game;
    Player& player = test.player;
    player.AdditionalIncomeActions = {Gain({{QIC, 1}, {PowerToken, 2}}).From(Source::RoundBooster),
                                      Gain({{Credits, 1}, {PowerAmount, 1}}).From(Source::EconTrack)};
    player.AdditionalActions = {Gain({{PowerAmount, 4}})};
    // Compares only the first four entries, so the forecast has to hold at least that many.
    const auto basics = [&](bool evenIfLastRound = false) {
        const auto income = NextRoundNonPowerIncome(game, player, evenIfLastRound);
        return std::vector(income.begin(), income.begin() + 4);
    };
    EXPECT_THAT(basics(), ElementsAre(4, 3, 4, 0));
    EXPECT_EQ(NextRoundPowerTokenIncome(game, player), 0);

    // The booster is exchanged before it pays, unless the player has passed with it.
    player.HasPassed = true;
    player.Resources[PlanetaryInstitute] = 1;
    EXPECT_THAT(basics(), ElementsAre(4, 3, 4, 2));
    // These are the two tokens of the booster, which were left out before the player passed.
    EXPECT_EQ(NextRoundPowerTokenIncome(game, player), 2);
    EXPECT_EQ(NextRoundPowerAmountIncome(game, player, false), 5);
    // The last argument adds the power of actions not yet used: 5 + 4 = 9. Once the action is
    // exhausted the forecast falls back to 5.
    EXPECT_EQ(NextRoundPowerAmountIncome(game, player, true), 9);
    player.AdditionalActions[0]->Exhausted = true;
    EXPECT_EQ(NextRoundPowerAmountIncome(game, player, true), 5);

    // Index 5 is the last round, after which no income follows. The flag of basics overrides this,
    // but the true in the last line below only asks for unused actions, so that forecast stays 0.
    game.CurrentRoundIndex = 5;
    EXPECT_THAT(basics(), ElementsAre(0, 0, 0, 0));
    EXPECT_THAT(basics(true), ElementsAre(4, 3, 4, 2));
    EXPECT_EQ(NextRoundPowerAmountIncome(game, player, true), 0);
}

TEST(EconomyTest, AddsAndSubtractsLists) {
    ResourceList list{{Ore, 2}, {Credits, 5}};
    // Subtracting changes the list in place and returns what it couldn't cover: 3 - 2 = 1 ore and
    // the whole QIC. The ore entry, now used up, disappears from the list.
    EXPECT_THAT(SubstractResourceAndAmounts(list, {{Ore, 3}, {QIC, 1}}),
                ElementsAre(ResourceAndAmount{Ore, 1}, ResourceAndAmount{QIC, 1}));
    EXPECT_THAT(list, ElementsAre(ResourceAndAmount{Credits, 5}));
    // Credits merge into the entry that is there, 5 + 2 = 7, while knowledge is appended behind
    // it. ElementsAre checks this order too.
    AddResourceAndAmounts(list, {{Knowledge, 1}, {Credits, 2}});
    EXPECT_THAT(InvertResourceAndAmounts(list),
                ElementsAre(ResourceAndAmount{Credits, -7}, ResourceAndAmount{Knowledge, -1}));
}

}  // namespace
}  // namespace ulvar
