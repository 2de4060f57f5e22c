#pragma once

#include "client/foundation/core/Promise.h"
#include "client/ports/Port.h"

#include <QString>
#include <functional>

namespace ulvar::ports {

/// The dialog that asks yes or no over any screen.
class YesNoActionPanelManager : public Port<YesNoActionPanelManager> {
public:
    /// Resolves with the answer. A question that is hidden or replaced has been answered with no.
    virtual Promise<bool> Show(const QString& text) { return Resolved(false); }
    virtual void Hide() {}
};

/// Covers the screen while the client waits.
class LoadingBlockerManager : public Port<LoadingBlockerManager> {
public:
    virtual void ShowBlock(const QString& text) {}
    /// With a button, which appears after `buttonDelay` seconds. A forced one cannot be replaced.
    virtual void ShowBlock(const QString& text, const QString& button, std::function<void()> action,
                           double buttonDelay = 0, bool force = false) {}
    virtual void HideBlock() {}
    virtual void UnBlockForce() {}
};

/// The changes of the whole screen, by name, one after the other.
class TransitionQueueManager : public Port<TransitionQueueManager> {
public:
    virtual Promise<> Play(const QString& name) { return Resolved(); }
};

}  // namespace ulvar::ports
