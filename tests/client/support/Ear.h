/*
 * Records which sounds would be heard at the loop's current time instead of playing them, and
 * writes them out as one line of text for tests to compare.
 */
#pragma once

#include "client/foundation/media/SoundOutput.h"
#include "client/stage/FrameLoop.h"

#include <cmath>
#include <map>
#include <sstream>

namespace ulvar {

/// Listens in place of a person.
struct Ear : SoundOutput {
    explicit Ear(const FrameLoop& clock) : loop(clock) {}

    void Start(const Sound& sound, double volume) override {
        starts++;
        // A sound of 2 seconds started at 3 ends at 5, while a loop goes on until Stop. Starting a
        // name again replaces its entry.
        sounding[sound.Name.toStdString()] = {volume, sound.Loops ? HUGE_VAL : loop.Now() + sound.Seconds};
    }
    void Stop(const QString& name) override { sounding.erase(name.toStdString()); }
    // Throws if the sound was never started or has been stopped.
    void SetVolume(const QString& name, double volume) override { sounding.at(name.toStdString()).volume = volume; }
    void SetMasterVolume(double) override {}
    void SetPaused(bool pause) override { paused = pause; }

    /// The sounds in alphabetical order, with their volume: "Space*0.5 Theme".
    std::string Hear() const {
        std::ostringstream text;
        for (const auto& [name, sound] : sounding) {
            if (sound.end <= loop.Now() + 1e-6) continue;
            // Rounds to steps of 0.05, so 0.52 is written as 0.5.
            const double volume = std::round(sound.volume * 20) / 20;
            text << (text.str().empty() ? "" : " ") << name;
            if (volume != 1) text << '*' << volume;
        }
        return text.str();
    }

    struct Heard {
        double volume;
        double end;
    };
    const FrameLoop& loop;
    std::map<std::string, Heard> sounding;
    int starts = 0;
    bool paused = false;
};

}  // namespace ulvar
