/*
 * Checks the ways offered to pay a price, each of which names what is given up and which free
 * conversions to run for it. A table pins down the exact offers and their order. Another test goes
 * through many payers: it holds the offers against the plain affordability check, carries each one
 * out with PaymentRun, and compares the result with what ExpenseOf predicts. InWords puts an offer
 * into one line of text, so offers can be compared and read when a row fails.
 */
#include "rules/content/ContentBuilder.h"
#include "rules/economy/Expenses.h"
#include "tests/support/PaymentRun.h"

#include <gmock/gmock.h>

namespace ulvar {
namespace {

using enum Resource;
using PlayerController::PaymentAndConversions;

using Lines = std::vector<std::string>;

/// "Ore 1, PowerAmount 1: Exch1o1c Exch1pw1c"
std::string InWords(const PaymentAndConversions& payment) {
    std::string words;
    for (const ResourceAndAmount& entry : payment.resourceAndAmounts)
        words += (words.empty() ? "" : ", ") + NameOf(entry.Resource) + " " + std::to_string(entry.Amount);
    // Added even when nothing is paid, so a free price reads ":" and differs from a price with no
    // offer, which is an empty list.
    words += ":";
    for (const Enumerated conversion : payment.conversionActions) words += " " + NameOf(conversion);
    return words;
}

TEST(PaymentsTest, OffersUpToThreeWaysToPay) {
    // Burnt tokens are named apart from the power that already lay in bowl 3. For four power out
    // of "0 4 2 0", bowl 3 gives 2 and two burns lift 2 more: PowerAmount 2, PowerToken 2. With "0
    // 3 2 0" only one burn is possible, 2 + 1 = 3, and no offer is made. In "0 0 3* 0" the
    // brainstone and one token make the four power for the QIC, and the two tokens left buy a
    // credit each.
    const struct {
        Faction faction;
        ResourceList held;
        const char* power;
        ResourceList price;
        Lines payments;
    } cases[] = {
        {Faction::Zerid, {}, "0 0 0 0", {}, {":"}},
        {Faction::Zerid, {{Ore, 1}}, "0 0 0 0", {{Ore, 1}}, {"Ore 1:"}},
        {Faction::Zerid, {{Mines, 1}}, "0 0 0 0", {{Mines, 1}}, {}},
        {Faction::Zerid, {}, "9 0 0 0", {{Ore, 1}}, {}},
        {Faction::Zerid,
         {{Ore, 2}},
         "0 0 2 0",
         {{Credits, 2}},
         {"PowerAmount 2: Exch1pw1c Exch1pw1c", "Ore 1, PowerAmount 1: Exch1o1c Exch1pw1c",
          "Ore 2: Exch1o1c Exch1o1c"}},
        {Faction::Zerid, {{Ore, 1}}, "1 0 0 0", {{PowerToken, 2}}, {"Ore 1, PowerToken 1: Exch1o1t"}},

        {Faction::Zerid, {}, "0 4 4 0", {{PowerAmount, 4}}, {"PowerAmount 4:"}},
        {Faction::Zerid, {}, "0 4 2 0", {{PowerAmount, 4}}, {"PowerAmount 2, PowerToken 2: PlayerBurn PlayerBurn"}},
        {Faction::Zerid, {}, "0 3 2 0", {{PowerAmount, 4}}, {}},
        // The brainstone moves up first and is worth three.
        {Faction::Vazerod, {}, "0 2* 1 0", {{PowerAmount, 4}}, {"PowerAmount 1, PowerToken 1: PlayerBurn"}},
        {Faction::Vazerod, {}, "0 0 0* 0", {{Credits, 2}}, {"PowerAmount 2: Exch3pw3c"}},
        // The QIC needs the brainstone, so it can't buy the credits.
        {Faction::Vazerod, {}, "0 0 3* 0", {{Credits, 2}, {QIC, 1}}, {"PowerAmount 6: Exch4pw1q Exch1pw1c Exch1pw1c"}},

        // The token that becomes knowledge can't buy a credit as well.
        {Faction::Vevizo,
         {{Ore, 2}},
         "0 0 1 0",
         {{Credits, 2}, {Knowledge, 1}},
         {"Ore 2, Power3 1: PlayerFactionExhaustableAction Exch1o1c Exch1o1c"}},
        {Faction::ZizOvid,
         {{Vessaformer, 2}},
         "0 0 0 0",
         {{Vessaformer, 1}, {QIC, 1}},
         {"Vessaformer 2: PlayerFactionExhaustableAction"}},
        {Faction::ZizOvid, {{Vessaformer, 1}}, "0 0 0 0", {{Vessaformer, 1}, {QIC, 1}}, {}},
    };
    for (const auto& c : cases) {
        const FactionGame game(c.faction, c.held, c.power);
        Lines payments;
        for (const PaymentAndConversions& payment : PlayerController::AlternativePayments(game.player, c.price))
            payments.push_back(InWords(payment));
        EXPECT_EQ(payments, c.payments) << InWords({c.price, {}}) << " with power " << c.power;
    }
}

TEST(PaymentsTest, MakesTokensOfOreLast) {
    using enum Enumerated;
    // Exch1o1t spends ore and Exch3pw1o yields it, so the conversions into tokens move behind. The
    // burn keeps its place ahead of the power spending.
    const auto consolidated =
        PlayerController::ConsolidatePowerSpending({{{{Ore, 2}}, {PlayerBurn, Exch1o1t, Exch1o1t, Exch3pw1o}}});
    EXPECT_EQ(InWords(consolidated.at(0)), "Ore 2: PlayerBurn Exch3pw1o Exch1o1t Exch1o1t");
}

TEST(PaymentsTest, EveryOfferCanBeCarriedOutAndNamesWhatGoes) {
    ForEachPayer(400, [](const FactionGame& game, const ResourceList& price) {
        const Player& player = game.player;
        const auto payments = PlayerController::AlternativePayments(player, price);
        // An offer must exist exactly when the price is affordable, so a conversion known to only
        // one of the two functions shows up here.
        EXPECT_EQ(PlayerController::CanAffordWithConversions(player, price), !payments.empty());
        for (const PaymentAndConversions& payment : payments) {
            SCOPED_TRACE(NameOf(player.Faction) + " with power " + game.Power() + " pays " + InWords({price, {}}) +
                         " by " + InWords(payment));
            const auto after = PaymentRun(game.game, player.Id).Pay(payment.conversionActions, price);
            // Returns from the lambda on failure, before the lines below dereference the result.
            ASSERT_TRUE(after);
            // ExpenseOf works out the same payment without playing it, and both must leave the
            // same stocks.
            const Player expected = PlayerController::ExpenseOf(player, payment.conversionActions, price).Payer;
            EXPECT_EQ(Stocks::Of(*after), Stocks::Of(expected));
            // Power is left out because an offer may name it as PowerAmount, Power3 or PowerToken,
            // which is no plain difference of one stock. A resource the offer doesn't name must
            // not have changed at all.
            for (const Resource resource : {Ore, Knowledge, QIC, Vessaformer}) {
                const auto named =
                    std::ranges::find(payment.resourceAndAmounts, resource, &ResourceAndAmount::Resource);
                EXPECT_EQ(player.Resources[resource] - after->Resources[resource],
                          named == payment.resourceAndAmounts.end() ? 0 : named->Amount)
                    << NameOf(resource);
            }
        }
    });
}

}  // namespace
}  // namespace ulvar
