#pragma once

#include "client/elements/Drawing.h"

#include <QtQml/qqmlregistration.h>
#include <QColor>

namespace ulvar {

/// Paints the ring by which a seat's pieces can be told apart without colours: a whole circle, four arcs, dots or two
/// halves. `radius` reaches to the middle of the line.
void PaintOrbit(QPainter& painter, QPointF center, double radius, int seat, const QColor& color, double thickness);

/// A seat's ring as an item for QML: `Orbit { seat: 2; color: Theme.kindColors[4] }`. It is empty while `seat` is -1.
class Orbit : public Drawing {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(int seat MEMBER seat_ NOTIFY changed)
    Q_PROPERTY(QColor color MEMBER color_ NOTIFY changed)
    Q_PROPERTY(double thickness MEMBER thickness_ NOTIFY changed)

protected:
    void Paint(QPainter& painter) const override;

private:
    int seat_ = -1;
    QColor color_ = Qt::white;
    double thickness_ = 2;
};

}  // namespace ulvar
