#pragma once

#include "client/board/BoardColors.h"
#include "client/board/BoardModel.h"
#include "client/board/BoardNodes.h"
#include "client/board/BoardShot.h"
#include "client/foundation/input/ControllerSelectable.h"
#include "client/foundation/widgets/Pulse.h"
#include "client/stage/Surfaces.h"

#include <QQuickItem>
#include <optional>
#include <set>

namespace ulvar {

class BoardView;

/// A hex that can be chosen without a pointer: it takes the focus, and the space bar or Enter clicks it. Its object
/// name is like "hex 17".
class HexStop : public QQuickItem {
    Q_OBJECT
    /// True while the hex has the focus, because it then draws a frame of its own, as buttons do.
    Q_PROPERTY(bool visualFocus READ hasActiveFocus)

public:
    HexStop(int hex, BoardView& board);
    ControllerSelectable& Selectable() { return selectable_; }

protected:
    void keyPressEvent(QKeyEvent* event) override;
    void focusInEvent(QFocusEvent* event) override;
    void focusOutEvent(QFocusEvent* event) override;

private:
    int hex_;
    BoardView& board_;
    ControllerSelectable& selectable_ = *new ControllerSelectable(this);
};

/// The board: `BoardView { manager: game.map }`. A layer is painted again when it has changed or the camera rests.
class BoardView : public QQuickItem, public FollowingView {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(ulvar::BoardModel* manager READ Manager WRITE SetManager NOTIFY managerChanged REQUIRED)
    /// Free space at each side of the board when the whole board is seen. It belongs to the view.
    Q_PROPERTY(double margin MEMBER margin_ NOTIFY marginChanged)
    /// The hex under the mouse or with the focus, or -1. Touch points at no hex.
    Q_PROPERTY(int pointed READ Pointed NOTIFY pointedChanged)

public:
    explicit BoardView(QQuickItem* parent = nullptr);

    BoardModel* Manager() const { return manager_; }
    void SetManager(BoardModel* manager);

    int Pointed() const { return pointed_; }
    void PointAt(int hex);
    /// Moves the camera to this hex, unless the hex is wholly in view.
    void GoTo(int hex);

    /// Where the middle of a hex lies in this item, and the rectangle around the hex.
    Q_INVOKABLE QPointF placeOf(int hex) const;
    Q_INVOKABLE QRectF roomOf(int hex) const;

Q_SIGNALS:
    void managerChanged();
    void marginChanged();
    void pointedChanged();
    /// Sent when the mouse has moved over the board, or the board under the mouse.
    void mouseMoved();

protected:
    void mousePressEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void mouseUngrabEvent() override;
    void touchEvent(QTouchEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
    void keyReleaseEvent(QKeyEvent* event) override;
    void wheelEvent(QWheelEvent* event) override;
    void hoverEnterEvent(QHoverEvent* event) override { hoverMoveEvent(event); }
    void hoverMoveEvent(QHoverEvent* event) override;
    void hoverLeaveEvent(QHoverEvent* event) override;

    void geometryChange(const QRectF& now, const QRectF& before) override;
    void itemChange(ItemChange change, const ItemChangeData& data) override;
    void updatePolish() override { PlaceStops(); }
    QSGNode* updatePaintNode(QSGNode* node, UpdatePaintNodeData* data) override;

private:
    void Fit();
    /// Paints all layers again at the next frame, or only these.
    void Repaint();
    void Repaint(std::initializer_list<BoardLayer> layers);
    double OpacityOf(BoardLayer layer) const;
    bool Breathes(const Rings::value_type& ring) const;
    /// Orders what these layers show in this part of the view.
    BoardStudio Order(const BoardPainter& painter, QRect view, BoardLayers layers) const;
    /// The pictures while the camera moves. Most of the board comes from an older picture.
    BoardPictures PaintMoved(const BoardPainter& painter, QRect view);

    /// The hex at this place of the item, or -1.
    int HexAt(QPointF place) const;
    void MoveMouse(QPointF place);
    /// Moves the camera in each frame as long as an arrow key is held.
    void Glide();
    void PlaceStops();
    bool HasFocusOnHex() const;
    void Press(QPointF place);
    void Release(QPointF place);

    QPointer<BoardModel> manager_;
    /// The board is painted on other threads, which may not ask QML for colours, so the colours are read here.
    const BoardColors& colors_ = BoardColors::Instance();
    double margin_ = 0;
    SignShelf signs_;
    BoardLayers dirty_;
    BoardShot shot_;
    Pulse pulse_{this};
    int pointed_ = -1;
    /// The place of the mouse while it is over the board.
    std::optional<QPointF> mouse_;
    std::map<int, std::unique_ptr<HexStop>> stops_;
    double fingerDistance_ = 0;
    std::set<int> heldArrows_;
    FrameTask gliding_;
};

}  // namespace ulvar
