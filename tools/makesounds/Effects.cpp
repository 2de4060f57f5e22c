/*
 * Builds the sound effects from a table of tones, and a longer background sound from code of its
 * own. Each voice of an effect names an instrument and its tones, which Make mixes into one buffer
 * at their times; the room, the fade and the level are then applied to the whole mix, in this
 * order. MakeEffects collects everything by name, with the background as "Space".
 */
#include "tools/makesounds/Sounds.h"

#include <sstream>

namespace {

using namespace synth;

/// Tones of one instrument, one after the other.
struct Voice {
    const Instrument& Played;
    const char* Tones;
    /// From one tone to the next.
    double Step = 0.08;
    // Struck and plucked instruments ignore it in their shape and still sound for their Ring at 0.
    // Wind and Sigh have no Ring, so 0 would leave them silent.
    double Length = 0.1;
    // Counts only against the other voices of the effect, as SetLevel scales the mix afterwards.
    double Loudness = 1;
    // From the beginning of the effect: the Glass of "Exchange" at 0.1 falls on the third Wood
    // tone, after two steps of 0.05.
    double Start = 0;
};

struct Effect {
    const char* Name;
    std::vector<Voice> Voices;
    double Decibels = -18;
    double Room = 0.15;
};

const std::vector<Effect>& Effects() {
    // Values go by position, so a late one needs those before it: 0, 0, 0.25, 0.06 in "SmallPanel"
    // are Step, Length, Loudness and Start. Step does not matter for a single tone.
    static const std::vector<Effect> effects{
        // Buttons, dialogs and panels
        {"Click", {{Wood, "A5"}}, -24, 0.05},
        {"AlterToggle", {{Wood, "D5 A5", 0.05}}, -24, 0.05},
        {"Confirm", {{Glass, "D5 A5", 0.07}}, -21},
        {"Error", {{Breath, "F4 E4", 0.13, 0.12}, {Wood, "F4 E4", 0.13}}, -20},
        {"Message", {{Glass, "A5 D6", 0.12}}, -21},
        {"Chat", {{Glass, "D6 B5", 0.09}}, -22},
        {"SmallPanel", {{Wind, "A7", 0, 0.16, 0.8}, {Glass, "A5", 0, 0, 0.25, 0.06}}, -29},
        {"LargePanel", {{Wind, "D7", 0, 0.3, 0.8}, {Glass, "D5 A5", 0.08, 0, 0.25, 0.1}}, -28},
        {"Paper", {{Wind, "A8", 0, 0.12}, {Sigh, "D8", 0, 0.16, 0.8, 0.09}}, -31, 0.05},
        {"Drag", {{Wood, "A5 D6", 0.04}}, -26, 0.05},
        {"Drop", {{Drum, "D3"}, {Wood, "D5"}}, -23, 0.05},

        // Buildings and planets
        {"Build", {{Drum, "D3", 0, 0, 1.2}, {Glass, "D5 F#5 A5", 0.06, 0, 0.7, 0.03}}},
        {"Deploy", {{Drum, "A2", 0, 0, 1.2}, {Glass, "A4 D5 A5", 0.06, 0, 0.7, 0.03}}},
        {"Upgrade", {{Glass, "D5 F#5 A5 D6", 0.07}, {Drum, "D3", 0, 0, 0.8, 0.21}}},
        {"Downgrade", {{Glass, "A5 F#5 D5", 0.08, 0, 0.8}, {Drum, "A2", 0, 0, 0.8, 0.16}}, -20},
        {"Destroy",
         {{Drum, "D2 A1", 0.09, 0, 1.4}, {Sigh, "D5", 0, 0.9, 0.8}, {Breath, "D4 G#3", 0.12, 0.25, 0.2}},
         -17},
        {"Vessaform", {{Breath, "D4 A4 E5", 0.14, 0.35}, {Wind, "D6", 0, 0.7, 0.35}}, -20, 0.3},

        // Resources
        {"Exchange", {{Wood, "B5 E6 B5", 0.05}, {Glass, "E6", 0, 0, 0.3, 0.1}}, -23},
        {"HALStart", {{Breath, "D4 A4", 0.16, 0.3}}, -21, 0.3},
        {"HALConfirm", {{Breath, "A4 D5", 0.12, 0.25}, {Glass, "D6", 0, 0, 0.3, 0.12}}, -21, 0.3},

        // Research: the same rising step in every field, in a colour of its own
        {"Terraforming", {{Harp, "D4 A4 D5", 0.09}, {Drum, "D3"}}, -20, 0.25},
        {"Navigation", {{Glass, "A4 E5 B5", 0.09}}, -21, 0.25},
        {"Intelligence", {{Wood, "D5 E5 A5 B5", 0.06}, {Glass, "B5", 0, 0, 0.5, 0.18}}, -21, 0.25},
        {"VessaProject", {{Breath, "D4 F#4 B4", 0.11, 0.2}}, -21, 0.25},
        {"Economy", {{Harp, "F#4 A4 D5 F#5", 0.07}}, -20, 0.25},
        {"Science", {{Glass, "F#5 A5 E6", 0.09}}, -21, 0.25},

        // Scenarios
        {"ScenarioCompleted", {{Harp, "D4 F#4 A4 D5 F#5 A5", 0.11}, {Glass, "D6", 0, 0, 0.6, 0.66}}, -18, 0.3},
        {"ScenarioFailed", {{Harp, "A4 F4 D4", 0.2}, {Breath, "D4 A3", 0.3, 0.4, 0.3, 0.2}}, -20, 0.3},
        {"ScenarioStar0", {{Glass, "D5"}}, -20},
        {"ScenarioStar1", {{Glass, "F#5"}}, -20},
        {"ScenarioStar2", {{Glass, "A5 D6", 0.08}}, -20},
        {"ScenarioStar3", {{Glass, "A5 D6 F#6", 0.08}}, -20},
    };
    return effects;
}

Samples Make(const Effect& effect) {
    Samples samples;
    for (const Voice& voice : effect.Voices) {
        std::istringstream tones(voice.Tones);
        double start = voice.Start;
        for (std::string tone; tones >> tone; start += voice.Step) {
            Play(samples, voice.Played, start, PitchOf(tone), voice.Length, voice.Loudness);
        }
    }
    AddRoom(samples, effect.Room);
    // Comes after AddRoom, whose added tail it cuts where it has become faint. SetLevel comes last
    // because the echo changes the loudness.
    FadeOut(samples, 0.15);
    SetLevel(samples, effect.Decibels, 0.1);
    return samples;
}

/// The dark between the stars. It comes and goes, so that it can begin again without a seam.
Samples MakeSpace() {
    Samples samples;
    double start = 0;
    for (const char* tone : {"D2", "A2", "D2", "E2", "A1"}) {
        Play(samples, Choir, start, PitchOf(tone), 4.5, 1);
        Play(samples, Wind, start, PitchOf("D4"), 5, 0.25);
        // Shorter than a tone, which the Choir holds for 4.5 seconds and lets fade for 1.6, so
        // neighbours overlap by 3.1 seconds.
        start += 3;
    }
    AddRoom(samples, 0.5);
    FadeOut(samples, 2);
    SetLevel(samples, -32, 0.1);
    return samples;
}

}  // namespace

std::map<std::string, Samples> MakeEffects() {
    std::map<std::string, Samples> sounds{{"Space", MakeSpace()}};
    // A name used twice would keep only the later effect.
    for (const Effect& effect : Effects()) sounds[effect.Name] = Make(effect);
    return sounds;
}
