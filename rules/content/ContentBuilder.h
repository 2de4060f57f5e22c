#pragma once

#include "rules/model/ActionRecords.h"

#include <array>

/// The words in which the game's content is written down, so that a tile or a faction reads like its line on the
/// game's reference sheet:
///
///     Spend({{PowerAmount, 4}}).OncePerRound().If(Has({{PowerAmount, 4}})).Then(Gain({{Ore, 2}}))
///
/// Every word makes new records, so nothing is shared between games or players.
namespace ulvar::content {

/// An action record while it is written.
template <class T>
class Draft {
public:
    template <class Member, class Owner, class Value>
    Draft& With(Member Owner::*member, Value value) {
        (*record_).*member = std::move(value);
        return *this;
    }
    /// All conditions must hold, and are tested in this order.
    template <class... Conditions>
    Draft& If(Conditions... conditions) {
        (record_->Preconditions.push_back(std::move(conditions)), ...);
        return *this;
    }
    template <class... Actions>
    Draft& Then(const Actions&... actions) {
        (record_->FollowUpActions.push_back(actions), ...);
        return *this;
    }
    Draft& From(Source source, int techTileId = 0) {
        record_->Source = source;
        record_->FromTechTileId = techTileId;
        return *this;
    }
    /// The choice that names the record in a player's answer.
    Draft& ChosenAs(Enumerated id) { return With(&T::EnumeratedId, id); }
    Draft& AsMainAction() { return With(&T::UsesMainAction, true); }
    /// A special action: it is the main action of a turn, and used up until the next round.
    Draft& OncePerRound() { return AsMainAction().With(&T::Exhaustable, true); }
    Draft& Optional() { return With(&T::Optional, true); }

    template <class Base>
    requires std::derived_from<T, Base>
    operator std::shared_ptr<Base>() const { return record_; }

private:
    std::shared_ptr<T> record_ = std::make_shared<T>();
};

/// An action that needs no more than its name.
template <class T>
Draft<T> Do() {
    return {};
}

// Conditions

/// Whether free exchanges may help to reach what a condition asks for.
enum Exchanges { WithExchanges, WithoutExchanges };

/// Help with building that an action brings.
struct BuildingBonus {
    int freeSteps = 0;
    int range = 0;
};

template <class T>
PreconditionPtr Check() {
    return std::make_shared<T>();
}

/// Failing the condition skips the action quietly.
inline PreconditionPtr Quietly(PreconditionPtr condition) {
    condition->Unblocked = true;
    return condition;
}

inline PreconditionPtr Has(ResourceList amounts, Exchanges exchanges = WithExchanges) {
    auto condition = std::make_shared<HasMinResourcesPrecondition>();
    condition->ResourcesAndAmounts = std::move(amounts);
    condition->ForbidExchanges = exchanges == WithoutExchanges;
    return condition;
}

inline PreconditionPtr HasAtMost(ResourceList amounts) {
    auto condition = std::make_shared<HasMaxResourcesPrecondition>();
    condition->ResourcesAndAmounts = std::move(amounts);
    return condition;
}

inline PreconditionPtr CanPlaceMine(BuildingBonus bonus = {}, Exchanges exchanges = WithExchanges) {
    auto condition = std::make_shared<CanPlaceAnyMinePrecondition>();
    condition->FreeSteps = bonus.freeSteps;
    condition->RangeBonus = bonus.range;
    condition->ForbidExchanges = exchanges == WithoutExchanges;
    return condition;
}

inline PreconditionPtr CanStartVessaProject(BuildingBonus bonus = {}, Exchanges exchanges = WithExchanges) {
    auto condition = std::make_shared<CanStartVessaProjectPrecondition>();
    condition->RangeBonus = bonus.range;
    condition->ForbidExchanges = exchanges == WithoutExchanges;
    return condition;
}

inline PreconditionPtr AllOf(PreconditionList conditions) {
    auto condition = std::make_shared<LogicalAndPrecondition>();
    condition->ListOfPreconditions = std::move(conditions);
    return condition;
}

inline PreconditionPtr AnyOf(PreconditionList conditions) {
    auto condition = std::make_shared<LogicalOrPrecondition>();
    condition->ListOfPreconditions = std::move(conditions);
    return condition;
}

// Gains and payments

inline Draft<GainResourceAction> Gain(ResourceList gain) {
    return Do<GainResourceAction>().With(&GainResourceAction::ResourcesAndAmounts, std::move(gain));
}

inline Draft<SpendResourceAction> Spend(ResourceList price) {
    return Do<SpendResourceAction>().With(&SpendResourceAction::ResourcesAndAmounts, std::move(price));
}

/// Pays a price for a gain. The price must be at hand: exchanges don't feed each other.
inline Draft<SpendResourceAction> Exchange(Enumerated id, const ResourceList& price, ResourceList gain) {
    return Spend(price).ChosenAs(id).If(Has(price, WithoutExchanges)).Then(Gain(std::move(gain)));
}

inline Draft<GainResourcePerStructureAction> GainPerStructure(Structure structure, ResourceAndAmount gain) {
    return Do<GainResourcePerStructureAction>()
        .With(&GainResourcePerStructureAction::PerStructureType, structure)
        .With(&GainResourcePerStructureAction::ResourceAndAmount, gain);
}

template <class T>
Draft<T> GainPer(ResourceAndAmount gain) {
    return Do<T>().With(&T::ResourceAndAmount, gain);
}
inline constexpr auto GainPerPlanetType = GainPer<GainResourcePerPlanetTypeAction>;
inline constexpr auto GainPerSector = GainPer<GainResourcePerSectorAction>;
inline constexpr auto GainPerVessaPlanet = GainPer<GainResourcePerVessaPlanetAction>;
inline constexpr auto GainPerFederation = GainPer<GainResourcePerFederationAction>;
inline constexpr auto GainPerSatellite = GainPer<GainResourcePerSatelliteAction>;

/// Nothing happens when there is no tile that the player could take.
inline Draft<GainTechTileAction> GainTechTile() {
    return Do<GainTechTileAction>().If(Quietly(Check<CanGainTechTilePrecondition>()));
}

/// One entry for each number of buildings from 0 on; 0 pays nothing.
template <std::size_t N>
std::array<std::shared_ptr<GainResourceAction>, N> IncomeByBuildings(Resource resource, const int (&amounts)[N]) {
    std::array<std::shared_ptr<GainResourceAction>, N> incomes;
    for (std::size_t count = 0; count < N; ++count)
        if (amounts[count] != 0) incomes[count] = Gain({{resource, amounts[count]}});
    return incomes;
}

// Lasting gifts to a player

inline Draft<AddIncomeAction> AddIncome(ResourceList income) {
    return Do<AddIncomeAction>().With(&AddIncomeAction::ResourcesAndAmounts, std::move(income));
}

/// From now on the player runs the action after every action of the type.
inline Draft<AddTriggerAction> AddTrigger(ActionType trigger, ActionPtr action) {
    return Do<AddTriggerAction>()
        .With(&AddTriggerAction::Trigger, trigger)
        .With(&AddTriggerAction::ActionToAdd, std::move(action));
}

inline Draft<AddSpecialActionAction> AddSpecialAction(ActionPtr action) {
    return Do<AddSpecialActionAction>().With(&AddSpecialActionAction::ActionToAdd, std::move(action));
}

inline Draft<AddSpecialActionAction> AddExchange(ActionPtr exchange) {
    return AddSpecialAction(std::move(exchange)).With(&AddSpecialActionAction::AddToExchange, true);
}

inline Draft<ChangeRangeAction> ChangeRange(int change) {
    return Do<ChangeRangeAction>().With(&ChangeRangeAction::Change, change);
}

// Building

inline Draft<BuildMineAction> BuildMine(BuildingBonus bonus = {}) {
    return Do<BuildMineAction>()
        .With(&BuildMineAction::FreeSteps, bonus.freeSteps)
        .With(&BuildMineAction::RangeBonus, bonus.range);
}

/// The player builds a mine or starts a Vessa project, whichever of the two is possible, further away than usual.
inline Draft<SelectActionAction> BuildMineOrStartVessaProject(BuildingBonus bonus) {
    return Do<SelectActionAction>().With(
        &SelectActionAction::ActionsToSelectFrom,
        ActionList{BuildMine(bonus).If(CanPlaceMine(bonus), HasAtMost({{Resource::Mines, 7}})),
                   Do<StartVessaProjectAction>()
                       .With(&StartVessaProjectAction::RangeBonus, bonus.range)
                       .If(CanStartVessaProject(bonus))});
}

}  // namespace ulvar::content
