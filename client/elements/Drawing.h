#pragma once

#include <QQuickItem>

class QPainter;

namespace ulvar {

/// An item that paints itself with a QPainter, sharp at every size of the window. A derived class implements `Paint`.
/// Its properties have the signal `changed`, which paints it anew.
class Drawing : public QQuickItem {
    Q_OBJECT

Q_SIGNALS:
    void changed();

protected:
    Drawing() {
        setFlag(ItemHasContents);
        connect(this, &Drawing::changed, this, &QQuickItem::update);
    }
    /// Paints the item. A unit of the painter is a unit of the item.
    virtual void Paint(QPainter& painter) const = 0;

    void itemChange(ItemChange change, const ItemChangeData& data) override;
    void geometryChange(const QRectF& now, const QRectF& before) override;
    QSGNode* updatePaintNode(QSGNode* node, UpdatePaintNodeData* data) override;
};

}  // namespace ulvar
