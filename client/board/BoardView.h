#pragma once

#include "client/board/BoardPainter.h"
#include "client/board/MapViewController.h"

#include <QQuickItem>

namespace ulvar {

/// The board on the screen: `BoardView { manager: game.map }`. Flat art is painted once, and again when it or the
/// camera has changed; what glows or moves lies above it.
class BoardView : public QQuickItem {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(ulvar::MapViewController* manager READ Manager WRITE SetManager NOTIFY managerChanged REQUIRED)

public:
    explicit BoardView(QQuickItem* parent = nullptr);

    MapViewController* Manager() const { return manager_; }
    void SetManager(MapViewController* manager);

    /// Where the middle of a hex lies in this item.
    Q_INVOKABLE QPointF placeOf(int hex) const;

Q_SIGNALS:
    void managerChanged();

protected:
    void geometryChange(const QRectF& now, const QRectF& before) override;
    void itemChange(ItemChange change, const ItemChangeData& data) override;
    QSGNode* updatePaintNode(QSGNode* node, UpdatePaintNodeData* data) override;

private:
    enum Layer { FloorLayer = 1, VeilLayer = 2, PiecesLayer = 4, RingsLayer = 8, Everything = 15 };
    struct Nodes;

    QPointer<MapViewController> manager_;
    SignShelf signs_;
    int dirty_ = Everything;
};

}  // namespace ulvar
