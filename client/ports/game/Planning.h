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
    /// Whoever plans; nobody otherwise.
    virtual Guid PlayerId() const { return {}; }
    /// The real game while its copy is on screen; nobody's otherwise.
    virtual Guid GameId() const { return {}; }

    /// People wait for others, or no longer. Whether there is anything to plan is another matter.
    virtual void AllowPlanning(bool allow) {}
    virtual void Enter() {}
    /// Planning begins or ends as soon as the last moves have been shown, which takes no longer than it must.
    virtual bool IsPressedAhead() const { return false; }

    virtual void AddMove(const AIActionHolder& move) {}
    virtual bool HasMoves() const { return false; }
    /// What the plan is about, in a few words. Empty when there are only exchanges.
    virtual QString NameOfPlan() const { return {}; }
    /// The game on screen has gone back to where nothing is planned yet, or played.
    virtual void BeginAnew() {}

    /// Back to the real game, after asking whether to keep what has been planned until it is the player's turn.
    virtual void SavePlannedAction() {}
    /// The same question, for those who go somewhere else. Rejected when something else has taken its place: then the
    /// plan is kept, and nobody goes.
    virtual Promise<> AskToKeep() { return Resolved(); }
    /// Forgets the copy, on the way to whatever comes on screen next.
    virtual void Drop() {}
    /// Ends when what people have kept is on the platform, or can't get there.
    virtual Promise<> AllSent() const { return Resolved(); }
    /// The platform was asked for this game then, and may not have known what people have kept or dropped since.
    virtual void RestorePlan(Game& game, double askedAt) const {}

    /// Asks whether to play the planned moves now; resolves with the answer, false when there are none.
    virtual Promise<bool> ExecutePlanning() { return Resolved(false); }
};

}  // namespace ulvar::ports
