/*
 * Draws a board in three layers: ground for the hexes in play, dots for free planets and coloured
 * hexes for settled ones. Shapes are measured in hex heights, and the painter's transform fits
 * them to the item. Nothing is drawn until there is a state with hexes.
 */
#include "client/elements/Minimap.h"

#include "rules/model/UlvarMap.h"

#include <QPainter>
#include <cmath>
#include <numbers>

namespace ulvar {

namespace {

/// The centre of a hex. A hex is 1 high.
QPointF PlaceOf(int hex) {
    const Coordinate place = MapController::GetCoordinate(hex);
    return {(place.X + place.Y) * std::numbers::sqrt3 / 2, (place.X - place.Y) / 2.0};
}

QPolygonF HexAround(QPointF centre, double height) {
    QPolygonF corners;
    for (int i = 0; i < 6; i++) {
        const double angle = i * std::numbers::pi / 3;
        corners << centre + QPointF(std::cos(angle), std::sin(angle)) * (height / std::numbers::sqrt3);
    }
    return corners;
}

}  // namespace

void Minimap::Paint(QPainter& painter) const {
    if (!board_.State || !board_.State->HexesInPlay || board_.State->HexesInPlay->empty()) return;
    const std::vector<int>& hexes = *board_.State->HexesInPlay;
    QRectF bounds(PlaceOf(hexes.front()), QSizeF());
    for (const int hex : hexes) bounds |= HexAround(PlaceOf(hex), 1).boundingRect();
    const double scale = std::min(width() / bounds.width(), height() / bounds.height());
    // A point passes through these three steps from the last to the first: the middle of the
    // bounds moves to the origin, is scaled, and lands in the middle of the item.
    painter.translate(width() / 2, height() / 2);
    painter.scale(scale, scale);
    painter.translate(-bounds.center());

    painter.setPen(Qt::NoPen);
    painter.setBrush(ground_);
    // The hexes are drawn a little larger than they are, so that there are no gaps between them.
    for (const int hex : hexes) painter.drawPolygon(HexAround(PlaceOf(hex), 1.12));

    constexpr QColor faint(0x69, 0x77, 0xa1);
    painter.setBrush(faint);
    for (const int hex : board_.FreePlanets) painter.drawEllipse(PlaceOf(hex), 0.3, 0.3);

    const std::vector<int> settlers = board_.State->HexesFaction.value_or(std::vector<int>());
    for (std::size_t i = 0; i < std::min(hexes.size(), settlers.size()); i++) {
        // Two neighbouring numbers share a colour: 6 and 7 both give 3. The test for a negative
        // number needs the undivided value, because -1 / 2 is 0 in C++ and would pass as a kind.
        const int kind = settlers[i] / 2;
        if (settlers[i] < 0 || kind >= std::min<int>(colors_.size(), +Faction::COUNT / 2)) continue;
        painter.setBrush(colors_[kind].value<QColor>());
        painter.drawPolygon(HexAround(PlaceOf(hexes[i]), 1.02));
    }
}

}  // namespace ulvar
