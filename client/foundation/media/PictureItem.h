#pragma once

#include <QtQml/qqmlregistration.h>
#include <QImage>
#include <QQuickItem>

namespace ulvar {

/// An item that draws a picture exactly in the pixels that it fills. It is empty until the picture has arrived.
class PictureItem : public QQuickItem {
    Q_OBJECT
    QML_ANONYMOUS
    /// The size of the picture in its own pixels. Empty until the picture has arrived.
    Q_PROPERTY(QSize pictureSize READ PictureSize NOTIFY pictureSizeChanged)

public:
    explicit PictureItem(QQuickItem* parent = nullptr) : QQuickItem(parent) { setFlag(ItemHasContents); }
    QSize PictureSize() const { return image_.size(); }

Q_SIGNALS:
    void pictureSizeChanged();

protected:
    void SetImage(const QImage& image);
    /// The picture as it is drawn into an item of this size.
    virtual QImage Fitted(const QImage& image, QSize pixels, double pixelsPerUnit) const;

    void itemChange(ItemChange change, const ItemChangeData& data) override;
    QSGNode* updatePaintNode(QSGNode* node, UpdatePaintNodeData* data) override;

private:
    QImage image_;
};

}  // namespace ulvar
