/*
 * Applies actions that change a player's abilities, one Execute function for each kind of action,
 * and returns Next::After to go on with play. Income, special actions and triggered actions go
 * into lists of the player, from which RemoveFrom takes them out again by their source. Other
 * functions set or adjust single values, and where these concern the power of structures, the
 * hexes on the map are updated afterwards. Changes that the rules forbid throw RulesError before
 * the player is altered.
 */
#include "rules/actions/ActionSteps.h"
#include "rules/board/MapController.h"
#include "rules/content/ContentBuilder.h"
#include "rules/model/RulesVersion.h"

/// What tiles, tracks, boosters and factions change about a player for good, or until they are given back.
namespace ulvar::ActionController {

using GameLogicController::VersionOrOldest;

namespace {

/// Removes what a source gave. Standard tech tiles share one source, so the tile decides too.
template <class Action>
void RemoveFrom(std::vector<std::shared_ptr<Action>>& actions, const Game& game, Source source, int fromTechTileId) {
    // Up to version 6 the tile id is ignored, so removing one standard tech tile's entries removes
    // those of all standard tech tiles from the list. From version 7 on, if the list has entries
    // of tiles 3 and 5, removing tile 3 leaves the entry of tile 5.
    const bool tileMatters = source == Source::StandardTechTile && VersionOrOldest(game) > 6;
    std::erase_if(actions, [&](const auto& action) {
        return action->Source == source && (!tileMatters || action->FromTechTileId == fromTechTileId);
    });
}

// UpdatePowerLevel gets only the game and a hex, so callers must store the new values in the
// player first.
void UpdatePowerLevels(Game& game, const Bitboard& hexes) {
    for (int hex : Hexes(hexes)) MapController::UpdatePowerLevel(game, hex);
}

}  // namespace

Next ExecuteAddIncomeAction(const ActionPtr& action, Game& game, Player& activeplayer, IUlvarMessageManager&) {
    // Versions below 11 store 0 instead of the tile's id. RemoveFrom compares this id, so a change
    // here also affects what is removed later.
    const int techTileId = VersionOrOldest(game) >= 11 ? action->FromTechTileId : 0;
    activeplayer.AdditionalIncomeActions.push_back(
        content::Gain(As<AddIncomeAction>(action).ResourcesAndAmounts).From(action->Source, techTileId));
    return Next::After(action, activeplayer);
}

Next ExecuteAddSpecialActionAction(const ActionPtr& action, Game&, Player& activeplayer, IUlvarMessageManager&) {
    const auto& addition = As<AddSpecialActionAction>(action);
    // The player gets a copy, so that a later change to it doesn't reach ActionToAdd.
    ActionPtr added = CopyAction(addition.ActionToAdd);
    if (addition.AddToExchange) {
        auto exchange = std::dynamic_pointer_cast<SpendResourceAction>(added);
        if (!exchange) throw RulesError("Only payments can be exchanges");
        activeplayer.ExchangeActions.push_back(std::move(exchange));
        return Next::After(action, activeplayer);
    }
    // This function keeps at most one PlaceSpaceStation in the list: a second one is dropped
    // without an error, and play goes on. Other types may occur several times.
    const bool hasSpaceStation = std::ranges::any_of(activeplayer.AdditionalActions, [](const ActionPtr& present) {
        return present->Type == ActionType::PlaceSpaceStation;
    });
    if (added->Type != ActionType::PlaceSpaceStation || !hasSpaceStation)
        activeplayer.AdditionalActions.push_back(std::move(added));
    return Next::After(action, activeplayer);
}

Next ExecuteAddTriggerAction(const ActionPtr& action, Game&, Player& activeplayer, IUlvarMessageManager&) {
    const auto& addition = As<AddTriggerAction>(action);
    // Find returns null for a trigger without a list. Set then creates an empty one and returns a
    // reference to it, so both cases end in the same push_back.
    ActionList* triggers = activeplayer.TriggerActions.Find(addition.Trigger);
    if (!triggers) triggers = &activeplayer.TriggerActions.Set(addition.Trigger, {});
    triggers->push_back(CopyAction(addition.ActionToAdd));
    return Next::After(action, activeplayer);
}

// Compares entries with SourceToRemove, not with the action's own Source. If nothing matches, the
// list stays as it is and no error is thrown.
Next ExecuteRemoveIncomeAction(const ActionPtr& action, Game& game, Player& activeplayer, IUlvarMessageManager&) {
    RemoveFrom(activeplayer.AdditionalIncomeActions, game, As<RemoveIncomeAction>(action).SourceToRemove,
               action->FromTechTileId);
    return Next::After(action, activeplayer);
}

// Searches AdditionalActions only; what was added to ExchangeActions stays there.
Next ExecuteRemoveSpecialAction(const ActionPtr& action, Game& game, Player& activeplayer, IUlvarMessageManager&) {
    RemoveFrom(activeplayer.AdditionalActions, game, As<RemoveSpecialAction>(action).SourceToRemove,
               action->FromTechTileId);
    return Next::After(action, activeplayer);
}

Next ExecuteRemoveTriggerAction(const ActionPtr& action, Game& game, Player& activeplayer, IUlvarMessageManager&) {
    const auto& removal = As<RemoveTriggerAction>(action);
    // Goes through the lists of all triggers, as the match depends on source and tile but not on
    // the trigger. A list that becomes empty stays in the map.
    for (auto& [trigger, triggered] : activeplayer.TriggerActions)
        RemoveFrom(triggered, game, removal.SourceToRemove, removal.FromTechTileId);
    return Next::After(action, activeplayer);
}

Next ExecuteChangeFederationPowerLevelAction(const ActionPtr& action, Game&, Player& activeplayer,
                                             IUlvarMessageManager&) {
    activeplayer.FederationPowerLevel = As<ChangeFederationPowerLevelAction>(action).NewValue;
    return Next::After(action, activeplayer);
}

Next ExecuteChangeVessaPhaseActionAction(const ActionPtr& action, Game&, Player& activeplayer, IUlvarMessageManager&) {
    // The Vessa phase writes into the player's record, which must not reach what gave it.
    activeplayer.VessaPhaseAction = CopyAction(As<ChangeVessaPhaseActionAction>(action).NewAction);
    return Next::After(action, activeplayer);
}

Next ExecuteChangeVessaProjectCostAction(const ActionPtr& action, Game&, Player& activeplayer, IUlvarMessageManager&) {
    // Writes through the pointer, so StartVessaProjectAction must be set before this step.
    activeplayer.StartVessaProjectAction->Cost = As<ChangeVessaProjectCostAction>(action).NewCost;
    return Next::After(action, activeplayer);
}

Next ExecuteChangeInstituteAcademyPowerLevelAction(const ActionPtr& action, Game& game, Player& activeplayer,
                                                   IUlvarMessageManager&) {
    const int level = As<ChangeInstituteAcademyPowerLevelAction>(action).NewLevel;
    activeplayer.StructurePowerLevels[Structure::PlanetaryInstitute] = level;
    activeplayer.StructurePowerLevels[Structure::Academy] = level;
    UpdatePowerLevels(game, activeplayer.StructureBitboards[Structure::PlanetaryInstitute] |
                                activeplayer.StructureBitboards[Structure::Academy]);
    return Next::After(action, activeplayer);
}

Next ExecuteChangePlanetTypeBonusAction(const ActionPtr& action, Game& game, Player& activeplayer,
                                        IUlvarMessageManager&) {
    activeplayer.PlanetTypeBonus = true;
    // The intersection leaves the player's structures on planets of the home type: structures on
    // hexes 3, 8 and 12 and such planets on 8, 12 and 20 give 8 and 12.
    UpdatePowerLevels(
        game, activeplayer.StructureBitboards[Structure::ALL] & game.Map.PlanetTypeBitboards[activeplayer.HomePlanet]);
    return Next::After(action, activeplayer);
}

Next ExecuteChangeRangeAction(const ActionPtr& action, Game&, Player& activeplayer, IUlvarMessageManager&) {
    // Adds to the range instead of replacing it: a range of 1 and a change of 1 give 2, and a
    // second such action gives 3.
    activeplayer.BasicRange += As<ChangeRangeAction>(action).Change;
    return Next::After(action, activeplayer);
}

Next ExecuteChangeSpendPowerValueAction(const ActionPtr& action, Game&, Player& activeplayer, IUlvarMessageManager&) {
    const int value = As<ChangeSpendPowerValueAction>(action).newValue;
    // Checked before the assignment, so that 0 or a negative value leaves the old one in place; 1
    // is the least allowed.
    if (value < 1) throw RulesError("Power must be worth something");
    activeplayer.SpendPowerValue = value;
    return Next::After(action, activeplayer);
}

Next ExecuteChangeTerraformingCostAction(const ActionPtr& action, Game&, Player& activeplayer,
                                         IUlvarMessageManager& messageManager) {
    const int cost = As<ChangeTerraformingCostAction>(action).NewCost;
    if (cost < 1) throw RulesError("Terraforming must cost something");
    activeplayer.TerraformingStepCost = cost;
    // Comes after the assignment, since the message shows the player's stored cost.
    messageManager.DisplayNewTerraformingCost(activeplayer.Id, activeplayer.TerraformingStepCost);
    return Next::After(action, activeplayer);
}

Next ExecuteChangeUnableToGainNavigationAction(const ActionPtr& action, Game&, Player& activeplayer,
                                               IUlvarMessageManager&) {
    // The flag is cleared below, so a second action of this kind finds it cleared and throws.
    if (!activeplayer.UnableToGainNavigation) throw RulesError("Player was already able to gain navigation");
    activeplayer.UnableToGainNavigation = false;
    return Next::After(action, activeplayer);
}

Next ExecuteChangeUnableToGainQICAction(const ActionPtr& action, Game&, Player& activeplayer, IUlvarMessageManager&) {
    if (!activeplayer.UnableToGainQIC) throw RulesError("Player was already able to gain QIC");
    activeplayer.UnableToGainQIC = false;
    return Next::After(action, activeplayer);
}

Next ExecuteColonizeNewTypeAction(const ActionPtr& action, Game&, Player& activeplayer,
                                  IUlvarMessageManager& messageManager) {
    // Only announces the planet type; the player's record isn't changed here.
    messageManager.DisplayColonizeNewType(activeplayer.Id, As<ColonizeNewTypeAction>(action).PlanetType);
    return Next::After(action, activeplayer);
}

}  // namespace ulvar::ActionController
