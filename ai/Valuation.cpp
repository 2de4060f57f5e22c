/*
 * Puts a price in victory points on resources, structures, payments and incomes, scaled to the
 * current round. Gains, costs and incomes all go through UnitValue, which looks a unit up by round
 * and applies a round factor; the list versions add up their entries. The round is read once, at
 * construction, while the player's power and brainstone are read anew at each call. An instance
 * therefore must not outlive its game and player, nor be used on into another round.
 */
#include "ai/Valuation.h"

#include "rules/engine/GameLogicController.h"

#include <cmath>

namespace ulvar {
namespace {

// Per round the value of one unit, Credits to Academy2. Structures stand for everything that they bring.
constexpr std::array<std::array<float, +Resource::COUNT>, 6> resourceEvaluation{{
    {3.8f, 13.4f, 11.9f, 16.1f, 0, 0, 0, 0, 0, 57.6f, 104.9f, 108.2f, 226.1f, 166.8f, 166.8f},
    {2.7f, 9.6f, 10.6f, 11.5f, 0, 0, 0, 0, 0, 38.4f, 77.8f, 79.6f, 151.4f, 117.9f, 117.9f},
    {2.0f, 6.9f, 7.5f, 8.2f, 0, 0, 0, 0, 0, 31.6f, 71.0f, 72.1f, 125.0f, 102.8f, 102.8f},
    {1.4f, 4.9f, 5.4f, 5.9f, 0, 0, 0, 0, 0, 26.7f, 66.1f, 66.7f, 106.2f, 92.0f, 92.0f},
    {1.0f, 3.5f, 3.9f, 4.2f, 0, 0, 0, 0, 0, 23.2f, 62.6f, 62.8f, 92.7f, 86.0f, 86.0f},
    {0.7f, 2.5f, 2.8f, 3.0f, 0, 0, 0, 0, 0, 20.7f, 60.1f, 60.1f, 83.1f, 81.8f, 81.8f},
}};
constexpr std::array<float, 6> powerTokenEvaluation{4.0f, 2.9f, 2.1f, 1.5f, 1.1f, 0.8f};

/// What charging one power is worth: it can be spent at its value, and lifts the brainstone with it.
float GainedPower(const Player& player, float charge) {
    float value = charge * static_cast<float>(player.SpendPowerValue);
    // With the brainstone in place 0 or 1 a charge counts three times: in the first round 2.7
    // becomes 8.1 if SpendPowerValue is 1.
    if (player.BrainstoneLocation == 0 || player.BrainstoneLocation == 1) value *= 3;
    if (player.Faction == Faction::Vevizo && player.SpendPowerValue == 1) value *= 1.8f;
    return value;
}

}  // namespace

// A negative round index counts as the first round. An index above 5 is kept, and at() throws on
// the first table lookup.
Valuation::Valuation(const Game& game, const Player& player)
    : game_(game), player_(player), round_(static_cast<std::size_t>(std::max(0, game.CurrentRoundIndex))) {}

// Only PowerAmount depends on the direction; for everything else a gain and a payment differ in
// sign alone.
float Valuation::UnitValue(Resource resource, bool spend) const {
    float value = 0;
    switch (resource) {
    case Resource::Score: value = 1; break;
    case Resource::PowerToken: value = powerTokenEvaluation.at(round_); break;
    case Resource::PowerAmount: {
        const float charge = PowerGainEvaluation.at(round_);
        value = spend ? 2 * charge : GainedPower(player_, charge);
        break;
    }
    default: value = resourceEvaluation.at(round_).at(static_cast<std::size_t>(resource));
    }
    // The factor falls from 1.45 in the first round to 0.95 in the sixth, so even a plain point
    // counts 1.45 at first.
    return value * (1.45f - 0.1f * static_cast<float>(round_));
}

float Valuation::Gain(Resource resource) const { return UnitValue(resource, false); }

float Valuation::Gain(const ResourceList& resources) const {
    float sum = 0;
    for (const ResourceAndAmount& entry : resources) sum += Gain(entry.Resource) * static_cast<float>(entry.Amount);
    return sum;
}

float Valuation::Cost(std::span<const ResourceAndAmount> resources) const {
    float sum = 0;
    for (const ResourceAndAmount& entry : resources) sum += Cost(entry.Resource) * static_cast<float>(entry.Amount);
    // The result is never above zero, whichever sign the amounts were noted with.
    return -std::abs(sum);
}

float Valuation::Income(ResourceAndAmount income) const {
    const float brainstone = player_.BrainstoneLocation == 2 ? 1.8f : 1.0f;
    // In the sixth round the multiplier is 0, so income is worth nothing there.
    return brainstone * CorrectIncomeMultiplier.at(round_) * Gain(income.Resource) * static_cast<float>(income.Amount);
}

float Valuation::Income(const ResourceList& incomes) const {
    float sum = 0;
    for (const ResourceAndAmount& income : incomes) sum += Income(income);
    return sum;
}

// Counts only points from GainResource actions; other rewards of the same trigger are left out.
int Valuation::TriggerBonus(ActionType trigger) const {
    const ActionList* triggered = player_.TriggerActions.Find(trigger);
    if (!triggered) return 0;
    int points = 0;
    for (const ActionPtr& action : *triggered)
        if (action->Type == ActionType::GainResource)
            for (const ResourceAndAmount& gain : As<GainResourceAction>(action).ResourcesAndAmounts)
                points += gain.Resource == Resource::Score ? gain.Amount : 0;
    return points;
}

bool Valuation::HasEnd(SpecificEndScoring endScoring) const {
    return GameLogicController::HasEndGameScoring(game_, endScoring);
}

int Valuation::RoundsUntil(SpecificRoundScoring roundScoring) const {
    return GameLogicController::RoundsUntilRoundScoring(game_, roundScoring);
}

}  // namespace ulvar
