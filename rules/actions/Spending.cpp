#include "rules/actions/ActionSteps.h"
#include "rules/actions/ExchangeReports.h"
#include "rules/actions/PowerTokens.h"

#include <ranges>

namespace ulvar::ActionController {

namespace {

/// Whether bowl 3 alone can't pay what is owed now together with the power costs that wait in the queue.
bool MustUseBrainstone(const Player& player, int owedNow, const ActionQueue& upcomingActions) {
    if (owedNow < 3) return false;
    int owed = owedNow;
    for (const ActionPtr& action : upcomingActions) {
        if (action->Type != ActionType::SpendResource) continue;
        for (const ResourceAndAmount& price : As<SpendResourceAction>(action).ResourcesAndAmounts)
            if (price.Resource == Resource::PowerAmount) owed += price.Amount;
    }
    return player.Resources[Resource::Power3] < owed;
}

void SpendPower(Game& game, Player& player, int power, IUlvarMessageManager& messageManager) {
    messageManager.DisplayInGameHelp(player.Id, InGameHelpType::SpendPower);
    if (player.BrainstoneLocation != 2) {
        const int tokens = (power + player.SpendPowerValue - 1) / player.SpendPowerValue;
        return SpendFromBowl3(player, tokens, tokens * player.SpendPowerValue, messageManager);
    }

    ActionQueue& queue = game.RoundDescription.EnqueuedActions;
    if (player.Resources[Resource::Power3] < power || MustUseBrainstone(player, power, queue)) {
        const int rest = SpendBrainstone(player, power, messageManager);
        return SpendFromBowl3(player, rest, rest, messageManager);
    }
    auto decision = std::make_shared<UseBrainstoneOnPowerSpendAction>();
    decision->AmountStillOwed = power;
    queue.PushFront(std::move(decision));
}

void SpendScore(Player& player, int points, Source source) {
    if (player.Score - points < 0) throw RulesError("Can't have negative score");
    if (source != Source::PassiveCharge) throw RulesError("Unknown source of score loss");
    player.Score -= points;
    player.ScoreDetail.PassiveChargeScore -= points;
}

void SpendStored(Player& player, const ResourceAndAmount& price) {
    if (player.Resources[price.Resource] < price.Amount)
        throw RulesError("Spending more " + NameOf(price.Resource) + " than player has");
    player.Resources[price.Resource] -= price.Amount;
}

}  // namespace

Next ExecuteSpendResourceAction(const ActionPtr& action, Game& game, Player& activeplayer,
                                IUlvarMessageManager& messageManager) {
    ResourceList spent;
    for (const ResourceAndAmount& price : std::views::reverse(As<SpendResourceAction>(action).ResourcesAndAmounts)) {
        if (price.Resource == Resource::PowerAmount) {
            SpendPower(game, activeplayer, price.Amount, messageManager);
        } else if (price.Resource == Resource::PowerToken) {
            messageManager.DisplayInGameHelp(activeplayer.Id, InGameHelpType::SpendToken);
            TakeTokens(game, activeplayer, price.Amount, TokensGo::OutOfPlay, messageManager);
        } else if (price.Resource == Resource::Score) {
            SpendScore(activeplayer, price.Amount, action->Source);
            spent.push_back(price);
        } else if (price.Resource < Resource::COUNT) {
            SpendStored(activeplayer, price);
            spent.push_back(price);
        } else {
            throw RulesError("Don't think I should be able to spend " + NameOf(price.Resource));
        }
    }

    const ResourceList shown = EntriesToShow(game, game.EnqueuedResourceSpending, std::move(spent));
    if (!shown.empty()) messageManager.DisplaySpendResource(activeplayer.Id, shown);
    return Next::After(action, activeplayer);
}

Next ExecuteCreateVevizoExchangeAction(const ActionPtr& action, Game&, Player& activeplayer, IUlvarMessageManager&) {
    const auto exchange = [](Enumerated id, int power, ResourceList gains) {
        const ResourceList price{{Resource::PowerAmount, power}};
        auto enoughPower = std::make_shared<HasMinResourcesPrecondition>();
        enoughPower->ForbidExchanges = true;
        enoughPower->ResourcesAndAmounts = price;
        auto gain = std::make_shared<GainResourceAction>();
        gain->ResourcesAndAmounts = std::move(gains);

        auto payment = std::make_shared<SpendResourceAction>();
        payment->EnumeratedId = id;
        payment->Source = Source::Faction;
        payment->ResourcesAndAmounts = price;
        payment->Preconditions.push_back(std::move(enoughPower));
        payment->FollowUpActions.push_back(std::move(gain));
        return payment;
    };

    auto& exchanges = activeplayer.ExchangeActions;
    const auto powerForCredit =
        std::ranges::find(exchanges, Enumerated::Exch1pw1c, [](const auto& present) { return present->EnumeratedId; });
    if (powerForCredit == exchanges.end()) throw RulesError("No exchange of power for a credit");
    *powerForCredit = exchange(Enumerated::Exch2pw2c, 2, {{Resource::Credits, 2}});
    exchanges.push_back(exchange(Enumerated::Exch4pw1o1c, 4, {{Resource::Ore, 1}, {Resource::Credits, 1}}));
    exchanges.push_back(exchange(Enumerated::Exch6pw2o, 6, {{Resource::Ore, 2}}));
    return Next::After(action, activeplayer);
}

}  // namespace ulvar::ActionController
