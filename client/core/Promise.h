#pragma once

#include <QObject>
#include <functional>
#include <memory>
#include <type_traits>
#include <utility>
#include <vector>

namespace ulvar {

template <typename T = void>
class Promise;

/// The end of something that takes time: a command, an animation, a call of the platform. It resolves when that
/// succeeds and rejects when it fails. The code that does the work keeps a Deferred and settles it once; its callers
/// get the Promise and attach callbacks.
///
///     Promise<> Flash::Play() {
///         Deferred<> played;
///         FrameLoop::Instance().After(0.5, this, [played] { played.Resolve(); });
///         return played;
///     }
///
///     flash.Play().Done(this, [this] { AskNextQuestion(); });
///
/// Callbacks run on the main thread, in the order in which they were attached, within the call of Resolve or Reject. A
/// callback that is attached later runs at once. An exception in a callback reaches the caller of Resolve or Reject. A
/// callback with an owner is dropped when the owner is deleted or, if the owner is a Manager, when its visit ends.
template <>
class Promise<void> {
public:
    bool IsResolved() const { return state_->outcome == Outcome::Resolved; }
    bool IsRejected() const { return state_->outcome == Outcome::Rejected; }
    bool IsFulfilled() const { return state_->outcome != Outcome::Pending; }

    const Promise& Done(std::function<void()> callback) const { return Attach(true, false, std::move(callback)); }
    const Promise& Fail(std::function<void()> callback) const { return Attach(false, true, std::move(callback)); }
    const Promise& Always(std::function<void()> callback) const { return Attach(true, true, std::move(callback)); }

    const Promise& Done(const QObject* owner, std::function<void()> callback) const {
        return Done(OwnedBy(owner, std::move(callback)));
    }
    const Promise& Fail(const QObject* owner, std::function<void()> callback) const {
        return Fail(OwnedBy(owner, std::move(callback)));
    }
    const Promise& Always(const QObject* owner, std::function<void()> callback) const {
        return Always(OwnedBy(owner, std::move(callback)));
    }

    /// Calls `next` when this promise has resolved. The returned promise ends as the promise of `next` does. It rejects
    /// when this promise rejects, and when `next` throws, which is logged.
    Promise Then(std::function<Promise()> next) const;

protected:
    enum class Outcome { Pending, Resolved, Rejected };

    struct Callback {
        bool onResolved;
        bool onRejected;
        std::function<void()> run;

        bool Awaits(Outcome outcome) const { return outcome == Outcome::Resolved ? onResolved : onRejected; }
    };

    struct State {
        virtual ~State() = default;
        Outcome outcome = Outcome::Pending;
        std::vector<Callback> callbacks;
    };

    explicit Promise(std::shared_ptr<State> state) : state_(std::move(state)) {}

    const Promise& Attach(bool onResolved, bool onRejected, std::function<void()> run) const;
    void Settle(Outcome outcome) const;
    static std::function<void()> OwnedBy(const QObject* owner, std::function<void()> callback);

    std::shared_ptr<State> state_;
};

/// A promise with a value, which callbacks may take as a parameter, whether it resolves or rejects. It can be passed
/// wherever a Promise<> is expected.
template <typename T>
class Promise : public Promise<void> {
public:
    template <typename F>
    const Promise& Done(F callback) const {
        return Promise<void>::Done(WithValue(std::move(callback))), *this;
    }
    template <typename F>
    const Promise& Fail(F callback) const {
        return Promise<void>::Fail(WithValue(std::move(callback))), *this;
    }
    template <typename F>
    const Promise& Always(F callback) const {
        return Promise<void>::Always(WithValue(std::move(callback))), *this;
    }

    template <typename F>
    const Promise& Done(const QObject* owner, F callback) const {
        return Promise<void>::Done(owner, WithValue(std::move(callback))), *this;
    }
    template <typename F>
    const Promise& Fail(const QObject* owner, F callback) const {
        return Promise<void>::Fail(owner, WithValue(std::move(callback))), *this;
    }
    template <typename F>
    const Promise& Always(const QObject* owner, F callback) const {
        return Promise<void>::Always(owner, WithValue(std::move(callback))), *this;
    }

protected:
    struct ValueState : State {
        T value{};
    };

    explicit Promise(std::shared_ptr<ValueState> state) : Promise<void>(std::move(state)) {}

    ValueState& Stored() const { return static_cast<ValueState&>(*state_); }

    /// The callback may point at the value, because the state that holds the value outlives its callbacks.
    template <typename F>
    std::function<void()> WithValue(F callback) const {
        if constexpr (std::is_invocable_v<F&, const T&>) {
            return [state = &Stored(), callback = std::move(callback)]() mutable { callback(state->value); };
        } else {
            return callback;
        }
    }
};

/// The side of a promise that settles it. Only the first call of Resolve or Reject counts. Copies share one outcome.
template <typename T = void>
class Deferred : public Promise<T> {
public:
    Deferred() : Promise<T>(std::make_shared<typename Promise<T>::ValueState>()) {}

    const Deferred& Resolve() const { return Settle(Promise<T>::Outcome::Resolved); }
    const Deferred& Reject() const { return Settle(Promise<T>::Outcome::Rejected); }
    const Deferred& Resolve(T value) const { return Settle(Promise<T>::Outcome::Resolved, std::move(value)); }
    const Deferred& Reject(T value) const { return Settle(Promise<T>::Outcome::Rejected, std::move(value)); }

private:
    const Deferred& Settle(typename Promise<T>::Outcome outcome, T value = {}) const {
        if (this->IsFulfilled()) return *this;
        this->Stored().value = std::move(value);
        Promise<void>::Settle(outcome);
        return *this;
    }
};

template <>
class Deferred<void> : public Promise<void> {
public:
    Deferred() : Promise(std::make_shared<State>()) {}

    const Deferred& Resolve() const { return SettleOnce(Outcome::Resolved); }
    const Deferred& Reject() const { return SettleOnce(Outcome::Rejected); }

private:
    const Deferred& SettleOnce(Outcome outcome) const {
        if (!IsFulfilled()) Settle(outcome);
        return *this;
    }
};

inline Promise<> Resolved() { return Deferred<>().Resolve(); }
inline Promise<> Rejected() { return Deferred<>().Reject(); }
template <typename T>
Promise<T> Resolved(T value) {
    return Deferred<T>().Resolve(std::move(value));
}
template <typename T>
Promise<T> Rejected(T value) {
    return Deferred<T>().Reject(std::move(value));
}

/// Resolves when all promises have resolved; rejects as soon as one rejects.
Promise<> When(const std::vector<Promise<>>& promises);

/// Waits until all promises have ended. Rejects if any of them has rejected.
Promise<> WhenAllEnd(const std::vector<Promise<>>& promises);

Promise<> WhenFirstEnds(const std::vector<Promise<>>& promises);

}  // namespace ulvar
