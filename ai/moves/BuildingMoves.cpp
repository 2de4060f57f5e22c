/*
 * Lists the hexes where the player can build, upgrade, place or destroy something, and gives each
 * a value. The List functions get their candidates from MapController or by combining bitboards,
 * weigh them, and hand value and hex to the choice. What is the same for all sites is worked out
 * once, in MineSites, BigBuildingSites or MinesNearby, so that only the rest is done for each hex.
 * Upgrades and Vessa projects start from fatherValue; 0 there means that none was given, and the
 * function falls back on an estimate of its own.
 */
#include "ai/moves/Choice.h"
#include "rules/model/board/MapController.h"

namespace ulvar {
namespace {

using MapController::DistanceBetween;
using MapController::PlanetAndResources;

// One row for each faction, in the order of the enum's values, and one column for each round.
// PlanetaryInstituteBaseValue indexes it directly, so a new or moved faction needs its row at the
// same place.
constexpr std::array<std::array<int, 6>, 14> institutePriorities{{
    {15, 5, 25, -5, -5, -5},         // Revorov
    {0, 5, 5, 5, 0, -10},            // Derarid
    {-10, -10, 10, 10, 0, -10},      // RezideRevedu
    {-10, -10, -10, -10, -10, -10},  // Rurud
    {20, 25, 30, 40, 10, 10},        // Vavirud
    {-10, -10, -5, -5, -5, -10},     // ZizOvid
    {-10, -10, 0, 10, 10, 20},       // Zerid
    {-5, -5, 0, 0, 0, 0},            // Vevuvu
    {-10, 0, 0, 0, 0, 0},            // Vazerod
    {-10, -5, 10, 10, 20, -10},      // Dizav
    {0, 10, 20, -10, -10, -10},      // Zerura
    {-10, -10, 0, 10, 10, 20},       // Rarudir
    {5, 5, 5, 0, 20, -10},           // Zivav
    {0, 5, 5, 20, -10, -10},         // Vevizo
}};

// A resource that the price doesn't name counts as 0; if it is named twice, only the first entry
// counts.
int AmountOf(const ResourceList& price, Resource resource) {
    const auto entry = std::ranges::find(price, resource, &ResourceAndAmount::Resource);
    return entry == price.end() ? 0 : entry->Amount;
}

/// These two live on opponents nearby.
bool SeeksOpponents(const Choice& choice) { return choice.IsFaction({Faction::Vevizo, Faction::Vazerod}); }

/// Hexes near an opponent's structures of a type that the player's own don't reach yet.
Bitboard NewlyNearOpponents(const Choice& choice, Structure theirs, const Bitboard& own) {
    // Removing what lies within 2 of the player's own structures leaves only hexes that would open
    // up new neighbours, so a second building beside the same opponent earns nothing more.
    Bitboard near;
    for (const auto& [id, player] : choice.game.Players)
        if (id != choice.player.Id) near |= Bitboard::WithinDistance(player.StructureBitboards[theirs], 2);
    return near & ~Bitboard::WithinDistance(own, 2);
}

/// Opponents' mines nearby make an upgrade cheaper and bring power later on.
class MinesNearby {
public:
    // The weight shrinks from 5 for each mine in round 0 to 0 in round 5. Two mines within 2 hexes
    // are worth 8 in round 1.
    explicit MinesNearby(const Choice& choice)
        : mines_(OpponentStructures(choice, Structure::Mine)), weight_(5 - choice.round) {}
    float Value(int hex) const {
        return static_cast<float>(weight_ * Bitboard::bitcount(mines_ & Bitboard::WithinDistance(hex, 2)));
    }

private:
    Bitboard mines_;
    int weight_;
};

Bitboard WithinReach(const Player& player) {
    return Bitboard::WithinDistance(player.StartingPointsBitboard(),
                                    player.BasicRange + player.Resources[Resource::QIC] / 2);
}

/// The middle of the board.
int Anchor(const UlvarMap& map) { return Contains(map.SectorLocationsInPlay, 9) ? 153 : 172; }

/// Without a place for it the scenario of water worlds goes on without the thing to place.
void AddWaterWorldFallback(Choice& choice, double value) {
    // Has to come after the loop that lists the places, since it looks at whether any move was
    // added. The -1 stands in for a hex.
    if (choice.moves.empty() && choice.game.CurrentChallenge == ChallengeType::WaterWorld) choice.AddInteger(-1, value);
}

// Mines

/// What the value of a mine's site depends on, the same for all sites.
class MineSites {
public:
    explicit MineSites(const Choice& choice) : choice_(choice) {}

    // Starts from what the mine brings less its price, then takes off for sites that waste
    // something or come at a bad time. The deductions also apply to planets where the player's
    // Vessaformer stands. Those of 50 push a site behind nearly any other without removing it, so
    // a move is left even if all sites are poor.
    double Value(const PlanetAndResources& site) const {
        const int hex = site.location;
        const PlanetType planet = choice_.game.Map.Hexes[hex].Planet;
        double value = BaseValue(site, planet);
        // While the booster's range action is still unused, a site whose price has three or more
        // entries loses 20.
        if (rangeBooster_ && site.resourcesAndAmounts.size() >= 3) value -= 20;
        // This adds to what NeighbourhoodValue takes off: a hex next to an own federation loses 10
        // here and 12 there, 22 in all. For Rurud only these 10 count.
        if (Bitboard::hasOverlap(Bitboard::WithinDistance(hex, 1), player_.FederationsBitboard)) value -= 10;
        if (isLonelyDerarid_ && IsOthersPlanet(hex)) value -= player_.Resources[Resource::Mines] == 7 ? 30 : 8;
        if (choice_.round <= 1 && AmountOf(site.resourcesAndAmounts, Resource::Ore) >= 4) value -= 20;
        // A site that the basic range reaches anyway would waste the bonus range.
        if (choice_.question.BonusRange > 0 && reach_.bitOn(hex)) value -= 50;
        value -= 6;
        const int freeSteps = choice_.question.FreeSteps;
        // Free steps beyond the colour distance are lost: with 2 free steps a planet at distance 1
        // is marked down, one at distance 2 is not.
        if (freeSteps > 0 && MapController::ColorDistance(planet, player_.HomePlanet) < freeSteps) value -= 50;
        return value + NeighbourhoodValue(hex);
    }

private:
    float BaseValue(const PlanetAndResources& site, PlanetType planet) const {
        // A Vessaformer of the player on the planet gives a flat 5; neither price nor scoring
        // enters.
        if (player_.VessaformerBitboard.bitOn(site.location)) return 5;
        const bool vessa = planet == PlanetType::Vessa || planet == PlanetType::Transdim;
        return mineValue_ + static_cast<float>(mineScoring_) + choice_.worth.Cost(site.resourcesAndAmounts) +
               static_cast<float>(vessa ? vessaScoring_ : 0);
    }

    bool IsOthersPlanet(int hex) const {
        const Guid& owner = choice_.game.Map.Hexes[hex].PrimaryOwner;
        return !owner.IsEmpty() && owner != player_.Id;
    }

    /// Own federations leave little use for another mine; opponents nearby pay for it.
    double NeighbourhoodValue(int hex) const {
        // Players that seek opponents leave early with 20 instead of the usual 10, and get it in
        // simulations too. For the others nearness counts only outside simulations. Rurud skips
        // the first block, so federations cost it nothing here.
        double value = 0;
        if (player_.Faction != Faction::Rurud) {
            if (nearFederation_.bitOn(hex)) value -= besideFederation_.bitOn(hex) ? 12 : 3;
            if (seeksOpponents_) return value + (nearOpponents_.bitOn(hex) ? 20 : 0);
        }
        if (!choice_.listing.simulationPhase && nearOpponents_.bitOn(hex)) value += 10;
        return value;
    }

    // True only if the player holds this booster, no bonus range is in use for the present
    // question, and the first SelectAction among the additional actions isn't exhausted. A
    // negative index means that there is no booster to look up.
    bool HasRangeBoosterLeft() const {
        constexpr int rangeBooster = +SpecificRoundBooster::Income2Power_TempRange3;
        const int index = player_.CurrentRoundBoosterIndex;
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

    // Members are initialised in the order of their declaration, and later ones read earlier ones:
    // player_ needs choice_, nearFederation_ needs besideFederation_, and nearOpponents_ needs
    // player_ and seeksOpponents_. Moving one up would make it read a member that isn't set yet.
    const Choice& choice_;
    const Player& player_ = choice_.player;
    bool seeksOpponents_ = SeeksOpponents(choice_);
    float mineValue_ = choice_.worth.Gain(Resource::Mines);
    // Comes on top of mineScoring_, for Vessa and Transdim planets alike. Without a trigger bonus
    // it is 4, or 8 if the end of the game scores Vessa planets.
    int vessaScoring_ =
        4 + choice_.worth.TriggerBonus(ActionType::BuildVessaMine) + Scoring(SpecificEndScoring::VessaPlanets, 4);
    int mineScoring_ = choice_.worth.TriggerBonus(ActionType::BuildMine) + Scoring(SpecificEndScoring::Structures, 2) +
                       Scoring(SpecificEndScoring::StructuresInFederation, 2);
    Bitboard besideFederation_ = Bitboard::WithinDistance(player_.FederationsBitboard, 1);
    Bitboard nearFederation_ = Bitboard::WithinDistance(besideFederation_, 1);
    Bitboard reach_ = choice_.question.BonusRange >= 1
                          ? Bitboard::WithinDistance(player_.StartingPointsBitboard(), player_.BasicRange)
                          : Bitboard();
    // Stays empty when NeighbourhoodValue wouldn't look at it, which saves the work in
    // simulations. The condition here has to match the one there.
    Bitboard nearOpponents_ =
        !choice_.listing.simulationPhase || seeksOpponents_
            ? NewlyNearOpponents(choice_, Structure::Mine, player_.StructureBitboards[Structure::ALL])
            : Bitboard();
    bool rangeBooster_ = HasRangeBoosterLeft();
    bool isLonelyDerarid_ = IsLonelyDerarid();
};

// Upgrades to an institute or an academy

class BigBuildingSites {
public:
    // Only academies and the institute count as the player's own reach here, so an opponent near
    // one of the player's mines still attracts a big building. For other factions the board stays
    // empty, and Value never adds its 10.
    explicit BigBuildingSites(const Choice& choice) : choice_(choice), mines_(choice) {
        const Player& player = choice.player;
        if (SeeksOpponents(choice))
            opponentReach_ = NewlyNearOpponents(choice, Structure::ALL,
                                                player.StructureBitboards[Structure::Academy] |
                                                    player.StructureBitboards[Structure::PlanetaryInstitute]);
    }

    /// Where a building is worth most: outside federations, close to opponents.
    float Value(int hex) const {
        float value = 0;
        if (choice_.player.Faction != Faction::Rurud) {
            value = choice_.player.FederationsBitboard.bitOn(hex) ? -10.0f : 0.0f;
            if (opponentReach_.bitOn(hex)) value += 10;
        }
        return value + mines_.Value(hex);
    }

private:
    const Choice& choice_;
    MinesNearby mines_;
    Bitboard opponentReach_;
};

}  // namespace

void ListBuildMineMoves(Choice& choice) {
    const Player& player = choice.player;
    // One ore is held back for the mine itself: 7 ore at a step cost of 3 allow 2 steps. The step
    // cost must not be 0.
    const int maxSteps = (player.Resources[Resource::Ore] - 1) / player.TerraformingStepCost;
    const MineSites sites(choice);
    for (const PlanetAndResources& site :
         MapController::GetListOfPotentialMines(choice.game.Map, choice.game, player, maxSteps,
                                                choice.question.FreeSteps, choice.question.BonusRange, false))
        choice.AddInteger(site.location, sites.Value(site));
}

// In round 1 a first trading station at a discounted site with two opposing mines nearby comes to
// 28: 8 for the mines, 10 as base and 10 for being the first. That is without a trigger bonus or a
// fatherValue, outside federations and for a faction that doesn't seek opponents.
void ListUpgradeToTradingStationMoves(Choice& choice) {
    const Player& player = choice.player;
    const float father = choice.listing.fatherValue;
    const float base = father == 0 ? 10 : father;
    const bool first =
        player.Resources[Resource::TradingStations] == 0 && player.Resources[Resource::ResearchLabs] == 0;
    const auto scoring =
        static_cast<float>(choice.worth.TriggerBonus(ActionType::UpgradeToTradingStation) + (first ? 10 : 0));
    const MinesNearby mines(choice);
    for (const PlanetAndResources& site :
         MapController::GetListOfPotentialTradingStations(choice.game, player, false)) {
        // The price tells whether an opponent is near enough for the discount: up to 4 credits
        // count as discounted. Only then do factions that seek opponents get their 10.
        const bool discounted = AmountOf(site.resourcesAndAmounts, Resource::Credits) <= 4;
        const float adjustment = !discounted ? -6.0f : SeeksOpponents(choice) ? 10.0f : 0.0f;
        const float federation = player.FederationsBitboard.bitOn(site.location) ? -10.0f : 0.0f;
        choice.AddInteger(site.location, mines.Value(site.location) + (base + scoring + federation) + adjustment);
    }
}

// All trading stations get the same value, so this says how good a lab is, not where it should
// stand. A player without a standard tech tile gets 10 more.
void ListUpgradeToResearchLabMoves(Choice& choice) {
    const Player& player = choice.player;
    const float father = choice.listing.fatherValue;
    const float base = father != 0 ? father : choice.round < 1 ? 20.0f : 17.5f;
    const auto scoring = static_cast<float>(choice.worth.TriggerBonus(ActionType::UpgradeToResearchLab) +
                                            (player.StandardTechTileIds.empty() ? 10 : 0));
    for (int hex :
         MapController::GetLocationsOfStructuresOfType(choice.game.Map, player, Structure::TradingStation, false))
        choice.AddInteger(hex, base + scoring);
}

// Combines the faction's timing with how many mines stand: Vavirud in round 3 with 5 mines gets 40
// * 0.3 + 1.5 * 3 = 16.5. Fewer than 4 mines pull the value down, and it may well be negative. A
// round outside 0 to 5 makes at() throw.
double PlanetaryInstituteBaseValue(const Choice& choice) {
    const Player& player = choice.player;
    const int priority =
        institutePriorities.at(static_cast<std::size_t>(player.Faction)).at(static_cast<std::size_t>(choice.round));
    return static_cast<float>(priority) * 0.3f + (static_cast<float>(player.Resources[Resource::Mines]) - 3.5f) * 3;
}

void ListUpgradeToPlanetaryInstituteMoves(Choice& choice) {
    const Player& player = choice.player;
    const double father = choice.listing.fatherValue;
    const double base = (father == 0 ? PlanetaryInstituteBaseValue(choice) : father) +
                        choice.worth.TriggerBonus(ActionType::UpgradeToPlanetaryInstitute);
    const BigBuildingSites sites(choice);
    // Which structure can be upgraded is read from the player, not fixed to trading stations; the
    // same holds for academies.
    for (int hex : MapController::GetLocationsOfStructuresOfType(choice.game.Map, player,
                                                                 player.PlanetaryInstituteUpgradesFrom, false))
        choice.AddInteger(hex, base + static_cast<double>(sites.Value(hex)));
}

void ListUpgradeToAcademyMoves(Choice& choice) {
    const Player& player = choice.player;
    const float father = choice.listing.fatherValue;
    const float base =
        (father == 0 ? 30 : father) + static_cast<float>(choice.worth.TriggerBonus(ActionType::UpgradeToAcademy));
    const BigBuildingSites sites(choice);
    for (int hex :
         MapController::GetLocationsOfStructuresOfType(choice.game.Map, player, player.AcademyUpgradesFrom, false)) {
        const float value = sites.Value(hex) + base;
        // Each hex can give two moves, with 0 for the first academy and 1 for the second. The
        // first leads by 11 in round 0 and by 2 in round 3, and falls behind by 1 in round 4. An
        // academy that the player already has is left out, so with both nothing is listed.
        if (player.Resources[Resource::Academy1] == 0)
            choice.AddIntegerList({hex, 0}, value + 11 - static_cast<float>(3 * choice.round));
        if (player.Resources[Resource::Academy2] == 0) choice.AddIntegerList({hex, 1}, value);
    }
}

void ListStartVessaProjectMoves(Choice& choice) {
    const Player& player = choice.player;
    float base = choice.listing.fatherValue;
    if (base == 0)
        base = (player.Faction == Faction::Vavirud && choice.round < 2 ? -3.0f : 14.0f) +
               (choice.worth.HasEnd(SpecificEndScoring::VessaPlanets) ? 4.0f : 0.0f);
    // Power in the first bowl counts as free, and only what has to come from the second is
    // charged, at a tenth of the usual cost. With a cost of 6, 4 in Power1 and 5 in Power2, that
    // is 2. The upper limit is what Power2 holds, and the lower one is 0 if Power1 suffices.
    const int fromBowl2 =
        std::max(0, std::min(player.StartVessaProjectAction->Cost - player.Resources[Resource::Power1],
                             player.Resources[Resource::Power2]));
    const float power = choice.worth.Cost(Resource::PowerAmount) * (static_cast<float>(fromBowl2) * 0.1f);
    const float qic = choice.worth.Cost(Resource::QIC);
    // The first entry of a site's price is taken as its QIC, so each site must come with at least
    // one entry, even if its amount is 0.
    for (const PlanetAndResources& site :
         MapController::GetListOfPotentialVessaProjects(choice.game.Map, player, choice.question.BonusRange, false))
        choice.AddInteger(site.location,
                          base + power + qic * static_cast<float>(site.resourcesAndAmounts.at(0).Amount));
}

void ListPlaceLostPlanetMoves(Choice& choice) {
    // All places are worth the same here; the list only says which are allowed.
    for (int hex : Hexes(MapController::GetAllEmptySpaceBitboard(choice.game) & WithinReach(choice.player)))
        choice.AddInteger(hex, 0);
    AddWaterWorldFallback(choice, 0);
}

void ListPlaceSpaceStationMoves(Choice& choice) {
    const UlvarMap& map = choice.game.Map;
    const Player& player = choice.player;
    const auto& planets = map.PlanetTypeBitboards;
    const int anchor = Anchor(map);
    const Bitboard starts = player.StartingPointsBitboard();
    // Planets within basic range gain nothing from a station, so only those beyond it count.
    const Bitboard beyondReach = map.UnoccupiedPlanetBitboard & ~Bitboard::WithinDistance(starts, player.BasicRange);
    const Bitboard good = (planets[PlanetType::Oxide] | planets[PlanetType::Vessa]) & beyondReach;
    const Bitboard fair = (planets[PlanetType::Terra] | planets[PlanetType::Volcanic]) & beyondReach;
    // A fair planet weighs 4.8 in round 0 and 0.8 in round 5, a good one three times as much.
    const float fairWeight = static_cast<float>(6 - choice.round) * 0.8f;
    const float goodWeight = 3 * fairWeight;
    const float qic = choice.worth.Cost(Resource::QIC);
    const auto count = [](const Bitboard& wanted, int hex, int distance) {
        return static_cast<float>(Bitboard::bitcount(wanted & Bitboard::WithinDistance(hex, distance)));
    };

    const Bitboard sites =
        ~planets[PlanetType::ALL] & ~player.SpaceStationBitboard & map.InPlayBitboard & WithinReach(player);
    for (int hex : Hexes(sites)) {
        const int extraRange = std::max(0, DistanceBetween(hex, starts) - player.BasicRange);
        // Counting at distance 1 and again at distance 3 makes adjacent planets count twice. In
        // round 0 a good planet next to the hex brings 28.8, one that is 2 or 3 away 14.4. The
        // distance to the middle weighs so little that it mainly separates similar places.
        choice.AddInteger(hex, qic * static_cast<float>(extraRange / 2) -
                                   0.2f * static_cast<float>(DistanceBetween(hex, anchor)) +
                                   goodWeight * count(good, hex, 1) + goodWeight * count(good, hex, 3) +
                                   fairWeight * count(fair, hex, 1) + fairWeight * count(fair, hex, 3));
    }
    AddWaterWorldFallback(choice, -99);
}

// Looks for a central home planet away from the player's own structures but close to others. At 4
// hexes from the middle, with an own structure 3 away and an opponent 2 away, the value is -12 -
// 20 + 10 = -22, or -2 for a faction that seeks opponents.
void ListPlaceStructureFreelyMoves(Choice& choice) {
    const UlvarMap& map = choice.game.Map;
    const Player& player = choice.player;
    const int anchor = Anchor(map);
    const Bitboard opponents = OpponentStructures(choice, Structure::ALL);
    const int companyValue = SeeksOpponents(choice) ? 30 : 10;
    for (int hex : Hexes(map.UnoccupiedPlanetBitboard & map.PlanetTypeBitboards[player.HomePlanet])) {
        const bool crowded =
            Bitboard::hasOverlap(Bitboard::WithinDistance(hex, 3), player.StructureBitboards[Structure::ALL]);
        const bool hasCompany = Bitboard::hasOverlap(Bitboard::WithinDistance(hex, 2), opponents);
        choice.AddInteger(hex,
                          -3 * DistanceBetween(hex, anchor) - (crowded ? 20 : 0) + (hasCompany ? companyValue : 0));
    }
}

void ListDestroyPlanetMoves(Choice& choice) {
    const UlvarMap& map = choice.game.Map;
    const Player& player = choice.player;
    const float qic = choice.worth.Cost(Resource::QIC);
    // The player's own structures and Vessaformers are never targets, so any structure found on a
    // target belongs to someone else.
    const Bitboard targets = map.PlanetTypeBitboards[PlanetType::ALL] & ~player.StructureBitboards[Structure::ALL] &
                             ~player.VessaformerBitboard;
    Bitboard ring = Bitboard::WithinDistance(player.StartingPointsBitboard(), player.BasicRange);
    Bitboard reached = ring;
    // Works outwards ring by ring, starting with what costs no QIC. With a basic range of 1 the
    // first ring goes up to distance 1, one QIC adds 2 and 3, and a second adds 4 and 5. As each
    // ring leaves out what was reached before, a hex is listed once, at its lowest price.
    for (int spent = 0; spent <= player.Resources[Resource::QIC]; ++spent) {
        for (int hex : Hexes(ring & targets)) {
            const Structure structure = map.Hexes[hex].Structure;
            // What the opponent loses counts in favour of the move, as much as the player would
            // gain by owning it.
            const float loss = structure == Structure::None ? 0 : choice.worth.Gain(CounterOf(structure));
            choice.AddInteger(hex, qic * static_cast<float>(spent) + loss);
        }
        // The new ring must be taken before reached grows, or it would come out empty.
        ring = Bitboard::WithinDistance(reached, 2) & ~reached;
        reached |= ring;
    }
}

void ListSwapPlanetaryInstituteMoves(Choice& choice) {
    const Player& player = choice.player;
    // A mine in a federation stays on the list, far behind the others, so that there is still a
    // move if all mines are in federations.
    for (int hex : MapController::GetLocationsOfStructuresOfType(choice.game.Map, player, Structure::Mine, true))
        choice.AddInteger(hex, player.FederationsBitboard.bitOn(hex) ? -9999 : 0);
}

}  // namespace ulvar
