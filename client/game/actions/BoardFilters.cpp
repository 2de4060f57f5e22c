#include "client/game/actions/BoardFilters.h"

#include "client/board/HexActions.h"
#include "rules/actions/PreconditionController.h"
#include "rules/board/MapController.h"
#include "rules/economy/PlayerController.h"

#include <limits>

namespace ulvar::BoardFilters {

namespace {

template <typename Precondition>
void Add(Offers& offers, const Game& game, const Player& player, int hex) {
    Precondition precondition;
    precondition.Location = hex;
    const bool isOpen = PreconditionController::EvaluatePrecondition(precondition, game, player, true);
    (isOpen ? offers.Open : offers.AfterExchange).turnOn(hex);
}

Bitboard OwnHexes(const Player& player) {
    return player.StructureBitboards[Structure::ALL] | player.SecondaryMineBitboard | player.VessaformerBitboard;
}

}  // namespace

Offers Mines(const Game& game, const Player& player) {
    Offers offers;
    offers.Bright = OwnHexes(player);
    for (const auto& [hex, price] :
         MapController::GetListOfPotentialMines(game.Map, game, player, std::numeric_limits<int>::max(), 0, 0, true)) {
        if (!PlayerController::CanAffordWithConversions(player, MinePrice(player, price))) continue;
        Add<CanPlaceSpecificMinePrecondition>(offers, game, player, hex);
    }
    return offers;
}

Offers VessaProjects(const Game& game, const Player& player) {
    Offers offers;
    offers.Bright = OwnHexes(player);
    for (const auto& [hex, needs] : MapController::GetListOfPotentialVessaProjects(game.Map, player, 0, true)) {
        // The Vessaformer is lent, not paid.
        ResourceList price{{Resource::PowerToken, player.StartVessaProjectAction->Cost}};
        std::ranges::copy_if(needs, std::back_inserter(price),
                             [](const ResourceAndAmount& need) { return need.Resource == Resource::QIC; });
        if (!PlayerController::CanAffordWithConversions(player, price)) continue;
        Add<CanStartSpecificVessaProjectPrecondition>(offers, game, player, hex);
    }
    return offers;
}

Offers Upgrades(const Game& game, const Player& player) {
    Bitboard buildings;
    for (const Structure from : {Structure::Mine, Structure::TradingStation, player.PlanetaryInstituteUpgradesFrom,
                                 player.AcademyUpgradesFrom}) {
        for (const int hex : MapController::GetLocationsOfStructuresOfType(game.Map, player, from, true)) {
            buildings.turnOn(hex);
        }
    }
    Offers offers;
    for (const int hex : Hexes(buildings)) {
        Add<CanUpgradeSpecificBuildingPrecondition>(offers, game, player, hex);
    }
    return offers;
}

}  // namespace ulvar::BoardFilters
