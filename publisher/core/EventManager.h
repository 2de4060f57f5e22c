#pragma once

#include "client/core/ClassName.h"
#include "client/stage/FrameLoop.h"
#include "rules/base/Record.h"

#include <QObject>
#include <deque>

namespace ulvar {

/// A call that waits, with what the log says about it if it throws.
struct QueuedEvent {
    std::function<void()> Call;
    std::string Function;
    std::vector<std::string> Arguments;
    ULVAR_RECORD(QueuedEvent, Function, Arguments)
};

/// Runs functions on the main thread.
class IEventManager {
public:
    virtual ~IEventManager() = default;

    /// Queues a call of `action` with these arguments, which are copied. Can be called on any thread.
    template <class Action, class... Arguments>
    void QueueEvent(Action action, Arguments... arguments) {
        Queue({[=] { action(arguments...); }, ClassName(typeid(Action)), {ClassName(typeid(Arguments))...}});
    }

protected:
    virtual void Queue(QueuedEvent event) = 0;
};

/// Runs all queued calls once a frame, in their order. A call that is queued meanwhile waits for the next frame. If a
/// call throws, the log names it, and the calls after it wait for the next frame, too.
class EventManager : public QObject, public IEventManager {
public:
    EventManager();

protected:
    void Queue(QueuedEvent event) override;

private:
    void RunEvents();

    std::mutex mutex_;
    std::deque<QueuedEvent> queued_;
    std::deque<QueuedEvent> executing_;
};

/// Runs each call at once, for tools and tests without a frame loop.
class InstantEventManager : public IEventManager {
protected:
    void Queue(QueuedEvent event) override { event.Call(); }
};

}  // namespace ulvar
