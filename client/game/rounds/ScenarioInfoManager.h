#pragma once

#include "client/game/panels/GamePanel.h"
#include "client/ports/game/Rounds.h"

namespace ulvar {

/// What the scenario on screen asks for, and how far the player has come.
class ScenarioInfoManager : public GamePanel<ports::ScenarioInfoManager> {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The game's room has it")
    Q_PROPERTY(QString title READ Title NOTIFY changed)
    Q_PROPERTY(QString description READ Description NOTIFY changed)
    Q_PROPERTY(QStringList goals READ Goals NOTIFY changed)
    Q_PROPERTY(QList<int> planets READ Planets NOTIFY changed)
    Q_PROPERTY(QString picture READ Picture NOTIFY changed)
    Q_PROPERTY(int stars READ Stars NOTIFY changed)

public:
    QString Title() const;
    QString Description() const;
    QStringList Goals() const;
    /// The planets on the scenario's picture.
    QList<int> Planets() const;
    QString Picture() const;
    /// The difficulty of the scenario, from 1 to 4.
    int Stars() const;
};

}  // namespace ulvar
