#pragma once

#include "client/foundation/transitions/Tweener.h"
#include "client/ports/menu/Lobby.h"

namespace ulvar {

/// For how many ranked games people wait, and whether they are in the queue for fast ones too. What the queues answer
/// arrives here as well.
class RankedGamesManager : public Manager, public ports::MatchmakingSelectManager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The lobby's screen has it")
    Q_PROPERTY(ulvar::Tweener* tweener READ Panel CONSTANT)

public:
    Tweener* Panel() { return &tweener_; }
    bool Shown() const override { return tweener_.Current() == "Enter"; }
    void Init(bool automatic) override {
        if (!automatic) tweener_.Enter();
    }

    Q_INVOKABLE void cancel() { tweener_.Exit(); }

Q_SIGNALS:
    void changed();

private:
    Tweener tweener_;
};

}  // namespace ulvar
