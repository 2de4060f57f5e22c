#pragma once

#include <QtQml/qqmlregistration.h>
#include <QImage>
#include <QQuickItem>

namespace ulvar {

/// Draws a picture that arrives some time, in exactly the pixels that it fills. Until then the item is empty.
class PictureItem : public QQuickItem {
    Q_OBJECT
    QML_ANONYMOUS
    /// In its own pixels; empty until it has arrived.
    Q_PROPERTY(QSize pictureSize READ PictureSize NOTIFY arrived)

public:
    explicit PictureItem(QQuickItem* parent = nullptr) : QQuickItem(parent) { setFlag(ItemHasContents); }
    QSize PictureSize() const { return image_.size(); }

Q_SIGNALS:
    void arrived();

protected:
    void SetImage(const QImage& image);
    /// How it fills the item.
    virtual QImage Fitted(const QImage& image, QSize pixels, double pixelsPerUnit) const;

    void itemChange(ItemChange change, const ItemChangeData& data) override;
    QSGNode* updatePaintNode(QSGNode* node, UpdatePaintNodeData* data) override;

private:
    QImage image_;
};

}  // namespace ulvar
