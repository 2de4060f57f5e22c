/*
 * Shows the board as a stack of layers and turns mouse, touch, wheel, keys and focus into calls on
 * the board model and its camera. Signals of the model mark layers in dirty_ and ask Qt for a
 * polish, which places the HexStops, and for an update, which runs updatePaintNode. At rest that
 * paints the dirty layers. While the camera moves, it paints two live layers and takes the others
 * from shot_, a larger picture seen from the new place. Pointing, by mouse or by focus, goes
 * through PointAt.
 */
#include "client/board/BoardView.h"

#include "client/board/BoardPlane.h"
#include "client/core/Guard.h"
#include "client/foundation/input/InputTypeHelper.h"
#include "client/foundation/input/Scroller.h"
#include "client/stage/PixelsPerUnit.h"
#include "client/stage/Scene.h"
#include "rules/board/MapController.h"

#include <QGuiApplication>
#include <QStyleHints>
#include <algorithm>

namespace ulvar {

namespace {

/// The strength of the veil on a plan, where it also covers pieces.
constexpr double g_planVeil = 0.6;

// The value of a layer is its bit here and also its index in BoardPictures, which PaintMoved
// relies on.
BoardLayers LayersOf(std::initializer_list<BoardLayer> list) {
    BoardLayers layers;
    for (const BoardLayer layer : list) layers.set(static_cast<std::size_t>(layer));
    return layers;
}

}  // namespace

HexStop::HexStop(int hex, BoardView& board) : QQuickItem(&board), hex_(hex), board_(board) {
    setObjectName(QString("hex %1").arg(hex));
    setActiveFocusOnTab(true);
}

void HexStop::keyPressEvent(QKeyEvent* event) {
    const bool isClick =
        event->key() == Qt::Key_Space || event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter;
    // The base class ignores the event, so Qt offers it to the board next. Keys that the hex
    // doesn't use thus still reach BoardView::keyPressEvent.
    if (!isClick) return QQuickItem::keyPressEvent(event);
    // The click may destroy this HexStop, so the handler uses copies of its members.
    BoardModel& board = *board_.Manager();
    const QPointF place = board_.mapToScene(board_.placeOf(hex_));
    Guard("board", [&board, hex = hex_, place] { board.Click(hex, place); });
}

void HexStop::focusInEvent(QFocusEvent* event) {
    QQuickItem::focusInEvent(event);
    board_.PointAt(hex_);
    board_.GoTo(hex_);
}

void HexStop::focusOutEvent(QFocusEvent* event) {
    QQuickItem::focusOutEvent(event);
    // The mouse may have pointed at another hex in the meantime, and that one must stay pointed.
    if (board_.Pointed() == hex_) board_.PointAt(-1);
}

BoardView::BoardView(QQuickItem* parent) : QQuickItem(parent) {
    setFlag(ItemHasContents);
    setClip(true);
    setAcceptedMouseButtons(Qt::LeftButton);
    setAcceptTouchEvents(true);
    setAcceptHoverEvents(true);
    // The pulse changes an opacity and no picture. An update without dirty layers is enough,
    // because updatePaintNode sets the opacities each time it has something to show.
    connect(&pulse_, &Pulse::changed, this, &QQuickItem::update);
    connect(this, &BoardView::marginChanged, this, &BoardView::Fit);
    auto* hexes = new ControllerSelectable(this);
    hexes->IsGroup = hexes->IsMap = true;
}

void BoardView::SetManager(BoardModel* manager) {
    if (manager == manager_) return;
    manager_ = manager;
    using enum BoardLayer;
    connect(manager, &BoardModel::lookChanged, this, [this] { Repaint(); });
    // Moving is left out, because its pieces don't depend on the rings.
    connect(manager, &BoardModel::ringsChanged, this, [this] {
        Repaint({Floor, Veil, Pieces, Asked, Still, Pointed});
    });
    // The strength of the veil goes into the opacity of its layer, so nothing has to be painted.
    connect(manager, &BoardModel::veilChanged, this, &QQuickItem::update);
    // Pieces is painted, too, because it is told which hexes are in motion, and that set has just
    // changed. While the same motions go on, the next signal repaints Moving alone.
    connect(manager, &BoardModel::motionsChanged, this, [this] { Repaint({Pieces, Moving}); });
    connect(manager, &BoardModel::moved, this, [this] { Repaint({Moving}); });
    connect(&manager->Camera(), &BoardCamera::moved, this, [this] {
        // When the camera moves, another hex comes under the mouse. The mouse points at it, unless a hex has the focus.
        if (mouse_ && !HasFocusOnHex()) MoveMouse(*mouse_);
        // At rest every layer is painted afresh, because during the movement most of the board was
        // a resampled picture and the layers behind it were emptied. Until then, the polish keeps
        // the HexStops on their hexes.
        if (manager_->Camera().IsAtRest()) return Repaint();
        update();
        polish();
    });
    Fit();
    Q_EMIT managerChanged();
}

// Unlike the overload below, this doesn't touch the manager, so it also works without one.
void BoardView::Repaint() {
    dirty_.set();
    update();
    polish();
}

void BoardView::Repaint(std::initializer_list<BoardLayer> layers) {
    // When the board is destroyed, a hex in it may lose the focus after the manager is gone.
    if (!manager_) return;
    // The layers add up until updatePaintNode clears them, so several calls before one frame cost
    // one painting.
    dirty_ |= LayersOf(layers);
    // The pulse runs only while some ring breathes. Otherwise it would ask for a new frame again
    // and again with nothing to show for it.
    pulse_.SetRunning(std::ranges::any_of(manager_->GetRings(), std::bind_front(&BoardView::Breathes, this)));
    update();
    polish();
}

/// Puts a HexStop on each hex that can be chosen.
void BoardView::PlaceStops() {
    if (!manager_) return;
    const Rings offered = manager_->Offered();
    // Stops that are still offered stay the same objects, so a hex keeps the focus when the offer
    // changes around it.
    std::erase_if(stops_, [&](const auto& stop) { return !offered.contains(stop.first); });
    // Hexes that need an exchange first count as answers to the question only when no hex can be paid for at once.
    const bool canPay = std::ranges::any_of(offered, [](const auto& hex) { return hex.second == Ring::Asked; });
    const Ring asked = canPay ? Ring::Asked : Ring::Exchange;
    for (const auto& [hex, ring] : offered) {
        std::unique_ptr<HexStop>& stop = stops_[hex];
        if (!stop) stop = std::make_unique<HexStop>(hex, *this);
        // If Asked and Exchange hexes are both offered, the Exchange ones become Offered. If there
        // are only Exchange hexes, they become Asked. A hex without a ring is an Answer in both
        // cases.
        stop->Selectable().Meaning = ring == asked        ? ControllerSelectable::Asked
                                     : ring == Ring::None ? ControllerSelectable::Answer
                                                          : ControllerSelectable::Offered;
        stop->Selectable().IsChosen = hex == manager_->Chosen();
        const QRectF room = roomOf(hex);
        stop->setPosition(room.topLeft());
        stop->setSize(room.size());
    }
}

QPointF BoardView::placeOf(int hex) const {
    return manager_ ? manager_->Camera().Projection().ToView(BoardPlane::CentreOf(hex)) : QPointF();
}

QRectF BoardView::roomOf(int hex) const {
    if (!manager_) return {};
    const BoardProjection projection = manager_->Camera().Projection();
    QPolygonF corners;
    // The projection may turn and shrink the hex, so the rectangle is drawn around all its
    // projected corners and not computed from a fixed size.
    for (const QPointF& corner : BoardPlane::CornersOf(hex)) corners << projection.ToView(corner);
    return corners.boundingRect();
}

// Pointing

int BoardView::HexAt(QPointF place) const {
    const Coordinate hex = BoardPlane::HexAt(manager_->Camera().Projection().ToBoard(place));
    const int id = MapController::GetHexId(hex);
    // The plane has a coordinate for places beside the board, too. Such a hex has no look, and the
    // result is -1.
    return manager_->Look().Find(id) ? id : -1;
}

void BoardView::PointAt(int hex) {
    // Stores the new hex and compares it with the old one in one step. The same hex again causes
    // no painting and no signal.
    if (hex == std::exchange(pointed_, hex)) return;
    Repaint({BoardLayer::Pointed});
    Q_EMIT pointedChanged();
}

void BoardView::GoTo(int hex) {
    if (!QRectF({}, size()).contains(roomOf(hex))) manager_->Camera().LookAt(BoardPlane::CentreOf(hex));
}

void BoardView::Press(QPointF place) {
    const double slip = QGuiApplication::styleHints()->startDragDistance();
    // The drag distance is meant for the scene, but the camera gets places in units of this item.
    // With a distance of 10 and an item shown at twice its size, the slip allowed here is 5.
    manager_->Camera().StartDragging(place, mapRectFromScene({0, 0, slip, slip}).width());
}

void BoardView::mousePressEvent(QMouseEvent* event) {
    forceActiveFocus(Qt::MouseFocusReason);
    Press(event->position());
    Q_EMIT mouseMoved();
}

void BoardView::mouseMoveEvent(QMouseEvent* event) {
    manager_->Camera().Drag(event->position());
    // A drag may go on outside the item, but the mouse points at a hex only inside it.
    if (contains(event->position())) MoveMouse(event->position());
}

void BoardView::mouseReleaseEvent(QMouseEvent* event) { Release(event->position()); }

// Something else has taken the mouse. The drag ends without Release, so no click follows.
void BoardView::mouseUngrabEvent() { manager_->Camera().StopDragging(); }

void BoardView::Release(QPointF place) {
    BoardCamera& camera = manager_->Camera();
    // The last stretch has to count before the press is judged. Otherwise a quick pull that ends
    // with this event could pass for a click. wasClick is read before StopDragging, because it
    // asks about the press that is still going on.
    camera.Drag(place);
    const bool wasClick = camera.IsPressed() && !camera.Dragging();
    camera.StopDragging();
    // The click counts where the press began, because a finger may have slipped to the neighbouring hex.
    const QPointF pressed = camera.PressedAt();
    // HexAt gives -1 for a press beside the hexes, and the model gets that click as well.
    if (wasClick) Guard("board", [&] { manager_->Click(HexAt(pressed), mapToScene(pressed)); });
}

void BoardView::touchEvent(QTouchEvent* event) {
    BoardCamera& camera = manager_->Camera();
    QList<QEventPoint> fingers = event->points();
    const bool isOver = event->type() == QEvent::TouchEnd || event->type() == QEvent::TouchCancel;
    const auto isLifted = [](const QEventPoint& finger) { return finger.state() == QEventPoint::Released; };
    // Must be found out before the lifted fingers are removed below, or a lifted finger would go
    // unnoticed.
    const bool hasChanged = std::ranges::any_of(
        fingers, [&](const QEventPoint& finger) { return isLifted(finger) || finger.state() == QEventPoint::Pressed; });
    // A lifted finger doesn't count. Only when the last fingers are lifted, their place is the end of the press.
    if (!isOver) fingers.removeIf(isLifted);
    const QPointF middle =
        fingers.size() > 1 ? (fingers[0].position() + fingers[1].position()) / 2 : fingers[0].position();
    if (event->type() == QEvent::TouchBegin) {
        Press(middle);
    } else if (event->type() == QEvent::TouchCancel) {
        camera.StopDragging();
    } else if (isOver) {
        Release(middle);
    } else if (hasChanged) {
        // When a finger comes or goes, the middle jumps. With fingers at x = 0 and x = 100 it is
        // 50, and after the second is lifted it is 0. HoldAt gets the new middle, so that the jump
        // doesn't reach Drag as a movement.
        camera.HoldAt(middle);
    } else {
        camera.Drag(middle);
    }
    const double distance = fingers.size() > 1 ? QLineF(fingers[0].position(), fingers[1].position()).length() : 0;
    // A distance of 0 means that there was no pair of fingers, so the first event with two fingers
    // only records how far apart they are. If 100 is followed by 120, the pinch is 20.
    if (distance > 0 && fingerDistance_ > 0) camera.Pinch(distance - fingerDistance_, middle);
    fingerDistance_ = isOver ? 0 : distance;
    event->accept();
}

namespace {

// Up is positive here, although y grows downward in an item.
const std::map<int, QPointF> g_arrows{
    {Qt::Key_Up, {0, 1}}, {Qt::Key_Left, {-1, 0}}, {Qt::Key_Down, {0, -1}}, {Qt::Key_Right, {1, 0}}};

}  // namespace

bool BoardView::HasFocusOnHex() const {
    return std::ranges::any_of(stops_, [](const auto& stop) { return stop.second->hasActiveFocus(); });
}

void BoardView::keyPressEvent(QKeyEvent* event) {
    // While a hex has the focus, the arrows aren't used up here but passed on, and the camera
    // stays where it is.
    if (HasFocusOnHex() || !g_arrows.contains(event->key())) return QQuickItem::keyPressEvent(event);
    heldArrows_.insert(event->key());
    Glide();
}

void BoardView::keyReleaseEvent(QKeyEvent* event) {
    if (!g_arrows.contains(event->key())) return QQuickItem::keyReleaseEvent(event);
    // A held key can send releases that belong to its automatic repeat. If they counted, the
    // gliding would stop and start again.
    if (!event->isAutoRepeat()) heldArrows_.erase(event->key());
}

void BoardView::Glide() {
    // One task serves all arrows. A second key joins heldArrows_, and the running task picks it up
    // in the next frame, so Up and Left together move the camera along both.
    if (gliding_.IsWaiting()) return;
    gliding_ = FrameLoop::Instance().EveryFrame(FrameStage::Early, this, [this](double seconds) {
        for (const int key : heldArrows_) manager_->Camera().Glide(g_arrows.at(key), seconds);
        // The task ends itself in the first frame without a held arrow, whether the key was
        // released or the set was cleared because the focus moved.
        if (heldArrows_.empty()) gliding_.Cancel();
    });
}

void BoardView::wheelEvent(QWheelEvent* event) {
    // Qt counts 120 for one notch of a common wheel, so an angle of 240 zooms by two. A finer
    // wheel gives fractions.
    constexpr double notch = 120;
    BoardCamera& camera = manager_->Camera();
    if (TellsWayOfFingers(*event)) {
        camera.Pinch(event->pixelDelta().y(), event->position());
    } else {
        camera.Zoom(event->angleDelta().y() / notch, event->position());
    }
    event->accept();
}

void BoardView::MoveMouse(QPointF place) {
    // The place is kept so that the board can find the hex under a resting mouse again when the
    // camera moves.
    mouse_ = place;
    PointAt(HexAt(place));
    Q_EMIT mouseMoved();
}

void BoardView::hoverMoveEvent(QHoverEvent* event) {
    // Qt reports a finger as a mouse, too, and repeats the last move whenever it has drawn something.
    const InputTypeHelper* input = InputTypeHelper::InstanceOrNull();
    const bool isFinger = input && input->Touches();
    // An empty mouse_ is unequal to every place, so the first move onto the board counts.
    if (!isFinger && event->position() != mouse_) MoveMouse(event->position());
}

void BoardView::hoverLeaveEvent(QHoverEvent*) {
    // Without this, a later movement of the camera would point at a hex although the mouse is
    // gone.
    mouse_.reset();
    PointAt(-1);
}

// Painting

void BoardView::geometryChange(const QRectF& now, const QRectF& before) {
    QQuickItem::geometryChange(now, before);
    Fit();
}

void BoardView::Fit() {
    // Runs after a change of the manager, the size or the margin. Whichever comes last finds the
    // others set, so their order doesn't matter.
    if (manager_ && !size().isEmpty()) manager_->Camera().SetView(size(), margin_);
}

void BoardView::itemChange(ItemChange change, const ItemChangeData& data) {
    QQuickItem::itemChange(change, data);
    if (change != ItemSceneChange || !data.window) return;
    // A key may go up in another window, and the board gets arrows also while another item has the focus.
    connect(data.window, &QQuickWindow::activeFocusItemChanged, this, [this] { heldArrows_.clear(); });
    if (Scene* scene = Scene::InstanceOrNull()) {
        // The canvas scale changes how many pixels a unit takes, so pictures painted for the old
        // scale no longer fit.
        connect(&scene->CanvasItem(), &QQuickItem::scaleChanged, this, [this] { Repaint(); });
    }
}

QSGNode* BoardView::updatePaintNode(QSGNode* node, UpdatePaintNodeData*) {
    auto* nodes = static_cast<BoardNodes*>(node);
    if (!manager_ || size().isEmpty()) {
        // Qt expects the item to delete its node itself when it returns nullptr.
        delete nodes;
        return nullptr;
    }
    if (!nodes) {
        nodes = new BoardNodes;
        // New nodes hold no pictures yet, so no layer may be skipped, even if nothing has changed
        // on the board.
        dirty_.set();
    }
    const bool isAtRest = manager_->Camera().IsAtRest();
    if (!isAtRest || dirty_.any()) {
        const double scale = PixelsPerUnit(*this);
        const BoardPainter::Style style{manager_->HasOldBuildings(), !isAtRest, manager_->TurnedSector(),
                                        manager_->Chosen()};
        // From here on, all is measured in pixels of the window and not in units of the item. An
        // item of 800 by 600 at a scale of 1.5 gives a view of 1200 by 900. A broken size is
        // rounded outward, so the edge is covered.
        const BoardProjection projection = manager_->Camera().Projection().Scaled(scale);
        const BoardPainter painter(manager_->Look(), projection, signs_, style);
        const QRect view = QRectF({0, 0}, size() * scale).toAlignedRect();
        nodes->Show(isAtRest ? Order(painter, view, dirty_).Paint() : PaintMoved(painter, view), *window(), scale);
        // The next movement starts with a new picture, since the board may change while the camera
        // rests.
        if (isAtRest) shot_ = {};
        dirty_.reset();
        signs_.Tidy();
    }
    // Stands outside the condition, because the veil and the pulse change their opacity without
    // making a layer dirty.
    for (const BoardLayer layer : {BoardLayer::Veil, BoardLayer::Asked}) nodes->SetOpacity(layer, OpacityOf(layer));
    return nodes;
}

// Splits the rings between two layers: those that breathe go to Asked, the others to Still. The
// chosen hex stays still even if its ring is of an asked kind.
bool BoardView::Breathes(const Rings::value_type& ring) const {
    const auto& [hex, kind] = ring;
    return manager_->IsAsking() && (kind == Ring::Asked || kind == Ring::Exchange) && hex != manager_->Chosen();
}

double BoardView::OpacityOf(BoardLayer layer) const {
    if (layer == BoardLayer::Asked) return pulse_.Value();
    if (layer != BoardLayer::Veil) return 1;
    const double veil = manager_->Plan() ? g_planVeil : colors_.Veil;
    // This veil lies over a cover of strength Dusk, and both together must let through 1 - veil.
    // If Dusk were 0.2 and the veil 0.6, this would give 0.5, since 0.8 * 0.5 leaves 0.4.
    const double onTop = 1 - (1 - veil) / (1 - BoardPainter::Dusk);
    return manager_->VeilStrength() * onTop;
}

BoardPictures BoardView::PaintMoved(const BoardPainter& painter, QRect view) {
    const BoardLayers live = LayersOf({BoardLayer::Moving, BoardLayer::Pointed});
    BoardPictures pictures = Order(painter, view, live).Paint();
    for (std::size_t i = 0; i < pictures.size(); i++) {
        // What these layers show is part of the shot, so they get an empty list. Otherwise the
        // board would be seen twice, once from the old place.
        if (!live[i]) pictures[i].emplace();
    }
    // A change in any layer that the shot contains makes it stale. Moving and Pointed are painted
    // in each frame anyway, so their changes leave it alone.
    if ((dirty_ & ~live).any()) shot_ = {};
    const QRect seen = painter.Room() & view;
    if (seen.isEmpty()) return pictures;
    if (!shot_.Shows(view, manager_->Look().Room, painter.Projection())) {
        // Half a view is added at each side. A view of 800 by 600 gives an area of 1600 by 1200,
        // so the camera can travel some way before the next shot is needed.
        const QRect area = view.adjusted(-view.width() / 2, -view.height() / 2, view.width() / 2, view.height() / 2);
        // One picture can't have an opacity for each layer, so the layers are merged with the
        // opacities of this moment.
        const auto opacityOf = std::bind_front(&BoardView::OpacityOf, this);
        shot_ = BoardShot(Order(painter, area, ~live).PaintAsOne(painter.Room() & area, opacityOf), area,
                          painter.Projection());
    }
    pictures.front()->push_back(shot_.SeenFrom(painter.Projection(), seen));
    return pictures;
}

// Collects what to paint without painting it. The jobs hold references to the painter and to this
// view, so the caller must run them while the painter exists, as both callers do within one
// expression.
BoardStudio BoardView::Order(const BoardPainter& painter, QRect view, BoardLayers layers) const {
    BoardStudio studio;
    const QRect board = painter.Room();
    // Begins a layer even if no job follows, so a wanted layer with nothing to show is still known
    // to the studio.
    const auto begin = [&](BoardLayer layer) {
        if (!layers[static_cast<std::size_t>(layer)]) return false;
        studio.Begin(layer);
        return true;
    };
    const auto add = [&](BoardLayer layer, QRect room, std::function<void(QPainter&)> paint) {
        // Only the part in view becomes a picture. A job wholly outside, such as a ring on a
        // distant hex, is dropped.
        const QRect seen = room & view;
        if (!seen.isEmpty()) studio.Order(layer, seen, std::move(paint));
    };
    const auto addRing = [&](BoardLayer layer, int hex, Ring ring) {
        add(layer, painter.RoomOf(hex), [&painter, hex, ring](QPainter& on) { painter.PaintRing(on, hex, ring); });
    };
    const auto addRings = [&](BoardLayer layer, bool breathing) {
        for (const auto& ring : manager_->GetRings()) {
            if (Breathes(ring) == breathing) addRing(layer, ring.first, ring.second);
        }
    };

    if (begin(BoardLayer::Floor)) {
        add(BoardLayer::Floor, board, [&](QPainter& on) {
            if (manager_->Plan()) return painter.PaintPlanFloor(on, *manager_->Plan());
            painter.PaintFloor(on, manager_->GetRings(), manager_->Chosen(), manager_->FloorLights());
        });
    }
    if (begin(BoardLayer::Veil)) {
        add(BoardLayer::Veil, board, [&](QPainter& on) { painter.PaintVeil(on, manager_->BrightHexes()); });
    }
    if (begin(BoardLayer::Pieces)) {
        Bitboard moving;
        for (const Motion& motion : manager_->Motions()) moving.turnOn(motion.Hex);
        // moving is copied, because the variable ends with this block while the job runs later. A
        // plan replaces the pieces altogether.
        add(BoardLayer::Pieces, board, [&, moving](QPainter& on) {
            if (manager_->Plan()) return painter.PaintPlan(on, *manager_->Plan());
            painter.PaintPieces(on, moving);
        });
    }
    if (begin(BoardLayer::Moving)) {
        for (const Motion& motion : manager_->Motions()) {
            const HexLook* hex = manager_->Look().Find(motion.Hex);
            if (!hex) continue;
            add(BoardLayer::Moving, painter.LargeRoomOf(motion.Hex),
                [&, hex](QPainter& on) { painter.PaintPiece(on, *hex, motion); });
        }
    }
    if (begin(BoardLayer::Asked)) addRings(BoardLayer::Asked, true);
    if (begin(BoardLayer::Still)) {
        addRings(BoardLayer::Still, false);
        // Ordered after the other rings of the layer, so the mark of the choice comes last.
        if (manager_->Chosen() >= 0) addRing(BoardLayer::Still, manager_->Chosen(), Ring::Chosen);
    }
    if (begin(BoardLayer::Pointed)) {
        const bool hasFocus = HasFocusOnHex();
        // The mouse leaves no ring on the chosen hex, which has its own, but the focus must be
        // visible there as well.
        if (pointed_ >= 0 && (hasFocus || pointed_ != manager_->Chosen())) {
            addRing(BoardLayer::Pointed, pointed_, hasFocus ? Ring::Focused : Ring::Pointed);
        }
    }
    return studio;
}

}  // namespace ulvar
