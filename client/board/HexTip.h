#pragma once

#include "client/elements/EffectLine.h"
#include "rules/model/Game.h"

namespace ulvar {

/// What can be done with a hex, and its price.
struct TipPrice {
    Q_GADGET
    Q_PROPERTY(QString text MEMBER Text)
    Q_PROPERTY(QList<ulvar::EffectPart> price MEMBER Price)

public:
    QString Text;
    QList<EffectPart> Price;
};

/// What a tip says of a hex: what stands there or can be built, whose it is, what its possibilities cost.
struct HexTip {
    QString Title;
    QStringList Lines;
    QList<TipPrice> Prices;

    bool IsEmpty() const { return Title.isEmpty(); }
};

/// A viewer who can't play has no prices. Free steps and range are those of a mine that is being asked for.
HexTip HexTipOf(const Game& game, int hex, const Player* viewer, int freeSteps, int bonusRange);

}  // namespace ulvar
