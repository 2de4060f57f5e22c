#pragma once

#include "client/core/Manager.h"
#include "client/ports/game/Planning.h"
#include "client/stage/FrameLoop.h"

#include <QtQml/qqmlregistration.h>

namespace ulvar {

/// Planning ahead: while others play an online game, its player tries the next turn on a copy. The answers given there
/// are kept, here and on the platform, until it is the player's turn, who is then asked whether to play them.
class PlanningModeManager : public Manager, public ports::PlanningModeManager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The game's room has it")
    Q_PROPERTY(bool planning READ Planning NOTIFY changed)

public:
    PlanningModeManager();

    bool Planning() const override { return planning_; }
    bool Executing() const override { return executing_; }
    Guid PlayerId() const override { return player_; }
    /// The real game, while its copy is on screen.
    Guid GameId() const override { return game_; }

    void SetPlanning(bool planning) override;
    void SetExecuting(bool executing) override { executing_ = executing; }
    void AllowPlanning(bool allow) override;
    void UpdatePlanningButton() override;

    /// Puts a copy of the game on screen.
    void Enter() override;
    void SavePlannedAction() override;
    /// Back to the real game. Nothing is kept.
    void Exit() override;
    void StopPlanning() override;

    Promise<bool> ExecutePlanning() override;

Q_SIGNALS:
    void changed();

private:
    bool MayPlan() const;
    void ShowCopy();
    void ShowRealGame();
    void Keep(const Guid& gameId, const Guid& player, std::vector<AIActionHolder> plan);
    void Play(const std::vector<AIActionHolder>& plan);
    void OnCommandFailed();
    void UpdateBar();

    bool planning_ = false;
    bool executing_ = false;
    bool allowed_ = false;
    Guid game_;
    Guid player_;
};

}  // namespace ulvar
