/*
 * Decides whether the first player in PlayerGuidsSorted has passed the chosen challenge.
 * AimsOfChallenge gives the numbers to reach for a number of stars, Progress measures the player's
 * state in the same order, and ProgressInChallenge fits that list to the number of aims.
 * PassedChallenge compares the two pair by pair, once it is clear that nobody has a higher score.
 * The cases of the two switches belong together, so a change to the order in one needs the same
 * change in the other.
 */
#include "rules/actions/FinalScoring.h"
#include "rules/board/Federations.h"
#include "rules/economy/PlayerController.h"

#include <algorithm>
#include <numeric>

namespace ulvar::GameLogicController {

namespace {

constexpr int HardestLevel = 4;

/// The income of credits that counts after the last round if nothing else is built. Of the boosters that come and go,
/// only the one chosen for the last round still pays then.
int CreditsInTheEnd(const Game& game, const Player& player) {
    int credits = PlayerController::NextRoundNonPowerIncome(game, player, true)[Resource::Credits];
    // Having passed counts as one more round, because a player who passes in the round before the
    // last already holds the last booster.
    const bool hasLastBooster = game.CurrentRoundIndex + player.HasPassed >= Game::LastRound;
    // If both flags agree, the income stands. Otherwise the booster's credits are added for a
    // player still active in the last round, and taken off for one who has passed while the last
    // booster is yet to come.
    if (hasLastBooster == player.HasPassed) return credits;
    for (const auto& income : player.AdditionalIncomeActions) {
        if (income->Source != Source::RoundBooster) continue;
        for (const auto& [resource, amount] : income->ResourcesAndAmounts)
            if (resource == Resource::Credits) credits += hasLastBooster ? amount : -amount;
    }
    return credits;
}

/// What the player has of the main aim, and of the one that the hardest level adds.
std::vector<int> Progress(const Game& game, const Player& player) {
    const bool hardest = game.CurrentChallengeStars == HardestLevel;
    const auto& levels = player.ResearchLevels;
    const auto& held = player.Resources;
    const auto planets = [&](PlanetType type) {
        return MapController::NumberOfPlanetsOfType(game.Map, player, type, false);
    };
    const auto count = [](const auto& list) { return static_cast<int>(list.size()); };
    const auto tracks = [&](auto test) { return static_cast<int>(std::ranges::count_if(levels, test)); };

    switch (game.CurrentChallenge) {
    case ChallengeType::TheSpiceMustFlow:
        return {MapController::NumberOfOccupiedSectors(game.Map, player), planets(PlanetType::Desert)};
    case ChallengeType::Fahrenheit451:
        // The first aim is the number of all tracks, so a single track at level 3 fails it. The
        // sum of the levels matters on the hardest level only, where 4 is the upper limit.
        return {tracks([](int level) { return level <= 2; }), std::accumulate(levels.begin(), levels.end(), 0)};
    case ChallengeType::FinalFrontier: return {planets(PlanetType::Vessa)};
    case ChallengeType::PropertyTax: return {CreditsInTheEnd(game, player)};
    case ChallengeType::PlanetKiller: {
        const bool hasWeapon =
            Contains(player.AdvancedTechTileIds, +SpecificAdvancedTechTile::Action10PowerToDestroyPlanet);
        return {hasWeapon, count(game.DestroyedPlanetLocations)};
    }
    case ChallengeType::TheHitchhikersGuideToTerraforming:
        return {MapController::NumberOfDifferentPlanetTypes(game.Map, player, false), planets(PlanetType::Vessa)};
    case ChallengeType::RingWorld: {
        // Below the hardest level, a top place in Terraforming takes one off: four tiles then
        // count as 3.
        const bool tokenFromTrack = !hardest && levels[ResearchArea::Terraforming] == Player::TopResearchLevel;
        return {count(player.FederationTileIds) - tokenFromTrack};
    }
    case ChallengeType::AllHailTheBugKing:
        return {PlayerController::NumberOfTokens(player, true, true), held[Resource::PlanetaryInstitute]};
    case ChallengeType::SquidProQuo: return {count(player.StandardTechTileIds), count(player.AdvancedTechTileIds)};
    case ChallengeType::CrimsonPlague:
        return {MapController::NumberOfSatellites(game.Map, player, true), levels[ResearchArea::Navigation]};
    case ChallengeType::MorePower: return {held[Resource::QIC]};
    case ChallengeType::TheDroidAwakens: {
        // On the hardest level Science does not count: three tracks at the top with Science among
        // them give 2, which misses the aim of 3.
        const bool withoutScience = hardest && levels[ResearchArea::Science] == Player::TopResearchLevel;
        return {tracks([](int level) { return level == Player::TopResearchLevel; }) - withoutScience};
    }
    case ChallengeType::WaterWorld:
        return {Bitboard::bitcount(player.SecondaryMineBitboard), held[Resource::TradingStations]};
    default: return {};
    }
}

}  // namespace

std::vector<ChallengeAim> AimsOfChallenge(ChallengeType challenge, int stars) {
    // Clamping keeps level - 1 a valid index into the four numbers of byLevel: 0 stars read the
    // first one.
    const int level = std::clamp(stars, 1, HardestLevel);
    const auto byLevel = [level](std::array<int, HardestLevel> numbers) {
        return ChallengeAim{numbers.at(static_cast<std::size_t>(level - 1))};
    };
    const auto withAddition = [level](ChallengeAim main, ChallengeAim addition) {
        return level == HardestLevel ? std::vector{main, addition} : std::vector{main};
    };
    constexpr bool atMost = true;
    switch (challenge) {
    case ChallengeType::TheSpiceMustFlow: return withAddition({10}, {3});
    case ChallengeType::Fahrenheit451: return withAddition({+ResearchArea::COUNT}, {4, atMost});
    case ChallengeType::FinalFrontier: return {byLevel({8, 8, 9, 11})};
    case ChallengeType::PropertyTax: return {byLevel({16, 20, 21, 25})};
    case ChallengeType::PlanetKiller:
        // Below the hardest level there is no aim, so the score alone decides. On it, the 1 is met
        // by hasWeapon, which turns into 1 when true, and the 3 by the destroyed planets.
        return level == HardestLevel ? std::vector<ChallengeAim>{{1}, {3}} : std::vector<ChallengeAim>();
    case ChallengeType::TheHitchhikersGuideToTerraforming:
    // The main aim is 8 on level 1 and 9 from level 2 on; the 2 is added on level 4 only.
    case ChallengeType::SquidProQuo: return withAddition(byLevel({8, 9, 9, 9}), {2});
    case ChallengeType::RingWorld: return {byLevel({3, 4, 5, 6})};
    case ChallengeType::AllHailTheBugKing:
    // The added 0 is an upper limit: one planetary institute, or one step in Navigation, already
    // breaks it.
    case ChallengeType::CrimsonPlague: return withAddition({15}, {0, atMost});
    case ChallengeType::MorePower: return {byLevel({7, 7, 7, 11})};
    case ChallengeType::TheDroidAwakens: return {byLevel({2, 3, 3, 3})};
    case ChallengeType::WaterWorld: return withAddition({8}, {0, atMost});
    default: return {};
    }
}

std::vector<int> ProgressInChallenge(const Game& game, const Player& player) {
    std::vector<int> progress = Progress(game, player);
    // Progress may hold a second value that only the hardest level asks for. It has to go, because
    // std::ranges::equal is false for lists of different length.
    progress.resize(AimsOfChallenge(game.CurrentChallenge, game.CurrentChallengeStars).size());
    return progress;
}

bool PassedChallenge(const Game& game) {
    if (game.CurrentChallenge == ChallengeType::NONE) return false;
    const Player& player = game.Players[game.PlayerGuidsSorted.at(0)];
    // A tie does not stop the player; only a higher score does.
    for (const auto& [id, other] : game.Players)
        if (other.ScoreDetail.TotalScore > player.ScoreDetail.TotalScore) return false;
    // The aims come first because IsReachedBy is called on the aim with the progress as its
    // argument. Two empty lists count as equal.
    return std::ranges::equal(AimsOfChallenge(game.CurrentChallenge, game.CurrentChallengeStars),
                              ProgressInChallenge(game, player), &ChallengeAim::IsReachedBy);
}

}  // namespace ulvar::GameLogicController
