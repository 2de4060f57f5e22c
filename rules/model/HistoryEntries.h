/*
 * Keeps, beside the raw reply in the base class, what a decision meant, so that a view needs no
 * lookup in a game that has moved on. Records whose reply needs translating override
 * InterpretInteger or InterpretIntegerList, which the base class calls once the reply is stored.
 * Others receive their values from the action when the entry is created. A new record has to be
 * known in three places: its struct here, the switch in CreateEntry, and HistoryEntryList, without
 * which it can't be copied.
 */
#pragma once

#include "rules/model/History.h"
#include "rules/model/UlvarMap.h"

/// What the answer to each kind of decision meant, for the history views.
namespace ulvar {

/// A decision that names a hex.
struct HexHistoryEntry : GameHistoryEntry {
    // Stays empty until the answer arrives. The type needs its namespace in front because the
    // member has the same name.
    std::optional<ulvar::Coordinate> Coordinate;
    ULVAR_DERIVED_RECORD(HexHistoryEntry, GameHistoryEntry, Coordinate)

protected:
    // One translation from hex number to coordinate serves all the records derived from this one.
    void InterpretInteger(const Game& game, int hex) override;
};

// Adds no member to HexHistoryEntry, and neither do the other records derived from it. The type
// itself carries the information: CopyEntry tells entries apart by their exact type, so merging
// two of them would lose which decision was made.
struct BuildMineHistoryEntry : HexHistoryEntry {
    ULVAR_DERIVED_RECORD(BuildMineHistoryEntry, HexHistoryEntry)
};

struct UpgradeToTradingStationHistoryEntry : HexHistoryEntry {
    ULVAR_DERIVED_RECORD(UpgradeToTradingStationHistoryEntry, HexHistoryEntry)
};

struct UpgradeToResearchLabHistoryEntry : HexHistoryEntry {
    ULVAR_DERIVED_RECORD(UpgradeToResearchLabHistoryEntry, HexHistoryEntry)
};

struct UpgradeToPlanetaryInstituteHistoryEntry : HexHistoryEntry {
    ULVAR_DERIVED_RECORD(UpgradeToPlanetaryInstituteHistoryEntry, HexHistoryEntry)
};

struct StartVessaProjectHistoryEntry : HexHistoryEntry {
    ULVAR_DERIVED_RECORD(StartVessaProjectHistoryEntry, HexHistoryEntry)
};

struct PlaceLostPlanetHistoryEntry : HexHistoryEntry {
    ULVAR_DERIVED_RECORD(PlaceLostPlanetHistoryEntry, HexHistoryEntry)
};

struct PlaceStructureFreelyHistoryEntry : HexHistoryEntry {
    ULVAR_DERIVED_RECORD(PlaceStructureFreelyHistoryEntry, HexHistoryEntry)
};

struct SwapPlanetaryInstituteHistoryEntry : HexHistoryEntry {
    ULVAR_DERIVED_RECORD(SwapPlanetaryInstituteHistoryEntry, HexHistoryEntry)
};

struct PlaceSpaceStationHistoryEntry : HexHistoryEntry {
    ULVAR_DERIVED_RECORD(PlaceSpaceStationHistoryEntry, HexHistoryEntry)
};

struct DowngradeResearchLabHistoryEntry : HexHistoryEntry {
    ULVAR_DERIVED_RECORD(DowngradeResearchLabHistoryEntry, HexHistoryEntry)
};

struct DestroyPlanetHistoryEntry : HexHistoryEntry {
    ULVAR_DERIVED_RECORD(DestroyPlanetHistoryEntry, HexHistoryEntry)
};

// Not derived from HexHistoryEntry, because its answer is a list of the hex and the kind of
// academy rather than a single integer.
struct UpgradeToAcademyHistoryEntry : GameHistoryEntry {
    std::optional<ulvar::Coordinate> Coordinate;
    // Starts as the enumerator of value 0, which is no sign of a choice. Whether an answer came
    // shows in Coordinate.
    Resource AcademyType{};
    ULVAR_DERIVED_RECORD(UpgradeToAcademyHistoryEntry, GameHistoryEntry, Coordinate, AcademyType)

protected:
    void InterpretIntegerList(const Game& game, const std::vector<int>& answer) override;
};

// Needs no override: the coordinate is copied from the action on creation and the entry starts
// completed.
struct ConvertTransdimHistoryEntry : GameHistoryEntry {
    std::optional<ulvar::Coordinate> Coordinate;
    ULVAR_DERIVED_RECORD(ConvertTransdimHistoryEntry, GameHistoryEntry, Coordinate)
};

// Like ConvertTransdimHistoryEntry, this is filled and completed on creation and expects no
// answer.
struct RoundStartHistoryEntry : GameHistoryEntry {
    int NewRoundIndex = 0;
    ULVAR_DERIVED_RECORD(RoundStartHistoryEntry, GameHistoryEntry, NewRoundIndex)
};

// Holds the faction that the player ended up with, whether it came from the answer or from an
// auction before it.
struct SelectFactionHistoryEntry : GameHistoryEntry {
    ulvar::Faction Faction{};
    ULVAR_DERIVED_RECORD(SelectFactionHistoryEntry, GameHistoryEntry, Faction)

protected:
    void InterpretInteger(const Game& game, int answer) override;
};

struct SelectRoundBoosterHistoryEntry : GameHistoryEntry {
    // The booster's own id, not its position in the offer, which is all that IntegerReply holds.
    SpecificRoundBooster RoundBooster{};
    ULVAR_DERIVED_RECORD(SelectRoundBoosterHistoryEntry, GameHistoryEntry, RoundBooster)

protected:
    void InterpretInteger(const Game& game, int answer) override;
};

struct AdvanceResearchHistoryEntry : GameHistoryEntry {
    ulvar::ResearchArea ResearchArea{};
    ULVAR_DERIVED_RECORD(AdvanceResearchHistoryEntry, GameHistoryEntry, ResearchArea)

protected:
    void InterpretInteger(const Game& game, int answer) override;
};

// Has the same content as AdvanceResearchHistoryEntry but stays a separate type, so that the two
// decisions can be told apart.
struct UpgradeLowestResearchHistoryEntry : GameHistoryEntry {
    ulvar::ResearchArea ResearchArea{};
    ULVAR_DERIVED_RECORD(UpgradeLowestResearchHistoryEntry, GameHistoryEntry, ResearchArea)

protected:
    void InterpretInteger(const Game& game, int answer) override;
};

struct GainTechTileHistoryEntry : GameHistoryEntry {
    // Says which of the two tiles below is meant. The other one keeps its initial value of 0 and
    // must not be read as a tile.
    bool Advanced = false;
    SpecificStandardTechTile StandardTechTile{};
    SpecificAdvancedTechTile AdvancedTechTile{};
    ULVAR_DERIVED_RECORD(GainTechTileHistoryEntry, GameHistoryEntry, Advanced, StandardTechTile, AdvancedTechTile)

protected:
    void InterpretIntegerList(const Game& game, const std::vector<int>& answer) override;
};

struct CoverTechTileHistoryEntry : GameHistoryEntry {
    // Resolved from a position in the player's tiles at the time of the answer.
    SpecificStandardTechTile OldTechTile{};
    ULVAR_DERIVED_RECORD(CoverTechTileHistoryEntry, GameHistoryEntry, OldTechTile)

protected:
    void InterpretInteger(const Game& game, int answer) override;
};

struct GainFederationTokenHistoryEntry : GameHistoryEntry {
    SpecificFederation Federation{};
    ULVAR_DERIVED_RECORD(GainFederationTokenHistoryEntry, GameHistoryEntry, Federation)

protected:
    void InterpretInteger(const Game& game, int answer) override;
};

// Shares its shape with GainFederationTokenHistoryEntry, but the replies differ: IntegerReply is a
// position in the player's tokens here and the token's value there. Federation means the same in
// both.
struct RescoreFederationHistoryEntry : GameHistoryEntry {
    SpecificFederation Federation{};
    ULVAR_DERIVED_RECORD(RescoreFederationHistoryEntry, GameHistoryEntry, Federation)

protected:
    void InterpretInteger(const Game& game, int answer) override;
};

struct FormFederationHistoryEntry : GameHistoryEntry {
    // One coordinate for each hex in the answer. The list is empty before the answer and after an
    // empty one; IntegerListReply tells the two apart.
    std::vector<Coordinate> Coordinates;
    ULVAR_DERIVED_RECORD(FormFederationHistoryEntry, GameHistoryEntry, Coordinates)

protected:
    void InterpretIntegerList(const Game& game, const std::vector<int>& answer) override;
};

struct RotateSectorHistoryEntry : GameHistoryEntry {
    int Sector = 0;
    bool Clockwise = false;
    // Derived from a negative Sector. When it is true, Sector and Clockwise describe no rotation.
    bool StopRotating = false;
    ULVAR_DERIVED_RECORD(RotateSectorHistoryEntry, GameHistoryEntry, Sector, Clockwise, StopRotating)

protected:
    void InterpretIntegerList(const Game& game, const std::vector<int>& answer) override;
};

struct GainTerranResourcesHistoryEntry : GameHistoryEntry {
    // Holds only resources with an amount above zero, so a resource that was not chosen is absent
    // rather than listed with 0.
    ResourceList ResourceAndAmounts;
    ULVAR_DERIVED_RECORD(GainTerranResourcesHistoryEntry, GameHistoryEntry, ResourceAndAmounts)

protected:
    void InterpretIntegerList(const Game& game, const std::vector<int>& answer) override;
};

// Filled from the action on creation, so no answer is interpreted. The member starts with a small
// letter, unlike the one in GainTerranResourcesHistoryEntry.
struct GainResourceHistoryEntry : GameHistoryEntry {
    ResourceList resourceAndAmounts;
    ULVAR_DERIVED_RECORD(GainResourceHistoryEntry, GameHistoryEntry, resourceAndAmounts)
};

struct SpendResourceHistoryEntry : GameHistoryEntry {
    ResourceList resourceAndAmounts;
    ULVAR_DERIVED_RECORD(SpendResourceHistoryEntry, GameHistoryEntry, resourceAndAmounts)
};

struct SelectActionHistoryEntry : GameHistoryEntry {
    // Copies of the options in the order in which they were offered.
    ulvar::ActionList ActionList;
    // Set neither on creation nor by an override in this record, so it stays empty until it is
    // assigned from outside.
    ActionPtr ChosenAction;
    ULVAR_DERIVED_RECORD(SelectActionHistoryEntry, GameHistoryEntry, ActionList, ChosenAction)
};

// The two lists run in parallel: Bids at index i is the bid on Factions at index i, and both are
// as long as the answer.
struct FactionBidHistoryEntry : GameHistoryEntry {
    std::vector<Faction> Factions;
    std::vector<int> Bids;
    ULVAR_DERIVED_RECORD(FactionBidHistoryEntry, GameHistoryEntry, Factions, Bids)

protected:
    void InterpretIntegerList(const Game& game, const std::vector<int>& answer) override;
};

/// The three lists run in the order of the factions on offer.
struct ResolveAuctionHistoryEntry : GameHistoryEntry {
    // Takes over all factions on offer, whereas the two lists below get one element per seat. An
    // index that is valid here can therefore lie beyond their end.
    std::vector<Faction> FactionOrder;
    std::vector<Guid> PlayerOrder;
    std::vector<int> FinalBids;

    /// Takes for each seat the number of the faction that it won, and its bid.
    void RecordAuctionResults(const Game& game, const std::vector<int>& bidIndicies, const std::vector<int>& bids);

    ULVAR_DERIVED_RECORD(ResolveAuctionHistoryEntry, GameHistoryEntry, FactionOrder, PlayerOrder, FinalBids)
};

using HistoryEntryList =
    TypeList<GameHistoryEntry, BuildMineHistoryEntry, UpgradeToTradingStationHistoryEntry,
             UpgradeToResearchLabHistoryEntry, UpgradeToPlanetaryInstituteHistoryEntry, StartVessaProjectHistoryEntry,
             PlaceLostPlanetHistoryEntry, PlaceStructureFreelyHistoryEntry, SwapPlanetaryInstituteHistoryEntry,
             PlaceSpaceStationHistoryEntry, DowngradeResearchLabHistoryEntry, DestroyPlanetHistoryEntry,
             UpgradeToAcademyHistoryEntry, ConvertTransdimHistoryEntry, RoundStartHistoryEntry,
             SelectFactionHistoryEntry, SelectRoundBoosterHistoryEntry, AdvanceResearchHistoryEntry,
             UpgradeLowestResearchHistoryEntry, GainTechTileHistoryEntry, CoverTechTileHistoryEntry,
             GainFederationTokenHistoryEntry, RescoreFederationHistoryEntry, FormFederationHistoryEntry,
             RotateSectorHistoryEntry, GainTerranResourcesHistoryEntry, GainResourceHistoryEntry,
             SpendResourceHistoryEntry, SelectActionHistoryEntry, FactionBidHistoryEntry, ResolveAuctionHistoryEntry>;

// The pointer parameter picks the overload for GameHistoryEntry, and the return type carries the
// list of its records.
HistoryEntryList DerivedRecords(const GameHistoryEntry*);

}  // namespace ulvar
