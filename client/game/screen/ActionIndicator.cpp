/*
 * Looks through the waiting display commands once a frame and puts the sign of the first one by a
 * non-local player on that player's strip. LookAhead lets Read turn a command into player, sign
 * and action, first for the current interaction and then for the queue in its order. Show and Hide
 * share player_, the owner of the strip with the sign, so the sign moves on rather than standing
 * on two strips. announced_ remembers the command, so one that waits for many frames is shown
 * once.
 */
#include "client/game/screen/ActionIndicator.h"

#include "client/commands/core/Dispatcher.h"
#include "client/commands/core/EngineCommands.h"
#include "client/elements/Factions.h"
#include "client/game/actions/ChoiceKind.h"
#include "client/ports/game/Players.h"
#include "client/ports/menu/Options.h"
#include "client/stage/SignImage.h"

namespace ulvar {

namespace {

struct Announcement {
    Guid PlayerId;
    QString Sign;
    /// The shared or special action, if it is one.
    ActionPtr Action;
};

// Fills the announcement and returns true if the command is of this type. Otherwise it leaves the
// announcement untouched, which lets Read chain the calls.
template <typename Command>
bool Announces(const ICommand& command, const char* sign, Announcement& announcement) {
    const auto* display = dynamic_cast<const Command*>(&command);
    if (display) announcement = {display->PlayerId, sign, {}};
    return display;
}

// A missing action counts as Other and so gets "special-action", like any kind that is neither a
// QIC nor a power action.
QString SignOfSharedAction(const ActionPtr& action) {
    const ChoiceKind kind = action ? ChoiceKindOf(action->EnumeratedId) : ChoiceKind::Other;
    return kind == ChoiceKind::QicAction     ? "qic-action"
           : kind == ChoiceKind::PowerAction ? "power-action"
                                             : "special-action";
}

/// What a command announces. The player's id is empty for a command that shows no action.
Announcement Read(const ICommand& command, const Game& game) {
    Announcement found;
    if (const auto* upgrade = dynamic_cast<const DisplayUpgradeToAcademyCommand*>(&command)) {
        const Resource academy = upgrade->Academy2 ? Resource::Academy2 : Resource::Academy1;
        return {upgrade->PlayerId, SignOfAcademy(academy, game.Players[upgrade->PlayerId].Faction), {}};
    }
    if (const auto* step = dynamic_cast<const DisplayAdvanceResearchCommand*>(&command)) {
        return {step->PlayerId, "track-" + SignNamedAfter(NameOf(step->Area)), {}};
    }
    if (const auto* used = dynamic_cast<const DisplayExhaustActionCommand*>(&command)) {
        return {used->PlayerId, SignOfSharedAction(used->Action), used->Action};
    }
    // The chain stops at the first type that fits. If none does, the player's id stays empty and
    // LookAhead passes the command over.
    Announces<DisplayBuildMineCommand>(command, "mine", found) ||
        Announces<DisplayUpgradeToTradingStationCommand>(command, "trading-station", found) ||
        Announces<DisplayUpgradeToResearchLabCommand>(command, "research-lab", found) ||
        Announces<DisplayUpgradeToPlanetaryInstituteCommand>(command, "planetary-institute", found) ||
        Announces<DisplayStartVessaProjectCommand>(command, "vessaformer", found) ||
        Announces<DisplayFormFederationCommand>(command, "federation", found) ||
        Announces<DisplaySelectRoundBoosterCommand>(command, "pass", found);
    return found;
}

}  // namespace

ActionIndicator::ActionIndicator() {
    FrameLoop::Instance().EveryFrame(FrameStage::Update, this, [this](double) { LookAhead(); });
}

void ActionIndicator::LookAhead() {
    const GameData* game = GameHolder::Instance().CurrentGameOrNull();
    // The phases are compared by their order in the enum. Before IncomePhase nothing is announced,
    // and a sign that already stands is left alone.
    if (!game || game->Data->GamePhase < GamePhase::IncomePhase) return;
    if (game->Data->GamePhase == GamePhase::EndPhase) return Hide(false);

    const auto announce = [&](const CommandPtr& command) {
        const Announcement next = command ? Read(*command, *game->Data) : Announcement();
        // Returning false lets the search go on to the next command.
        if (next.PlayerId.IsEmpty() || Contains(game->LocalPlayers, next.PlayerId)) return false;
        // This comes before the comparison, because a delayed Hide could otherwise take the sign
        // away while its command still waits.
        hiding_.Cancel();
        // The weak pointer does not keep the command alive. Once the command is gone, lock() gives
        // null, so a new command is never mistaken for the old one.
        if (announced_.lock() != command) Show(next.PlayerId, next.Sign, next.Action);
        announced_ = command;
        return true;
    };
    const Dispatcher& queues = Dispatcher::Instance();
    // If neither this nor the queue has anything to announce, the last sign stays until Hide is
    // called.
    if (announce(queues.CurrentInteraction())) return;
    for (const CommandPtr& command : queues.QueuedDisplays()) {
        if (announce(command)) return;
    }
}

void ActionIndicator::Show(const Guid& playerId, const QString& sign, const ActionPtr& action) {
    // Hide empties player_, so it has to run before the new player is stored. For the same player
    // the sign is simply replaced.
    if (playerId != player_) Hide(false);
    player_ = playerId;
    if (auto* strip = ports::PlayerInfoManager::Instance().FindPlayerInfo(playerId)) strip->ShowAction(sign, action);
}

void ActionIndicator::Hide(bool delay) {
    if (player_.IsEmpty()) return;
    if (delay) {
        const double seconds = ports::OptionsManager::Instance().CurrentAnimationSpeedMultiplier();
        // The multiplier itself serves as the number of seconds: at 0.5 the sign goes after half a
        // second. The task is kept so that LookAhead can cancel it.
        hiding_ = FrameLoop::Instance().After(seconds, this, [this] { Hide(false); });
        return;
    }
    if (auto* strip = ports::PlayerInfoManager::Instance().FindPlayerInfo(player_)) strip->ShowAction({});
    player_ = {};
}

}  // namespace ulvar
