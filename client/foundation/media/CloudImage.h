#pragma once

#include "client/foundation/media/PictureItem.h"

namespace ulvar {

/// An item that shows a picture from the content server:
///
///     CloudImage { path: "products/ulvar/badge"; width: 48; height: 48 }
class CloudImage : public PictureItem {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString path MEMBER path_ NOTIFY changed)
    Q_PROPERTY(bool jpg MEMBER jpg_ NOTIFY changed)
    Q_PROPERTY(bool grey MEMBER isGrey_ NOTIFY changed)

public:
    using PictureItem::PictureItem;
    void componentComplete() override;

Q_SIGNALS:
    void changed();

protected:
    QImage Fitted(const QImage& image, QSize pixels, double pixelsPerUnit) const override;

private:
    void Load();

    QString path_;
    bool jpg_ = false;
    bool isGrey_ = false;
};

}  // namespace ulvar
