#include "client/board/BoardView.h"

#include "client/board/BoardColors.h"
#include "client/board/BoardPlane.h"

#include "client/core/Guard.h"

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
    QSGTransformNode Moving;
    QSGOpacityNode Asked;
    QSGTransformNode Still;

    Nodes() {
        for (QSGNode* layer : std::initializer_list<QSGNode*>{&Floor, &Veil, &Pieces, &Moving, &Asked, &Still}) {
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
    setAcceptedMouseButtons(Qt::LeftButton);
    setAcceptTouchEvents(true);
    setAcceptHoverEvents(true);
    connect(&pulse_, &Pulse::changed, this, &QQuickItem::update);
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
    connect(manager, &MapViewController::motionsChanged, this, repaint(PiecesLayer | MovingLayer));
    connect(manager, &MapViewController::moved, this, repaint(MovingLayer));
    connect(manager, &MapViewController::veilChanged, this, repaint(VeilLayer));
    connect(&manager->Camera(), &GameCamera::moved, this, repaint(Everything));
    manager->Camera().SetView(size());
    Q_EMIT managerChanged();
}

QPointF BoardView::placeOf(int hex) const {
    return manager_ ? manager_->Camera().Projection().ToView(BoardPlane::CentreOf(hex)) : QPointF();
}

QRectF BoardView::roomOf(int hex) const {
    if (!manager_) return {};
    const BoardProjection projection = manager_->Camera().Projection();
    QPolygonF corners;
    for (const QPointF& corner : BoardPlane::CornersOf(hex)) corners << projection.ToView(corner);
    return corners.boundingRect();
}

// Pointing

int BoardView::HexAt(QPointF place) const {
    const Coordinate hex = BoardPlane::HexAt(manager_->Camera().Projection().ToBoard(place));
    const int id = MapController::GetHexId(hex);
    return manager_->Look().Find(id) ? id : -1;
}

void BoardView::PointAt(int hex) {
    if (hex == std::exchange(pointed_, hex)) return;
    dirty_ |= RingsLayer;
    update();
    Q_EMIT pointedChanged();
}

void BoardView::mousePressEvent(QMouseEvent* event) {
    manager_->Camera().StartDragging(event->position());
    Q_EMIT mouseMoved();
}

void BoardView::mouseMoveEvent(QMouseEvent* event) { manager_->Camera().Drag(event->position()); }

void BoardView::mouseReleaseEvent(QMouseEvent* event) { Release(event->position()); }

void BoardView::mouseUngrabEvent() { manager_->Camera().StopDragging(); }

void BoardView::Release(QPointF place) {
    GameCamera& camera = manager_->Camera();
    camera.Drag(place);
    const bool wasClick = camera.IsPressed() && !camera.Dragging();
    camera.StopDragging();
    if (wasClick) Guard("board", [&] { manager_->Click(HexAt(place), mapToScene(place)); });
}

void BoardView::touchEvent(QTouchEvent* event) {
    GameCamera& camera = manager_->Camera();
    const QList<QEventPoint>& fingers = event->points();
    const QPointF middle =
        fingers.size() > 1 ? (fingers[0].position() + fingers[1].position()) / 2 : fingers[0].position();
    const bool isNew = event->type() == QEvent::TouchBegin;
    const bool isOver = event->type() == QEvent::TouchEnd || event->type() == QEvent::TouchCancel;
    const auto changed = [](const QEventPoint& finger) {
        return finger.state() == QEventPoint::Pressed || finger.state() == QEventPoint::Released;
    };
    if (isNew) {
        camera.StartDragging(middle);
    } else if (event->type() == QEvent::TouchCancel) {
        camera.StopDragging();
    } else if (isOver) {
        Release(middle);
    } else if (std::any_of(fingers.begin(), fingers.end(), changed)) {
        camera.HoldAt(middle);
    } else {
        camera.Drag(middle);
    }
    const double distance = fingers.size() > 1 ? QLineF(fingers[0].position(), fingers[1].position()).length() : 0;
    if (distance > 0 && fingerDistance_ > 0) camera.Pinch(distance - fingerDistance_, middle);
    fingerDistance_ = isOver ? 0 : distance;
    event->accept();
}

void BoardView::wheelEvent(QWheelEvent* event) {
    constexpr double notch = 120;
    manager_->Camera().Zoom(event->angleDelta().y() / notch, event->position());
    event->accept();
}

void BoardView::hoverMoveEvent(QHoverEvent* event) {
    // Qt repeats the last move whenever it has drawn something.
    if (event->position() == lastHover_) return;
    lastHover_ = event->position();
    PointAt(HexAt(event->position()));
    Q_EMIT mouseMoved();
}

void BoardView::hoverLeaveEvent(QHoverEvent*) {
    lastHover_ = {};
    PointAt(-1);
}

// Painting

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
        Bitboard moving;
        for (const Motion& motion : manager_->Motions()) moving.turnOn(motion.Hex);
        paint(nodes->Pieces, room, [&](QPainter& on) { painter.PaintPieces(on, moving); });
    }
    if (dirty_ & MovingLayer) {
        Nodes::Clear(nodes->Moving);
        for (const Motion& motion : manager_->Motions()) {
            const HexLook* hex = manager_->Look().Find(motion.Hex);
            if (!hex) continue;
            paint(nodes->Moving, painter.LargeRoomOf(motion.Hex),
                  [&](QPainter& on) { painter.PaintPiece(on, *hex, motion); });
        }
    }
    if (dirty_ & RingsLayer) {
        Nodes::Clear(nodes->Asked);
        Nodes::Clear(nodes->Still);
        bool anyBreathes = false;
        const auto paintRing = [&](QSGNode& layer, int hex, Ring ring) {
            paint(layer, painter.RoomOf(hex), [&](QPainter& on) { painter.PaintRing(on, hex, ring); });
        };
        for (const auto& [hex, ring] : manager_->GetRings()) {
            const bool breathes = ring == Ring::Asked && hex != manager_->Chosen();
            anyBreathes = anyBreathes || breathes;
            paintRing(breathes ? static_cast<QSGNode&>(nodes->Asked) : nodes->Still, hex, ring);
        }
        if (manager_->Chosen() >= 0) paintRing(nodes->Still, manager_->Chosen(), Ring::Chosen);
        if (pointed_ >= 0 && pointed_ != manager_->Chosen()) paintRing(nodes->Still, pointed_, Ring::Pointed);
        pulse_.SetRunning(anyBreathes);
    }
    nodes->Veil.setOpacity(manager_->VeilStrength() * BoardColors::Instance().Veil);
    nodes->Asked.setOpacity(pulse_.Value());
    dirty_ = 0;
    signs_.Tidy();
    return nodes;
}

}  // namespace ulvar
