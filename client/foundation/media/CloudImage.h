#pragma once

#include <QtQml/qqmlregistration.h>
#include <QImage>
#include <QQuickItem>

namespace ulvar {

/// A picture of the content server. Until it arrives the item is empty:
///
///     CloudImage { path: "products/ulvar/badge"; width: 48; height: 48 }
class CloudImage : public QQuickItem {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString path MEMBER path_ NOTIFY changed)
    /// Stored compressed.
    Q_PROPERTY(bool jpg MEMBER jpg_ NOTIFY changed)
    /// In its own pixels; empty until it has arrived.
    Q_PROPERTY(QSize pictureSize READ PictureSize NOTIFY arrived)

public:
    explicit CloudImage(QQuickItem* parent = nullptr) : QQuickItem(parent) { setFlag(ItemHasContents); }
    void componentComplete() override;
    QSize PictureSize() const { return image_.size(); }

Q_SIGNALS:
    void changed();
    void arrived();

protected:
    void itemChange(ItemChange change, const ItemChangeData& data) override;
    QSGNode* updatePaintNode(QSGNode* node, UpdatePaintNodeData* data) override;

private:
    void Load();

    QString path_;
    bool jpg_ = false;
    QImage image_;
};

}  // namespace ulvar
