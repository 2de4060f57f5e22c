#include "client/foundation/widgets/Floating.h"

#include "client/stage/ItemOrder.h"
#include "client/stage/Scene.h"

#include <array>

namespace ulvar {

namespace {

/// The room between the target and the edge of the box: below, above, at the right and at the left.
std::array<double, 4> RoomAround(const QRectF& target, const QRectF& box) {
    return {box.bottom() - target.bottom(), target.top() - box.top(), box.right() - target.right(),
            target.left() - box.left()};
}

}  // namespace

QPointF KeptInBox(QPointF wanted, QSizeF size, const QRectF& box) {
    return {std::max(box.left(), std::min(wanted.x(), box.right() - size.width())),
            std::max(box.top(), std::min(wanted.y(), box.bottom() - size.height()))};
}

void Floating::itemChange(ItemChange change, const ItemChangeData& data) {
    QQuickItem::itemChange(change, data);
    if (change != ItemParentHasChanged || isComponentComplete() || target_) return;
    target_ = data.item;
    Q_EMIT changed();
}

void Floating::componentComplete() {
    QQuickItem::componentComplete();
    // Only its parent for drawing changes. The QML item in which it was written still owns it.
    ChooseLayer();
    connect(this, &Floating::changed, this, &Floating::Update);
    Update();
}

void Floating::Update() {
    following_.Cancel();
    if (open_ && target_) {
        following_ = FrameLoop::Instance().EveryFrame(FrameStage::Layout, this, [this](double) { Place(); });
        Place();
    } else {
        setVisible(false);
    }
}

/// Chooses the layer: over all screens, but below a hint that covers the target.
void Floating::ChooseLayer() {
    Scene* scene = Scene::InstanceOrNull();
    if (!scene) return;
    auto* hint = scene->Theme().property("hint").value<QQuickItem*>();
    const bool isBelow = hint && !IsInFrontOf(target_, hint);
    setParentItem(isBelow ? hint->parentItem() : &scene->Layer(SceneLayer::Floating));
    if (isBelow) stackBefore(hint);
}

void Floating::Place() {
    setVisible(target_ && target_->isVisible());
    if (isVisible()) ChooseLayer();
    if (!isVisible() || !parentItem()) return;
    const QRectF target = target_->mapRectToItem(parentItem(), spot_.isEmpty() ? QRectF({}, target_->size()) : spot_);
    const QRectF box = box_ ? box_->mapRectToItem(parentItem(), {{}, box_->size()}) : QRectF({}, parentItem()->size());
    const QSizeF size = implicitWidth() > 0 ? QSizeF(implicitWidth(), implicitHeight()) : childrenRect().size();

    const std::array<double, 4> room = RoomAround(target, box);
    const auto needed = [&](int side) { return distance_ + (side < Right ? size.height() : size.width()); };
    side_ = preferred_;
    // Tries the preferred side first, then the opposite one, then the other two.
    for (const int turn : {0, 1, 2, 3}) {
        const int side = preferred_ ^ turn;
        if (room[side] < needed(side)) continue;
        side_ = static_cast<Side>(side);
        break;
    }

    const QPointF middle = target.center() - QPointF(size.width(), size.height()) / 2;
    const QPointF wanted = side_ == Below   ? QPointF(middle.x(), target.bottom() + distance_)
                           : side_ == Above ? QPointF(middle.x(), target.top() - distance_ - size.height())
                           : side_ == Right ? QPointF(target.right() + distance_, middle.y())
                                            : QPointF(target.left() - distance_ - size.width(), middle.y());
    setPosition(KeptInBox(wanted, size, box));
    setSize(size);
    arrow_ = side_ < Right ? target.center().x() - x() : target.center().y() - y();
    Q_EMIT placed();
}

}  // namespace ulvar
