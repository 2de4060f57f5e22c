/*
 * Translates a game into plain data for painting the board: signs of buildings, kinds of planets,
 * borders of federations and sector numbers. BoardLook::Of goes through the sectors and hexes in
 * play and has HexLook::Of describe each hex, which in turn asks the small helpers about buildings
 * and owners. The game isn't changed by this, but the sign of an academy may depend on the game
 * that GameHolder has on screen.
 */
#include "client/board/BoardLook.h"

#include "client/board/BoardPlane.h"
#include "client/commands/core/GameHolder.h"
#include "client/elements/Factions.h"
#include "client/stage/SignImage.h"
#include "rules/board/MapController.h"
#include "rules/model/HistoryEntries.h"

#include <algorithm>
#include <ranges>

namespace ulvar {

namespace {

/// The history of the game. An earlier moment has none of its own, so the game on screen tells what happened there.
const std::vector<std::shared_ptr<GameHistoryEntry>>& HistoryOf(const Game& game) {
    const GameData* onScreen = GameHolder::CurrentGameOrNull();
    return game.GameHistory.empty() && onScreen ? onScreen->Data->GameHistory : game.GameHistory;
}

/// The sign of the academy on this hex. The board doesn't tell the two academies apart, but the game's history does.
QString AcademySign(const Game& game, const Player& owner, int hex) {
    const bool hasBoth = owner.Resources[Resource::Academy1] > 0 && owner.Resources[Resource::Academy2] > 0;
    Resource academy = owner.Resources[Resource::Academy2] > 0 ? Resource::Academy2 : Resource::Academy1;
    if (hasBoth) {
        // Searches from the latest entry back, so the last upgrade on this hex counts. If none is
        // found, Academy2 from above stays.
        for (const auto& entry : HistoryOf(game) | std::views::reverse) {
            const auto* upgrade = dynamic_cast<const UpgradeToAcademyHistoryEntry*>(entry.get());
            if (!upgrade || upgrade->Coordinate != MapController::GetCoordinate(hex)) continue;
            academy = upgrade->AcademyType;
            break;
        }
    }
    return SignOfAcademy(academy, owner.Faction);
}

// The order decides: a space station or a vessaformer hides any structure on the same hex. An
// empty string means that there is no building to show.
QString BuildingSign(const Game& game, const Hex& hex) {
    if (hex.HasSpaceStation) return QStringLiteral("space-station");
    if (hex.HasVessaformer) return QStringLiteral("vessaformer");
    if (hex.Structure == Structure::None) return {};
    if (hex.Structure == Structure::Academy) return AcademySign(game, game.Players[hex.PrimaryOwner], hex.Id);
    return SignNamedAfter(NameOf(hex.Structure));
}

PlanetType HomeOf(const Game& game, const Guid& player) {
    const Player* found = game.Players.Find(player);
    return found ? found->HomePlanet : PlanetType::None;
}

}  // namespace

Orbit OrbitOf(const Game& game, const Guid& player) {
    constexpr std::array orbits{Orbit::Whole, Orbit::Arcs, Orbit::Dots, Orbit::Halves};
    const int seat = IndexOf(game.PlayerGuidsSorted, player);
    // From the fifth seat on the orbits start over: seat 4 gets Whole, like seat 0.
    return seat < 0 ? Orbit::None : orbits.at(seat % orbits.size());
}

int SectorNumber(const UlvarMap& map, int sectorLocation) {
    // The last three designs of sectors are the other sides of sectors 5 to 7.
    const int design = map.SectorsIDs[sectorLocation];
    // Designs count from 0: design 9 is sector 10, while designs 10, 11 and 12 become 5, 6 and 7.
    return design < 10 ? design + 1 : design - 5;
}

HexLook HexLook::Of(const Game& game, int id) {
    const Hex& hex = game.Map.Hexes[id];
    HexLook look;
    look.Id = id;
    look.Planet = MapController::GetDisplayedPlanet(game, id);
    if (hex.Planet != look.Planet) look.TrueKind = hex.Planet;
    look.Building = BuildingSign(game, hex);
    if (!hex.PrimaryOwner.IsEmpty()) {
        look.Owner = HomeOf(game, hex.PrimaryOwner);
        look.Orbit = OrbitOf(game, hex.PrimaryOwner);
    }
    look.HasSecondMine = !hex.SecondaryOwner.IsEmpty();

    look.Borders.fill(PlanetType::None);
    for (const Guid& member : hex.InFederations) {
        const Player* player = game.Players.Find(member);
        if (!player) continue;
        // Several federations may share a hex. The first player found gives the colour, and the
        // same holds for each border below.
        if (look.Federation == PlanetType::None) look.Federation = player->HomePlanet;
        const bool isStation = hex.HasSpaceStation && player->Faction == Faction::Rurud;
        // Where there is no planet, each member has a satellite, except Rurud on a hex with a
        // space station.
        if (look.Planet == PlanetType::None && !isStation) look.Satellites.push_back(player->HomePlanet);
        for (int side = 0; side < Bitboard::NUM_DIRECTIONS; side++) {
            const int beyond = id + Bitboard::OFFSET[side];
            // Neighbors is asked first, since at the rim of the board `beyond` may be no valid
            // index into Hexes.
            const bool goesOn =
                Contains(hex.Neighbors, beyond) && Contains(game.Map.Hexes[beyond].InFederations, member);
            if (!goesOn && look.Borders[side] == PlanetType::None) look.Borders[side] = player->HomePlanet;
        }
    }
    return look;
}

BoardLook BoardLook::Of(const Game& game) {
    BoardLook look;
    for (const int location : game.Map.SectorLocationsInPlay) {
        look.Sectors.push_back({location, SectorNumber(game.Map, location)});
    }
    for (const int hex : game.Map.HexesInPlay) look.Hexes.push_back(HexLook::Of(game, hex));
    constexpr double margin = BoardPlane::HexHeight / 4;
    look.Room = BoardPlane::BoundsOf(game.Map.HexesInPlay).adjusted(-margin, -margin, margin, margin);
    return look;
}

// Goes through the list one by one. The pointer leads into Hexes, so it must not be used after
// that list has changed or gone.
const HexLook* BoardLook::Find(int hex) const {
    const auto found = std::ranges::find(Hexes, hex, &HexLook::Id);
    return found == Hexes.end() ? nullptr : &*found;
}

}  // namespace ulvar
