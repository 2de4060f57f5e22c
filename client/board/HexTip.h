#pragma once

#include "client/elements/EffectLine.h"
#include "rules/model/Game.h"

namespace ulvar {

/// Something that a player can do with a hex, and its price.
struct TipPrice {
    Q_GADGET
    Q_PROPERTY(QString text MEMBER Text)
    Q_PROPERTY(QList<ulvar::EffectPart> price MEMBER Price)
    Q_PROPERTY(bool afterExchange MEMBER AfterExchange)

public:
    QString Text;
    QList<EffectPart> Price;
    /// Whether the player has to exchange resources first, and so pays with other resources than these.
    bool AfterExchange = false;
};

/// What the tooltip of a hex says: what stands there, who owns it, and what can be done there at which price.
struct HexTip {
    QString Title;
    QStringList Lines;
    QList<TipPrice> Prices;

    bool IsEmpty() const { return Title.isEmpty(); }
};

/// What the player could do with the hex in a turn of their own, with prices.
QList<TipPrice> PricesOn(const Game& game, const Player& player, int hex);

HexTip HexTipOf(const Game& game, int hex, QList<TipPrice> prices);

}  // namespace ulvar
