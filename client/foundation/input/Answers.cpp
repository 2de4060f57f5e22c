#include "client/foundation/input/Answers.h"

#include <algorithm>
#include <iterator>
#include <tuple>

namespace ulvar {

namespace {

using enum ControllerSelectable::Role;

/// The first item with the highest rank; null when all ranks are zero.
template <typename Rank>
QQuickItem* Highest(const std::vector<Answers::Stop>& stops, const Rank& rank) {
    const auto highest = std::ranges::max_element(stops, {}, rank);
    return highest == stops.end() || rank(*highest) == decltype(rank(*highest))() ? nullptr : highest->Item;
}

/// Hexes stand in no order, so those near the middle of the map come first.
double DistanceOnMap(const QQuickItem& stop) {
    const ControllerSelectable* group = ControllerSelectable::GroupAround(stop);
    return group && group->IsMap ? (MiddleOf(stop) - MiddleOf(*group->Item())).manhattanLength() : 0;
}

}  // namespace

Answers::Answers(const Surfaces& surfaces) {
    for (QQuickItem* stop : surfaces.Stops()) {
        stops_.push_back({stop, ControllerSelectable::RoleOf(*stop), Modal::Around(stop), !IsScrolledAway(*stop),
                          DistanceOnMap(*stop)});
    }
    const auto answers = [this](const Modal* panel) {
        const auto isOn = [=](const Stop& stop) { return panel->isAncestorOf(stop.Item); };
        return std::ranges::any_of(stops_, isOn) &&
               std::ranges::none_of(stops_, [&](const Stop& stop) { return isOn(stop) && TakesWords(*stop.Item); });
    };
    const auto panel = std::ranges::find_if(surfaces.Open(), answers);
    if (panel != surfaces.Open().end()) panel_ = *panel;
}

QQuickItem* Answers::First(ControllerSelectable::Role best) const {
    return Highest(stops_, [=, this](const Stop& stop) {
        const bool isOnPanel = panel_ && stop.On == panel_;
        // A player who has left the notes or the chat doesn't want to go on writing.
        const bool isAsked = stop.Role == Asked && !TakesWords(*stop.Item);
        const bool isMeant = stop.Role != Elsewhere && stop.Role <= best && (isOnPanel || isAsked || !stop.On);
        if (!isMeant) return std::tuple(false, 0, Elsewhere, 0.0);
        // Items on the front panel come first, then those that the screen waits for, then those in the bar.
        const int place = isOnPanel ? 3 : stop.Role == Asked ? 2 : 1;
        return std::tuple(stop.IsSeen || stop.Role == Asked, place, stop.Role, -stop.Distance);
    });
}

QQuickItem* Answers::FirstOn(const Modal& modal) const {
    const bool commits = modal.KeepsKeys() || modal.IsCommitFirst();
    std::vector<QQuickItem*> items;
    std::ranges::transform(stops_, std::back_inserter(items), &Stop::Item);
    QQuickItem* first = Highest(stops_, [&](const Stop& stop) {
        const bool isThere = modal.isAncestorOf(stop.Item);
        return std::tuple(isThere, isThere && stop.IsSeen,
                          !isThere                           ? Elsewhere
                          : stop.Role == Commits && !commits ? Answer
                                                             : stop.Role);
    });
    return ControllerSelectable::OpenBeside(first, items);
}

QQuickItem* Answers::Commit() const {
    return Highest(stops_, [this](const Stop& stop) {
        return stop.Role != Commits ? 0 : panel_ && stop.On == panel_ ? 2 : 1;
    });
}

QQuickItem* Answers::AfterChoice() const {
    QQuickItem* mint = Commit();
    return mint ? mint : Highest(stops_, [](const Stop& stop) { return !stop.On && stop.Role == Offered; });
}

}  // namespace ulvar
