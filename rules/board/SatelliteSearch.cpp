/*
 * Searches for the satellites that join one combination by growing a set of hexes from a starting
 * group or federation. Each step takes a promising set from the queue, adds one satellite and
 * takes in the planets it then touches. A set is finished when it holds all targets, and it then
 * lowers the budget for the sets that follow. The estimate in MissingSatellites decides both the
 * order of the queue and what is dropped, so it must not exceed the real cost.
 */
#include "rules/board/SatelliteSearch.h"

#include "rules/board/SearchHeap.h"

#include <algorithm>

namespace ulvar::MapController {
namespace {

/// Grows sets of hexes satellite by satellite, the most promising first, and notes every federation it meets.
class SetSearch {
public:
    explicit SetSearch(const CombinationSearch& search)
        : search_(search), target_(search.Targets()), budget_(search.maxSatellites) {}

    FederationsAndCost Find() {
        // The highest set bit names the last target group, so the combination must not be empty.
        // For 0110 this is group 2.
        const Bitboard& lastTarget = search_.groups[std::bit_width(search_.combination) - 1].Bitboard;
        const Bitboard& start = search_.ExtendsFederation() ? search_.terms.RurudFed : lastTarget;
        // A lone target group is complete without satellites, so there is nothing to search.
        if (start == target_) return {{start}, 0};

        const Bitboard otherNonFed = search_.OtherGroups();
        queue_.Enqueue({start, otherNonFed, Bitboard::bitcount(otherNonFed), noHex, 0}, 0);
        Explore();
        if (search_.log) PrintQueueStats(*search_.log);
        // If nothing was found, the list is empty and the cost is just the limit the search began
        // with.
        return {found_, budget_};
    }

private:
    static constexpr int noHex = -1;

    struct Node {
        Bitboard hexes;
        /// Hexes of other groups that are not taken in yet, and their number.
        Bitboard nonFed;
        int nonFedCount;
        /// The last satellite; none after the set took in planets.
        int lastAdded;
        // Counts satellites only, as planets that join are free.
        int cost;
    };

    void Explore() {
        while (!queue_.empty()) {
            const auto [node, estimate] = queue_.Dequeue();
            // Sets come out by rising estimate, so none of those left can fit the budget either.
            if (estimate > budget_) break;
            // The next satellite would already exceed the budget, which may have dropped since
            // this set was queued.
            if (node.cost >= budget_) continue;
            // Between planets the satellites form a chain.
            const Bitboard ring =
                node.lastAdded == noHex ? Bitboard::WithinOne(node.hexes) : Bitboard::WithinDistance(node.lastAdded, 1);
            for (int satellite : Hexes(ring & ~node.hexes & ~search_.terms.forbidden)) {
                Add(node, satellite);
                if (search_.dontNeedBest && !found_.empty()) return;
            }
        }
    }

    /// A line for each set: its five words in decimal.
    void PrintQueueStats(std::ostream& out) const {
        for (const auto& [node, estimate] : queue_.Entries()) {
            for (std::uint64_t part : node.hexes.parts) out << part;
            out << "\n";
        }
    }

    void Add(const Node& from, int satellite) {
        Node node = from;
        node.hexes.turnOn(satellite);
        ++node.cost;
        const bool grew = TakeInNeighbours(node);
        // Only a step that took in planets can complete the targets, so other steps skip this
        // test.
        if (grew && !(target_ & ~node.hexes).isNotEmpty()) {
            found_.push_back(node.hexes);
            // Federations found earlier stay in the list even if this one is cheaper.
            budget_ = std::min(budget_, node.cost);
            return;
        }
        node.lastAdded = grew ? noHex : satellite;
        const int estimate = node.cost + MissingSatellites(node);
        // Sets that may just meet the budget are kept, so that other federations of equal cost are
        // found too.
        if (estimate <= budget_) queue_.Enqueue(node, estimate);
    }

    /// Planets that the set touches join it for nothing.
    bool TakeInNeighbours(Node& node) const {
        bool grew = false;
        // A planet that joins can touch further planets, so this repeats until the ring holds
        // none.
        while (true) {
            const Bitboard ring = Bitboard::WithinOne(node.hexes) & ~node.hexes;
            const Bitboard others = ring & node.nonFed;
            const Bitboard joining = others | (ring & target_);
            if (!joining.isNotEmpty()) return grew;
            node.hexes |= joining;
            // Planets of other groups leave the count once they are in, as they can't save another
            // satellite later.
            node.nonFed &= ~others;
            node.nonFedCount -= Bitboard::bitcount(others);
            grew = true;
        }
    }

    /// At least so many satellites are missing, if all planets that are left lie on the way.
    int MissingSatellites(const Node& node) const {
        const Bitboard missing = target_ & ~node.hexes;
        int nearest = 99;
        int furthest = 0;
        for (int hex : Hexes(missing)) {
            const int distance = DistanceBetween(hex, node.hexes);
            nearest = std::min(nearest, distance);
            furthest = std::max(furthest, distance);
        }
        // The gap to the nearest target needs its distance less 1, and the way to the furthest can
        // use every missing target hex. For two missing hexes at distances 3 and 6 and one hex of
        // another group, this is max(2, 6 - 2) - 1 = 3.
        return std::max(0, std::max(nearest - 1, furthest - Bitboard::bitcount(missing)) - node.nonFedCount);
    }

    const CombinationSearch& search_;
    Bitboard target_;
    // Starts at the permitted maximum and falls to the cost of the cheapest federation found.
    int budget_;
    SearchHeap<Node> queue_;
    std::vector<Bitboard> found_;
};

}  // namespace

Bitboard CombinationSearch::Targets() const {
    Bitboard targets;
    for (std::size_t i = 0; i < groups.size(); ++i)
        if ((combination & BitOf(i)) != 0) targets |= groups[i].Bitboard;
    return targets;
}

Bitboard CombinationSearch::OtherGroups() const {
    Bitboard others;
    for (std::size_t i = 0; i < groups.size(); ++i)
        if ((combination & BitOf(i)) == 0) others |= groups[i].Bitboard;
    return others;
}

Bitboard CombinationSearch::GroupsWith(const Bitboard& hexes) const {
    Bitboard result;
    // One shared hex is enough to bring in the whole group.
    for (const PlanetGroup& group : groups)
        if (Bitboard::hasOverlap(group.Bitboard, hexes)) result |= group.Bitboard;
    return result;
}

FederationsAndCost CheapestFederations(const CombinationSearch& search) { return SetSearch(search).Find(); }

}  // namespace ulvar::MapController
