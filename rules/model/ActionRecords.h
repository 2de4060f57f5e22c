/*
 * Defines the records that the rules are made of: a base with conditions, follow-ups and flags,
 * and one small struct per kind that adds what this kind has to know. ActionOf ties a struct to
 * its ActionType and stamps that into Type; As and CopyAction go back from Type to the struct by
 * static casts. Records hold further records through shared pointers, so one record can be reached
 * from several holders. A new kind needs an ActionType, a struct here and an entry in
 * ActionRecordList at the matching position.
 */
#pragma once

#include "rules/base/Guid.h"
#include "rules/model/Preconditions.h"

#include <memory>

namespace ulvar {

// Named ahead of its definition because the struct has members of the types ActionPtr and
// ActionList, which are built on this name.
struct UlvarActionBase;
using ActionPtr = std::shared_ptr<UlvarActionBase>;
using ActionList = std::vector<ActionPtr>;

/// One thing that the rules can do: its kind, its conditions and what follows it. Tiles, tracks, factions and players
/// are made of these records, and the queue runs them. Records are shared: a template, a component and the queue may
/// hold the same one, and a flag set while it runs is seen by all. Only CopyAction makes an independent one.
struct UlvarActionBase {
    // Set by the constructor and then the basis of the casts in CopyOwnMembers and of the choice
    // of struct in CopyAction. Changing it on an existing record would make them treat the object
    // as a struct that it is not.
    ActionType Type{};
    /// All must hold when the record runs.
    PreconditionList Preconditions;
    /// Run next, in order, once the record is done.
    ActionList FollowUpActions;
    // Not inherited by a copy: CopyContents resets it to Guid::Empty whatever the source holds.
    Guid UndoPlayer;
    /// The player may decline. OptionalProcessed marks the yes until the record runs.
    bool Optional = false;
    // Copied along with Optional, so a copy made between the yes and the run counts as accepted
    // too.
    bool OptionalProcessed = false;
    /// Can be used once a round.
    bool Exhaustable = false;
    // CopyContents carries this and ExhaustedPlayer over. A copy of a used record therefore starts
    // out used, and whoever wants a fresh one has to clear it.
    bool Exhausted = false;
    Guid ExhaustedPlayer;
    bool UsesMainAction = false;
    // The type is written with its namespace because the member of the same name hides it inside
    // the struct. The same holds for members such as ResourceAndAmount and PlanetType below.
    ulvar::Source Source = ulvar::Source::None;
    /// Tells apart what different standard tech tiles gave.
    int FromTechTileId = 0;
    /// The choice that names this record in a player's answer.
    Enumerated EnumeratedId = Enumerated::None;

    virtual ~UlvarActionBase();
    // CopyContents does not go through this list but names the base members one by one. A member
    // added here needs a line there too, or copies will hold its default value.
    ULVAR_RECORD(UlvarActionBase, Type, Preconditions, FollowUpActions, UndoPlayer, Optional, OptionalProcessed,
                 Exhaustable, Exhausted, ExhaustedPlayer, UsesMainAction, Source, FromTechTileId, EnumeratedId)

protected:
    // Protected, so that a record comes into being as a derived struct, whose ActionOf base
    // supplies the matching type.
    explicit UlvarActionBase(ActionType type);
    // Protected against slicing: code outside the hierarchy cannot copy a record through the base
    // and lose the members of its kind. The derived structs can still be copied directly, but such
    // a copy shares its follow-ups with the source, which CopyAction avoids.
    UlvarActionBase(const UlvarActionBase&);
    UlvarActionBase& operator=(const UlvarActionBase&) = default;
};

/// An independent copy; preconditions and the options of a SelectAction stay shared. Null gives null.
ActionPtr CopyAction(const ActionPtr& action);

// Keeps the static type of the pointer, so the caller need not cast the copy back. A null pointer
// stays null.
template <class T>
std::shared_ptr<T> CopyAction(const std::shared_ptr<T>& action) {
    // The conversion to ActionPtr selects the overload that is not a template and thereby ends the
    // recursion. The cast back fits because the copy is created from the Type of the source.
    return std::static_pointer_cast<T>(CopyAction(ActionPtr(action)));
}

/// The record as what its type says it is.
template <class T>
T& As(const ActionPtr& action) {
    // Nothing is checked here: the caller must know that the pointer is not null and that Type
    // belongs to T. The reference can be written to although the pointer is const, and the other
    // holders of the record see the change.
    return static_cast<T&>(*action);
}

// The base of the concrete records. Here T is a value of the enum, not a type, so two kinds with
// the same members still have different bases.
template <ActionType T>
struct ActionOf : UlvarActionBase {
    // Lets KindsOf compare a struct with its place in ActionRecordList without creating a record.
    static constexpr ActionType OwnType = T;
    // The table of kinds creates records with no arguments, so a concrete record must keep a
    // default constructor. Its members are filled in afterwards.
    ActionOf() : UlvarActionBase(T) {}
};

struct OptionalAction : ActionOf<ActionType::Optional> {
    // A single nested record, which CopyOwnMembers passes to Refresh. The options of
    // SelectActionAction are treated differently and stay shared.
    ActionPtr Action;
    ULVAR_DERIVED_RECORD(OptionalAction, UlvarActionBase, Action)
};

// Has no members of its own, like many kinds below. Copying one comes down to the base members,
// and what it does is known from Type alone.
struct ContinueAction : ActionOf<ActionType::Continue> {
    ULVAR_DERIVED_RECORD(ContinueAction, UlvarActionBase)
};

struct StartGameAction : ActionOf<ActionType::StartGame> {
    ULVAR_DERIVED_RECORD(StartGameAction, UlvarActionBase)
};

struct ScoringAndEndGameAction : ActionOf<ActionType::ScoringAndEndGame> {
    ULVAR_DERIVED_RECORD(ScoringAndEndGameAction, UlvarActionBase)
};

struct ChangeGamePhaseAction : ActionOf<ActionType::ChangeGamePhase> {
    // The braces give the zero value of the enum, which is a starting value and not a sign that no
    // phase was chosen. Whoever creates the record has to set it.
    GamePhase NewPhase{};
    ULVAR_DERIVED_RECORD(ChangeGamePhaseAction, UlvarActionBase, NewPhase)
};

struct SelectFactionAction : ActionOf<ActionType::SelectFaction> {
    bool ForAuction = false;
    ULVAR_DERIVED_RECORD(SelectFactionAction, UlvarActionBase, ForAuction)
};

struct StartInitialMinePlacementsAction : ActionOf<ActionType::StartInitialMinePlacements> {
    ULVAR_DERIVED_RECORD(StartInitialMinePlacementsAction, UlvarActionBase)
};

// The struct's name is that of the ActionType with Action added, hence the doubled word. NewAction
// is a whole record, not just a type, and so brings its own conditions and follow-ups.
struct ChangeVessaPhaseActionAction : ActionOf<ActionType::ChangeVessaPhaseAction> {
    ActionPtr NewAction;
    ULVAR_DERIVED_RECORD(ChangeVessaPhaseActionAction, UlvarActionBase, NewAction)
};

struct ChangePlanetTypeBonusAction : ActionOf<ActionType::ChangePlanetTypeBonus> {
    ULVAR_DERIVED_RECORD(ChangePlanetTypeBonusAction, UlvarActionBase)
};

struct ZivavVessaPhaseAction : ActionOf<ActionType::ZivavVessaPhase> {
    int MaxAmount = 0;
    ULVAR_DERIVED_RECORD(ZivavVessaPhaseAction, UlvarActionBase, MaxAmount)
};

// Holds the options of a choice. After CopyAction the copy has its own vector, but its elements
// point to the same records: with three options, dropping one from the copy leaves three in the
// source, while setting Exhausted on an option shows in both. An option that must change for one
// choice alone has to be copied first.
struct SelectActionAction : ActionOf<ActionType::SelectAction> {
    ActionList ActionsToSelectFrom;
    ULVAR_DERIVED_RECORD(SelectActionAction, UlvarActionBase, ActionsToSelectFrom)
};

struct GainResourceAction : ActionOf<ActionType::GainResource> {
    // A list, so one record can cover several resources at once. The kinds below that gain per
    // structure, planet or sector hold a single pair instead.
    ResourceList ResourcesAndAmounts;
    ULVAR_DERIVED_RECORD(GainResourceAction, UlvarActionBase, ResourcesAndAmounts)
};

struct SpendResourceAction : ActionOf<ActionType::SpendResource> {
    ResourceList ResourcesAndAmounts;
    /// Exchanges have been offered before this payment.
    bool ExchangeOptionsPresented = false;
    // The flag is listed as a member, so CopyAction carries it over. A copy of a payment for which
    // exchanges were already offered starts with true.
    ULVAR_DERIVED_RECORD(SpendResourceAction, UlvarActionBase, ResourcesAndAmounts, ExchangeOptionsPresented)
};

struct ChangeSpendPowerValueAction : ActionOf<ActionType::ChangeSpendPowerValue> {
    int newValue = 0;
    ULVAR_DERIVED_RECORD(ChangeSpendPowerValueAction, UlvarActionBase, newValue)
};

struct CreateVevizoExchangeAction : ActionOf<ActionType::CreateVevizoExchange> {
    ULVAR_DERIVED_RECORD(CreateVevizoExchangeAction, UlvarActionBase)
};

struct AddIncomeAction : ActionOf<ActionType::AddIncome> {
    ResourceList ResourcesAndAmounts;
    ULVAR_DERIVED_RECORD(AddIncomeAction, UlvarActionBase, ResourcesAndAmounts)
};

// Two action types meet here: Type says that this record adds a trigger, while Trigger belongs to
// the trigger being added. Left unset, Trigger is the enum's zero value, which is
// ActionType::Optional and thus a real kind.
struct AddTriggerAction : ActionOf<ActionType::AddTrigger> {
    ActionPtr ActionToAdd;
    ActionType Trigger{};
    ULVAR_DERIVED_RECORD(AddTriggerAction, UlvarActionBase, ActionToAdd, Trigger)
};

struct AddSpecialActionAction : ActionOf<ActionType::AddSpecialAction> {
    // The nested record has its own Source and FromTechTileId, separate from those of the record
    // that adds it.
    ActionPtr ActionToAdd;
    bool AddToExchange = false;
    ULVAR_DERIVED_RECORD(AddSpecialActionAction, UlvarActionBase, ActionToAdd, AddToExchange)
};

// SourceToRemove is not the inherited Source. The latter belongs to this record itself and starts
// at None, so the two have to be set separately.
struct RemoveIncomeAction : ActionOf<ActionType::RemoveIncome> {
    ulvar::Source SourceToRemove{};
    ULVAR_DERIVED_RECORD(RemoveIncomeAction, UlvarActionBase, SourceToRemove)
};

// The static type decides which FromTechTileId is read: through RemoveTriggerAction it is the one
// declared here, through UlvarActionBase the inherited one. With 7 here and 0 in the base,
// CopyContents first copies the 0 and CopyOwnMembers then the 7, so both survive a copy.
struct RemoveTriggerAction : ActionOf<ActionType::RemoveTrigger> {
    ulvar::Source SourceToRemove{};
    /// Hides the base member of this name, which stays 0.
    int FromTechTileId = 0;
    ULVAR_DERIVED_RECORD(RemoveTriggerAction, UlvarActionBase, SourceToRemove, FromTechTileId)
};

// Belongs to ActionType::RemoveSpecial, whereas its counterpart for adding is
// ActionType::AddSpecialAction and so ends in ActionAction.
struct RemoveSpecialAction : ActionOf<ActionType::RemoveSpecial> {
    ulvar::Source SourceToRemove{};
    ULVAR_DERIVED_RECORD(RemoveSpecialAction, UlvarActionBase, SourceToRemove)
};

struct GainResourcePerStructureAction : ActionOf<ActionType::GainResourcePerStructure> {
    ulvar::ResourceAndAmount ResourceAndAmount;
    // Left unset, this is the zero value of Structure, which cannot be told apart from a
    // deliberate choice of that value.
    Structure PerStructureType{};
    ULVAR_DERIVED_RECORD(GainResourcePerStructureAction, UlvarActionBase, ResourceAndAmount, PerStructureType)
};

// This kind and the next six, down to the one per satellite, have the same single member. Their
// data does not tell them apart, so code that handles them must go by Type.
struct GainResourcePerPlanetAction : ActionOf<ActionType::GainResourcePerPlanet> {
    ulvar::ResourceAndAmount ResourceAndAmount;
    ULVAR_DERIVED_RECORD(GainResourcePerPlanetAction, UlvarActionBase, ResourceAndAmount)
};

struct GainResourcePerPlanetTypeAction : ActionOf<ActionType::GainResourcePerPlanetType> {
    ulvar::ResourceAndAmount ResourceAndAmount;
    ULVAR_DERIVED_RECORD(GainResourcePerPlanetTypeAction, UlvarActionBase, ResourceAndAmount)
};

struct GainResourcePerSectorAction : ActionOf<ActionType::GainResourcePerSector> {
    ulvar::ResourceAndAmount ResourceAndAmount;
    ULVAR_DERIVED_RECORD(GainResourcePerSectorAction, UlvarActionBase, ResourceAndAmount)
};

struct GainResourcePerVessaPlanetAction : ActionOf<ActionType::GainResourcePerVessaPlanet> {
    ulvar::ResourceAndAmount ResourceAndAmount;
    ULVAR_DERIVED_RECORD(GainResourcePerVessaPlanetAction, UlvarActionBase, ResourceAndAmount)
};

struct GainResourcePerFederationAction : ActionOf<ActionType::GainResourcePerFederation> {
    ulvar::ResourceAndAmount ResourceAndAmount;
    ULVAR_DERIVED_RECORD(GainResourcePerFederationAction, UlvarActionBase, ResourceAndAmount)
};

struct GainResourcePerFederationStructureAction : ActionOf<ActionType::GainResourcePerFederationStructure> {
    ulvar::ResourceAndAmount ResourceAndAmount;
    ULVAR_DERIVED_RECORD(GainResourcePerFederationStructureAction, UlvarActionBase, ResourceAndAmount)
};

struct GainResourcePerSatelliteAction : ActionOf<ActionType::GainResourcePerSatellite> {
    ulvar::ResourceAndAmount ResourceAndAmount;
    ULVAR_DERIVED_RECORD(GainResourcePerSatelliteAction, UlvarActionBase, ResourceAndAmount)
};

// Amount starts at 0 here and in similar kinds, so a record created from the table asks for
// nothing until it is filled in.
struct BurnPowerAction : ActionOf<ActionType::BurnPower> {
    int Amount = 0;
    ULVAR_DERIVED_RECORD(BurnPowerAction, UlvarActionBase, Amount)
};

// The areas are values of Resource. Both start at the same zero value, so a record without them
// set names one area as origin and target.
struct MovePowerAction : ActionOf<ActionType::MovePower> {
    Resource FromArea{};
    Resource ToArea{};
    int Amount = 0;
    // Kept per record, as in SpendResourceAction, and likewise carried over by CopyAction.
    bool ExchangeOptionsPresented = false;
    ULVAR_DERIVED_RECORD(MovePowerAction, UlvarActionBase, FromArea, ToArea, Amount, ExchangeOptionsPresented)
};

struct RoundStartAction : ActionOf<ActionType::RoundStart> {
    ULVAR_DERIVED_RECORD(RoundStartAction, UlvarActionBase)
};

struct RoundEndAction : ActionOf<ActionType::RoundEnd> {
    ULVAR_DERIVED_RECORD(RoundEndAction, UlvarActionBase)
};

struct VessaPhaseNonZivavAction : ActionOf<ActionType::VessaPhaseNonZivav> {
    ULVAR_DERIVED_RECORD(VessaPhaseNonZivavAction, UlvarActionBase)
};

struct StepPlanetAction : ActionOf<ActionType::StepPlanet> {
    bool Free = false;
    ULVAR_DERIVED_RECORD(StepPlanetAction, UlvarActionBase, Free)
};

// Names one planet type, whereas GainResourcePerPlanetTypeAction has no such member.
struct ColonizeNewTypeAction : ActionOf<ActionType::ColonizeNewType> {
    ulvar::PlanetType PlanetType{};
    ULVAR_DERIVED_RECORD(ColonizeNewTypeAction, UlvarActionBase, PlanetType)
};

// With both members at 0 the record describes a mine without free steps or extra range.
// StartVessaProjectAction has a RangeBonus of its own; the two are unrelated members that share a
// name.
struct BuildMineAction : ActionOf<ActionType::BuildMine> {
    int FreeSteps = 0;
    int RangeBonus = 0;
    ULVAR_DERIVED_RECORD(BuildMineAction, UlvarActionBase, FreeSteps, RangeBonus)
};

struct BuildVessaMineAction : ActionOf<ActionType::BuildVessaMine> {
    ULVAR_DERIVED_RECORD(BuildVessaMineAction, UlvarActionBase)
};

struct BuildSecondaryMineAction : ActionOf<ActionType::BuildSecondaryMine> {
    ULVAR_DERIVED_RECORD(BuildSecondaryMineAction, UlvarActionBase)
};

// The upgrade kinds carry no location, unlike ConvertTransdimAction and
// CheckForOpponentGainPowerAction. The hex cannot be read from the record.
struct UpgradeToTradingStationAction : ActionOf<ActionType::UpgradeToTradingStation> {
    ULVAR_DERIVED_RECORD(UpgradeToTradingStationAction, UlvarActionBase)
};

struct UpgradeToResearchLabAction : ActionOf<ActionType::UpgradeToResearchLab> {
    ULVAR_DERIVED_RECORD(UpgradeToResearchLabAction, UlvarActionBase)
};

struct UpgradeToPlanetaryInstituteAction : ActionOf<ActionType::UpgradeToPlanetaryInstitute> {
    ULVAR_DERIVED_RECORD(UpgradeToPlanetaryInstituteAction, UlvarActionBase)
};

struct UpgradeToAcademyAction : ActionOf<ActionType::UpgradeToAcademy> {
    ULVAR_DERIVED_RECORD(UpgradeToAcademyAction, UlvarActionBase)
};

struct StartVessaProjectAction : ActionOf<ActionType::StartVessaProject> {
    int RangeBonus = 0;
    /// The power tokens that the project moves into the Vessa area.
    int Cost = 0;
    ULVAR_DERIVED_RECORD(StartVessaProjectAction, UlvarActionBase, RangeBonus, Cost)
};

struct SelectRoundBoosterAction : ActionOf<ActionType::SelectRoundBooster> {
    ULVAR_DERIVED_RECORD(SelectRoundBoosterAction, UlvarActionBase)
};

struct ConvertTransdimAction : ActionOf<ActionType::ConvertTransdim> {
    // Starts at 0, an ordinary int value, so the record itself cannot show whether a location has
    // been set.
    int Location = 0;
    ULVAR_DERIVED_RECORD(ConvertTransdimAction, UlvarActionBase, Location)
};

struct AcceptPowerAction : ActionOf<ActionType::AcceptPower> {
    int PowerAmount = 0;
    ULVAR_DERIVED_RECORD(AcceptPowerAction, UlvarActionBase, PowerAmount)
};

struct PlaceLostPlanetAction : ActionOf<ActionType::PlaceLostPlanet> {
    ULVAR_DERIVED_RECORD(PlaceLostPlanetAction, UlvarActionBase)
};

// Does not name the tile. The inherited FromTechTileId is about what gave this record, not about
// the tile to be gained.
struct GainTechTileAction : ActionOf<ActionType::GainTechTile> {
    ULVAR_DERIVED_RECORD(GainTechTileAction, UlvarActionBase)
};

struct CoverTechTileAction : ActionOf<ActionType::CoverTechTile> {
    ULVAR_DERIVED_RECORD(CoverTechTileAction, UlvarActionBase)
};

struct FormFederationAction : ActionOf<ActionType::FormFederation> {
    bool ExchangeOptionsPresented = false;
    ULVAR_DERIVED_RECORD(FormFederationAction, UlvarActionBase, ExchangeOptionsPresented)
};

// Two independent flags that are false by default. The struct does not stop both from being set.
struct GainFederationTokenAction : ActionOf<ActionType::GainFederationToken> {
    bool VevuvUpecial = false;
    bool TerraformingTrack = false;
    ULVAR_DERIVED_RECORD(GainFederationTokenAction, UlvarActionBase, VevuvUpecial, TerraformingTrack)
};

struct AdvanceResearchAction : ActionOf<ActionType::AdvanceResearch> {
    /// Only trackIndex may be advanced.
    bool restrictedTrack = false;
    // Has a value even when restrictedTrack is false, namely the zero value unless it was set.
    // Read the flag first: a default record holds false and the first area value, which is not a
    // choice of that track.
    ResearchArea trackIndex{};
    ULVAR_DERIVED_RECORD(AdvanceResearchAction, UlvarActionBase, restrictedTrack, trackIndex)
};

struct RescoreFederationAction : ActionOf<ActionType::RescoreFederation> {
    ULVAR_DERIVED_RECORD(RescoreFederationAction, UlvarActionBase)
};

struct PassAction : ActionOf<ActionType::Pass> {
    ULVAR_DERIVED_RECORD(PassAction, UlvarActionBase)
};

// Names the structure but not the place for it.
struct PlaceStructureFreelyAction : ActionOf<ActionType::PlaceStructureFreely> {
    Structure StructureType{};
    ULVAR_DERIVED_RECORD(PlaceStructureFreelyAction, UlvarActionBase, StructureType)
};

struct RotateSectorAction : ActionOf<ActionType::RotateSector> {
    ULVAR_DERIVED_RECORD(RotateSectorAction, UlvarActionBase)
};

struct ChangeTerraformingCostAction : ActionOf<ActionType::ChangeTerraformingCost> {
    int NewCost = 0;
    ULVAR_DERIVED_RECORD(ChangeTerraformingCostAction, UlvarActionBase, NewCost)
};

struct ChangeVessaProjectCostAction : ActionOf<ActionType::ChangeVessaProjectCost> {
    int NewCost = 0;
    ULVAR_DERIVED_RECORD(ChangeVessaProjectCostAction, UlvarActionBase, NewCost)
};

struct ChangeRangeAction : ActionOf<ActionType::ChangeRange> {
    int Change = 0;
    ULVAR_DERIVED_RECORD(ChangeRangeAction, UlvarActionBase, Change)
};

// Holds an amount of power and no resource list, so the resources gained cannot be read from the
// record.
struct GainTerranResourcesAction : ActionOf<ActionType::GainTerranResources> {
    int PowerAmount = 0;
    ULVAR_DERIVED_RECORD(GainTerranResourcesAction, UlvarActionBase, PowerAmount)
};

struct ChangeFederationPowerLevelAction : ActionOf<ActionType::ChangeFederationPowerLevel> {
    int NewValue = 0;
    ULVAR_DERIVED_RECORD(ChangeFederationPowerLevelAction, UlvarActionBase, NewValue)
};

struct ChangeInstituteAcademyPowerLevelAction : ActionOf<ActionType::ChangeInstituteAcademyPowerLevel> {
    int NewLevel = 0;
    ULVAR_DERIVED_RECORD(ChangeInstituteAcademyPowerLevelAction, UlvarActionBase, NewLevel)
};

// Carries no value for the new state. ChangeUnableToGainNavigationAction is built the same way,
// and both are recognised by Type alone.
struct ChangeUnableToGainQICAction : ActionOf<ActionType::ChangeUnableToGainQIC> {
    ULVAR_DERIVED_RECORD(ChangeUnableToGainQICAction, UlvarActionBase)
};

struct UseBrainstoneOnPowerSpendAction : ActionOf<ActionType::UseBrainstoneOnPowerSpend> {
    int AmountStillOwed = 0;
    ULVAR_DERIVED_RECORD(UseBrainstoneOnPowerSpendAction, UlvarActionBase, AmountStillOwed)
};

// Shares AmountStillOwed with UseBrainstoneOnPowerSpendAction by name only. As must be given the
// struct that matches Type, since the two are unrelated classes.
struct UseBrainstoneAsTokenLostAction : ActionOf<ActionType::UseBrainstoneAsTokenLost> {
    int AmountStillOwed = 0;
    bool ToVessaArea = false;
    ULVAR_DERIVED_RECORD(UseBrainstoneAsTokenLostAction, UlvarActionBase, AmountStillOwed, ToVessaArea)
};

struct SwapPlanetaryInstituteAction : ActionOf<ActionType::SwapPlanetaryInstitute> {
    ULVAR_DERIVED_RECORD(SwapPlanetaryInstituteAction, UlvarActionBase)
};

struct PlaceSpaceStationAction : ActionOf<ActionType::PlaceSpaceStation> {
    ULVAR_DERIVED_RECORD(PlaceSpaceStationAction, UlvarActionBase)
};

struct ChangeUnableToGainNavigationAction : ActionOf<ActionType::ChangeUnableToGainNavigation> {
    ULVAR_DERIVED_RECORD(ChangeUnableToGainNavigationAction, UlvarActionBase)
};

struct PlaceVessaformerInVessaAreaAction : ActionOf<ActionType::PlaceVessaformerInVessaArea> {
    ULVAR_DERIVED_RECORD(PlaceVessaformerInVessaAreaAction, UlvarActionBase)
};

struct DowngradeResearchLabAction : ActionOf<ActionType::DowngradeResearchLab> {
    ULVAR_DERIVED_RECORD(DowngradeResearchLabAction, UlvarActionBase)
};

struct UpgradeLowestResearchAction : ActionOf<ActionType::UpgradeLowestResearch> {
    ULVAR_DERIVED_RECORD(UpgradeLowestResearchAction, UlvarActionBase)
};

// Does not say whose turn it is. Among the turn records, ChangePlayerAction is the one that holds
// a player's id.
struct PlayerTurnAction : ActionOf<ActionType::PlayerTurn> {
    ULVAR_DERIVED_RECORD(PlayerTurnAction, UlvarActionBase)
};

struct EndTurnAction : ActionOf<ActionType::EndTurn> {
    ULVAR_DERIVED_RECORD(EndTurnAction, UlvarActionBase)
};

struct ChangePlayerAction : ActionOf<ActionType::ChangePlayer> {
    Guid NewId;
    ULVAR_DERIVED_RECORD(ChangePlayerAction, UlvarActionBase, NewId)
};

struct CheckForOpponentGainPowerAction : ActionOf<ActionType::CheckForOpponentGainPower> {
    /// The hex that was built on or upgraded.
    int FromLocation = 0;
    ULVAR_DERIVED_RECORD(CheckForOpponentGainPowerAction, UlvarActionBase, FromLocation)
};

// Holds neither the bid nor the bidder.
struct FactionBidAction : ActionOf<ActionType::FactionBid> {
    ULVAR_DERIVED_RECORD(FactionBidAction, UlvarActionBase)
};

struct ResolveAuctionAction : ActionOf<ActionType::ResolveAuction> {
    ULVAR_DERIVED_RECORD(ResolveAuctionAction, UlvarActionBase)
};

// Last in ActionRecordList, so its type is the highest that KindOf accepts. A kind appended after
// it must be last in ActionType as well.
struct DestroyPlanetAction : ActionOf<ActionType::DestroyPlanet> {
    ULVAR_DERIVED_RECORD(DestroyPlanetAction, UlvarActionBase)
};

}  // namespace ulvar
