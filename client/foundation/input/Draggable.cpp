/*
 * Lets the user carry an item's content by mouse or finger and drop it on a target. Draggable
 * watches the presses on its content; once a movement is long enough and goes in an allowed
 * direction, the inner Carried item moves to another parent and grabs the mouse. From then on,
 * Carried's events move the content, drop it or end the drag, which brings it home. Drop targets
 * enter themselves in a shared list, where the front one under the pointer is looked up.
 */
#include "client/foundation/input/Draggable.h"

#include "client/ports/foundation/Media.h"
#include "client/stage/ItemOrder.h"
#include "client/stage/Scene.h"

#include <QGuiApplication>
#include <QMouseEvent>
#include <QQuickWindow>
#include <QScreen>
#include <QStyleHints>
#include <cmath>

namespace ulvar {

namespace {

// Holds plain pointers; they stay valid because each target enters itself when it is made and
// leaves when it is destroyed.
std::vector<DropTarget*> g_targets;

constexpr double CentimetersPerInch = 2.54;

QPointF CentimetersToPixels(QPointF centimeters) {
    // At 127 dots per inch, 2 centimeters are 100 pixels.
    return centimeters * QGuiApplication::primaryScreen()->physicalDotsPerInch() / CentimetersPerInch;
}

bool IsTouch(const QPointerEvent& event) { return event.deviceType() == QInputDevice::DeviceType::TouchScreen; }

}  // namespace

/// Holds the content and moves with it. It gets the presses that no item in the content accepts.
class Draggable::Carried : public QQuickItem {
public:
    explicit Carried(Draggable& home) : QQuickItem(&home), home_(home) {
        setAcceptedMouseButtons(Qt::LeftButton);
        // Qt makes no mouse of a finger that has pressed a button.
        setAcceptTouchEvents(true);
    }

protected:
    // Does nothing on purpose: QQuickItem's own handler would ignore the press, and then the
    // movements and the release wouldn't come here.
    void mousePressEvent(QMouseEvent*) override {}
    void mouseMoveEvent(QMouseEvent* event) override {
        if (home_.isDragged_) home_.Drag(event->scenePosition(), IsTouch(*event));
    }
    void mouseReleaseEvent(QMouseEvent* event) override {
        if (home_.isDragged_) home_.Drop(event->scenePosition());
    }
    // The grab can be lost without a release. The content then goes home and isn't dropped
    // anywhere.
    void mouseUngrabEvent() override { home_.EndDrag(); }
    void touchEvent(QTouchEvent* event) override {
        if (event->type() == QEvent::TouchCancel) return home_.EndDrag();
        // Null if the event doesn't contain the finger that began the drag; other fingers don't
        // move the content.
        const QEventPoint* finger = event->pointById(home_.finger_);
        if (!home_.isDragged_ || !finger) return;
        if (finger->state() == QEventPoint::Released) return home_.Drop(finger->scenePosition());
        home_.Drag(finger->scenePosition(), true);
    }
    void touchUngrabEvent() override { home_.EndDrag(); }

private:
    Draggable& home_;
};

Draggable::Draggable(QQuickItem* parent) : QQuickItem(parent), carried_(new Carried(*this)) {
    setFiltersChildMouseEvents(true);
}

/// Deletes the content even if it lies elsewhere during a drag.
Draggable::~Draggable() { delete carried_; }

// Whatever is added becomes a child of the carried item and so moves with it.
QQmlListProperty<QObject> Draggable::Content() { return carried_->property("data").value<QQmlListProperty<QObject>>(); }

void Draggable::geometryChange(const QRectF& now, const QRectF& before) {
    QQuickItem::geometryChange(now, before);
    carried_->setSize(now.size());
}

Draggable::Direction Draggable::ToDirection(QPointF way) {
    if (way.isNull()) return None;
    // The longer axis decides, and y grows downwards: (5, -8) is Up. An exact diagonal counts as
    // vertical.
    if (std::abs(way.x()) > std::abs(way.y())) return way.x() > 0 ? Right : Left;
    return way.y() > 0 ? Down : Up;
}

/// Starts a drag before a scroll view around the item gets the movement. It never reports an event as taken: then Qt
/// would hand the finger to the empty place that stays behind. A finger's movements come as events of the mouse's
/// types, but they are no QMouseEvents.
bool Draggable::childMouseEventFilter(QQuickItem* child, QEvent* event) {
    if (event->type() == QEvent::MouseButtonPress) {
        pressed_ = static_cast<QSinglePointEvent*>(event)->scenePosition();
        // Each press allows one decision. A movement in a wrong direction can't turn into a drag
        // later, until the next press.
        isDecided_ = false;
    }
    if (event->type() != QEvent::MouseMove || isDecided_) return false;

    const QPointF pointer = static_cast<QSinglePointEvent*>(event)->scenePosition();
    const QPointF way = pointer - pressed_;
    const int shortest = QGuiApplication::styleHints()->startDragDistance();
    // Still undecided, so the next movement is measured from the press again. With a distance of
    // 10, (6, 8) is too short, as the axes are compared one by one.
    if (std::max(std::abs(way.x()), std::abs(way.y())) < shortest) return false;
    isDecided_ = true;
    if (!BeginDrag(pressed_, pointer)) return false;

    finger_ = static_cast<QSinglePointEvent*>(event)->point(0).id();
    pressedChild_ = child;
    // Both flags keep views around the item, such as a Flickable, from stealing the grab. EndDrag
    // takes them back.
    child->setKeepMouseGrab(true);
    carried_->setKeepMouseGrab(true);
    carried_->grabMouse();
    return false;
}

bool Draggable::BeginDrag(QPointF pressed, QPointF pointer) {
    if (!draggable_ || !triggerDirections_.testFlag(ToDirection(pointer - pressed))) return false;
    isDragged_ = true;
    isAccepted_ = false;
    // From the press to the item's corner: with the corner at (100, 50) and a press at (110, 55),
    // this is (-10, -5). Added to the pointer, it keeps the content under the same spot.
    offset_ = mapToScene({}) - pressed;
    carried_->setParentItem(plane_ ? plane_.get() : &Scene::Instance().Layer(SceneLayer::Floating));
    carried_->setOpacity(dragOpacity_);
    // Must follow the change of parent, because a hidden item hides its children too.
    setVisible(false);
    Drag(pointer);
    ports::SoundManager::Instance().Play("Drag");
    Q_EMIT changed();
    return true;
}

void Draggable::Drag(QPointF pointer, bool byTouch) {
    // Uses the pointer before any offset is added, as Drop does, so the highlighted target is the
    // one that gets the drop.
    DropTarget::SetHovered(DropTarget::At(pointer, window()));
    if (applyOffset_) pointer += offset_;
    if (byTouch) {
        const QPointF aside = CentimetersToPixels(touchOffset_);
        // The touch offset counts up as positive, but y in the scene grows downwards.
        pointer += QPointF(aside.x(), -aside.y());
    }
    carried_->setPosition(carried_->parentItem()->mapFromScene(pointer));
}

void Draggable::Drop(QPointF pointer) {
    // A handler of the drop may delete this item, so it is checked before the drag is ended.
    const QPointer<Draggable> alive = this;
    if (DropTarget* target = DropTarget::At(pointer, window())) Q_EMIT target->dropped(this);
    if (alive) EndDrag();
}

void Draggable::EndDrag() {
    // A release, a lost grab and a cancelled touch can all arrive for one drag; only the first has
    // an effect.
    if (!std::exchange(isDragged_, false)) return;
    DropTarget::SetHovered(nullptr);
    if (pressedChild_) pressedChild_->setKeepMouseGrab(false);
    carried_->setKeepMouseGrab(false);
    carried_->setParentItem(this);
    carried_->setPosition({});
    carried_->setOpacity(1);
    // After an accepted drop, the item stays hidden although its content is back.
    setVisible(!isAccepted_);
    Q_EMIT changed();
}

DropTarget::DropTarget(QQuickItem* parent) : QQuickItem(parent) { g_targets.push_back(this); }

DropTarget::~DropTarget() { std::erase(g_targets, this); }

void DropTarget::SetHovered(DropTarget* target) {
    // The new target is stored before either signal, so handlers on both sides read the new state.
    // The old one is held by a guarded pointer, in case it gets deleted.
    const QPointer<DropTarget> before = std::exchange(hovered_, target);
    if (before == target) return;
    if (before) Q_EMIT before->hoveredChanged();
    if (target) Q_EMIT target->hoveredChanged();
}

DropTarget* DropTarget::At(QPointF point, const QQuickWindow* window) {
    DropTarget* front = nullptr;
    for (DropTarget* target : g_targets) {
        const bool isHit = target->window() == window && target->isVisible() && target->isEnabled() &&
                           target->contains(target->mapFromScene(point));
        // Where targets overlap, the one in front wins, whatever their order in the list.
        if (isHit && (!front || IsInFrontOf(target, front))) front = target;
    }
    return front;
}

}  // namespace ulvar
