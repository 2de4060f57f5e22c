#pragma once

#include "client/elements/Drawing.h"

#include <QtQml/qqmlregistration.h>
#include <QColor>

namespace ulvar {

/// A planet from close by, under its stars: the whole ball while it is free, and its horizon once somebody has settled,
/// in the orbit of that seat. Without a planet there are only stars.
///
///     CloseUp { kind: "terra"; color: Theme.kindColors[0]; seat: 2; orbitColor: Theme.kindColors[4] }
///
/// What stands on the horizon finds its place by `unit`, `surface` and `radius`.
class CloseUp : public Drawing {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString kind MEMBER kind_ NOTIFY changed)
    Q_PROPERTY(QColor color MEMBER color_ NOTIFY changed)
    Q_PROPERTY(int seat MEMBER seat_ NOTIFY changed)
    Q_PROPERTY(QColor orbitColor MEMBER orbitColor_ NOTIFY changed)
    /// One of 192 parts of its height, of which the horizon takes 73.
    Q_PROPERTY(double unit READ Unit NOTIFY resized)
    Q_PROPERTY(double surface READ Surface NOTIFY resized)
    Q_PROPERTY(double radius READ Radius NOTIFY resized)

public:
    CloseUp() { connect(this, &CloseUp::changed, this, &QQuickItem::update); }

    double Unit() const { return height() / 192; }
    /// Where the horizon is highest, in the middle.
    double Surface() const { return 119 * Unit(); }
    double Radius() const { return 310 * Unit(); }

Q_SIGNALS:
    void changed();
    void resized();

protected:
    void Paint(QPainter& painter) const override;
    void geometryChange(const QRectF& now, const QRectF& before) override;

private:
    void PaintHorizon(QPainter& painter) const;
    void PaintBall(QPainter& painter) const;

    QString kind_;
    QColor color_;
    int seat_ = -1;
    QColor orbitColor_;
};

}  // namespace ulvar
