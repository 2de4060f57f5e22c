#include "client/stage/Surfaces.h"

#include <QtQuick/private/qquickitem_p.h>
#include <QtQuick/private/qquickpointerhandler_p.h>
#include <QLineF>
#include <QQuickWindow>
#include <algorithm>
#include <ranges>

namespace ulvar {

namespace {

/// Whether the item is shown. Lists hide some rows with `culled`, to use them again later.
bool IsThere(const QQuickItem& item) { return item.isVisible() && !QQuickItemPrivate::get(&item)->culled; }

const QQuickItem* ViewThatScrolls(const QQuickItem& item) {
    const QQuickItem* view = item.parentItem();
    const auto scrolls = [](const QQuickItem& around) {
        return around.inherits("QQuickFlickable") || dynamic_cast<const FollowingView*>(&around);
    };
    while (view && !scrolls(*view)) view = view->parentItem();
    return view;
}

/// The whole place of an item in the window. A text field's bounding rectangle would cover only its words.
QRectF RoomOf(const QQuickItem& item) { return item.mapRectToScene({{}, item.size()}); }

bool IsTapped(const QQuickItem& item) {
    const QQuickItemPrivate* own = QQuickItemPrivate::get(&item);
    return own->hasPointerHandlers() &&
           std::ranges::any_of(own->extra->pointerHandlers, [](const QQuickPointerHandler* handler) {
               return handler->inherits("QQuickTapHandler") && handler->enabled();
           });
}

/// Whether the item does something when it is pressed. An item that accepts all buttons only keeps clicks from what
/// lies below, unless it has a handler for taps.
bool IsPressed(const QQuickItem& item) {
    if (item.inherits("QQuickAbstractButton") || item.inherits("QQuickComboBox") || TakesWords(item)) return true;
    if (item.acceptedMouseButtons() == Qt::AllButtons) return IsTapped(item);
    return !item.inherits("QQuickFlickable") && !item.inherits("QQuickOverlay") && !item.inherits("QQuickText");
}

/// Whether the item is there to be dragged. A finger that moves beside it moves the page instead.
bool IsDragged(const QQuickItem& item) { return item.inherits("QQuickScrollBar") || item.inherits("QQuickSlider"); }

/// Whether the item lets clicks through to what lies below, and only watches the pointer.
bool OnlyLooksOn(const QQuickItem& item) {
    return !IsPressed(item) && !item.inherits("QQuickMouseArea") && !item.inherits("QQuickFlickable");
}

/// The coordinate between `from` and `to` that is nearest to `place`. It keeps some distance from both ends, so that a
/// finger may tremble.
double Nearest(double place, double from, double to, double fingertip) {
    if (from <= place && place < to) return place;
    const double margin = std::min((to - from) / 2, fingertip / 4);
    return place < from ? from + margin : to - margin;
}

/// The children of an item from back to front. A list creates its rows in any order, so they are sorted by place.
QList<QQuickItem*> ChildrenOf(const QQuickItem& item) {
    QList<QQuickItem*> children = item.childItems();
    if (item.parentItem() && item.parentItem()->inherits("QQuickItemView")) {
        std::ranges::stable_sort(children, {}, [](const QQuickItem* row) { return std::pair(row->y(), row->x()); });
    }
    if (std::ranges::any_of(children, [](const QQuickItem* child) { return child->z() != 0; })) {
        std::ranges::stable_sort(children, {}, &QQuickItem::z);
    }
    return children;
}

}  // namespace

QPointF MiddleOf(const QQuickItem& item) { return item.mapToScene({item.width() / 2, item.height() / 2}); }

bool TakesWords(const QQuickItem& item) {
    return (item.inherits("QQuickTextInput") || item.inherits("QQuickTextEdit")) && !item.property("readOnly").toBool();
}

bool OnlyScrolls(const QQuickItem& item) {
    return item.inherits("QQuickFlickable") && item.property("contentHeight").toDouble() > item.height() + 1;
}

bool IsScrolledAway(const QQuickItem& item) {
    const QQuickItem* view = ViewThatScrolls(item);
    return view && !view->contains(view->mapFromScene(MiddleOf(item)));
}

Surfaces::Surfaces(QQuickWindow& window) {
    // The size of the window is used because items have no size before the first picture.
    const QRectF all({}, QSizeF(window.size()));
    Add(*window.contentItem(), all);
    std::ranges::reverse(stops_);
    dialog_ = FindDialog(all);
}

void Surfaces::Add(QQuickItem& item, QRectF seen, bool isOpen, bool isLeaving) {
    if (!IsThere(item)) return;
    auto* modal = item.isFocusScope() ? dynamic_cast<Modal*>(&item) : nullptr;
    if (modal) isOpen = modal->TakesKeys();
    if (item.opacity() == 0 && !isOpen) return;
    if (item.clip()) seen &= RoomOf(item);
    const auto* view = dynamic_cast<const LeavingView*>(&item);
    isLeaving |= view && view->IsLeaving();
    const std::size_t stops = stops_.size();
    for (QQuickItem* child : ChildrenOf(item) | std::views::reverse) Add(*child, seen, isOpen, isLeaving);

    if (!item.isEnabled()) return;
    if (modal && isOpen) open_.push_back(modal);
    const bool isText = item.clip() && stops_.size() == stops && OnlyScrolls(item);
    if ((item.activeFocusOnTab() || isText) && !isLeaving) stops_.push_back(&item);
    // A mouse area has an `enabled` property of its own.
    if (!(item.acceptedMouseButtons() & Qt::LeftButton) || !item.property("enabled").toBool()) return;
    surfaces_.push_back({&item, seen & RoomOf(item), isLeaving});
}

/// Finds the front modal that either covers the whole window, maybe with holes for the mouse, or keeps the keyboard for
/// itself. The layer of Qt's drop-down lists doesn't count, because a list belongs to the modal below it.
Modal* Surfaces::FindDialog(QRectF window) const {
    // A panel that is moving lies up to this far from its place.
    constexpr double Way = 32;
    const QRectF most = window.adjusted(Way, Way, -Way, -Way);
    const auto covers = [&](const Surface& surface) {
        return surface.Seen.contains(most) && !surface.IsLeaving && !surface.Item->inherits("QQuickOverlay");
    };
    const auto cover = std::ranges::find_if(surfaces_, covers);
    const Modal* around = cover == surfaces_.end() ? nullptr : Modal::Around(cover->Item);
    const auto dialog =
        std::ranges::find_if(open_, [=](const Modal* modal) { return modal == around || modal->KeepsKeys(); });
    return dialog == open_.end() ? nullptr : *dialog;
}

std::vector<QQuickItem*> Surfaces::Clickable() const {
    std::vector<QQuickItem*> items;
    for (const Surface& surface : surfaces_) items.push_back(surface.Item);
    return items;
}

QQuickItem* Surfaces::WhoGets(QPointF place, Qt::MouseButton button) const {
    const auto hit = std::ranges::find_if(surfaces_, [&](const Surface& surface) {
        return surface.Seen.contains(place) && surface.Item->contains(surface.Item->mapFromScene(place)) &&
               surface.Item->acceptedMouseButtons() & button;
    });
    return hit == surfaces_.end() ? nullptr : hit->Item;
}

const QQuickItem* Surfaces::WhoIsPressed(QPointF place) const {
    const auto hit = std::ranges::find_if(surfaces_, [&](const Surface& surface) {
        return surface.Seen.contains(place) && surface.Item->contains(surface.Item->mapFromScene(place)) &&
               !OnlyLooksOn(*surface.Item);
    });
    return hit != surfaces_.end() && IsPressed(*hit->Item) ? hit->Item : nullptr;
}

QPointF Surfaces::Aim(QPointF place, double fingertip) const {
    if (WhoIsPressed(place)) return place;
    QPointF nearest = place;
    double least = fingertip;
    for (const auto& [item, seen, isLeaving] : surfaces_) {
        if (!IsPressed(*item) || IsDragged(*item) || seen.isEmpty()) continue;
        const QSizeF beyond = (QSizeF(fingertip, fingertip) - RoomOf(*item).size()).expandedTo({0, 0}) / 2;
        const QRectF reach = seen.adjusted(-beyond.width(), -beyond.height(), beyond.width(), beyond.height());
        if (!reach.contains(place)) continue;
        const QPointF inside(Nearest(place.x(), seen.left(), seen.right(), fingertip),
                             Nearest(place.y(), seen.top(), seen.bottom(), fingertip));
        const double distance = QLineF(place, inside).length();
        if (distance >= least || WhoIsPressed(inside) != item) continue;
        nearest = inside;
        least = distance;
    }
    return nearest;
}

bool Surfaces::Gets(const QQuickItem& item, QPointF place) const {
    const QQuickItem* hit = WhoGets(place);
    return hit && (hit == &item || item.isAncestorOf(hit));
}

std::vector<QQuickItem*> Surfaces::Stops() const {
    std::vector<QQuickItem*> stops;
    std::ranges::copy_if(stops_, std::back_inserter(stops), [this](const QQuickItem* stop) {
        return (!dialog_ || dialog_->Admits(*stop)) && !WhoCovers(*stop);
    });
    return stops;
}

bool Surfaces::IsBelowAnother(const QQuickItem& item) const {
    const QQuickItem* cover = WhoCovers(item);
    const Modal* modal = Modal::Around(cover);
    return modal && modal != &item && !modal->isAncestorOf(&item);
}

const QQuickItem* Surfaces::WhoCovers(const QQuickItem& item) const {
    if (IsScrolledAway(item)) return WhoCovers(*ViewThatScrolls(item));
    const auto front = std::ranges::find_if(surfaces_, [place = MiddleOf(item)](const Surface& surface) {
        return !surface.IsLeaving && surface.Seen.contains(place) &&
               surface.Item->contains(surface.Item->mapFromScene(place));
    });
    const QQuickItem* hit = front == surfaces_.end() ? nullptr : front->Item;
    const bool isPart = !hit || hit == &item || item.isAncestorOf(hit) || hit->isAncestorOf(&item);
    return isPart ? nullptr : hit;
}

}  // namespace ulvar
