/*
 * Describes a position in numbers at fixed places, in two forms. CountsFor fills one list of
 * counts from the view of a single player, which AsInputs scales into network inputs. FlagsFor
 * describes all players at once: a block for each hex in play, then one for each player in
 * PlayerOrder, then one for the game. Helpers write into a shared Places object, relative to the
 * start of their block. Trained weights depend on the places, so moving one makes them useless.
 */
#include "ai/search/PositionInputs.h"

#include "rules/board/MapController.h"
#include "rules/economy/PlayerController.h"

namespace ulvar::PositionInputs {
namespace {

/// Numbers or flags at places of their own.
template <class T>
class Places {
public:
    explicit Places(int count) : values_(static_cast<std::size_t>(count)) {}

    // A place outside the list throws.
    void Set(int place, T value) { values_.at(static_cast<std::size_t>(place)) = value; }
    // Works for counts but not for flags, since the elements of std::vector<bool> have no +=. It
    // compiles because no flags call it.
    void Add(int place) { values_.at(static_cast<std::size_t>(place)) += 1; }
    /// Marks one of `size` places. Values that have none, such as components of scenarios, are left out.
    void Mark(int first, int size, int value) {
        // This also lets callers pass -1 for something that was not found.
        if (value >= 0 && value < size) Set(first + value, 1);
    }
    template <class List>
    void MarkEach(int first, int size, const List& values) {
        for (int value : values) Mark(first, size, value);
    }
    // Moves the values out, so it has to be the last call.
    std::vector<T> Take() { return std::move(values_); }

private:
    std::vector<T> values_;
};

int RoundOfGame(const Game& game) { return std::max(0, game.CurrentRoundIndex); }

int IdOfBooster(const Game& game, const Player& player) {
    const int index = player.CurrentRoundBoosterIndex;
    // Turns the index into the booster's id; -1 stands for no booster and is left out by Mark.
    return index < 0 ? -1 : game.RoundBoosters.at(static_cast<std::size_t>(index)).Id;
}

/// Eight kinds of special actions, counted from 0.
int KindOfSpecialAction(const UlvarActionBase& action) {
    switch (action.Source) {
    case Source::Academy: return 0;
    case Source::PlanetaryInstitute:
    case Source::Faction: return 1;
    case Source::AdvancedTechTile:
        switch (static_cast<SpecificAdvancedTechTile>(action.FromTechTileId)) {
        case SpecificAdvancedTechTile::Action3Knowledge: return 2;
        case SpecificAdvancedTechTile::Action3Ore: return 3;
        case SpecificAdvancedTechTile::ActionQIC5Credit: return 4;
        default: return -1;
        }
    case Source::StandardTechTile: return 5;
    // A booster whose action is of type SelectAction is told apart from the others here, as in
    // MoveClass.
    case Source::RoundBooster: return action.Type == ActionType::SelectAction ? 6 : 7;
    default: return -1;
    }
}

std::vector<int> SpecialActionsLeft(const Player& player) {
    std::vector<int> kinds;
    for (const ActionPtr& action : player.AdditionalActions)
        if (!action->Exhausted) kinds.push_back(KindOfSpecialAction(*action));
    return kinds;
}

Bitboard Grown(const Bitboard& area) { return area | Bitboard::WithinOne(area); }

/// What counts are divided by, where that is not 1. Most stand one place before the count they were meant for, and
/// trained weights are used to it.
constexpr std::array<std::pair<int, double>, 30> usualCounts{
    {{13, 7.7},  {14, 2.7},  {15, 2.9},  {18, 2.1},  {19, 2.3},  {20, 1.5},  {21, 1.1},  {22, 1.4},
     {23, 1.2},  {33, 5.1},  {34, 1.5},  {35, 1.3},  {37, 2.3},  {41, 1.1},  {43, 1.3},  {87, 1.5},
     {95, 1.1},  {97, 1.1},  {99, 1.1},  {100, 1.1}, {118, 1.4}, {119, 1.4}, {123, 3.8}, {124, 2.7},
     {127, 5.1}, {128, 3.8}, {129, 1.1}, {131, 6.1}, {132, 4.6}, {133, 1.3}}};

// AsInputs takes this place out, so in the inputs everything behind it stands one place lower than
// in the counts.
constexpr int placeOfRound = 137;

/// Planets that nobody has settled, by how far away they are and how hard to live on.
void CountPlanetsInReach(const Game& game, const Player& player, Places<int>& counts) {
    constexpr int numBands = 4;
    constexpr int countsPerBand = 6;
    // The first band is everything within the basic range. Each later band is a ring one hex wide.
    // With a basic range of 1, the bands are distances 0 to 1, then 3, 4 and 5.
    Bitboard reached = Bitboard::WithinDistance(player.StartingPointsBitboard(), player.BasicRange);
    Bitboard band = reached;
    for (int i = 0; i < numBands; ++i) {
        // Six places for each band: first by colour distance for home kinds, then Vessa, then
        // Transdim. A Transdim planet in the second band counts at 93 + 6 + 5 = 104.
        const int first = 93 + countsPerBand * i;
        for (int hex : Hexes(band & game.Map.UnoccupiedPlanetBitboard)) {
            const PlanetType planet = game.Map.Hexes[hex].Planet;
            if (IsHomeKind(planet)) counts.Add(first + MapController::ColorDistance(player.HomePlanet, planet));
            if (planet == PlanetType::Vessa) counts.Add(first + 4);
            if (planet == PlanetType::Transdim) counts.Add(first + 5);
        }
        // The hexes just out of reach belong to no band.
        if (i == 0) reached = Grown(reached);
        band = Grown(reached) & ~reached;
        // Must follow the new band, so that the next ring starts outside it.
        reached |= band;
    }
}

/// How much power lies near the places from which the next federation can start.
void CountPowerNearby(const Game& game, const Player& player, Places<int>& counts) {
    // Places already in a federation are taken out both as starts and as power that can be found.
    const Bitboard free = player.StartingPointsBitboard() & ~player.FederationsBitboard;
    // Distances are cumulative, and a hex counts once for every start that reaches it. A lone hex
    // with power 2 adds 1 at 121, 125, 129 and 133. The sixteen places end at 135, just before the
    // number of players.
    for (int distance = 1; distance <= 4; ++distance)
        for (int start : Hexes(free))
            for (int hex : Hexes(free & (Bitboard::WithinDistance(start, distance) | Bitboard(start))))
                if (const int power = std::min(4, game.Map.Hexes[hex].PowerLevel); power > 0)
                    counts.Add(120 + 4 * (distance - 1) + power - 1);
}

void CountOwnThings(const Game& game, const Player& player, Places<int>& counts) {
    // Places 0 to 87 are about the player alone. The faction takes one of the first 14.
    counts.Mark(0, 14, +player.Faction);
    for (int i = 0; i < +Resource::COUNT; ++i) counts.Set(14 + i, player.Resources[i]);
    counts.Set(31 + player.BrainstoneLocation, 1);
    const auto income = PlayerController::NextRoundNonPowerIncome(game, player, false);
    for (int i = 0; i < 4; ++i) counts.Set(34 + i, income[i]);
    counts.Set(38, PlayerController::NextRoundPowerAmountIncome(game, player, false));
    counts.Set(39, PlayerController::NextRoundPowerTokenIncome(game, player));
    for (int area = 0; area < +ResearchArea::COUNT; ++area) counts.Set(40 + area, player.ResearchLevels[area]);
    counts.MarkEach(46, 9, player.StandardTechTileIds);
    counts.MarkEach(55, 15, player.AdvancedTechTileIds);
    counts.MarkEach(70, 8, SpecialActionsLeft(player));
    // Only ids 5 to 9 have a place here: booster 7 goes to 80. Lower ids, and -6 for no booster,
    // are left out.
    counts.Mark(78, 5, IdOfBooster(game, player) - 5);
    counts.Set(83, static_cast<int>(std::ranges::count(player.FederationsGreen, true)));
    counts.Set(84, player.HasPassed);
    counts.Set(85, static_cast<int>(player.PendingPowerGains.size()));
    counts.Set(86, player.TakenMainAction);
    counts.Set(87, player.VessaformersInVessaArea);
}

void CountOnBoard(const Game& game, const Player& player, Places<int>& counts) {
    const UlvarMap& map = game.Map;
    counts.Set(88, MapController::NumberOfStructuresInFederations(player));
    counts.Set(89, MapController::NumberOfDifferentPlanetTypes(map, player, true));
    counts.Set(90, MapController::NumberOfPlanetsOfType(map, player, PlanetType::Vessa, true));
    counts.Set(91, MapController::NumberOfOccupiedSectors(map, player));
    counts.Set(92, Bitboard::bitcount(MapController::GetSatelliteBitboard(player, map)));
    CountPlanetsInReach(game, player, counts);
    // Counts the player's vessaformers that stand on planets of one type.
    const auto vessaformersOn = [&](PlanetType planet) {
        return Bitboard::bitcount(player.VessaformerBitboard & map.PlanetTypeBitboards[planet]);
    };
    counts.Set(117, vessaformersOn(PlanetType::Transdim));
    counts.Set(118, vessaformersOn(PlanetType::Vessa));
    Bitboard opponents;
    for (const auto& [id, other] : game.Players)
        if (id != player.Id) opponents |= other.StructureBitboards[Structure::ALL];
    // Opposing structures within two steps of the player's starting points, all opponents
    // together.
    counts.Set(119, Bitboard::bitcount(opponents & Bitboard::WithinDistance(player.StartingPointsBitboard(), 2)));
    CountPowerNearby(game, player, counts);
}

void CountCommonThings(const Game& game, const Player& player, Places<int>& counts) {
    counts.Set(136, static_cast<int>(game.Players.size()));
    counts.Set(placeOfRound, RoundOfGame(game));
    counts.MarkEach(138, 6, game.EndScorings);
    // A tile of several rounds counts where it comes next.
    const auto scorings = std::span(game.RoundScorings).subspan(static_cast<std::size_t>(RoundOfGame(game)));
    // Three places for each tile: now, next round, or later. In round 2, tile 4 that comes in
    // round 5 is three rounds off and sets 144 + 12 + 2 = 158.
    for (int tile = 0; tile < 9; ++tile)
        if (const int rounds = IndexOf(scorings, tile); rounds >= 0)
            counts.Set(144 + 3 * tile + std::min(2, rounds), 1);
    // Here 1 means that the action can still be taken, while DescribeGame flags the exhausted
    // ones. The seven places before 178 leave no room for more power actions.
    for (int i = 0; const auto& action : game.PowerActions) counts.Set(171 + i++, !action->Exhausted);
    for (int i = 0; const auto& action : game.QICActions) counts.Set(178 + i++, !action->Exhausted);
    for (int area = 0; area < +ResearchArea::COUNT; ++area) {
        counts.Mark(181 + 9 * area, 9, game.StandardTechsOnResearchAreas[area]);
        counts.Mark(244 + 15 * area, 15, game.AdvancedTechsOnResearchAreas[area]);
    }
    counts.MarkEach(235, 9, game.StandardTechsOnFreeAreas);
    // Boosters, then the factions of the opponents, fill the end of the list. The highest place is
    // 344 + 13 = 357, so NumCounts must be larger than that.
    for (const RoundBooster& booster : game.RoundBoosters) counts.Mark(334, 10, booster.Id);
    for (const auto& [id, other] : game.Players)
        if (id != player.Id) counts.Mark(344, 14, +other.Faction);
}

/// What lies and stands on a hex, as flags from `first` on. Owners are places in the order of players.
void DescribeHex(const Game& game, const Hex& hex, int first, const std::vector<Guid>& order, Places<bool>& flags) {
    const int numPlayers = static_cast<int>(order.size());
    // Each kind has one flag for each player, from first + 20 on. An owner of -1 sets nothing.
    const auto markOwner = [&](int kind, int owner) { flags.Mark(first + 20 + kind * numPlayers, numPlayers, owner); };
    flags.Mark(first + 10, 10, game.Map.SectorIdByLocation[hex.Id]);
    // The index in the order, where the current player is 0, and not the seat.
    const int owner = IndexOf(order, hex.PrimaryOwner);
    // An occupied hex tells who and what stands on it, but not which planet it is.
    if (owner >= 0) {
        if (hex.Structure <= Structure::Academy) markOwner(+hex.Structure, owner);
        markOwner(5, IndexOf(order, hex.SecondaryOwner));
        if (hex.HasSpaceStation) markOwner(6, owner);
        if (hex.HasVessaformer) markOwner(7, owner);
        markOwner(9, owner);
        for (int other = 0; other < numPlayers; ++other)
            if (other != owner) markOwner(10, other);
    } else if (hex.Planet == PlanetType::None) {
        flags.Set(first + 9, true);
        // Kind 10 is set for everybody in empty space, and on an occupied hex for everybody but
        // its owner.
        for (int player = 0; player < numPlayers; ++player) markOwner(10, player);
    } else {
        flags.Set(first + (+hex.Planet <= 8 ? +hex.Planet : +hex.Planet - 1), true);
        for (int player = 0; player < numPlayers; ++player) {
            const PlanetType home = game.Players[order[static_cast<std::size_t>(player)]].HomePlanet;
            const int distance = hex.Planet == PlanetType::Vessa      ? 1
                                 : hex.Planet == PlanetType::Transdim ? 2
                                                                      : MapController::ColorDistance(hex.Planet, home);
            // A lost planet is nobody's kind.
            if (distance >= 0) flags.Set(first + 20 + 12 * numPlayers + player + 2 * distance, true);
        }
    }
    for (const Guid& member : hex.InFederations) flags.Set(first + 8 * numPlayers + IndexOf(order, member), true);
}

/// Which hexes are within so many steps of each player.
void DescribeReach(const Game& game, const std::vector<Guid>& order, Places<bool>& flags) {
    constexpr int mostSteps = 5;
    const int numPlayers = static_cast<int>(order.size());
    for (int player = 0; player < numPlayers; ++player) {
        Bitboard area = game.Players[order[static_cast<std::size_t>(player)]].StartingPointsBitboard();
        // The area grows after each round of the loop, so the flags for 0 steps show the starting
        // points themselves, and a hex once reached stays flagged for more steps.
        for (int steps = 0; steps <= mostSteps; ++steps, area = Grown(area)) {
            // Hexes must be walked in the same order and with the same stride as in FlagsFor, or
            // the flags land in another hex's block.
            int first = 0;
            for (int hex : game.Map.HexesInPlay) {
                // With 3 players, the player at index 1 and 2 steps, the flag is first + 20 + 17 *
                // 3 + 1 = first + 72.
                flags.Set(first + 20 + (15 + steps) * numPlayers + player, area.bitOn(hex));
                first += FlagsPerHex(numPlayers);
            }
        }
    }
}

void DescribePlayer(const Game& game, const Player& player, int first, Places<bool>& flags) {
    const auto& resources = player.Resources;
    // One flag for each exact amount. Credits above 30, and ore or knowledge above 15, set no
    // flag, whereas QIC and power are capped and share the last one.
    flags.Mark(first, 31, resources[Resource::Credits]);
    flags.Mark(first + 31, 16, resources[Resource::Ore]);
    flags.Mark(first + 47, 16, resources[Resource::Knowledge]);
    flags.Mark(first + 63, 7, std::min(6, resources[Resource::QIC]));
    flags.Mark(first + 70, 4, resources[Resource::Vessaformer]);
    // Four groups of 13. 15 tokens in Power2 are capped at 12 and set first + 74 + 13 + 12 = first
    // + 99.
    int bowl = first + 74;
    for (Resource power : {Resource::Power1, Resource::Power2, Resource::Power3, Resource::PowerVessa}) {
        flags.Mark(bowl, 13, std::min(12, resources[power]));
        bowl += 13;
    }
    // Shifted so that the Vessa area is place 0.
    flags.Mark(first + 126, 5, player.BrainstoneLocation - Player::BrainstoneInVessaArea);
    for (int area = 0; area < +ResearchArea::COUNT; ++area)
        flags.Mark(first + 131 + 6 * area, 6, player.ResearchLevels[area]);

    // From here on places are counted from the second part of the player's block.
    first += 167;
    flags.Mark(first, 9, resources[Resource::Mines]);
    flags.Mark(first + 9, 5, resources[Resource::TradingStations]);
    flags.Mark(first + 14, 4, resources[Resource::ResearchLabs]);
    flags.Set(first + 18, resources[Resource::PlanetaryInstitute] > 0);
    flags.Set(first + 19, resources[Resource::Academy1] > 0);
    flags.Set(first + 20, resources[Resource::Academy2] > 0);
    flags.Mark(first + 21, 14, +player.Faction);
    for (std::size_t i = 0; i < player.StandardTechTileIds.size(); ++i) {
        flags.Mark(first + 35, 9, player.StandardTechTileIds[i]);
        // A covered tile keeps its first flag and gets a second one, so having it and having
        // covered it stay apart.
        if (player.StandardTechTileCovered.at(i)) flags.Mark(first + 44, 9, player.StandardTechTileIds[i]);
    }
    constexpr std::array lastingTiles{0, 1, 2, 4, 6, 10, 12, 13, 14};
    // The place is the position in the list above: tile 6 goes to first + 57. Tiles not listed
    // give -1 and are left out.
    for (int tile : player.AdvancedTechTileIds) flags.Mark(first + 53, 9, IndexOf(lastingTiles, tile));
    flags.Mark(first + 62, 10, IdOfBooster(game, player));
    flags.Set(first + 72, player.TakenMainAction);
    flags.Set(first + 73, player.HasPassed);
    flags.Mark(first + 74, 4, std::min(3, static_cast<int>(std::ranges::count(player.FederationsGreen, true))));
    flags.Set(first + 78, !player.PendingPowerGains.empty());
    flags.MarkEach(first + 79, 8, SpecialActionsLeft(player));

    const auto markWithin = [&](int place, int least, int most, int count) {
        // Exactly one flag is set for each number, and the ends of the range take in whatever lies
        // beyond. With 8 to 18 at place 87, a count of 5 sets 87, 10 sets 89 and 21 sets 97.
        flags.Set(first + place + std::clamp(count, least, most) - least, true);
    };
    markWithin(87, 8, 18, MapController::NumberOfStructures(player));
    markWithin(98, 8, 18, MapController::NumberOfStructuresInFederations(player));
    markWithin(109, 1, 9, MapController::NumberOfDifferentPlanetTypes(game.Map, player, true));
    markWithin(118, 0, 7, MapController::NumberOfPlanetsOfType(game.Map, player, PlanetType::Vessa, true));
    markWithin(126, 4, 10, MapController::NumberOfOccupiedSectors(game.Map, player));
    // The last place is 167 + 133 + 25 = 325, so FlagsPerPlayer has to be at least 326.
    markWithin(133, 0, 25, Bitboard::bitcount(MapController::GetSatelliteBitboard(player, game.Map)));
}

/// Questions that are never thought about have no place.
int PlaceOf(QuestionKind question) {
    // Each comparison closes the gap of one left-out kind, so kinds behind both move down by two.
    // The left-out kinds themselves must not be asked for, as they would share a place with a
    // neighbour.
    return +question - (question > QuestionKind::EndTurn) - (question > QuestionKind::ExchangeBeforeBuying);
}

void DescribeGame(const Game& game, QuestionKind question, int first, Places<bool>& flags) {
    const int round = RoundOfGame(game);
    flags.Mark(first, 6, round);
    // Scorings are placed by how many rounds away they are, not by round number. In round 3, the
    // tile of round 5 is found from first + 6 + 18 on; groups past the last round stay empty.
    for (int i = 0; round + i <= Game::LastRound; ++i)
        flags.Mark(first + 6 + 9 * i, 9, game.RoundScorings.at(static_cast<std::size_t>(round + i)));
    for (int area = 0; area < +ResearchArea::COUNT; ++area) {
        flags.Mark(first + 60 + 9 * area, 9, game.StandardTechsOnResearchAreas[area]);
        flags.Mark(first + 123 + 15 * area, 15, game.AdvancedTechsOnResearchAreas[area]);
    }
    flags.MarkEach(first + 114, 9, game.StandardTechsOnFreeAreas);
    for (const RoundBooster& booster : game.RoundBoosters) {
        flags.Mark(first + 213, 10, booster.Id);
        // A second flag for boosters that nobody holds. An empty Guid as owner stands for that.
        if (booster.Owner == Guid()) flags.Mark(first + 223, 10, booster.Id);
    }
    for (int i = 0; const auto& action : game.PowerActions) flags.Set(first + 233 + i++, action->Exhausted);
    for (int i = 0; const auto& action : game.QICActions) flags.Set(first + 240 + i++, action->Exhausted);
    // Three flags for each token: none, one, or at least two left. Token 4 with three left sets
    // first + 243 + 12 + 2 = first + 257.
    for (int token = 0; token < 6; ++token)
        flags.Mark(first + 243 + 3 * token, 3,
                   std::min(2, game.FederationTilesLeft.at(static_cast<std::size_t>(token))));
    flags.Set(first + 261 + PlaceOf(question), true);
    flags.MarkEach(first + 290, 6, game.EndScorings);
}

}  // namespace

std::vector<int> CountsFor(const Game& game, const Player& player) {
    Places<int> counts(NumCounts);
    CountOwnThings(game, player, counts);
    CountOnBoard(game, player, counts);
    CountCommonThings(game, player, counts);
    return counts.Take();
}

// Expects the whole list from CountsFor and returns it one entry shorter. The scaled places all
// lie below placeOfRound, so taking the round out does not shift them.
std::vector<float> AsInputs(std::span<const int> counts) {
    std::vector<float> inputs(counts.begin(), counts.end());
    for (const auto& [place, usual] : usualCounts)
        inputs.at(static_cast<std::size_t>(place)) /= static_cast<float>(usual);
    inputs.erase(inputs.begin() + placeOfRound);
    return inputs;
}

// Must agree with the strides in FlagsFor: after the hexes and players, exactly FlagsOfGame places
// remain for DescribeGame.
int NumFlags(const Game& game) {
    const int numPlayers = static_cast<int>(game.Players.size());
    return static_cast<int>(game.Map.HexesInPlay.size()) * FlagsPerHex(numPlayers) + numPlayers * FlagsPerPlayer +
           FlagsOfGame;
}

std::vector<Guid> PlayerOrder(const Game& game) {
    // The current player comes first, then those still in the round as their turns follow, then
    // those who passed, in the order of passing. With turns A, B, C, D, C to move and A passed,
    // the order is C, D, B, A.
    std::vector<Guid> order{game.CurrentPlayer};
    const std::vector<Guid>& turns = game.CurrentPlayerOrder;
    const auto current = static_cast<std::size_t>(std::max(0, IndexOf(turns, game.CurrentPlayer)));
    for (std::size_t i = 1; i < turns.size(); ++i)
        if (const Guid& next = turns[(current + i) % turns.size()]; !game.Players[next].HasPassed)
            order.push_back(next);
    // The current player may have passed too, and is already in the list.
    for (const Guid& passed : game.PassedPlayerOrder)
        if (passed != game.CurrentPlayer) order.push_back(passed);
    // The blocks of flags are counted by players, so a wrong number here would shift everything
    // behind.
    if (order.size() != game.Players.size()) throw RulesError("Missing player?");
    return order;
}

std::vector<bool> FlagsFor(const Game& game, QuestionKind question) {
    const std::vector<Guid> order = PlayerOrder(game);
    Places<bool> flags(NumFlags(game));
    int first = 0;
    for (int hex : game.Map.HexesInPlay) {
        DescribeHex(game, game.Map.Hexes[hex], first, order, flags);
        first += FlagsPerHex(static_cast<int>(order.size()));
    }
    // Writes into the hex blocks once more, starting again from place 0, and so leaves first
    // untouched.
    DescribeReach(game, order, flags);
    for (const Guid& player : order) {
        DescribePlayer(game, game.Players[player], first, flags);
        first += FlagsPerPlayer;
    }
    DescribeGame(game, question, first, flags);
    return flags.Take();
}

}  // namespace ulvar::PositionInputs
