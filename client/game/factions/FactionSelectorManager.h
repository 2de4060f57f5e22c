#pragma once

#include "client/elements/Factions.h"
#include "client/game/panels/GamePanel.h"
#include "client/ports/game/Factions.h"

namespace ulvar {

/// The choice of a faction: a ring of home planets, the two factions of the one on top, and all about one of them. The
/// bar holds the button that takes it. Later the same panel tells about a faction that somebody plays.
class FactionSelectorManager : public GamePanel<ports::FactionSelectorManager> {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The game's room has it")
    Q_PROPERTY(int faction READ SelectedFaction NOTIFY changed)
    Q_PROPERTY(bool onlyInfo READ IsOnlyInfo NOTIFY changed)
    Q_PROPERTY(bool asked READ IsAsked NOTIFY changed)
    Q_PROPERTY(QList<bool> free READ FreePlanets NOTIFY changed)
    Q_PROPERTY(QList<int> seats READ SeatsOfPlanets NOTIFY changed)
    Q_PROPERTY(QStringList names READ NamesAtPlanets NOTIFY changed)

public:
    void DoSelectFaction(const Guid& playerId) override;
    Guid PlayerId() const override { return playerId_; }
    void TurnTo(PlanetType home) override;
    void ShowFactionInfo(Faction faction) override;
    bool Show() override;
    void Hide() override;
    void GoBack() override { isOnlyInfo_ ? backToBoard() : Hide(); }
    void Reset() override;

    int SelectedFaction() const { return +selected_; }
    bool IsOnlyInfo() const { return isOnlyInfo_; }
    /// Somebody chooses. Others, and people who look back, only look around.
    bool IsAsked() const { return !playerId_.IsEmpty(); }
    /// Planets with a faction that can still be taken, and who has the others.
    QList<bool> FreePlanets() const;
    QList<int> SeatsOfPlanets() const;
    QStringList NamesAtPlanets() const;

    Q_INVOKABLE void selectPlanet(int kind);
    Q_INVOKABLE void selectFaction(int faction);
    /// The faction's board, as it is at the start.
    Q_INVOKABLE void viewBoard();
    Q_INVOKABLE void backToBoard();

private:
    void ShowInBar();
    void Choose(Faction faction);

    Faction selected_ = Faction::Revorov;
    Guid playerId_;
    bool isOnlyInfo_ = false;
};

/// What people pay in an auction.
void ExplainBidding();

}  // namespace ulvar
