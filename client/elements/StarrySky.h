#pragma once

#include "client/elements/Drawing.h"

#include <QtQml/qqmlregistration.h>

namespace ulvar {

/// The night sky behind every screen: stars, always the same ones, and two faint clouds of light. Behind pictures there
/// is one round light instead: `StarrySky { light: 0.5 }` has it in the middle.
class StarrySky : public Drawing {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(double light MEMBER light_ NOTIFY changed)

protected:
    void Paint(QPainter& painter) const override;

private:
    /// The place of the round light as a part of the width; -1 for the two clouds.
    double light_ = -1;
};

}  // namespace ulvar
