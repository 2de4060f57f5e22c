#include "rules/engine/Consistency.h"

#include "rules/model/board/MapController.h"

#include <sstream>

namespace ulvar {
namespace {

/// The parts are put together only when the check fails.
template <class... Parts>
void Expect(bool condition, const Parts&... parts) {
    if (condition) return;
    std::ostringstream message;
    const auto add = [&]<class T>(const T& part) {
        if constexpr (NamedEnum<T>)
            message << NameOf(part);
        else
            message << part;
    };
    add("Inconsistent game: ");
    (add(parts), ...);
    throw std::logic_error(message.str());
}

// The board

void CheckHex(const UlvarMap& map, int id) {
    const Hex& hex = map.Hexes[id];
    const bool isPlanet = hex.Planet != PlanetType::None;
    for (int kind = 0; kind < +PlanetType::COUNT; ++kind)
        Expect(map.PlanetTypeBitboards[kind].bitOn(id) == (kind == +hex.Planet), "hex ", id, " as a planet");
    Expect(map.PlanetTypeBitboards[PlanetType::ALL].bitOn(id) == isPlanet, "hex ", id, " among all planets");
    Expect(map.InPlayBitboard.bitOn(id) == hex.InPlay, "hex ", id, " in play");
    Expect(!isPlanet || hex.InPlay, "hex ", id, " is a planet out of play");
    Expect(hex.Structure == Structure::None || !hex.PrimaryOwner.IsEmpty(), "hex ", id,
           " has a structure but no owner");
    Expect(hex.Structure == Structure::None || !map.UnoccupiedPlanetBitboard.bitOn(id), "hex ", id,
           " as a free planet");
}

void CheckStructuresOnBoard(const Game& game, const Player& player) {
    Bitboard all;
    for (int i = 0; i < +Structure::COUNT; ++i) {
        const auto structure = static_cast<Structure>(i);
        const Bitboard& locations = player.StructureBitboards[structure];
        Expect(!Bitboard::hasOverlap(all, locations), player.Name, ": two structures on one hex");
        all |= locations;
        for (int location : Hexes(locations & ~player.SecondaryMineBitboard)) {
            const Hex& hex = game.Map.Hexes[location];
            Expect(hex.PrimaryOwner == player.Id && hex.Structure == structure, player.Name, ": ", structure,
                   " at hex ", location);
        }
    }
    Expect(all == player.StructureBitboards[Structure::ALL], player.Name, ": all structures");
    for (int location : Hexes(player.SecondaryMineBitboard))
        Expect(game.Map.Hexes[location].SecondaryOwner == player.Id, player.Name, ": a second mine");
    for (int location : Hexes(player.SpaceStationBitboard))
        Expect(game.Map.Hexes[location].HasSpaceStation, player.Name, ": a space station");
    for (int location : Hexes(player.VessaformerBitboard))
        Expect(game.Map.Hexes[location].HasVessaformer, player.Name, ": a Vessaformer");
    for (int location : Hexes(player.FederationsBitboard))
        Expect(game.Map.Hexes[location].InFederations.contains(player.Id), player.Name, ": a federation");
}

// The players

void CheckCounters(const Game& game, const Player& player) {
    const auto built = [&](Structure structure) { return Bitboard::bitcount(player.StructureBitboards[structure]); };
    const auto& resources = player.Resources;
    // A lost planet looks like a mine and is none, but a second mine next to another player's is one.
    const int lostPlanets =
        Bitboard::bitcount(player.StructureBitboards[Structure::Mine] & ~player.SecondaryMineBitboard &
                           game.Map.PlanetTypeBitboards[PlanetType::Lost]);
    Expect(built(Structure::Mine) - lostPlanets == resources[Resource::Mines], player.Name, ": number of mines");
    Expect(built(Structure::TradingStation) == resources[Resource::TradingStations], player.Name,
           ": number of stations");
    Expect(built(Structure::ResearchLab) == resources[Resource::ResearchLabs], player.Name, ": number of labs");
    Expect(built(Structure::PlanetaryInstitute) == resources[Resource::PlanetaryInstitute], player.Name, ": institute");
    Expect(built(Structure::Academy) == resources[Resource::Academy1] + resources[Resource::Academy2], player.Name,
           ": number of academies");
    for (int i = 0; i < +Resource::COUNT; ++i)
        Expect(resources[i] >= 0 && resources[i] <= Player::ResourceMaximums[i], player.Name, ": ",
               static_cast<Resource>(i), " is ", resources[i]);
}

void CheckTiles(const Game& game, const Player& player) {
    const auto covered = std::ranges::count(player.StandardTechTileCovered, true);
    Expect(player.StandardTechTileCovered.size() == player.StandardTechTileIds.size(), player.Name,
           ": covers of tech tiles");
    Expect(covered <= std::ssize(player.AdvancedTechTileIds), player.Name, ": covered tech tiles");
    Expect(player.FederationsGreen.size() == player.FederationTileIds.size(), player.Name,
           ": sides of federation tokens");
    for (std::size_t i = 0; i < game.RoundBoosters.size(); ++i)
        Expect((game.RoundBoosters[i].Owner == player.Id) == (player.CurrentRoundBoosterIndex == static_cast<int>(i)),
               player.Name, ": round booster");
    for (int area = 0; area < +ResearchArea::COUNT; ++area) {
        const auto level = static_cast<std::size_t>(player.ResearchLevels[area]);
        Expect(Contains(game.ResearchRankings[area].at(level), player.Id), player.Name, ": level in ",
               static_cast<ResearchArea>(area));
    }
}

void CheckScore(const Player& player) {
    const UlvarScoreDetail& detail = player.ScoreDetail;
    const int sum = detail.InitialScore + detail.RoundBonusScore + detail.RoundBoosterScore +
                    detail.PassiveChargeScore + detail.FederationsScore + detail.AdvancedTechScore +
                    detail.StandardTechScore + detail.QICActionScore + detail.FactionScore + detail.VessaTrackScore +
                    detail.ChallengeScore;
    Expect(player.Score == static_cast<float>(sum), player.Name, ": score ", player.Score, " is not ", sum,
           " by source");
}

}  // namespace

void CheckConsistency(const Game& game) {
    for (int id = 0; id < UlvarMap::NUM_HEXES; ++id) CheckHex(game.Map, id);
    for (const auto& [id, player] : game.Players) {
        CheckStructuresOnBoard(game, player);
        CheckCounters(game, player);
        CheckTiles(game, player);
        CheckScore(player);
    }
}

}  // namespace ulvar
