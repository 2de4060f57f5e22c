#include "client/core/BuiltInFile.h"

#include <QFile>
#include <stdexcept>

namespace ulvar {

QByteArray ReadBuiltIn(const QString& path) {
    QFile file(path);
    if (!file.open(QFile::ReadOnly)) throw std::runtime_error("File " + path.toStdString() + " is not built in");
    return file.readAll();
}

QStringList ReadBuiltInLines(const QString& path) {
    return QString::fromUtf8(ReadBuiltIn(path)).split('\n', Qt::SkipEmptyParts);
}

}  // namespace ulvar
