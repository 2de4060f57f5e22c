#pragma once

#include "client/foundation/media/PictureItem.h"

namespace ulvar {

/// A picture of one of the publisher's games. It fills the whole item, and the rest of it is cut off:
///
///     WebPicture { address: tile.picture; radius: 10; width: 328; height: 328 }
class WebPicture : public PictureItem {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString address MEMBER address_ NOTIFY changed)
    Q_PROPERTY(double radius MEMBER radius_ NOTIFY looksChanged)
    /// Whether the lower corners are not rounded.
    Q_PROPERTY(bool flatFoot MEMBER hasFlatFoot_ NOTIFY looksChanged)
    Q_PROPERTY(bool loading READ IsLoading NOTIFY loadingChanged)
    /// Whether there is no picture: it is still loading, or it can't be loaded.
    Q_PROPERTY(bool empty READ IsEmpty NOTIFY loadingChanged)

public:
    explicit WebPicture(QQuickItem* parent = nullptr);
    void componentComplete() override;
    bool IsLoading() const { return isLoading_; }
    bool IsEmpty() const { return PictureSize().isEmpty(); }

Q_SIGNALS:
    void changed();
    void looksChanged();
    void loadingChanged();

protected:
    QImage Fitted(const QImage& image, QSize pixels, double pixelsPerUnit) const override;

private:
    void Load();
    void SetLoading(bool isLoading);

    QString address_;
    double radius_ = 0;
    bool hasFlatFoot_ = false;
    bool isLoading_ = false;
};

}  // namespace ulvar
