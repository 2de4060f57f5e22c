/*
 * Lists where a structure can be upgraded or a Vessa project started, with a value for each place.
 * The base is the value of the move that led to the question, or is worked out anew if that is 0.
 * Bonuses that are equal for all places are added to it, and then what sets the places apart:
 * opponents' mines nearby, federations and prices. The two classes gather the boards once per
 * list, so that each hex needs only a lookup.
 */
#include "ai/moves/Choice.h"
#include "rules/board/MapController.h"

namespace ulvar {
namespace {

using MapController::PlanetAndResources;

/// How much each faction wants its planetary institute, by round.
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

/// Opponents' mines nearby make an upgrade cheaper and bring power later on.
class MinesNearby {
public:
    // The weight falls with the rounds, from 5 for each mine in round 0 to 0 in round 5. Two mines
    // within 2 of a hex in round 2 bring 6.
    explicit MinesNearby(const Choice& choice)
        : mines_(OpponentStructures(choice, Structure::Mine)), weight_(5 - choice.round) {}
    float Value(int hex) const {
        return static_cast<float>(weight_ * Bitboard::bitcount(mines_ & Bitboard::WithinDistance(hex, 2)));
    }

private:
    Bitboard mines_;
    int weight_;
};

// Scores the hexes for academies and planetary institutes, which share the same wishes.
class BigBuildingSites {
public:
    explicit BigBuildingSites(const Choice& choice) : choice_(choice), mines_(choice) {
        const Player& player = choice.player;
        // For other factions the board stays empty, so the test in Value never adds anything for
        // them.
        if (SeeksOpponents(choice))
            opponentReach_ = NewlyNearOpponents(choice, Structure::ALL,
                                                player.StructureBitboards[Structure::Academy] |
                                                    player.StructureBitboards[Structure::PlanetaryInstitute]);
    }

    /// Where a building is worth most: outside federations, close to opponents.
    float Value(int hex) const {
        float value = 0;
        // Rurud ignores federations and new neighbours, and only mines nearby count for it.
        if (choice_.player.Faction != Faction::Rurud) {
            value = choice_.player.FederationsBitboard.bitOn(hex) ? -10.0f : 0.0f;
            if (opponentReach_.bitOn(hex)) value += 10;
        }
        return value + mines_.Value(hex);
    }

private:
    // A reference, so the Choice has to outlive this object. The listing functions keep it as a
    // local variable for that reason.
    const Choice& choice_;
    MinesNearby mines_;
    Bitboard opponentReach_;
};

}  // namespace

void ListUpgradeToTradingStationMoves(Choice& choice) {
    const Player& player = choice.player;
    const float father = choice.listing.fatherValue;
    // A value of 0 means that no move led here, so the plain 10 of the turn's list takes its
    // place.
    const float base = father == 0 ? 10 : father;
    const bool first =
        player.Resources[Resource::TradingStations] == 0 && player.Resources[Resource::ResearchLabs] == 0;
    const auto scoring =
        static_cast<float>(choice.worth.TriggerBonus(ActionType::UpgradeToTradingStation) + (first ? 10 : 0));
    const MinesNearby mines(choice);
    for (const PlanetAndResources& site :
         MapController::GetListOfPotentialTradingStations(choice.game, player, false)) {
        // A price without credits also counts as discounted, because AmountOf gives 0 for it.
        const bool discounted = AmountOf(site.resourcesAndAmounts, Resource::Credits) <= 4;
        const float adjustment = !discounted ? -6.0f : SeeksOpponents(choice) ? 10.0f : 0.0f;
        const float federation = player.FederationsBitboard.bitOn(site.location) ? -10.0f : 0.0f;
        // With a base of 10, the first station's 10, one mine nearby in round 1 and a discount for
        // a faction that seeks opponents, a hex gets 4 + 20 + 10 = 34, or 24 inside a federation.
        choice.AddInteger(site.location, mines.Value(site.location) + (base + scoring + federation) + adjustment);
    }
}

void ListUpgradeToResearchLabMoves(Choice& choice) {
    const Player& player = choice.player;
    const float father = choice.listing.fatherValue;
    const float base = father != 0 ? father : choice.round < 1 ? 20.0f : 17.5f;
    const auto scoring = static_cast<float>(choice.worth.TriggerBonus(ActionType::UpgradeToResearchLab) +
                                            (player.StandardTechTileIds.empty() ? 10 : 0));
    // All trading stations get the same value, so the place of the lab makes no difference here.
    for (int hex :
         MapController::GetLocationsOfStructuresOfType(choice.game.Map, player, Structure::TradingStation, false))
        choice.AddInteger(hex, base + scoring);
}

double PlanetaryInstituteBaseValue(const Choice& choice) {
    const Player& player = choice.player;
    // The rows follow the numbers of the Faction enumeration and the columns are rounds 0 to 5.
    // Reordering the enumeration would silently give factions each other's priorities, while an
    // index outside the table throws.
    const int priority =
        institutePriorities.at(static_cast<std::size_t>(player.Faction)).at(static_cast<std::size_t>(choice.round));
    // Mines above 3.5 speak for the upgrade. Vavirud in round 3 with 5 mines gets 40 * 0.3 + 1.5 *
    // 3 = 16.5.
    return static_cast<float>(priority) * 0.3f + (static_cast<float>(player.Resources[Resource::Mines]) - 3.5f) * 3;
}

void ListUpgradeToPlanetaryInstituteMoves(Choice& choice) {
    const Player& player = choice.player;
    const double father = choice.listing.fatherValue;
    // The turn's list takes its value from the same function, so both agree on the base.
    const double base = (father == 0 ? PlanetaryInstituteBaseValue(choice) : father) +
                        choice.worth.TriggerBonus(ActionType::UpgradeToPlanetaryInstitute);
    const BigBuildingSites sites(choice);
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
        // The second number of the answer tells which academy is built, and each can be built
        // once. The first gets 11 extra in round 0 and 2 in round 3, and falls behind the second
        // from round 4 on. With both built, nothing is listed.
        if (player.Resources[Resource::Academy1] == 0)
            choice.AddIntegerList({hex, 0}, value + 11 - static_cast<float>(3 * choice.round));
        if (player.Resources[Resource::Academy2] == 0) choice.AddIntegerList({hex, 1}, value);
    }
}

void ListStartVessaProjectMoves(Choice& choice) {
    const Player& player = choice.player;
    float base = choice.listing.fatherValue;
    // Repeats the values of the turn's list, so a question without an earlier move is judged
    // alike.
    if (base == 0)
        base = (player.Faction == Faction::Vavirud && choice.round < 2 ? -3.0f : 14.0f) +
               (choice.worth.HasEnd(SpecificEndScoring::VessaPlanets) ? 4.0f : 0.0f);
    // Bowl 1 pays first. A cost of 6 with 2 tokens there and 3 in bowl 2 takes all 3, which count
    // as 0.3 power.
    const int fromBowl2 =
        std::max(0, std::min(player.StartVessaProjectAction->Cost - player.Resources[Resource::Power1],
                             player.Resources[Resource::Power2]));
    const float power = choice.worth.Cost(Resource::PowerAmount) * (static_cast<float>(fromBowl2) * 0.1f);
    // A price begins with the one Vessaformer, which counts as much as a QIC. The QIC behind it, for range, are left to
    // the search.
    const float qic = choice.worth.Cost(Resource::QIC);
    for (const PlanetAndResources& site :
         MapController::GetListOfPotentialVessaProjects(choice.game.Map, player, choice.question.BonusRange, false))
        choice.AddInteger(site.location,
                          base + power + qic * static_cast<float>(site.resourcesAndAmounts.at(0).Amount));
}

}  // namespace ulvar
