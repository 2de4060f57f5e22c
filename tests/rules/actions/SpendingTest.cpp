/*
 * Pays costs and moves power between bowls, then compares the remaining power and the reported
 * steps. The brainstone runs through nearly all of it: it is worth three when power is spent but
 * counts as one token when tokens are lost or moved. The player is asked about it only while both
 * answers can still cover the cost; otherwise the payment decides alone. Costs that can't be met
 * throw a RulesError.
 */
#include "tests/support/ResourceGame.h"

#include <gmock/gmock.h>

namespace ulvar {
namespace {

using content::Do;
using enum Resource;
using testing::ElementsAre;
using Lines = std::vector<std::string>;

ActionPtr MovePower(Resource from, Resource to, int amount) {
    // The exchange options are marked as already presented, so running the action leads straight
    // to the move.
    return Do<MovePowerAction>()
        .With(&MovePowerAction::FromArea, from)
        .With(&MovePowerAction::ToArea, to)
        .With(&MovePowerAction::Amount, amount)
        .With(&MovePowerAction::ExchangeOptionsPresented, true);
}

ActionPtr Burn(int amount) { return Do<BurnPowerAction>().With(&BurnPowerAction::Amount, amount); }

TEST(SpendingTest, MovesPowerAndTokensPastTheBrainstone) {
    // With PowerToken as the source the tokens come from the bowls in order, lowest first. Moving
    // 3 from "1* 1 0 0" takes one from bowl 1, then the brainstone, then one from bowl 2.
    const auto toVessa = [](int amount) { return MovePower(PowerToken, PowerVessa, amount); };
    const std::string warning = "warning SpendTokenFromBowl3";
    const struct {
        // The numbers are the tokens in bowls 1, 2 and 3 and in the Vessa area. A star marks where
        // the brainstone lies, and the stone is not part of the number: "0 0 2* 0" can pay 4, as 3
        // for the stone and 1 for a token.
        const char* before;
        ActionPtr action;
        // Answers to the brainstone question, in order; empty where no question is expected. For a
        // cost of 4, "0 0 5* 0" asks because five tokens would do without the stone, while "0 0 2*
        // 0" doesn't ask because two would not.
        std::vector<bool> answers;
        const char* after;
        // The order of the reports counts too. Tokens are lost from bowl 1 first, the stone is
        // settled next, and a warning comes before bowl 3 is touched. Burning 2 takes four pieces
        // from bowl 2 and leaves two in bowl 3, the stone being one of those kept.
        Lines reports;
    } cases[] = {
        {"0 0 5 0", Pay({{PowerAmount, 3}}), {}, "3 0 2 0", {"spend 3 with 3"}},
        // The brainstone is worth three.
        {"0 0 2* 0", Pay({{PowerAmount, 4}}), {}, "1* 0 1 0", {"spend brainstone", "spend 1 with 1"}},
        {"0 0 5* 0",
         Pay({{PowerAmount, 4}}),
         {true},
         "1* 0 4 0",
         {"brainstone for 4?", "spend brainstone", "spend 1 with 1"}},
        {"0 0 5* 0", Pay({{PowerAmount, 4}}), {false}, "4 0 1* 0", {"brainstone for 4?", "spend 4 with 4"}},

        {"1 2 0 0", Pay({{PowerToken, 2}}), {}, "0 1 0 0", {"lose tokens 1 1 0"}},
        {"0* 0 1 0",
         Pay({{PowerToken, 2}}),
         {},
         "0 0 0 0",
         {"warning BurningBrainstone", "burn brainstone", warning, "lose tokens 0 0 1"}},
        {"1* 1 1 0",
         Pay({{PowerToken, 3}}),
         {true},
         "0 0 1 0",
         {"lose tokens 1 0 0", "give up brainstone?", "warning BurningBrainstone", "lose tokens 0 1 0"}},
        {"1* 1 1 0",
         Pay({{PowerToken, 3}}),
         {false},
         "0* 0 0 0",
         {"lose tokens 1 0 0", "give up brainstone?", warning, "lose tokens 0 1 1"}},

        {"1* 1 0 0",
         toVessa(3),
         {},
         "0 0 0 2*",
         {"move 1 from Power1 to PowerVessa", "move brainstone", "move 1 from Power2 to PowerVessa"}},
        {"0* 2 0 0", toVessa(1), {true}, "0 2 0 0*", {"give up brainstone?"}},
        {"0* 2 0 0", toVessa(1), {false}, "0* 1 0 1", {"give up brainstone?", "move 1 from Power2 to PowerVessa"}},
        {"0 3* 0 0", MovePower(Power2, Power3, 2), {}, "0 1* 2 0", {"move 2 from Power2 to Power3"}},

        {"0 4 0 0", Burn(2), {}, "0 0 2 0", {"burn 2"}},
        {"0 3* 0 0", Burn(2), {}, "0 0 1* 0", {"burn 2"}},
    };
    for (const auto& c : cases) {
        ResourceGame play(c.before);
        play.Run(c.action);
        for (bool answer : c.answers) play.Answer(answer);
        SCOPED_TRACE(std::string("from ") + c.before + " to " + c.after);
        EXPECT_EQ(play.Power(), c.after);
        EXPECT_EQ(play.reports.lines, c.reports);
    }
}

TEST(SpendingTest, SpendsTheBrainstoneUnaskedWhenLaterCostsNeedIt) {
    ResourceGame play("0 0 5* 0");
    // The waiting cost of 4 and the current 3 make 7, more than the five tokens can pay. The stone
    // has to go in any case, so it pays the 3 at once and four tokens pay the rest.
    play.queue.Append(Pay({{PowerAmount, 4}}));
    play.Run(Pay({{PowerAmount, 3}}));
    EXPECT_EQ(play.Power(), "4* 0 1 0");
    EXPECT_THAT(play.reports.lines, ElementsAre("spend brainstone", "spend 4 with 4"));
}

TEST(SpendingTest, DecidesAboutTheBrainstoneWhileThereIsAChoice) {
    // What the power buys takes power itself, and is paid first.
    for (bool useBrainstone : {true, false}) {
        ResourceGame play("0 0 5* 0");
        play.Run(Pay({{PowerAmount, 4}}).Then(Pay({{PowerAmount, 4}})));
        play.Answer(useBrainstone);
        // Both costs together take everything: 8 power from five tokens and the stone. Either
        // answer leads to the same end; only which payment uses the stone differs.
        EXPECT_EQ(play.Power(), "5* 0 0 0");
    }
}

TEST(SpendingTest, ComputerPlayersPayWithBowl3Unwarned) {
    ResourceGame play("0* 0 1 0");
    // The same position and cost bring two warnings for a human player in the table above.
    play.player.IsAI = true;
    play.Run(Pay({{PowerToken, 2}}));
    EXPECT_EQ(play.Power(), "0 0 0 0");
    EXPECT_THAT(play.reports.lines, ElementsAre("burn brainstone", "lose tokens 0 0 1"));
}

TEST(SpendingTest, RefusesWhatThePlayerDoesNotHave) {
    // All cases start from one token in each bowl and a score of 5. Four tokens are one too many,
    // burning 1 needs two in bowl 2, and losing 6 points would end below zero. A loss of score
    // also needs a known source, even when the points are there.
    const struct {
        ActionPtr action;
        const char* text;
    } cases[] = {
        {Pay({{Ore, 1}}), "Spending more Ore than player has"},
        {Pay({{Score, 6}}).From(Source::PassiveCharge), "Can't have negative score"},
        {Pay({{Score, 1}}), "Unknown source of score loss"},
        {Pay({{PowerAmount, 2}}), "Not enough power in Bowl 3"},
        {Pay({{PowerToken, 4}}), "Not enough tokens"},
        {Pay({{COUNT, 1}}), "Don't think I should be able to spend COUNT"},
        {MovePower(Power1, Power2, 2), "Not enough power in Power1"},
        {MovePower(Ore, PowerVessa, 1), "Not moving power"},
        {MovePower(PowerToken, Power1, 1), "This assumes all power moving to Vessa"},
        {Burn(1), "Not enough power in Bowl 2"},
    };
    for (const auto& c : cases) {
        ResourceGame play("1 1 1 0");
        play.player.Score = 5;
        EXPECT_THAT([&] { play.Run(c.action); }, testing::ThrowsMessage<RulesError>(c.text));
    }
}

TEST(SpendingTest, ShowsExchangesBeforeAPurchaseTogether) {
    ResourceGame play("0 0 3 0", Faction::Vevizo);
    // Each token now pays for 2 power, so exchanges of 4 and 2 power take two tokens and one
    // token.
    play.player.SpendPowerValue = 2;
    play.player.ExchangeActions = {Pay({{Ore, 1}}), Pay({{PowerAmount, 1}}).ChosenAs(Enumerated::Exch1pw1c)};
    play.Run(Do<CreateVevizoExchangeAction>());

    play.Run(content::Spend({{Ore, 1}, {Credits, 3}}));
    // Both exchanges are chosen in one answer. They yield 1 ore and 2 + 1 credits, exactly the
    // price, and are settled before the purchase is paid.
    play.Answer(std::vector{Enumerated::Exch4pw1o1c, Enumerated::Exch2pw2c});
    EXPECT_EQ(play.Power(), "3 0 0 0");
    EXPECT_THAT(play.reports.lines, ElementsAre("spend 4 with 2", "spend 2 with 1", "gain Credits 2 Ore 1 Credits 1",
                                                "pay Credits 3 Ore 1"));
}

}  // namespace
}  // namespace ulvar
