#include "client/core/ParameterHolder.h"

#include <QDate>
#include <QFile>

namespace ulvar {

QString ParameterHolder::TrimAIName(const QString& name) {
    const qsizetype difficulty = name.indexOf('(');
    return difficulty > 0 ? name.left(difficulty - 1) : name;
}

QString ParameterHolder::GetStandardAvatarName() { return (Prefix + "_STD").toLower(); }

QString ParameterHolder::Version() { return QStringLiteral(ULVAR_VERSION); }

QString ParameterHolder::BuildTime() {
    QFile file(":/buildtimestamp");
    return file.open(QFile::ReadOnly) ? QString::fromUtf8(file.readAll()).trimmed() : QStringLiteral("null");
}

QString ParameterHolder::BuildDay() { return QDate::fromString(BuildTime(), Qt::ISODate).toString("dd.MM.yyyy"); }

}  // namespace ulvar
