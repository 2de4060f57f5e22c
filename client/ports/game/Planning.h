#pragma once

#include "client/core/Promise.h"
#include "client/ports/Games.h"
#include "client/ports/Port.h"
#include "rules/model/Move.h"

namespace ulvar::ports {

/// A player's own moves, planned on a copy of an online game while others are awaited, and played later.
class PlanningModeManager : public Port<PlanningModeManager> {
public:
    virtual bool Planning() const { return false; }
    virtual bool Executing() const { return false; }
    virtual Guid PlayerId() const { return {}; }
    /// The real game while its copy is on screen; nobody's otherwise.
    virtual Guid GameId() const { return {}; }
    /// What has been planned so far.
    std::vector<AIActionHolder> Moves;

    virtual void AllowPlanning(bool allow) {}
    /// The game on screen stands where it stood before: nothing has been planned in it yet, or played.
    virtual void BeginAnew() {}
    virtual void Enter() {}
    /// Planning begins or ends as soon as the last moves have been shown, which takes no longer than it must.
    virtual bool IsPressedAhead() const { return false; }
    /// What the plan is about, in a few words. Empty when there are only exchanges.
    virtual QString NameOfPlan() const { return {}; }
    /// Back to the real game, after asking whether to keep what has been planned until it is the player's turn.
    virtual void SavePlannedAction() {}
    /// The same question, for those who go somewhere else. Resolves when it has been answered.
    virtual Promise<> AskToKeep() { return Resolved(); }
    /// Forgets the copy, on the way to whatever comes on screen next.
    virtual void Drop() {}
    virtual void UpdatePlanningButton() {}
    /// Asks whether to play the planned moves now; resolves with the answer, false when there are none.
    virtual Promise<bool> ExecutePlanning() { return Resolved(false); }
};

}  // namespace ulvar::ports
