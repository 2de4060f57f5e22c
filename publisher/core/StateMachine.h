#pragma once

#include "client/core/Db.h"
#include "client/stage/FrameLoop.h"

namespace ulvar {

/// A state with the actions that run when the machine enters it, is updated in it, and leaves it. Any may be missing.
struct ActionState {
    QString Name;
    std::function<void()> ActionEnter = {};
    std::function<void()> ActionUpdate = {};
    std::function<void()> ActionExit = {};
};
using ActionStatePtr = std::shared_ptr<ActionState>;

/// A state machine. Whenever its owner calls `Update`, it changes its state if a condition is met.
///
///     StateMachine lamp("Lamp");
///     const ActionStatePtr on = lamp.AddActionState({"On", [this] { Light(); }});
///     const ActionStatePtr off = lamp.AddActionState({"Off"});
///     lamp.AddTransition(off, on, [this] { return IsDark(); });
///     lamp.AddTransition(on, off, 3.0);  // after three seconds
///     lamp.Start(off);
class StateMachine {
public:
    using Condition = std::function<bool()>;

    explicit StateMachine(QString name) : name_(std::move(name)) {}
    StateMachine(const StateMachine&) = delete;

    ActionStatePtr AddActionState(ActionState state) {
        return states_.emplace_back(std::make_shared<ActionState>(std::move(state)));
    }
    /// Adds a transition to `end` from every other state.
    void AddTransition(const ActionStatePtr& end, Condition condition) { AddTransition({}, end, std::move(condition)); }
    void AddTransition(const ActionStatePtr& start, const ActionStatePtr& end, Condition condition) {
        transitions_.push_back({start, end, std::move(condition)});
    }
    void AddTransition(const ActionStatePtr& start, const ActionStatePtr& end, double seconds) {
        AddTransition(start, end, [=, this] { return FrameLoop::Instance().Now() - since_ >= seconds; });
    }
    /// Removes all states and transitions. The current state stays.
    void Reset() {
        states_.clear();
        transitions_.clear();
    }

    void Start(const ActionStatePtr& state) {
        CurrentState = state;
        since_ = FrameLoop::Instance().Now();
        FirstUpdate = true;
    }
    /// Runs the current state's update. Then the first transition whose condition is met changes the state.
    void Update() {
        if (!Enabled) return;
        if (!CurrentState) throw std::logic_error("The machine " + name_.toStdString() + " has not been started");
        Run(CurrentState->ActionUpdate);
        FirstUpdate = false;
        for (const Transition& transition : transitions_) {
            const bool isEligible =
                transition.Start ? transition.Start == CurrentState : transition.End != CurrentState;
            if (isEligible && transition.IsDue()) return Change(Transition(transition));
        }
    }

    bool Enabled = true;
    /// Whether changes of the state are logged.
    bool IsDebug = false;
    /// Whether the current state's update has not run yet.
    bool FirstUpdate = false;
    ActionStatePtr CurrentState;
    /// The state in which the last transition started; null if that transition starts in every state.
    ActionStatePtr PreviousState;
    std::function<void()> OnStateChanged;

private:
    struct Transition {
        ActionStatePtr Start;
        ActionStatePtr End;
        Condition IsDue;
    };

    static void Run(const std::function<void()>& action) {
        if (action) action();
    }
    void Change(const Transition& transition) {
        if (IsDebug) Db::Log("FSM " + name_ + " : " + CurrentState->Name + " -> " + transition.End->Name);
        Run(CurrentState->ActionExit);
        PreviousState = transition.Start;
        Start(transition.End);
        Run(OnStateChanged);
        Run(CurrentState->ActionEnter);
    }

    QString name_;
    std::vector<ActionStatePtr> states_;
    std::vector<Transition> transitions_;
    double since_ = 0;
};

}  // namespace ulvar
