#pragma once

#include "client/board/BoardProjection.h"
#include "client/stage/FrameLoop.h"

#include <QObject>
#include <QSizeF>

namespace ulvar {

/// Where people look at the board from. What they do moves a target, and the camera is drawn softly towards it. The
/// board's middle is at (0, 0), the distance counts from it, and a higher zoom factor is nearer:
///
///     camera.Zoom(notches, pointer);
class BoardCamera : public QObject {
    Q_OBJECT

public:
    BoardCamera();

    /// The room that the board has on screen. All of it is seen after a reset, with a margin on each side.
    void SetView(QSizeF size, double margin = 0);
    void SetBoardMiddle(QPointF middle) { boardMiddle_ = middle; }
    BoardProjection Projection() const;
    /// False while it is on the way.
    bool IsAtRest() const { return !moving_.IsWaiting(); }

    void Reset();
    bool IsTilted() const { return isTilted_; }
    /// Straight from above, for good: a plan. It is seen whole, or half as large again, and can be moved then.
    void LieFlat();
    void ToggleZoom();
    bool IsZoomed() const;
    /// Turns it within half a second.
    void Set3D(bool tilted);

    /// A press can become a drag: it does when the pointer has moved by more than 10 units of the board, and as far as
    /// the platform asks of a drag.
    void StartDragging(QPointF pointer);
    void Drag(QPointF pointer);
    void StopDragging();
    bool IsPressed() const { return isPressed_; }
    bool Dragging() const { return isDragging_; }
    /// Where the press began, as long as it is no drag.
    QPointF PressedAt() const { return lastPointer_; }
    /// A finger was added or lifted: the board doesn't jump after it, and the press is no click any more.
    void HoldAt(QPointF pointer) {
        lastPointer_ = pointer;
        isDragging_ = isPressed_;
    }

    /// Towards what lies under the pointer. A whole notch is a step; smaller amounts add up to one.
    void Zoom(double notches, QPointF pointer);
    /// For fingers: in proportion, at once.
    void Pinch(double pixels, QPointF middle);
    /// Brings this place of the board to the middle of the view, as far as that goes.
    void LookAt(QPointF place);
    /// As long as a key is held. `direction` has a length of 1.
    void Glide(QPointF direction, double seconds);

    struct Place {
        QPointF Eye;
        double Distance = 0;
        Place operator+(const Place& other) const { return {Eye + other.Eye, Distance + other.Distance}; }
        Place operator-(const Place& other) const { return {Eye - other.Eye, Distance - other.Distance}; }
        Place operator*(double factor) const { return {Eye * factor, Distance * factor}; }
        double Length() const;
    };
    const Place& Target() const { return target_; }
    const Place& Position() const { return position_; }

Q_SIGNALS:
    void moved();

private:
    double Angle() const;
    /// How far the camera hangs below what it looks at.
    Place OffsetAt(double distance) const;
    void ZoomBy(double steps, QPointF pointer);
    void StayInBounds();
    void Wake();
    void Move(double seconds);

    QPointF boardMiddle_;
    QSizeF view_{1112, 792};
    double margin_ = 0;
    Place target_;
    Place position_;
    Place speed_;
    FrameTask moving_;

    bool isFlat_ = false;
    QPointF zoomedEye_;
    bool isTilted_ = false;
    double tilt_;
    double tiltFrom_ = 0;
    double tiltSeconds_ = 1;

    bool isPressed_ = false;
    bool isDragging_ = false;
    QPointF lastPointer_;
    double wheel_ = 0;
};

}  // namespace ulvar
