#include "client/stage/Workers.h"

namespace ulvar {

Workers::Workers(int threads) : threads_(threads) { pool_.setMaxThreadCount(threads); }

Workers::~Workers() {
    for (const auto& running : running_) {
        if (const auto stop = running.lock()) stop->request_stop();
    }
    pool_.waitForDone();
}

void Workers::LogFailure(std::exception_ptr exception) { Db::LogException("Error in a worker", exception); }

void Workers::Start(std::stop_source stop, std::function<FrameLoop::Action()> work) {
    FrameLoop& loop = FrameLoop::Instance();
    if (threads_ == 0) return loop.Post(work());

    const auto running = std::make_shared<std::stop_source>(std::move(stop));
    std::erase_if(running_, [](const auto& other) { return other.expired(); });
    running_.push_back(running);
    pool_.start([&loop, running, work = std::move(work)]() mutable {
        FrameLoop::Action end = work();
        // The work and its result are deleted on the main thread, because they may hold the last pointer to something
        // that belongs there.
        loop.Post([end = std::move(end), work = std::move(work)] { end(); });
    });
}

}  // namespace ulvar
