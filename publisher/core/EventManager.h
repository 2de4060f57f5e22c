#pragma once

#include "client/stage/FrameLoop.h"

#include <QObject>
#include <deque>

namespace ulvar {

/// Hands work to the main thread.
class IEventManager {
public:
    virtual ~IEventManager() = default;

    /// From any thread. The arguments are kept until the call.
    template <class Action, class... Arguments>
    void QueueEvent(Action action, Arguments... arguments) {
        Queue([=] { action(arguments...); });
    }

protected:
    virtual void Queue(std::function<void()> event) = 0;
};

/// Calls everything once a frame, in its order. What a call queues waits for the next frame, and so does the rest when
/// a call fails.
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

/// Calls at once, for tools and tests without a frame loop.
class InstantEventManager : public IEventManager {
protected:
    void Queue(std::function<void()> event) override { event(); }
};

}  // namespace ulvar
