#pragma once

#include "rules/model/board/Federations.h"

/// One cheap federation for a combination of planet groups, put together from shortest chains of satellites.
namespace ulvar::MapController {

/// A federation that joins the target groups, or the Rurud federation with them; empty when none is found within the
/// budget. Cheap, but not always the cheapest. `maxSatellites` becomes its cost, `otherNonFed` loses what it used.
Bitboard SpanningTree(const CombinationSearch& search, int& maxSatellites, Bitboard& otherNonFed);

/// The hexes inside the smallest hexagon around the points.
Bitboard InternalWaypoints(const Bitboard& points, bool keepOutsideBorder);

} // namespace ulvar::MapController
