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
        QRectF Room;
        /// Whether other items may lie over the frame, as a question lies over the hexes.
        bool IsMap = false;
    };

    /// Where the place is in the window, even while it is scrolled out of view.
    QRectF Room;
    /// The frames around the place, from the innermost outwards.
    std::vector<Frame> Frames;
};

/// The number of the place to which an arrow leads, or -1 when none lies in that direction.
///
/// An arrow leads to the nearest place ahead, and first to one in line. On a map, where nothing stands in line, each
/// arrow has a quarter of all directions. An arrow leaves a scroll view, bar or panel only when no further place in it
/// lies in that direction. Seen from outside, all places in a frame lie where the frame lies.
int NextPlace(const std::vector<Place>& places, const Place& from, QPointF direction);

}  // namespace ulvar
