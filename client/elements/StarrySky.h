#pragma once

#include "client/elements/Drawing.h"

#include <QtQml/qqmlregistration.h>

namespace ulvar {

/// The night behind every screen: two faint clouds of light and a few stars, always the same ones.
class StarrySky : public Drawing {
    Q_OBJECT
    QML_ELEMENT

protected:
    void Paint(QPainter& painter) const override;
};

}  // namespace ulvar
