#pragma once

#include "client/elements/EffectLine.h"
#include "rules/model/Game.h"

#include <QColor>

namespace ulvar {

/// A line in the tooltip of a hex. It names a planet or building, in the colour of the planet or owner, or something
/// that a player can do with the hex, and its price.
struct TipLine {
    Q_GADGET
    Q_PROPERTY(QString text MEMBER Text)
    Q_PROPERTY(QColor color MEMBER Color)
    Q_PROPERTY(QList<ulvar::EffectPart> price MEMBER Price)
    Q_PROPERTY(bool afterExchange MEMBER AfterExchange)

public:
    QString Text;
    QColor Color = Qt::transparent;
    QList<EffectPart> Price;
    /// Whether the player has to exchange resources first, and so pays with other resources than these.
    bool AfterExchange = false;
};

/// What the player could do with the hex in a turn of their own, with prices.
QList<TipLine> PricesOn(const Game& game, const Player& player, int hex);

/// What the tooltip of a hex says: what stands there, who owns it, and what can be done there at which price.
QList<TipLine> HexTipOf(const Game& game, int hex, QList<TipLine> prices);

}  // namespace ulvar
