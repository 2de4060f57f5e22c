#pragma once

#include "client/ports/foundation/Media.h"

#include <QtQml/qqmlregistration.h>

namespace ulvar {

/// Plays sounds from QML: Sounds.play("Click").
class QmlSounds : public QObject {
    Q_OBJECT
    QML_NAMED_ELEMENT(Sounds)
    QML_SINGLETON

public:
    Q_INVOKABLE void play(const QString& name) { ports::SoundManager::Instance().Play(name); }
};

}  // namespace ulvar
