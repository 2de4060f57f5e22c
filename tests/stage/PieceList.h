/*
 * Gives QML the names of the piece files in the application's resources, without their ending, so
 * that `Dial.qml` is listed as `Dial`.
 */
#pragma once

#include <QtQml/qqmlregistration.h>
#include <QDir>
#include <QObject>
#include <QStringList>

namespace ulvar {

/// The files in pieces/, by name.
class PieceList : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_SINGLETON
    Q_PROPERTY(QStringList names READ Names CONSTANT)

public:
    static QStringList Names() {
        QStringList names = QDir(":/Ulvar/Pieces/pieces").entryList({"*.qml"});
        return names.replaceInStrings(".qml", "");
    }
};

}  // namespace ulvar
