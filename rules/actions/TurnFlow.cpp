/*
 * Moves the game from decision to decision: a player's turn, optional offers, passing, the end of
 * a turn, and changes of player and phase. A step finishes and lets the queue go on, parks itself
 * to await a reply, or waits for other players. Ending a turn in the action phase queues the next
 * player who has not passed, or the round end. Pending power gains stay with their player until
 * they are turned into queued offers, either before that player's own turn or between turns. Two
 * lists in the game record whose input and whose end of turn are outstanding.
 */
#include "rules/actions/ActionSteps.h"
#include "rules/actions/FlowActions.h"
#include "rules/actions/PreconditionController.h"
#include "rules/economy/PlayerController.h"
#include "rules/model/RulesVersion.h"
#include "rules/model/TurnTimeHelper.h"

namespace ulvar::ActionController {
namespace {

ActionPtr OfferPower(int amount) { return Do<AcceptPowerAction>().With(&AcceptPowerAction::PowerAmount, amount); }

/// Offers that the player has put off are decided before the turn.
void QueueOwnPowerOffersAndTurn(Game& game, Player& player) {
    // From rules version 9 the offers are framed by phase changes, and each is followed by a step
    // that makes the player current and awaited again.
    const bool inPhaseOfItsOwn = GameLogicController::VersionOrOldest(game) >= 9;
    ActionQueue& queue = game.RoundDescription.EnqueuedActions;
    if (inPhaseOfItsOwn) queue.Append(ToPhase(GamePhase::PassiveCharging));
    // Emptied as it is read: the turn queued below would otherwise find the same offers again and
    // never reach its question.
    for (int amount : std::exchange(player.PendingPowerGains, {})) {
        queue.Append(OfferPower(amount));
        if (inPhaseOfItsOwn) queue.Append(ToPlayer(player.Id));
    }
    if (inPhaseOfItsOwn) queue.Append(ToPhase(GamePhase::ActionPhase));
    queue.Append(std::make_shared<PlayerTurnAction>());
}

/// Full stocks take nothing more, nor do charged tokens.
bool HasRoomFor(const Player& player, const ResourceAndAmount& gain) {
    if (gain.Resource == Resource::PowerAmount) return PlayerController::MaxPowerGain(player) > 0;
    // Resources numbered from COUNT up are not looked up in the stocks and count as having room;
    // testing this first keeps the index in range.
    return gain.Resource >= Resource::COUNT ||
           player.Resources[gain.Resource] < Player::ResourceMaximums[gain.Resource];
}

// Any other kind of action counts as useful. A gain counts if one entry has room, so an empty list
// of gains does not.
bool BringsSomething(const ActionPtr& action, const Player& player) {
    return action->Type != ActionType::GainResource ||
           std::ranges::any_of(As<GainResourceAction>(action).ResourcesAndAmounts,
                               [&](const ResourceAndAmount& gain) { return HasRoomFor(player, gain); });
}

bool HasUnusedSpecialAction(const Game& game, const Player& player) {
    constexpr std::array worthUsing{ActionType::GainResource, ActionType::PlaceSpaceStation,
                                    ActionType::PlaceVessaformerInVessaArea, ActionType::UpgradeLowestResearch};
    return std::ranges::any_of(player.AdditionalActions, [&](const ActionPtr& action) {
        return !action->Exhausted && Contains(worthUsing, action->Type) && BringsSomething(action, player) &&
               PreconditionController::CheckAllPreconditions(*action, game, player, true);
    });
}

bool EverybodyHasPassed(const Game& game) { return game.PassedPlayerOrder.size() == game.PlayerGuidsSorted.size(); }

void QueueNextTurnOrRoundEnd(Game& game, const Player& player) {
    ActionQueue& queue = game.RoundDescription.EnqueuedActions;
    if (!queue.empty()) throw RulesError("Why are there enqueued actions?");
    if (EverybodyHasPassed(game)) {
        // The round end settles pending gains even when acceptance is delayed, because no further
        // turn in this round will offer them.
        ProcessAllPendingPowerGains(game, player.Id, player.Id);
        queue.Append(std::make_shared<RoundEndAction>());
        return;
    }
    const Guid next = GetNextUnpassedPlayer(game);
    // With delayed acceptance the gains stay with their owners, and ExecutePlayerTurnAction offers
    // them before the owner's next turn.
    if (!game.OptionalRules[OptionalRuleOptions::DelayPowerAccept]) ProcessAllPendingPowerGains(game, player.Id, next);
    queue.Append(ToPlayer(next));
    queue.Append(std::make_shared<PlayerTurnAction>());
}

/// Whether all of them gain one entry of this resource and nothing else.
bool AllGainOnly(Resource resource, const ActionList& actions, std::size_t except) {
    for (std::size_t i = 0; i < actions.size(); ++i) {
        if (i == except) continue;
        if (actions[i]->Type != ActionType::GainResource) return false;
        const ResourceList& gain = As<GainResourceAction>(actions[i]).ResourcesAndAmounts;
        if (gain.size() != 1 || gain[0].Resource != resource) return false;
    }
    return true;
}

}  // namespace

Next ExecutePlayerTurnAction(const ActionPtr& action, Game& game, Player& activeplayer, IUlvarMessageManager&) {
    if (!Contains(game.AwaitingInputFromPlayers, activeplayer.Id)) throw RulesError("Awaiting input not set");
    // The turn steps aside: the offers and a fresh turn are queued, and that turn finds the list
    // empty and asks.
    if (!activeplayer.PendingPowerGains.empty()) {
        QueueOwnPowerOffersAndTurn(game, activeplayer);
        return Next::After(action, activeplayer);
    }
    Park(game, action, ReplyType::EnumList);
    return Next::Ask(activeplayer);
}

Next CompletePlayerTurnAction(Game& game, Player& activeplayer, IUlvarMessageManager&) {
    AddToEnumsToEnqueuedActions(game, activeplayer, game.RoundDescription.EnumListReply.value(), false);
    return Next::After(game.RoundDescription.ActionToComplete, activeplayer);
}

Next CompleteSelectActionAction(Game& game, Player& activeplayer, IUlvarMessageManager&) {
    const ActionPtr selection = game.RoundDescription.ActionToComplete;
    const ActionList& options = As<SelectActionAction>(selection).ActionsToSelectFrom;
    // A negative reply turns into a huge index, so the checked access below rejects it as well.
    const auto chosen = static_cast<std::size_t>(game.RoundDescription.IntegerReply);
    ActionQueue& queue = game.RoundDescription.EnqueuedActions;
    queue.PushFront(options.at(chosen));

    // Outside a turn the player confirms the order of power gains, once there is no order left to choose.
    const bool endTurnFollows = queue.size() > 1 && queue[1]->Type == ActionType::EndTurn;
    // Of a power charge and a token gain, choosing the token leaves only PowerAmount, so the queue
    // begins with the token gain and then the end of turn. If an end of turn already stands right
    // behind the choice, no second one is added.
    if (game.GamePhase != GamePhase::ActionPhase && !endTurnFollows &&
        (AllGainOnly(Resource::PowerAmount, options, chosen) || AllGainOnly(Resource::PowerToken, options, chosen)))
        queue.InsertAt(1, std::make_shared<EndTurnAction>());
    return Next::After(selection, activeplayer);
}

Next ExecuteOptionalAction(const ActionPtr& action, Game& game, Player& activeplayer, IUlvarMessageManager&) {
    const ActionPtr& offered = As<OptionalAction>(action).Action;
    Park(game, action, ReplyType::Bool);
    if (!PreconditionController::CheckAllPreconditions(*offered, game, activeplayer, true))
        return AnswerItself(game, activeplayer, false);

    // Only the step to the top of a track can be unwelcome: it takes a federation token.
    const bool alwaysWelcome = offered->Type == ActionType::BuildMine ||
                               (offered->Type == ActionType::AdvanceResearch &&
                                activeplayer.ResearchLevels[As<AdvanceResearchAction>(offered).trackIndex] != 4);
    // An advance on a track at level 3 is accepted without a question; at level 4 the player is
    // asked.
    if (alwaysWelcome) return AnswerItself(game, activeplayer, true);
    return Next::Ask(activeplayer);
}

Next CompleteOptionalAction(Game& game, Player& activeplayer, IUlvarMessageManager&) {
    const ActionPtr question = game.RoundDescription.ActionToComplete;
    // A refusal queues nothing, so the offer lapses. An accepted action goes to the front and runs
    // before the rest of the queue.
    if (game.RoundDescription.BooleanReply) {
        const ActionPtr& accepted = As<OptionalAction>(question).Action;
        accepted->OptionalProcessed = true;
        game.RoundDescription.EnqueuedActions.PushFront(accepted);
    }
    return Next::After(question, activeplayer);
}

Next ExecuteContinueAction(const ActionPtr& action, Game&, Player& activeplayer, IUlvarMessageManager&) {
    return Next::After(action, activeplayer);
}

Next ExecuteChangePlayerAction(const ActionPtr& action, Game& game, Player&, IUlvarMessageManager& messageManager) {
    const Guid& newId = As<ChangePlayerAction>(action).NewId;
    // The outgoing player's time is settled while CurrentPlayer still names them; an empty id
    // means there is nobody to settle for.
    if (!game.CurrentPlayer.IsEmpty()) TurnTimeHelper::SetPlayerTimeQuota(game, game.CurrentPlayer);
    // Replaces the whole list, so only the new player is awaited, which ExecutePlayerTurnAction
    // insists on.
    game.AwaitingInputFromPlayers.assign(1, newId);
    game.CurrentPlayer = newId;
    TurnTimeHelper::SetPlayerDueTime(game, newId);
    messageManager.DisplayChangeCurrentPlayer(newId);
    return Next::After(action, game.Players[newId]);
}

Next ExecuteChangeGamePhaseAction(const ActionPtr& action, Game& game, Player& activeplayer, IUlvarMessageManager&) {
    // Queued between other steps, this changes the rules for those that follow: outside the action
    // phase a turn may end without a main action.
    game.GamePhase = As<ChangeGamePhaseAction>(action).NewPhase;
    return Next::After(action, activeplayer);
}

Next ExecutePassAction(const ActionPtr& action, Game& game, Player& activeplayer,
                       IUlvarMessageManager& messageManager) {
    if (activeplayer.HasPassed) throw RulesError("Player already passed");
    if (activeplayer.TakenMainAction) throw RulesError("Can't pass after taking your main action");
    // Before passing takes the main action, which special actions need.
    if (!activeplayer.IsAI && messageManager.WantsReports() && HasUnusedSpecialAction(game, activeplayer))
        messageManager.DisplayWarning(activeplayer.Id, WarningType::ShouldUseSpecialAction);
    activeplayer.HasPassed = true;
    // Passing counts as the main action, so the end of turn that follows is allowed.
    activeplayer.TakenMainAction = true;
    game.PassedPlayerOrder.push_back(activeplayer.Id);
    if (game.CurrentRoundIndex < Game::LastRound)
        game.RoundDescription.EnqueuedActions.Append(std::make_shared<SelectRoundBoosterAction>());
    return Next::After(action, activeplayer);
}

Next ExecuteEndTurnAction(const ActionPtr&, Game& game, Player& activeplayer, IUlvarMessageManager& messageManager) {
    if (game.GamePhase == GamePhase::ActionPhase && !activeplayer.TakenMainAction)
        throw RulesError("Can't end your turn without taking your main action");
    activeplayer.TakenMainAction = false;
    // Must be recorded first: CompleteEndTurnStep throws for a player not in this list, whether it
    // is called below or after the wait.
    game.AwaitingEndTurnFromPlayers.push_back(activeplayer.Id);
    if (game.AwaitingInputFromPlayers.empty()) game.AwaitingInputFromPlayers.push_back(activeplayer.Id);
    if (!messageManager.WantsToEndTurns()) return CompleteEndTurnStep(game, activeplayer, messageManager);
    messageManager.InteractionEndTurn(activeplayer.Id);
    return Next::Wait();
}

Next CompleteEndTurnStep(Game& game, Player& activeplayer, IUlvarMessageManager& messageManager) {
    if (!Contains(game.AwaitingEndTurnFromPlayers, activeplayer.Id))
        throw RulesError("Not awaiting endturn from " + activeplayer.Id.ToString());
    std::erase(game.AwaitingInputFromPlayers, activeplayer.Id);
    TurnTimeHelper::SetPlayerTimeQuota(game, activeplayer.Id);
    std::erase(game.AwaitingEndTurnFromPlayers, activeplayer.Id);
    messageManager.DisplayPlayerTurnEnded(activeplayer.Id);

    // Only the faction auction lets other players still be awaited here; in any other phase
    // somebody left over is an error.
    const bool othersAreAwaited = !game.AwaitingInputFromPlayers.empty() || !game.AwaitingEndTurnFromPlayers.empty();
    if (othersAreAwaited) {
        if (game.GamePhase != GamePhase::FactionAuctionPhase)
            throw RulesError("Why are there players awaiting input or end turn?");
        const bool bidsAreOpen = !game.AwaitingInputFromPlayers.empty();
        // Others still have to bid, so a bid action is put back as the one their reply completes.
        // When only ends of turn are outstanding, no reply is due and nothing is put back.
        if (bidsAreOpen) game.RoundDescription.ActionToComplete = std::make_shared<FactionBidAction>();
        return Next::Wait();
    }
    if (game.GamePhase == GamePhase::ActionPhase) QueueNextTurnOrRoundEnd(game, activeplayer);
    return Next::Queue(activeplayer);
}

void ProcessAllPendingPowerGains(Game& game, const Guid& buildingPlayer, const Guid& playerWhenDone) {
    const std::vector<Guid>& seats =
        GameLogicController::VersionOrOldest(game) >= 7 ? game.CurrentPlayerOrder : game.PlayerGuidsSorted;
    const std::size_t numPlayers = game.PlayerGuidsSorted.size();
    const auto builder = static_cast<std::size_t>(IndexOf(game.CurrentPlayerOrder, buildingPlayer));
    ActionQueue& queue = game.RoundDescription.EnqueuedActions;
    std::size_t next = 0;
    // Starting at 1 begins with the seat after the builder's. With four players and the builder at
    // index 2, the seats come up as 3, 0, 1.
    for (std::size_t i = 1; i < numPlayers; ++i) {
        Player& player = game.Players[seats.at((builder + i) % numPlayers)];
        for (int amount : std::exchange(player.PendingPowerGains, {})) {
            // Set at once, and only if there is an offer; the way back to the action phase is
            // queued behind the last one.
            game.GamePhase = GamePhase::PassiveCharging;
            // Inserted in order from the front, ahead of whatever waits. If B has a gain of 2 and
            // C has gains of 1 and 3, the queue starts with B, 2, C, 1, C, 3, then the player to
            // go on with and the action phase.
            queue.InsertAt(next++, ToPlayer(player.Id));
            queue.InsertAt(next++, OfferPower(amount));
        }
    }
    if (next > 0) {
        queue.InsertAt(next++, ToPlayer(playerWhenDone));
        queue.InsertAt(next, ToPhase(GamePhase::ActionPhase));
    }
}

Guid GetNextUnpassedPlayer(const Game& game) {
    const std::vector<Guid>& order = game.CurrentPlayerOrder;
    const auto current = static_cast<std::size_t>(IndexOf(order, game.CurrentPlayer));
    // Runs up to order.size() inclusive, so the current player comes up last and can follow
    // themselves when all others have passed. With everybody passed the result is the empty Guid,
    // a case QueueNextTurnOrRoundEnd handles before it calls this.
    for (std::size_t i = 1; i <= order.size(); ++i) {
        const Guid& candidate = order[(current + i) % order.size()];
        if (!game.Players[candidate].HasPassed) return candidate;
    }
    return Guid::Empty;
}

}  // namespace ulvar::ActionController
