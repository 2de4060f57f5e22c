#pragma once

#include "client/elements/Drawing.h"
#include "rules/protocol/OnlineGames.h"

#include <QtQml/qqmlregistration.h>
#include <QVariantList>

namespace ulvar {

/// The board of a game as the list of games knows it. Rows of the list share one copy.
struct BoardSummary {
    Q_GADGET

public:
    std::shared_ptr<const CompactGameState> State;
    /// The hexes of planets that nobody has settled, if they are known.
    QList<int> FreePlanets;
    bool operator==(const BoardSummary&) const = default;
};

/// A small board with settled hexes and free planets: `Minimap { board: game.board; colors: Theme.kindColors }`.
class Minimap : public Drawing {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(ulvar::BoardSummary board MEMBER board_ NOTIFY changed)
    Q_PROPERTY(QVariantList colors MEMBER colors_ NOTIFY changed)
    Q_PROPERTY(QColor ground MEMBER ground_ NOTIFY changed)

protected:
    void Paint(QPainter& painter) const override;

private:
    BoardSummary board_;
    /// The colours of the settlers, by the kinds of their home planets.
    QVariantList colors_;
    QColor ground_{0x28, 0x34, 0x5a};
};

}  // namespace ulvar
