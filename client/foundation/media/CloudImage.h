#pragma once

#include <QtQml/qqmlregistration.h>
#include <QImage>
#include <QQuickPaintedItem>

namespace ulvar {

/// A picture of the content server. Until it arrives the item is empty:
///
///     CloudImage { path: "products/ulvar/badge"; width: 48; height: 48 }
class CloudImage : public QQuickPaintedItem {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString path MEMBER path_ NOTIFY changed)
    /// Stored compressed.
    Q_PROPERTY(bool jpg MEMBER jpg_ NOTIFY changed)

public:
    void componentComplete() override;
    void paint(QPainter* painter) override;

Q_SIGNALS:
    void changed();

private:
    void Load();

    QString path_;
    bool jpg_ = false;
    QImage image_;
};

}  // namespace ulvar
