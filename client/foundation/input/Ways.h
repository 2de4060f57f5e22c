#pragma once

#include <QPointF>
#include <QRectF>
#include <vector>

namespace ulvar {

/// Something on the screen to which arrows can lead.
struct Place {
    /// What holds it together with its neighbours: a scroll view, a bar, a panel.
    struct Frame {
        const void* Item = nullptr;
        /// A scroll view shows only what lies in here. Null for what shows everything.
        QRectF Window;
        /// What lies in it stands in no rows, as hexes do.
        bool IsMap = false;
    };

    /// Also while it has been scrolled away.
    QRectF Room;
    /// From the innermost outwards.
    std::vector<Frame> Frames;
    /// It only has to do with what stands next to it, such as an explanation.
    bool IsAside = false;
};

/// Where an arrow leads by the look of the screen: the number of that place, or -1 when nothing lies there.
///
/// Up and down lead to the next row, and in it to what is nearest, but past what stands aside; left and right stay in
/// the row. In a map an arrow leads to the nearest thing in its quarter of the sky, or else a little beside that, so
/// that four arrows lead everywhere, also to what lies over it. A scroll view, a bar, a panel or a map is left only
/// when nothing more lies in that direction there, and then all of it is left behind: up and down for what lies above
/// and below it, left and right for what lies beside it in about the same row.
int NextPlace(std::vector<Place> places, Place from, QPointF direction);

}  // namespace ulvar
