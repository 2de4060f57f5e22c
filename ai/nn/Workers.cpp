/*
 * Splits a range of indices among waiting threads and the thread that asks. Share sets up the job
 * and raises round_ under the mutex, wakes the threads, takes parts itself and waits until
 * numBusy_ is 0 again. One condition variable carries both signals, so each wait tests its own
 * condition.
 */
#include "ai/nn/Workers.h"

#include <algorithm>
#include <stdexcept>

namespace ulvar::nn {

Workers::Workers(int count) {
    for (int i = 1; i < count; ++i) threads_.emplace_back([this] { Stand(); });
}

Workers::~Workers() {
    {
        const std::lock_guard lock(mutex_);
        isClosing_ = true;
    }
    change_.notify_all();
    for (std::thread& thread : threads_) thread.join();
}

void Workers::Stand() {
    for (int lastRound = 0;;) {
        {
            std::unique_lock lock(mutex_);
            // A thread that gets here late still finds round_ different from its 0 and joins in,
            // as numBusy_ counts on it.
            change_.wait(lock, [&] { return isClosing_ || round_ != lastRound; });
            if (isClosing_) return;
            lastRound = round_;
        }
        TakeParts();
        const std::lock_guard lock(mutex_);
        if (--numBusy_ == 0) change_.notify_all();
    }
}

// With 100 indices and 3 threads besides the caller, a part has 100 / 16 = 6 indices, and the last
// one 4.
void Workers::TakeParts() {
    // Several parts for each, as some take longer than others.
    const int size = std::max(1, count_ / (4 * (static_cast<int>(threads_.size()) + 1)));
    for (;;) {
        int begin;
        {
            const std::lock_guard lock(mutex_);
            begin = next_;
            next_ = std::min(count_, next_ + size);
        }
        if (begin == count_) return;
        try {
            (*work_)(begin, std::min(count_, begin + size));
        } catch (const std::exception& error) {
            const std::lock_guard lock(mutex_);
            failures_ += error.what() + std::string("\n\n\n");
        }
    }
}

void Workers::Share(int count, const std::string& heading, const Work& work) {
    {
        const std::lock_guard lock(mutex_);
        work_ = &work;
        count_ = count;
        next_ = 0;
        failures_.clear();
        numBusy_ = static_cast<int>(threads_.size());
        ++round_;
    }
    change_.notify_all();
    TakeParts();
    std::unique_lock lock(mutex_);
    // The threads use the caller's work through a pointer, so Share must not return before the
    // last of them is done.
    change_.wait(lock, [&] { return numBusy_ == 0; });
    if (!failures_.empty()) throw std::runtime_error(heading + failures_);
}

// Without workers there is one call for the whole range, and its error passes on without the
// heading.
void Share(Workers* workers, int count, const std::string& heading, const Workers::Work& work) {
    if (workers)
        workers->Share(count, heading, work);
    else
        work(0, count);
}

}  // namespace ulvar::nn
