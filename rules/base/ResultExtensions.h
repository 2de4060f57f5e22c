#pragma once

#include "rules/base/Result.h"

namespace ulvar {

/// Goes on after a success and a failure alike. Gives what `next` returns, or the outcome again if that is nothing.
template <std::derived_from<Result> Outcome, std::invocable<const Outcome&> Next>
auto OnBoth(const Outcome& result, Next&& next) {
    if constexpr (std::is_void_v<std::invoke_result_t<Next, const Outcome&>>) {
        next(result);
        return result;
    } else {
        return next(result);
    }
}

}  // namespace ulvar
