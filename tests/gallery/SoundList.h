/*
 * Filters all sounds by kind into two lists of names, which are made anew on each read and keep
 * the order in which the sounds come.
 */
#pragma once

#include "client/foundation/media/Sound.h"

#include <QtQml/qqmlregistration.h>
#include <QObject>
#include <QStringList>

namespace ulvar {

/// All sounds, by name.
class SoundList : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_SINGLETON
    Q_PROPERTY(QStringList effects READ Effects CONSTANT)
    Q_PROPERTY(QStringList music READ Music CONSTANT)

public:
    static QStringList Effects() { return NamesOf(SoundKind::Effect); }
    static QStringList Music() { return NamesOf(SoundKind::Music); }

private:
    static QStringList NamesOf(SoundKind kind) {
        QStringList names;
        for (const Sound& sound : AllSounds()) {
            if (sound.Kind == kind) names += sound.Name;
        }
        // Empty when no sound is of this kind.
        return names;
    }
};

}  // namespace ulvar
