#pragma once

#include "client/core/Promise.h"
#include "client/ports/Games.h"
#include "client/ports/Port.h"
#include "rules/model/Move.h"

namespace ulvar::ports {

/// A player's own moves, planned on a copy of an online game while others are awaited, and played later.
class PlanningModeManager : public Port<PlanningModeManager> {
public:
    /// Whether the copy is on screen.
    virtual bool Planning() const { return false; }
    /// Whether planned moves are being played in the real game.
    virtual bool Executing() const { return false; }
    /// The id of the real game while its copy is on screen; empty otherwise.
    virtual Guid GameId() const { return {}; }

    /// Called with true when the game begins to wait for other players, and with false when it waits for the user.
    /// Planning is offered if there is also something to plan.
    virtual void AllowPlanning(bool allow) {}
    /// Whether planning is about to begin: the last moves of the real game are still being shown, at full speed.
    virtual bool IsEntering() const { return false; }

    /// Adds the player's answer on the copy to the plan. Does nothing while no copy is on screen.
    virtual void AddMove(const AIActionHolder& move) {}
    /// The plan's main action in a few words. Empty when the plan has none.
    virtual QString NameOfPlan() const { return {}; }
    /// Drops all planned moves, because the game on screen was loaded anew or set back.
    virtual void BeginAnew() {}

    /// Asks whether to keep the plan until it is the player's turn, and then returns to the real game.
    virtual void SavePlannedAction() {}
    /// Drops the plan and returns to the real game without a question. Resolves when that game is on screen.
    virtual Promise<> Exit() { return Resolved(); }
    /// Drops the copy and its plan, because something else comes on screen.
    virtual void Drop() {}
    /// Sends all kept plans that the platform doesn't have yet. Rejected if one would be lost with the program.
    virtual Promise<> SendAll() { return Resolved(); }
    /// Puts the newest plan into a game that the platform has sent. `askedAt` is when the game was requested: a plan
    /// that was kept or dropped since then is missing in it.
    virtual void RestorePlan(Game& game, double askedAt) const {}

    /// Asks whether to play the kept plan now, and resolves with the answer. Resolves with false when there is no plan.
    virtual Promise<bool> ExecutePlanning() { return Resolved(false); }
};

}  // namespace ulvar::ports
