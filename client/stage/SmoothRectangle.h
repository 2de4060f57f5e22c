#pragma once

#include <QtQuick/private/qquickrectangle_p.h>

namespace ulvar {

/// The `Rectangle` of every file that imports Ulvar.Stage. It is Qt's own, except where Qt draws without a graphics
/// card: there the corners of that one fall apart as soon as the window shows everything larger or smaller.
class SmoothRectangle : public QQuickRectangle {
    Q_OBJECT
    QML_NAMED_ELEMENT(Rectangle)

protected:
    void itemChange(ItemChange change, const ItemChangeData& data) override;
    QSGNode* updatePaintNode(QSGNode* node, UpdatePaintNodeData* data) override;
};

}  // namespace ulvar
