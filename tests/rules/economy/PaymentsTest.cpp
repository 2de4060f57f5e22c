#include "rules/content/ContentBuilder.h"
#include "tests/support/FactionGame.h"

#include <gmock/gmock.h>

#include <random>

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
    words += ":";
    for (const Enumerated conversion : payment.conversionActions) words += " " + NameOf(conversion);
    return words;
}

TEST(PaymentsTest, OffersUpToThreeWaysToPay) {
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
    const auto consolidated =
        PlayerController::ConsolidatePowerSpending({{{{Ore, 2}}, {PlayerBurn, Exch1o1t, Exch1o1t, Exch3pw1o}}});
    EXPECT_EQ(InWords(consolidated.at(0)), "Ore 2: PlayerBurn Exch3pw1o Exch1o1t Exch1o1t");
}

/// Notices when the rules ask whether to use the brainstone.
struct BrainstoneQuestions : IUlvarMessageManager {
    bool asked = false;
    bool WantsReports() const override { return false; }
    void InteractionSpendBrainstone(const Guid&, int) override { asked = true; }
    void InteractionUseBrainstoneAsTokenLost(const Guid&) override { asked = true; }
};

ActionPtr FindConversion(const Player& player, Enumerated id) {
    if (id == Enumerated::PlayerBurn) return player.BurnPowerAction;
    for (const auto& exchange : player.ExchangeActions)
        if (exchange->EnumeratedId == id) return exchange;
    for (const ActionPtr& ability : player.AdditionalActions)
        if (ability->EnumeratedId == id) return ability;
    throw RulesError("No such conversion: " + NameOf(id));
}

/// Runs conversions and then the payment as the rules do, and returns what the player holds in the end. Nothing when
/// they refuse it, however the player uses the brainstone.
class PaymentRun {
public:
    using Holdings = EnumArray<Resource, int, +COUNT>;

    PaymentRun(const Game& game, const Guid& payer, std::span<const Enumerated> conversions, const ResourceList& price)
        : game_(game, false, false), player_(game_.Players[payer]), conversions_(conversions), price_(price) {}

    std::optional<Holdings> Finish() {
        try {
            while (!questions_.asked && !paid_) RunNext();
            if (!questions_.asked) return player_.Resources;
        } catch (const RulesError&) {
            return std::nullopt;
        }
        const std::optional<Holdings> withBrainstone = GoOn(true);
        return withBrainstone ? withBrainstone : GoOn(false);
    }

private:
    void RunNext() {
        paid_ = conversions_.empty();
        const ActionPtr next = paid_ ? ActionPtr(Pay(price_)) : FindConversion(player_, conversions_.front());
        if (!paid_) conversions_ = conversions_.subspan(1);
        ActionController::CheckAndExecuteAction(next, game_, player_, questions_);
    }

    std::optional<Holdings> GoOn(bool useBrainstone) const {
        PaymentRun branch(game_, player_.Id, conversions_, price_);
        branch.paid_ = paid_;
        branch.game_.RoundDescription.BooleanReply = useBrainstone;
        ActionController::CompleteAction(branch.game_, branch.player_, branch.questions_);
        return branch.Finish();
    }

    Game game_;
    Player& player_;
    std::span<const Enumerated> conversions_;
    const ResourceList& price_;
    bool paid_ = false;
    BrainstoneQuestions questions_;
};

/// What the game sells: buildings, range and projects, research, power actions.
ResourceList AnyPrice(const std::function<int(int)>& upTo) {
    ResourceList price;
    switch (upTo(3)) {
    case 0: return {{PowerAmount, 1 + upTo(7)}};
    case 1: price = {{PowerToken, 1 + upTo(7)}, {QIC, upTo(2)}}; break;
    case 2: price = {{Ore, 1 + upTo(4)}, {Credits, 1 + upTo(5)}, {QIC, upTo(2)}}; break;
    default: price = {{Credits, upTo(3)}, {Knowledge, 1 + upTo(4)}};
    }
    std::erase_if(price, [](const ResourceAndAmount& entry) { return entry.Amount == 0; });
    return price;
}

TEST(PaymentsTest, EveryOfferCanBeCarriedOutAndNamesWhatGoes) {
    std::mt19937 random(1);
    const auto upTo = [&](int most) { return static_cast<int>(random() % static_cast<unsigned>(most + 1)); };
    for (int index = 0; index < 2 * +Faction::COUNT; ++index) {
        FactionGame game(static_cast<Faction>(index / 2));
        Player& player = game.player;
        // Only these two institutes change how their players pay.
        if (index % 2 == 1) {
            if (player.Faction != Faction::RezideRevedu && player.Faction != Faction::Vevizo) continue;
            game.GainInstitute();
        }
        for (int run = 0; run < 400; ++run) {
            for (const Resource resource : {Ore, Knowledge, QIC, Vessaformer, Power1, Power2, Power3})
                player.Resources[resource] = upTo(4);
            player.Resources[Credits] = upTo(9);
            if (player.UnableToGainQIC) player.Resources[QIC] = 0;
            if (player.Faction == Faction::Vazerod) player.BrainstoneLocation = upTo(2);
            const PaymentRun::Holdings before = player.Resources;

            const ResourceList price = AnyPrice(upTo);
            const auto payments = PlayerController::AlternativePayments(player, price);
            EXPECT_EQ(PlayerController::CanAffordWithConversions(player, price), !payments.empty());
            for (const PaymentAndConversions& payment : payments) {
                SCOPED_TRACE(NameOf(player.Faction) + " with power " + game.Power() + " pays " + InWords({price, {}}) +
                             " by " + InWords(payment));
                const auto after = PaymentRun(game.game, player.Id, payment.conversionActions, price).Finish();
                ASSERT_TRUE(after);
                for (const Resource resource : {Ore, Knowledge, QIC, Vessaformer}) {
                    const auto named =
                        std::ranges::find(payment.resourceAndAmounts, resource, &ResourceAndAmount::Resource);
                    EXPECT_EQ(before[resource] - (*after)[resource],
                              named == payment.resourceAndAmounts.end() ? 0 : named->Amount)
                        << NameOf(resource);
                }
            }
        }
    }
}

}  // namespace
}  // namespace ulvar
