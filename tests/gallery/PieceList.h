#pragma once

#include <QtQml/qqmlregistration.h>
#include <QDir>
#include <QObject>
#include <QStringList>

namespace ulvar {

/// What there is to see, by name: the files in pieces/, and the signs that come with the program.
class PieceList : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_SINGLETON
    Q_PROPERTY(QStringList names READ Names CONSTANT)
    Q_PROPERTY(QStringList signs READ Signs CONSTANT)

public:
    static QStringList Names() { return NamesIn(":/Ulvar/Pieces/pieces", ".qml"); }
    static QStringList Signs() { return NamesIn(":/signs", ".svg"); }

private:
    static QStringList NamesIn(const QString& folder, const QString& ending) {
        QStringList names = QDir(folder).entryList({'*' + ending});
        return names.replaceInStrings(ending, "");
    }
};

}  // namespace ulvar
