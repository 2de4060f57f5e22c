#pragma once

#include "client/core/Manager.h"
#include "client/ports/game/History.h"

#include <QtQml/qqmlregistration.h>

namespace ulvar {

/// Controls a recorded game, which plays by itself or one message at a time.
class ReplayManager : public Manager, public ports::ReplayManager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The game's room has it")
    Q_PROPERTY(bool shown MEMBER isShown_ NOTIFY changed)
    Q_PROPERTY(bool playing READ Playing NOTIFY changed)
    Q_PROPERTY(bool ended READ HasEnded NOTIFY changed)

public:
    bool Playing() const override { return isPlaying_; }
    /// Whether all recorded messages have been played.
    bool HasEnded() const;
    void SetPlaying(bool playing) override;
    void ToggleControls(bool show) override;

    Q_INVOKABLE void play();
    Q_INVOKABLE void pause();
    Q_INVOKABLE void step();
    Q_INVOKABLE void leave();

private:
    bool isShown_ = false;
    bool isPlaying_ = true;
};

}  // namespace ulvar
