#pragma once

#include <QStringList>

namespace ulvar {

/// A file within the program, such as ":/options/LoginOptions.json". Throws if there is none.
QByteArray ReadBuiltIn(const QString& path);

/// The same, as the lines that are not empty.
QStringList ReadBuiltInLines(const QString& path);

}  // namespace ulvar
