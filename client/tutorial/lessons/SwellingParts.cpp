/*
 * Makes named items pulse in size, driven by one task of the frame loop. Swell just notes the
 * names; in each frame Move turns the names it can find into parts and then moves every part along
 * its way between two scales. Rest doesn't set the scales back at once but lets the parts shrink,
 * after which they are dropped. When neither parts nor names are left, the task ends itself.
 */
#include "client/tutorial/lessons/SwellingParts.h"

#include "client/tutorial/lessons/ScreenParts.h"

#include <algorithm>
#include <cmath>

namespace ulvar {

namespace {

/// A part swells and shrinks within four thirds of a second.
constexpr double WayPerSecond = 1.5;

}  // namespace

void SwellingParts::Swell(const QStringList& names, double scale) {
    for (const QString& name : names) sought_[name] = scale;
    // The second starts anew for all names still sought, including those of an earlier call.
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
        // A known part keeps its OwnScale. Reading the scale again in the middle of a swell would
        // take the swollen size for the item's own.
        Part& part =
            known != parts_.end() ? *known : parts_.emplace_back(Part{.Item = item, .OwnScale = item->scale()});
        part.LargestScale = part.OwnScale * sought.second;
        part.IsResting = false;
        return true;
    });
}

void SwellingParts::Rest() {
    sought_.clear();
    for (Part& part : parts_) part.IsResting = true;
}

void SwellingParts::Move(double seconds) {
    LookForParts();
    const bool wasLooking = secondsToLook_ > 0;
    secondsToLook_ -= seconds;
    // True in just one frame, the one in which the second runs out. Names not found by then are
    // given up, so that the task can end.
    if (wasLooking && secondsToLook_ <= 0) {
        sought_.clear();
        BringIntoView();
    }
    std::erase_if(parts_, [seconds](Part& part) {
        if (!part.Item) return true;
        const bool grows = part.Grows && !part.IsResting;
        part.Way = std::clamp(part.Way + (grows ? WayPerSecond : -WayPerSecond) * seconds, 0.0, 1.0);
        // The direction turns at 0 and at 1 and stays as it is in between. At 60 frames a second
        // the way changes by 0.025 each frame, so a part grows for 40 frames and then shrinks for
        // 40.
        part.Grows = part.Way <= 0 || (grows && part.Way < 1);
        // At way 0 this gives exactly OwnScale, so a resting part has its own size back when it is
        // dropped.
        part.Item->setScale(std::lerp(part.OwnScale, part.LargestScale, part.Way));
        return part.IsResting && part.Way <= 0;
    });
    if (parts_.empty() && sought_.empty()) frames_.Cancel();
}

void SwellingParts::BringIntoView() {
    const auto hidden = std::ranges::find_if(
        parts_, [](const Part& part) { return part.Item && !part.IsResting && !ScreenParts::IsInView(*part.Item); });
    if (hidden != parts_.end()) scroller_.ScrollTo(*hidden->Item);
}

}  // namespace ulvar
