#include "rules/actions/FinalScoring.h"
#include "rules/board/Federations.h"
#include "rules/economy/PlayerController.h"

namespace ulvar::GameLogicController {

namespace {

bool MetPropertyTax(const Game& game, const Player& player, int stars) {
    constexpr std::array incomeByStars{16, 20, 21, 25};
    if (stars < 1 || stars > 4) throw RulesError("The method or operation is not implemented.");
    return PlayerController::NextRoundNonPowerIncome(game, player, true)[Resource::Credits] >= incomeByStars[stars - 1];
}

bool MetAim(const Game& game, const Player& player) {
    const int stars = game.CurrentChallengeStars;
    const bool fourStars = stars == 4;
    const auto planets = [&](PlanetType type) {
        return MapController::NumberOfPlanetsOfType(game.Map, player, type, false);
    };
    const auto& levels = player.ResearchLevels;
    const auto highestLevels = std::count(levels.begin(), levels.end(), 5);

    switch (game.CurrentChallenge) {
    case ChallengeType::TheSpiceMustFlow:
        return (!fourStars || planets(PlanetType::Desert) >= 3) &&
               MapController::NumberOfOccupiedSectors(game.Map, player) == 10;
    case ChallengeType::Fahrenheit451: {
        const int leastResearch = IndexOf(game.EndScorings, +SpecificEndScoring::LeastResearch);
        return (!fourStars || player.currentEndScoringValues.at(leastResearch) >= -4) &&
               std::all_of(levels.begin(), levels.end(), [](int level) { return level <= 2; });
    }
    case ChallengeType::FinalFrontier: return planets(PlanetType::Vessa) >= (fourStars ? 11 : stars == 3 ? 9 : 8);
    case ChallengeType::PropertyTax: return MetPropertyTax(game, player, stars);
    case ChallengeType::PlanetKiller:
        return !fourStars ||
               (game.DestroyedPlanetLocations.size() >= 3 &&
                Contains(player.AdvancedTechTileIds, +SpecificAdvancedTechTile::Action10PowerToDestroyPlanet));
    case ChallengeType::TheHitchhikersGuideToTerraforming:
        return (!fourStars || planets(PlanetType::Vessa) >= 2) &&
               MapController::NumberOfDifferentPlanetTypes(game.Map, player, false) >= (stars == 1 ? 8 : 9);
    case ChallengeType::RingWorld: {
        const bool tokenFromTrack = !fourStars && levels[ResearchArea::Terraforming] == 5;
        return static_cast<int>(player.FederationTileIds.size()) - tokenFromTrack >= stars + 2;
    }
    case ChallengeType::AllHailTheBugKing:
        return (!fourStars || player.Resources[Resource::PlanetaryInstitute] == 0) &&
               PlayerController::NumberOfTokens(player, true, true) > 14;
    case ChallengeType::SquidProQuo:
        return (!fourStars || player.AdvancedTechTileIds.size() >= 2) &&
               player.StandardTechTileIds.size() >= (stars == 1 ? 8u : 9u);
    case ChallengeType::CrimsonPlague:
        return (!fourStars || levels[ResearchArea::Navigation] == 0) &&
               MapController::NumberOfSatellites(game.Map, player, true) > 14;
    case ChallengeType::Reravadude: return true;
    case ChallengeType::MorePower: return player.Resources[Resource::QIC] >= (fourStars ? 11 : 7);
    case ChallengeType::TheDroidAwakens: {
        const bool withoutScience = fourStars && levels[ResearchArea::Science] == 5;
        return highestLevels - withoutScience >= (stars == 1 ? 2 : 3);
    }
    case ChallengeType::WaterWorld:
        return (!fourStars || player.Resources[Resource::TradingStations] == 0) &&
               Bitboard::bitcount(player.SecondaryMineBitboard) == 8;
    case ChallengeType::NONE:
    case ChallengeType::TestNewComponents: break;
    }
    throw RulesError("No criteria for this challenge");
}

}  // namespace

bool PassedChallenge(const Game& game) {
    if (game.CurrentChallenge == ChallengeType::NONE) return false;
    const Player& player = game.Players[game.PlayerGuidsSorted.at(0)];
    for (const auto& [id, other] : game.Players)
        if (other.ScoreDetail.TotalScore > player.ScoreDetail.TotalScore) return false;
    return MetAim(game, player);
}

}  // namespace ulvar::GameLogicController
