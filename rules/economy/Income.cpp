/*
 * Adds up what a player's buildings, boosters and other sources will pay in the next income phase.
 * One visitor walks over all the income entries, and the public functions differ in which entries
 * they count. In the last round they give zero, unless the caller of the non-power sum asks
 * otherwise.
 */
#include "rules/economy/PlayerController.h"

namespace ulvar::PlayerController {

namespace {

/// Visits every entry of the incomes that the player would get now. A round booster pays only after the player has
/// passed: until then it will be exchanged for another one.
template <class Visit>
void ForEachIncome(const Player& player, Visit&& visit) {
    const auto visitAll = [&](const std::shared_ptr<GainResourceAction>& income) {
        // A slot may hold no income, and this lets the callers pass it on unchecked.
        if (!income) return;
        for (const ResourceAndAmount& gain : income->ResourcesAndAmounts) visit(gain);
    };
    const auto built = [&](Resource counter) { return static_cast<std::size_t>(player.Resources[counter]); };

    // The number built is the index, and just that one entry is visited. It therefore stands for
    // the whole income at that count: with three mines, entry 3 is read, not 1 to 3 together.
    visitAll(player.MineIncomeActions.at(built(Resource::Mines)));
    visitAll(player.TradingStationIncomeActions.at(built(Resource::TradingStations)));
    visitAll(player.ResearchLabIncomeActions.at(built(Resource::ResearchLabs)));
    if (built(Resource::PlanetaryInstitute) > 0) visitAll(player.PlanetaryInstituteIncomeAction);
    if (built(Resource::Academy1) > 0) visitAll(player.Academy1IncomeAction);
    for (const std::shared_ptr<GainResourceAction>& income : player.AdditionalIncomeActions)
        if (income->Source != Source::RoundBooster || player.HasPassed) visitAll(income);
}

int AmountOf(const ResourceList& list, Resource resource) {
    int amount = 0;
    for (const ResourceAndAmount& entry : list)
        if (entry.Resource == resource) amount += entry.Amount;
    return amount;
}

int NextRoundIncome(const Game& game, const Player& player, Resource resource) {
    int amount = 0;
    if (game.CurrentRoundIndex != Game::LastRound)
        ForEachIncome(player, [&](const ResourceAndAmount& gain) {
            // Adds rather than assigns, since several sources can pay the same resource.
            if (gain.Resource == resource) amount += gain.Amount;
        });
    return amount;
}

}  // namespace

EnumArray<Resource, int, +Resource::COUNT> NextRoundNonPowerIncome(const Game& game, const Player& player,
                                                                   bool evenIfLastRound) {
    EnumArray<Resource, int, +Resource::COUNT> income;
    if (game.CurrentRoundIndex != Game::LastRound || evenIfLastRound)
        ForEachIncome(player, [&](const ResourceAndAmount& gain) {
            // Entries from COUNT upwards have no slot in the array and are left out.
            if (gain.Resource < Resource::COUNT) income[gain.Resource] += gain.Amount;
        });
    return income;
}

int NextRoundPowerAmountIncome(const Game& game, const Player& player, bool includeSpecialAction) {
    int power = NextRoundIncome(game, player, Resource::PowerAmount);
    // Special actions count only while they are not exhausted: an income of 2 and an unused action
    // for 4 power give 6, and once it is used, 2.
    if (game.CurrentRoundIndex == Game::LastRound || !includeSpecialAction) return power;
    for (const ActionPtr& action : player.AdditionalActions)
        if (action->Type == ActionType::GainResource && !action->Exhausted)
            power += AmountOf(As<GainResourceAction>(action).ResourcesAndAmounts, Resource::PowerAmount);
    return power;
}

int NextRoundPowerTokenIncome(const Game& game, const Player& player) {
    return NextRoundIncome(game, player, Resource::PowerToken);
}

}  // namespace ulvar::PlayerController
