/*
 * Decides whether an action's conditions hold by reading the game and the player, without changing
 * either. CheckAllPreconditions looks at the action's own flags first and then passes each
 * condition to EvaluatePrecondition, which gets the plain answer from IsMet and decides whether a
 * no is returned or thrown. IsMet picks the test by the condition's Type, and combined conditions
 * come back through EvaluatePrecondition for their members. The board is tested with bitboards,
 * where an overlap of two sets means that some hex satisfies both.
 */
#include "rules/actions/PreconditionController.h"

#include "rules/board/MapController.h"
#include "rules/economy/Holdings.h"
#include "rules/economy/PlayerController.h"

#include <algorithm>

namespace ulvar::PreconditionController {

namespace {

using enum Resource;

constexpr int TopLevel = Player::TopResearchLevel;
// A player with fewer tiles than this can still gain a standard one.
constexpr std::size_t StandardTiles = 9;

template <class T>
const T& As(const PreconditionBase& precondition) {
    // The cast is unchecked, so the caller must have matched Type to T first; a wrong pairing is
    // undefined behaviour.
    return static_cast<const T&>(precondition);
}

// The limit is inclusive: holding 4 meets a limit of 4, holding 5 does not. PowerToken and
// PowerAmount are worked out from the player's whole power, not read from one counter. Score and
// COUNT set no limit, so they pass.
bool HasAtMost(const Player& player, ResourceAndAmount limit) {
    const auto [resource, amount] = limit;
    switch (resource) {
    case PowerToken: return PlayerController::NumberOfTokens(player, false, true) <= amount;
    case PowerAmount: return PlayerController::MaxPowerSpend(player, false, 0) <= amount;
    case Score:
    case COUNT: return true;
    default: return player.Resources[resource] <= amount;
    }
}

// Starts from the player's mines and strips those marked as secondary and the one on the lost
// planet. Both conditions about upgradable mines use this set, so they agree on what counts.
Bitboard UpgradableMines(const Game& game, const Player& player) {
    return player.StructureBitboards[Structure::Mine] & ~player.SecondaryMineBitboard &
           ~game.Map.PlanetTypeBitboards[PlanetType::Lost];
}

// The index into FederationTilesLeft is the value of SpecificFederation. The token excluded here
// doesn't count, even when it is the only kind left.
bool AnyFederationTokensLeft(const Game& game) {
    for (std::size_t token = 0; token < game.FederationTilesLeft.size(); ++token)
        if (token != +SpecificFederation::VevuvuOreKnowledgeCredits2 && game.FederationTilesLeft[token] > 0)
            return true;
    return false;
}

// Stops at the first area that passes the test. It relies on the areas being numbered from 0
// without gaps up to COUNT.
template <class Test>
bool AnyResearchArea(Test&& test) {
    for (int area = 0; area < +ResearchArea::COUNT; ++area)
        if (test(static_cast<ResearchArea>(area))) return true;
    return false;
}

/// A standard tile, or with a green federation an advanced one of a track on which the player stands high enough.
bool CanGainTechTile(const Game& game, const Player& player) {
    if (player.StandardTechTileIds.size() < StandardTiles) return true;
    // One and the same track must satisfy both tests: the player's level is high enough and an
    // advanced tile lies there. A negative entry in AdvancedTechsOnResearchAreas counts as no
    // tile.
    return EvaluateHasGreenFederationPrecondition(player) && AnyResearchArea([&](ResearchArea area) {
               return player.ResearchLevels[area] >= Player::AdvancedTileLevel &&
                      game.AdvancedTechsOnResearchAreas[area] >= 0;
           });
}

bool CanDestroyPlanet(const Game& game, const Player& player) {
    // Planets with a structure or a Vessaformer of this player are no targets; those of opponents
    // and empty ones remain.
    const Bitboard targets = game.Map.PlanetTypeBitboards[PlanetType::ALL] &
                             ~player.StructureBitboards[Structure::ALL] & ~player.VessaformerBitboard;
    // Each QIC in hand adds two to the range: a BasicRange of 1 with 2 QIC reaches 5.
    const int range = player.BasicRange + 2 * player.Resources[QIC];
    return Bitboard::hasOverlap(targets, Bitboard::WithinDistance(player.StartingPointsBitboard(), range));
}

bool HasPlanetOfType(const Game& game, const Player& player, PlanetType type) {
    // A Transdim planet is held by a Vessa project that isn't finished.
    if (type == PlanetType::Transdim)
        return Bitboard::hasOverlap(player.VessaformerBitboard, game.Map.PlanetTypeBitboards[type]);
    return MapController::NumberOfPlanetsOfType(game.Map, player, type, false) > 0;
}

bool IsMet(const PreconditionBase& precondition, const Game& game, const Player& player) {
    // Members are asked quietly, because an unmet alternative of a LogicalOr must not throw while
    // another may still hold. If the whole combination fails, the error names the combination and
    // not the member.
    const auto isMetQuietly = [&](const PreconditionPtr& member) {
        return EvaluatePrecondition(*member, game, player, true);
    };
    switch (precondition.Type) {
    case PreconditionType::LogicalAnd:
        // An empty list is met here, while an empty LogicalOr is not.
        return std::ranges::all_of(As<LogicalAndPrecondition>(precondition).ListOfPreconditions, isMetQuietly);
    case PreconditionType::LogicalOr:
        return std::ranges::any_of(As<LogicalOrPrecondition>(precondition).ListOfPreconditions, isMetQuietly);
    case PreconditionType::HasMinResources:
        return EvaluateHasMinResourcesPrecondition(As<HasMinResourcesPrecondition>(precondition), player);
    case PreconditionType::HasMaxResources:
        return std::ranges::all_of(As<HasMaxResourcesPrecondition>(precondition).ResourcesAndAmounts,
                                   [&](const ResourceAndAmount& limit) { return HasAtMost(player, limit); });
    case PreconditionType::CanPlaceSpecificMine:
        return EvaluateCanPlaceSpecificMinePrecondition(As<CanPlaceSpecificMinePrecondition>(precondition), game,
                                                        player);
    case PreconditionType::CanPlaceAnyMine:
        return EvaluateCanPlaceAnyMinePrecondition(As<CanPlaceAnyMinePrecondition>(precondition), game, player);
    case PreconditionType::CanUpgradeSpecificBuilding:
        return EvaluateCanUpgradeSpecificBuildingPrecondition(As<CanUpgradeSpecificBuildingPrecondition>(precondition),
                                                              game, player);
    case PreconditionType::HasOpponentWithinRangeOfSpecificPlanet: {
        const auto& test = As<HasOpponentWithinRangeOfSpecificPlanetPrecondition>(precondition);
        return MapController::HasOpponentWithinDistance(game, player, test.Location, test.Range);
    }
    case PreconditionType::HasOpponentWithinRangeOfUpgradableMine: {
        const int range = As<HasOpponentWithinRangeOfUpgradableMinePrecondition>(precondition).Range;
        // It is enough that one upgradable mine lies in the area near opponents; the two sets are
        // built independently.
        return Bitboard::hasOverlap(UpgradableMines(game, player),
                                    MapController::BitboardOfOpponentsWithinDistance(game, player, range));
    }
    case PreconditionType::HasUpgradableMine: return UpgradableMines(game, player).isNotEmpty();
    case PreconditionType::CanStartVessaProject:
        return EvaluateCanStartVessaProjectPrecondition(As<CanStartVessaProjectPrecondition>(precondition), game,
                                                        player);
    case PreconditionType::CanStartSpecificVessaProject:
        return EvaluateCanStartSpecificVessaProjectPrecondition(
            As<CanStartSpecificVessaProjectPrecondition>(precondition), game, player);
    case PreconditionType::HasTechTileToCover: return EvaluateHasTechTileToCoverPrecondition(player);
    case PreconditionType::CanAdvanceInSpecificResearch:
        return EvaluateCanAdvanceInSpecificResearchPrecondition(
            As<CanAdvanceInSpecificResearchPrecondition>(precondition).ResearchArea, game, player);
    case PreconditionType::CanFormFederation:
        return EvaluateCanFormFederationPrecondition(As<CanFormFederationPrecondition>(precondition), game, player);
    case PreconditionType::HasGreenFederation: return EvaluateHasGreenFederationPrecondition(player);
    case PreconditionType::HasAnyFederation: return !player.FederationTileIds.empty();
    case PreconditionType::AnyFederationTokensLeft: return AnyFederationTokensLeft(game);
    case PreconditionType::CanGainTechTile: return CanGainTechTile(game, player);
    case PreconditionType::CanAdvanceAnyResearch:
        return AnyResearchArea(
            [&](ResearchArea area) { return EvaluateCanAdvanceInSpecificResearchPrecondition(area, game, player); });
    case PreconditionType::CanDestroyPlanet: return CanDestroyPlanet(game, player);
    case PreconditionType::HasPlanetOfType:
        return HasPlanetOfType(game, player, As<HasPlanetOfTypePrecondition>(precondition).PlanetType);
    }
    // The switch has no default, so a type without a case of its own ends up here instead of
    // passing as unmet.
    throw RulesError("Unknown Precondition:" + NameOf(precondition.Type));
}

/// The quick search for federations may miss one that the thorough search finds.
bool IsMetAfterThoroughSearch(const CanFormFederationPrecondition& precondition, const Game& game,
                              const Player& player) {
    // The condition already asked for the thorough search, so a second run would only repeat the
    // answer.
    if (precondition.DoDetailedSearch) return false;
    CanFormFederationPrecondition thorough;
    // The satellite limit is carried over so that the second search answers the same question with
    // more effort.
    thorough.MaxSatellitesOverride = precondition.MaxSatellitesOverride;
    thorough.DoDetailedSearch = true;
    return EvaluateCanFormFederationPrecondition(thorough, game, player);
}

}  // namespace

// The flags of the action give a plain false even when justchecking is off; only conditions can
// throw. An action without conditions passes once its flags allow it.
bool CheckAllPreconditions(const UlvarActionBase& action, const Game& game, const Player& player, bool justchecking) {
    if (action.UsesMainAction && player.TakenMainAction) return false;
    if (action.Exhaustable && action.Exhausted) return false;
    // A selection is possible when at least one offered action is, and with nothing offered it is
    // not. Its own Preconditions list isn't consulted. Offered actions go through the same
    // function, so selections may be nested.
    if (action.Type == ActionType::SelectAction)
        return std::ranges::any_of(
            static_cast<const SelectActionAction&>(action).ActionsToSelectFrom,
            [&](const ActionPtr& offered) { return CheckAllPreconditions(*offered, game, player, justchecking); });
    return std::ranges::all_of(action.Preconditions, [&](const PreconditionPtr& precondition) {
        return EvaluatePrecondition(*precondition, game, player, justchecking);
    });
}

// Gives true when the condition is met, false when it is unmet but the question was quiet or the
// condition is Unblocked, and throws otherwise.
bool EvaluatePrecondition(const PreconditionBase& precondition, const Game& game, const Player& activePlayer,
                          bool justchecking) {
    if (IsMet(precondition, game, activePlayer)) return true;
    // Comes before the thorough search, so that search runs only where an error would follow. A
    // quiet check can therefore say no to a federation that the strict check accepts.
    if (precondition.Unblocked || justchecking) return false;
    if (precondition.Type == PreconditionType::CanFormFederation &&
        IsMetAfterThoroughSearch(As<CanFormFederationPrecondition>(precondition), game, activePlayer))
        return true;
    throw RulesError("Precondition: " + NameOf(precondition.Type) + " Blocked!  " + NameOf(activePlayer.Faction));
}

bool EvaluateHasMinResourcesPrecondition(const HasMinResourcesPrecondition& precondition, const Player& activePlayer) {
    return HasResources(activePlayer, precondition.ResourcesAndAmounts, precondition.ForbidExchanges,
                        precondition.IncludeBurnPower);
}

// The entries are flags, and true means still green. A player without federations has no entries
// and gets false.
bool EvaluateHasGreenFederationPrecondition(const Player& activePlayer) {
    return Contains(activePlayer.FederationsGreen, true);
}

// One standard tile that isn't covered yet is enough; without tiles the answer is false.
bool EvaluateHasTechTileToCoverPrecondition(const Player& activePlayer) {
    return Contains(activePlayer.StandardTechTileCovered, false);
}

// With the top at level 5, a player at 3 or below may advance at once. From 4 it takes an empty
// top level and a green federation, and at 5 the answer is false.
bool EvaluateCanAdvanceInSpecificResearchPrecondition(ResearchArea area, const Game& game, const Player& activePlayer) {
    if (activePlayer.UnableToGainNavigation && area == ResearchArea::Navigation) return false;
    const int level = activePlayer.ResearchLevels[area];
    if (level < TopLevel - 1) return true;
    // The top has room for one player, who flips a green federation token to get there.
    return level == TopLevel - 1 && game.ResearchRankings[area][TopLevel].empty() &&
           EvaluateHasGreenFederationPrecondition(activePlayer);
}

}  // namespace ulvar::PreconditionController
