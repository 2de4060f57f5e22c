/*
 * Turns a game, ended or still running, into one number for each seat. Simulator takes an ended
 * game through RelativeScores or ScoreChase and corrects it with AdjustForFactions or Prospects; a
 * running one can be judged at once by EstimatedScores or ScoreSectorRotation. Seats are counted
 * in the order in which Game::Players is walked, which has to agree with PlayerGuidsSorted, where
 * Simulator looks seats up. SeatScores has room for four players, and entries beyond the last
 * player stay 0.
 */
#include "ai/search/SimulationScores.h"

#include "ai/PositionEvaluation.h"
#include "ai/Valuation.h"
#include "ai/search/FactionAdjustments.h"
#include "rules/board/MapController.h"
#include "rules/economy/PlayerController.h"

#include <cmath>
#include <numeric>

namespace ulvar {
namespace {

constexpr int numHomeTypes = 7;

/// Whether one kind of home planet follows the other on the wheel of terraforming.
PlanetType NextHome(PlanetType home) { return static_cast<PlanetType>((+home + 1) % numHomeTypes); }
// Adding 6 steps back by one without a negative operand for %: home 0 becomes 6.
PlanetType PreviousHome(PlanetType home) { return static_cast<PlanetType>((+home + 6) % numHomeTypes); }

float InstituteProspects(Faction faction) {
    switch (faction) {
    case Faction::Revorov: return 55;
    case Faction::Derarid: return 10;
    case Faction::RezideRevedu: return 40;
    case Faction::Vavirud: return 65;
    case Faction::Vazerod: return 35;
    case Faction::Dizav: return 40;
    case Faction::Zerura: return 25;
    case Faction::Zivav: return 75;
    case Faction::Vevizo: return 40;
    default: return 0;
    }
}

// With a SpendPowerValue of 2, four tokens in Power2 count 3 * 2 * 4 = 24, or 21 if the brainstone
// lies there too. `round` indexes a table and must not be negative.
float PowerProspects(const Game& game, const Player& player, std::size_t round) {
    const auto power = static_cast<float>(player.SpendPowerValue);
    float value = 3 * power * static_cast<float>(player.Resources[Resource::Power2]);
    if (player.BrainstoneLocation == 2) value -= 3;
    value += Valuation::CorrectIncomeMultiplier.at(round) * power *
             static_cast<float>(PlayerController::NextRoundPowerAmountIncome(game, player, true));

    const auto tile = std::ranges::find(player.AdditionalActions, Source::StandardTechTile,
                                        [](const ActionPtr& special) { return special->Source; });
    if (tile == player.AdditionalActions.end() || (*tile)->Exhausted) return value;
    // An unused tile action counts for more the further back the brainstone lies: 8 times the
    // power value at 0, but only 5 times at 2.
    const int brainstone = player.BrainstoneLocation;
    return value + power * (brainstone == 0 ? 8.0f : brainstone == 1 ? 6.0f : brainstone == 2 ? 5.0f : 4.0f);
}

bool HasPlanetsToSettle(const Game& game, const Player& player) {
    const auto& planets = game.Map.PlanetTypeBitboards;
    const PlanetType home = player.HomePlanet;
    const Bitboard wanted =
        planets[PlanetType::Vessa] | planets[home] | planets[NextHome(home)] | planets[PreviousHome(home)];
    return Bitboard::hasOverlap(
        wanted, Bitboard::WithinDistance(player.StartingPointsBitboard(), std::max(2, player.BasicRange)));
}

/// How well a kind of home planet can spread from where its planets lie.
int HomeQuality(const Game& game, PlanetType home) {
    const auto& planets = game.Map.PlanetTypeBitboards;
    int quality = Bitboard::bitcount(Bitboard::WithinDistance(planets[home], 2)) / 4;
    for (int hex : Hexes(planets[home])) {
        // Without the hex itself, or each planet would gain 10 as its own neighbour. Two home
        // planets within distance 2 see each other, so the pair brings 20.
        const Bitboard near = Bitboard::WithinDistance(hex, 2) & ~Bitboard(hex);
        const auto count = [&](PlanetType type) { return Bitboard::bitcount(near & planets[type]); };
        quality += 10 * count(home) + 8 * count(PlanetType::Vessa) + 5 * count(NextHome(home)) +
                   5 * count(PreviousHome(home)) + count(PlanetType::Transdim);
    }
    return quality;
}

}  // namespace

SeatScores RelativeScores(const Game& endedGame) {
    // Totals of 120, 100 and 80 become 20, 0 and -20. There has to be at least one player, as the
    // mean divides by their number.
    int total = 0;
    for (const auto& [id, player] : endedGame.Players) total += player.ScoreDetail.TotalScore;
    const float mean = static_cast<float>(total) / static_cast<float>(endedGame.Players.size());
    SeatScores scores{};
    for (auto score = scores.begin(); const auto& [id, player] : endedGame.Players)
        *score++ = static_cast<float>(player.ScoreDetail.TotalScore) - mean;
    return scores;
}

SeatScores EstimatedScores(const Game& game) {
    SeatScores scores{};
    for (auto score = scores.begin(); const auto& [id, player] : game.Players)
        *score++ = player.Score + GetOverallEvaluation(game, player);
    const std::size_t numSeats = game.Players.size();
    const float mean = std::accumulate(scores.begin(), scores.begin() + numSeats, 0.0f) / static_cast<float>(numSeats);
    for (std::size_t seat = 0; seat < numSeats; ++seat) scores[seat] -= mean;
    return scores;
}

float ScoreChase(const Game& endedGame, int seat, int chasedSeat) {
    float score = 0;
    for (int i = 0; const auto& [id, player] : endedGame.Players) {
        // The chased seat weighs more than the own one, so ten points more for both make the
        // result worse by 1. With 100 for the seat, 90 for the chased one and 80 and 70 for the
        // others, it is 100 - 99 + 8 + 7 = 16.
        const float weight = i == seat ? 1.0f : i == chasedSeat ? -1.1f : 0.1f;
        score += weight * static_cast<float>(player.ScoreDetail.TotalScore);
        ++i;
    }
    return score;
}

float Prospects(const Game& game, const Player& player) {
    const Valuation worth(game, player);
    const int round = game.CurrentRoundIndex;
    // As std::size_t a negative round would become a huge index, so the tables are read at their
    // first entry then.
    const auto tableRound = static_cast<std::size_t>(std::max(0, round));
    const auto income = PlayerController::NextRoundNonPowerIncome(game, player, false);
    const auto next = [&](Resource resource) {
        return static_cast<float>(player.Resources[resource] + income[resource]);
    };

    float value = PowerProspects(game, player, tableRound);
    const int scorings = (worth.HasEnd(SpecificEndScoring::StructuresInFederation) ? 1 : 0) +
                         (worth.HasEnd(SpecificEndScoring::Structures) ? 1 : 0);
    value += static_cast<float>(Bitboard::bitcount(player.StructureBitboards[Structure::ALL])) * 2.5f *
             static_cast<float>(3 + scorings);
    if (player.Faction != Faction::RezideRevedu) {
        // Credits are wanted at one and a half times the ore, and a gap of 2 is free. With 12
        // credits and 4 ore the gap is 6, so 4 remain, which cost 4 / 4 = 1 in round 1. The
        // divisor needs a round below 5; NotePosition returns before it asks for prospects in
        // Game::LastRound.
        const float imbalance = std::abs(next(Resource::Credits) - 1.5f * next(Resource::Ore)) - 2;
        value -= std::max(0.0f, imbalance) / static_cast<float>(5 - round);
    }

    float goods = 0;
    for (Resource resource : {Resource::Credits, Resource::Ore, Resource::Knowledge, Resource::QIC})
        goods += 0.5f * worth.Gain(resource) * static_cast<float>(player.Resources[resource]) +
                 1.5f * worth.Income({resource, income[resource]});
    value += goods / Valuation::PowerGainEvaluation.at(tableRound) * 0.8f;

    if ((round == 0 || round == 1) && !HasPlanetsToSettle(game, player)) value -= 2;
    if (round >= 1 && player.Resources[Resource::PlanetaryInstitute] > 0) value += InstituteProspects(player.Faction);
    return value;
}

void AdvanceIncome(Game& game, Player& player) {
    // Halves are rounded up: 3 gives 2.01 and so 2, while 2 gives 1 and 0 stays 0.
    const auto half = [](int amount) { return static_cast<int>(amount * 0.5 + 0.51); };
    const auto income = PlayerController::NextRoundNonPowerIncome(game, player, false);
    for (Resource resource : {Resource::Credits, Resource::Ore, Resource::Knowledge, Resource::QIC})
        player.Resources[resource] += half(income[resource]);
    player.Resources[Resource::Power1] += half(PlayerController::NextRoundPowerTokenIncome(game, player));
    const int charge = half(PlayerController::NextRoundPowerAmountIncome(game, player, true));
    if (charge <= 0) return;
    // The charge is queued as an action instead of being worked out here. The tokens added above
    // are already in place when its turn comes.
    auto gain = std::make_shared<GainResourceAction>();
    gain->ResourcesAndAmounts = {{Resource::PowerAmount, charge}};
    game.RoundDescription.EnqueuedActions.PushFront(std::move(gain));
}

SeatScores ScoreSectorRotation(const Game& game) {
    std::array<int, numHomeTypes> qualities{};
    for (int home = 0; home < numHomeTypes; ++home)
        qualities[static_cast<std::size_t>(home)] = HomeQuality(game, static_cast<PlanetType>(home));
    std::ranges::sort(qualities, std::greater());
    const std::size_t numSeats = game.Players.size();
    const auto seats = static_cast<float>(numSeats);
    // Measures how far the last home that is needed falls behind the better ones. With four seats
    // and best qualities of 40, 36, 30 and 27, `others` is 106, the average (-5 - 5 + 106) / 3 =
    // 32, and the last seat gets (32 - 27) * -0.02 = -0.1. A single seat would divide by 0.
    const int others = std::accumulate(qualities.begin(), qualities.begin() + numSeats - 1, 0);
    const float average = (-1.25f * seats - 5 + static_cast<float>(others)) / (seats - 1);
    SeatScores scores{};
    scores.at(numSeats - 1) = (average - static_cast<float>(qualities.at(numSeats - 1))) * -0.02f;
    return scores;
}

void AdjustForFactions(const Game& endedGame, SeatScores& scores) {
    const auto hasHome = [&](PlanetType home) {
        return std::ranges::any_of(endedGame.Players,
                                   [&](const auto& entry) { return entry.second.HomePlanet == home; });
    };
    const std::size_t numSeats = endedGame.Players.size();
    SeatScores adjustments{};
    for (auto adjustment = adjustments.begin(); const auto& [id, player] : endedGame.Players) {
        *adjustment = FactionAdjustment(player.Faction, numSeats);
        if (numSeats >= 3) {
            if (hasHome(NextHome(player.HomePlanet))) *adjustment -= 1;
            if (hasHome(PreviousHome(player.HomePlanet))) *adjustment -= 1;
        }
        ++adjustment;
    }
    // Centring keeps the sum of the scores: adjustments of 3, 0 and 0 are applied as 2, -1 and -1.
    const float mean = std::accumulate(adjustments.begin(), adjustments.end(), 0.0f) / static_cast<float>(numSeats);
    for (std::size_t seat = 0; seat < numSeats; ++seat) scores[seat] += adjustments[seat] - mean;
}

std::vector<int> BidsFor(const SeatScores& averages, std::size_t numSeats) {
    struct Correction {
        float factor;
        /// The first seat has an advantage that is none of its faction's, the last one the opposite.
        float order;
    };
    constexpr std::array<Correction, 3> corrections{{{0.944f, 2.1f}, {0.896f, 1.0f}, {0.848f, 0.12f}}};
    // The table starts at two players and ends at four; at() throws for other numbers.
    const Correction correction = corrections.at(numSeats - 2);

    SeatScores worth = averages;
    for (float& value : worth) value *= correction.factor;
    worth.front() += correction.order;
    worth.at(numSeats - 1) -= correction.order;
    const float least = *std::min_element(worth.begin(), worth.begin() + numSeats);
    std::vector<int> bids;
    // No difference is below 0, so the cast rounds down: 7.9 becomes 7, and the weakest faction
    // gets 0.
    for (std::size_t seat = 0; seat < numSeats; ++seat) bids.push_back(static_cast<int>(worth[seat] - least));
    return bids;
}

}  // namespace ulvar
