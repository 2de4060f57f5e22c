/*
 * Describes each test as a small record: which test it is, how its failure is treated and the
 * parameters it takes. Nothing is evaluated here; code that holds a PreconditionPtr can read Type
 * and then cast to the matching record. PreconditionOf sets that tag on construction, so object
 * and tag agree as long as nobody assigns Type later. LogicalAnd and LogicalOr hold lists of
 * further pointers, which turns single tests into trees. A new kind needs an entry in
 * DerivedRecords as well as in PreconditionType.
 */
#pragma once

#include "rules/model/ResourceAndAmount.h"

#include <memory>

namespace ulvar {

/// One test of the game for a player who wants to act. Records never change once the content is built, so copies of a
/// game share them.
struct PreconditionBase {
    // Value initialisation picks the enumerator with value zero, LogicalAnd, so a bare base object
    // would pass for an and-test without having its list.
    PreconditionType Type{};
    /// Failing this test skips the action quietly instead of raising an error.
    bool Unblocked = false;

    virtual ~PreconditionBase() = default;
    ULVAR_RECORD(PreconditionBase, Type, Unblocked)
};

using PreconditionPtr = std::shared_ptr<PreconditionBase>;
using PreconditionList = std::vector<PreconditionPtr>;

// The layer between the base and a concrete record. It adds no data per object, and the records
// below name PreconditionBase as their base.
template <PreconditionType T>
struct PreconditionOf : PreconditionBase {
    static constexpr PreconditionType OwnType = T;
    // Type belongs to the base, so an initializer list cannot set it here and the body has to
    // assign it.
    PreconditionOf() { Type = T; }
};

struct LogicalAndPrecondition : PreconditionOf<PreconditionType::LogicalAnd> {
    // The entries are pointers to the base, so and-tests and or-tests can nest, and each entry
    // keeps its own Unblocked flag. A record must not end up inside its own list: the shared
    // pointers would then never release it.
    PreconditionList ListOfPreconditions;
    ULVAR_DERIVED_RECORD(LogicalAndPrecondition, PreconditionBase, ListOfPreconditions)
};

struct LogicalOrPrecondition : PreconditionOf<PreconditionType::LogicalOr> {
    // The two logical records share no list member, so code that walks a tree has to handle both.
    PreconditionList ListOfPreconditions;
    ULVAR_DERIVED_RECORD(LogicalOrPrecondition, PreconditionBase, ListOfPreconditions)
};

struct HasMinResourcesPrecondition : PreconditionOf<PreconditionType::HasMinResources> {
    ResourceList ResourcesAndAmounts;
    bool IncludeBurnPower = false;
    bool ForbidExchanges = false;
    ULVAR_DERIVED_RECORD(HasMinResourcesPrecondition, PreconditionBase, ResourcesAndAmounts, IncludeBurnPower,
                         ForbidExchanges)
};

struct HasMaxResourcesPrecondition : PreconditionOf<PreconditionType::HasMaxResources> {
    ResourceList ResourcesAndAmounts;
    ULVAR_DERIVED_RECORD(HasMaxResourcesPrecondition, PreconditionBase, ResourcesAndAmounts)
};

struct CanPlaceSpecificMinePrecondition : PreconditionOf<PreconditionType::CanPlaceSpecificMine> {
    int FreeSteps = 0;
    int RangeBonus = 0;
    // Read as a hex id, the default 0 is the real hex at (0, 0); GetHexId marks a place off the
    // board with -1. Whoever builds the record has to set it.
    int Location = 0;
    ULVAR_DERIVED_RECORD(CanPlaceSpecificMinePrecondition, PreconditionBase, FreeSteps, RangeBonus, Location)
};

// Carries ForbidExchanges in place of a Location, so a ban on exchanges can be stated here but not
// in CanPlaceSpecificMine.
struct CanPlaceAnyMinePrecondition : PreconditionOf<PreconditionType::CanPlaceAnyMine> {
    int FreeSteps = 0;
    int RangeBonus = 0;
    bool ForbidExchanges = false;
    ULVAR_DERIVED_RECORD(CanPlaceAnyMinePrecondition, PreconditionBase, FreeSteps, RangeBonus, ForbidExchanges)
};

struct CanUpgradeSpecificBuildingPrecondition : PreconditionOf<PreconditionType::CanUpgradeSpecificBuilding> {
    int Location = 0;
    ULVAR_DERIVED_RECORD(CanUpgradeSpecificBuildingPrecondition, PreconditionBase, Location)
};

struct HasOpponentWithinRangeOfSpecificPlanetPrecondition
    : PreconditionOf<PreconditionType::HasOpponentWithinRangeOfSpecificPlanet> {
    int Range = 0;
    int Location = 0;
    ULVAR_DERIVED_RECORD(HasOpponentWithinRangeOfSpecificPlanetPrecondition, PreconditionBase, Range, Location)
};

struct HasOpponentWithinRangeOfUpgradableMinePrecondition
    : PreconditionOf<PreconditionType::HasOpponentWithinRangeOfUpgradableMine> {
    int Range = 0;
    ULVAR_DERIVED_RECORD(HasOpponentWithinRangeOfUpgradableMinePrecondition, PreconditionBase, Range)
};

// Has no parameters, so two of these differ at most in Unblocked.
struct HasUpgradableMinePrecondition : PreconditionOf<PreconditionType::HasUpgradableMine> {
    ULVAR_DERIVED_RECORD(HasUpgradableMinePrecondition, PreconditionBase)
};

struct CanStartVessaProjectPrecondition : PreconditionOf<PreconditionType::CanStartVessaProject> {
    int RangeBonus = 0;
    bool ForbidExchanges = false;
    ULVAR_DERIVED_RECORD(CanStartVessaProjectPrecondition, PreconditionBase, RangeBonus, ForbidExchanges)
};

struct CanStartSpecificVessaProjectPrecondition : PreconditionOf<PreconditionType::CanStartSpecificVessaProject> {
    int RangeBonus = 0;
    int Location = 0;
    ULVAR_DERIVED_RECORD(CanStartSpecificVessaProjectPrecondition, PreconditionBase, RangeBonus, Location)
};

struct HasTechTileToCoverPrecondition : PreconditionOf<PreconditionType::HasTechTileToCover> {
    ULVAR_DERIVED_RECORD(HasTechTileToCoverPrecondition, PreconditionBase)
};

struct CanAdvanceInSpecificResearchPrecondition : PreconditionOf<PreconditionType::CanAdvanceInSpecificResearch> {
    // The type is qualified because the member takes the same name and hides it inside the struct.
    // Left unset, the area is Terraforming, the first enumerator, and not COUNT.
    ulvar::ResearchArea ResearchArea{};
    ULVAR_DERIVED_RECORD(CanAdvanceInSpecificResearchPrecondition, PreconditionBase, ResearchArea)
};

struct CanFormFederationPrecondition : PreconditionOf<PreconditionType::CanFormFederation> {
    int MaxSatellitesOverride = 99;
    /// An estimate is enough.
    bool FindFake = false;
    bool DoDetailedSearch = false;
    ULVAR_DERIVED_RECORD(CanFormFederationPrecondition, PreconditionBase, MaxSatellitesOverride, FindFake,
                         DoDetailedSearch)
};

struct HasGreenFederationPrecondition : PreconditionOf<PreconditionType::HasGreenFederation> {
    ULVAR_DERIVED_RECORD(HasGreenFederationPrecondition, PreconditionBase)
};

struct HasAnyFederationPrecondition : PreconditionOf<PreconditionType::HasAnyFederation> {
    ULVAR_DERIVED_RECORD(HasAnyFederationPrecondition, PreconditionBase)
};

struct AnyFederationTokensLeftPrecondition : PreconditionOf<PreconditionType::AnyFederationTokensLeft> {
    ULVAR_DERIVED_RECORD(AnyFederationTokensLeftPrecondition, PreconditionBase)
};

struct CanGainTechTilePrecondition : PreconditionOf<PreconditionType::CanGainTechTile> {
    ULVAR_DERIVED_RECORD(CanGainTechTilePrecondition, PreconditionBase)
};

struct CanAdvanceAnyResearchPrecondition : PreconditionOf<PreconditionType::CanAdvanceAnyResearch> {
    ULVAR_DERIVED_RECORD(CanAdvanceAnyResearchPrecondition, PreconditionBase)
};

struct CanDestroyPlanetPrecondition : PreconditionOf<PreconditionType::CanDestroyPlanet> {
    ULVAR_DERIVED_RECORD(CanDestroyPlanetPrecondition, PreconditionBase)
};

struct HasPlanetOfTypePrecondition : PreconditionOf<PreconditionType::HasPlanetOfType> {
    // Left unset, this is Terra, the first kind, and not None.
    ulvar::PlanetType PlanetType{};
    ULVAR_DERIVED_RECORD(HasPlanetOfTypePrecondition, PreconditionBase, PlanetType)
};

// A declaration is enough to read the list from the return type, as decltype does; the pointer
// parameter selects the overload for this base. The entries follow the order of PreconditionType,
// one record for each enumerator.
TypeList<LogicalAndPrecondition, LogicalOrPrecondition, HasMinResourcesPrecondition, HasMaxResourcesPrecondition,
         CanPlaceSpecificMinePrecondition, CanPlaceAnyMinePrecondition, CanUpgradeSpecificBuildingPrecondition,
         HasOpponentWithinRangeOfSpecificPlanetPrecondition, HasOpponentWithinRangeOfUpgradableMinePrecondition,
         HasUpgradableMinePrecondition, CanStartVessaProjectPrecondition, CanStartSpecificVessaProjectPrecondition,
         HasTechTileToCoverPrecondition, CanAdvanceInSpecificResearchPrecondition, CanFormFederationPrecondition,
         HasGreenFederationPrecondition, HasAnyFederationPrecondition, AnyFederationTokensLeftPrecondition,
         CanGainTechTilePrecondition, CanAdvanceAnyResearchPrecondition, CanDestroyPlanetPrecondition,
         HasPlanetOfTypePrecondition>
DerivedRecords(const PreconditionBase*);

}  // namespace ulvar
