#pragma once

#include "client/elements/Drawing.h"

#include <QtQml/qqmlregistration.h>
#include <QColor>

namespace ulvar {

/// The large planet in the lower part of the menu, in a picture of 1920 x 1080.
class LargePlanet : public Drawing {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QColor color MEMBER color_ NOTIFY changed)

protected:
    void Paint(QPainter& painter) const override;

private:
    QColor color_{0x44, 0x90, 0xfb};
};

/// The paths of the small planets around the large one, as thin lines. The item may be higher than the picture.
class PlanetPaths : public Drawing {
    Q_OBJECT
    QML_ELEMENT

public:
    /// The place of a small planet on its path. The outermost path is 0. `way` leads from 0 at the left edge of the
    /// picture to 1 at the right.
    Q_INVOKABLE QPointF placeOn(int path, double way) const;

protected:
    void Paint(QPainter& painter) const override;
};

}  // namespace ulvar
