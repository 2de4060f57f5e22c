#include "client/foundation/widgets/Rhythm.h"

#include <QQuickItem>
#include <QQuickWindow>
#include <cmath>
#include <utility>

namespace ulvar {

namespace {

/// Whether the user can see the item in which an animation lies: the item isn't hidden, cut off or outside the window.
bool IsInSight(const QQuickItem& item) {
    const QQuickItem* place = item.parentItem();
    if (!place || !item.isVisible() || !item.window() || !item.window()->isExposed()) return false;
    QRectF seen({}, item.window()->size());
    for (const QQuickItem* around = place; around; around = around->parentItem()) {
        if (around->opacity() == 0) return false;
        if (around->clip()) seen &= around->mapRectToScene(around->boundingRect());
    }
    // An item without a size counts as visible, too, so the rectangle is enlarged.
    return seen.intersects(place->mapRectToScene(place->boundingRect().adjusted(-1, -1, 1, 1)));
}

}  // namespace

void Rhythm::SetRunning(bool running) {
    if (running == IsRunning()) return;
    frames_.Cancel();
    if (running) {
        frames_ = FrameLoop::Instance().EveryFrame(FrameStage::Motion, this, [this](double seconds) { Move(seconds); });
    }
    Q_EMIT changed();
}

void Rhythm::Move(double seconds) {
    sinceStep_ += seconds;
    const double beat = std::floor(FrameLoop::Instance().Now() * stepsPerSecond_);
    if (std::exchange(beat_, beat) == beat) return;
    const double passed = std::exchange(sinceStep_, 0);
    const auto* item = qobject_cast<const QQuickItem*>(parent());
    if (!item || IsInSight(*item)) Step(passed);
}

}  // namespace ulvar
