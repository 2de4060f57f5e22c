/*
 * Works out a second time what the game stores twice, and throws std::logic_error at the first
 * difference. ReadBoard builds a Board from the hexes alone, and CheckMap and CheckHoldings
 * compare the stored bitboards with it. The checks of resources then count buildings in those
 * bitboards, so they come after CheckHoldings. The remaining checks compare scores, tiles, tokens,
 * abilities, rankings and the order of play. The game itself is only read.
 */
#include "rules/engine/Consistency.h"

#include <sstream>

namespace ulvar {
namespace {

template <class T>
void Say(std::ostream& text, const T& part) {
    if constexpr (std::is_enum_v<T>)
        text << NameOf(part);
    else
        text << part;
}

// Chosen over the template for a player, so a player passed as a part becomes the opening of the
// message, with name and faction.
void Say(std::ostream& text, const Player& player) { text << player.Name << " (" << NameOf(player.Faction) << "): "; }

/// The parts make the text; nothing is put together while all is well.
template <class... Parts>
void Expect(bool holds, const Parts&... parts) {
    if (holds) return;
    std::ostringstream text;
    text << "Inconsistent game: ";
    (Say(text, parts), ...);
    // Leaves the whole check, so later checks may count on what earlier ones have established.
    throw std::logic_error(text.str());
}

template <class... Parts>
void ExpectEqual(int found, int expected, const Parts&... parts) {
    Expect(found == expected, parts..., ": ", found, " instead of ", expected);
}

template <class... Parts>
void ExpectSame(const Bitboard& found, const Bitboard& expected, const Parts&... parts) {
    if (found == expected) return;
    // Names one hex on which the two sets differ. If that hex is in the found set it is there
    // wrongly, otherwise it is lacking.
    const int hex = Bitboard::bitscan(found ^ expected);
    Expect(false, parts..., found.bitOn(hex) ? " wrongly hold hex " : " lack hex ", hex);
}

// The board: every set of hexes must be what the hexes themselves say.

/// What a player has on the board, hex by hex.
struct Holdings {
    // The entry for ALL stays empty while the hexes are read; CheckHoldings fills it from the
    // others.
    EnumArray<Structure, Bitboard, 6> Structures;
    Bitboard SpaceStations;
    Bitboard Vessaformers;
    Bitboard SecondMines;
    Bitboard Federations;
};

struct Board {
    EnumArray<PlanetType, Bitboard, 11> Planets;
    EnumArray<int, Bitboard, 6> PowerLevels;
    Bitboard InPlay;
    Bitboard Unoccupied;
    /// In seat order.
    std::vector<Holdings> Players;
};

// A space station counts 1 and an empty hex 0. A building counts what its owner's table says, plus
// 1 on the home planet if the owner has that bonus: a level of 2 becomes 3. A second mine on the
// hex adds nothing.
int PowerLevelOf(const Hex& hex, const Game& game) {
    if (hex.Structure == Structure::None) return hex.HasSpaceStation ? 1 : 0;
    const Player& owner = game.Players[hex.PrimaryOwner];
    const bool atHome = owner.PlanetTypeBonus && hex.Planet == owner.HomePlanet;
    return owner.StructurePowerLevels[hex.Structure] + (atHome ? 1 : 0);
}

void ReadPlanet(Board& board, const Hex& hex, int id) {
    // Space may hold a station but no building or Vessaformer; for planets it is the other way
    // round.
    if (hex.Planet == PlanetType::None) {
        Expect(hex.Structure == Structure::None && !hex.HasVessaformer, "Hex ", id, " has a building in space");
        return;
    }
    Expect(!hex.HasSpaceStation, "Hex ", id, " has a space station on a planet");
    board.Planets[hex.Planet].turnOn(id);
    board.Planets[PlanetType::ALL].turnOn(id);
    // A Vessaformer gives its hex an owner too, so a planet with nothing but a Vessaformer is not
    // unoccupied.
    if (hex.PrimaryOwner.IsEmpty()) board.Unoccupied.turnOn(id);
}

void ReadHoldings(Board& board, const Hex& hex, int id, const Game& game) {
    const auto holdingsOf = [&](const Guid& player) -> Holdings& {
        // Holdings are found by seat, the place in PlayerGuidsSorted. An owner who isn't in that
        // list is reported before the index is used.
        const int seat = IndexOf(game.PlayerGuidsSorted, player);
        Expect(seat >= 0, "Hex ", id, " belongs to nobody in this game");
        return board.Players[static_cast<std::size_t>(seat)];
    };
    const bool isHeld = hex.Structure != Structure::None || hex.HasVessaformer || hex.HasSpaceStation;
    // Owner and content must come together: neither an owned hex without anything on it nor a
    // building without an owner passes.
    Expect(isHeld == !hex.PrimaryOwner.IsEmpty(), "Hex ", id, " has an owner without a building, or the reverse");
    if (isHeld) {
        Holdings& owner = holdingsOf(hex.PrimaryOwner);
        if (hex.Structure != Structure::None) owner.Structures[hex.Structure].turnOn(id);
        if (hex.HasVessaformer) owner.Vessaformers.turnOn(id);
        if (hex.HasSpaceStation) owner.SpaceStations.turnOn(id);
    }
    if (!hex.SecondaryOwner.IsEmpty()) {
        Holdings& settler = holdingsOf(hex.SecondaryOwner);
        settler.SecondMines.turnOn(id);
        // A second mine is also an ordinary mine of its owner, so it goes into both sets. The
        // building of the primary owner stays recorded as well.
        settler.Structures[Structure::Mine].turnOn(id);
    }
    for (const Guid& player : hex.InFederations) {
        Holdings& member = holdingsOf(player);
        // The set can't show duplicates, so a player listed twice for one hex has to be caught
        // before the bit is turned on.
        Expect(member.Federations.bitOff(id), "Hex ", id, " names a player's federation twice");
        member.Federations.turnOn(id);
    }
}

Board ReadBoard(const Game& game) {
    Board board;
    board.Players.resize(game.PlayerGuidsSorted.size());
    for (int id : Hexes(game.Map.InPlayBitboard)) {
        const Hex& hex = game.Map.Hexes[id];
        Expect(hex.InPlay && hex.Id == id, "Hex ", id, " does not know its place");
        // Compared before the stored level serves as an index on the next line.
        ExpectEqual(hex.PowerLevel, PowerLevelOf(hex, game), "Power level of hex ", id);
        board.PowerLevels[hex.PowerLevel].turnOn(id);
        ReadPlanet(board, hex, id);
        ReadHoldings(board, hex, id, game);
    }
    return board;
}

void CheckMap(const UlvarMap& map, const Board& board) {
    // Includes the entry for ALL, which ReadPlanet fills along with the planet's own type.
    for (int type = 0; type < board.Planets.size(); ++type)
        ExpectSame(map.PlanetTypeBitboards[type], board.Planets[type], static_cast<PlanetType>(type), " planets");
    ExpectSame(map.UnoccupiedPlanetBitboard, board.Unoccupied, "Unoccupied planets");
    // Hexes that never held anything are in none of these sets.
    for (int level = 1; level < board.PowerLevels.size(); ++level)
        ExpectSame(map.PowerLevelBitboards[level], board.PowerLevels[level], "Hexes of power level ", level);
}

// Changes the holdings it is given, since the union of all buildings is made here. The second loop
// runs up to and including ALL and so checks that union too.
void CheckHoldings(const Player& player, Holdings& holdings) {
    for (int structure = 0; structure < +Structure::ALL; ++structure)
        holdings.Structures[Structure::ALL] |= holdings.Structures[structure];
    for (int structure = 0; structure <= +Structure::ALL; ++structure)
        ExpectSame(player.StructureBitboards[structure], holdings.Structures[structure], player, "buildings of kind ",
                   static_cast<Structure>(structure));
    ExpectSame(player.SpaceStationBitboard, holdings.SpaceStations, player, "space stations");
    ExpectSame(player.VessaformerBitboard, holdings.Vessaformers, player, "Vessaformers");
    ExpectSame(player.SecondaryMineBitboard, holdings.SecondMines, player, "second mines");
    ExpectSame(player.FederationsBitboard, holdings.Federations, player, "federations");
}

// What a player has

void CheckResources(const Player& player, const UlvarMap& map) {
    for (int resource = 0; resource < +Resource::COUNT; ++resource) {
        const int amount = player.Resources[resource];
        // Both ends count: an amount may be zero or exactly the maximum, but not beyond.
        Expect(amount >= 0 && amount <= Player::ResourceMaximums[resource], player, amount, " ",
               static_cast<Resource>(resource));
    }

    const auto buildings = [&](Structure kind) { return Bitboard::bitcount(player.StructureBitboards[kind]); };
    // The mine on a lost planet comes from no stock. A second mine there does.
    const Bitboard uncounted = player.StructureBitboards[Structure::Mine] & map.PlanetTypeBitboards[PlanetType::Lost] &
                               ~player.SecondaryMineBitboard;
    // With 5 mines on the board, one of them a first mine on a lost planet, the counter must say
    // 4. If that one is a second mine, the counter must say 5.
    ExpectEqual(player.Resources[Resource::Mines], buildings(Structure::Mine) - Bitboard::bitcount(uncounted), player,
                "mines");
    // Academies have two counters but share one set of hexes, so only the sum can be compared.
    ExpectEqual(player.Resources[Resource::Academy1] + player.Resources[Resource::Academy2],
                buildings(Structure::Academy), player, "academies");
    for (Structure kind : {Structure::TradingStation, Structure::ResearchLab, Structure::PlanetaryInstitute})
        ExpectEqual(player.Resources[CounterOf(kind)], buildings(kind), player, kind);
}

void CheckScore(const Player& player) {
    const UlvarScoreDetail& detail = player.ScoreDetail;
    // Points from a new source need a part of their own in this sum, or every game that awards
    // them will fail here.
    const int sum = detail.InitialScore + detail.RoundBonusScore + detail.RoundBoosterScore +
                    detail.PassiveChargeScore + detail.FederationsScore + detail.AdvancedTechScore +
                    detail.StandardTechScore + detail.QICActionScore + detail.FactionScore + detail.VessaTrackScore +
                    detail.ChallengeScore;
    ExpectEqual(static_cast<int>(player.Score), sum, player, "score");
}

void CheckTiles(const Player& player, const Game& game) {
    // The two lists run side by side: the mark at a place belongs to the tile at the same place.
    ExpectEqual(static_cast<int>(player.StandardTechTileCovered.size()),
                static_cast<int>(player.StandardTechTileIds.size()), player, "marks on standard tech tiles");
    for (std::size_t i = 0; i < player.StandardTechTileIds.size(); ++i) {
        const int id = player.StandardTechTileIds[i];
        Expect(Contains(game.StandardTechsOnResearchAreas, id) || Contains(game.StandardTechsOnFreeAreas, id), player,
               "standard tech tile ", id, " is not in the game");
        // IndexOf finds the first place, so a tile held twice fails at its second: in 4, 7, 4 the
        // last one is found at 0 instead of 2.
        ExpectEqual(IndexOf(player.StandardTechTileIds, id), static_cast<int>(i), player, "place of tech tile ", id);
    }
    for (int id : player.AdvancedTechTileIds) {
        Expect(!Contains(game.AdvancedTechsOnResearchAreas, id), player, "advanced tech tile ", id,
               " still lies on the table");
        // Counts over all players, this one included. Exactly one means that nobody else has the
        // tile and that this player doesn't have it twice.
        int owners = 0;
        for (const auto& [other, owner] : game.Players)
            owners += static_cast<int>(std::ranges::count(owner.AdvancedTechTileIds, id));
        ExpectEqual(owners, 1, "Owners of advanced tech tile ", id);
    }
}

/// Every top level and every advanced tile has turned over one token.
void CheckTokens(const Player& player, const Game& game) {
    ExpectEqual(static_cast<int>(player.FederationsGreen.size()), static_cast<int>(player.FederationTileIds.size()),
                player, "sides of federation tokens");
    int turnedOver = 0;
    for (std::size_t i = 0; i < player.FederationTileIds.size(); ++i) {
        // The ids of federation tiles are indexes into AllFederations, and at() throws for one
        // that is out of range.
        const Federation& token = *game.AllFederations.at(static_cast<std::size_t>(player.FederationTileIds[i]));
        Expect(token.StartsGreen || !player.FederationsGreen[i], player, "token ", token.Id, " can't be green");
        // Only a token that started green can have been turned over. One that never was green
        // counts for nothing, since it can't have paid for anything.
        turnedOver += token.StartsGreen && !player.FederationsGreen[i];
    }
    // A player with two tracks at level 5 and one advanced tile must have turned over three
    // tokens.
    const auto topLevels = static_cast<int>(std::ranges::count(player.ResearchLevels, 5));
    ExpectEqual(turnedOver, topLevels + static_cast<int>(player.AdvancedTechTileIds.size()), player,
                "federation tokens turned over");
}

/// What the research tracks, the faction and the institute make of a player's abilities and prices. While rewards and
/// payments wait in the queue, these may not have arrived yet.
void CheckAbilities(const Player& player, const Game& game) {
    // The four tables are indexed by research level, 0 to 5. At level 3 of VessaProject a player
    // has 2 Vessaformers in all and pays 4 tokens for a project. A change to the rewards of a
    // track has to be made here as well.
    constexpr int vessaformers[] = {0, 1, 1, 2, 3, 3};
    constexpr int projectCosts[] = {0, 6, 6, 4, 3, 3};
    constexpr int stepCosts[] = {3, 3, 2, 1, 1, 1};
    constexpr int ranges[] = {1, 1, 2, 2, 3, 4};
    const auto level = [&](ResearchArea area) { return player.ResearchLevels[area]; };
    const bool hasInstitute = player.Resources[Resource::PlanetaryInstitute] > 0;

    // What stood on a destroyed planet is lost.
    if (game.DestroyedPlanetLocations.empty())
        ExpectEqual(player.Resources[Resource::Vessaformer] + player.VessaformersInVessaArea +
                        Bitboard::bitcount(player.VessaformerBitboard),
                    vessaformers[level(ResearchArea::VessaProject)], player, "Vessaformers in all places");
    ExpectEqual(player.StartVessaProjectAction->Cost, projectCosts[level(ResearchArea::VessaProject)], player,
                "tokens for a Vessa project");
    ExpectEqual(player.TerraformingStepCost, stepCosts[level(ResearchArea::Terraforming)], player,
                "ore for a terraforming step");
    // The tile adds 1 as a bool turned into an int: level 2 of Navigation gives 2, and 3 with the
    // tile.
    ExpectEqual(player.BasicRange,
                ranges[level(ResearchArea::Navigation)] +
                    Contains(player.StandardTechTileIds, +SpecificStandardTechTile::Range1),
                player, "range");
    ExpectEqual(player.SpendPowerValue, player.Faction == Faction::Vevizo && hasInstitute ? 2 : 1, player,
                "value of power");
    ExpectEqual(player.FederationPowerLevel, player.Faction == Faction::Zerid && hasInstitute ? 6 : 7, player,
                "power level of a federation");
    // Each advanced tile covers one standard tile, so the marks and the advanced tiles must be
    // equal in number.
    ExpectEqual(static_cast<int>(std::ranges::count(player.StandardTechTileCovered, true)),
                static_cast<int>(player.AdvancedTechTileIds.size()), player, "covered tech tiles");

    // The payment must be the first follow-up of an upgrade. Its type is tested before the cast,
    // which is only reached for a SpendResource action. A price in the action that differs from
    // the player's current cost shows up here.
    const auto checkPrice = [&](const UlvarActionBase& upgrade, const ResourceList& price) {
        const ActionPtr& payment = upgrade.FollowUpActions.at(0);
        Expect(
            payment->Type == ActionType::SpendResource && As<SpendResourceAction>(payment).ResourcesAndAmounts == price,
            player, "wrong price of ", upgrade.Type);
    };
    checkPrice(*player.BuildResearchLabAction, player.ResearchLabCost);
    checkPrice(*player.BuildPlanetaryInstituteAction, player.PlanetaryInstituteCost);
    checkPrice(*player.BuildAcademyAction, player.AcademyCost);
}

// What players share

void CheckResearch(const Game& game) {
    for (int area = 0; area < +ResearchArea::COUNT; ++area) {
        const Game::RankingsOfArea& rankings = game.ResearchRankings[area];
        std::size_t ranked = 0;
        // The total equals the number of players and each player is found at their own level
        // below. Together this proves that nobody is ranked twice or at a second level. The top
        // level has room for one player.
        for (const std::vector<Guid>& level : rankings) ranked += level.size();
        Expect(ranked == game.Players.size() && rankings[5].size() <= 1, "Ranking in ",
               static_cast<ResearchArea>(area));
        for (const auto& [id, player] : game.Players)
            Expect(Contains(rankings.at(static_cast<std::size_t>(player.ResearchLevels[area])), id), player,
                   "level in ", static_cast<ResearchArea>(area));
    }
}

/// There are as many tokens of one kind as of any other, wherever they are.
void CheckTokenSupply(const Game& game) {
    // Sized to include the challenge kinds, so that players who hold such tokens can be counted.
    // The comparison at the end covers only the standard kinds.
    std::array<int, +SpecificFederation::COUNT_WITH_CHALLENGES> tokens{};
    const auto add = [&](int id, int count) { tokens.at(static_cast<std::size_t>(id)) += count; };
    for (int id = 0; int left : game.FederationTilesLeft) {
        Expect(left >= 0, "Federation tokens ", id, ": ", left);
        add(id++, left);
    }
    // A negative value means that no token lies there.
    if (game.TerraformingFederation >= 0) add(game.TerraformingFederation, 1);
    for (const auto& [playerId, player] : game.Players)
        for (int id : player.FederationTileIds) add(id, 1);
    // Kind 0 is the measure for the others. If 3 tokens of it are found in the supply and with
    // players, every other standard kind must come to 3 as well.
    for (int id = 1; id < +SpecificFederation::STANDARD_COUNT; ++id)
        ExpectEqual(tokens[static_cast<std::size_t>(id)], tokens[0], "Federation tokens ", id);
}

void CheckBoosters(const Game& game) {
    for (const auto& [id, player] : game.Players) {
        // Ownership is stored on both sides, as the booster's owner and as the player's index. A
        // negative index means that the player holds none, and then no booster may name the
        // player.
        const int owned = static_cast<int>(std::ranges::count(game.RoundBoosters, id, &RoundBooster::Owner));
        const int held = player.CurrentRoundBoosterIndex;
        ExpectEqual(owned, held < 0 ? 0 : 1, player, "round boosters");
        Expect(held < 0 || game.RoundBoosters.at(static_cast<std::size_t>(held)).Owner == id, player,
               "holds somebody else's round booster");
    }
}

void CheckOrder(const Game& game) {
    for (const auto& [id, player] : game.Players) {
        // Before the first round, while the round index is negative, players may still be missing
        // from the order.
        Expect(Contains(game.CurrentPlayerOrder, id) || game.CurrentRoundIndex < 0, player, "not in the order of play");
        // Holds in both directions: whoever is in the passed order is marked as passed, and
        // whoever is marked is in it.
        Expect(Contains(game.PassedPlayerOrder, id) == player.HasPassed, player, "passed and did not pass");
    }
}

}  // namespace

void CheckConsistency(const Game& game) {
    Board board = ReadBoard(game);
    CheckMap(game.Map, board);
    for (std::size_t seat = 0; seat < board.Players.size(); ++seat) {
        // ReadBoard filled the holdings by the same list of seats, so one index serves for both
        // the player and what the hexes say.
        const Player& player = game.Players[game.PlayerGuidsSorted[seat]];
        CheckHoldings(player, board.Players[seat]);
        CheckResources(player, game.Map);
        CheckScore(player);
        CheckTiles(player, game);
        CheckTokens(player, game);
        if (game.RoundDescription.EnqueuedActions.empty()) CheckAbilities(player, game);
    }
    CheckResearch(game);
    CheckTokenSupply(game);
    CheckBoosters(game);
    CheckOrder(game);
}

}  // namespace ulvar
