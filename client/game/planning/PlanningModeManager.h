#pragma once

#include "client/core/Manager.h"
#include "client/ports/game/Planning.h"
#include "client/stage/FrameLoop.h"

#include <QtQml/qqmlregistration.h>
#include <map>

namespace ulvar {

/// Planning ahead: while others play an online game, its player tries the next turn on a copy. The answers given there
/// are kept, here and on the platform, until it is the player's turn, who is then asked whether to play them.
class PlanningModeManager : public Manager, public ports::PlanningModeManager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The game's room has it")
    Q_PROPERTY(bool planning READ Planning NOTIFY changed)
    Q_PROPERTY(QString ownTurn READ OwnTurn NOTIFY changed)

public:
    PlanningModeManager();

    bool Planning() const override { return planning_; }
    bool Executing() const override { return executing_; }
    Guid PlayerId() const override { return player_; }
    /// The real game, while its copy is on screen.
    Guid GameId() const override { return game_; }

    /// What the real game waits for, once it waits for the player.
    QString OwnTurn() const;

    void BeginAnew() override;
    void AllowPlanning(bool allow) override;
    void UpdatePlanningButton() override;

    /// Puts a copy of the game on screen, with the plan that waits for the player's turn.
    void Enter() override;
    bool IsPressedAhead() const override { return !pressed_.IsFulfilled(); }
    QString NameOfPlan() const override;
    void SavePlannedAction() override;
    Promise<> AskToKeep() override;
    void Drop() override;
    Q_INVOKABLE void stop() { SavePlannedAction(); }

    Promise<bool> ExecutePlanning() override;

Q_SIGNALS:
    void changed();

private:
    void SetPlanning(bool planning);
    bool MayPlan() const;
    void OnceAllIsShown(std::function<void()> act);
    void Begin();
    void ShowCopy();
    /// On a copy of the game as it stands now, with what is still possible of the plan.
    Promise<> BeginPlan(const Game& real, const std::vector<AIActionHolder>& plan);
    void ReturnToRealGame();
    void ShowRealGame();
    void FollowRealGame();
    void CatchUpSoon();
    void CatchUp();
    void PlanAgain();
    void Keep(const Guid& gameId, const Guid& player, const std::vector<AIActionHolder>& plan);
    void Send(const Guid& gameId, const std::vector<AIActionHolder>& plan);
    void Play(const std::vector<AIActionHolder>& plan);
    void OnCommandFailed();
    void UpdateBar();

    bool planning_ = false;
    bool executing_ = false;
    bool allowed_ = false;
    bool isOwnTurn_ = false;
    /// How much had happened in the real game when it was last looked at.
    std::size_t known_ = 0;
    /// What stays of the plan, until it comes to the player on the new copy.
    std::vector<AIActionHolder> again_;
    Guid game_;
    Guid copy_;
    Guid player_;
    /// Plans that did not reach the platform. They go there when the line is back.
    std::map<Guid, std::vector<AIActionHolder>> unsent_;
    /// Into planning or out of it, while moves are still being shown.
    Promise<> pressed_ = Resolved();
    FrameTask catchUp_;
};

}  // namespace ulvar
