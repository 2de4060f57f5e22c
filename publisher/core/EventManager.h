#pragma once

#include "client/stage/FrameLoop.h"

#include <QObject>
#include <deque>

namespace ulvar {

/// Runs functions on the main thread.
class IEventManager {
public:
    virtual ~IEventManager() = default;

    /// Queues a call of `action` with these arguments, which are copied. Can be called on any thread.
    template <class Action, class... Arguments>
    void QueueEvent(Action action, Arguments... arguments) {
        Queue([=] { action(arguments...); });
    }

protected:
    virtual void Queue(std::function<void()> event) = 0;
};

/// Runs all queued calls once a frame, in their order. A call that is queued meanwhile waits for the next frame. If a
/// call throws, the calls after it wait for the next frame, too.
class EventManager : public QObject, public IEventManager {
public:
    EventManager();

protected:
    void Queue(std::function<void()> event) override;

private:
    void RunEvents();

    std::mutex mutex_;
    std::deque<std::function<void()>> queued_;
    std::deque<std::function<void()>> executing_;
};

/// Runs each call at once, for tools and tests without a frame loop.
class InstantEventManager : public IEventManager {
protected:
    void Queue(std::function<void()> event) override { event(); }
};

}  // namespace ulvar
