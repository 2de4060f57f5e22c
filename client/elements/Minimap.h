#pragma once

#include "client/elements/Drawing.h"
#include "rules/protocol/OnlineGames.h"

#include <QtQml/qqmlregistration.h>
#include <QVariantList>

namespace ulvar {

/// A game's board as its summary tells of it. Rows of a list hand it on without a copy.
struct BoardSummary {
    Q_GADGET

public:
    std::shared_ptr<const CompactGameState> State;
    /// Their hexes, where they are known.
    QList<int> FreePlanets;
    bool operator==(const BoardSummary&) const = default;
};

/// A small flat picture of a board: who has settled where, and what is free. `Minimap { board: game.board; colors:
/// Theme.kindColors }`.
class Minimap : public Drawing {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(ulvar::BoardSummary board MEMBER board_ NOTIFY changed)
    Q_PROPERTY(QVariantList colors MEMBER colors_ NOTIFY changed)
    Q_PROPERTY(QColor ground MEMBER ground_ NOTIFY changed)

public:
    Minimap() { connect(this, &Minimap::changed, this, &QQuickItem::update); }

Q_SIGNALS:
    void changed();

protected:
    void Paint(QPainter& painter) const override;

private:
    BoardSummary board_;
    /// By the kind of the settlers' home planet.
    QVariantList colors_;
    QColor ground_{0x28, 0x34, 0x5a};
};

}  // namespace ulvar
