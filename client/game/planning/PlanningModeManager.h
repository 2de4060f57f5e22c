#pragma once

#include "client/core/Manager.h"
#include "client/game/planning/PlanSender.h"
#include "client/ports/game/Planning.h"

#include <QtQml/qqmlregistration.h>
#include <variant>

namespace ulvar {

/// Planning ahead: while others play an online game, the user tries the next turn on a copy. The answers given there
/// are kept, on this device and on the platform. When the user's turn comes, the program asks whether to play them.
class PlanningModeManager : public Manager, public ports::PlanningModeManager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The game's room has it")
    Q_PROPERTY(bool planning READ Planning NOTIFY changed)

public:
    PlanningModeManager();

    bool Planning() const override { return In<Plan>(); }
    bool Executing() const override { return In<Playing>(); }
    Guid GameId() const override { return In<Plan>() ? In<Plan>()->Game : Guid(); }

    void AllowPlanning(bool allow) override;
    void Enter();
    bool IsEntering() const override { return In<Entering>(); }

    void AddMove(const AIActionHolder& move) override;
    QString NameOfPlan() const override;
    void BeginAnew() override;

    void SavePlannedAction() override;
    Promise<> Exit() override;
    void Drop() override;
    Promise<> SendAll() override { return sender_.SendAll(); }
    void RestorePlan(Game& game, double askedAt) const override;

    Promise<bool> ExecutePlanning() override;

private:
    // The manager is in one of these states at a time. A callback of one state has no effect in the next.

    /// No moves are planned, and the game itself is on screen.
    struct Waiting {
        bool IsOffered;
    };
    /// The player has asked to plan, and the last moves are still to be shown.
    struct Entering {};
    /// A copy of the game is on screen, in which the others have let the game go on to the player.
    struct Plan {
        Guid Game;
        Guid Copy;
        std::vector<AIActionHolder> Moves;
    };
    /// The player's turn has come, and the planned moves are being played.
    struct Playing {};
    using State = std::variant<Waiting, Entering, Plan, Playing>;

    template <typename T>
    const T* In() const {
        return std::get_if<T>(&state_);
    }
    void Become(State state);

    void GoOnWaiting();
    void Begin();
    void ShowRealGame();
    void Keep(const Guid& gameId, const std::vector<AIActionHolder>& plan);
    void Play(const std::vector<AIActionHolder>& plan);
    void OnCommandFailed();
    void UpdateBar();

    State state_;
    PlanSender sender_;
};

}  // namespace ulvar
