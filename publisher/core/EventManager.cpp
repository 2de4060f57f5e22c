#include "publisher/core/EventManager.h"

namespace ulvar {

EventManager::EventManager() {
    FrameLoop::Instance().EveryFrame(FrameStage::Update, this, [this](double) { RunEvents(); });
}

void EventManager::Queue(std::function<void()> event) {
    const std::scoped_lock lock(mutex_);
    queued_.push_back(std::move(event));
}

void EventManager::RunEvents() {
    {
        const std::scoped_lock lock(mutex_);
        std::ranges::move(queued_, std::back_inserter(executing_));
        queued_.clear();
    }
    while (!executing_.empty()) {
        const std::function<void()> event = std::move(executing_.front());
        executing_.pop_front();
        // An exception is logged by the frame loop.
        event();
    }
}

}  // namespace ulvar
