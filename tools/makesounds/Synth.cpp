/*
 * Renders tones into a mono buffer of samples and writes it as a WAV file. An instrument is a
 * function of frequency, time and length, so a sample can be computed without the ones before it,
 * and Play adds the tones to the buffer. AddRoom, FadeOut and SetLevel then rework the whole
 * buffer, with SetLevel last, since it brings the samples to the size that WriteWav expects.
 */
#include "tools/makesounds/Synth.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>
#include <fstream>
#include <numbers>
#include <span>
#include <stdexcept>

namespace synth {

namespace {

double Wave(double frequency, double t) { return std::sin(2 * std::numbers::pi * frequency * t); }

/// Rises from 0 to 1 without a corner.
double Rise(double t, double seconds) {
    const double x = std::clamp(t / seconds, 0.0, 1.0);
    return x * x * (3 - 2 * x);
}

// Rise is 0 for negative times, so the fall begins at `length`. It has to end within the Ring, or
// Play would cut the tone off: Breath has 0.35 for both.
double Held(double t, double length, double attack, double release) {
    return Rise(t, attack) * (1 - Rise(t - length, release));
}

// The same index gives the same value in each run. The upper 53 bits divided by 2^52 lie between 0
// and 2, which makes -1 up to just below 1.
double Random(std::int64_t index) {
    auto hash = static_cast<std::uint64_t>(index) * 0x9E3779B97F4A7C15u;
    hash ^= hash >> 29;
    hash *= 0xBF58476D1CE4E5B9u;
    hash ^= hash >> 32;
    return static_cast<double>(hash >> 11) / static_cast<double>(1ull << 52) - 1;
}

/// Noise that changes its direction about once per unit.
double Noise(double x) {
    const double floor = std::floor(x);
    const auto index = static_cast<std::int64_t>(floor);
    return std::lerp(Random(index), Random(index + 1), Rise(x - floor, 1));
}

double GlassTone(double frequency, double t, double) {
    return Rise(t, 0.004) *
           (Wave(frequency, t) * std::exp(-3.2 * t) + 0.25 * Wave(frequency * 2.005, t) * std::exp(-4 * t) +
            0.12 * Wave(frequency * 5.4, t) * std::exp(-14 * t));
}

double HarpTone(double frequency, double t, double) {
    double sum = 0;
    for (const int overtone : {1, 2, 3, 4}) {
        sum += Wave(frequency * overtone, t) * std::exp(-2.5 * overtone * t) / (overtone * overtone);
    }
    return Rise(t, 0.003) * sum;
}

double WoodTone(double frequency, double t, double) {
    return Rise(t, 0.002) *
           (Wave(frequency, t) * std::exp(-22 * t) + 0.3 * Wave(frequency * 3.9, t) * std::exp(-60 * t));
}

double DrumTone(double frequency, double t, double) {
    // The skin is tighter while it swings far.
    const double stretched = t + 0.03 * (1 - std::exp(-30 * t));
    // The slope of the stretched time is 1 + 0.9 * exp(-30 * t), so the pitch starts at 1.9 times
    // the frequency and soon falls to it.
    return Rise(t, 0.003) * Wave(frequency, stretched) * std::exp(-11 * t);
}

double BreathTone(double frequency, double t, double length) {
    const double vibrato = 0.0009 * Wave(4.6, t) * Rise(t, 1);
    // A shift of time bends the pitch; divided by 4.6, its depth does not depend on the speed of
    // the vibrato, and reaches about 0.6 percent.
    const double tone =
        Wave(frequency, t + vibrato / 4.6) + 0.18 * Wave(frequency * 2, t) + 0.05 * Wave(frequency * 3, t);
    return Held(t, length, 0.09, 0.35) * tone;
}

double ChoirTone(double frequency, double t, double length) {
    double sum = 0;
    for (const double voice : {0.9985, 1.0, 1.0017}) {
        sum +=
            Wave(frequency * voice, t) + 0.22 * Wave(frequency * voice * 2, t) + 0.07 * Wave(frequency * voice * 3, t);
    }
    return Held(t, length, 1.1, 1.6) * sum / 3;
}

double WindTone(double frequency, double t, double length) {
    const double x = t / length;
    // The noise runs at 0.7 of the frequency at first and at twice the frequency in the end; two
    // changes of direction make one swing, so this is the pitch itself. Rise and fall end within
    // `length`, as Wind has no Ring.
    return Held(t, length * 0.6, length * 0.5, length * 0.4) * Noise(frequency * t * (0.7 + 0.65 * x));
}

double SighTone(double frequency, double t, double length) {
    const double x = t / length;
    return Held(t, length * 0.2, length * 0.15, length * 0.8) * Noise(frequency * t * (2 - 0.75 * x));
}

}  // namespace

const Instrument Glass{GlassTone, 2.2};
const Instrument Harp{HarpTone, 2};
const Instrument Wood{WoodTone, 0.35};
const Instrument Drum{DrumTone, 0.6};
const Instrument Breath{BreathTone, 0.35};
const Instrument Choir{ChoirTone, 1.6};
const Instrument Wind{WindTone, 0};
const Instrument Sigh{SighTone, 0};

int PitchOf(std::string_view name) {
    // Indexed from A, but octaves begin at C: "F#3" is 12 * 4 + 5 + 1 = 54. Only capital letters
    // from A to G and one digit are understood.
    constexpr std::array<int, 7> fromC{9, 11, 0, 2, 4, 5, 7};
    const int octave = name.back() - '0';
    return 12 * (octave + 1) + fromC.at(static_cast<std::size_t>(name[0] - 'A')) + (name[1] == '#' ? 1 : 0);
}

void Play(Samples& samples, const Instrument& instrument, double start, double pitch, double length, double loudness) {
    const double frequency = 440 * std::exp2((pitch - 69) / 12);
    const auto first = static_cast<std::size_t>(start * SamplesPerSecond);
    const auto count = static_cast<std::size_t>((length + instrument.Ring) * SamplesPerSecond);
    if (samples.size() < first + count) samples.resize(first + count);
    for (std::size_t i = 0; i < count; i++) {
        const double t = static_cast<double>(i) / SamplesPerSecond;
        samples[first + i] += loudness * instrument.Tone(frequency, t, length);
    }
}

void AddRoom(Samples& samples, double share) {
    samples.resize(samples.size() + 2 * SamplesPerSecond);
    Samples echo(samples.size());
    // Walls at different distances; each throws back less than it gets, and less of the high tones.
    for (const std::size_t delay : {1801u, 2137u, 2473u, 2903u, 3407u, 3911u}) {
        Samples wall(samples.size());
        double dull = 0;
        for (std::size_t i = delay; i < samples.size(); i++) {
            dull += 0.35 * (wall[i - delay] - dull);
            wall[i] = samples[i - delay] + 0.84 * dull;
            echo[i] += wall[i] / 6;
        }
    }
    for (const std::size_t delay : {277u, 613u}) {
        const Samples sharp = echo;
        for (std::size_t i = delay; i < echo.size(); i++) {
            // An all-pass filter, which blurs the echo without favouring a tone. It needs the
            // unchanged input, hence the copy, and may start at `delay` because the echo is silent
            // for its first 1801 samples.
            echo[i] = -0.6 * sharp[i] + sharp[i - delay] + 0.6 * echo[i - delay];
        }
    }
    for (std::size_t i = 0; i < samples.size(); i++) samples[i] += share * echo[i];
}

void FadeOut(Samples& samples, double seconds) {
    const double loudest = std::abs(*std::ranges::max_element(samples, {}, [](double s) { return std::abs(s); }));
    const auto end =
        std::find_if(samples.rbegin(), samples.rend(), [&](double s) { return std::abs(s) > loudest / 100; });
    // end.base() is the place after the last sample above a hundredth of the loudest, so that
    // sample stays.
    samples.erase(end.base(), samples.end());
    const auto length = std::min(samples.size(), static_cast<std::size_t>(seconds * SamplesPerSecond));
    for (std::size_t i = 0; i < length; i++) {
        samples[samples.size() - 1 - i] *= Rise(static_cast<double>(i), static_cast<double>(length));
    }
}

void SetLevel(Samples& samples, double decibels, double seconds) {
    const auto window = std::min(samples.size(), static_cast<std::size_t>(seconds * SamplesPerSecond));
    double loudest = 0;
    // Windows overlap by half, so that a loud moment on a border is not split; a sound shorter
    // than `seconds` is a single window.
    for (std::size_t start = 0; start + window <= samples.size(); start += window / 2) {
        double power = 0;
        for (const double sample : std::span(samples).subspan(start, window)) power += sample * sample;
        loudest = std::max(loudest, std::sqrt(power / static_cast<double>(window)));
    }
    // The level is that of the mean power, and peaks lie above it: at -20 a steady sine has 0.1
    // here and peaks at about 0.14.
    const double factor = std::pow(10, decibels / 20) / loudest;
    for (double& sample : samples) sample *= factor;
}

void WriteWav(const Samples& samples, const std::string& path) {
    std::ofstream file(path, std::ios::binary);
    const auto write = [&](std::uint32_t value, int bytes) {
        for (int i = 0; i < bytes; i++) file.put(static_cast<char>(value >> (8 * i)));
    };
    const auto size = static_cast<std::uint32_t>(samples.size() * 2);
    file << "RIFF";
    write(size + 36, 4);
    file << "WAVEfmt ";
    write(16, 4);
    write(1, 2);
    write(1, 2);
    write(SamplesPerSecond, 4);
    write(SamplesPerSecond * 2, 4);
    write(2, 2);
    write(16, 2);
    file << "data";
    write(size, 4);
    for (const double sample : samples) {
        if (std::abs(sample) >= 1) throw std::runtime_error(path + " is too loud");
        // The two lower bytes hold a negative value in two's complement, as the format wants: -0.5
        // becomes -16384.
        write(static_cast<std::uint32_t>(std::lround(sample * 32767)), 2);
    }
    if (!file.flush()) throw std::runtime_error("Cannot write " + path);
}

}  // namespace synth
