/*
 * Lets one painted picture of the board stand in for painting while the camera moves. Shows tells
 * whether the stored picture still covers a new view at nearly its own size, and SeenFrom then
 * resamples it. Both go from the new view to the board through the new projection, and from there
 * into the picture through the stored one.
 */
#include "client/board/BoardShot.h"

#include <algorithm>
#include <cmath>

namespace ulvar {

namespace {

/// How much the picture may grow or shrink. Beyond this it gets coarse, and the board is painted again.
constexpr double MostGrowth = 1.25;

QPointF Within(const QRectF& box, QPointF point) {
    return {std::clamp(point.x(), box.left(), box.right()), std::clamp(point.y(), box.top(), box.bottom())};
}

}  // namespace

bool BoardShot::Shows(QRectF view, QRectF board, const BoardProjection& projection) const {
    const double middle = Within(board, projection.ToBoard(view.center())).y();
    // The scale depends on the height on the board, so both are taken at the same one. With a
    // limit of 1.25, growth from 0.8 to 1.25 passes.
    const double growth = projection.ScaleAt(middle) / projection_.ScaleAt(middle);
    if (growth > MostGrowth || growth < 1 / MostGrowth) return false;
    const std::array corners{view.topLeft(), view.topRight(), view.bottomLeft(), view.bottomRight()};
    // A corner that looks past the board is drawn back to its edge first. A default shot has an
    // empty area, which contains no point, so the answer is false.
    return std::ranges::all_of(corners, [&](QPointF corner) {
        return area_.contains(projection_.ToView(Within(board, projection.ToBoard(corner))));
    });
}

BoardPicture BoardShot::SeenFrom(const BoardProjection& projection, QRect view) const {
    std::vector seen{BoardPicture{QImage(view.size(), QImage::Format_ARGB32_Premultiplied), view.topLeft()}};
    PaintStrips(seen, [&](std::size_t, BoardPicture& strip) {
        strip.Image.fill(Qt::transparent);
        const QSize size = picture_.Image.size();
        const auto placeOf = [&](double x, double y) {
            const QPointF middleOfPixel = strip.Corner + QPointF(x + 0.5, y + 0.5);
            return projection_.ToView(projection.ToBoard(middleOfPixel)) - picture_.Corner;
        };
        // The camera never leans to a side, so each row of the view shows one row of the picture, wider or narrower.
        for (int y = 0; y < strip.Image.height(); y++) {
            const QPointF left = placeOf(0, y);
            if (left.y() < 0 || left.y() >= size.height()) continue;
            const double step = (placeOf(view.width(), y).x() - left.x()) / view.width();
            // Keeps the index below inside the picture. With left.x() = -10, a step of 0.5 and a
            // picture 100 wide, x runs from 20, which reads column 0, to 219, which reads column
            // 99.
            const int first = std::max(0, static_cast<int>(std::ceil(-left.x() / step)));
            const int last = std::min(view.width(), static_cast<int>(std::floor((size.width() - left.x()) / step)));
            const auto* from = reinterpret_cast<const QRgb*>(picture_.Image.constScanLine(static_cast<int>(left.y())));
            auto* to = reinterpret_cast<QRgb*>(strip.Image.scanLine(y));
            for (int x = first; x < last; x++) to[x] = from[static_cast<int>(left.x() + x * step)];
        }
    });
    return std::move(seen.front());
}

}  // namespace ulvar
