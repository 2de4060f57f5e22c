#pragma once

#include "rules/base/Record.h"

#include <functional>
#include <memory>

/// Plans put together from small steps that succeed or fail.
namespace ulvar {

ULVAR_ENUM(AIResponse, Success, Failure)

/// A step, or several steps in one. `T` is what all steps of a plan work on.
template <class T>
class IAIComponent {
public:
    explicit IAIComponent(T* context) : Context(context) {}
    virtual ~IAIComponent() = default;

    virtual AIResponse Execute() = 0;

    /// A step without a context gets that of the step above it when it is first reached, and keeps it.
    T* Context;
};

/// Runs a function.
template <class T, class Parameter>
class AIAction final : public IAIComponent<T> {
public:
    using Function = std::function<AIResponse(const Parameter&, T*)>;

    AIAction(Function function, Parameter parameter, T* context = nullptr)
        : IAIComponent<T>(context), function_(std::move(function)), parameter_(std::move(parameter)) {}

    AIResponse Execute() override { return function_(parameter_, this->Context); }

private:
    Function function_;
    Parameter parameter_;
};

/// Runs steps in order, up to the first one that decides.
template <class T, AIResponse Decisive>
class AIBranch final : public IAIComponent<T> {
public:
    using Steps = std::vector<std::shared_ptr<IAIComponent<T>>>;

    explicit AIBranch(Steps steps, T* context = nullptr) : IAIComponent<T>(context), steps_(std::move(steps)) {}

    AIResponse Execute() override {
        for (const auto& step : steps_) {
            if (!step->Context) step->Context = this->Context;
            if (step->Execute() == Decisive) return Decisive;
        }
        return Decisive == AIResponse::Success ? AIResponse::Failure : AIResponse::Success;
    }

private:
    Steps steps_;
};

/// Succeeds with the first step that does.
template <class T>
using AISelector = AIBranch<T, AIResponse::Success>;

/// Succeeds when all steps do, and fails with the first one that doesn't.
template <class T>
using AISequence = AIBranch<T, AIResponse::Failure>;

}  // namespace ulvar
