#pragma once

#include "ai/moves/Choice.h"
#include "rules/economy/PlayerController.h"

/// The parts of the list of a turn's moves.
namespace ulvar {

// What can be done now

/// Whether the player may take the action, and can pay for it without exchanges.
bool CanTake(const Choice& choice, const UlvarActionBase& action);
/// The same for an action that is never possible without this price at hand. Mostly that decides, and the rules look at
/// it last.
bool CanPayAndTake(const Choice& choice, const ResourceList& price, const UlvarActionBase& action);
/// Whether only resources, which free exchanges may still bring, keep the player from an action.
bool LacksOnlyResources(const Choice& choice, const PreconditionList& preconditions);

/// An action together with the exchanges that pay for it, once for every way to pay. `valueOf` gets the value of the
/// resources that a way costs.
template <class ValueOf>
void AddWithExchanges(Choice& choice, const ResourceList& price, Enumerated action, ValueOf valueOf) {
    using namespace PlayerController;
    for (const PaymentAndConversions& payment :
         ConsolidatePowerSpending(CalculateAlternativePayments(choice.player, price))) {
        std::vector<int> choices;
        for (Enumerated exchange : payment.conversionActions) choices.push_back(+exchange);
        choices.push_back(+action);
        choice.Add(MoveKind::RequestActionList, valueOf(choice.worth.Cost(payment.resourceAndAmounts)), choices);
    }
}

// Moves, in the order of the list

void AddPowerActions(Choice& choice);
void AddQICActions(Choice& choice);
void AddBurnPower(Choice& choice);
void AddExchanges(Choice& choice);

}  // namespace ulvar
