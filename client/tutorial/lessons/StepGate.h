#pragma once

#include "client/core/Promise.h"
#include "client/ports/tutorial/Tutorial.h"

#include <set>

namespace ulvar {

/// What the learner may do. A step that the guide waits for is open until it has been taken. All others are closed,
/// except for those that may be taken freely.
class StepGate {
public:
    bool Allows(Step step, const StepSubject& subject) const;
    /// Closes the step, and lets those go on who have waited for it.
    void Happened(Step step, const StepSubject& subject);

    /// Ends when the learner has taken the step.
    Promise<> Await(Step step, const StepSubject& subject = {});
    /// Whatever they are about, and as often as the learner likes.
    void LeaveOpen(std::set<Step> steps) { open_ = std::move(steps); }
    /// Whoever still waits waits for ever.
    void Close();

    struct Awaited {
        Step What{};
        StepSubject About;
        Deferred<> Taken;
    };
    const std::vector<Awaited>& AwaitedSteps() const { return awaited_; }
    /// The number that the exchange's counter has to reach, or 0.
    int AwaitedNumber() const;

private:
    std::vector<Awaited> awaited_;
    std::set<Step> open_;
};

}  // namespace ulvar
