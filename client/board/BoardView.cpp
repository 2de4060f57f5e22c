#include "client/board/BoardView.h"

#include "client/board/BoardColors.h"
#include "client/board/BoardPlane.h"
#include "client/foundation/widgets/Pulse.h"

#include <QQuickWindow>
#include <QSGImageNode>
#include <QSGOpacityNode>
#include <cmath>

namespace ulvar {

namespace {

/// Whatever has the same place in the picture, on the same pixels.
struct Painted {
    QImage Image;
    QPoint Corner;
};

template <typename Paint>
Painted PaintOn(QRect room, Paint paint) {
    Painted painted{QImage(room.size(), QImage::Format_ARGB32_Premultiplied), room.topLeft()};
    painted.Image.fill(Qt::transparent);
    QPainter painter(&painted.Image);
    painter.translate(-room.topLeft());
    paint(painter);
    return painted;
}

}  // namespace

/// Layers from below. A node is empty while its layer has nothing to show. None is a plain node: without a graphics
/// card, Qt forgets where those lie.
struct BoardView::Nodes : QSGTransformNode {
    QSGTransformNode Floor;
    QSGOpacityNode Veil;
    QSGTransformNode Pieces;
    QSGOpacityNode Asked;
    QSGTransformNode Still;

    Nodes() {
        for (QSGNode* layer : std::initializer_list<QSGNode*>{&Floor, &Veil, &Pieces, &Asked, &Still}) {
            layer->setFlag(OwnedByParent, false);
            appendChildNode(layer);
        }
    }
    ~Nodes() override { removeAllChildNodes(); }

    static void Clear(QSGNode& layer) {
        while (QSGNode* child = layer.firstChild()) {
            layer.removeChildNode(child);
            delete child;
        }
    }
    static void Add(QSGNode& layer, const Painted& painted, QQuickWindow& window, double scale) {
        QSGImageNode* node = window.createImageNode();
        node->setOwnsTexture(true);
        node->setTexture(window.createTextureFromImage(painted.Image));
        node->setRect({QPointF(painted.Corner) / scale, QSizeF(painted.Image.size()) / scale});
        layer.appendChildNode(node);
    }
};

BoardView::BoardView(QQuickItem* parent) : QQuickItem(parent) {
    setFlag(ItemHasContents);
    setClip(true);
}

void BoardView::SetManager(MapViewController* manager) {
    if (manager == manager_) return;
    manager_ = manager;
    const auto repaint = [this](int layers) {
        return [this, layers] {
            dirty_ |= layers;
            update();
        };
    };
    connect(manager, &MapViewController::lookChanged, this, repaint(Everything));
    connect(manager, &MapViewController::ringsChanged, this, repaint(FloorLayer | VeilLayer | RingsLayer));
    connect(manager, &MapViewController::pulsed, this, repaint(0));
    connect(&manager->Camera(), &GameCamera::moved, this, repaint(Everything));
    manager->Camera().SetView(size());
    Q_EMIT managerChanged();
}

QPointF BoardView::placeOf(int hex) const {
    return manager_ ? manager_->Camera().Projection().ToView(BoardPlane::CentreOf(hex)) : QPointF();
}

void BoardView::geometryChange(const QRectF& now, const QRectF& before) {
    QQuickItem::geometryChange(now, before);
    if (manager_ && !now.size().isEmpty()) manager_->Camera().SetView(now.size());
}

void BoardView::itemChange(ItemChange change, const ItemChangeData& data) {
    QQuickItem::itemChange(change, data);
    if (change != ItemSceneChange || !data.window) return;
    connect(data.window->contentItem(), &QQuickItem::scaleChanged, this, [this] {
        dirty_ = Everything;
        update();
    });
}

QSGNode* BoardView::updatePaintNode(QSGNode* node, UpdatePaintNodeData*) {
    auto* nodes = static_cast<Nodes*>(node);
    if (!manager_ || size().isEmpty()) {
        delete nodes;
        return nullptr;
    }
    if (!nodes) {
        nodes = new Nodes;
        dirty_ = Everything;
    }

    const double scale = mapRectToScene({0, 0, 1, 1}).width() * window()->effectiveDevicePixelRatio();
    const BoardProjection projection = manager_->Camera().Projection().Scaled(scale);
    const BoardPainter::Style style{manager_->HasOldBuildings(), !manager_->Camera().IsAtRest()};
    const BoardPainter painter(manager_->Look(), projection, signs_, style);
    const QRect room(
        {0, 0}, QSize(static_cast<int>(std::ceil(width() * scale)), static_cast<int>(std::ceil(height() * scale))));
    const auto paint = [&](QSGNode& layer, QRect where, const auto& draw) {
        const QRect seen = where & room;
        if (!seen.isEmpty()) Nodes::Add(layer, PaintOn(seen, draw), *window(), scale);
    };

    if (dirty_ & FloorLayer) {
        Nodes::Clear(nodes->Floor);
        paint(nodes->Floor, room,
              [&](QPainter& on) { painter.PaintFloor(on, manager_->GetRings(), manager_->Chosen()); });
    }
    if (dirty_ & VeilLayer) {
        Nodes::Clear(nodes->Veil);
        if (manager_->VeilStrength() > 0) {
            paint(nodes->Veil, room, [&](QPainter& on) { painter.PaintVeil(on, manager_->BrightHexes()); });
        }
    }
    if (dirty_ & PiecesLayer) {
        Nodes::Clear(nodes->Pieces);
        paint(nodes->Pieces, room, [&](QPainter& on) { painter.PaintPieces(on); });
    }
    if (dirty_ & RingsLayer) {
        Nodes::Clear(nodes->Asked);
        Nodes::Clear(nodes->Still);
        const auto paintRing = [&](QSGNode& layer, int hex, Ring ring) {
            paint(layer, painter.RoomOf(hex), [&](QPainter& on) { painter.PaintRing(on, hex, ring); });
        };
        for (const auto& [hex, ring] : manager_->GetRings()) {
            const bool breathes = ring == Ring::Asked && hex != manager_->Chosen();
            paintRing(breathes ? static_cast<QSGNode&>(nodes->Asked) : nodes->Still, hex, ring);
        }
        if (manager_->Chosen() >= 0) paintRing(nodes->Still, manager_->Chosen(), Ring::Chosen);
    }
    nodes->Veil.setOpacity(manager_->VeilStrength() * BoardColors::Instance().Veil);
    nodes->Asked.setOpacity(manager_->PulseStrength());
    dirty_ = 0;
    signs_.Tidy();
    return nodes;
}

}  // namespace ulvar
