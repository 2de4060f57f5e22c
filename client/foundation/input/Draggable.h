#pragma once

#include <QPointer>
#include <QQmlListProperty>
#include <QQuickItem>

namespace ulvar {

/// What lies in it can be dragged to a DropTarget. On its way it is above everything else, and its place in a row,
/// column or list is kept: dropped elsewhere, it goes back there.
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
    /// Downwards is positive. A diagonal is vertical.
    static Direction ToDirection(QPointF way);

    /// Points are those of the window. False when a drag in this direction is meant for somebody else.
    bool BeginDrag(QPointF pressed, QPointF pointer);
    void Drag(QPointF pointer, bool byTouch = false);
    void Drop(QPointF pointer);
    void EndDrag();
    bool IsDragged() const { return isDragged_; }

    /// For whoever takes over what is dropped: it doesn't go back. Its row leaves the list with the next change of
    /// that.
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
    /// It stays under the pointer where it was taken.
    bool applyOffset_ = true;
    double dragOpacity_ = 0.75;
    /// Centimetres to the right and up, so that a finger doesn't hide it.
    QPointF touchOffset_{0, 0.5};
    /// Where it lies on its way; the window, if there is none.
    QPointer<QQuickItem> plane_;

    QQuickItem* carried_;
    QPointer<QQuickItem> pressedChild_;
    QPointF pressed_;
    QPointF offset_;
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

    /// The one in front at this point of the window, if there is any.
    static DropTarget* At(QPointF point, const QQuickWindow* window);

    /// Something that is being dragged would land here.
    bool IsHovered() const { return hovered_ == this; }
    static void SetHovered(DropTarget* target);

Q_SIGNALS:
    void dropped(ulvar::Draggable* item);
    void hoveredChanged();

private:
    static inline QPointer<DropTarget> hovered_;
};

}  // namespace ulvar
