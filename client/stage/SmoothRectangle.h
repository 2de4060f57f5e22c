#pragma once

#include <QtQuick/private/qquickrectangle_p.h>

namespace ulvar {

/// The `Rectangle` of every file that imports Ulvar.Stage. Without a graphics card it draws round corners and lines
/// itself, because those of Qt's rectangle break when the window is scaled. Otherwise it is Qt's rectangle.
class SmoothRectangle : public QQuickRectangle {
    Q_OBJECT
    QML_NAMED_ELEMENT(Rectangle)

protected:
    void itemChange(ItemChange change, const ItemChangeData& data) override;
    QSGNode* updatePaintNode(QSGNode* node, UpdatePaintNodeData* data) override;
};

}  // namespace ulvar
