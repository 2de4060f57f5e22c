/*
 * Moves calls from the threads that queue them to the frame loop's update stage. `mutex_` guards
 * `queued_`; `executing_` is used by `RunEvents` alone.
 */
#include "publisher/core/EventManager.h"

#include "publisher/core/PublisherLog.h"
#include "rules/model/JsonForm.h"

namespace ulvar {

ULVAR_JSON(QueuedEvent)

EventManager::EventManager() {
    FrameLoop::Instance().EveryFrame(FrameStage::Update, this, [this](double) { RunEvents(); });
}

void EventManager::Queue(QueuedEvent event) {
    const std::scoped_lock lock(mutex_);
    queued_.push_back(std::move(event));
}

void EventManager::RunEvents() {
    {
        const std::scoped_lock lock(mutex_);
        // The lock covers only this move, so a running call can queue another without a deadlock.
        // Calls left over from a failed frame stay in front.
        std::ranges::move(queued_, std::back_inserter(executing_));
        queued_.clear();
    }
    while (!executing_.empty()) {
        const QueuedEvent event = std::move(executing_.front());
        // Removed before it runs, so a call that throws isn't repeated.
        executing_.pop_front();
        try {
            event.Call();
        } catch (...) {
            // The exception itself is logged by the frame loop.
            PublisherLog::Write(Severity::Error, "EventManager",
                                "There was an error when calling the function " + event.Function,
                                PublisherLog::Dump(event));
            throw;
        }
    }
}

}  // namespace ulvar
