#include "client/tutorial/lessons/ScreenParts.h"

#include "client/board/BoardView.h"
#include "client/stage/Scene.h"

namespace ulvar {

namespace {

template <typename Test>
QQuickItem* FindBelow(QQuickItem* item, const Test& test) {
    if (!item->isVisible() || item->opacity() == 0) return nullptr;
    if (test(item)) return item;
    // What was added last lies in front.
    const QList<QQuickItem*> children = item->childItems();
    for (auto child = children.rbegin(); child != children.rend(); ++child) {
        if (QQuickItem* found = FindBelow(*child, test)) return found;
    }
    return nullptr;
}

QQuickItem* Canvas() {
    Scene* scene = Scene::InstanceOrNull();
    return scene ? &scene->CanvasItem() : nullptr;
}

bool IsRead(const QQuickItem& item) {
    return item.inherits("QQuickText") || item.inherits("QQuickTextInput") || item.inherits("QQuickImage");
}

/// On the canvas, of all such items in `around` that are in view and don't lie in `part`.
template <typename Test>
std::vector<QRectF> PlacesIn(const QQuickItem* around, const QQuickItem* part, const Test& test) {
    std::vector<QRectF> places;
    const auto look = [&](const auto& self, const QQuickItem& item) -> void {
        // The arrow is a sign itself.
        if (!item.isVisible() || item.opacity() == 0 || &item == part || item.objectName() == "pointer") return;
        // Words are often shorter than the room that they have.
        if (test(item) && ScreenParts::IsInView(item)) {
            places.push_back(item.mapRectToItem(Canvas(), item.boundingRect()));
        }
        for (const QQuickItem* child : item.childItems()) self(self, *child);
    };
    if (around) look(look, *around);
    return places;
}

}  // namespace

QQuickItem* ScreenParts::Find(const QString& name) {
    QQuickItem* item = Canvas();
    for (const QString& step : name.split('/')) {
        if (!item) return nullptr;
        item = FindBelow(item, [&](const QQuickItem* candidate) { return candidate->objectName() == step; });
    }
    return item;
}

std::optional<QRectF> ScreenParts::PlaceOf(const QString& name) {
    const QQuickItem* item = Find(name);
    return item ? std::optional(PlaceOf(*item)) : std::nullopt;
}

QRectF ScreenParts::PlaceOf(const QQuickItem& part) {
    return part.mapRectToItem(Canvas(), {0, 0, part.width(), part.height()});
}

bool ScreenParts::IsInView(const QQuickItem& part) {
    const QPointF middle = MiddleOf(part);
    for (const QQuickItem* around = part.parentItem(); around; around = around->parentItem()) {
        if (around->clip() && !around->contains(around->mapFromScene(middle))) return false;
    }
    return true;
}

bool ScreenParts::IsCovered(const QQuickItem& part) {
    const QPointF middle = MiddleOf(part);
    for (const QQuickItem* surface : Surfaces(Scene::Instance().Window()).Clickable()) {
        if (surface->objectName() == "ReadOn" || !surface->contains(surface->mapFromScene(middle))) continue;
        const Modal* modal = Modal::Around(surface);
        return modal && modal != &part && !modal->isAncestorOf(&part);
    }
    return false;
}

std::vector<QRectF> ScreenParts::PlacesToRead(const QQuickItem* part) { return PlacesIn(Canvas(), part, IsRead); }

std::vector<QRectF> ScreenParts::PlacesToReadAround(const QQuickItem& part) {
    const QQuickItem* panel = Modal::Around(&part);
    return PlacesIn(panel ? panel : Canvas(), nullptr, IsRead);
}

std::vector<QRectF> ScreenParts::PlacesOfButtons(const QQuickItem* part) {
    return PlacesIn(Canvas(), part, [](const QQuickItem& item) { return item.inherits("QQuickAbstractButton"); });
}

std::optional<QRectF> ScreenParts::PlaceOfHex(int hex) {
    QQuickItem* canvas = Canvas();
    if (!canvas) return {};
    auto* board = static_cast<BoardView*>(
        FindBelow(canvas, [](const QQuickItem* item) { return qobject_cast<const BoardView*>(item) != nullptr; }));
    return board ? std::optional(board->mapRectToItem(canvas, board->roomOf(hex))) : std::nullopt;
}

ScreenParts::Presses::Presses() : surfaces_(Scene::Instance().Window()) {}

bool ScreenParts::Presses::HasOther(QPointF place, const QQuickItem* part, int hex) const {
    const QPointF inWindow = Canvas()->mapToScene(place);
    const QQuickItem* hit = surfaces_.WhoGets(inWindow);
    if (!hit || hit == part || (part && part->isAncestorOf(hit))) return false;
    const auto* board = qobject_cast<const BoardView*>(hit);
    if (!board) return hit->activeFocusOnTab() || hit->inherits("QQuickAbstractButton");

    const BoardModel& map = *board->Manager();
    const int other = board->HexAt(board->mapFromScene(inWindow));
    const HexLook* look = map.Look().Find(other);
    return look && other != hex && (look->Planet != PlanetType::None || map.Offered().contains(other));
}

}  // namespace ulvar
