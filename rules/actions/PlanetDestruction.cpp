#include "rules/actions/ActionSteps.h"
#include "rules/actions/BoardSteps.h"
#include "rules/board/MapController.h"

/// The destruction of a planet with all that stands on it, a special action of one scenario.
namespace ulvar::ActionController {
namespace {

using namespace content;

void RemoveSpecialActions(Player& player, Source source) {
    std::erase_if(player.AdditionalActions, [&](const ActionPtr& action) { return action->Source == source; });
}

/// Power is worth what it was before the institute, and the exchanges that came with it are gone.
void RemoveVevizoExchanges(Player& player) {
    player.SpendPowerValue = 1;
    auto& exchanges = player.ExchangeActions;
    const auto idOf = [](const auto& exchange) { return exchange->EnumeratedId; };
    const auto better = std::ranges::find(exchanges, Enumerated::Exch2pw2c, idOf);
    if (better != exchanges.end())
        *better = Exchange(Enumerated::Exch1pw1c, {{Resource::PowerAmount, 1}}, {{Resource::Credits, 1}})
                      .From(Source::Faction);
    std::erase_if(exchanges, [&](const auto& exchange) {
        return idOf(exchange) == Enumerated::Exch4pw1o1c || idOf(exchange) == Enumerated::Exch6pw2o;
    });
}

/// What an institute gives to other factions never comes into play together with this action.
void LosePlanetaryInstitute(Player& owner) {
    switch (owner.Faction) {
    case Faction::Rurud: RemoveSpecialActions(owner, Source::Faction); break;
    case Faction::Vevizo: RemoveVevizoExchanges(owner); break;
    default: throw RulesError("Losing the planetary institute of " + NameOf(owner.Faction) + " is not implemented");
    }
    owner.Resources[Resource::PlanetaryInstitute] = 0;
    RemoveSpecialActions(owner, Source::PlanetaryInstitute);
}

void LoseAcademy(Player& owner) {
    if (owner.Resources[Resource::Academy1] == 1) {
        owner.Resources[Resource::Academy1] = 0;
        return;
    }
    owner.Resources[Resource::Academy2] = 0;
    RemoveSpecialActions(owner, Source::Academy);
}

void LoseStructure(Player& owner, const Hex& hex) {
    if (hex.Structure == Structure::PlanetaryInstitute) return LosePlanetaryInstitute(owner);
    if (hex.Structure == Structure::Academy) return LoseAcademy(owner);
    // The mine of a lost planet was never counted.
    if (hex.Planet != PlanetType::Lost) --owner.Resources[CounterOf(hex.Structure)];
}

/// A Vessaformer is lost with the planet.
void LosePlanet(Player& owner, Hex& hex) {
    if (hex.Structure != Structure::None) {
        LoseStructure(owner, hex);
        owner.StructureBitboards[hex.Structure].turnOff(hex.Id);
        owner.StructureBitboards[Structure::ALL].turnOff(hex.Id);
        owner.FederationsBitboard.turnOff(hex.Id);
        hex.InFederations.Remove(owner.Id);
    }
    owner.VessaformerBitboard.turnOff(hex.Id);
}

}  // namespace

Next CompleteDestroyPlanetAction(Game& game, Player& activeplayer, IUlvarMessageManager& messageManager) {
    const int location = ChosenHex(game);
    Hex& hex = game.Map.Hexes[location];
    const Guid owner = hex.PrimaryOwner;
    const Structure lostStructure = hex.Structure;
    if (hex.Planet == PlanetType::None) throw RulesError("This is not a planet");
    if (owner == activeplayer.Id) throw RulesError("Can't destroy your own planet");

    if (!owner.IsEmpty()) LosePlanet(game.Players[owner], hex);
    hex.Structure = Structure::None;
    hex.PrimaryOwner = Guid::Empty;
    hex.HasVessaformer = false;
    MapController::UpdatePowerLevel(game, location);
    MapController::RemovePlanet(game.Map, location);
    game.DestroyedPlanetLocations.push_back(location);
    QueueRangePrice(game, activeplayer, location);
    messageManager.DisplayDestroyPlanet(activeplayer.Id, MapController::GetCoordinate(location), owner, lostStructure);
    return Next::After(game.RoundDescription.ActionToComplete, activeplayer);
}

}  // namespace ulvar::ActionController
