/*
 * Estimates a position as one weighted sum, without playing on. Position works out next round's
 * income and the income weight once, and Value then adds up the parts: scored resources and
 * economy, federations, research, neighbours, navigation and the planetary institute. The weights
 * in the tables shrink from round to round. They are read with bounds checks, so a round index
 * outside 0 to 4 ends in an exception.
 */
#include "ai/PositionEvaluation.h"

#include "ai/Valuation.h"
#include "rules/board/MapController.h"
#include "rules/economy/PlayerController.h"

#include <cmath>

namespace ulvar {
namespace {

// By round
constexpr std::array<float, 6> baseResourceWeight{9.3f, 7.1f, 5.5f, 4.2f, 3.3f, 2.5f};
constexpr std::array<float, 5> baseIncomeWeight{22.6f, 15.5f, 10.0f, 5.8f, 2.5f};
constexpr std::array<float, 5> instituteWeight{10.9f, 7.1f, 4.4f, 2.4f, 1.0f};

/// A position and what its parts are measured by.
class Position {
public:
    Position(const Game& game, const Player& player)
        : game_(game),
          player_(player),
          worth_(game, player),
          incomes_(PlayerController::NextRoundNonPowerIncome(game, player, false)),
          incomeWeight_(baseIncomeWeight.at(static_cast<std::size_t>(game.CurrentRoundIndex))) {}

    // Research and neighbours are scaled by the income weight, so they fade as income does: at
    // round index 0 a research point brings 22.6 * 5 = 113 and a neighbour 22.6 * 0.25 = 5.65, at
    // index 4 they bring 12.5 and 0.625.
    float Value() const {
        float value = ScoredValue() + FederationWeight() * Federations() + incomeWeight_ * 5 * Research() +
                      incomeWeight_ * 0.25f * static_cast<float>(Neighbours()) + NavigationWeight() * Navigation();
        if (Has(Resource::PlanetaryInstitute) > 0) value += PlanetaryInstitute();
        return value;
    }

private:
    float Amount(Resource resource) const { return static_cast<float>(player_.Resources[resource]); }
    float Income(Resource resource) const { return static_cast<float>(incomes_[resource]); }
    int Has(Resource resource) const { return player_.Resources[resource]; }
    float Level(ResearchArea area) const { return static_cast<float>(player_.ResearchLevels[area]); }
    float PlanetTypes(bool excludeSecondaryMines) const {
        return static_cast<float>(
            MapController::NumberOfDifferentPlanetTypes(game_.Map, player_, excludeSecondaryMines));
    }
    /// Rounds that follow until this one.
    float RoundsTo(int round) const { return static_cast<float>(round - game_.CurrentRoundIndex); }

    /// Resources, economy and everything that tiles and scorings of this game pay for.
    float ScoredValue() const {
        const auto round = static_cast<std::size_t>(game_.CurrentRoundIndex);
        // Passing moves resources on to the weight of the following round: at round index 1 they
        // count 7.1 before it and 5.5 after it. At index 4 a player who has passed reads the sixth
        // entry, 2.5.
        float resourceWeight = baseResourceWeight.at(round + (player_.HasPassed ? 1 : 0));
        // A copy, because the scorings below raise it for this sum alone, while research and
        // navigation go on with incomeWeight_. The factor applies once per scoring, so both
        // together give 1.05 * 1.05 = 1.1025.
        float economyWeight = incomeWeight_;
        for (SpecificEndScoring scoring : {SpecificEndScoring::Structures, SpecificEndScoring::StructuresInFederation})
            if (worth_.HasEnd(scoring)) {
                resourceWeight *= 1.05f;
                economyWeight *= 1.05f;
            }
        const float vessaWeight = worth_.HasEnd(SpecificEndScoring::VessaPlanets) ? 6.5f : 0.5f;
        const float futureVessa = FutureVessa();
        const auto vessaPlanets =
            static_cast<float>(MapController::NumberOfPlanetsOfType(game_.Map, player_, PlanetType::Vessa, true));

        float value = resourceWeight * CurrentResources() + economyWeight * FutureEconomy() +
                      PlanetTypeWeight() * FuturePlanetTypes() + vessaWeight * (futureVessa + vessaPlanets);
        value += futureVessa * VessaMineWeight();
        if (worth_.HasEnd(SpecificEndScoring::Sectors)) value += 4.5f * Sectors();
        return value;
    }

    float PlanetTypeWeight() const {
        const bool isPaidFor = Contains(player_.StandardTechTileIds, +SpecificStandardTechTile::KnowledgePerPlanetType);
        const bool scores = Contains(player_.AdvancedTechTileIds, +SpecificAdvancedTechTile::PassScore1PerPlanetType);
        return (isPaidFor ? 0.5f : 2.0f) + (worth_.HasEnd(SpecificEndScoring::PlanetTypes) ? 6.0f : 0.0f) +
               (scores ? RoundsTo(6) : 0.0f);
    }

    float VessaMineWeight() const {
        float weight = Contains(player_.StandardTechTileIds, +SpecificStandardTechTile::Score3WhenVessaMine) ? 3 : 0;
        if (worth_.RoundsUntil(SpecificRoundScoring::MineVessa3) >= 1) weight += 1.5f;
        if (worth_.RoundsUntil(SpecificRoundScoring::MineVessa4) >= 1) weight += 2;
        return weight;
    }

    /// Visits what the special actions of the player's own bring.
    template <class Visit>
    void ForEachSpecialGain(Visit visit) const {
        // The type is tested first because the cast relies on it. Exhausted actions are passed on
        // with their flag, as the two callers treat them differently: CurrentResources skips them,
        // while FutureEconomy still counts them.
        for (const ActionPtr& action : player_.AdditionalActions)
            if (action->Type == ActionType::GainResource)
                for (ResourceAndAmount gain : As<GainResourceAction>(action).ResourcesAndAmounts)
                    visit(gain.Resource, static_cast<float>(gain.Amount), action->Exhausted);
    }

    // Measures in ore: a credit is worth 0.29, and power depends on SpendPowerValue. So 10 credits
    // and 4 ore make 2.9 + 4 = 6.9. Knowledge and QIC are missing here because Research,
    // FutureVessa and Navigation count them.
    float CurrentResources() const {
        const auto power = static_cast<float>(player_.SpendPowerValue);
        float value = 0.29f * Amount(Resource::Credits) + Amount(Resource::Ore) +
                      0.18f * Amount(Resource::Power2) * power + 0.42f * Amount(Resource::Power3) * power;
        if (player_.BrainstoneLocation >= 0) value += 0.4f * static_cast<float>(player_.BrainstoneLocation + 1);
        ForEachSpecialGain([&](Resource resource, float amount, bool exhausted) {
            if (exhausted) return;
            if (resource == Resource::PowerAmount) value += 0.2f * amount;
            if (resource == Resource::Ore) value += amount;
            if (resource == Resource::Credits) value += 0.29f * amount;
        });
        return value;
    }

    /// Income, less what is lost when credits and ore don't go together.
    float FutureEconomy() const {
        const auto powerIncome =
            static_cast<float>(PlayerController::NextRoundPowerAmountIncome(game_, player_, false));
        float value = 0.29f * Income(Resource::Credits) + Income(Resource::Ore) +
                      0.2f * powerIncome * static_cast<float>(player_.SpendPowerValue) +
                      (player_.BrainstoneLocation != Player::NoBrainstone ? 0.45f : 0.0f);
        float credits = Income(Resource::Credits) + Amount(Resource::Credits);
        float ore = Income(Resource::Ore) + Amount(Resource::Ore);
        ForEachSpecialGain([&](Resource resource, float amount, bool exhausted) {
            // Credits and ore for the balance cover the present and the next round, so an action
            // that is still unused counts twice and an exhausted one once. The value takes the
            // amount once either way, as the present use is part of CurrentResources.
            const float uses = exhausted ? 1 : 2;
            if (resource == Resource::PowerAmount) value += 0.2f * amount;
            if (resource == Resource::Ore) {
                ore += uses * amount;
                value += amount;
            }
            if (resource == Resource::Credits) {
                credits += uses * amount;
                value += 0.29f * amount;
            }
        });
        // The balance aimed at is 1.5 credits per ore, and a gap of up to 3 costs nothing. With 20
        // credits and 4 ore the gap is 14, which costs 0.08 * (14 - 3) = 0.88. A surplus of either
        // kind is treated alike.
        float imbalance = std::abs(credits - 1.5f * ore);
        if (player_.Faction == Faction::RezideRevedu && Has(Resource::PlanetaryInstitute) > 0) {
            value += 1;
            imbalance = 0;
        }
        return value - 0.08f * std::max(0.0f, imbalance - 3);
    }

    float FuturePlanetTypes() const {
        return RoundsTo(6) * Level(ResearchArea::Terraforming) + 0.5f + PlanetTypes(true) +
               (player_.Faction == Faction::Vavirud ? 2.0f : 0.0f);
    }

    float FutureVessa() const {
        // Estimates planets still to be won, which ScoredValue adds to those already held. Level 2
        // at round index 1 gives 0.8 * 2 * 4 = 6.4; a vessaformer counts 1 and a QIC 0.7.
        return 0.8f * Level(ResearchArea::VessaProject) * RoundsTo(5) +
               static_cast<float>(Bitboard::bitcount(player_.VessaformerBitboard)) + 0.7f * Amount(Resource::QIC);
    }

    float Sectors() const {
        return static_cast<float>(MapController::NumberOfOccupiedSectors(game_.Map, player_)) +
               0.3f * Level(ResearchArea::Navigation) * std::max(0.0f, RoundsTo(5));
    }

    float FederationWeight() const {
        float weight = 1.25f - 0.125f * static_cast<float>(game_.CurrentRoundIndex);
        // The wait divides the bonus: a result of 0 multiplies the weight by 1.3, 1 by 0.65 and 2
        // by about 0.43. A negative result leaves the weight as it is.
        if (const int rounds = worth_.RoundsUntil(SpecificRoundScoring::Federation5); rounds >= 0)
            weight = weight * 1.3f / static_cast<float>(rounds + 1);
        if (Has(Resource::PlanetaryInstitute) > 0) {
            if (player_.Faction == Faction::Dizav) weight *= 1.3f;
            if (player_.Faction == Faction::Zerid) weight *= 1.16f;
        }
        return weight;
    }

    /// Power close to power, outside federations.
    float Federations() const {
        constexpr std::array<float, 4> weightOfPower{1.0f, 2.1f, 3.3f, 4.6f};
        constexpr int furthest = 4;
        const Bitboard loose = player_.StartingPointsBitboard() & ~player_.FederationsBitboard;
        std::array<std::array<int, 4>, furthest> pairs{};
        // Hexes are paired in both directions and also with themselves, and a close pair is
        // counted again at the larger distances. A lone hex of power 2 therefore adds 2.1 * (1 +
        // 1/2 + 1/3 + 1/4) = 4.375, and near pairs add more than far ones.
        for (int distance = 1; distance <= furthest; ++distance)
            for (int hex : Hexes(loose))
                for (int other : Hexes(loose & (Bitboard::WithinDistance(hex, distance) | Bitboard(hex)))) {
                    // Power above 4 counts as 4, the last entry of weightOfPower. Power 0 is
                    // skipped, as its index would be -1.
                    const int power = std::min(4, game_.Map.Hexes[other].PowerLevel);
                    if (power > 0) ++pairs[distance - 1][power - 1];
                }

        float value = 0;
        for (int distance = 1; distance <= furthest; ++distance)
            for (std::size_t power = 0; power < weightOfPower.size(); ++power)
                value += weightOfPower[power] * static_cast<float>(pairs[distance - 1][power]) /
                         static_cast<float>(distance);
        if (player_.SatelliteResource == Resource::PowerToken)
            value -= Amount(Resource::Power1) + Amount(Resource::Power2) + Amount(Resource::Power3) +
                     Amount(Resource::PowerVessa);
        return value;
    }

    bool HasFactionActionLeft() const {
        const auto action = std::ranges::find(player_.AdditionalActions, Source::Faction,
                                              [](const ActionPtr& special) { return special->Source; });
        return action != player_.AdditionalActions.end() && !(*action)->Exhausted;
    }

    float Research() const {
        // Four knowledge make one full point, and the remainder counts 0.2 apiece, a little less
        // than its share: 7 knowledge give 0.6 + 1 = 1.6.
        const int knowledge = Has(Resource::Knowledge);
        float value = 0.2f * static_cast<float>(knowledge % 4) + static_cast<float>(knowledge / 4) +
                      0.25f * Income(Resource::Knowledge) * RoundsTo(5);
        for (int level : player_.ResearchLevels) value += std::max(0.0f, static_cast<float>(level) - 0.3f);
        return value + FactionResearch();
    }

    float FactionResearch() const {
        switch (player_.Faction) {
        case Faction::Derarid: return 0.5f * (Amount(Resource::PlanetaryInstitute) + RoundsTo(5));
        case Faction::Zerura: return 0.9f * (Amount(Resource::PlanetaryInstitute) + RoundsTo(5));
        case Faction::Vavirud: return 0.4f * (8 - PlanetTypes(false));
        case Faction::Rarudir: return 0.9f * RoundsTo(5) + (HasFactionActionLeft() ? 0.9f : 0.0f);
        case Faction::Zivav: {
            const float tokens = 0.45f * Amount(Resource::Power2) + Amount(Resource::PowerVessa) +
                                 0.1f * Amount(Resource::Power1) + 0.1f * Amount(Resource::Power3);
            // An unfinished tile counts for half of its fraction: a token sum of 6 makes 1.5 tiles
            // and gives 1 + 0.25 = 1.25.
            const float tiles = tokens / 4;
            return std::floor(tiles) + 0.5f * (tiles - std::floor(tiles));
        }
        case Faction::Vevizo: return 0.1f * RoundsTo(6);
        default: return 0;
        }
    }

    /// Opponents nearby bring power and cheap upgrades.
    int Neighbours() const {
        Bitboard structures;
        Bitboard mines;
        for (const auto& [id, other] : game_.Players) {
            if (id == player_.Id) continue;
            structures |= other.StructureBitboards[Structure::ALL] & ~other.SecondaryMineBitboard;
            mines |= other.StructureBitboards[Structure::Mine] & ~other.SecondaryMineBitboard;
        }
        const Bitboard own = player_.StartingPointsBitboard();
        // Counts from both sides: opposing mines within 2 of the player, then the player's own
        // hexes within 2 of an opposing structure. One opposing structure near three own hexes
        // adds 3 through the second term. Secondary mines of opponents are left out of both.
        return Bitboard::bitcount(mines & Bitboard::WithinDistance(own, 2)) +
               Bitboard::bitcount(Bitboard::WithinDistance(structures, 2) & own);
    }

    float NavigationWeight() const {
        float weight = incomeWeight_ * 2.5f;
        if (worth_.HasEnd(SpecificEndScoring::Sectors)) weight *= 1.2f;
        return player_.Faction == Faction::Rurud ? weight / 2 : weight;
    }

    float Navigation() const {
        float value =
            0.5f * Amount(Resource::QIC) + static_cast<float>(player_.BasicRange) + 0.9f * Income(Resource::QIC);
        const int booster = player_.CurrentRoundBoosterIndex;
        // A negative index means that there is no booster and must not reach the lookup, where the
        // cast would make it a huge number.
        if (booster >= 0 && game_.RoundBoosters.at(static_cast<std::size_t>(booster)).Id ==
                                +SpecificRoundBooster::Income2Power_TempRange3)
            value += 0.6f;
        if (player_.Faction == Faction::Rurud) value += HasFactionActionLeft() ? 1.0f : 0.5f;
        if (player_.Faction == Faction::ZizOvid) value += 0.5f * Level(ResearchArea::VessaProject);
        return player_.UnableToGainNavigation ? value - 1 : value;
    }

    float PlanetaryInstitute() const {
        const float weight = instituteWeight.at(static_cast<std::size_t>(game_.CurrentRoundIndex));
        switch (player_.Faction) {
        case Faction::Revorov: return weight * 5.7f;
        case Faction::Derarid: return weight * 5.5f;
        case Faction::Vazerod: return weight * 3.5f;
        // Limited by the time left and by the kinds missing from 8: at round index 2 with 5 kinds,
        // 4.5 * min(5, 3) = 13.5.
        case Faction::Vavirud: return 4.5f * std::min(RoundsTo(7), 8 - PlanetTypes(true));
        default: return 0;
        }
    }

    const Game& game_;
    const Player& player_;
    Valuation worth_;
    EnumArray<Resource, int, +Resource::COUNT> incomes_;
    float incomeWeight_;
};

}  // namespace

float GetOverallEvaluation(const Game& game, const Player& player) { return Position(game, player).Value(); }

}  // namespace ulvar
