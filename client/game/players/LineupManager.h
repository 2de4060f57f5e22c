#pragma once

#include "client/foundation/transitions/Tweener.h"
#include "client/ports/game/Players.h"

namespace ulvar {

/// Somebody who plays, as on a photo before the game.
struct LineupPlayer {
    Q_GADGET
    Q_PROPERTY(QString name MEMBER Name)
    Q_PROPERTY(QStringList avatarElements MEMBER AvatarElements)
    Q_PROPERTY(int avatarRank MEMBER AvatarRank)
    Q_PROPERTY(bool own MEMBER Own)

public:
    QString Name;
    QStringList AvatarElements;
    int AvatarRank = 0;
    /// The only person at this device.
    bool Own = false;
};

/// Everybody's picture and name, over the board until the game begins.
class LineupManager : public Manager, public ports::LineupManager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The game's room has it")
    Q_PROPERTY(ulvar::Tweener* tweener READ Panel CONSTANT)
    Q_PROPERTY(QList<ulvar::LineupPlayer> players READ Players NOTIFY changed)

public:
    Promise<> Show() override;

    Tweener* Panel() { return &tweener_; }
    /// In seat order.
    const QList<LineupPlayer>& Players() const { return players_; }

Q_SIGNALS:
    void changed();

private:
    QList<LineupPlayer> players_;
    Tweener tweener_;
};

}  // namespace ulvar
