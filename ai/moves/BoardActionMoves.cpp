/*
 * Rates the board actions that players compete for, those paid with power and those paid with QIC,
 * and adds the ones open to the player to the choice. Both functions give up early if the player
 * can't raise enough, then build an Urgency from what each opponent could pay, and add its bonus
 * to the action's own value. The order matters: first the raises for opponents, then the extra for
 * what has become positive. Only power actions are also offered by way of exchanges, when nothing
 * but resources is missing.
 */
#include "ai/moves/TurnMoves.h"
#include "rules/board/MapController.h"

namespace ulvar {
namespace {

using BoardActions = std::vector<std::shared_ptr<SpendResourceAction>>;
using PlayerController::MaxPowerSpend;

/// Actions that an opponent could take first are urgent.
class Urgency {
public:
    // Keeps a reference to the actions and matches bonuses by index, so the list must outlive this
    // object and stay in order.
    Urgency(const BoardActions& actions, int initial) : actions_(actions) {
        for (std::size_t i = 0; i < actions.size(); ++i) bonuses_.push_back(initial);
    }

    // Called once for each opponent with enough to spend, so the raises add up. Only the first
    // entry of a price is compared.
    void RaiseAffordable(int budget, int bonus) {
        for (std::size_t i = 0; i < actions_.size(); ++i)
            if (actions_[i]->ResourcesAndAmounts.at(0).Amount <= budget) bonuses_[i] += bonus;
    }
    // Depends on the raises before it: with one opponent able to pay, a power action goes from -2
    // to 3 and then to 6, and with none it stays at -2.
    void RaisePositive(int bonus) {
        for (int& value : bonuses_) value += value > 0 ? bonus : 0;
    }
    int& operator[](std::size_t index) { return bonuses_[index]; }

private:
    const BoardActions& actions_;
    InlineList<int, 16> bonuses_;
};

float GetPowerActionEvaluation(const Choice& choice, Enumerated action) {
    const Valuation& worth = choice.worth;
    // What is left over after full sets of four. With 6 knowledge 2 are over, so two more complete
    // a set and Act4pw2k gains 4 points.
    const int knowledgeOver = choice.player.Resources[Resource::Knowledge] % 4;
    const auto stepCost = static_cast<float>(choice.player.TerraformingStepCost);
    const auto round = static_cast<float>(choice.round);
    switch (action) {
    case Enumerated::Act3pw2t:
        if (PlayerController::NumberOfTokens(choice.player, true, true) <= 3) return 10;
        return choice.round <= 2 ? -10 : 1;
    // A step cost of 3 makes the step worth 1.2 ore; a cost of 1 makes it negative.
    case Enumerated::Act3pw1step: return (stepCost - 1.8f) * worth.Gain(Resource::Ore);
    case Enumerated::Act4pw2k: return 6 - round + (knowledgeOver >= 2 ? 4.0f : 0.0f);
    case Enumerated::Act4pw7c: return 4 * worth.Cost(Resource::PowerAmount) + 5 + 7 * worth.Gain(Resource::Credits);
    case Enumerated::Act4pw2o: return 4 * worth.Cost(Resource::PowerAmount) + 10 + 2 * worth.Gain(Resource::Ore);
    case Enumerated::Act5pw2step: return (stepCost - 1.8f) * 1.5f * worth.Gain(Resource::Ore);
    case Enumerated::Act7pw3k: return (knowledgeOver == 0 ? 5.0f : 9.0f) - round;
    case Enumerated::ChallengeAct3p2range: return worth.Gain(Resource::QIC);
    case Enumerated::ChallengeAct4p1c1o1k:
        // The nesting fixes the order of the float additions; another order can round differently
        // and tip a close decision.
        return worth.Gain(Resource::Knowledge) +
               (worth.Gain(Resource::Ore) +
                (worth.Gain(Resource::Credits) + (4 * worth.Cost(Resource::PowerAmount) + 5))) +
               (knowledgeOver == 3 ? 4.0f : 0.0f);
    case Enumerated::ChallengeAct3pTransdim: return 5;
    default: throw RulesError("Unknown power action");
    }
}

float GetQICActionEvaluation(const Choice& choice, Enumerated action) {
    const Valuation& worth = choice.worth;
    const auto round = static_cast<float>(choice.round);
    switch (action) {
    case Enumerated::Act2qVP_types:
        return 2 * worth.Cost(Resource::QIC) + 3 +
               static_cast<float>(MapController::NumberOfDifferentPlanetTypes(choice.game.Map, choice.player, true));
    case Enumerated::Act3qRescoreFed: return 6.2f * round - 0.56f * round * round - 11.3f;
    // Falls from 26.8 in round 0 to about 5 in round 5, while the value of Act3qRescoreFed climbs
    // from -11.3 to 5.7.
    case Enumerated::Act4qTech: return 0.93f * round * round - 9 * round + 26.8f;
    case Enumerated::ChallengeAct4qfed:
        return 4 * worth.Cost(Resource::QIC) + (29 - 3 * round) +
               static_cast<float>(worth.TriggerBonus(ActionType::FormFederation));
    case Enumerated::ChallengeAct5q2adv:
        return 5 * worth.Cost(Resource::QIC) + 8 * worth.Gain(Resource::Knowledge) +
               static_cast<float>(2 * worth.TriggerBonus(ActionType::AdvanceResearch));
    default: throw RulesError("Unknown QIC action");
    }
}

// Four power count as one QIC, rounded down: 1 QIC and 9 power to spend make 3.
int MaxQIC(const Player& player) {
    return player.Resources[Resource::QIC] + (player.UnableToGainQIC ? 0 : MaxPowerSpend(player, false, 0) / 4);
}

}  // namespace

void AddPowerActions(Choice& choice) {
    if (MaxPowerSpend(choice.player, true, 0) <= 2) return;
    const BoardActions& actions = choice.game.PowerActions;
    Urgency urgency(actions, choice.player.BrainstoneLocation == 2 ? 8 : -2);
    for (const auto& [id, other] : choice.game.Players) {
        // The player's own power counts as 0, so that it doesn't make an action look contested.
        const int power = id == choice.player.Id ? 0 : MaxPowerSpend(other, false, 0);
        if (power >= 3) urgency.RaiseAffordable(power, 5);
    }
    urgency.RaisePositive(3);

    for (std::size_t i = 0; i < actions.size(); ++i) {
        const SpendResourceAction& action = *actions[i];
        // Worked out only when a move may be added, as an unknown id throws.
        const auto value = [&] { return GetPowerActionEvaluation(choice, action.EnumeratedId); };
        const auto bonus = static_cast<float>(urgency[i]);
        if (CanPayAndTake(choice, action.ResourcesAndAmounts, action)) {
            choice.Add(MoveKind::RequestPowerAction, value() + bonus, {+action.EnumeratedId});
            continue;
        }
        if (choice.listing.simulationPhase || action.Exhausted ||
            action.EnumeratedId == Enumerated::ChallengeAct3p2range ||
            !LacksOnlyResources(choice, action.Preconditions))
            continue;
        const float usualCost = choice.worth.Cost(action.ResourcesAndAmounts);
        // The usual cost is negative, so subtracting it takes the ordinary price out again, and
        // the cost of the exchange stands in its place, with 3 points off.
        AddWithExchanges(choice, action.ResourcesAndAmounts, action.EnumeratedId,
                         [&](float cost) { return cost - 3 - usualCost + value() + bonus; });
    }
}

void AddQICActions(Choice& choice) {
    if (MaxQIC(choice.player) <= 1) return;
    const BoardActions& actions = choice.game.QICActions;
    Urgency urgency(actions, -4);
    for (const auto& [id, other] : choice.game.Players) {
        const int qic = id == choice.player.Id ? 0 : MaxQIC(other);
        if (qic >= 2) urgency.RaiseAffordable(qic, 10);
    }
    urgency.RaisePositive(5);
    // Goes by position, not by id, and needs a list that isn't empty. It takes back the raises of
    // the first action, so it has to follow them.
    if (choice.round <= 2) urgency[0] = -4;

    for (std::size_t i = 0; i < actions.size(); ++i)
        if (CanPayAndTake(choice, actions[i]->ResourcesAndAmounts, *actions[i]))
            choice.Add(MoveKind::RequestQICAction,
                       GetQICActionEvaluation(choice, actions[i]->EnumeratedId) + static_cast<float>(urgency[i]),
                       {+actions[i]->EnumeratedId});
}

}  // namespace ulvar
