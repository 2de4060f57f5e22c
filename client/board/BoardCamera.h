#pragma once

#include "client/board/BoardProjection.h"
#include "client/stage/FrameLoop.h"

#include <QObject>
#include <QSizeF>

namespace ulvar {

/// The camera above the board. Each operation moves the camera's target, and the camera follows it smoothly. Places are
/// measured from the middle of the board, and zooming in shortens the distance:
///
///     camera.Zoom(notches, pointer);
class BoardCamera : public QObject {
    Q_OBJECT

public:
    BoardCamera();

    /// Sets the size of the view. After a reset the whole board is seen in it, with a margin on each side.
    void SetView(QSizeF size, double margin = 0);
    void SetBoardMiddle(QPointF middle) { boardMiddle_ = middle; }
    BoardProjection Projection() const;
    bool IsAtRest() const { return !moving_.IsWaiting(); }

    void Reset();
    bool IsTilted() const { return isTilted_; }
    /// Shows the board straight from above, for good. It is then seen whole, or half as large again.
    void LieFlat();
    void ToggleZoom();
    bool IsZoomed() const;
    void Set3D(bool tilted);

    /// Begins a press. It becomes a drag when the pointer moves by at least `slip` pixels of the view.
    void StartDragging(QPointF pointer, double slip);
    void Drag(QPointF pointer);
    void StopDragging();
    bool IsPressed() const { return press_ != Press::None; }
    bool Dragging() const { return press_ == Press::Drag; }
    /// Where the press began. Once the press is a drag, the last place of the pointer.
    QPointF PressedAt() const { return lastPointer_; }
    /// Continues the press at another place without moving the board, as when a finger was added or lifted. The press
    /// is then a drag and no click.
    void HoldAt(QPointF pointer) {
        lastPointer_ = pointer;
        if (IsPressed()) press_ = Press::Drag;
    }

    /// Zooms in towards the place under the pointer, by notches of the mouse wheel. A touchpad sends parts of a notch.
    void Zoom(double notches, QPointF pointer);
    /// Zooms in when two fingers move apart by so many pixels. `middle` lies between the fingers.
    void Pinch(double pixels, QPointF middle);
    /// Brings this place of the board to the middle of the view, or as near to it as the camera may go.
    void LookAt(QPointF place);
    /// Moves the camera while an arrow key is held. `direction` has a length of 1.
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
    /// Where the camera stands when it looks at the middle of the board from this distance.
    Place OffsetAt(double distance) const;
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

    enum class Press { None, Click, Drag } press_ = Press::None;
    QPointF lastPointer_;
    double slip_ = 0;
};

}  // namespace ulvar
