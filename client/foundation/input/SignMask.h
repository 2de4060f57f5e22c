#pragma once

#include "client/core/Manager.h"

#include <QtQml/qqmlregistration.h>
#include <QImage>
#include <QPointF>

namespace ulvar {

/// Lets the pointer hit an item only where its sign is drawn:
///
///     MouseArea { containmentMask: SignMask { sign: "mine"; size: 64 } }
class SignMask : public Manager {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString sign MEMBER sign_ NOTIFY changed REQUIRED)
    Q_PROPERTY(int size MEMBER size_ NOTIFY changed REQUIRED)
    Q_PROPERTY(double threshold MEMBER threshold_ NOTIFY changed)

public:
    SignMask();
    Q_INVOKABLE bool contains(const QPointF& point) const;

private:
    QString sign_;
    int size_ = 0;
    /// The opacity below which a pixel of the sign can't be hit.
    double threshold_ = 0.5;
    QImage image_;
};

}  // namespace ulvar
