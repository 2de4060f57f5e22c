#pragma once

#include <QQuickItem>

class QPainter;

namespace ulvar {

/// An item that paints itself, sharp in every window and with every renderer. Whoever changes what it shows calls
/// `update`.
class Drawing : public QQuickItem {
protected:
    Drawing() { setFlag(ItemHasContents); }
    /// One unit of the painter is one of the item.
    virtual void Paint(QPainter& painter) const = 0;

    void itemChange(ItemChange change, const ItemChangeData& data) override;
    void geometryChange(const QRectF& now, const QRectF& before) override;
    QSGNode* updatePaintNode(QSGNode* node, UpdatePaintNodeData* data) override;
};

}  // namespace ulvar
