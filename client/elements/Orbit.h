#pragma once

#include "client/elements/Drawing.h"

#include <QtQml/qqmlregistration.h>
#include <QColor>

namespace ulvar {

/// The ring by which everything that a seat owns is told apart without its colour: whole, four arcs, dots, two halves.
/// `radius` is that of the middle of the line.
void PaintOrbit(QPainter& painter, QPointF center, double radius, int seat, const QColor& color, double thickness);

/// The same in QML: `Orbit { seat: 2; color: Theme.kindColors[4] }`. Without a seat there is nothing to see.
class Orbit : public Drawing {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(int seat MEMBER seat_ NOTIFY changed)
    Q_PROPERTY(QColor color MEMBER color_ NOTIFY changed)
    Q_PROPERTY(double thickness MEMBER thickness_ NOTIFY changed)

public:
    Orbit() { connect(this, &Orbit::changed, this, &QQuickItem::update); }

Q_SIGNALS:
    void changed();

protected:
    void Paint(QPainter& painter) const override;

private:
    int seat_ = -1;
    QColor color_ = Qt::white;
    double thickness_ = 2;
};

}  // namespace ulvar
