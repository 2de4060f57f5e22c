#pragma once

#include "tests/support/FactionGame.h"

#include <functional>
#include <random>
#include <span>

namespace ulvar {

/// Notices when the rules ask whether to use the brainstone.
struct BrainstoneQuestions : IUlvarMessageManager {
    bool asked = false;
    bool WantsReports() const override { return false; }
    void InteractionSpendBrainstone(const Guid&, int) override { asked = true; }
    void InteractionUseBrainstoneAsTokenLost(const Guid&) override { asked = true; }
};

inline ActionPtr FindConversion(const Player& player, Enumerated id) {
    if (id == Enumerated::PlayerBurn) return player.BurnPowerAction;
    for (const auto& exchange : player.ExchangeActions)
        if (exchange->EnumeratedId == id) return exchange;
    for (const ActionPtr& ability : player.AdditionalActions)
        if (ability->EnumeratedId == id) return ability;
    throw RulesError("No such conversion: " + NameOf(id));
}

/// Runs conversions and then the payment as the rules do, in one go. Where the player may keep the brainstone, it stays
/// if it can.
class PaymentRun {
public:
    PaymentRun(const Game& game, const Guid& payer) : game_(game, false, false), player_(game_.Players[payer]) {}

    /// The player in the end, or nothing when the rules refuse it.
    std::optional<Player> Pay(std::span<const Enumerated> conversions, const ResourceList& price) {
        ActionQueue& queue = game_.RoundDescription.EnqueuedActions;
        for (const Enumerated conversion : conversions) queue.Append(FindConversion(player_, conversion));
        queue.Append(ulvar::Pay(price));
        return Finish([&] { ActionController::CheckAndExecuteAction(queue.PopFront(), game_, player_, questions_); });
    }

private:
    template <class Step>
    std::optional<Player> Finish(Step&& step) {
        try {
            step();
        } catch (const RulesError&) {
            return std::nullopt;
        }
        if (!questions_.asked) return std::move(player_);
        std::optional<Player> withTokens = GoOn(false);
        return withTokens ? std::move(withTokens) : GoOn(true);
    }

    std::optional<Player> GoOn(bool useBrainstone) const {
        PaymentRun branch(game_, player_.Id);
        branch.game_.RoundDescription.BooleanReply = useBrainstone;
        return branch.Finish(
            [&] { ActionController::CompleteAction(branch.game_, branch.player_, branch.questions_); });
    }

    Game game_;
    Player& player_;
    BrainstoneQuestions questions_;
};

/// What the game sells: buildings, range and projects, research, power actions.
inline ResourceList AnyPrice(const std::function<int(int)>& upTo) {
    using enum Resource;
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

/// Players of all factions who hold this and that, each with a price. Two institutes change how their owners pay.
inline void ForEachPayer(int timesEach, const std::function<void(FactionGame&, const ResourceList& price)>& visit) {
    using enum Resource;
    std::mt19937 random(1);
    const auto upTo = [&](int most) { return static_cast<int>(random() % static_cast<unsigned>(most + 1)); };
    for (int index = 0; index < 2 * +Faction::COUNT; ++index) {
        FactionGame game(static_cast<Faction>(index / 2));
        Player& player = game.player;
        if (index % 2 == 1) {
            if (player.Faction != Faction::RezideRevedu && player.Faction != Faction::Vevizo) continue;
            game.GainInstitute();
        }
        for (int run = 0; run < timesEach; ++run) {
            for (const Resource resource : {Ore, Knowledge, QIC, Vessaformer, Power1, Power2, Power3})
                player.Resources[resource] = upTo(4);
            player.Resources[Credits] = upTo(9);
            if (player.UnableToGainQIC) player.Resources[QIC] = 0;
            if (player.Faction == Faction::Vazerod) player.BrainstoneLocation = upTo(2);
            visit(game, AnyPrice(upTo));
        }
    }
}

}  // namespace ulvar
