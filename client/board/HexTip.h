#pragma once

#include "client/elements/EffectLine.h"
#include "rules/model/Game.h"

namespace ulvar {

/// What can be done with a hex, and its price.
struct TipPrice {
    Q_GADGET
    Q_PROPERTY(QString text MEMBER Text)
    Q_PROPERTY(QList<ulvar::EffectPart> price MEMBER Price)
    Q_PROPERTY(bool afterExchange MEMBER AfterExchange)

public:
    QString Text;
    QList<EffectPart> Price;
    /// Something is missing, so what is taken in the end will be something else.
    bool AfterExchange = false;
};

/// What a tip says of a hex: what stands there or can be built, whose it is, what its possibilities cost.
struct HexTip {
    QString Title;
    QStringList Lines;
    QList<TipPrice> Prices;

    bool IsEmpty() const { return Title.isEmpty(); }
};

/// The prices of what the player could do there, if it were the player's turn.
QList<TipPrice> PricesOn(const Game& game, const Player& player, int hex);

HexTip HexTipOf(const Game& game, int hex, QList<TipPrice> prices);

}  // namespace ulvar
