/*
 * Moves, burns and spends power tokens, and settles what the player decides about the brainstone.
 * An Execute function finishes at once or, where there is a choice, parks the action and asks; the
 * matching Complete function then reads the action and the reply from game.RoundDescription.
 * BrainstoneLocation counts bowls from 0, so 2 means bowl 3.
 */
#include "rules/actions/ActionSteps.h"
#include "rules/actions/PowerTokens.h"

namespace ulvar::ActionController {

using PlayerController::SpendingOf;
using PlayerController::SpentPower;

namespace {

// Goes by the order of the enum: every value from Power1 to PowerVessa passes.
bool HoldsTokens(Resource area) { return area >= Resource::Power1 && area <= Resource::PowerVessa; }

}  // namespace

Next ExecuteMovePowerAction(const ActionPtr& action, Game& game, Player& activeplayer,
                            IUlvarMessageManager& messageManager) {
    const auto& move = As<MovePowerAction>(action);
    const bool fromAnyBowl = move.FromArea == Resource::PowerToken;
    if (!(HoldsTokens(move.FromArea) || fromAnyBowl) || !HoldsTokens(move.ToArea)) throw RulesError("Not moving power");

    // PowerToken names no single bowl, so there is no one counter to lower. TakeTokens draws on
    // the bowls in turn and may leave a question about the brainstone in the queue.
    if (fromAnyBowl) {
        if (move.ToArea != Resource::PowerVessa) throw RulesError("This assumes all power moving to Vessa");
        TakeTokens(game, activeplayer, move.Amount, TokensGo::ToVessaArea, messageManager);
        return Next::After(action, activeplayer);
    }

    // Checked before either counter changes, so a refused move leaves both as they were.
    if (activeplayer.Resources[move.FromArea] < move.Amount)
        throw RulesError("Not enough power in " + NameOf(move.FromArea));
    activeplayer.Resources[move.FromArea] -= move.Amount;
    activeplayer.Resources[move.ToArea] += move.Amount;
    messageManager.DisplayMovePower(activeplayer.Id, move.Amount, move.FromArea, move.ToArea);
    return Next::After(action, activeplayer);
}

Next ExecuteBurnPowerAction(const ActionPtr& action, Game&, Player& activeplayer,
                            IUlvarMessageManager& messageManager) {
    const int amount = As<BurnPowerAction>(action).Amount;
    PlayerController::BurnPower(activeplayer, amount);
    messageManager.DisplayBurnPower(activeplayer.Id, amount, false);
    return Next::After(action, activeplayer);
}

Next ExecuteUseBrainstoneOnPowerSpendAction(const ActionPtr& action, Game& game, Player& activeplayer,
                                            IUlvarMessageManager& messageManager) {
    const int owed = As<UseBrainstoneOnPowerSpendAction>(action).AmountStillOwed;
    const SpentPower spent = SpendingOf(activeplayer, owed, 0);
    // What the power was spent on came first, and may have brought further payments that leave no choice here.
    if (activeplayer.BrainstoneLocation != 2 || spent.Brainstone) {
        SpendFromBowl3(activeplayer, spent, messageManager);
        return Next::After(action, activeplayer);
    }
    // Reached only when the brainstone is in bowl 3 and the payment would do without it, so there
    // is a real choice.
    Park(game, action, ReplyType::Bool);
    return Next::Ask(activeplayer);
}

Next CompleteUseBrainstoneOnPowerSpendAction(Game& game, Player& activeplayer, IUlvarMessageManager& messageManager) {
    const ActionPtr action = game.RoundDescription.ActionToComplete;
    const int owed = As<UseBrainstoneOnPowerSpendAction>(action).AmountStillOwed;
    if (activeplayer.BrainstoneLocation != 2)
        throw RulesError("This shouldn't be called unless brainstone is in bowl 3");
    if (activeplayer.Resources[Resource::Power3] < owed)
        throw RulesError("Player doesn't have a choice but to spend brainstone");
    const bool brainstone = game.RoundDescription.BooleanReply;
    SpendFromBowl3(activeplayer, brainstone ? SpentPower::WithBrainstone(owed) : SpendingOf(activeplayer, owed, 0),
                   messageManager);
    return Next::After(action, activeplayer);
}

Next CompleteUseBrainstoneAsTokenLostAction(Game& game, Player& activeplayer, IUlvarMessageManager& messageManager) {
    const ActionPtr action = game.RoundDescription.ActionToComplete;
    const auto& decision = As<UseBrainstoneAsTokenLostAction>(action);
    // Suppose the bowls hold 1, 2 and 0 tokens, the brainstone is in bowl 1 and 3 are owed.
    // TakeTokens has taken the 1 and asks about the other 2. A yes pays with the brainstone and
    // one token of bowl 2; a no takes both from bowl 2.
    int owed = decision.AmountStillOwed;
    int firstBowl = 1;
    if (game.RoundDescription.BooleanReply) {
        if (!decision.ToVessaArea && !activeplayer.IsAI)
            messageManager.DisplayWarning(activeplayer.Id, WarningType::BurningBrainstone);
        // Must be read before the location is overwritten. The bowls up to the brainstone's own
        // are already empty.
        firstBowl = activeplayer.BrainstoneLocation + 1;
        activeplayer.BrainstoneLocation = decision.ToVessaArea ? Player::BrainstoneInVessaArea : Player::NoBrainstone;
        --owed;
    }
    TakeTokensBesideBrainstone(activeplayer, owed, firstBowl,
                               decision.ToVessaArea ? TokensGo::ToVessaArea : TokensGo::OutOfPlay, messageManager);
    return Next::After(action, activeplayer);
}

}  // namespace ulvar::ActionController
