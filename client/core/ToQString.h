#pragma once

#include <QString>
#include <optional>
#include <string>

namespace ulvar {

/// The text, empty when there is none: texts of the platform may be missing.
inline QString ToQString(const std::optional<std::string>& text) { return QString::fromStdString(text.value_or("")); }

}  // namespace ulvar
