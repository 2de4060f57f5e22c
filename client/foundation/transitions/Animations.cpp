/*
 * Flies a temporary item over the floating layer and reports its arrival through a promise. The
 * Fly that takes names finds both items, converts their bounds to that layer and calls the one
 * that takes rectangles. There a tween moves and scales the item, which is then hidden and
 * deleted. If animations are skipped, no item is made and the promise is resolved already.
 */
#include "client/foundation/transitions/Animations.h"

#include "client/foundation/transitions/Tween.h"
#include "client/ports/game/History.h"
#include "client/ports/game/Planning.h"
#include "client/ports/game/Screen.h"
#include "client/ports/menu/Options.h"

#include <cmath>

namespace ulvar {

namespace {

/// The length of animations at the fastest speed is below this.
constexpr double AtOnce = 0.1;

/// Nothing grows on its way, however large the part is from which it comes.
void PutOver(QQuickItem& item, const QRectF& place) {
    // An item 100 wide gets a scale of 0.5 at a place 50 wide, and 1 at a place 200 wide. Without
    // a width, the scale stays as it was.
    if (place.width() > 0 && item.width() > 0) item.setScale(std::min(1.0, place.width() / item.width()));
    // Items scale around their centre by default, so the centres match at any scale.
    item.setPosition(place.center() - item.boundingRect().center());
}

QRectF Between(const QRectF& from, const QRectF& to, double way) {
    const auto between = [way](double a, double b) { return std::lerp(a, b, way); };
    return {between(from.x(), to.x()), between(from.y(), to.y()), between(from.width(), to.width()),
            between(from.height(), to.height())};
}

}  // namespace

bool AreAnimationsSkipped() {
    return ports::OptionsManager::Instance().CurrentAnimationSpeedMultiplier() < AtOnce ||
           ports::HistoryPanelManager::Instance().Shown() ||
           ports::MainGameScreenManager::Instance().SkipAnimations() ||
           ports::PlanningModeManager::Instance().IsEntering();
}

double AtChosenSpeed(double seconds) {
    return seconds * ports::OptionsManager::Instance().CurrentAnimationSpeedMultiplier();
}

Promise<> Fly(const ScenePart& part, const QRectF& from, const QRectF& to, double seconds) {
    if (AreAnimationsSkipped() || !Scene::InstanceOrNull()) return Resolved();
    QQuickItem& item = Scene::Instance().Add(part, Scene::Instance().Layer(SceneLayer::Floating));
    // A disabled item takes no clicks on its way.
    item.setEnabled(false);
    PutOver(item, from);
    // Resolved on arrival or when the item is destroyed, whichever comes first, so the caller's
    // next step isn't lost.
    const Deferred<> arrived;
    // Also when the screen ends before.
    QObject::connect(&item, &QObject::destroyed, [arrived] { arrived.Resolve(); });
    Tween(
        AtChosenSpeed(seconds), QEasingCurve::InOutQuad, &item,
        [&item, from, to](double way) { PutOver(item, Between(from, to, way)); },
        [&item, arrived] {
            // The deletion waits for the event loop, so the item is hidden until then.
            item.setVisible(false);
            item.deleteLater();
            arrived.Resolve();
        });
    return arrived;
}

Promise<> Fly(const ScenePart& part, const QString& from, const QString& to, double seconds) {
    Scene* scene = Scene::InstanceOrNull();
    const QQuickItem* start = scene ? scene->Find(from) : nullptr;
    const QQuickItem* end = scene ? scene->Find(to) : nullptr;
    // Resolved rather than rejected, so that callers go on as if the item had arrived.
    if (!start || !end) return Resolved();
    const QQuickItem& layer = scene->Layer(SceneLayer::Floating);
    return Fly(part, start->mapRectToItem(&layer, start->boundingRect()),
               end->mapRectToItem(&layer, end->boundingRect()), seconds);
}

}  // namespace ulvar
