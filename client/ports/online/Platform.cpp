#include "client/ports/online/Platform.h"

#include <QScopeGuard>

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

void ports::Platform::Logout() {
    open_.End([this] { Close(); });
}

}  // namespace ulvar
