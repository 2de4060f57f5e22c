#include "client/foundation/input/Ways.h"

#include <QLineF>
#include <algorithm>
#include <cmath>
#include <optional>
#include <tuple>

namespace ulvar {

namespace {

/// How far apart two rooms are in an arrow's direction and across it. Negative, down to -1, where they overlap.
struct Gaps {
    Gaps(const QRectF& one, const QRectF& other, bool isSideways) {
        const QPointF way = other.center() - one.center();
        Along = Between(way.x(), (one.width() + other.width()) / 2);
        Across = Between(way.y(), (one.height() + other.height()) / 2);
        if (!isSideways) std::swap(Along, Across);
    }
    double Length() const { return std::hypot(std::max(0.0, Along), std::max(0.0, Across)); }

    double Along;
    double Across;

private:
    /// `reach` is how far apart the middles of two rooms are that touch each other.
    static double Between(double way, double reach) {
        const double gap = std::abs(way) - reach;
        return gap < 0 ? gap / reach : gap;
    }
};

/// A place as seen from the start of an arrow.
struct View {
    View(const Place& place, const Place& from) : Seen(place.Room), Left(from.Frames.size()) {
        for (const Place::Frame& frame : place.Frames) {
            const auto common = std::ranges::find(from.Frames, frame.Item, &Place::Frame::Item);
            if (common != from.Frames.end()) {
                if (frame.IsMap) MiddleOfMap = frame.Room.center();
                Left = common - from.Frames.begin() + frame.IsMap;
                break;
            }
            Seen &= frame.Room;
            if (!frame.Room.intersects(from.Room)) Whole = frame.Room;
        }
        IsHidden = Seen.isEmpty();
        if (Whole.isNull()) Whole = Seen;
    }

    /// The part of the place that isn't scrolled out of view.
    QRectF Seen;
    /// The room of the outermost frame around the place that the start isn't in, or else the same as `Seen`.
    QRectF Whole;
    bool IsHidden;
    /// The middle of the map on which both the place and the start lie. There are no rows on a map.
    std::optional<QPointF> MiddleOfMap;
    /// How many frames an arrow leaves on the way. Leaving a map counts as nothing.
    std::ptrdiff_t Left;
};

}  // namespace

int NextPlace(const std::vector<Place>& places, const Place& from, QPointF direction) {
    // The way out of line counts this many times, so that an arrow stays in its row even where the rows stand close.
    constexpr double OutOfLine = 20;
    // Of two hexes that are equally near, the one nearer the middle of the map is next, and not one at its edge.
    constexpr double OutOfMiddle = 0.01;
    const bool isSideways = direction.x() != 0;
    int next = -1;
    std::tuple<std::ptrdiff_t, bool, double, double> least;
    for (int i = 0; i < std::ssize(places); i++) {
        const View view(places[i], from);
        if (QPointF::dotProduct(view.Whole.center() - from.Room.center(), direction) <= 0) continue;
        const QPointF way = view.Seen.center() - from.Room.center();
        const double along = std::abs(isSideways ? way.x() : way.y());
        const double across = std::abs(isSideways ? way.y() : way.x());
        const Gaps gaps(from.Room, view.Whole, isSideways);
        // On a map the arrows share all directions evenly, or else none might lead to a hex. Elsewhere, left and right
        // lead to what lies more beside the start than above or below it. Up and down also lead to what stands beside
        // the start, but reaches clearly further.
        const bool isAhead =
            view.MiddleOfMap ? along >= across : gaps.Along >= (isSideways ? gaps.Across : std::min(gaps.Across, -0.4));
        if (!isAhead) continue;
        const double detour = view.MiddleOfMap ? OutOfMiddle * QLineF(view.Seen.center(), *view.MiddleOfMap).length()
                                               : OutOfLine * std::max(0.0, gaps.Across);
        const std::tuple distance(view.Left, view.IsHidden, Gaps(from.Room, view.Seen, isSideways).Length() + detour,
                                  across);
        if (next >= 0 && distance >= least) continue;
        next = i;
        least = distance;
    }
    return next;
}

}  // namespace ulvar
