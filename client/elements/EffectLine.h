#pragma once

#include <QtQml/qqmlregistration.h>
#include <QList>
#include <QObject>
#include <QString>

namespace ulvar {

/// A sign with a number, such as "ore" and "3". One of the two can be empty.
struct EffectPart {
    Q_GADGET
    Q_PROPERTY(QString sign MEMBER Sign)
    Q_PROPERTY(QString number MEMBER Number)

public:
    QString Sign;
    QString Number;
    bool operator==(const EffectPart&) const = default;
};

/// A line of an effect: what a player gains, when, for each of which things, and at which price.
struct EffectLine {
    Q_GADGET
    Q_PROPERTY(QString when MEMBER When)
    Q_PROPERTY(QList<ulvar::EffectPart> gain MEMBER Gain)
    Q_PROPERTY(QList<ulvar::EffectPart> per MEMBER Per)
    Q_PROPERTY(QList<ulvar::EffectPart> price MEMBER Price)

public:
    /// The sign for when it happens: instant, income, trigger, pass or special-action. Empty for a lasting effect.
    QString When;
    QList<EffectPart> Gain;
    QList<EffectPart> Per;
    QList<EffectPart> Price;
    bool operator==(const EffectLine&) const = default;
};

}  // namespace ulvar
