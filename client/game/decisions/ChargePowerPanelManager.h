#pragma once

#include "client/game/decisions/QuestionPanel.h"
#include "client/ports/game/Decisions.h"

namespace ulvar {

/// Asks whether the player takes power, at the price of points, because an opponent has built nearby.
class ChargePowerPanelManager : public QuestionPanel<ports::ChargePowerPanelManager> {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The game's room has it")
    Q_PROPERTY(int points MEMBER points_ NOTIFY changed)
    Q_PROPERTY(int power MEMBER power_ NOTIFY changed)
    Q_PROPERTY(int tokens MEMBER tokens_ NOTIFY changed)

public:
    void DoCharge(int victoryPoints, int power) override;

    Q_INVOKABLE void accept() { Charge(true); }
    Q_INVOKABLE void decline() { Charge(false); }

private:
    void Charge(bool accept);

    int points_ = 0;
    int power_ = 0;
    int tokens_ = 0;
};

}  // namespace ulvar
