#include "client/stage/SmoothRectangle.h"

#include <QPainter>
#include <QQuickWindow>
#include <QSGRenderNode>
#include <cmath>

namespace ulvar {

namespace {

class Drawing : public QSGRenderNode {
public:
    explicit Drawing(QQuickWindow& window) : window_(window) {}

    QRectF Area;
    double Radius = 0;
    QColor Fill;
    QPen Line = Qt::NoPen;

    QRectF rect() const override { return Area; }
    RenderingFlags flags() const override { return BoundedRectRendering; }

    void render(const RenderState* state) override {
        auto& painter = *static_cast<QPainter*>(
            window_.rendererInterface()->getResource(&window_, QSGRendererInterface::PainterResource));
        if (IsClipped()) painter.setClipRegion(*state->clipRegion(), Qt::ReplaceClip);
        painter.setOpacity(inheritedOpacity());
        painter.setRenderHint(QPainter::Antialiasing);
        painter.setBrush(Fill);

        const QTransform transform = matrix()->toTransform();
        const bool isUpright = transform.type() <= QTransform::TxScale;
        const double scale = isUpright ? std::abs(transform.m11()) : 1;
        painter.setTransform(isUpright ? QTransform() : transform);
        QRectF area = isUpright ? WholePixels(transform.mapRect(Area)) : Area;
        QPen line = Line;
        if (line.style() != Qt::NoPen) {
            line.setWidthF(isUpright ? std::max(1.0, std::round(scale * line.widthF())) : line.widthF());
            const double half = line.widthF() / 2;
            area.adjust(half, half, -half, -half);
        }
        painter.setPen(line);
        const double radius = std::min({scale * Radius, area.width() / 2, area.height() / 2});
        painter.drawRoundedRect(area, radius, radius);
    }

private:
    /// An empty region may also mean that everything is seen.
    bool IsClipped() const {
        const QSGNode* node = parent();
        while (node && node->type() != ClipNodeType) node = node->parent();
        return node;
    }

    static QRectF WholePixels(const QRectF& area) {
        const auto round = [](QPointF point) { return QPointF(std::round(point.x()), std::round(point.y())); };
        return {round(area.topLeft()), round(area.bottomRight())};
    }

    QQuickWindow& window_;
};

}  // namespace

QSGNode* SmoothRectangle::updatePaintNode(QSGNode* node, UpdatePaintNodeData* data) {
    auto* drawing = dynamic_cast<Drawing*>(node);
    const bool hasCard = window()->rendererInterface()->graphicsApi() != QSGRendererInterface::Software;
    if (hasCard || !gradient().isUndefined()) {
        delete drawing;
        return QQuickRectangle::updatePaintNode(drawing ? nullptr : node, data);
    }
    if (!drawing) {
        delete node;
        drawing = new Drawing(*window());
    }
    drawing->Area = boundingRect();
    drawing->Radius = radius();
    drawing->Fill = color();
    drawing->Line = border()->isValid() ? QPen(border()->color(), border()->width()) : QPen(Qt::NoPen);
    drawing->markDirty(QSGNode::DirtyMaterial | QSGNode::DirtyGeometry);
    return drawing;
}

}  // namespace ulvar
