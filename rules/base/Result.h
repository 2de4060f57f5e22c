#pragma once

#include <concepts>
#include <span>
#include <string>
#include <type_traits>

namespace ulvar {

template <class T>
struct ResultOf;

/// The outcome of something that can be refused: success, or a text that says why not. Steps are chained with
/// OnSuccess; the first failure goes through to the end.
struct Result {
    bool Success = true;
    std::string Error;

    static Result Ok() { return {}; }
    static Result Fail(std::string message) { return {false, std::move(message)}; }
    /// The first failure among them, or success.
    static Result Combine(std::span<const Result> results) {
        for (const Result& result : results)
            if (result.Failure()) return result;
        return Ok();
    }

    bool Failure() const { return !Success; }

    /// The outcome of `next`, which runs only after a success. It may return nothing, another result or a value.
    template <std::invocable Next>
    auto OnSuccess(Next&& next) const;

    template <std::invocable Action>
    const Result& OnFailure(Action&& action) const {
        if (Failure()) action();
        return *this;
    }
};

/// An outcome that brings a value when it is a success.
template <class T>
struct ResultOf : Result {
    T Value{};

    static ResultOf Ok(T value) { return {Result::Ok(), std::move(value)}; }
    static ResultOf Fail(std::string message) { return {Result::Fail(std::move(message)), T()}; }

    using Result::OnSuccess;
    /// `next` takes the value and returns nothing or another result.
    template <std::invocable<const T&> Next>
    Result OnSuccess(Next&& next) const {
        return Result::OnSuccess([&] { return next(Value); });
    }
};

template <std::invocable Next>
auto Result::OnSuccess(Next&& next) const {
    using Outcome = std::invoke_result_t<Next>;
    if constexpr (std::is_void_v<Outcome>) {
        if (Failure()) return *this;
        next();
        return Ok();
    } else if constexpr (std::derived_from<Outcome, Result>) {
        return Success ? next() : Outcome::Fail(Error);
    } else {
        return Success ? ResultOf<Outcome>::Ok(next()) : ResultOf<Outcome>::Fail(Error);
    }
}

}  // namespace ulvar
