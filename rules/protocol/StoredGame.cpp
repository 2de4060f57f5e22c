/*
 * Writes a Game as JSON text and reads it back, refusing one whose parts do not fit together. Both
 * ways of reading, LoadGame and the form for a TypeNamed<Game>, set OnlyNamedValues while they
 * read and then hand the game to ArrangeAndCheck. That puts the players in seat order first,
 * because the later seat check compares the two orders, and then checks the map, the components
 * and the players. Indexes are checked against the lists they point into, and the first failed
 * check ends the loading with a JsonError that names the part.
 */
#include "rules/protocol/StoredGame.h"

#include "rules/model/ActionRecordList.h"
#include "rules/model/HistoryEntries.h"
#include "rules/model/JsonForm.h"

namespace ulvar {

template json::Kinds<UlvarActionBase> json::KindsOf();
template json::Kinds<PreconditionBase> json::KindsOf();
ULVAR_JSON(Game)

namespace {

void Require(bool condition, std::string_view subject) {
    if (!condition) throw JsonError("This game cannot be played: " + std::string(subject) + " is damaged");
}

// The lowest number is allowed and the end is not: from -1 to an end of 3, the numbers -1, 0, 1
// and 2 pass. An empty list passes.
template <class List>
bool AllWithin(const List& numbers, int lowest, std::size_t end) {
    // Without the cast the int would be converted to unsigned for the comparison, and -1 would
    // count as a huge number and fail.
    return std::ranges::all_of(numbers, [&](int number) { return number >= lowest && number < static_cast<int>(end); });
}

template <class List>
bool NoneMissing(const List& records) {
    return !Contains(records, nullptr);
}

/// Whether each component lies at the index that is its Id.
template <class T>
bool IsIndexedById(const std::vector<std::shared_ptr<T>>& components) {
    int id = 0;
    // The count moves on only for a component that is there, and the search stops at the first
    // mismatch, so id equals the index throughout. Ids 0, 1, 2 pass; 0, 2 fails at the second.
    return std::ranges::all_of(components, [&](const auto& component) { return component && component->Id == id++; });
}

bool IsPrice(const ResourceList& price) {
    return std::ranges::all_of(price,
                               [](const ResourceAndAmount& part) { return part.Amount >= 0 && part.Amount < 100; });
}

void CheckMap(const UlvarMap& map) {
    for (int id = 0; id < UlvarMap::NUM_HEXES; ++id) {
        const Hex& hex = map.Hexes[id];
        // A hex out of play may carry another Id, but its neighbours and power level must be in
        // range all the same. The power level has to be an index into PowerLevelBitboards.
        Require((hex.Id == id || !hex.InPlay) && AllWithin(hex.Neighbors, 0, UlvarMap::NUM_HEXES) &&
                    hex.PowerLevel >= 0 && hex.PowerLevel < map.PowerLevelBitboards.size(),
                "a hex");
    }
    Require(AllWithin(map.HexesInPlay, 0, UlvarMap::NUM_HEXES), "HexesInPlay");
    Require(AllWithin(map.SectorLocationsInPlay, 0, UlvarMap::NUM_SECTORS), "SectorLocationsInPlay");
    Require(AllWithin(map.SectorIdByLocation, -1, UlvarMap::NUM_SECTORS), "SectorIdByLocation");
    Require(AllWithin(map.SectorRotations, 0, 6), "SectorRotations");
}

void CheckPlayer(const Game& game, const Player& player) {
    Require(+player.Faction >= 0 && player.Faction <= Faction::None, "Faction");
    // Steps through the enum by number, both ends included, so the resources from Mines to
    // Academy2 must stay next to each other and each needs an entry in ResourceMaximums.
    for (Resource counter = Resource::Mines; counter <= Resource::Academy2; counter = Resource(+counter + 1))
        Require(player.Resources[counter] >= 0 && player.Resources[counter] <= Player::ResourceMaximums[counter],
                "the number of buildings");
    Require(player.BrainstoneLocation >= Player::BrainstoneInVessaArea && player.BrainstoneLocation <= 2,
            "BrainstoneLocation");
    Require(player.SpendPowerValue >= 1 && player.SpendPowerValue <= 2, "SpendPowerValue");
    Require(player.BasicRange >= 0 && player.BasicRange < 100, "BasicRange");
    Require(player.TerraformingStepCost >= 1 && player.TerraformingStepCost < 100, "TerraformingStepCost");
    // No hex counts more than 5, and the bonus for planets of the home kind adds one.
    Require(AllWithin(player.StructurePowerLevels, 0, player.PlanetTypeBonus ? 5 : 6), "StructurePowerLevels");
    Require(IsPrice(player.MineCost) && IsPrice(player.StandardTradingStationCost) &&
                IsPrice(player.DiscountedTradingStationCost) && IsPrice(player.ResearchLabCost) &&
                IsPrice(player.PlanetaryInstituteCost) && IsPrice(player.AcademyCost),
            "the price of a building");
    // Levels run from 0 to 5, matching the six entries that CheckComponents demands of each list
    // in ResearchRankActions.
    Require(AllWithin(player.ResearchLevels, 0, 6), "ResearchLevels");
    // The first two lists run in parallel, with a covered flag for each standard tile, so their
    // sizes must agree.
    Require(player.StandardTechTileIds.size() == player.StandardTechTileCovered.size() &&
                AllWithin(player.StandardTechTileIds, 0, game.AllStandardTechTiles.size()) &&
                AllWithin(player.AdvancedTechTileIds, 0, game.AllAdvancedTechTiles.size()),
            "the list of tech tiles");
    Require(player.FederationTileIds.size() == player.FederationsGreen.size() &&
                AllWithin(player.FederationTileIds, 0, game.AllFederations.size()),
            "the list of federation tokens");
    // The single index is wrapped in an array so that AllWithin can compare it as a signed number.
    // With three boosters, -1 to 2 pass.
    Require(AllWithin(std::array{player.CurrentRoundBoosterIndex}, -1, game.RoundBoosters.size()),
            "CurrentRoundBoosterIndex");

    Require(player.BuildMineAction && player.BuildTradingStationAction && player.BuildResearchLabAction &&
                player.BuildPlanetaryInstituteAction && player.BuildAcademyAction && player.AdvanceResearchAction &&
                player.StartVessaProjectAction && player.AcceptPowerAction && player.BurnPowerAction &&
                player.FormFederationAction && player.VessaPhaseAction,
            "a standard action");
    Require(NoneMissing(player.AdditionalActions) && NoneMissing(player.ExchangeActions) &&
                NoneMissing(player.AdditionalIncomeActions),
            "a list of actions");
    for (const auto& [type, actions] : player.TriggerActions) Require(NoneMissing(actions), "TriggerActions");
}

void CheckSeats(const Game& game) {
    // Compares ids, order and length at once. A seat that is unknown, missing or listed twice
    // fails, as does an order that differs from that of Players, which is why ArrangeSeats has to
    // run before.
    Require(std::ranges::equal(game.Players, game.PlayerGuidsSorted, {}, &std::pair<Guid, Player>::first),
            "PlayerGuidsSorted");
    // Asks only that each id belongs to a player; the list may be empty or hold just some of the
    // players.
    const auto areSeats = [&](const std::vector<Guid>& ids) {
        return std::ranges::all_of(ids, [&](const Guid& id) { return game.Players.Contains(id); });
    };
    Require(areSeats(game.CurrentPlayerOrder) && areSeats(game.PassedPlayerOrder), "the order of players");
    Require(areSeats(game.AwaitingInputFromPlayers) && areSeats(game.AwaitingEndTurnFromPlayers),
            "the list of awaited players");
    for (const Game::RankingsOfArea& levels : game.ResearchRankings)
        Require(std::ranges::all_of(levels, areSeats), "ResearchRankings");
    for (const auto& [id, player] : game.Players) {
        Require(player.Id == id, "a player's Id");
        CheckPlayer(game, player);
    }
}

void CheckComponents(const Game& game) {
    // This has to come first: it refuses null entries, and the checks of tiles, tokens and
    // scorings below follow those pointers without a test.
    Require(IsIndexedById(game.AllStandardTechTiles) && IsIndexedById(game.AllAdvancedTechTiles) &&
                IsIndexedById(game.AllFederations) && IsIndexedById(game.AllRoundScorings) &&
                IsIndexedById(game.AllEndScorings),
            "the list of components");
    Require(AllWithin(game.RoundScorings, 0, game.AllRoundScorings.size()), "RoundScorings");
    Require(AllWithin(game.EndScorings, 0, game.AllEndScorings.size()), "EndScorings");
    // Only the places of advanced tiles may hold -1; each place of a standard tile must name a
    // tile.
    Require(AllWithin(game.StandardTechsOnResearchAreas, 0, game.AllStandardTechTiles.size()) &&
                AllWithin(game.StandardTechsOnFreeAreas, 0, game.AllStandardTechTiles.size()) &&
                AllWithin(game.AdvancedTechsOnResearchAreas, -1, game.AllAdvancedTechTiles.size()),
            "the place of a tech tile");
    const auto canBeTaken = [](const auto& tile) { return tile->ActionWhenTaken != nullptr; };
    Require(std::ranges::all_of(game.AllStandardTechTiles, canBeTaken) &&
                std::ranges::all_of(game.AllAdvancedTechTiles, canBeTaken),
            "a tech tile");
    Require(
        std::ranges::all_of(game.AllFederations, [](const auto& token) { return token->BonusResources != nullptr; }),
        "a federation token");
    Require(
        std::ranges::all_of(game.RoundBoosters, [](const auto& booster) { return booster.IncomeAction != nullptr; }),
        "a round booster");
    // It would bring itself about again and again.
    Require(std::ranges::none_of(
                game.AllRoundScorings,
                [](const auto& scoring) { return Contains(scoring->TriggerActionTypes, ActionType::GainResource); }),
            "a round scoring");
    Require(game.FederationTilesLeft.size() <= game.AllFederations.size(), "FederationTilesLeft");
    Require(AllWithin(std::array{game.TerraformingFederation}, -1, game.AllFederations.size()),
            "TerraformingFederation");
    Require(
        game.ResearchRankActions.size() == 6 &&
            std::ranges::all_of(game.ResearchRankActions, [](const ActionList& levels) { return levels.size() == 6; }),
        "ResearchRankActions");
    // The log has one entry for each action, so an index valid in one list is valid in the other.
    Require(NoneMissing(game.PowerActions) && game.PowerActionUsedLog.size() == game.PowerActions.size(),
            "PowerActions");
    Require(NoneMissing(game.QICActions) && game.QICActionUsedLog.size() == game.QICActions.size(), "QICActions");
}

/// Older files lack the order of the seats, or keep the players in another one.
void ArrangeSeats(Game& game) {
    std::vector<Guid>& seats = game.PlayerGuidsSorted;
    // Without a stored order, the order in which Players holds its entries becomes the seat order,
    // and the sort below changes nothing.
    if (seats.empty())
        for (const auto& [id, player] : game.Players) seats.push_back(id);
    // With seats B, A and players stored as A, B, the players end up as B, A. Whether the ids
    // really match is left to CheckSeats.
    std::ranges::stable_sort(game.Players, {}, [&](const auto& entry) { return IndexOf(seats, entry.first); });
}

void ArrangeAndCheck(Game& game) {
    ArrangeSeats(game);
    Require(game.CurrentRoundIndex >= -1 && game.CurrentRoundIndex < 6, "CurrentRoundIndex");
    Require(AllWithin(std::array{game.RandGenerator.inext, game.RandGenerator.inextp}, 0, 56), "RandGenerator");
    Require(NoneMissing(game.RoundDescription.EnqueuedActions), "EnqueuedActions");
    Require(std::ranges::all_of(game.GameHistory, [](const auto& entry) { return entry && entry->Action; }),
            "GameHistory");
    Require(AllWithin(game.DestroyedPlanetLocations, 0, UlvarMap::NUM_HEXES), "DestroyedPlanetLocations");
    CheckMap(game.Map);
    CheckComponents(game);
    CheckSeats(game);
    // A save point is a whole game and may hold save points of its own, so it goes through the
    // same steps. Null ones are refused before they are followed.
    if (game.SavePoints)
        for (const auto& savePoint : *game.SavePoints) {
            Require(savePoint != nullptr, "SavePoints");
            ArrangeAndCheck(*savePoint);
        }
}

}  // namespace

std::string SaveGame(const Game& game) {
    // As much as a long game takes. A text that grows on the way is copied again and again.
    constexpr std::size_t usualSize = 1 << 20;
    std::string text;
    text.reserve(usualSize);
    json::FormOf<Game>().Write(text, &game);
    return text;
}

Game LoadGame(std::string_view text) {
    json::Reader reader;
    reader.OnlyNamedValues = true;
    Game game;
    json::ReadText(reader, text, &game, json::FormOf<Game>());
    ArrangeAndCheck(game);
    return game;
}

template <>
const json::Form& json::FormOf<TypeNamed<Game>>() {
    static constexpr Form form{
        .write = [](std::string& out,
                    const void* value) { WriteTypeNamed(out, *static_cast<const TypeNamed<Game>*>(value)); },
        .read =
            [](Reader& reader, Node node, void* value) {
                // A null leaves the value as it was, and nothing is checked.
                if (IsNull(node)) return;
                auto& game = *static_cast<TypeNamed<Game>*>(value);
                // The reader also serves the text around this game, so the flag's former value is
                // kept and put back after the game.
                const bool around = std::exchange(reader.OnlyNamedValues, true);
                ReadTypeNamed(reader, node, game);
                reader.OnlyNamedValues = around;
                ArrangeAndCheck(*game);
            }};
    return form;
}

}  // namespace ulvar
