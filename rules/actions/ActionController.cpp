/*
 * Drives the game from one action record to the next. RunOn reads the Next that a step returns: it
 * asks the player and stops, completes a decision already answered, or takes the next record from
 * EnqueuedActions and executes it. Execute puts a record through exchanges, history, exhaustion,
 * the optional question and preconditions before its step from the step table runs. The state
 * between calls lies in the game's RoundDescription: the queue, and the parked ActionToComplete
 * that CompleteAction picks up once an answer is stored.
 */
#include "rules/actions/ActionController.h"

#include "rules/actions/PreconditionController.h"
#include "rules/actions/StepTable.h"
#include "rules/model/RulesVersion.h"

namespace ulvar::ActionController {
namespace {

bool ExchangesCanHelp(const SpendResourceAction& payment, const Game& game) {
    // A range test, so the exchanges must stay together in Enumerated, with Exch4pw1q first and
    // Exch4c1k last.
    const bool isExchange =
        payment.EnumeratedId >= Enumerated::Exch4pw1q && payment.EnumeratedId <= Enumerated::Exch4c1k;
    if (isExchange && GameLogicController::VersionOrOldest(game) >= 9) return false;
    // One price entry besides Score and Vessaformer is enough; an empty price gives false.
    return std::ranges::any_of(payment.ResourcesAndAmounts, [](const ResourceAndAmount& price) {
        return price.Resource != Resource::Score && price.Resource != Resource::Vessaformer;
    });
}

bool ExchangesCanHelp(const MovePowerAction& payment, const Game& game) {
    return payment.FromArea == Resource::PowerToken && GameLogicController::VersionOrOldest(game) >= 9;
}

/// Once before each payment the player may make free exchanges. True when the payment now waits for them, at the front
/// of the queue.
template <class Payment>
bool OfferExchanges(const ActionPtr& action, Game& game) {
    Payment& payment = As<Payment>(action);
    // The payment comes back after the exchanges. Then it is made, and the same record can ask for another one later.
    const bool comesBack = std::exchange(payment.ExchangeOptionsPresented, false);
    // On the first pass the flag is false, so the offer is made and the flag set. On the second it
    // is read as true and cleared, and the payment goes through without another offer.
    if (comesBack || !ExchangesCanHelp(payment, game)) return false;

    payment.ExchangeOptionsPresented = true;
    // Queued as well as parked: the parked record is what the answer completes, the queued one is
    // the payment that runs after the exchanges.
    game.RoundDescription.EnqueuedActions.PushFront(action);
    Park(game, action, ReplyType::EnumList);
    return true;
}

bool IsWorthRemembering(const ActionPtr& action, const Player& player) {
    // An optional record gets its entry when it comes back with OptionalProcessed set, not while
    // the question is still open.
    if (action->Optional && !action->OptionalProcessed) return false;
    switch (action->Type) {
    case ActionType::PlayerTurn:
    case ActionType::EndTurn:
    case ActionType::ChangePlayer:
    case ActionType::CheckForOpponentGainPower:
    case ActionType::ColonizeNewType:
    case ActionType::StepPlanet:
    case ActionType::RoundEnd:
    case ActionType::UseBrainstoneAsTokenLost:
    case ActionType::UseBrainstoneOnPowerSpend:
    case ActionType::FactionBid:
    case ActionType::GainResource: return false;
    case ActionType::ConvertTransdim: return As<ConvertTransdimAction>(action).Location >= 1;
    // Same limit as nothingToGain in AcceptIntegerList; the two must change together.
    case ActionType::GainTerranResources: return player.Resources[Resource::PowerVessa] >= 1;
    default: return true;
    }
}

void Exhaust(const ActionPtr& action, const Player& player, IUlvarMessageManager& messageManager) {
    if (action->Exhausted) throw RulesError("Action already exhausted");
    action->Exhausted = true;
    action->ExhaustedPlayer = player.Id;
    messageManager.DisplayExhaustAction(player.Id, action);
}

void QueueQuestion(const ActionPtr& optionalAction, Game& game) {
    auto question = std::make_shared<OptionalAction>();
    question->Action = optionalAction;
    question->Source = optionalAction->Source;
    game.RoundDescription.EnqueuedActions.PushFront(std::move(question));
}

bool PreconditionsHold(const UlvarActionBase& action, const Game& game, const Player& player) {
    // Searches form only federations that they have found themselves.
    if (action.Type == ActionType::FormFederation && game.Copy) return true;
    return std::ranges::all_of(action.Preconditions, [&](const PreconditionPtr& precondition) {
        return PreconditionController::EvaluatePrecondition(*precondition, game, player, false);
    });
}

void TakeMainAction(Player& player) {
    if (player.TakenMainAction) throw RulesError("Player has already taken main action");
    player.TakenMainAction = true;
}

Next Execute(const ActionPtr& action, Game& game, Player& player, IUlvarMessageManager& messageManager) {
    // These two bypass everything below: no history entry, no exhaustion, no question, no
    // preconditions.
    if (action->Type == ActionType::EndTurn) return ExecuteEndTurnAction(action, game, player, messageManager);
    if (action->Type == ActionType::ChangePlayer)
        return ExecuteChangePlayerAction(action, game, player, messageManager);

    // OfferExchanges comes last in the test because it changes the record and the queue; the
    // message manager must have agreed by then.
    if (action->Type == ActionType::SpendResource &&
        messageManager.WantsExchangesBefore(As<SpendResourceAction>(action).ResourcesAndAmounts) &&
        OfferExchanges<SpendResourceAction>(action, game))
        return Next::Ask(player);
    if (action->Type == ActionType::MovePower && OfferExchanges<MovePowerAction>(action, game))
        return Next::Ask(player);
    // Made before the step runs, so that EntryForAnswer can find an entry of this type at the back
    // when the answer comes.
    if (!game.Copy && IsWorthRemembering(action, player))
        game.GameHistory.push_back(GameHistoryEntry::CreateHistory(game, action, player.Id));
    // Before the player can decline: an action that is turned down is used up all the same.
    if (action->Exhaustable) Exhaust(action, player, messageManager);
    // Reads and clears OptionalProcessed in one go: a record back from its question runs on, and
    // the next use of the same record asks again.
    if (action->Optional && !std::exchange(action->OptionalProcessed, false)) {
        QueueQuestion(action, game);
        return Next::Queue(player);
    }
    // A failed precondition drops the record quietly: Next::Queue carries no finished record, so
    // its triggers and follow-ups are not queued.
    if (!PreconditionsHold(*action, game, player)) return Next::Queue(player);
    // After the preconditions, so a skipped record leaves the main action free.
    if (action->UsesMainAction) TakeMainAction(player);

    const Steps* steps = FindSteps(action->Type);
    if (!steps) throw RulesError("Action of type " + NameOf(action->Type) + " not implemented.");
    return steps->execute(action, game, player, messageManager);
}

Next Complete(Game& game, Player& player, IUlvarMessageManager& messageManager) {
    const ActionPtr& pending = game.RoundDescription.ActionToComplete;
    if (!pending) throw RulesError("No decision is pending.");
    const Steps* steps = FindSteps(pending->Type);
    if (!steps || !steps->complete)
        throw RulesError("Action of type " + NameOf(pending->Type) + "Action not implemented.");
    return steps->complete(game, player, messageManager);
}

void QueueTriggers(ActionType type, Game& game, const Player& player) {
    const ActionList* triggers = player.TriggerActions.Find(type);
    if (!triggers) return;
    // Each goes to the front in turn, so triggers A and B run as B, A.
    for (const ActionPtr& trigger : *triggers) game.RoundDescription.EnqueuedActions.PushFront(trigger);
}

/// In this scenario the round's scoring charges power, which comes after everything else.
bool RoundScoringComesLast(const Game& game) {
    // In the last round the scoring goes to the front like other triggers.
    return game.CurrentChallenge == ChallengeType::AllHailTheBugKing && game.CurrentRoundIndex < Game::LastRound &&
           GameLogicController::IsMinimumVersion(game, 33);
}

void QueueOwnTriggers(ActionType type, Game& game, const Player& player) {
    if (!RoundScoringComesLast(game)) return QueueTriggers(type, game, player);
    const ActionList* triggers = player.TriggerActions.Find(type);
    if (!triggers) return;
    for (const ActionPtr& trigger : *triggers) {
        if (trigger->Source == Source::RoundScoring)
            game.RoundDescription.EnqueuedActions.Append(trigger);
        else
            game.RoundDescription.EnqueuedActions.PushFront(trigger);
    }
}

/// The second academy lets Vevuvu hold QIC, and that has to be settled before its tech tile brings any.
void MoveAddSpecialActionToFront(ActionList& queue) {
    const auto found =
        std::ranges::find(queue, ActionType::AddSpecialAction, [](const ActionPtr& action) { return action->Type; });
    // Moves the first match and keeps the order of the others: A, B, S, C becomes S, A, B, C.
    if (found != queue.end()) std::rotate(queue.begin(), found, found + 1);
}

/// Follow-ups run first, then what the action triggers, then the rest of the queue.
void QueueConsequences(const UlvarActionBase& finished, Game& game, const Player& player) {
    ActionQueue& queue = game.RoundDescription.EnqueuedActions;
    // What is pushed to the front later runs earlier, so the triggers must be queued before the
    // follow-ups.
    QueueOwnTriggers(finished.Type, game, player);
    // Placing the lost planet also sets off the triggers for a mine, and a downgrade those for a
    // trading station.
    if (finished.Type == ActionType::PlaceLostPlanet) QueueTriggers(ActionType::BuildMine, game, player);
    if (finished.Type == ActionType::DowngradeResearchLab)
        QueueTriggers(ActionType::UpgradeToTradingStation, game, player);
    queue.PushBlockFront(finished.FollowUpActions);
    if (finished.Type == ActionType::UpgradeToAcademy && player.Faction == Faction::Vevuvu)
        MoveAddSpecialActionToFront(queue.Records());
}

/// Null when nothing is left to do.
ActionPtr TakeNextAction(const ActionPtr& finished, Game& game, const Player& player) {
    if (game.CurrentPlayer != player.Id && game.GamePhase != GamePhase::FactionAuctionPhase)
        throw RulesError("Current player out of sync");
    // A null record comes from Next::Queue and has nothing to add.
    if (finished && finished->Type != ActionType::EndTurn && finished->Type != ActionType::ChangePlayer)
        QueueConsequences(*finished, game, player);

    ActionQueue& queue = game.RoundDescription.EnqueuedActions;
    if (!queue.empty()) return queue.PopFront();
    // An empty queue hands the player the turn again in the action phase; elsewhere it ends the
    // run.
    if (game.GamePhase == GamePhase::ActionPhase) return std::make_shared<PlayerTurnAction>();
    return nullptr;
}

/// What follows from one answer takes a few dozen steps. A damaged game could go round in circles for ever.
constexpr int MostSteps = 10'000;

void RunOn(Next next, Game& game, IUlvarMessageManager& messageManager) {
    // Wait is the one kind with a null player, so it must end the loop before player is read.
    for (int steps = 0; next.kind != Next::Kind::Wait; ++steps) {
        // 10,000 passes may run; if the game still has not stopped after them, this throws.
        if (steps == MostSteps) throw RulesError("The actions don't come to an end");
        Player& player = *next.player;
        if (next.kind == Next::Kind::Ask) {
            if (!AskForParked(game, player.Id, messageManager))
                throw RulesError("Nobody knows how to ask for " + NameOf(game.RoundDescription.ActionToComplete->Type));
            // Nothing is touched after asking: the answer may already have come during the call
            // and moved the game on.
            return;
        }
        if (next.kind == Next::Kind::Complete) {
            next = Complete(game, player, messageManager);
            continue;
        }
        const ActionPtr action = TakeNextAction(next.finished, game, player);
        if (!action) return;
        next = Execute(action, game, player, messageManager);
    }
}

}  // namespace

bool AskForParked(const Game& game, const Guid& playerId, IUlvarMessageManager& messageManager) {
    // A copy: the answer may come at once, and park the next.
    const ActionPtr parked = game.RoundDescription.ActionToComplete;
    const Steps* steps = parked ? FindSteps(parked->Type) : nullptr;
    if (!steps || !steps->ask) return false;
    steps->ask(game, playerId, parked, messageManager);
    return true;
}

void CheckAndExecuteAction(ActionPtr action, Game& game, Player& activeplayer, IUlvarMessageManager& messageManager) {
    RunOn(Execute(action, game, activeplayer, messageManager), game, messageManager);
}

void CompleteAction(Game& game, Player& activeplayer, IUlvarMessageManager& messageManager) {
    RunOn(Next::Complete(activeplayer), game, messageManager);
}

void CompleteEndTurnAction(Game& game, Player& player, IUlvarMessageManager& messageManager) {
    // Runs the end-turn step directly, so Complete and its test for a pending decision are passed
    // over.
    RunOn(CompleteEndTurnStep(game, player, messageManager), game, messageManager);
}

}  // namespace ulvar::ActionController
