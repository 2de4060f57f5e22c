#pragma once

#include "client/ports/board/Board.h"
#include "client/ports/game/Actions.h"

namespace ulvar {

/// What a lesson has to say to an action of a hex. All others are out of bounds there.
bool IsAllowedByGuide(ports::HexAction::Kind action);

/// The actions of a turn in the bar. Every button keeps its place, and those that are impossible now are off. Mine,
/// Upgrade and Vessa project light the hexes where they can be done; a tap on a hex then says what can be done there.
class ActionsListViewManager : public ports::ActionsListViewManager {
public:
    void DoAnyAction(const Guid& playerId) override;
    void AnyActionDone() override;
    void Reset() override { AnyActionDone(); }
    void Hide() override;
    void OfferPlanetActions(int hexId, const std::vector<ports::HexAction>& actions) override;
    void OnCancelClick() override;
    void CloseList() override;

private:
    enum class Filter { None, Mines, Upgrades, VessaProjects };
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
    /// What was begun.
    void Drop();
    void Toggle(Filter filter);
    void ExplainRings();
    void Research();
    void OpenActions(bool special);
    void OpenExchanges();
    /// Beside the log the bar itself has what a panel would show.
    void List(const std::vector<ports::ActionBar::Choice>& choices, const char* button);
    void ListExchanges();
    void OpenFederations();
    void Pass();

    bool isOpen_ = false;
    Possible possible_;
    Filter filter_ = Filter::None;
    bool isListing_ = false;
    /// The exchanges that are listed, by their names. They stay until the player does something else.
    std::vector<QString> exchanges_;
};

}  // namespace ulvar
