/*
 * Plays placement and destruction actions against a settled map and compares the text that comes
 * back, which is either the refusal or the follow-up steps, with an empty string when there is
 * neither. The cases within a test share one game, so each answer depends on the placements before
 * it and their order matters. After the changes, CheckConsistency has to accept the game without
 * throwing, so state set up by hand must agree in all the places that record it.
 */
#include "rules/actions/ActionSteps.h"
#include "rules/board/MapController.h"
#include "rules/content/FactionFactory.h"
#include "rules/engine/Consistency.h"
#include "tests/support/SettledGame.h"

#include <gmock/gmock.h>

namespace ulvar {
namespace {

using namespace content;

TEST(PlacementsTest, GoIntoEmptySpace) {
    const ActionPtr lostPlanet = Do<PlaceLostPlanetAction>();
    const ActionPtr station = Do<PlaceSpaceStationAction>();
    SettledGame play(Faction::Rurud);
    play.Build(0, 117);
    play.Build(0, 83);

    // The order builds on itself: hex 117 holds a structure, 121 is free until the station takes
    // it, and from then on 121 refuses both a second station and the lost planet.
    EXPECT_EQ(play.Complete(station, 117), "Can't build a space station on a planet");
    EXPECT_EQ(play.Complete(station, 121), "pay 2 QIC");
    EXPECT_EQ(play.Complete(station, 121), "Already have a space station here");
    EXPECT_EQ(play.Complete(lostPlanet, 121), "Can only place in empty space");
    EXPECT_EQ(play.Complete(lostPlanet, 102), "Can only place in empty space");
    // The station has widened the player's range.
    EXPECT_EQ(play.Complete(lostPlanet, 122), "CheckForOpponentGainPower, ColonizeNewType");
    // An answer of -1 declines the placement, which is accepted without an error and queues
    // nothing.
    for (const ActionPtr& declined : {station, lostPlanet}) EXPECT_EQ(play.Complete(declined, -1), "");

    // The lost planet is not counted as a mine: the count still matches the two structures built
    // at the start, although hex 122 now has a power level of 1.
    EXPECT_EQ(play.player.Resources[Resource::Mines], 2);
    EXPECT_EQ(play.game.Map.Hexes[122].PowerLevel, 1);
    EXPECT_NO_THROW(CheckConsistency(play.game));
    EXPECT_EQ(play.Complete(Do<UpgradeToTradingStationAction>(), 122), "Can't upgrade Lost planet");
}

TEST(PlacementsTest, OfFirstStructuresAreAtHome) {
    const ActionPtr mine = Do<PlaceStructureFreelyAction>();
    SettledGame play(Faction::Revorov);
    // The home type decides here: hex 102 is Swamp while this faction plays Terra, so only 120 is
    // accepted, and only once.
    EXPECT_EQ(play.Complete(mine, 102), "Trying to place on type Swamp when play is Terra");
    EXPECT_EQ(play.Complete(mine, 120), "");
    EXPECT_EQ(play.Complete(mine, 120), "Planet already occupied");
    EXPECT_EQ(play.player.Resources[Resource::Mines], 1);
    EXPECT_NO_THROW(CheckConsistency(play.game));
}

/// Only one scenario knows this action, and only these two factions play it.
TEST(PlacementsTest, AreLostWithTheirPlanet) {
    SettledGame play(Faction::Rurud);
    Player& victim = play.Seat(1);
    FactionFactory::AddFactionToPlayer(play.game, victim, Faction::Vevizo);
    // Counted before the exchange is created, so the final comparison shows that losing the
    // structures takes that exchange away again.
    const std::size_t numExchanges = victim.ExchangeActions.size();
    (void)ActionController::ExecuteCreateVevizoExchangeAction(Do<CreateVevizoExchangeAction>(), play.game, victim,
                                                              play.nobody);
    // Raised from the 1 that is expected again once the institute is gone. The two additional
    // actions likewise carry the sources whose loss must remove them.
    victim.SpendPowerValue = 2;
    victim.AdditionalActions = {Do<ContinueAction>().From(Source::Academy),
                                Do<ContinueAction>().From(Source::PlanetaryInstitute)};
    play.Build(0, 117);
    play.Build(1, 49);
    play.Build(1, 150, Structure::PlanetaryInstitute);
    play.Build(1, 209, Structure::Academy);
    play.Build(1, 277, Structure::Academy);
    victim.Resources[Resource::Academy1] = victim.Resources[Resource::Academy2] = 1;
    // The lost planet is put together by hand: planet, mine and federation membership. The
    // federation is recorded both in the player's bitboard and on the hex, and the two have to
    // name the same player and place.
    MapController::PlacePlanet(play.game.Map, 122, PlanetType::Lost);
    PlaceStructure(play.game, victim, 122, Structure::Mine);
    victim.FederationsBitboard.turnOn(122);
    Hex& project = play.game.Map.Hexes[158];
    play.game.Map.Hexes[122].InFederations = {victim.Id};
    // Hex 158 has a Vessaformer but no structure. Its owner, the player's bitboard and the map's
    // bitboard of unoccupied planets must all reflect that, or the consistency check in the loop
    // would start from a contradictory map.
    project.HasVessaformer = true;
    project.PrimaryOwner = victim.Id;
    victim.VessaformerBitboard.turnOn(158);
    play.game.Map.UnoccupiedPlanetBitboard.turnOff(158);

    const ActionPtr destruction = Do<DestroyPlanetAction>();
    EXPECT_EQ(play.Complete(destruction, 117), "Can't destroy your own planet");
    EXPECT_EQ(play.Complete(destruction, 121), "This is not a planet");
    // Covers a mine, the institute, both academies, the lost planet, a planet with only a
    // Vessaformer and an empty planet. The price depends on the target, from 1 QIC for the empty
    // hex 102 to 4 QIC for the second academy at 277.
    for (const auto& [hex, price] : {std::pair{49, "pay 2 QIC"},
                                     {150, "pay 1 QIC"},
                                     {209, "pay 3 QIC"},
                                     {277, "pay 4 QIC"},
                                     {122, "pay 2 QIC"},
                                     {158, "pay 3 QIC"},
                                     {102, "pay 1 QIC"}}) {
        EXPECT_EQ(play.Complete(destruction, hex), price) << hex;
        EXPECT_NO_THROW(CheckConsistency(play.game)) << hex;
    }
    EXPECT_FALSE(victim.StructureBitboards[Structure::ALL].isNotEmpty());
    EXPECT_EQ(victim.AdditionalActions.size(), 0);
    EXPECT_EQ(victim.SpendPowerValue, 1);
    EXPECT_EQ(victim.ExchangeActions.size(), numExchanges);
    // Seven targets were destroyed; the two refused attempts on 117 and 121 leave no entry.
    EXPECT_EQ(play.game.DestroyedPlanetLocations.size(), 7);
}

TEST(PlacementsTest, OfStationsEndWithTheInstitute) {
    const ActionPtr destruction = Do<DestroyPlanetAction>();
    SettledGame play(Faction::Vevizo);
    Player& victim = play.Seat(1);
    FactionFactory::AddFactionToPlayer(play.game, victim, Faction::Rurud);
    play.Build(0, 49);
    play.Build(1, 83, Structure::PlanetaryInstitute);
    // Only the faction field is swapped, to reach the refusal for this faction. It has to be set
    // back before the real destruction, which would otherwise be refused as well.
    victim.Faction = Faction::Zerid;
    EXPECT_EQ(play.Complete(destruction, 83), "Losing the planetary institute of Zerid is not implemented");
    victim.Faction = Faction::Rurud;
    play.player.Resources[Resource::QIC] = 1;
    play.Run(destruction);
    play.Answer(83);
    EXPECT_EQ(victim.AdditionalActions.size(), 0);
    EXPECT_NO_THROW(CheckConsistency(play.game));
}

}  // namespace
}  // namespace ulvar
