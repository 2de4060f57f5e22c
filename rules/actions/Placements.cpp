/*
 * Puts structures on the board outside the normal building of mines. The Execute steps park their
 * action and either answer it themselves, where rules or scenario fix the hex, or ask the player.
 * The Complete steps check the chosen hex before they change anything, then update hex, bitboards
 * and power level together. The lost planet and space stations also have a range price and may
 * touch federations; freely placed structures have neither.
 */
#include "rules/actions/ActionSteps.h"
#include "rules/actions/BoardSteps.h"
#include "rules/board/Federations.h"

/// Structures that come onto the board without being built: the first ones of a game, the lost planet, space stations.
namespace ulvar::ActionController {
namespace {

using namespace content;

/// Where the mines of the first game stand: by number of players, from two on, and by seat.
constexpr InlineList<InlineList<int, 3>, 4> FirstGameMines[] = {
    {{101, 187}, {138, 152, 202}},
    {{137, 239}, {210, 220}, {149, 205}},
    {{137, 146}, {98, 187}, {138, 202, 226}, {115, 210}},
};

int NextFirstGameMine(const Game& game, const Player& player) {
    const std::size_t numPlayers = game.PlayerGuidsSorted.size();
    // The table begins with two players, so the number of players less two is the row; other
    // numbers would read outside it.
    if (numPlayers < 2 || numPlayers > 4) throw RulesError("Unsupported number of players");
    // The seat is the place in the current player order, the same order in which the first mines
    // were queued.
    const int seat = IndexOf(game.CurrentPlayerOrder, player.Id);
    const InlineList<int, 3>& mines = FirstGameMines[numPlayers - 2][static_cast<std::size_t>(seat)];
    const auto isFree = [&](int location) { return player.StructureBitboards[Structure::Mine].bitOff(location); };
    // Takes the first hex of the seat that has no mine of the player's yet. The search stops
    // before the last entry, so that one is the result if all the others are taken and the
    // iterator can always be read. In a game of two, the second seat gets 138, then 152, then 202.
    return *std::find_if(mines.begin(), mines.end() - 1, isFree);
}

/// Where the institute of the scenario about destroyed planets stands.
constexpr int PlanetKillerInstitute = 171;

}  // namespace

Next ExecutePlaceStructureFreelyAction(const ActionPtr& action, Game& game, Player& activeplayer,
                                       IUlvarMessageManager& messageManager) {
    const Structure structure = As<PlaceStructureFreelyAction>(action).StructureType;
    // Parked before the choice, since both a fixed hex and a player's reply are answers to this
    // action.
    Park(game, action, ReplyType::Integer);
    // Only before the first round, while the round index is still negative; later placements ask
    // the player.
    if (game.OptionalRules[OptionalRuleOptions::FirstGameSetup] && game.CurrentRoundIndex < 0)
        return AnswerItself(game, activeplayer, NextFirstGameMine(game, activeplayer));
    if (game.CurrentChallenge == ChallengeType::PlanetKiller && structure == Structure::PlanetaryInstitute)
        return AnswerItself(game, activeplayer, PlanetKillerInstitute);
    messageManager.DisplayInGameHelp(activeplayer.Id, InGameHelpType::PlaceStructureFreely);
    return Next::Ask(activeplayer);
}

Next CompletePlaceStructureFreelyAction(Game& game, Player& activeplayer, IUlvarMessageManager& messageManager) {
    const ActionPtr action = game.RoundDescription.ActionToComplete;
    const Structure structure = As<PlaceStructureFreelyAction>(action).StructureType;
    const int location = ChosenHex(game);
    Hex& hex = game.Map.Hexes[location];
    if (!hex.PrimaryOwner.IsEmpty()) throw RulesError("Planet already occupied");
    // Free placement involves no terraforming, so only the home kind of planet will do.
    if (hex.Planet != activeplayer.HomePlanet)
        throw RulesError("Trying to place on type " + NameOf(hex.Planet) + " when play is " +
                         NameOf(activeplayer.HomePlanet));
    if (hex.Structure != Structure::None) throw RulesError("Already has a structure");

    hex.Structure = structure;
    hex.PrimaryOwner = activeplayer.Id;
    game.Map.UnoccupiedPlanetBitboard.turnOff(location);
    activeplayer.StructureBitboards[structure].turnOn(location);
    activeplayer.StructureBitboards[Structure::ALL].turnOn(location);
    // The counter depends on the structure, since institutes come through here as well as mines.
    // No price is queued and no neighbour is offered power, unlike for a mine that is built.
    ++activeplayer.Resources[CounterOf(structure)];
    MapController::UpdatePowerLevel(game, location);
    messageManager.DisplayPlaceStructureFreely(activeplayer.Id, structure, MapController::GetCoordinate(location));
    return Next::After(action, activeplayer);
}

Next ExecutePlaceLostPlanetAction(const ActionPtr& action, Game& game, Player& activeplayer, IUlvarMessageManager&) {
    // This scenario has no lost planet to place, so the action ends without asking.
    if (game.CurrentChallenge == ChallengeType::WaterWorld) return Next::After(action, activeplayer);
    Park(game, action, ReplyType::Integer);
    return Next::Ask(activeplayer);
}

Next CompletePlaceLostPlanetAction(Game& game, Player& activeplayer, IUlvarMessageManager& messageManager) {
    const ActionPtr action = game.RoundDescription.ActionToComplete;
    // A negative reply means that the player doesn't place the planet, and nothing is changed or
    // paid.
    if (game.RoundDescription.IntegerReply < 0) return Next::After(action, activeplayer);
    const int location = ChosenHex(game);
    if (!MapController::IsEmptySpace(game, location)) throw RulesError("Can only place in empty space");
    // Worked out while the hex is still empty space and not yet among the player's structures.
    QueueRangePrice(game, activeplayer, location);

    // The mine comes with the planet, not out of the player's stock: it is never counted among the mines.
    Hex& hex = game.Map.Hexes[location];
    hex.Planet = PlanetType::Lost;
    hex.Structure = Structure::Mine;
    hex.PrimaryOwner = activeplayer.Id;
    MapController::UpdatePowerLevel(game, location);
    // The hex becomes a planet for the whole map, so both the set of its kind and the set of all
    // planets must learn of it.
    game.Map.PlanetTypeBitboards[PlanetType::Lost].turnOn(location);
    game.Map.PlanetTypeBitboards[PlanetType::ALL].turnOn(location);
    activeplayer.StructureBitboards[Structure::Mine].turnOn(location);
    activeplayer.StructureBitboards[Structure::ALL].turnOn(location);
    messageManager.DisplayPlaceLostPlanet(activeplayer.Id, MapController::GetCoordinate(location));

    ActionQueue& queue = game.RoundDescription.EnqueuedActions;
    // Queued without a test for a new kind, as this planet has only just come into the game.
    queue.PushFront(Do<ColonizeNewTypeAction>().With(&ColonizeNewTypeAction::PlanetType, PlanetType::Lost));
    CheckForAdjacentFederations(game.Map, activeplayer, location, messageManager);
    // Pushed last, so neighbours are offered their power before ColonizeNewTypeAction runs.
    queue.PushFront(OfferPowerAround(location));
    return Next::After(action, activeplayer);
}

Next CompletePlaceSpaceStationAction(Game& game, Player& activeplayer, IUlvarMessageManager& messageManager) {
    const ActionPtr action = game.RoundDescription.ActionToComplete;
    // Here too a negative reply declines, before any hex is looked up.
    if (game.RoundDescription.IntegerReply < 0) return Next::After(action, activeplayer);
    const int location = ChosenHex(game);
    Hex& hex = game.Map.Hexes[location];
    // Asks only whether there is a planet, so the hex of the lost planet is refused as well once
    // it has been placed.
    if (hex.Planet != PlanetType::None) throw RulesError("Can't build a space station on a planet");
    if (hex.HasSpaceStation) throw RulesError("Already have a space station here");
    QueueRangePrice(game, activeplayer, location);

    hex.HasSpaceStation = true;
    // The station makes the player owner of a hex without a structure. It is kept in
    // SpaceStationBitboard alone and not among the structures, so StrongestBuilding doesn't find
    // it when power is offered, and placing it offers none to others.
    hex.PrimaryOwner = activeplayer.Id;
    activeplayer.SpaceStationBitboard.turnOn(location);
    MapController::UpdatePowerLevel(game, location);
    messageManager.DisplayPlaceSpaceStation(activeplayer.Id, MapController::GetCoordinate(location));
    CheckForAdjacentFederations(game.Map, activeplayer, location, messageManager);
    return Next::After(action, activeplayer);
}

}  // namespace ulvar::ActionController
