/*
 * Checks that the signs on buttons tell exactly what the rules then take and give. Told turns
 * signs into a Change, and Between works out the same from a player before and after paying, so
 * the two can be compared. PutOnScreen gives the person on the screen the means of a payer from a
 * separate game; the room names a price and the exchanges for it, and PaymentRun carries these out
 * in that separate game. The last test does without signs: it takes the power actions on offer and
 * checks that a place can still be paid for afterwards.
 */
#include "client/board/HexActions.h"
#include "client/commands/core/AnswerCommands.h"
#include "client/elements/Words.h"
#include "rules/content/GameComponentController.h"
#include "rules/protocol/AnswerSignals.h"
#include "tests/client/support/GameRoomTest.h"
#include "tests/support/GameFixtures.h"
#include "tests/support/PaymentRun.h"

namespace ulvar {
namespace {

using enum Resource;

/// By signs, such as "ore": what has come, less what has gone. Nothing is left out, and nothing is 0.
using Change = std::map<std::string, int>;

// Two maps are equal only if they have the same keys, so ore with 0 would differ from no ore at
// all.
Change WithoutZeros(Change change) {
    std::erase_if(change, [](const auto& entry) { return entry.second == 0; });
    return change;
}

/// Tokens that leave the bowls are counted without regard to where they lay. Spent power is what moves back to bowl 1.
Change Between(const Player& before, const Player& after, bool paysTokens) {
    const auto came = [&](Resource resource) { return after.Resources[resource] - before.Resources[resource]; };
    // A token counts 1 in bowl 2, 2 in bowl 3 and nothing in bowl 1. Spending 3 tokens from bowl 3
    // thus lowers the height by 6. A brainstone location below 0 counts as 0.
    const auto height = [](const Player& player) {
        return player.Resources[Power2] + 2 * player.Resources[Power3] + std::max(0, player.BrainstoneLocation);
    };
    Change change{{"credits", came(Credits)},         {"ore", came(Ore)},
                  {"knowledge", came(Knowledge)},     {"qic", came(QIC)},
                  {"vessaformer", came(Vessaformer)}, {"tokens", came(Power1) + came(Power2) + came(Power3)}};
    // Where tokens are the price, the height depends on the bowls they came from, so it is left
    // out here and in Told.
    if (!paysTokens) change["height"] = height(after) - height(before);
    return WithoutZeros(change);
}

/// The same as signs on a button tell it: a price, or a price and after an arrow what comes.
Change Told(const QList<EffectPart>& price, const QList<EffectPart>& gain, const Player& payer, bool paysTokens) {
    Change change;
    int sign = -1;
    // The arrow put between the lists makes all of gain count as coming. A price may hold an arrow
    // of its own, and what follows it counts as coming too.
    for (const EffectPart& part : price + QList<EffectPart>{{"right", {}}} + gain) {
        const int amount = sign * (part.Number.isEmpty() ? 1 : part.Number.toInt());
        const std::string name = part.Sign.toStdString();
        if (name == "right") {
            sign = 1;
        } else if (name == "power") {
            // The price is in power, the height in moved tokens. If a token is worth 2, a price of
            // 4 moves 2 tokens and gives 2 * -4 / 2 = -4.
            change["height"] += 2 * amount / payer.SpendPowerValue;
            EXPECT_EQ(amount % payer.SpendPowerValue, 0) << "nobody can spend half a token";
        } else if (name == "brainstone") {
            // It moves from bowl 3 to bowl 1 like a token, so the height falls by 2 however much
            // power it pays.
            change["height"] += 2 * amount;
        } else if (name == "burn") {
            // The height stays the same: two tokens in bowl 2 count 1 each, and the one that is
            // left counts 2 in bowl 3.
            change["tokens"] += amount;
        } else if (name == "power-token") {
            change["tokens"] += amount;
            // Such a token was ready to be spent.
            if (amount < 0) change["height"] += 2 * amount;
        } else {
            // These signs have to be spelled like the keys in Between, or the comparison fails.
            change[name] += amount;
        }
    }
    if (paysTokens) change.erase("height");
    return WithoutZeros(change);
}

class PricesTest : public GameRoomTest {
protected:
    PricesTest() { services.Queues.SetMessagePlaybackPause(true); }

    /// The person on the screen has what this player has.
    Player& PutOnScreen(const Player& player) {
        Player& me = Current().Players[Current().PlayerGuidsSorted[0]];
        // Only the fields below are taken over; the rest stays that of the first player in the
        // open game. A further field that prices depend on has to be added here.
        Player copy(player, false);
        me.Faction = copy.Faction;
        me.Resources = copy.Resources;
        me.BrainstoneLocation = copy.BrainstoneLocation;
        me.SpendPowerValue = copy.SpendPowerValue;
        me.UnableToGainQIC = copy.UnableToGainQIC;
        me.BurnPowerAction = copy.BurnPowerAction;
        me.ExchangeActions = copy.ExchangeActions;
        me.AdditionalActions = copy.AdditionalActions;
        return me;
    }
};

TEST_F(PricesTest, SayWhatGoesAndWhatComesBack) {
    Open("round-4");
    ForEachPayer(60, [&](const FactionGame& payer, const ResourceList& price) {
        const Player& me = PutOnScreen(payer.player);
        SCOPED_TRACE(NameOf(me.Faction) + " with power " + payer.Power());
        // Only the first entry is looked at, so a price must not be empty.
        const bool paysTokens = price.front().Resource == PowerToken;
        bool isPaid = false;
        const auto ask = [&] {
            room.Payment.DoPayment(
                {.Price = price, .Text = "Something", .Confirm = [&] { isPaid = true; }, .Button = "Pay"});
        };
        ask();
        const auto ways = static_cast<int>(room.Bar.Choices().size());
        // Nothing to choose and nothing to confirm means that this payer can't afford the price.
        if (!room.Bar.Commit().Enabled && ways == 0) return;
        std::vector<std::vector<Enumerated>> seen;
        // A price without choices still gets one round, in which it is confirmed as it stands.
        for (int way = 0; way < std::max(1, ways); way++) {
            ask();
            if (ways > 0) room.Bar.choose(way);
            // Has to be read before the confirmation, which ends the question.
            const QList<EffectPart> told = room.Bar.Commit().Price;
            room.Bar.confirm();
            EXPECT_TRUE(std::exchange(isPaid, false));
            std::vector<Enumerated> exchanges = room.Payment.TakeExchanges();
            const auto after = PaymentRun(payer.game, payer.player.Id).Pay(exchanges, price);
            // Leaves only this lambda, so the remaining payers may still be tried.
            ASSERT_TRUE(after);
            EXPECT_EQ(Told(told, {}, me, paysTokens), Between(payer.player, *after, paysTokens))
                << SignsInText(told).toStdString();
            // std::ranges::includes needs sorted ranges.
            std::ranges::sort(exchanges);
            // Equal lists include each other, and an empty one is included in any. A way without
            // exchanges therefore has to be the only one.
            for (const auto& other : seen)
                EXPECT_FALSE(std::ranges::includes(exchanges, other) || std::ranges::includes(other, exchanges))
                    << "one way is the other, and an exchange for nothing";
            seen.push_back(exchanges);
        }
    });
}

TEST_F(PricesTest, ArePaidUnaskedOnlyWithoutAnExchange) {
    Open("round-4");
    // Nothing refers to the object by name. It has to live until the end of the test for its
    // answer to count in both rounds.
    struct : Speed {
        bool IsAutoConfirm() const override { return true; }
    } hurried;
    // Four tokens in bowl 3 pay 4 power as they are. Eight in bowl 2 have to be burned first, so
    // the person has to agree.
    for (const auto& [power, isAtOnce] : {std::pair{"0 0 4 0", true}, {"0 8 0 0", false}}) {
        PutOnScreen(FactionGame(Faction::Derarid, {}, power).player);
        bool isPaid = false;
        room.Payment.DoPayment({.Price = {{PowerAmount, 4}}, .Confirm = [&] { isPaid = true; }, .Button = "Pay"});
        EXPECT_EQ(isPaid, isAtOnce) << power;
        if (!isAtOnce) {
            room.Bar.choose(0);
            room.Bar.confirm();
        }
        EXPECT_TRUE(isPaid) << power;
    }
}

TEST_F(PricesTest, OfExchangesAreTrueAndSoIsWhatTheyBring) {
    Open("round-4");
    room.Exchange.Show();
    const Guid id = Current().PlayerGuidsSorted[0];
    ForEachPayer(30, [&](FactionGame& payer, const ResourceList&) {
        // There is no room for everything.
        payer.player.Resources[Credits] += 21;
        payer.player.Resources[Ore] += 11;
        payer.player.Resources[Knowledge] += 11;
        // Comes after the additions above, so that the screen and the payer start from the same
        // amounts.
        const Player& me = PutOnScreen(payer.player);
        SCOPED_TRACE(NameOf(me.Faction) + " with power " + payer.Power());
        room.Exchange.DoAnyAction(id);
        const QList<ExchangeOffer> offers = room.Exchange.Offers();
        for (int i = 0; i < offers.size(); i++) {
            // Burning tells how tokens move.
            if (!offers[i].Open || offers[i].Burns) continue;
            // Starts the choice afresh, so that the sums on the panel hold this one offer and
            // nothing from the round before.
            room.Exchange.DoAnyAction(id);
            room.Exchange.choose(i);
            const Change told = Told(offers[i].Spent, offers[i].Gained, me, false);
            EXPECT_EQ(told, Told(room.Exchange.Spent(), room.Exchange.Gained(), me, false));
            room.Exchange.confirm();
            const auto request = std::dynamic_pointer_cast<RequestCommand>(services.Queues.NextRequest());
            services.Queues.ClearQueues();
            ASSERT_TRUE(request);
            const auto& answer = dynamic_cast<const RequestCompleteEnumListSignal&>(*request->Given);
            // The price is empty, so the difference comes from the exchanges alone.
            const auto after = PaymentRun(payer.game, payer.player.Id).Pay(answer.EnumeratedActions.value(), {});
            ASSERT_TRUE(after);
            EXPECT_EQ(told, Between(payer.player, *after, false)) << offers[i].Name.toStdString();
        }
    });
}

/// Whether the player can pay for any place that answers the question.
bool HasPlace(const Game& game, const Player& player, const ActionPtr& question) {
    // One payable use is enough. The uses have to be mines or projects, as whatever isn't
    // BuildMine is read as a project below.
    if (question->Type == ActionType::SelectAction)
        return std::ranges::any_of(As<SelectActionAction>(question).ActionsToSelectFrom,
                                   [&](const ActionPtr& use) { return HasPlace(game, player, use); });
    const Sites sites =
        question->Type == ActionType::BuildMine
            ? MineSites(game, player, As<BuildMineAction>(question).FreeSteps, As<BuildMineAction>(question).RangeBonus)
            : ProjectSites(game, player, As<StartVessaProjectAction>(question).RangeBonus);
    // A place that can be paid for only after exchanges counts as well.
    return std::ranges::any_of(
        sites, [&](const auto& site) { return HowToPay(player, site.resourcesAndAmounts) != Payable::Not; });
}

TEST_F(PricesTest, LeaveEnoughForWhatIsPaidFor) {
    Game& game = Open("round-4");
    game.PowerActions = GameComponentController::CreateAllPowerActions(ChallengeType::TheDroidAwakens);
    Player& me = game.Players[game.PlayerGuidsSorted[0]];
    me.Resources[Vessaformer] = 1;
    // The fixed seed gives the same 200 hands of resources each time.
    std::mt19937 random(1);
    int timesPaid = 0;
    for (int run = 0; run < 200; run++) {
        // Credits, ore and QIC get 0 to 3, each bowl 0 to 4. Such small amounts often leave just
        // enough or too little.
        for (const Resource resource : {Credits, Ore, QIC, Power1, Power2, Power3})
            me.Resources[resource] = static_cast<int>(random() % (resource < Power1 ? 4 : 5));
        room.Panels.DoAnyAction(me.Id);
        loop.RunFrame();
        for (const ActionCell& cell : room.SharedActions.Power()) {
            const auto action = std::ranges::find(game.PowerActions, cell.Name.toStdString(),
                                                  [](const auto& power) { return NameOf(power->EnumeratedId); });
            const ActionType follows = (*action)->FollowUpActions.front()->Type;
            const bool isForBuilding = follows == ActionType::BuildMine || follows == ActionType::SelectAction;
            if (!cell.Open || !isForBuilding) continue;
            SCOPED_TRACE(NameOf((*action)->EnumeratedId));
            // The action is taken in a copy, so that the other cells of this run still start from
            // the same state.
            Game copy(game, false, false);
            UlvarDummyMessageManager port;
            GameLogicController::RequestCompleteEnumList(copy, me.Id, port, {(*action)->EnumeratedId});
            // Worked out from the player on the screen, who hasn't paid yet. If there is no way at
            // all, at(0) throws within the assertion below and fails the test.
            const auto ways = PlayerController::AlternativePayments(me, (*action)->ResourcesAndAmounts);
            ASSERT_NO_THROW(
                GameLogicController::RequestCompleteEnumList(copy, me.Id, port, ways.at(0).conversionActions));
            // Asks the player in the copy, who has paid for the action by now.
            EXPECT_TRUE(HasPlace(copy, copy.Players[me.Id], copy.RoundDescription.ActionToComplete));
            timesPaid++;
        }
    }
    // Without this the test would also pass if hardly any action were ever on offer.
    EXPECT_GT(timesPaid, 50);
}

}  // namespace
}  // namespace ulvar
