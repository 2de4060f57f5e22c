#pragma once

#include "client/elements/Drawing.h"

#include <QtQml/qqmlregistration.h>
#include <QColor>

namespace ulvar {

/// A close view of a hex: stars, and in front of them its planet. A free planet is shown whole. A settled planet is a
/// horizon, on which buildings can stand, with the orbit of the settler's seat.
///
///     CloseUp { kind: "terra"; color: Theme.kindColors[0]; seat: 2; orbitColor: Theme.kindColors[4] }
///
/// Items that stand on the horizon use `unit`, `surface` and `radius` to find their places.
class CloseUp : public Drawing {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString kind MEMBER kind_ NOTIFY changed)
    Q_PROPERTY(QColor color MEMBER color_ NOTIFY changed)
    Q_PROPERTY(int seat MEMBER seat_ NOTIFY changed)
    Q_PROPERTY(QColor orbitColor MEMBER orbitColor_ NOTIFY changed)
    /// The unit for sizes in the picture. The picture is 192 units high, and the horizon takes 73 of them.
    Q_PROPERTY(double unit READ Unit NOTIFY resized)
    Q_PROPERTY(double surface READ Surface NOTIFY resized)
    Q_PROPERTY(double radius READ Radius NOTIFY resized)

public:
    double Unit() const { return height() / 192; }
    /// The height of the horizon at its highest point, in the middle, measured from the top.
    double Surface() const { return 119 * Unit(); }
    double Radius() const { return 310 * Unit(); }

Q_SIGNALS:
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
