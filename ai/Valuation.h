#pragma once

#include "rules/model/Game.h"

#include <span>

namespace ulvar {

/// What things are worth to a player in the current round, in victory points. Values are single precision, and the
/// order of their operations is part of how computer players decide.
class Valuation {
public:
    Valuation(const Game& game, const Player& player);

    /// One unit gained, or paid: payments count below zero.
    float Gain(Resource resource) const;
    float Cost(Resource resource) const { return -UnitValue(resource, true); }
    float Gain(const ResourceList& resources) const;
    float Cost(std::span<const ResourceAndAmount> resources) const;
    /// An income, for the rest of the game.
    float Income(ResourceAndAmount income) const;
    float Income(const ResourceList& incomes) const;

    /// The points that the player gets for each action of this type.
    int TriggerBonus(ActionType trigger) const;

    bool HasEnd(SpecificEndScoring endScoring) const;
    /// 0: this round; -1: in none of the rounds left.
    int RoundsUntil(SpecificRoundScoring roundScoring) const;

    /// By round, from the first to the last: one unit of charged power, and the rounds of income still to come.
    static constexpr std::array<float, 6> PowerGainEvaluation{2.7f, 1.9f, 1.4f, 1.0f, 0.7f, 0.5f};
    static constexpr std::array<float, 6> CorrectIncomeMultiplier{2.04f, 1.85f, 1.59f, 1.22f, 0.71f, 0.0f};

private:
    float UnitValue(Resource resource, bool spend) const;

    const Game& game_;
    const Player& player_;
    std::size_t round_;
};

}  // namespace ulvar
