#pragma once

#include "client/core/Promise.h"
#include "client/ports/tutorial/Tutorial.h"

#include <set>

namespace ulvar {

/// Decides which steps the learner may take. A step that the guide waits for is open until the learner has taken it.
/// All other steps are closed, except for those that are left open.
class StepGate {
public:
    bool Allows(Step step, const StepSubject& subject) const;
    /// The learner has taken the step. It closes, and the promises of Await for it resolve.
    void Happened(Step step, const StepSubject& subject);

    /// Opens the step. Resolves when the learner has taken it.
    Promise<> Await(Step step, const StepSubject& subject = {});
    /// Opens these steps for any subject. The learner may take them again and again.
    void LeaveOpen(std::set<Step> steps) { open_ = std::move(steps); }
    /// Closes all steps. The promises of steps that are still awaited never end.
    void Close();

    struct Awaited {
        Step What{};
        StepSubject About;
        Deferred<> Taken;
    };
    const std::vector<Awaited>& AwaitedSteps() const { return awaited_; }
    /// The number that the learner has to reach on the exchange's counter; 0 if the guide awaits none.
    int AwaitedNumber() const;

private:
    std::vector<Awaited> awaited_;
    std::set<Step> open_;
};

}  // namespace ulvar
