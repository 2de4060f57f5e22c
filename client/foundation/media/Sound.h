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

/// The description of a sound.
struct Sound {
    QString Name;
    SoundKind Kind;
    double Seconds;
    bool Loops = false;
    double Volume = 1;
    /// The path of the sound's file.
    QString Path;
};

/// All sounds that are built into the program, from assets/sounds/.
std::vector<Sound> AllSounds();

}  // namespace ulvar
