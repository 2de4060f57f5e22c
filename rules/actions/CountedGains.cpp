/*
 * Turns a count of things that the active player has into one gain. Each handler counts its own
 * kind and hands the number to GainPer, which multiplies it by the amount in the action. Nothing
 * is credited here: the product goes to the front of the queue as a gain, ahead of what was
 * waiting there.
 */
#include "rules/actions/ActionSteps.h"
#include "rules/board/Federations.h"
#include "rules/board/MapController.h"
#include "rules/content/ContentBuilder.h"

/// Gains of so much per thing that a player has on the board.
namespace ulvar::ActionController {

namespace {

// CountedGain must be the action's own type, which each handler names by hand. With an amount of 2
// and a count of 3, a gain of 6 is queued; a count of 0 still queues a gain, of 0. The source is
// passed on, so that the gain keeps the origin of the action.
template <class CountedGain>
Next GainPer(int count, const ActionPtr& action, Game& game, Player& player) {
    const ResourceAndAmount& each = As<CountedGain>(action).ResourceAndAmount;
    game.RoundDescription.EnqueuedActions.PushFront(
        content::Gain({{each.Resource, each.Amount * count}}).From(action->Source));
    return Next::After(action, player);
}

int NumberOfStructures(const Player& player, Structure type) {
    switch (type) {
    // The total is read from the bitboard, whereas the single types below come from the player's
    // counters.
    case Structure::ALL: return Bitboard::bitcount(player.StructureBitboards[Structure::ALL]);
    // The two academies have separate counters, so only their sum tells how many there are.
    case Structure::Academy: return player.Resources[Resource::Academy1] + player.Resources[Resource::Academy2];
    case Structure::Mine:
        // The lost planet at the end of the navigation track counts as a mine.
        return player.Resources[Resource::Mines] + (player.ResearchLevels[ResearchArea::Navigation] == 5 ? 1 : 0);
    default: return player.Resources[CounterOf(type)];
    }
}

}  // namespace

Next ExecuteGainResourcePerStructureAction(const ActionPtr& action, Game& game, Player& activeplayer,
                                           IUlvarMessageManager&) {
    const Structure type = As<GainResourcePerStructureAction>(action).PerStructureType;
    return GainPer<GainResourcePerStructureAction>(NumberOfStructures(activeplayer, type), action, game, activeplayer);
}

Next ExecuteGainResourcePerPlanetAction(const ActionPtr& action, Game& game, Player& activeplayer,
                                        IUlvarMessageManager&) {
    // Planets of the same type add up here, whereas ExecuteGainResourcePerPlanetTypeAction counts
    // different types.
    const int count = MapController::NumberOfPlanetsOfType(game.Map, activeplayer, PlanetType::ALL, false);
    return GainPer<GainResourcePerPlanetAction>(count, action, game, activeplayer);
}

Next ExecuteGainResourcePerPlanetTypeAction(const ActionPtr& action, Game& game, Player& activeplayer,
                                            IUlvarMessageManager&) {
    // The last argument is true here but false where the challenges count planet types, so the two
    // numbers need not agree.
    const int count = MapController::NumberOfDifferentPlanetTypes(game.Map, activeplayer, true);
    return GainPer<GainResourcePerPlanetTypeAction>(count, action, game, activeplayer);
}

Next ExecuteGainResourcePerSectorAction(const ActionPtr& action, Game& game, Player& activeplayer,
                                        IUlvarMessageManager&) {
    const int count = MapController::NumberOfOccupiedSectors(game.Map, activeplayer);
    return GainPer<GainResourcePerSectorAction>(count, action, game, activeplayer);
}

Next ExecuteGainResourcePerVessaPlanetAction(const ActionPtr& action, Game& game, Player& activeplayer,
                                             IUlvarMessageManager&) {
    // The last argument is true here but false in ExecuteGainResourcePerPlanetAction, so the two
    // differ in more than the planet type.
    const int count = MapController::NumberOfPlanetsOfType(game.Map, activeplayer, PlanetType::Vessa, true);
    return GainPer<GainResourcePerVessaPlanetAction>(count, action, game, activeplayer);
}

Next ExecuteGainResourcePerFederationAction(const ActionPtr& action, Game& game, Player& activeplayer,
                                            IUlvarMessageManager&) {
    // Counts the tiles held, not the federations on the board, so a tile that came from a research
    // track counts as well.
    const int count = static_cast<int>(activeplayer.FederationTileIds.size());
    return GainPer<GainResourcePerFederationAction>(count, action, game, activeplayer);
}

Next ExecuteGainResourcePerFederationStructureAction(const ActionPtr& action, Game& game, Player& activeplayer,
                                                     IUlvarMessageManager&) {
    const int count = MapController::NumberOfStructuresInFederations(activeplayer);
    return GainPer<GainResourcePerFederationStructureAction>(count, action, game, activeplayer);
}

Next ExecuteGainResourcePerSatelliteAction(const ActionPtr& action, Game& game, Player& activeplayer,
                                           IUlvarMessageManager&) {
    const int count = MapController::NumberOfSatellites(game.Map, activeplayer, true);
    return GainPer<GainResourcePerSatelliteAction>(count, action, game, activeplayer);
}

}  // namespace ulvar::ActionController
