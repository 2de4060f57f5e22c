/*
 * Turns the shares of a tweener's layouts into the geometry of a QML item. On completion the child
 * layouts are collected and their names and timings handed to the tweener. From then on `Place`
 * computes everything anew whenever the tweener, a layout or the parent's size changes, so it
 * keeps no state between calls.
 */
#include "client/foundation/transitions/Tweened.h"

#include <cmath>

namespace ulvar {

void Tweened::componentComplete() {
    QQuickItem::componentComplete();
    layouts_ = findChildren<PanelLayout*>(Qt::FindDirectChildrenOnly);
    for (const PanelLayout* layout : layouts_) {
        const auto time = [this, layout] {
            if (!tweener_) return;
            // Without a time of its own, the layout is only made known, and the tweener's timing
            // for it stays as it is.
            if (std::isnan(layout->Seconds)) return tweener_->AddLayout(layout->Name);
            tweener_->SetTiming(layout->Name, layout->Seconds, static_cast<QEasingCurve::Type>(layout->Easing));
        };
        time();
        connect(layout, &PanelLayout::changed, this, time);
        connect(layout, &PanelLayout::changed, this, &Tweened::Place);
    }
    connect(tweener_, &Tweener::changed, this, &Tweened::Place);
    Place();
}

void Tweened::itemChange(ItemChange change, const ItemChangeData& data) {
    QQuickItem::itemChange(change, data);
    // The item is null when the panel is taken out of its parent.
    if (change != ItemParentHasChanged || !data.item) return;
    connect(data.item, &QQuickItem::widthChanged, this, &Tweened::Place);
    connect(data.item, &QQuickItem::heightChanged, this, &Tweened::Place);
    Place();
}

// Starts from a panel that fills its parent and adds each layout's difference, weighted by its
// share. In a parent 1000 wide, a layout of width 400 with a share of 0.5 gives 1000 + 0.5 * (400
// - 1000) = 700.
void Tweened::Place() {
    if (!isComponentComplete() || !tweener_ || !parentItem()) return;
    const QSizeF whole = parentItem()->size();
    QRectF place({0, 0}, whole);
    double scale = 1;
    double rotation = 0;
    double opacity = 1;
    for (const PanelLayout* layout : layouts_) {
        const double share = tweener_->Share(layout->Name);
        const auto difference = [&](double length, double full) { return std::isnan(length) ? 0 : length - full; };
        place.translate(share * layout->X, share * layout->Y);
        place.setWidth(place.width() + share * difference(layout->Width, whole.width()));
        place.setHeight(place.height() + share * difference(layout->Height, whole.height()));
        scale += share * (layout->Scale - 1);
        rotation += share * layout->Rotation;
        opacity += share * (layout->Opacity - 1);
    }
    // A hidden panel that is kept ready is moved far away. Otherwise it would take the mouse from what is visible.
    setPosition(tweener_->IsShown() ? place.topLeft() : place.topLeft() + QPointF(0, 1e5));
    setSize(place.size());
    setScale(scale);
    setRotation(rotation);
    setOpacity(tweener_->IsShown() ? opacity : 0);
    setEnabled(tweener_->IsShown());
    setVisible(tweener_->IsActive());
}

}  // namespace ulvar
