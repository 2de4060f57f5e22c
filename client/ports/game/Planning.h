#pragma once

#include "client/core/Promise.h"
#include "client/ports/Games.h"
#include "client/ports/Port.h"
#include "rules/model/Move.h"

namespace ulvar::ports {

/// A player's own moves, planned on a copy of an online game while others are awaited, and played later.
class PlanningModeManager : public Port<PlanningModeManager> {
public:
    /// The copy is on screen.
    virtual bool Planning() const { return false; }
    /// Planned moves are being played in the game itself.
    virtual bool Executing() const { return false; }
    /// The real game while its copy is on screen; nobody's otherwise.
    virtual Guid GameId() const { return {}; }

    /// The user waits for others, or no longer. Whether there is anything to plan is another matter.
    virtual void AllowPlanning(bool allow) {}
    virtual void Enter() {}
    /// Planning begins as soon as the last moves have been shown, which takes no longer than it must.
    virtual bool IsEntering() const { return false; }

    /// The player's answer on the copy. Nothing while none is on screen.
    virtual void AddMove(const AIActionHolder& move) {}
    /// What the plan is about, in a few words. Empty when there is no main action in it.
    virtual QString NameOfPlan() const { return {}; }
    /// The game on screen has gone back to where nothing is planned yet, or played.
    virtual void BeginAnew() {}

    /// Asks whether to keep the plan until it is the player's turn. Either answer leads back to the real game.
    virtual void SavePlannedAction() {}
    /// Back to the real game, without a question and without the plan. Resolves when that is on screen.
    virtual Promise<> Exit() { return Resolved(); }
    /// Forgets the copy, on the way to whatever comes on screen next.
    virtual void Drop() {}
    /// Ends when the plans that were kept are on the platform, or can't get there.
    virtual Promise<> AllSent() const { return Resolved(); }
    /// The platform was asked for this game then, and may not have known which plan was kept or dropped since.
    virtual void RestorePlan(Game& game, double askedAt) const {}

    /// Asks whether to play the planned moves now; resolves with the answer, false when there are none.
    virtual Promise<bool> ExecutePlanning() { return Resolved(false); }
};

}  // namespace ulvar::ports
