/*
 * Supplies the version and date of the build and small helpers for the names of computer players
 * and avatars.
 */
#include "client/core/ParameterHolder.h"

#include "client/core/BuiltInFile.h"

#include <QDate>
#include <QFile>

namespace ulvar {

QString ParameterHolder::TrimAIName(const QString& name) {
    const qsizetype difficulty = name.indexOf('(');
    // Also cuts the space before the bracket: in "Pip (Easy)" the bracket is at 4, and the first 3
    // characters remain. A name without a bracket, or beginning with one, is returned whole.
    return difficulty > 0 ? name.left(difficulty - 1) : name;
}

QString ParameterHolder::GetStandardAvatarName() { return (Prefix + "_STD").toLower(); }

QString ParameterHolder::Version() { return QStringLiteral(ULVAR_VERSION); }

QString ParameterHolder::BuildTime() {
    const QString file = QStringLiteral(":/buildtimestamp");
    return QFile::exists(file) ? QString::fromUtf8(ReadBuiltIn(file)).trimmed() : QStringLiteral("null");
}

// Without a timestamp BuildTime gives "null", which is no date, and the result is an empty string.
QString ParameterHolder::BuildDay() { return QDate::fromString(BuildTime(), Qt::ISODate).toString("dd.MM.yyyy"); }

}  // namespace ulvar
