/*
 * Looks for the cheapest sets of hexes that join a combination, by a best-first search over
 * partial sets. Find starts from the Rurud federation or from one target group, takes the set with
 * the lowest estimate from the queue and lets Add try one more satellite on it. Planets touched on
 * the way come in without cost. A federation that is found can lower `maxSatellites`, which prunes
 * what is still queued.
 */
#include "rules/model/board/SatelliteSearch.h"

#include "rules/model/board/SearchHeap.h"

#include <algorithm>

namespace ulvar::MapController {
namespace {

/// Grows sets of hexes satellite by satellite, the most promising first, and notes every federation it meets.
class SetSearch {
public:
    explicit SetSearch(const CombinationSearch& search) : search_(search), target_(search.Targets()) {}

    std::vector<Bitboard> Find(int& maxSatellites) {
        // The highest bit set: 0b0110 has width 3, so index 2. Without a Rurud federation the
        // combination must not be 0.
        const auto lastTarget = static_cast<std::size_t>(std::bit_width(search_.combination) - 1);
        const Bitboard& start =
            search_.ExtendsFederation() ? search_.terms.RurudFed : search_.groups[lastTarget].Bitboard;
        if (start == target_) {
            maxSatellites = 0;
            return {start};
        }
        const Bitboard otherNonFed = search_.OtherGroups();
        queue_.Enqueue({start, otherNonFed, noHex, Bitboard::bitcount(otherNonFed), 0}, 0);
        while (!queue_.empty()) {
            const auto [node, priority] = queue_.Dequeue();
            // The queue yields the lowest estimate first, so nothing behind this node fits the
            // budget either.
            if (priority > maxSatellites) break;
            if (node.cost + 1 > maxSatellites) continue;
            // A chain grows only at its tip until it touches planets; then the whole edge is open
            // again.
            const Bitboard ring =
                node.lastAdded == noHex ? Bitboard::WithinOne(node.hexes) : Bitboard::WithinDistance(node.lastAdded, 1);
            for (int satellite : Hexes(ring & ~node.hexes & ~search_.terms.forbidden)) {
                Add(node, satellite, maxSatellites);
                if (search_.dontNeedBest && !found_.empty()) return found_;
            }
        }
        return found_;
    }

private:
    static constexpr int noHex = -1;

    struct Node {
        Bitboard hexes;
        /// Hexes of other groups that are not taken in yet, and their number.
        Bitboard nonFed;
        /// The last satellite; none after the set took in planets.
        int lastAdded;
        int nonFedCount;
        int cost;
    };

    void Add(const Node& from, int satellite, int& maxSatellites) {
        Node node = from;
        node.hexes.turnOn(satellite);
        ++node.cost;
        const bool grew = TakeInNeighbours(node);
        // Targets enter a set through TakeInNeighbours, so without growth the last one can't have
        // been added.
        if (grew && !(target_ & ~node.hexes).isNotEmpty()) {
            found_.push_back(node.hexes);
            maxSatellites = std::min(maxSatellites, node.cost);
            return;
        }
        node.lastAdded = grew ? noHex : satellite;
        const int estimate = node.cost + MissingSatellites(node);
        if (estimate <= maxSatellites) queue_.Enqueue(node, estimate);
    }

    /// Planets that the set touches join it for nothing.
    bool TakeInNeighbours(Node& node) const {
        bool grew = false;
        // Repeats because planets just taken in may touch further ones. Groups outside the
        // combination come in too, as LegalFederation turns down a selection that leaves out an
        // own planet beside it.
        while (true) {
            const Bitboard targets = Bitboard::WithinOne(node.hexes) & ~node.hexes & target_;
            const Bitboard others = Bitboard::WithinOne(node.hexes) & ~node.hexes & node.nonFed;
            if (!(targets | others).isNotEmpty()) return grew;
            node.hexes |= targets | others;
            node.nonFed &= ~others;
            node.nonFedCount -= Bitboard::bitcount(others);
            grew = true;
        }
    }

    int MissingSatellites(const Node& node) const {
        const Bitboard missing = target_ & ~node.hexes;
        int nearest = 99;
        int furthest = 0;
        for (int hex : Hexes(missing)) {
            const int distance = DistanceBetween(hex, node.hexes);
            nearest = std::min(nearest, distance);
            furthest = std::max(furthest, distance);
        }
        // Missing planets and other groups may bridge gaps for nothing, so both are subtracted to
        // keep the estimate from running too high. Three missing hexes at distances from 2 to 6,
        // with one hex of other groups, give max(1, 3) - 1 = 2.
        return std::max(0, std::max(nearest - 1, furthest - Bitboard::bitcount(missing)) - node.nonFedCount);
    }

    const CombinationSearch& search_;
    Bitboard target_;
    SearchHeap<Node> queue_{500};
    std::vector<Bitboard> found_;
};

}  // namespace

Bitboard CombinationSearch::Targets() const {
    Bitboard targets;
    for (std::size_t i = 0; i < groups.size(); ++i)
        if (IsTarget(i)) targets |= groups[i].Bitboard;
    return targets;
}

Bitboard CombinationSearch::OtherGroups() const {
    Bitboard others;
    for (std::size_t i = 0; i < groups.size(); ++i)
        if (!IsTarget(i)) others |= groups[i].Bitboard;
    return others;
}

// Each call starts a fresh search; `maxSatellites` stays as it was when nothing is found.
std::vector<Bitboard> CheapestFederations(const CombinationSearch& search, int& maxSatellites) {
    return SetSearch(search).Find(maxSatellites);
}

}  // namespace ulvar::MapController
