#pragma once

#include <string>
#include <string_view>
#include <vector>

/// A few instruments that go well together, and the room in which they are heard.
namespace synth {

constexpr int SamplesPerSecond = 48000;
using Samples = std::vector<double>;

struct Instrument {
    /// The sample `t` seconds after the tone began, which is held for `length` seconds.
    double (*Tone)(double frequency, double t, double length);
    /// How long it is still heard after that.
    double Ring;
};

extern const Instrument Glass;   // struck, and rings for long
extern const Instrument Harp;    // plucked
extern const Instrument Wood;    // struck, and silent at once
extern const Instrument Drum;    // struck, deep
extern const Instrument Breath;  // blown
extern const Instrument Choir;   // held, swells slowly
extern const Instrument Wind;    // air that rushes up to the pitch
extern const Instrument Sigh;    // air that falls down from it

/// Of "D5" and "F#3"; 69 is A4, the tone of 440 Hz.
int PitchOf(std::string_view name);

void Play(Samples& samples, const Instrument& instrument, double start, double pitch, double length, double loudness);

/// Lets the sound fill a room, which rings on after the end.
void AddRoom(Samples& samples, double share);
/// Ends without a click, `seconds` after the last tone that can be heard.
void FadeOut(Samples& samples, double seconds);
/// Makes the loudest part that lasts for `seconds` as loud as `decibels`, where 0 is as loud as can be.
void SetLevel(Samples& samples, double decibels, double seconds);

void WriteWav(const Samples& samples, const std::string& path);

}  // namespace synth
