#include "client/elements/Plate.h"

#include <QPainter>
#include <QPainterPath>
#include <cmath>
#include <numbers>

namespace ulvar {

namespace {

/// A closed line through the corners, each of them rounded.
QPainterPath Rounded(const std::vector<QPointF>& corners, double radius) {
    QPainterPath path;
    for (std::size_t i = 0; i < corners.size(); i++) {
        const QPointF corner = corners[i];
        const auto towards = [&](QPointF next) {
            const QLineF side(corner, next);
            return side.pointAt(std::min(0.5, radius / std::max(side.length(), 0.01)));
        };
        const QPointF arrival = towards(corners[(i + corners.size() - 1) % corners.size()]);
        if (i == 0) {
            path.moveTo(arrival);
        } else {
            path.lineTo(arrival);
        }
        path.quadTo(corner, towards(corners[(i + 1) % corners.size()]));
    }
    path.closeSubpath();
    return path;
}

}  // namespace

QPainterPath Plate::Outline(double inset) const {
    const QRectF box = QRectF(0, 0, width(), height()).adjusted(inset, inset, -inset, -inset);
    const double outside = inset - growth_;
    const double round = std::max(0.0, radius_ - outside);
    switch (form_) {
    case Box: break;
    case Standard:
    case Advanced: {
        // A cut corner moves less than the sides when the outline shrinks.
        const double cut = 0.21 * (std::min(width(), height()) - 2 * growth_) - (2 - std::numbers::sqrt2) * outside;
        std::vector<QPointF> corners = {box.topLeft(), box.topRight() - QPointF(cut, 0),
                                        box.topRight() + QPointF(0, cut), box.bottomRight()};
        if (form_ == Advanced) {
            corners.push_back(box.bottomLeft() + QPointF(cut, 0));
            corners.push_back(box.bottomLeft() - QPointF(0, cut));
        } else {
            corners.push_back(box.bottomLeft());
        }
        return Rounded(corners, std::min(round, cut / 3));
    }
    case Ticket: {
        QPainterPath path;
        path.addRoundedRect(box, round, round);
        const double notch = 5 + outside;
        QPainterPath notches;
        const double middle = box.center().x();
        notches.addEllipse(QPointF(middle, growth_), notch, notch);
        notches.addEllipse(QPointF(middle, height() - growth_), notch, notch);
        return path.subtracted(notches);
    }
    case Token: {
        const double side = box.height() / 4;
        return Rounded({{box.center().x(), box.top()},
                        {box.right(), box.top() + side},
                        {box.right(), box.bottom() - side},
                        {box.center().x(), box.bottom()},
                        {box.left(), box.bottom() - side},
                        {box.left(), box.top() + side}},
                       std::min(round, 2.0));
    }
    }
    QPainterPath path;
    path.addRoundedRect(box, round, round);
    return path;
}

void Plate::Paint(QPainter& painter) const {
    const QPainterPath outline = Outline(thickness_ / 2);
    if (color_.alpha() > 0) painter.fillPath(outline, color_);
    if (edge_.alpha() > 0) {
        QPen pen(edge_, thickness_);
        pen.setCapStyle(line_ == Dotted ? Qt::RoundCap : Qt::FlatCap);
        if (line_ == Dashed) pen.setDashPattern({3.2, 1.8});
        if (line_ == Dotted) pen.setDashPattern({0.01, 2});
        painter.strokePath(outline, pen);
    }
    if (innerEdge_.alpha() > 0) painter.strokePath(Outline(4.5), QPen(innerEdge_, 1));
}

}  // namespace ulvar
