#include "client/tutorial/lessons/SwellingParts.h"

#include "client/foundation/widgets/Pulse.h"
#include "client/tutorial/lessons/ScreenParts.h"

#include <cmath>

namespace ulvar {

namespace {

/// There and back.
constexpr double SwingSeconds = 4.0 / 3;
/// At each side. What lies beside it can still be read.
constexpr double MostGrowth = 1.5;
/// Between a part and the outer edge of its frame.
constexpr double LeastRoom = 3;
constexpr double MostRoom = 7;
/// A button can be larger than what is seen of it, and reach below the words beside it.
constexpr double MostOverlap = 16;
constexpr double SecondsBetweenChecks = 0.2;

double Largest(const QQuickItem& item, double scale) {
    return std::min(scale, 1 + 2 * MostGrowth / std::max({1.0, item.width(), item.height()}));
}

/// As it lies there when it rests.
QRectF PlaceAtRest(const QQuickItem& item, double ownScale) {
    const QRectF place = ScreenParts::PlaceOf(item);
    const QSizeF size = place.size() * (ownScale / item.scale());
    return {place.center() - QPointF(size.width(), size.height()) / 2, size};
}

/// A frame lies in the middle of what is free beside the place.
QMarginsF RoomAround(const QRectF& place, const std::vector<QRectF>& neighbours) {
    QMarginsF room(MostRoom, MostRoom, MostRoom, MostRoom);
    for (const QRectF& other : neighbours) {
        if (other.isEmpty() || place.contains(other.center()) || other.contains(place.center())) continue;
        const double left = place.left() - other.right();
        const double top = place.top() - other.bottom();
        const double right = other.left() - place.right();
        const double bottom = other.top() - place.bottom();
        // It lies where the gap is widest, and off a corner when there are two.
        const double gap = std::max({left, top, right, bottom});
        if (std::max(left, right) > 0 && std::max(top, bottom) > 0) continue;
        if (gap <= -MostOverlap) continue;
        const double free = gap > -LeastRoom ? std::max(LeastRoom, (gap + LeastRoom) / 2) : gap;
        if (gap == left) room.setLeft(std::min(room.left(), free));
        if (gap == top) room.setTop(std::min(room.top(), free));
        if (gap == right) room.setRight(std::min(room.right(), free));
        if (gap == bottom) room.setBottom(std::min(room.bottom(), free));
    }
    return room;
}

}  // namespace

void SwellingParts::Swell(const QStringList& names, double scale) {
    for (const QString& name : names) sought_[name] = scale;
    secondsToLook_ = 1;
    if (!frames_.IsWaiting()) {
        frames_ = FrameLoop::Instance().EveryFrame(FrameStage::Motion, this, [this](double seconds) { Move(seconds); });
    }
}

void SwellingParts::LookForParts() {
    std::erase_if(sought_, [this](const auto& sought) {
        QQuickItem* item = ScreenParts::Find(sought.first);
        if (!item) return false;
        const auto known = std::ranges::find(parts_, item, [](const Part& part) { return part.Item.get(); });
        Part& part =
            known != parts_.end() ? *known : parts_.emplace_back(Part{.Item = item, .OwnScale = item->scale()});
        part.Swollen = Largest(*item, sought.second);
        part.IsResting = false;
        return true;
    });
}

/// People may open panels meanwhile.
void SwellingParts::LookAround(double seconds) {
    secondsToLookAround_ -= seconds;
    if (secondsToLookAround_ > 0) return;
    secondsToLookAround_ = SecondsBetweenChecks;
    // The guide speaks of one panel at a time.
    std::vector<QRectF> neighbours;
    if (!parts_.empty() && parts_.back().Item) neighbours = ScreenParts::PlacesToReadAround(*parts_.back().Item);
    for (const Part& part : parts_) neighbours.push_back(PlaceAtRest(*part.Item, part.OwnScale));
    for (Part& part : parts_) {
        part.IsCovered = ScreenParts::IsCovered(*part.Item);
        part.Room = RoomAround(PlaceAtRest(*part.Item, part.OwnScale), neighbours);
    }
}

void SwellingParts::Rest() {
    sought_.clear();
    for (Part& part : parts_) {
        part.IsResting = true;
        // Whatever has begun ends with a whole swing.
        part.Seconds = std::fmod(part.Seconds, SwingSeconds);
    }
}

void SwellingParts::Move(double seconds) {
    LookForParts();
    const bool wasLooking = secondsToLook_ > 0;
    secondsToLook_ -= seconds;
    if (wasLooking && secondsToLook_ <= 0) {
        sought_.clear();
        BringIntoView();
    }
    std::erase_if(parts_, [seconds](Part& part) {
        if (!part.Item) return true;
        part.Seconds += seconds;
        const bool isDone = part.IsResting && part.Seconds >= SwingSeconds;
        const double swing = EasingHelper::Sin(SwingSeconds, 1, FrameLoop::Instance().Now() - part.Seconds);
        part.Item->setScale(part.OwnScale * (isDone ? 1 : 1 + (part.Swollen - 1) * swing));
        return isDone;
    });
    LookAround(seconds);
    NotePlaces();
    if (parts_.empty() && sought_.empty()) frames_.Cancel();
}

void SwellingParts::BringIntoView() {
    const auto hidden = std::ranges::find_if(
        parts_, [](const Part& part) { return part.Item && !part.IsResting && !ScreenParts::IsInView(*part.Item); });
    if (hidden != parts_.end()) scroller_.ScrollTo(*hidden->Item);
}

void SwellingParts::NotePlaces() {
    QList<QRectF> places;
    for (const Part& part : parts_) {
        if (!part.IsResting && !part.IsCovered && ScreenParts::IsInView(*part.Item))
            places << PlaceAtRest(*part.Item, part.OwnScale).marginsAdded(part.Room);
    }
    if (places == std::exchange(places_, places)) return;
    Q_EMIT moved();
}

}  // namespace ulvar
