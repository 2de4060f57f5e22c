/*
 * Opens the history entries of a game and fills them with the answers that follow. CreateHistory
 * picks a record by the action's type, gives it a copy of the action and notes the player's
 * stocks. Later a Process method stores the raw answer and closes the entry; for integers and
 * integer lists it then calls a virtual Interpret method that turns the answer into what was
 * chosen. Many of those methods look the answer up by position in lists of the game or player, so
 * they must run while the lists still stand as they did when the answer was given.
 */
#include "rules/model/HistoryEntries.h"

#include "rules/model/Game.h"

namespace ulvar {

namespace {

/// The entry for a kind of action, with what is known before any answer.
std::shared_ptr<GameHistoryEntry> CreateEntry(const Game& game, const ActionPtr& action) {
    // There is no default label, so a compiler that warns about unhandled enumerators can point
    // out a new kind. At run time such a kind would reach the end of the switch and get a plain
    // entry that is already completed.
    switch (action->Type) {
    case ActionType::SelectFaction: return std::make_shared<SelectFactionHistoryEntry>();
    case ActionType::BuildMine: return std::make_shared<BuildMineHistoryEntry>();
    case ActionType::UpgradeToTradingStation: return std::make_shared<UpgradeToTradingStationHistoryEntry>();
    case ActionType::UpgradeToResearchLab: return std::make_shared<UpgradeToResearchLabHistoryEntry>();
    case ActionType::UpgradeToPlanetaryInstitute: return std::make_shared<UpgradeToPlanetaryInstituteHistoryEntry>();
    case ActionType::UpgradeToAcademy: return std::make_shared<UpgradeToAcademyHistoryEntry>();
    case ActionType::StartVessaProject: return std::make_shared<StartVessaProjectHistoryEntry>();
    case ActionType::SelectRoundBooster: return std::make_shared<SelectRoundBoosterHistoryEntry>();
    case ActionType::PlaceLostPlanet: return std::make_shared<PlaceLostPlanetHistoryEntry>();
    case ActionType::GainTechTile: return std::make_shared<GainTechTileHistoryEntry>();
    case ActionType::CoverTechTile: return std::make_shared<CoverTechTileHistoryEntry>();
    case ActionType::FormFederation: return std::make_shared<FormFederationHistoryEntry>();
    case ActionType::GainFederationToken: return std::make_shared<GainFederationTokenHistoryEntry>();
    case ActionType::AdvanceResearch: return std::make_shared<AdvanceResearchHistoryEntry>();
    case ActionType::RescoreFederation: return std::make_shared<RescoreFederationHistoryEntry>();
    case ActionType::PlaceStructureFreely: return std::make_shared<PlaceStructureFreelyHistoryEntry>();
    case ActionType::RotateSector: return std::make_shared<RotateSectorHistoryEntry>();
    case ActionType::GainTerranResources: return std::make_shared<GainTerranResourcesHistoryEntry>();
    case ActionType::SwapPlanetaryInstitute: return std::make_shared<SwapPlanetaryInstituteHistoryEntry>();
    case ActionType::PlaceSpaceStation: return std::make_shared<PlaceSpaceStationHistoryEntry>();
    case ActionType::DowngradeResearchLab: return std::make_shared<DowngradeResearchLabHistoryEntry>();
    case ActionType::FactionBid: return std::make_shared<FactionBidHistoryEntry>();
    case ActionType::ResolveAuction: return std::make_shared<ResolveAuctionHistoryEntry>();
    case ActionType::UpgradeLowestResearch: return std::make_shared<UpgradeLowestResearchHistoryEntry>();
    case ActionType::DestroyPlanet: return std::make_shared<DestroyPlanetHistoryEntry>();
    case ActionType::RoundStart: {
        auto entry = std::make_shared<RoundStartHistoryEntry>();
        // The round is derived from the game's present index, so an index of 2 gives 3. The entry
        // has to be made before the index moves on, or the number would be one too high.
        entry->NewRoundIndex = game.CurrentRoundIndex + 1;
        entry->Completed = true;
        return entry;
    }
    case ActionType::ConvertTransdim: {
        auto entry = std::make_shared<ConvertTransdimHistoryEntry>();
        // The action already carries the location, so nothing is left to answer and the entry
        // starts completed.
        entry->Coordinate = MapController::GetCoordinate(As<ConvertTransdimAction>(action).Location);
        entry->Completed = true;
        return entry;
    }
    case ActionType::SelectAction: {
        auto entry = std::make_shared<SelectActionHistoryEntry>();
        // The options are copied one by one, so that the list in the history keeps what was
        // offered even if the offered records change afterwards.
        for (const ActionPtr& option : As<SelectActionAction>(action).ActionsToSelectFrom)
            entry->ActionList.push_back(CopyAction(option));
        return entry;
    }
    case ActionType::GainResource: {
        // The amounts are known from the action, yet the entry stays open until an answer arrives
        // or the next entry closes it.
        auto entry = std::make_shared<GainResourceHistoryEntry>();
        entry->resourceAndAmounts = As<GainResourceAction>(action).ResourcesAndAmounts;
        return entry;
    }
    case ActionType::SpendResource: {
        auto entry = std::make_shared<SpendResourceHistoryEntry>();
        entry->resourceAndAmounts = As<SpendResourceAction>(action).ResourcesAndAmounts;
        return entry;
    }
    // An answer may follow.
    case ActionType::Optional:
    case ActionType::Continue:
    case ActionType::StartGame:
    case ActionType::ZivavVessaPhase:
    case ActionType::RoundEnd:
    case ActionType::StepPlanet:
    case ActionType::ColonizeNewType:
    case ActionType::BuildVessaMine:
    case ActionType::BuildSecondaryMine:
    case ActionType::AcceptPower:
    case ActionType::UseBrainstoneOnPowerSpend:
    case ActionType::UseBrainstoneAsTokenLost:
    case ActionType::PlayerTurn:
    case ActionType::EndTurn:
    case ActionType::ChangePlayer:
    // A plain entry holds the raw reply of these kinds. It starts open, because a first answer to
    // a completed entry would count as a second one and set Overwritten.
    case ActionType::CheckForOpponentGainPower: return std::make_shared<GameHistoryEntry>();
    // None follows.
    case ActionType::ScoringAndEndGame:
    case ActionType::ChangeGamePhase:
    case ActionType::StartInitialMinePlacements:
    case ActionType::ChangeVessaPhaseAction:
    case ActionType::ChangePlanetTypeBonus:
    case ActionType::ChangeSpendPowerValue:
    case ActionType::CreateVevizoExchange:
    case ActionType::AddIncome:
    case ActionType::AddTrigger:
    case ActionType::AddSpecialAction:
    case ActionType::RemoveIncome:
    case ActionType::RemoveTrigger:
    case ActionType::RemoveSpecial:
    case ActionType::GainResourcePerStructure:
    case ActionType::GainResourcePerPlanet:
    case ActionType::GainResourcePerPlanetType:
    case ActionType::GainResourcePerSector:
    case ActionType::GainResourcePerVessaPlanet:
    case ActionType::GainResourcePerFederation:
    case ActionType::GainResourcePerFederationStructure:
    case ActionType::GainResourcePerSatellite:
    case ActionType::BurnPower:
    case ActionType::MovePower:
    case ActionType::VessaPhaseNonZivav:
    case ActionType::Pass:
    case ActionType::ChangeTerraformingCost:
    case ActionType::ChangeVessaProjectCost:
    case ActionType::ChangeRange:
    case ActionType::ChangeFederationPowerLevel:
    case ActionType::ChangeInstituteAcademyPowerLevel:
    case ActionType::ChangeUnableToGainQIC:
    case ActionType::ChangeUnableToGainNavigation:
    case ActionType::PlaceVessaformerInVessaArea: break;
    }
    auto entry = std::make_shared<GameHistoryEntry>();
    entry->Completed = true;
    return entry;
}

// Copies an entry as its real type, which a copy through the base class would cut down to the base
// members. The fold compares the exact dynamic type with each listed one and stops at the first
// match, since the freshly assigned pointer then counts as true. A type that is not in the list
// gives null, even if its base class is listed.
template <class... Entries>
std::shared_ptr<GameHistoryEntry> CopyEntry(const GameHistoryEntry& source, TypeList<Entries...>) {
    std::shared_ptr<GameHistoryEntry> copy;
    ((typeid(source) == typeid(Entries) && (copy = std::make_shared<Entries>(static_cast<const Entries&>(source)))) ||
     ...);
    return copy;
}

}  // namespace

Stocks Stocks::Of(const Player& player) {
    Stocks stocks;
    stocks.BrainstoneLocation = player.BrainstoneLocation;
    stocks.Score = static_cast<int>(player.Score);
    // The size of the target decides how much is copied: the values from Credits up to and
    // including PowerVessa. The player's resources must hold at least that many and follow the
    // same order.
    std::copy_n(player.Resources.begin(), stocks.Resources.size(), stocks.Resources.begin());
    return stocks;
}

// The stocks are noted at the moment of the call, so it belongs before the action changes what the
// player has. Nothing is appended here, which is why the last element of GameHistory is still the
// previous entry.
std::shared_ptr<GameHistoryEntry> GameHistoryEntry::CreateHistory(Game& game, const ActionPtr& action,
                                                                  const Guid& playerId) {
    // Only the flag is set. Complete would be wrong here, as it would mark a previous entry that
    // already has its answer as overwritten.
    if (!game.GameHistory.empty()) game.GameHistory.back()->Completed = true;
    std::shared_ptr<GameHistoryEntry> entry = CreateEntry(game, action);
    // The record itself may be used again; the history must not change with it.
    entry->Action = CopyAction(action);
    entry->ActivePlayer = playerId;
    // An id that belongs to no player leaves Before empty instead of failing.
    if (const Player* player = game.Players.Find(playerId)) entry->Before = Stocks::Of(*player);
    return entry;
}

// The copied entry first shares its Action pointer with the source, until the second step replaces
// it with a copy. Each type that CreateEntry makes must stand in HistoryEntryList, because
// CopyEntry returns null for others and the result is used at once.
std::shared_ptr<GameHistoryEntry> GameHistoryEntry::CopyHistory(const GameHistoryEntry& copyFrom) {
    std::shared_ptr<GameHistoryEntry> copy = CopyEntry(copyFrom, HistoryEntryList());
    copy->Action = CopyAction(copyFrom.Action);
    return copy;
}

// The order matters: Overwritten takes in the old value of Completed before that is set. The first
// call on an open entry leaves Overwritten false, a second one turns it true, and it never goes
// back.
void GameHistoryEntry::Complete() {
    Overwritten |= Completed;
    Completed = true;
}

void GameHistoryEntry::ProcessInteger(const Game& game, int integer) {
    // A mine on a Vessa planet or as a second one reuses the answer of the build before it.
    const bool reusesAnswer =
        Action->Type == ActionType::BuildVessaMine || Action->Type == ActionType::BuildSecondaryMine;
    // NoReply, which is -9, marks an entry without an integer answer. The exception for reused
    // answers holds for this test alone; Complete still sets Overwritten if the entry was closed
    // before.
    Overwritten |= IntegerReply != NoReply && !reusesAnswer;
    IntegerReply = integer;
    Complete();
    // Interpretation comes last, so the raw answer is kept and the entry is closed even if a
    // lookup throws on an answer out of range.
    InterpretInteger(game, integer);
}

// The optional tells an empty list, which is an answer, from no answer at all. No reserved value
// is needed as for the single integer.
void GameHistoryEntry::ProcessIntegerList(const Game& game, const std::vector<int>& integerList) {
    Overwritten |= IntegerListReply.has_value();
    IntegerListReply = integerList;
    Complete();
    InterpretIntegerList(game, integerList);
}

void GameHistoryEntry::ProcessBoolean(const Game&, bool boolean) {
    // BooleanSet is needed because false is an answer too, so BooleanReply alone can't show
    // whether one came. There is no interpretation step for this kind.
    Overwritten |= BooleanSet;
    BooleanReply = boolean;
    BooleanSet = true;
    Complete();
}

void HexHistoryEntry::InterpretInteger(const Game&, int hex) { Coordinate = MapController::GetCoordinate(hex); }

// The first number is the hex, the second counts academies from Academy1: 0 gives Academy1 itself
// and 1 the value after it. A list with fewer than two numbers makes at() throw.
void UpgradeToAcademyHistoryEntry::InterpretIntegerList(const Game&, const std::vector<int>& answer) {
    Coordinate = MapController::GetCoordinate(answer.at(0));
    AcademyType = static_cast<Resource>(+Resource::Academy1 + answer.at(1));
}

void SelectFactionHistoryEntry::InterpretInteger(const Game& game, int answer) {
    // An auction has given the player its faction before the selection is completed.
    const ulvar::Faction current = game.Players[ActivePlayer].Faction;
    // Both conditions must hold for the answer to be ignored. Otherwise it is a position in
    // AvailableFactions, and at() throws if it lies outside.
    const bool auctioned = game.GamePhase == GamePhase::FactionAuctionPhase && current != ulvar::Faction::None;
    Faction = auctioned ? current : game.AvailableFactions.at(static_cast<std::size_t>(answer));
}

// The answer is a position among the boosters on offer, while the entry keeps the booster's Id,
// which stays meaningful when the list changes. With the Ids 4, 7 and 9 on offer, the answer 1
// stores 7. A negative answer becomes a huge index in the cast, so at() refuses it too.
void SelectRoundBoosterHistoryEntry::InterpretInteger(const Game& game, int answer) {
    RoundBooster = static_cast<SpecificRoundBooster>(game.RoundBoosters.at(static_cast<std::size_t>(answer)).Id);
}

// The answer is the value of the area itself, so no list of the game is consulted.
void AdvanceResearchHistoryEntry::InterpretInteger(const Game&, int answer) {
    ResearchArea = static_cast<ulvar::ResearchArea>(answer);
}

void UpgradeLowestResearchHistoryEntry::InterpretInteger(const Game&, int answer) {
    ResearchArea = static_cast<ulvar::ResearchArea>(answer);
}

void GainTechTileHistoryEntry::InterpretIntegerList(const Game& game, const std::vector<int>& answer) {
    const int place = answer.at(0);
    const int slot = answer.at(1);
    Advanced = place == 2;
    // The first number says where the tile lies and the second which one it is there. For example,
    // 1 and 3 mean the standard tile at index 3 of the research areas, and 0 and 3 the one at
    // index 3 of the free tiles. A place other than 0, 1 or 2 is refused.
    if (place == 2)
        AdvancedTechTile = static_cast<SpecificAdvancedTechTile>(game.AdvancedTechsOnResearchAreas[slot]);
    else if (place == 1)
        StandardTechTile = static_cast<SpecificStandardTechTile>(game.StandardTechsOnResearchAreas[slot]);
    else if (place == 0)
        StandardTechTile =
            static_cast<SpecificStandardTechTile>(game.StandardTechsOnFreeAreas.at(static_cast<std::size_t>(slot)));
    else
        throw RulesError("Wrong input format");
}

// The answer is a position in the player's own tiles. The id is looked up right away, because the
// position says nothing once that list has changed.
void CoverTechTileHistoryEntry::InterpretInteger(const Game& game, int answer) {
    const std::vector<int>& tiles = game.Players[ActivePlayer].StandardTechTileIds;
    OldTechTile = static_cast<SpecificStandardTechTile>(tiles.at(static_cast<std::size_t>(answer)));
}

// Here the answer is the token's own value, unlike in RescoreFederation below, where it is a
// position in the player's tokens.
void GainFederationTokenHistoryEntry::InterpretInteger(const Game&, int answer) {
    Federation = static_cast<SpecificFederation>(answer);
}

void RescoreFederationHistoryEntry::InterpretInteger(const Game& game, int answer) {
    const std::vector<int>& tokens = game.Players[ActivePlayer].FederationTileIds;
    Federation = static_cast<SpecificFederation>(tokens.at(static_cast<std::size_t>(answer)));
}

void FormFederationHistoryEntry::InterpretIntegerList(const Game&, const std::vector<int>& answer) {
    Coordinates = MapController::GetCoordinateList(answer);
}

void RotateSectorHistoryEntry::InterpretIntegerList(const Game&, const std::vector<int>& answer) {
    // A negative sector means that the player stops rotating. The second number is read even then,
    // so the answer must always have two, such as -1 and 0.
    Sector = answer.at(0);
    Clockwise = answer.at(1) == 1;
    StopRotating = Sector < 0;
}

// The answer holds one amount per resource, placed by the resource's own value, and must reach as
// far as QIC or at() throws. Amounts of zero or less are left out. The list is emptied first so
// that a second answer replaces the first instead of adding to it.
void GainTerranResourcesHistoryEntry::InterpretIntegerList(const Game&, const std::vector<int>& answer) {
    ResourceAndAmounts.clear();
    for (int resource = +Resource::Credits; resource <= +Resource::QIC; ++resource)
        if (const int amount = answer.at(static_cast<std::size_t>(resource)); amount > 0)
            ResourceAndAmounts.push_back({static_cast<Resource>(resource), amount});
}

void FactionBidHistoryEntry::InterpretIntegerList(const Game& game, const std::vector<int>& answer) {
    Factions.clear();
    // The bids follow the order of FactionsForAuction, so bid i belongs to faction i. There may be
    // fewer bids than factions, but one too many makes at() throw.
    for (std::size_t i = 0; i < answer.size(); ++i) Factions.push_back(game.FactionsForAuction.at(i));
    Bids = answer;
}

// Turns lists by seat into lists by faction. With bidIndicies 2, 0, 1 and bids 5, 3, 4, faction 0
// was won by seat 1, faction 1 by seat 2 and faction 2 by seat 0. PlayerOrder then names seats 1,
// 2, 0 and FinalBids is 3, 4, 5. This needs each number from 0 up to the count of seats to occur
// exactly once.
void ResolveAuctionHistoryEntry::RecordAuctionResults(const Game& game, const std::vector<int>& bidIndicies,
                                                      const std::vector<int>& bids) {
    FactionOrder = game.FactionsForAuction;
    PlayerOrder.clear();
    FinalBids.clear();
    for (int slot = 0; slot < static_cast<int>(bidIndicies.size()); ++slot) {
        const auto seat = static_cast<std::size_t>(IndexOf(bidIndicies, slot));
        PlayerOrder.push_back(game.PlayerGuidsSorted.at(seat));
        FinalBids.push_back(bids.at(seat));
    }
    // The result arrives without a Process method, so the entry has to be closed here.
    Complete();
}

}  // namespace ulvar
