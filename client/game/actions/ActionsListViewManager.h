#pragma once

#include "client/ports/board/Board.h"
#include "client/ports/game/Actions.h"

namespace ulvar {

/// Tells the running lesson of an action on a hex, and returns whether the lesson allows it. Always true without one.
bool ReportToGuide(ports::HexAction::Kind action);

/// The actions of a turn in the action bar. Every button keeps its place, and those of impossible actions are off.
/// Mine, Upgrade and Vessa project light the hexes where they can be done. A tap on a hex then shows what can be done.
class ActionsListViewManager : public ports::ActionsListViewManager {
public:
    void DoAnyAction(const Guid& playerId) override;
    void AnyActionDone() override;
    void Reset() override { AnyActionDone(); }
    void Hide() override;
    void OfferPlanetActions(int hexId, const std::vector<ports::HexAction>& actions) override;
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
    /// Gives up the choice that the player has begun with a button.
    void Drop();
    /// Drops the action that the player has begun and shows the row as at the start of the turn.
    void OnCancelClick();
    void Toggle(Filter filter);
    void ExplainRings();
    void Research();
    void OpenActions(bool special);
    void OpenExchanges();
    /// Lists the choices in the action bar. Beside the log the bar replaces the panel with these choices.
    void List(const std::vector<ports::ActionBar::Button>& choices, const char* button);
    void ListExchanges();
    void OpenFederations();
    void Pass();

    bool isOpen_ = false;
    Possible possible_;
    Filter filter_ = Filter::None;
    bool isListing_ = false;
    /// The names of the exchanges in the list. The list stays until the player does something else.
    std::vector<QString> exchanges_;
};

}  // namespace ulvar
