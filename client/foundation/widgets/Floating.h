#pragma once

#include "client/stage/FrameLoop.h"

#include <QtQml/qqmlregistration.h>
#include <QQuickItem>

namespace ulvar {

/// Something small over all screens that belongs to an item below: a tip, a menu. It stands beside that item and
/// follows it, on the side where there is room, and never leaves its box.
///
///     ActionButton {
///         Floating { open: menuOpen; Panel { width: 200; height: 300 } }
///     }
///
/// It is as large as its content, or as its implicit size says.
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

    /// The side of the target on which it stands.
    Side ChosenSide() const { return side_; }
    /// Where the target's middle is, along the edge that faces it.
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
    /// The item around it, unless another is named.
    QPointer<QQuickItem> target_;
    /// The part of the target that it belongs to; empty for all of it.
    QRectF spot_;
    /// What it stays in: the whole window, unless another is named.
    QPointer<QQuickItem> box_;
    Side preferred_ = Below;
    double distance_ = 8;

    Side side_ = Below;
    double arrow_ = 0;
    FrameTask following_;
};

/// The place nearest to `wanted` at which something of this size lies in the box; one that is too large sticks out at
/// the end.
QPointF KeptInBox(QPointF wanted, QSizeF size, const QRectF& box);

}  // namespace ulvar
