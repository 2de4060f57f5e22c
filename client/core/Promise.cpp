#include "client/core/Promise.h"

#include "client/core/Db.h"

namespace ulvar {

Promise<> Promise<>::Then(std::function<Promise<>()> next) const {
    Deferred<> end;
    Fail([end] { end.Reject(); });
    Done([end, next = std::move(next)] {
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

}  // namespace ulvar
