#pragma once

#include "client/elements/Factions.h"
#include "client/game/panels/GamePanel.h"
#include "client/ports/game/Factions.h"

namespace ulvar {

/// The panel for choosing a faction. It shows a ring of home planets, the two factions that live on the chosen planet,
/// and the details of one of them. The button that takes the faction is in the action bar. During the game the same
/// panel tells about a player's faction.
class FactionSelectorManager : public GamePanel<ports::FactionSelectorManager> {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The game's room has it")
    Q_PROPERTY(int faction READ SelectedFaction NOTIFY changed)
    Q_PROPERTY(bool onlyInfo READ IsOnlyInfo NOTIFY changed)
    Q_PROPERTY(bool asked READ IsAsked NOTIFY changed)
    Q_PROPERTY(QString question READ Question NOTIFY changed)
    Q_PROPERTY(QList<bool> free READ FreePlanets NOTIFY changed)
    Q_PROPERTY(QList<int> seats READ SeatsOfPlanets NOTIFY changed)
    Q_PROPERTY(QStringList names READ NamesAtPlanets NOTIFY changed)

public:
    void DoSelectFaction(const Guid& playerId) override;
    Guid PlayerId() const override { return playerId_; }
    void TurnTo(PlanetType home) override;
    void ShowPage(Faction faction) override;
    void ShowFactionInfo(Faction faction) override;
    bool Show() override;
    void Hide() override;
    void GoBack() override { isOnlyInfo_ ? backToBoard() : Hide(); }
    void Reset() override;

    int SelectedFaction() const { return +selected_; }
    bool IsOnlyInfo() const { return isOnlyInfo_; }
    /// Whether a player chooses a faction in this panel. Otherwise the panel is only there to look around.
    bool IsAsked() const { return !playerId_.IsEmpty(); }
    /// The term of what the player is asked. In an auction, the player doesn't get the faction, but only offers it.
    QString Question() const;
    /// For each home planet, whether one of its factions is free, and the seat and name of the player who took one.
    QList<bool> FreePlanets() const;
    QList<int> SeatsOfPlanets() const;
    QStringList NamesAtPlanets() const;

    Q_INVOKABLE void selectPlanet(int kind);
    Q_INVOKABLE void selectFaction(int faction);
    Q_INVOKABLE void viewBoard();
    Q_INVOKABLE void backToBoard();

private:
    void ShowInBar();
    void Choose(Faction faction);

    Faction selected_ = Faction::Revorov;
    Guid playerId_;
    bool isOnlyInfo_ = false;
};

void ExplainBidding();

}  // namespace ulvar
