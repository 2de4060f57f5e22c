#pragma once

#include <QString>
#include <vector>

namespace ulvar {

enum class SoundKind {
    Effect,
    Music,
    /// An effect that takes the place of music: it is heard only while music is switched off.
    EffectWithoutMusic,
};

/// What there is to know of a sound before it is played.
struct Sound {
    QString Name;
    SoundKind Kind;
    double Seconds;
    bool Loops = false;
    double Volume = 1;
    /// Of its file.
    QString Path;
};

/// The sounds that come with the program, from assets/sounds/.
std::vector<Sound> AllSounds();

}  // namespace ulvar
