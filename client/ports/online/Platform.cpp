#include "client/ports/online/Platform.h"

#include <QScopeGuard>
#include <algorithm>

namespace ulvar {

std::function<void()> OpenCalls::Add(std::function<void()> end) {
    if (isEnding_) {
        end();
        return [] {};
    }
    ends_->emplace(++last_, std::move(end));
    return [ends = ends_, id = last_] { ends->erase(id); };
}

void OpenCalls::End(const std::function<void()>& close) {
    isEnding_ = true;
    const auto ended = qScopeGuard([this] { isEnding_ = false; });
    for (const auto& [id, refuse] : std::exchange(*ends_, {})) refuse();
    close();
}

std::function<std::any()> AwaitedDeeds::Begin(const std::string& deed, std::any caller) {
    const auto sent = std::ranges::find(*awaited_, deed, [](const auto& awaited) { return awaited->Deed; });
    if (sent != awaited_->end()) {
        (*sent)->Caller = std::move(caller);
        return {};
    }
    awaited_->push_back(std::make_shared<Awaited>(deed, std::move(caller)));
    return [all = awaited_, answered = awaited_->back()] {
        // If an earlier answer is still missing, the line may have lost it. The user may have done the opposite
        // meanwhile, and can then do the earlier deed again.
        const auto place = std::ranges::find(*all, answered);
        if (place != all->end()) all->erase(all->begin(), place + 1);
        return answered->Caller;
    };
}

void ports::Platform::Logout() {
    open_.End([this] { Close(); });
    // Another account may sign in next.
    delayed_ = {};
}

}  // namespace ulvar
