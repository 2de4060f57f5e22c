#pragma once

#include <QPointF>
#include <QRectF>
#include <vector>

namespace ulvar {

/// An item on the screen that arrows can reach.
struct Place {
    /// A scroll view, bar, panel or map around the place.
    struct Frame {
        const void* Item = nullptr;
        /// The room in which a scroll view or map shows its content. Null for a frame that hides nothing.
        QRectF Window;
        /// Whether the places in the frame stand in no rows, as hexes do.
        bool IsMap = false;
    };

    /// Where the place is in the window, even while it is scrolled out of view.
    QRectF Room;
    /// The frames around the place, from the innermost outwards.
    std::vector<Frame> Frames;
    /// Whether the place only belongs to its neighbour, as an explanation does.
    bool IsAside = false;
};

/// The number of the place to which an arrow leads, or -1 when none lies in that direction.
///
/// Up and down lead to the nearest place in the next row; left and right stay in the row. On a map an arrow leads to
/// the nearest place within 45 degrees of its direction, or else within 60. An arrow leaves a scroll view, bar, panel
/// or map only when no further place in it lies in that direction, and then passes over all of it.
int NextPlace(std::vector<Place> places, Place from, QPointF direction);

}  // namespace ulvar
