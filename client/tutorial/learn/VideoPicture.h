#pragma once

#include "client/foundation/media/PictureItem.h"

namespace ulvar {

/// Downloads a video and plays it with its sound, as long as the item exists:
///
///     VideoPicture { url: "https://…/terraforming.mp4"; loops: true }
class VideoPicture : public PictureItem {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString url MEMBER url_)
    Q_PROPERTY(bool loops MEMBER loops_)
    Q_PROPERTY(bool failed MEMBER hasFailed_ NOTIFY failed)

public:
    using PictureItem::PictureItem;
    void componentComplete() override;

Q_SIGNALS:
    void failed();

protected:
    QImage Fitted(const QImage& image, QSize, double) const override { return image; }

private:
    void Play(const QByteArray& video);
    void Fail(const QString& why);

    QString url_;
    bool loops_ = false;
    bool hasFailed_ = false;
};

}  // namespace ulvar
