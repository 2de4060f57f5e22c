#pragma once

#include <QString>

namespace ulvar {

/// A question with the name of the player whom it is for, as in "Mira: Choose a round booster". Only devices that
/// several people share need the name; otherwise the question stays as it is.
QString ToWhom(const QString& question);

}  // namespace ulvar
