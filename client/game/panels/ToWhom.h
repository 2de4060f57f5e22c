#pragma once

#include <QString>

namespace ulvar {

/// "Mira: Choose a round booster". Where several people share this device, a question says to whom it goes; otherwise
/// it stays as it is.
QString ToWhom(const QString& question);

}  // namespace ulvar
