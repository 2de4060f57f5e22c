#pragma once

#include "client/foundation/media/PictureItem.h"

namespace ulvar {

/// A picture of one of the publisher's games. It fills the item, and what stands over is cut off:
///
///     WebPicture { address: tile.picture; radius: 10; width: 328; height: 328 }
class WebPicture : public PictureItem {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString address MEMBER address_ NOTIFY changed)
    /// Of its corners.
    Q_PROPERTY(double radius MEMBER radius_ NOTIFY looksChanged)
    /// The lower corners stay as they are.
    Q_PROPERTY(bool flatFoot MEMBER hasFlatFoot_ NOTIFY looksChanged)
    Q_PROPERTY(bool loading READ IsLoading NOTIFY loadingChanged)

public:
    explicit WebPicture(QQuickItem* parent = nullptr);
    void componentComplete() override;
    bool IsLoading() const { return isLoading_; }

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
