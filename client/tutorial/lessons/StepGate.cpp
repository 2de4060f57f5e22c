#include "client/tutorial/lessons/StepGate.h"

#include <algorithm>

namespace ulvar {

bool StepGate::Allows(Step step, const StepSubject& subject) const {
    if (open_.contains(step)) return true;
    return std::ranges::any_of(awaited_, [&](const Awaited& awaited) {
        if (awaited.What != step) return false;
        // The exchange's counter goes up one by one, so the numbers before the awaited one are allowed too.
        if (step == Step::IncreaseExchange) return subject.Number() <= awaited.About.Number();
        return awaited.About == subject;
    });
}

void StepGate::Happened(Step step, const StepSubject& subject) {
    const auto isTaken = [&](const Awaited& awaited) {
        return awaited.What == step && (step != Step::IncreaseExchange || awaited.About == subject);
    };
    // The steps are removed before their promises resolve, because the lesson may await the same kind of step at once.
    std::vector<Awaited> taken;
    std::ranges::copy_if(awaited_, std::back_inserter(taken), isTaken);
    std::erase_if(awaited_, isTaken);
    for (const Awaited& awaited : taken) awaited.Taken.Resolve();
}

Promise<> StepGate::Await(Step step, const StepSubject& subject) {
    return awaited_.emplace_back(Awaited{step, subject, {}}).Taken;
}

void StepGate::Close() {
    awaited_.clear();
    open_.clear();
}

int StepGate::AwaitedNumber() const {
    const auto found = std::ranges::find(awaited_, Step::IncreaseExchange, &Awaited::What);
    return found == awaited_.end() ? 0 : found->About.Number();
}

}  // namespace ulvar
