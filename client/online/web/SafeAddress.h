#pragma once

#include <QUrl>

namespace ulvar {

/// Whether passwords and tokens may go there: encrypted, or not farther than this machine.
bool IsSafe(const QUrl& address);

}  // namespace ulvar
