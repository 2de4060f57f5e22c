#pragma once

#include "client/stage/FrameLoop.h"

#include <QtQml/qqmlregistration.h>
#include <QQuickItem>

namespace ulvar {

/// A small item that lies over all screens and belongs to a target below: a tip, a menu. It follows the target on a
/// side where there is room, and stays within its box.
///
///     ActionButton {
///         Floating { open: menuOpen; Panel { width: 200; height: 300 } }
///     }
///
/// A floating item is as large as its content, unless it has an implicit size.
class Floating : public QQuickItem {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool open MEMBER open_ NOTIFY changed)
    Q_PROPERTY(QQuickItem* target MEMBER target_ NOTIFY changed)
    Q_PROPERTY(QRectF spot MEMBER spot_ NOTIFY changed)
    Q_PROPERTY(QQuickItem* box MEMBER box_ NOTIFY changed)
    Q_PROPERTY(Side preferred MEMBER preferred_ NOTIFY changed)
    Q_PROPERTY(double distance MEMBER distance_ NOTIFY changed)
    Q_PROPERTY(Side side READ ChosenSide NOTIFY placed)
    Q_PROPERTY(double arrow READ Arrow NOTIFY placed)

public:
    enum Side { Below, Above, Right, Left };
    Q_ENUM(Side)

    explicit Floating(QQuickItem* parent = nullptr) : QQuickItem(parent) { setVisible(false); }

    Side ChosenSide() const { return side_; }
    /// The place of the target's middle along the edge of this item that faces it.
    double Arrow() const { return arrow_; }

Q_SIGNALS:
    void changed();
    void placed();

protected:
    void itemChange(ItemChange change, const ItemChangeData& data) override;
    void componentComplete() override;

private:
    void Update();
    void Place();
    void ChooseLayer();

    bool open_ = false;
    /// The target; by default the item that contains this one.
    QPointer<QQuickItem> target_;
    /// The part of the target beside which the item stands; empty for the whole target.
    QRectF spot_;
    /// The item within which this one stays; by default the whole window.
    QPointer<QQuickItem> box_;
    Side preferred_ = Below;
    double distance_ = 8;

    Side side_ = Below;
    double arrow_ = 0;
    FrameTask following_;
};

/// The place nearest to `wanted` at which something of this size lies within the box. If it is too large, it stands out
/// at the right and at the foot.
QPointF KeptInBox(QPointF wanted, QSizeF size, const QRectF& box);

}  // namespace ulvar
