#include "client/tutorial/lessons/ScreenParts.h"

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
    if (!item) return {};
    return item->mapRectToItem(Canvas(), {0, 0, item->width(), item->height()});
}

std::optional<QRectF> ScreenParts::PlaceOfHex(int hex) {
    QQuickItem* canvas = Canvas();
    if (!canvas) return {};
    // Every board can tell where its hexes are.
    QQuickItem* board = FindBelow(
        canvas, [](const QQuickItem* item) { return item->metaObject()->indexOfMethod("placeOf(int)") >= 0; });
    if (!board) return {};
    const auto placeOf = [&](int other) {
        QPointF place;
        QMetaObject::invokeMethod(board, "placeOf", Q_RETURN_ARG(QPointF, place), Q_ARG(int, other));
        return board->mapToItem(canvas, place);
    };
    // A hex is as high as the way to the next one.
    constexpr int rowWidth = 18;
    const QPointF middle = placeOf(hex);
    const double size = QLineF(middle, placeOf(hex >= rowWidth ? hex - rowWidth : hex + rowWidth)).length();
    return QRectF(middle.x() - size / 2, middle.y() - size / 2, size, size);
}

}  // namespace ulvar
