#pragma once

#include "client/elements/Drawing.h"

#include <QtQml/qqmlregistration.h>
#include <QColor>

namespace ulvar {

/// The floor and the edge of a piece of the game. Each kind of piece has its own form.
class Plate : public Drawing {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(ulvar::Plate::Form form MEMBER form_ NOTIFY changed)
    Q_PROPERTY(ulvar::Plate::Line line MEMBER line_ NOTIFY changed)
    Q_PROPERTY(QColor color MEMBER color_ NOTIFY changed)
    Q_PROPERTY(QColor edge MEMBER edge_ NOTIFY changed)
    Q_PROPERTY(QColor innerEdge MEMBER innerEdge_ NOTIFY changed)
    Q_PROPERTY(QColor foot MEMBER foot_ NOTIFY changed)
    Q_PROPERTY(double thickness MEMBER thickness_ NOTIFY changed)
    Q_PROPERTY(double radius MEMBER radius_ NOTIFY changed)
    Q_PROPERTY(double growth MEMBER growth_ NOTIFY changed)

public:
    enum Form {
        Box,
        /// A standard tech tile: one corner is cut off.
        Standard,
        /// An advanced tech tile: two corners are cut off.
        Advanced,
        /// A round booster: two halves with notches between them.
        Ticket,
        /// A federation token: a hexagon that stands on its point.
        Token
    };
    Q_ENUM(Form)
    enum Line { Solid, Dashed, Dotted };
    Q_ENUM(Line)

protected:
    void Paint(QPainter& painter) const override;

private:
    QPainterPath Outline(double inset) const;

    Form form_ = Box;
    Line line_ = Solid;
    QColor color_ = Qt::transparent;
    QColor edge_ = Qt::transparent;
    /// The colour of a second, thinner line inside the edge.
    QColor innerEdge_ = Qt::transparent;
    /// The colour of a bar along the lower edge.
    QColor foot_ = Qt::transparent;
    double thickness_ = 1.5;
    double radius_ = 6;
    /// How far the plate stands out on each side of a piece that it surrounds as a frame.
    double growth_ = 0;
};

}  // namespace ulvar
