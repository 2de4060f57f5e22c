/*
 * Runs and combines the callbacks of promises. Attach queues a callback in the shared state, or
 * runs it at once if the outcome is already known; Settle records the outcome and then empties the
 * queue. Then, When, WhenAllEnd and WhenFirstEnds each make a Deferred and capture copies of it in
 * callbacks on the promises they are given, which keeps its state alive until they end. They may
 * settle it more than once, because a Deferred ignores all calls after the first.
 */
#include "client/core/Promise.h"

#include "client/core/Db.h"
#include "client/core/Manager.h"

#include <QPointer>

namespace ulvar {

Promise<> Promise<>::Then(std::function<Promise<>()> next) const {
    Deferred<> end;
    Fail([end] { end.Reject(); });
    Done([end, next = std::move(next)] {
        // Starts out rejected, so that when next() throws, the code below rejects the returned
        // promise with no special case.
        Promise<> following = Rejected();
        try {
            following = next();
        } catch (...) {
            Db::LogException("What was to follow failed", std::current_exception());
        }
        following.Done([end] { end.Resolve(); }).Fail([end] { end.Reject(); });
    });
    return end;
}

const Promise<>& Promise<>::Attach(bool onResolved, bool onRejected, std::function<void()> run) const {
    Callback callback{onResolved, onRejected, std::move(run)};
    if (!IsFulfilled()) {
        state_->callbacks.push_back(std::move(callback));
    } else if (callback.Awaits(state_->outcome)) {
        callback.run();
    }
    return *this;
}

void Promise<>::Settle(Outcome outcome) const {
    // A callback may destroy the object that holds this promise. The local copy keeps the state,
    // and any value in it, alive until the loop is done.
    const std::shared_ptr<State> alive = state_;
    // Must be set before the callbacks run: one that attaches another callback then has it run at
    // once, and not put into a queue that is never run again.
    alive->outcome = outcome;
    for (const Callback& callback : std::exchange(alive->callbacks, {})) {
        if (callback.Awaits(outcome)) callback.run();
    }
}

std::function<void()> Promise<>::OwnedBy(const QObject* owner, std::function<void()> callback) {
    // The current visit is taken when the callback is attached, not when it runs, so a later visit
    // of the same Manager doesn't revive it. With a null owner the callback never runs.
    if (const auto* manager = dynamic_cast<const Manager*>(owner)) owner = manager->CurrentVisit();
    return [owner = QPointer(owner), callback = std::move(callback)] {
        if (owner) callback();
    };
}

Promise<> When(const std::vector<Promise<>>& promises) {
    Deferred<> all;
    if (promises.empty()) all.Resolve();
    // Shared by all callbacks. A rejected promise doesn't count down, so after a rejection it
    // never reaches 0.
    const auto left = std::make_shared<std::size_t>(promises.size());
    for (const Promise<>& promise : promises) {
        promise.Fail([all] { all.Reject(); }).Done([all, left] {
            if (--*left == 0) all.Resolve();
        });
    }
    return all;
}

Promise<> WhenAllEnd(const std::vector<Promise<>>& promises) {
    Deferred<> end;
    if (promises.empty()) end.Resolve();
    const auto left = std::make_shared<std::size_t>(promises.size());
    const auto rejected = std::make_shared<bool>(false);
    for (const Promise<>& promise : promises) {
        // Fail is attached before Always, and callbacks run in that order. So the last promise to
        // end has noted its rejection before the count reaches 0 and the flag is read.
        promise.Fail([rejected] { *rejected = true; }).Always([=] {
            if (--*left == 0) *rejected ? end.Reject() : end.Resolve();
        });
    }
    return end;
}

// If several promises have already ended, the first of them in the list decides. An empty list
// resolves at once instead of waiting forever.
Promise<> WhenFirstEnds(const std::vector<Promise<>>& promises) {
    Deferred<> end;
    if (promises.empty()) end.Resolve();
    for (const Promise<>& promise : promises) {
        promise.Done([end] { end.Resolve(); }).Fail([end] { end.Reject(); });
    }
    return end;
}

}  // namespace ulvar
