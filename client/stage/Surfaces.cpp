#include "client/stage/Surfaces.h"

#include <QtQuick/private/qquickitem_p.h>
#include <QQuickWindow>
#include <algorithm>
#include <ranges>

namespace ulvar {

namespace {

/// Lists keep some of their rows for later.
bool IsSeen(const QQuickItem& item) {
    return item.isVisible() && item.opacity() > 0 && !QQuickItemPrivate::get(&item)->culled;
}

const QQuickItem* ViewThatScrolls(const QQuickItem& item) {
    const QQuickItem* view = item.parentItem();
    while (view && !view->inherits("QQuickFlickable")) view = view->parentItem();
    return view;
}

}  // namespace

QPointF MiddleOf(const QQuickItem& item) { return item.mapToScene({item.width() / 2, item.height() / 2}); }

Surfaces::Surfaces(QQuickWindow& window) {
    QQuickItem& all = *window.contentItem();
    Add(all, {{}, all.size()});
    std::ranges::reverse(stops_);
}

void Surfaces::Add(QQuickItem& item, QRectF seen) {
    if (!IsSeen(item)) return;
    if (item.clip()) seen &= item.mapRectToScene(item.boundingRect());
    QList<QQuickItem*> children = item.childItems();
    if (std::ranges::any_of(children, [](const QQuickItem* child) { return child->z() != 0; })) {
        std::ranges::stable_sort(children, {}, &QQuickItem::z);
    }
    for (QQuickItem* child : children | std::views::reverse) Add(*child, seen);

    if (!item.isEnabled()) return;
    if (item.activeFocusOnTab()) stops_.push_back(&item);
    if (!(item.acceptedMouseButtons() & Qt::LeftButton)) return;
    surfaces_.push_back({&item, seen & item.mapRectToScene(item.boundingRect())});
}

std::vector<QQuickItem*> Surfaces::Clickable() const {
    std::vector<QQuickItem*> items;
    for (const Surface& surface : surfaces_) items.push_back(surface.Item);
    return items;
}

const QQuickItem* Surfaces::WhoGets(QPointF place) const {
    const auto hit = std::ranges::find_if(surfaces_, [&](const Surface& surface) {
        return surface.Seen.contains(place) && surface.Item->contains(surface.Item->mapFromScene(place));
    });
    return hit == surfaces_.end() ? nullptr : hit->Item;
}

bool Surfaces::Gets(const QQuickItem& item, QPointF place) const {
    const QQuickItem* hit = WhoGets(place);
    return hit && (hit == &item || item.isAncestorOf(hit));
}

std::vector<QQuickItem*> Surfaces::Stops() const {
    std::vector<QQuickItem*> stops;
    std::ranges::copy_if(stops_, std::back_inserter(stops),
                         [this](const QQuickItem* stop) { return !IsCovered(*stop); });
    return stops;
}

bool Surfaces::IsCovered(const QQuickItem& stop) const {
    const QPointF middle = MiddleOf(stop);
    const QQuickItem* view = ViewThatScrolls(stop);
    if (view && !view->contains(view->mapFromScene(middle))) return IsCovered(*view);
    const QQuickItem* hit = WhoGets(middle);
    return hit && hit != &stop && !stop.isAncestorOf(hit) && !hit->isAncestorOf(&stop);
}

}  // namespace ulvar
