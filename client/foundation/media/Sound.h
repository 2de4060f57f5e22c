#pragma once

#include <QString>
#include <vector>

namespace ulvar {

enum class SoundKind {
    Effect,
    Music,
    /// An effect that replaces music: it is heard only while music is switched off.
    EffectWithoutMusic,
};

struct Sound {
    QString Name;
    SoundKind Kind;
    double Seconds;
    bool Loops = false;
    double Volume = 1;
    QString Path;
};

std::vector<Sound> AllSounds();

}  // namespace ulvar
