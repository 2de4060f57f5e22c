/*
 * Answers whether a player could place a mine, upgrade a building or start a Vessa project,
 * without changing the game. Some checks look at one hex, others at the whole map. For a mine
 * anywhere, MinePlaceSearch walks outwards in rings, since range beyond BasicRange and RangeBonus
 * costs QIC, and prices the free planets ring by ring. How much QIC counts as available for a mine
 * depends on the kind of check, on whether the player is an AI, and on the rules version.
 */
#include "rules/actions/PreconditionController.h"
#include "rules/board/MapController.h"
#include "rules/economy/Holdings.h"
#include "rules/economy/PlayerController.h"
#include "rules/model/RulesVersion.h"

#include <algorithm>

namespace ulvar::PreconditionController {

namespace {

using enum Resource;
using GameLogicController::VersionOrOldest;

/// One QIC buys two hexes of range.
constexpr int RangePerQIC = 2;

int OreIn(const ResourceList& price) {
    const auto ore = std::ranges::find(price, Ore, &ResourceAndAmount::Resource);
    return ore == price.end() ? 0 : ore->Amount;
}

/// The QIC that a person's faction can make of Vessaformers.
int QICFromVessaformers(const Player& player) {
    return player.Faction == Faction::ZizOvid ? player.Resources[Vessaformer] : 0;
}

/// The QIC that a person's institute can make of credits, besides what the mine takes.
int QICFromCredits(const Player& player) {
    if (player.Faction != Faction::RezideRevedu || player.Resources[PlanetaryInstitute] == 0) return 0;
    const int forTheMine = player.Resources[Ore] < 1 ? 5 : 2;
    // Example: 14 credits and some ore leave 12, which make 3 QIC; without ore 9 are left, which
    // make 2. Fewer credits than the mine takes give 0, not a negative number.
    return std::max(0, player.Resources[Credits] - forTheMine) / 4;
}

int QICForSpecificMine(const Game& game, const Player& player) {
    const int held = player.Resources[QIC];
    // An AI, or a game up to version 19, counts just the QIC in hand.
    if (player.IsAI || VersionOrOldest(game) <= 19) return held;
    return held + QICFromVessaformers(player) + QICFromCredits(player);
}

// An upper limit for the search: it decides how many rings are looked at, while CanPay still
// decides whether a free planet can be paid for.
int QICForAnyMine(const Game& game, const Player& player) {
    int qic = player.Resources[QIC];
    if (player.IsAI) return qic;
    qic += PlayerController::MaxPowerSpend(player, true, 0) / 4;
    if (VersionOrOldest(game) > 15) qic += QICFromVessaformers(player);
    if (VersionOrOldest(game) > 19) qic += QICFromCredits(player);
    return qic;
}

bool CanTerraform(const Player& player, PlanetType planet, int freeSteps) {
    // The ore for the mine is set aside first. Example: 7 ore, a mine for 1 and 3 ore a step pay
    // for 2 steps; with 1 free step, distance 3 is reached. A step cost of 0 counts as no paid
    // steps, which keeps the division from failing.
    const int ore = player.Resources[Ore] - OreIn(player.MineCost);
    const int paidSteps = player.TerraformingStepCost == 0 ? 0 : ore / player.TerraformingStepCost;
    return freeSteps + paidSteps >= MapController::ColorDistance(player.HomePlanet, planet);
}

/// The search for a place for a mine. The planets in range come first, then ring by ring those that take one more QIC.
class MinePlaceSearch {
public:
    MinePlaceSearch(const CanPlaceAnyMinePrecondition& precondition, const Game& game, const Player& player)
        : game_(game),
          map_(game.Map),
          player_(player),
          freeSteps_(precondition.FreeSteps),
          forbidExchanges_(precondition.ForbidExchanges),
          range_(player.BasicRange + precondition.RangeBonus) {
        // A copy of the mine's price with QIC as the last entry, where CanPay expects it. MineCost
        // must leave room for that entry in the eight places.
        for (const ResourceAndAmount& cost : player.MineCost) price_.push_back(cost);
        price_.push_back({QIC, 0});
    }

    bool Run() {
        Bitboard ring = Bitboard::WithinDistance(player_.StartingPointsBitboard(), range_);
        for (int rangeQIC = 0; rangeQIC <= maxQIC_; ++rangeQIC) {
            // Example with range 1: 0 QIC reaches distance 1, 1 QIC distances 2 and 3, 2 QIC 4 and
            // 5. The third ring also takes in the hexes inside the second again, which have
            // already failed at a lower price.
            if (rangeQIC > 0) ring = Bitboard::WithinDistance(ring, RangePerQIC) & ~ring;
            if (HasPlaceIn(ring, rangeQIC)) return true;
        }
        // A finished project lies on a planet that the player already holds, so neither range nor
        // the rings matter.
        return freeSteps_ == 0 && HasFinishedVessaProject();
    }

private:
    bool HasPlaceIn(const Bitboard& ring, int rangeQIC) {
        const Bitboard free = ring & map_.UnoccupiedPlanetBitboard;
        if (CanTerraformOneOf(free, rangeQIC)) return true;
        // Free steps are for planets that need terraforming, and only for those.
        if (freeSteps_ > 0) return false;
        return CanSettleVessaPlanet(free, rangeQIC) || Bitboard::hasOverlap(ring, secondMineSites_);
    }

    /// Whether the player can pay for a mine that costs so much ore, and QIC besides.
    bool CanPay(int ore, int qic) {
        // Rewrites the shared price in place: the ore entry where MineCost has one, and the QIC
        // entry, which must be last.
        const auto oreEntry = std::ranges::find(price_, Ore, &ResourceAndAmount::Resource);
        if (oreEntry != price_.end()) oreEntry->Amount = ore;
        price_[price_.size() - 1].Amount = qic;
        return HasResources(player_, price_, forbidExchanges_);
    }

    bool CanTerraformOneOf(const Bitboard& free, int rangeQIC) {
        // The types from Terra to Ice must follow one another in PlanetType, as the loop counts
        // through them.
        for (int type = +PlanetType::Terra; type <= +PlanetType::Ice; ++type) {
            if (freeSteps_ > 0 && type == +player_.HomePlanet) continue;
            if (!Bitboard::hasOverlap(free, map_.PlanetTypeBitboards[type])) continue;
            const int steps = MapController::ColorDistance(player_.HomePlanet, static_cast<PlanetType>(type));
            // Example: a mine for 1 ore, distance 3, 1 free step and 2 ore a step cost 1 + 2 * 2 =
            // 5 ore. Spare free steps do not lower the price below the mine's own.
            if (CanPay(mineOre_ + std::max(0, steps - freeSteps_) * player_.TerraformingStepCost, rangeQIC))
                return true;
        }
        return false;
    }

    /// Vessa planets ask for a QIC, or from some factions for ore, instead of terraforming.
    bool CanSettleVessaPlanet(const Bitboard& free, int rangeQIC) {
        const int extraQIC = player_.VessaPlanetResource == QIC ? 1 : 0;
        const int extraOre = player_.VessaPlanetResource == Ore ? 1 : 0;
        // The planet's QIC comes on top of the range's: with a limit of 2 and 2 spent on range, a
        // planet that asks for QIC is out of reach.
        return rangeQIC + extraQIC <= maxQIC_ &&
               Bitboard::hasOverlap(free, map_.PlanetTypeBitboards[PlanetType::Vessa]) &&
               CanPay(mineOre_ + extraOre, rangeQIC + extraQIC);
    }

    bool HasFinishedVessaProject() const {
        return Bitboard::hasOverlap(player_.VessaformerBitboard, map_.PlanetTypeBitboards[PlanetType::Vessa]);
    }

    const Game& game_;
    const UlvarMap& map_;
    const Player& player_;
    int freeSteps_;
    bool forbidExchanges_;
    int range_;
    // Members are initialised in the order of declaration, so game_ and player_ must stay above
    // the fields that are computed from them.
    int maxQIC_ = QICForAnyMine(game_, player_);
    Bitboard secondMineSites_ = MapController::GetSecondMineSites(game_, player_);
    int mineOre_ = OreIn(player_.MineCost);
    /// A mine's own price, with the ore and QIC of the planet that is looked at.
    InlineList<ResourceAndAmount, 8> price_;
};

bool IsFinishedVessaProject(const Hex& hex, const Player& player) {
    return hex.PrimaryOwner == player.Id && hex.HasVessaformer && hex.Planet == PlanetType::Vessa;
}

bool CanUpgradeMine(const Game& game, const Player& player, int location) {
    if (game.Map.Hexes[location].Planet == PlanetType::Lost || player.Resources[TradingStations] == 4) return false;
    // The lower price needs an opponent within two hexes; a player who can pay the standard price
    // needs none.
    return HasResources(player, player.StandardTradingStationCost) ||
           (MapController::HasOpponentWithinDistance(game, player, location, 2) &&
            HasResources(player, player.DiscountedTradingStationCost));
}

/// Whether the player can replace a building of this kind by the institute or by an academy, whichever it leads to.
bool CanUpgradeToInstituteOrAcademy(const Player& player, Structure from) {
    // The institute can be built once; the academies stay open until both stand.
    if (player.PlanetaryInstituteUpgradesFrom == from)
        return player.Resources[PlanetaryInstitute] == 0 && HasResources(player, player.PlanetaryInstituteCost);
    return (player.Resources[Academy1] == 0 || player.Resources[Academy2] == 0) &&
           HasResources(player, player.AcademyCost);
}

}  // namespace

bool EvaluateCanPlaceSpecificMinePrecondition(const CanPlaceSpecificMinePrecondition& precondition, const Game& game,
                                              const Player& activePlayer) {
    if (!HasResources(activePlayer, activePlayer.MineCost)) return false;
    const Hex& hex = game.Map.Hexes[precondition.Location];
    const int freeSteps = precondition.FreeSteps;
    int qic = QICForSpecificMine(game, activePlayer);
    if (hex.PrimaryOwner.IsEmpty()) {
        if (IsHomeKind(hex.Planet)) {
            if (hex.Planet == activePlayer.HomePlanet && freeSteps > 0) return false;
            if (!CanTerraform(activePlayer, hex.Planet, freeSteps)) return false;
        } else if (hex.Planet == PlanetType::Vessa && freeSteps == 0) {
            if (activePlayer.VessaPlanetResource == QIC) --qic;
        } else {
            return false;
        }
    } else {
        if (freeSteps > 0) return false;
        // The mine's price was tested above, but the distance to a finished project does not
        // matter, as in MinePlaceSearch.
        if (IsFinishedVessaProject(hex, activePlayer)) return true;
        // Somebody else's planet takes a second mine from Derarid alone, as long as there is no
        // secondary owner.
        if (activePlayer.Faction != Faction::Derarid || hex.PrimaryOwner == activePlayer.Id ||
            !hex.SecondaryOwner.IsEmpty())
            return false;
    }
    const int distance = MapController::DistanceBetween(precondition.Location, activePlayer.StartingPointsBitboard());
    // Example: distance 6 with range 1 and no bonus lacks 5 hexes, so 3 QIC are enough (5 <= 6)
    // and 2 are not (5 > 4).
    return distance - activePlayer.BasicRange - precondition.RangeBonus <= RangePerQIC * qic;
}

bool EvaluateCanPlaceAnyMinePrecondition(const CanPlaceAnyMinePrecondition& precondition, const Game& game,
                                         const Player& activePlayer) {
    // The plain price is tested first, which spares the set-up of the search when not even that
    // can be paid.
    return HasResources(activePlayer, activePlayer.MineCost, precondition.ForbidExchanges) &&
           MinePlaceSearch(precondition, game, activePlayer).Run();
}

bool EvaluateCanUpgradeSpecificBuildingPrecondition(const CanUpgradeSpecificBuildingPrecondition& precondition,
                                                    const Game& game, const Player& activePlayer) {
    const Hex& hex = game.Map.Hexes[precondition.Location];
    if (hex.PrimaryOwner != activePlayer.Id) return false;
    switch (hex.Structure) {
    case Structure::Mine: return CanUpgradeMine(game, activePlayer, precondition.Location);
    case Structure::TradingStation:
        // With three labs standing, the trading station must be able to lead to the institute or
        // an academy instead.
        return HasResources(activePlayer, activePlayer.ResearchLabCost) &&
               (activePlayer.Resources[ResearchLabs] < 3 ||
                CanUpgradeToInstituteOrAcademy(activePlayer, Structure::TradingStation));
    case Structure::ResearchLab: return CanUpgradeToInstituteOrAcademy(activePlayer, Structure::ResearchLab);
    default: return false;
    }
}

bool EvaluateCanStartVessaProjectPrecondition(const CanStartVessaProjectPrecondition& precondition, const Game& game,
                                              const Player& activePlayer) {
    if (activePlayer.Resources[Vessaformer] <= 0) return false;
    const Bitboard free = game.Map.PlanetTypeBitboards[PlanetType::Transdim] & game.Map.UnoccupiedPlanetBitboard;
    if (!free.isNotEmpty()) return false;
    const int tokens = activePlayer.StartVessaProjectAction->Cost;
    const int range = activePlayer.BasicRange + precondition.RangeBonus;
    const Bitboard start = activePlayer.StartingPointsBitboard();
    // From version 11 on the QIC for range are part of the price; before that, the QIC in hand
    // widened the range.
    if (VersionOrOldest(game) > 10) {
        const bool inRange = Bitboard::hasOverlap(free, Bitboard::WithinDistance(start, range));
        const int missingRange = inRange ? 0 : MapController::DistanceBetween(start, free) - range;
        // Rounds up: 3 missing hexes take (3 + 1) / 2 = 2 QIC, 0 take none.
        const std::array<ResourceAndAmount, 2> price{{{PowerToken, tokens}, {QIC, (missingRange + 1) / RangePerQIC}}};
        return HasResources(activePlayer, price, precondition.ForbidExchanges);
    }
    const std::array<ResourceAndAmount, 1> price{{{PowerToken, tokens}}};
    return HasResources(activePlayer, price, precondition.ForbidExchanges) &&
           Bitboard::hasOverlap(free,
                                Bitboard::WithinDistance(start, range + RangePerQIC * activePlayer.Resources[QIC]));
}

bool EvaluateCanStartSpecificVessaProjectPrecondition(const CanStartSpecificVessaProjectPrecondition& precondition,
                                                      const Game& game, const Player& activePlayer) {
    const Hex& hex = game.Map.Hexes[precondition.Location];
    if (activePlayer.Resources[Vessaformer] <= 0 || hex.Planet != PlanetType::Transdim || !hex.PrimaryOwner.IsEmpty())
        return false;
    const std::array<ResourceAndAmount, 1> price{{{PowerToken, activePlayer.StartVessaProjectAction->Cost}}};
    // Here the QIC in hand stretch the range: range 1, bonus 3 and 2 QIC reach 1 + 3 + 4 = 8
    // hexes.
    const int range = activePlayer.BasicRange + precondition.RangeBonus + RangePerQIC * activePlayer.Resources[QIC];
    return HasResources(activePlayer, price) &&
           Bitboard::WithinDistance(activePlayer.StartingPointsBitboard(), range).bitOn(precondition.Location);
}

}  // namespace ulvar::PreconditionController
