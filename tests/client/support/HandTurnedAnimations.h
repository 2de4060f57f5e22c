#pragma once

#include "client/stage/FrameLoop.h"

#include <QAnimationDriver>
#include <QCoreApplication>

namespace ulvar {

/// Turns QML's own animations with the loop.
class HandTurnedAnimations : public QAnimationDriver {
public:
    explicit HandTurnedAnimations(FrameLoop& loop) : loop_(loop) {
        install();
        start();
        loop.EveryFrame(FrameStage::Motion, this, [this](double) { advanceAnimation(); });
    }
    ~HandTurnedAnimations() override {
        QAnimationDriver::stop();
        uninstall();
    }
    qint64 elapsed() const override { return static_cast<qint64>((loop_.Now() + ahead_) * 1000); }

    /// Lets what has just begun to fade come to its end, while time stands still for everything else.
    void EndFades() {
        for (int i = 0; i < 2; i++) {
            // Animations begin with the next event.
            QCoreApplication::processEvents();
            ahead_ += 0.15;
            advanceAnimation();
        }
    }

protected:
    /// It goes on as long as the loop. Else Qt would measure pauses in real time, and wonder who has stopped it.
    void stop() override {}

private:
    FrameLoop& loop_;
    double ahead_ = 0;
};

}  // namespace ulvar
