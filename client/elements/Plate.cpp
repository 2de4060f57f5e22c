/*
 * Paints a plate as floor, edge, foot and inner line, in this order, and skips each part whose
 * colour is fully transparent. All parts take their shape from one outline function, which is
 * called with a different inset for the edge and the inner line. It builds cut and pointed forms
 * from a list of corners, and the others from a rounded rectangle.
 */
#include "client/elements/Plate.h"

#include <QPainter>
#include <QPainterPath>
#include <numbers>

namespace ulvar {

namespace {

struct Corner {
    QPointF Point;
    double Radius = 1;
};

/// A closed line through the corners, each rounded by its radius.
QPainterPath Through(const std::vector<Corner>& corners) {
    QPainterPath path;
    for (std::size_t i = 0; i < corners.size(); i++) {
        const Corner& corner = corners[i];
        const auto towards = [&](const Corner& neighbour) {
            const QLineF side(corner.Point, neighbour.Point);
            // A curve begins at the corner's radius from the corner, but at most halfway along the
            // side, so that the curves of two neighbouring corners can't overlap. The lower limit
            // for the length prevents a division by zero when two corners coincide.
            return side.pointAt(std::min(0.5, corner.Radius / std::max(side.length(), 0.01)));
        };
        const QPointF arrival = towards(corners[(i + corners.size() - 1) % corners.size()]);
        if (i == 0) {
            path.moveTo(arrival);
        } else {
            path.lineTo(arrival);
        }
        path.quadTo(corner.Point, towards(corners[(i + 1) % corners.size()]));
    }
    path.closeSubpath();
    return path;
}

}  // namespace

QPainterPath Plate::Outline(double inset) const {
    const QRectF box = QRectF(0, 0, width(), height()).adjusted(inset, inset, -inset, -inset);
    // The distance from the edge of the piece itself inwards; it is negative for a frame outside
    // the piece. Adding it to the radius keeps the curves parallel: with radius 6, growth 4 and
    // inset 0.75 it is -3.25, and the frame's corners get radius 9.25.
    const double outside = inset - growth_;
    const double round = std::max(0.0, radius_ - outside);
    if (form_ == Standard || form_ == Advanced) {
        // When the outline shrinks, a cut corner moves less than the sides.
        const double cut = 0.21 * (std::min(width(), height()) - 2 * growth_) - (2 - std::numbers::sqrt2) * outside;
        std::vector<Corner> corners = {{box.topLeft(), round},
                                       {box.topRight() - QPointF(cut, 0)},
                                       {box.topRight() + QPointF(0, cut)},
                                       {box.bottomRight(), round}};
        if (form_ == Advanced) {
            corners.push_back({box.bottomLeft() + QPointF(cut, 0)});
            corners.push_back({box.bottomLeft() - QPointF(0, cut)});
        } else {
            corners.push_back({box.bottomLeft(), round});
        }
        return Through(corners);
    }
    // The upright sides take the middle half of the height, and the points above and below take a
    // quarter each.
    if (form_ == Token) {
        const double middle = box.center().x();
        const double side = box.height() / 4;
        return Through({{{middle, box.top()}},
                        {{box.right(), box.top() + side}},
                        {{box.right(), box.bottom() - side}},
                        {{middle, box.bottom()}},
                        {{box.left(), box.bottom() - side}},
                        {{box.left(), box.top() + side}}});
    }
    QPainterPath path;
    path.addRoundedRect(box, round, round);
    // A frame around the ticket has no notches, because they would not reach its edge.
    const double notch = 5 + outside;
    // The notches are centred on the edge of the piece itself, so they must be larger than the
    // frame's distance from it. This holds while `outside` is above -2.5: at -2.25 the notch is
    // 2.75 and still cuts the frame, at -3.25 it is 1.75 and is left out.
    if (form_ == Ticket && notch > -outside) {
        QPainterPath notches;
        notches.addEllipse(QPointF(box.center().x(), growth_), notch, notch);
        notches.addEllipse(QPointF(box.center().x(), height() - growth_), notch, notch);
        path = path.subtracted(notches);
    }
    return path;
}

void Plate::Paint(QPainter& painter) const {
    // A stroke lies half on each side of its path, so this inset keeps the edge within the item.
    const QPainterPath outline = Outline(thickness_ / 2);
    if (color_.alpha() > 0) painter.fillPath(outline, color_);
    if (edge_.alpha() > 0) {
        QPen pen(edge_, thickness_);
        pen.setCapStyle(line_ == Dotted ? Qt::RoundCap : Qt::FlatCap);
        if (line_ == Dashed) pen.setDashPattern({3.2, 1.8});
        // Qt measures dashes in pen widths. These are almost without length, and only the round
        // caps make them visible as dots.
        if (line_ == Dotted) pen.setDashPattern({0.01, 2});
        painter.strokePath(outline, pen);
    }
    if (foot_.alpha() > 0) {
        QPainterPath bar;
        bar.addRect(0, height() - 3.5, width(), 3.5);
        painter.fillPath(outline.intersected(bar), foot_);
    }
    if (innerEdge_.alpha() > 0) painter.strokePath(Outline(4.5), QPen(innerEdge_, 1));
}

}  // namespace ulvar
