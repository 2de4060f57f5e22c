#pragma once

#include <QtQml/qqmlregistration.h>
#include <QList>
#include <QObject>
#include <QString>

namespace ulvar {

/// A sign, a number or both: "ore" and "3". On tiles and tracks a 1 goes without saying.
struct EffectPart {
    Q_GADGET
    Q_PROPERTY(QString sign MEMBER Sign)
    Q_PROPERTY(QString number MEMBER Number)

public:
    QString Sign;
    QString Number;
    bool operator==(const EffectPart&) const = default;
};

/// When somebody gains what, for each of which things or at which price.
struct EffectLine {
    Q_GADGET
    Q_PROPERTY(QString when MEMBER When)
    Q_PROPERTY(QList<ulvar::EffectPart> gain MEMBER Gain)
    Q_PROPERTY(QList<ulvar::EffectPart> per MEMBER Per)
    Q_PROPERTY(QList<ulvar::EffectPart> price MEMBER Price)

public:
    /// A sign: instant, income, trigger, pass or special-action; empty for what simply holds from then on.
    QString When;
    QList<EffectPart> Gain;
    QList<EffectPart> Per;
    QList<EffectPart> Price;
    bool operator==(const EffectLine&) const = default;
};

}  // namespace ulvar
