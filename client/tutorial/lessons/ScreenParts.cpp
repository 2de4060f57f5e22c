/*
 * Searches the tree of QML items below the scene's canvas and turns what it finds into rectangles
 * in canvas coordinates. Lookups by name and the search for the board share one depth-first walk,
 * which skips hidden branches and tries the front item first. The search for neighbours walks the
 * tree by itself, because it collects many items instead of stopping at one. Nothing is remembered
 * between calls, so a result holds just for the moment.
 */
#include "client/tutorial/lessons/ScreenParts.h"

#include "client/board/BoardView.h"
#include "client/stage/Scene.h"
#include "client/stage/Surfaces.h"

namespace ulvar {

namespace {

template <typename Test>
QQuickItem* FindBelow(QQuickItem* item, const Test& test) {
    // An item's opacity also applies to its children, so a fully transparent parent hides its
    // whole branch.
    if (!item->isVisible() || item->opacity() == 0) return nullptr;
    if (test(item)) return item;
    // The item that was added last lies in front.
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

bool IsSeen(const QQuickItem& item) {
    return item.inherits("QQuickAbstractButton") || item.inherits("QQuickText") || item.inherits("QQuickTextInput") ||
           item.inherits("QQuickImage");
}

}  // namespace

QQuickItem* ScreenParts::Find(const QString& name) {
    QQuickItem* item = Canvas();
    // Each step searches below the item found by the step before. "Strip0/Power" finds "Strip0"
    // first and then "Power" within it, and a failed step ends the search with null.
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
        // Only ancestors that clip can cut the middle off. All of them are checked, because one
        // list may lie inside another.
        if (around->clip() && !around->contains(around->mapFromScene(middle))) return false;
    }
    return true;
}

std::vector<QRectF> ScreenParts::PlacesBeside(const QQuickItem* part, const QRectF& area) {
    std::vector<QRectF> places;
    const Surfaces surfaces(Scene::Instance().Window());
    // A lambda can't call itself by name, so it gets itself as `self`. An item that is turned away
    // takes its children along, which also leaves out everything inside `part`.
    const auto look = [&](const auto& self, const QQuickItem& item) -> void {
        // The tutorial's pointer is a sign too, and doesn't count.
        if (!item.isVisible() || item.opacity() == 0 || &item == part || item.objectName() == "pointer") return;
        // A text is often shorter than the item that holds it.
        const QRectF place = item.mapRectToItem(Canvas(), item.boundingRect());
        if (place.intersects(area) && IsSeen(item) && IsInView(item) && !surfaces.IsBelowAnother(item))
            places.push_back(place);
        // Children are visited even if their parent lies outside the area, because an item may
        // reach beyond its parent's bounds.
        for (const QQuickItem* child : item.childItems()) self(self, *child);
    };
    if (const QQuickItem* canvas = Canvas()) look(look, *canvas);
    return places;
}

std::optional<QRectF> ScreenParts::PlaceOfHex(int hex) {
    QQuickItem* canvas = Canvas();
    if (!canvas) return {};
    // The test has already settled the type, and a null result stays null through the cast.
    auto* board = static_cast<BoardView*>(
        FindBelow(canvas, [](const QQuickItem* item) { return qobject_cast<const BoardView*>(item) != nullptr; }));
    return board ? std::optional(board->mapRectToItem(canvas, board->roomOf(hex))) : std::nullopt;
}

}  // namespace ulvar
