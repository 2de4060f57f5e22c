#pragma once

#include "client/game/panels/GamePanel.h"
#include "client/ports/game/Decisions.h"

#include <set>

namespace ulvar {

/// Tells how a scenario has ended, with its picture, the stars, and the ways to go on.
class ChallengeCompletePanelManager : public GamePanel<ports::ChallengeCompletePanelManager> {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The game's room has it")
    Q_PROPERTY(QString title READ Title NOTIFY changed)
    Q_PROPERTY(QString text READ Text NOTIFY changed)
    Q_PROPERTY(QList<int> planets READ Planets NOTIFY changed)
    Q_PROPERTY(bool success MEMBER success_ NOTIFY changed)
    Q_PROPERTY(int stars MEMBER stars_ NOTIFY changed)
    /// Whether all stars have appeared, so that the player can go on.
    Q_PROPERTY(bool canClose MEMBER canClose_ NOTIFY changed)

public:
    void Init(ChallengeType challenge, bool success) override;
    bool Show() override;

    QString Title() const;
    QString Text() const;
    /// The planets on the scenario's picture.
    QList<int> Planets() const;

    Q_INVOKABLE void tryAgain();
    Q_INVOKABLE void showScores();

private:
    ChallengeType challenge_{};
    bool success_ = false;
    int stars_ = 0;
    bool canClose_ = false;
    FrameTask awarding_;
    /// The games whose result has been counted. Each game counts once, however often its end is shown.
    std::set<Guid> counted_;
};

}  // namespace ulvar
