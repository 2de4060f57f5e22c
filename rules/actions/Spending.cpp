/*
 * Pays the price of a SpendResourceAction, entry by entry, and sets up the Vevizo exchanges.
 * Power, power tokens, points and stored goods each have their own way of paying. A power payment
 * may be put off: it then becomes a question about the brainstone at the front of the queue, while
 * the other entries are paid at once. Points and goods are gathered for one common message, if
 * anyone watches.
 */
#include "rules/actions/ActionSteps.h"
#include "rules/actions/ExchangeReports.h"
#include "rules/actions/PowerTokens.h"
#include "rules/content/ContentBuilder.h"

#include <ranges>

namespace ulvar::ActionController {

using content::Do;
using content::Exchange;

namespace {

/// The power costs that wait in the queue.
int PowerIn(const ActionQueue& upcomingActions) {
    int owed = 0;
    for (const ActionPtr& action : upcomingActions) {
        // The type is tested before the cast, since other kinds of action have no price to read.
        // Queued prices of 3 and 4 power give 7.
        if (action->Type != ActionType::SpendResource) continue;
        for (const ResourceAndAmount& price : As<SpendResourceAction>(action).ResourcesAndAmounts)
            if (price.Resource == Resource::PowerAmount) owed += price.Amount;
    }
    return owed;
}

/// Pays with tokens from bowl 3, and with a brainstone there if they are too few. Where both ways are open the player
/// is asked, and nothing is paid until then.
void SpendPower(Game& game, Player& player, int power, IUlvarMessageManager& messageManager) {
    messageManager.DisplayInGameHelp(player.Id, InGameHelpType::SpendPower);
    ActionQueue& queue = game.RoundDescription.EnqueuedActions;
    const bool hasBrainstone = player.BrainstoneLocation == 2;
    // Power that is still owed in the queue matters only to the choice about the brainstone, so
    // without one in bowl 3 it counts as 0.
    const PlayerController::SpentPower spent =
        PlayerController::SpendingOf(player, power, hasBrainstone ? PowerIn(queue) : 0);
    // Pays at once if there is no brainstone to consider or if SpendingOf has already put it to
    // use. Otherwise the full amount goes into the question, as nothing has been paid yet.
    if (!hasBrainstone || spent.Brainstone) return SpendFromBowl3(player, spent, messageManager);
    queue.PushFront(
        Do<UseBrainstoneOnPowerSpendAction>().With(&UseBrainstoneOnPowerSpendAction::AmountStillOwed, power));
}

void SpendScore(Player& player, int points, Source source) {
    // Both checks come before the first change, so a throw leaves the score as it was. Spending
    // down to exactly 0 is allowed. The total and its PassiveChargeScore part fall by the same
    // amount, so that the details still add up.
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
    const bool isWatched = IsWatched(game, messageManager);
    const auto show = [&](const ResourceAndAmount& price) {
        if (isWatched) spent.push_back(price);
    };
    // From the last entry to the first: a question about the brainstone goes to the front of the queue, so that of the
    // first entry is asked first.
    for (const ResourceAndAmount& price : std::views::reverse(As<SpendResourceAction>(action).ResourcesAndAmounts)) {
        // The kinds with special rules are tested first, so that the general branch for stored
        // goods cannot take them. Power and tokens are not passed to show, as their own functions
        // receive the message manager.
        if (price.Resource == Resource::PowerAmount) {
            SpendPower(game, activeplayer, price.Amount, messageManager);
        } else if (price.Resource == Resource::PowerToken) {
            messageManager.DisplayInGameHelp(activeplayer.Id, InGameHelpType::SpendToken);
            TakeTokens(game, activeplayer, price.Amount, TokensGo::OutOfPlay, messageManager);
        } else if (price.Resource == Resource::Score) {
            SpendScore(activeplayer, price.Amount, action->Source);
            show(price);
        } else if (price.Resource < Resource::COUNT) {
            SpendStored(activeplayer, price);
            show(price);
        } else {
            throw RulesError("Don't think I should be able to spend " + NameOf(price.Resource));
        }
    }

    if (!isWatched) return Next::After(action, activeplayer);
    const ResourceList shown = EntriesToShow(game, game.EnqueuedResourceSpending, std::move(spent));
    // EntriesToShow may leave nothing to tell, and then no message is sent.
    if (!shown.empty()) messageManager.DisplaySpendResource(activeplayer.Id, shown);
    return Next::After(action, activeplayer);
}

Next ExecuteCreateVevizoExchangeAction(const ActionPtr& action, Game&, Player& activeplayer, IUlvarMessageManager&) {
    auto& exchanges = activeplayer.ExchangeActions;
    const auto powerForCredit =
        std::ranges::find(exchanges, Enumerated::Exch1pw1c, [](const auto& present) { return present->EnumeratedId; });
    if (powerForCredit == exchanges.end()) throw RulesError("No exchange of power for a credit");
    *powerForCredit =
        Exchange(Enumerated::Exch2pw2c, {{Resource::PowerAmount, 2}}, {{Resource::Credits, 2}}).From(Source::Faction);
    // Added only after the replacement above, because push_back may invalidate powerForCredit. The
    // old exchange is gone by then, so running this action a second time throws.
    exchanges.push_back(
        Exchange(Enumerated::Exch4pw1o1c, {{Resource::PowerAmount, 4}}, {{Resource::Ore, 1}, {Resource::Credits, 1}})
            .From(Source::Faction));
    exchanges.push_back(
        Exchange(Enumerated::Exch6pw2o, {{Resource::PowerAmount, 6}}, {{Resource::Ore, 2}}).From(Source::Faction));
    return Next::After(action, activeplayer);
}

}  // namespace ulvar::ActionController
