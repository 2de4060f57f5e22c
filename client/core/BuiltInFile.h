#pragma once

#include <QStringList>

namespace ulvar {

/// The bytes of a file that is built into the program, such as ":/options/LoginOptions.json". Throws if there is none.
QByteArray ReadBuiltIn(const QString& path);

/// The lines of a built-in file that are not empty. Throws if there is no such file.
QStringList ReadBuiltInLines(const QString& path);

}  // namespace ulvar
