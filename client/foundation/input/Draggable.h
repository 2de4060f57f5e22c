#pragma once

#include <QPointer>
#include <QQmlListProperty>
#include <QQuickItem>

namespace ulvar {

/// An item whose content can be dragged to a DropTarget. During the drag, the content lies above everything else.
/// Dropped elsewhere, it goes back to its place.
///
///     Draggable {
///         triggerDirections: Draggable.Horizontal  // up and down still scroll the list that it lies in
///         Sign { name: "person" }
///     }
class Draggable : public QQuickItem {
    Q_OBJECT
    QML_ELEMENT
    Q_CLASSINFO("DefaultProperty", "content")
    Q_PROPERTY(QQmlListProperty<QObject> content READ Content)
    Q_PROPERTY(bool draggable MEMBER draggable_ NOTIFY changed)
    Q_PROPERTY(Directions triggerDirections READ TriggerDirections WRITE SetTriggerDirections NOTIFY changed)
    Q_PROPERTY(bool applyOffset MEMBER applyOffset_ NOTIFY changed)
    Q_PROPERTY(double dragOpacity MEMBER dragOpacity_ NOTIFY changed)
    Q_PROPERTY(QPointF touchOffset MEMBER touchOffset_ NOTIFY changed)
    Q_PROPERTY(QQuickItem* plane MEMBER plane_ NOTIFY changed)
    Q_PROPERTY(bool dragged READ IsDragged NOTIFY changed)

public:
    enum Direction { None = 0, Up = 1, Down = 2, Left = 4, Right = 8, Vertical = 3, Horizontal = 12, All = 15 };
    Q_DECLARE_FLAGS(Directions, Direction)
    Q_FLAG(Directions)

    explicit Draggable(QQuickItem* parent = nullptr);
    ~Draggable() override;

    Directions TriggerDirections() const { return triggerDirections_; }
    void SetTriggerDirections(Directions directions) {
        triggerDirections_ = directions;
        Q_EMIT changed();
    }
    /// The main direction of a way in which down is positive. A diagonal counts as vertical.
    static Direction ToDirection(QPointF way);

    /// Both points are in the window's coordinates. False when the item can't be dragged in this direction.
    bool BeginDrag(QPointF pressed, QPointF pointer);
    void Drag(QPointF pointer, bool byTouch = false);
    void Drop(QPointF pointer);
    void EndDrag();
    bool IsDragged() const { return isDragged_; }

    /// The handler of a drop calls this to take the item, which then stays hidden instead of going back.
    Q_INVOKABLE void accept() { isAccepted_ = true; }

Q_SIGNALS:
    void changed();

protected:
    bool childMouseEventFilter(QQuickItem* child, QEvent* event) override;
    void geometryChange(const QRectF& now, const QRectF& before) override;

private:
    class Carried;
    QQmlListProperty<QObject> Content();

    bool draggable_ = true;
    Directions triggerDirections_ = All;
    /// Whether the pointer keeps hold of the content at the point where it was pressed.
    bool applyOffset_ = true;
    double dragOpacity_ = 0.75;
    /// How far the content lies from a finger that would hide it, in centimetres to the right and up.
    QPointF touchOffset_{0, 0.5};
    /// The item that holds the content during a drag; null for the window's floating layer.
    QPointer<QQuickItem> plane_;

    QQuickItem* carried_;
    QPointer<QQuickItem> pressedChild_;
    QPointF pressed_;
    QPointF offset_;
    /// The number of the finger that drags the content.
    int finger_ = -1;
    bool isDecided_ = false;
    bool isDragged_ = false;
    bool isAccepted_ = false;
};

/// Where a Draggable can be dropped:  DropTarget { onDropped: item => { invite(item.player); item.accept() } }
class DropTarget : public QQuickItem {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool hovered READ IsHovered NOTIFY hoveredChanged)

public:
    explicit DropTarget(QQuickItem* parent = nullptr);
    ~DropTarget() override;

    /// The front target at this point of the window; null when there is none.
    static DropTarget* At(QPointF point, const QQuickWindow* window);

    /// Whether an item that is being dragged would land here.
    bool IsHovered() const { return hovered_ == this; }
    static void SetHovered(DropTarget* target);

Q_SIGNALS:
    void dropped(ulvar::Draggable* item);
    void hoveredChanged();

private:
    static inline QPointer<DropTarget> hovered_;
};

}  // namespace ulvar
