/*
 * Gives one panel four layouts, each a change of its own under the same name, which QML plays,
 * holds back and releases.
 */
#pragma once

#include "client/foundation/transitions/TransitionQueueManager.h"

namespace ulvar {

/// Changes of the whole screen, here with a single panel.
class TransitionSample : public Manager {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(ulvar::Tweener* panel READ Panel CONSTANT)

public:
    TransitionSample() {
        for (const char* layout : {"Enter", "Small", "Pale", "Exit"}) changes_.Add(layout, {{{&panel_, layout}}});
    }

    Tweener* Panel() { return &panel_; }

    Q_INVOKABLE void play(const QString& layout) { changes_.Play(layout); }
    Q_INVOKABLE void hold(bool on) { on ? changes_.Lock() : changes_.Unlock(); }

private:
    // Declared before the changes, which keep its address, so it outlives them.
    Tweener panel_;
    TransitionQueueManager changes_;
};

}  // namespace ulvar
