#pragma once

#include "client/ports/board/Board.h"
#include "client/ports/game/Actions.h"

namespace ulvar {

/// The actions of a turn in the bar. Every button keeps its place, and those that are impossible now are off. Mine,
/// Upgrade and Vessa project light the hexes where they can be done; a tap on a hex then says what can be done there.
class ActionsListViewManager : public ports::ActionsListViewManager {
public:
    void DoAnyAction(const Guid& playerId) override;
    void AnyActionDone() override;
    void Reset() override { AnyActionDone(); }
    void Hide() override;
    void OfferPlanetActions(int hexId, const std::vector<ports::HexAction>& possible) override;
    void OnCancelClick() override;

private:
    enum class Filter { None, Mines, Upgrades, VessaProjects };
    static Filter FilterOf(ports::HexAction::Kind action);
    struct Possible {
        bool Mine = false;
        bool Upgrade = false;
        bool Research = false;
        bool Federation = false;
        bool VessaProject = false;
        bool PowerOrQic = false;
        bool Special = false;
        bool Exchange = false;
        bool Pass = false;
    };
    static Possible WhatIsPossible(const Game& game, const Player& player);

    void ShowRow();
    void Toggle(Filter filter);
    void Research();
    void OpenActions(bool special);
    void OpenFederations();
    void Pass();
    void Offer(const ports::HexAction& action, const QString& place);

    bool isOpen_ = false;
    Possible possible_;
    Filter filter_ = Filter::None;
};

}  // namespace ulvar
