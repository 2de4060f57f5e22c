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

/// A hex that is offered, for those who play without a pointer: it can have the focus, and the space bar or Enter
/// clicks it. Its name is "hex 17".
class HexStop : public QQuickItem {
    Q_OBJECT
    /// It has a frame of its own, as buttons have.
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

/// The board on the screen: `BoardView { manager: game.map }`. Flat art is painted once, and again when it has changed
/// or the camera has come to rest; what glows or moves lies above it.
class BoardView : public QQuickItem, public FollowingView {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(ulvar::BoardModel* manager READ Manager WRITE SetManager NOTIFY managerChanged REQUIRED)
    /// At each side this much belongs to the view and is free when the whole board is seen.
    Q_PROPERTY(double margin MEMBER margin_ NOTIFY marginChanged)
    /// The hex under the mouse or with the focus, or -1. Fingers point at none.
    Q_PROPERTY(int pointed READ Pointed NOTIFY pointedChanged)

public:
    explicit BoardView(QQuickItem* parent = nullptr);

    BoardModel* Manager() const { return manager_; }
    void SetManager(BoardModel* manager);

    int Pointed() const { return pointed_; }
    void PointAt(int hex);
    /// Unless people see all of it.
    void GoTo(int hex);

    /// Where the middle of a hex lies in this item, and the room that it takes.
    Q_INVOKABLE QPointF placeOf(int hex) const;
    Q_INVOKABLE QRectF roomOf(int hex) const;

Q_SIGNALS:
    void managerChanged();
    void marginChanged();
    void pointedChanged();
    /// Or the board below it.
    void mouseMoved();

protected:
    void mousePressEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void mouseUngrabEvent() override;
    void touchEvent(QTouchEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
    void keyReleaseEvent(QKeyEvent* event) override;
    void focusOutEvent(QFocusEvent* event) override;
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
    /// At the next frame: everything, or these layers.
    void Repaint();
    void Repaint(std::initializer_list<BoardLayer> layers);
    double OpacityOf(BoardLayer layer) const;
    BoardPictures Paint(const BoardPainter& painter, QRect view, BoardLayers layers) const;
    /// The same while the camera is on its way.
    BoardPictures PaintMoved(const BoardPainter& painter, QRect view);
    BoardPicture PaintAsOne(const BoardPainter& painter, QRect area, BoardLayers layers) const;

    /// Of the board at this place, or -1.
    int HexAt(QPointF place) const;
    /// The mouse points at what lies under it now.
    void MoveMouse(QPointF place);
    /// The board moves as long as an arrow key is held.
    void Glide();
    void PlaceStops();
    bool HasFocusOnHex() const;
    void Press(QPointF place);
    void Release(QPointF place);

    QPointer<BoardModel> manager_;
    /// They come from QML, so they are read here: the board is painted on other threads.
    const BoardColors& colors_ = BoardColors::Instance();
    double margin_ = 0;
    SignShelf signs_;
    BoardLayers dirty_;
    BoardShot shot_;
    Pulse pulse_{this};
    int pointed_ = -1;
    /// While it is over the board.
    std::optional<QPointF> mouse_;
    std::map<int, std::unique_ptr<HexStop>> stops_;
    double fingerDistance_ = 0;
    std::set<int> heldArrows_;
    FrameTask gliding_;
};

}  // namespace ulvar
