/*
 * Carries a round from its start through the vessa phase and the choice of a booster to its end,
 * largely by filling game.RoundDescription.EnqueuedActions. Append adds work behind what already
 * waits, and PushFront puts it ahead. The round start queues income, scoring triggers, the vessa
 * phase of each player and the first turn. The round end demands an empty queue and then queues
 * either the next round start or the final scoring. CurrentRoundIndex, raised at the start,
 * selects both the scoring tile and the column of the use logs.
 */
#include "rules/actions/ActionSteps.h"
#include "rules/actions/FlowActions.h"
#include "rules/model/RulesVersion.h"

namespace ulvar::ActionController {
namespace {

using namespace content;

/// Adds a gain to an income. Goods are added up; points, charges and tokens stay apart, because their order can matter.
void AddGain(ResourceList& income, const GainResourceAction* gain) {
    if (!gain) return;
    for (const ResourceAndAmount& added : gain->ResourcesAndAmounts) {
        // Resources from Score upwards take end() at once and so get an entry of their own. Below
        // Score amounts merge: an income of 1 ore and a gain of 2 ore become one entry of 3 ore,
        // at the place of the first.
        const auto same = added.Resource >= Resource::Score
                              ? income.end()
                              : std::ranges::find(income, added.Resource, &ResourceAndAmount::Resource);
        if (same == income.end())
            income.push_back(added);
        else
            same->Amount += added.Amount;
    }
}

ResourceList IncomeOf(const Player& player) {
    const auto forNumberOf = [&](Resource counter, const auto& incomes) {
        // The lists are indexed by the number of structures, with entry 0 for none: 3 mines read
        // entry 3 alone, not the sum of entries 1 to 3. A count beyond the list makes at() throw.
        return incomes.at(static_cast<std::size_t>(player.Resources[counter])).get();
    };
    ResourceList income;
    for (const std::shared_ptr<GainResourceAction>& gain : player.AdditionalIncomeActions) AddGain(income, gain.get());
    AddGain(income, forNumberOf(Resource::Mines, player.MineIncomeActions));
    AddGain(income, forNumberOf(Resource::TradingStations, player.TradingStationIncomeActions));
    AddGain(income, forNumberOf(Resource::ResearchLabs, player.ResearchLabIncomeActions));
    if (player.Resources[Resource::PlanetaryInstitute] > 0)
        AddGain(income, player.PlanetaryInstituteIncomeAction.get());
    if (player.Resources[Resource::Academy1] > 0) AddGain(income, player.Academy1IncomeAction.get());
    return income;
}

/// The income, after which the booster's part of it and the last round's scoring are taken away.
void QueueIncome(Game& game, const Player& player) {
    ActionQueue& queue = game.RoundDescription.EnqueuedActions;
    queue.Append(ToPlayer(player.Id));

    // The amounts are worked out now, while the queue is being filled, so actions that run before
    // this gain do not change it.
    queue.Append(Gain(IncomeOf(player)));
    queue.Append(Do<RemoveIncomeAction>().With(&RemoveIncomeAction::SourceToRemove, Source::RoundBooster));
    queue.Append(Do<RemoveTriggerAction>().With(&RemoveTriggerAction::SourceToRemove, Source::RoundScoring));
}

// The triggers go to the player the queue has switched to by then, so this must follow QueueIncome
// for the same player. That order also lets the old RoundScoring triggers be removed before the
// new ones are added; the other way round, both would go.
void QueueRoundScoring(Game& game) {
    const int tile = game.RoundScorings.at(static_cast<std::size_t>(game.CurrentRoundIndex));
    const RoundScoring& scoring = *game.AllRoundScorings.at(static_cast<std::size_t>(tile));
    // Under AllHailTheBugKing the tile's ScoreAmount is paid as PowerAmount in the rounds before
    // the last, and as points in the last one.
    const bool chargesPower =
        game.CurrentChallenge == ChallengeType::AllHailTheBugKing && game.CurrentRoundIndex < Game::LastRound;
    const Resource reward = chargesPower ? Resource::PowerAmount : Resource::Score;
    for (ActionType type : scoring.TriggerActionTypes)
        game.RoundDescription.EnqueuedActions.Append(
            AddTrigger(type, Gain({{reward, scoring.ScoreAmount}}).From(Source::RoundScoring))
                .From(Source::RoundScoring));
}

/// Seat order; Zivav change places with the first seat, because they may take tech tiles.
std::vector<Guid> VessaPhaseOrder(const Game& game) {
    std::vector<Guid> order = game.PlayerGuidsSorted;
    if (GameLogicController::VersionOrOldest(game) < 5) return order;
    const auto zivav =
        std::ranges::find(order, Faction::Zivav, [&](const Guid& id) { return game.Players[id].Faction; });
    // This is a swap and not a rotation: seats A, B, Zivav, C become Zivav, B, A, C. If Zivav are
    // absent or already first, nothing changes.
    if (zivav != order.end()) std::iter_swap(order.begin(), zivav);
    return order;
}

void Refresh(UlvarActionBase& action) {
    action.Exhausted = false;
    action.ExhaustedPlayer = Guid::Empty;
}

// Writes the column of one round, with row i for the action at index i, so the actions must keep
// their order from round to round. It has to run before RefreshActions, which clears the Exhausted
// flags read here.
void LogUse(const std::vector<std::shared_ptr<SpendResourceAction>>& actions, Game::UsedLog& log, int round) {
    for (std::size_t i = 0; i < actions.size(); ++i)
        log.at(i).at(static_cast<std::size_t>(round)) = actions[i]->Exhausted;
}

void RefreshActions(Game& game) {
    for (const auto* actions : {&game.PowerActions, &game.QICActions})
        for (const std::shared_ptr<SpendResourceAction>& action : *actions) Refresh(*action);
    for (RoundBooster& booster : game.RoundBoosters)
        if (booster.AdditionalActions) Refresh(*booster.AdditionalActions);
    for (auto& [id, player] : game.Players) {
        player.HasPassed = false;
        for (const ActionPtr& action : player.AdditionalActions) Refresh(*action);
    }
}

/// In the order of passing, or around the table from the player who passed first.
void SetNextPlayerOrder(Game& game) {
    // Reading the list also empties it, so the next round collects its passes from nothing.
    const std::vector<Guid> passed = std::exchange(game.PassedPlayerOrder, {});
    if (game.OptionalRules[OptionalRuleOptions::PassingPlayerOrder]) {
        game.CurrentPlayerOrder = passed;
        return;
    }
    game.CurrentPlayerOrder = game.PlayerGuidsSorted;
    // Seats A, B, C, D with C passing first become C, D, A, B. At least one player must have
    // passed, or at(0) throws.
    std::ranges::rotate(game.CurrentPlayerOrder, std::ranges::find(game.CurrentPlayerOrder, passed.at(0)));
}

// Needs CurrentRoundBoosterIndex to hold the old index still. The old income is not removed here,
// because QueueIncome queues that removal right behind the payment.
void RemoveOldBooster(Game& game, const Player& player) {
    RoundBooster& old = game.RoundBoosters.at(static_cast<std::size_t>(player.CurrentRoundBoosterIndex));
    if (old.Owner != player.Id) throw RulesError("Round booster index out of sync");
    old.Owner = Guid::Empty;
    ActionQueue& queue = game.RoundDescription.EnqueuedActions;
    if (old.AdditionalActions)
        queue.PushFront(Do<RemoveSpecialAction>().With(&RemoveSpecialAction::SourceToRemove, Source::RoundBooster));
    if (old.WhenPassedAction)
        queue.PushFront(Do<RemoveTriggerAction>().With(&RemoveTriggerAction::SourceToRemove, Source::RoundBooster));
}

// IncomeAction is read without a test, so a booster must have one, while the other two effects may
// be missing. PushFront turns the order round: the trigger is added first, then the special
// action, then the income.
void AddNewBooster(Game& game, const RoundBooster& booster) {
    ActionQueue& queue = game.RoundDescription.EnqueuedActions;
    queue.PushFront(AddIncome(booster.IncomeAction->ResourcesAndAmounts).From(Source::RoundBooster));
    if (booster.AdditionalActions)
        queue.PushFront(AddSpecialAction(booster.AdditionalActions).From(Source::RoundBooster));
    if (booster.WhenPassedAction)
        queue.PushFront(AddTrigger(ActionType::Pass, booster.WhenPassedAction).From(Source::RoundBooster));
}

}  // namespace

Next ExecuteRoundStartAction(const ActionPtr& action, Game& game, Player& activeplayer,
                             IUlvarMessageManager& messageManager) {
    game.GamePhase = GamePhase::IncomePhase;
    ++game.CurrentRoundIndex;
    messageManager.DisplayRoundStart(game.CurrentRoundIndex);
    messageManager.DisplayInGameHelp(activeplayer.Id, InGameHelpType::IncomePhase);

    ActionQueue& queue = game.RoundDescription.EnqueuedActions;
    for (const auto& [id, player] : game.Players) {
        QueueIncome(game, player);
        QueueRoundScoring(game);
    }
    queue.Append(ToPhase(GamePhase::VessaPhase));
    for (const Guid& player : VessaPhaseOrder(game)) {
        queue.Append(ToPlayer(player));
        queue.Append(game.Players[player].VessaPhaseAction);
    }
    queue.Append(ToPhase(GamePhase::ActionPhase));
    queue.Append(ToPlayer(game.CurrentPlayerOrder.at(0)));
    queue.Append(std::make_shared<PlayerTurnAction>());

    TakeSavePoint(game, messageManager);
    return Next::After(action, activeplayer);
}

Next ExecuteVessaPhaseNonZivavAction(const ActionPtr& action, Game& game, Player& activeplayer,
                                     IUlvarMessageManager& messageManager) {
    if (const int returning = std::exchange(activeplayer.VessaformersInVessaArea, 0); returning > 0) {
        messageManager.DisplayReturnVessaformerFromVessaArea(activeplayer.Id, returning);
        activeplayer.Resources[Resource::Vessaformer] += returning;
    }

    if (const int tokens = activeplayer.Resources[Resource::PowerVessa]; tokens > 0) {
        const Resource bowl = activeplayer.VessaTokensReturnToArea;
        if (bowl != Resource::Power1 && bowl != Resource::Power2) throw RulesError("Power return not set correctly");
        activeplayer.Resources[bowl] += tokens;
        activeplayer.Resources[Resource::PowerVessa] = 0;
        messageManager.DisplayMovePower(activeplayer.Id, tokens, Resource::PowerVessa, bowl);
    }
    // The brainstone is tracked by its location and not in the token counts, so the move above
    // does not include it. It goes to location 0 whichever bowl the tokens return to, and under
    // rules below version 11 it stays where it is.
    const bool brainstoneReturns = activeplayer.BrainstoneLocation == Player::BrainstoneInVessaArea &&
                                   GameLogicController::VersionOrOldest(game) >= 11;
    if (brainstoneReturns) {
        activeplayer.BrainstoneLocation = 0;
        messageManager.DisplayGainResource(activeplayer.Id, {}, 0, 0, Player::BrainstoneInVessaArea, 0);
    }

    // At the front these run before the queue switches to the next player. The order is turned
    // round: hexes visited as 10, 20 are converted as 20, 10.
    for (int hex : Hexes(activeplayer.VessaformerBitboard))
        game.RoundDescription.EnqueuedActions.PushFront(
            Do<ConvertTransdimAction>().With(&ConvertTransdimAction::Location, hex));
    return Next::After(action, activeplayer);
}

Next ExecuteZivavVessaPhaseAction(const ActionPtr& action, Game& game, Player& activeplayer, IUlvarMessageManager&) {
    // Four tokens pay for one tile, rounded down, so 11 tokens allow 2. The limit is stored in the
    // action because the question to the player reads it from there.
    const int maxTiles = activeplayer.Resources[Resource::PowerVessa] / 4;
    As<ZivavVessaPhaseAction>(action).MaxAmount = maxTiles;
    if (maxTiles == 0) return Next::After(action, activeplayer);
    Park(game, action, ReplyType::Integer);
    return Next::Ask(activeplayer);
}

Next CompleteZivavVessaPhaseAction(Game& game, Player& activeplayer, IUlvarMessageManager& messageManager) {
    const int numTiles = game.RoundDescription.IntegerReply;
    int& power = activeplayer.Resources[Resource::PowerVessa];
    if (numTiles < 0 || numTiles > power / 4) throw RulesError("Not enough power in vessa area");
    power -= 4 * numTiles;

    ActionQueue& queue = game.RoundDescription.EnqueuedActions;
    // Pushed first so that it ends up behind the tiles: a reply of 2 gives tile, tile, end of
    // turn. A reply of 0 still ends the turn.
    queue.PushFront(std::make_shared<EndTurnAction>());
    for (int i = 0; i < numTiles; ++i) queue.PushFront(GainTechTile());
    if (numTiles > 0) messageManager.DisplayZivavVessaPhase(activeplayer.Id, numTiles);
    return Next::After(game.RoundDescription.ActionToComplete, activeplayer);
}

Next ExecuteRoundEndAction(const ActionPtr& action, Game& game, Player& activeplayer, IUlvarMessageManager&) {
    game.GamePhase = GamePhase::RoundEndPhase;
    ActionQueue& queue = game.RoundDescription.EnqueuedActions;
    // Anything left over would run ahead of the next round start or the final scoring.
    if (!queue.empty()) throw RulesError("Still enqueued actions");

    LogUse(game.PowerActions, game.PowerActionUsedLog, game.CurrentRoundIndex);
    LogUse(game.QICActions, game.QICActionUsedLog, game.CurrentRoundIndex);
    const bool isLastRound = game.CurrentRoundIndex == Game::LastRound;
    if (isLastRound) {
        queue.Append(std::make_shared<ScoringAndEndGameAction>());
    } else {
        RefreshActions(game);
        // Must come before RoundStartAction runs, which gives the first turn to the first entry of
        // this order.
        SetNextPlayerOrder(game);
        queue.Append(std::make_shared<RoundStartAction>());
    }
    return Next::After(action, activeplayer);
}

// When both boosters have all their effects, the queue then begins with: old trigger out, old
// special action out, new trigger in, new special action in, new income in.
Next CompleteSelectRoundBoosterAction(Game& game, Player& activeplayer, IUlvarMessageManager& messageManager) {
    const int newIndex = game.RoundDescription.IntegerReply;
    const int oldIndex = activeplayer.CurrentRoundBoosterIndex;
    RoundBooster& booster = game.RoundBoosters.at(static_cast<std::size_t>(newIndex));

    // Everything goes to the front, so the old booster's effects leave before the new ones arrive.
    AddNewBooster(game, booster);
    if (oldIndex >= 0) RemoveOldBooster(game, activeplayer);
    // Changed only now, since RemoveOldBooster finds the old booster through this index.
    activeplayer.CurrentRoundBoosterIndex = newIndex;
    if (!booster.Owner.IsEmpty()) throw RulesError("Round booster already owned");
    booster.Owner = activeplayer.Id;
    messageManager.DisplaySelectRoundBooster(activeplayer.Id, oldIndex, newIndex);
    return Next::After(game.RoundDescription.ActionToComplete, activeplayer);
}

}  // namespace ulvar::ActionController
