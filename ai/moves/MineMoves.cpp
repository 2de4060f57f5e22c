/*
 * Lists the hexes where a mine can be built, grouped by price, and estimates what each is worth.
 * When values aren't wanted, every site gets 0 and the map-wide preparation is skipped. Otherwise
 * one MineSites object works out what is common to all sites, and its Value method then combines
 * the price with penalties and bonuses for the single hex. GetBestMineEvaluation is a rougher
 * estimate that looks at prices alone.
 */
#include "ai/moves/Choice.h"

namespace ulvar {
namespace {

using MapController::PricedSites;
using MapController::SitePrice;

/// What the value of a mine's site depends on, the same for all sites.
class MineSites {
public:
    explicit MineSites(const Choice& choice) : choice_(choice) {}

    double Value(int hex, const SitePrice& price) const {
        const PlanetType planet = choice_.game.Map.Hexes[hex].Planet;
        double value = BaseValue(hex, price, planet);
        // A price with three or more parts is put off while the range booster's action is still
        // unused.
        if (rangeBooster_ && price.size() >= 3) value -= 20;
        if (Bitboard::hasOverlap(Bitboard::WithinDistance(hex, 1), player_.FederationsBitboard)) value -= 10;
        // The penalty is much larger with seven mines, when the next one would be the eighth and
        // last.
        if (isLonelyDerarid_ && IsOthersPlanet(hex)) value -= player_.Resources[Resource::Mines] == 7 ? 30 : 8;
        if (choice_.round <= 1 && AmountOf(price, Resource::Ore) >= 4) value -= 20;
        // A hex within the basic range would waste the bonus range.
        if (choice_.question.BonusRange > 0 && reach_.bitOn(hex)) value -= 50;
        value -= 6;
        const int freeSteps = choice_.question.FreeSteps;
        // Free steps should be used in full: with 2 of them, a planet at colour distance 1 loses
        // 50, one at distance 2 or 3 doesn't.
        if (freeSteps > 0 && MapController::ColorDistance(planet, player_.HomePlanet) < freeSteps) value -= 50;
        return value + NeighbourhoodValue(hex);
    }

private:
    float BaseValue(int hex, const SitePrice& price, PlanetType planet) const {
        // A site with an own Vessaformer has a flat worth, whatever its price and the scoring.
        if (player_.VessaformerBitboard.bitOn(hex)) return 5;
        const bool vessa = planet == PlanetType::Vessa || planet == PlanetType::Transdim;
        return mineValue_ + static_cast<float>(mineScoring_) + choice_.worth.Cost(price) +
               static_cast<float>(vessa ? vessaScoring_ : 0);
    }

    bool IsOthersPlanet(int hex) const {
        const Guid& owner = choice_.game.Map.Hexes[hex].PrimaryOwner;
        return !owner.IsEmpty() && owner != player_.Id;
    }

    /// Own federations leave little use for another mine; opponents nearby pay for it.
    double NeighbourhoodValue(int hex) const {
        double value = 0;
        if (player_.Faction != Faction::Rurud) {
            // Next to a federation costs 12, two hexes away 3. The neighbour also loses 10 in
            // Value, so 22 together.
            if (nearFederation_.bitOn(hex)) value -= besideFederation_.bitOn(hex) ? 12 : 3;
            // Returning here keeps the bonus of 20 from being added to the 10 below.
            if (seeksOpponents_) return value + (nearOpponents_.bitOn(hex) ? 20 : 0);
        }
        if (!choice_.listing.simulationPhase && nearOpponents_.bitOn(hex)) value += 10;
        return value;
    }

    bool HasRangeBoosterLeft() const {
        constexpr int rangeBooster = +SpecificRoundBooster::Income2Power_TempRange3;
        const int index = player_.CurrentRoundBoosterIndex;
        // A question that already brings bonus range, or a player without a booster, has no
        // booster range to save up.
        if (choice_.question.BonusRange != 0 || index < 0 ||
            choice_.game.RoundBoosters.at(static_cast<std::size_t>(index)).Id != rangeBooster)
            return false;
        const auto special = std::ranges::find_if(player_.AdditionalActions, [](const ActionPtr& action) {
            return action->Type == ActionType::SelectAction;
        });
        return special != player_.AdditionalActions.end() && !(*special)->Exhausted;
    }

    bool IsLonelyDerarid() const {
        return player_.Faction == Faction::Derarid && choice_.round < 5 &&
               MapController::GetLocationsOfStructuresOfType(choice_.game.Map, player_, Structure::Mine, true).empty();
    }

    int Scoring(SpecificEndScoring endScoring, int points) const {
        return choice_.worth.HasEnd(endScoring) ? points : 0;
    }

    // The initializers below read earlier members, so the order of declaration matters: choice_
    // comes first, besideFederation_ before nearFederation_, and seeksOpponents_ before
    // nearOpponents_. The Choice is held by reference and must outlive this object.
    const Choice& choice_;
    const Player& player_ = choice_.player;
    bool seeksOpponents_ = SeeksOpponents(choice_);
    float mineValue_ = choice_.worth.Gain(Resource::Mines);
    int vessaScoring_ =
        4 + choice_.worth.TriggerBonus(ActionType::BuildVessaMine) + Scoring(SpecificEndScoring::VessaPlanets, 4);
    int mineScoring_ = choice_.worth.TriggerBonus(ActionType::BuildMine) + Scoring(SpecificEndScoring::Structures, 2) +
                       Scoring(SpecificEndScoring::StructuresInFederation, 2);
    Bitboard besideFederation_ = Bitboard::WithinDistance(player_.FederationsBitboard, 1);
    Bitboard nearFederation_ = Bitboard::WithinDistance(besideFederation_, 1);
    Bitboard reach_ = choice_.question.BonusRange >= 1
                          ? Bitboard::WithinDistance(player_.StartingPointsBitboard(), player_.BasicRange)
                          : Bitboard();
    // Left empty in simulations unless the faction seeks opponents, which matches the cases where
    // NeighbourhoodValue reads it.
    Bitboard nearOpponents_ =
        !choice_.listing.simulationPhase || seeksOpponents_
            ? NewlyNearOpponents(choice_, Structure::Mine, player_.StructureBitboards[Structure::ALL])
            : Bitboard();
    bool rangeBooster_ = HasRangeBoosterLeft();
    bool isLonelyDerarid_ = IsLonelyDerarid();
};

}  // namespace

void ListBuildMineMoves(Choice& choice) {
    const std::vector<PricedSites> places = MapController::GetPotentialMinesByPrice(
        choice.game, choice.player, choice.question.FreeSteps, choice.question.BonusRange);
    if (choice.listing.withoutValues) {
        for (const PricedSites& place : places)
            for (int hex : Hexes(place.hexes)) choice.AddInteger(hex, 0);
        return;
    }
    const MineSites sites(choice);
    for (const PricedSites& place : places)
        for (int hex : Hexes(place.hexes)) choice.AddInteger(hex, sites.Value(hex, place.price));
}

float GetBestMineEvaluation(const Choice& choice, std::span<const PricedSites> sites) {
    // Costs are negative, so the highest is the cheapest: costs of -8 and -5 with a mine worth 10
    // give 5. Without sites the result stays near -9999, which rules building out.
    float best = -9999;
    for (const PricedSites& site : sites) best = std::max(best, choice.worth.Cost(site.price));
    return best + choice.worth.Gain(Resource::Mines);
}

}  // namespace ulvar
