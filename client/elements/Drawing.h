#pragma once

#include <QQuickItem>

class QPainter;

namespace ulvar {

/// An item that paints itself with a QPainter, sharp at every size of the window. A derived class implements `Paint`
/// and calls `update` when it has changed.
class Drawing : public QQuickItem {
protected:
    Drawing() { setFlag(ItemHasContents); }
    /// Paints the item. A unit of the painter is a unit of the item.
    virtual void Paint(QPainter& painter) const = 0;

    void itemChange(ItemChange change, const ItemChangeData& data) override;
    void geometryChange(const QRectF& now, const QRectF& before) override;
    QSGNode* updatePaintNode(QSGNode* node, UpdatePaintNodeData* data) override;
};

}  // namespace ulvar
