#include "client/core/Guard.h"

#include "client/core/Db.h"

#include <utility>

namespace ulvar {

namespace {

std::function<void(const std::exception_ptr&)>& Handler() {
    static std::function<void(const std::exception_ptr&)> handler;
    return handler;
}

}  // namespace

bool Guard(const char* what, const std::function<void()>& work) noexcept {
    try {
        work();
        return true;
    } catch (...) {
        const std::exception_ptr exception = std::current_exception();
        Db::LogException(std::string("Error in ") + what, exception);
        try {
            if (Handler()) Handler()(exception);
        } catch (...) {
            Db::LogException("Error while handling an error", std::current_exception());
        }
        return false;
    }
}

void SetGuardHandler(std::function<void(const std::exception_ptr&)> handler) { Handler() = std::move(handler); }

}  // namespace ulvar
