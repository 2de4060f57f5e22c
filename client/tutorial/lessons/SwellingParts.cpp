#include "client/tutorial/lessons/SwellingParts.h"

#include "client/foundation/widgets/Pulse.h"
#include "client/tutorial/lessons/ScreenParts.h"

#include <cmath>

namespace ulvar {

namespace {

/// There and back.
constexpr double SwingSeconds = 4.0 / 3;
/// At each side. What lies beside it can still be read.
constexpr double MostGrowth = 3;
constexpr double SecondsBetweenChecks = 0.2;

double Largest(const QQuickItem& item, double scale) {
    return std::min(scale, 1 + 2 * MostGrowth / std::max({1.0, item.width(), item.height()}));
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
void SwellingParts::LookForCovers(double seconds) {
    secondsToLookForCovers_ -= seconds;
    if (secondsToLookForCovers_ > 0) return;
    secondsToLookForCovers_ = SecondsBetweenChecks;
    for (Part& part : parts_) part.IsCovered = part.Item && ScreenParts::IsCovered(*part.Item);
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
    LookForCovers(seconds);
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
            places << ScreenParts::PlaceOf(*part.Item);
    }
    if (places == std::exchange(places_, places)) return;
    Q_EMIT moved();
}

}  // namespace ulvar
