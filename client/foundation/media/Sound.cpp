/*
 * Lists the built-in sounds of two folders, one for music and one for effects. Each file is opened
 * to learn its length, so a single unreadable one makes AllSounds throw.
 */
#include "client/foundation/media/Sound.h"

#include "client/foundation/media/SoundFile.h"

#include <QDir>

namespace ulvar {

namespace {

const QStringList& Looping() {
    static const QStringList names{"Theme", "Credits", "Space"};
    return names;
}

}  // namespace

std::vector<Sound> AllSounds() {
    std::vector<Sound> sounds;
    for (const auto& [folder, kind] :
         {std::pair{":/sounds/music", SoundKind::Music}, {":/sounds/effects", SoundKind::Effect}}) {
        for (const QFileInfo& file : QDir(folder).entryInfoList()) {
            // The name ends before the first dot: "Theme.opus" would give "Theme", which loops.
            const QString name = file.baseName();
            sounds.push_back(
                {name, kind, SoundFile(file.filePath()).Seconds(), Looping().contains(name), 1, file.filePath()});
        }
    }
    return sounds;
}

}  // namespace ulvar
