#pragma once

#include "client/core/Manager.h"
#include "client/ports/game/Screen.h"
#include "client/stage/FrameLoop.h"

#include <QtQml/qqmlregistration.h>

namespace ulvar {

/// The time that is left for the player whom an online game waits for. When another player lets it run out, the user
/// may claim the victory.
class TurnTimer : public Manager, public ports::TurnTimer {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The game's room has it")
    Q_PROPERTY(QString text READ Text NOTIFY changed)
    Q_PROPERTY(bool yours READ IsYours NOTIFY changed)
    Q_PROPERTY(bool connected READ IsConnected NOTIFY changed)

public:
    TurnTimer();

    /// The time that is left, in hours, minutes and seconds. Empty while no time is running.
    const QString& Text() const { return shown_.Text; }
    bool IsYours() const { return shown_.IsYours; }
    bool IsConnected() const override { return shown_.IsConnected; }

    bool CanClaimVictory() const override { return shown_.CanClaim; }
    void ClaimVictory() override;

private:
    struct State {
        QString Text;
        bool IsYours = false;
        bool IsConnected = true;
        bool CanClaim = false;
        bool operator==(const State&) const = default;
    };

    State Read() const;
    void Update();

    State shown_;
    /// Runs while the platform decides about the user's claim, or until a game is loaded.
    FrameTask claimed_;
};

}  // namespace ulvar
