#include "tools/makesounds/Sounds.h"

#include <algorithm>
#include <array>
#include <sstream>

namespace {

using namespace synth;

using Scale = std::array<int, 7>;
constexpr Scale Ionian{0, 2, 4, 5, 7, 9, 11};
constexpr Scale Lydian{0, 2, 4, 6, 7, 9, 11};
constexpr Scale Mixolydian{0, 2, 4, 5, 7, 9, 10};
constexpr Scale Dorian{0, 2, 3, 5, 7, 9, 10};
constexpr Scale Aeolian{0, 2, 3, 5, 7, 8, 10};
constexpr Scale Phrygian{0, 1, 3, 5, 7, 8, 10};

/// Where a piece is at home: the planets give their key and pace to their factions. Each scale has the tones of the
/// effects, which can be heard at any moment: D, E, F#, A and B.
struct Key {
    const char* Root;
    const Scale& Steps;
    double SecondsPerBeat;
};

const Key Terra{"D4", Ionian, 0.62};
const Key Oxide{"E4", Dorian, 0.55};
const Key Volcanic{"C#4", Phrygian, 0.58};
const Key Desert{"E4", Mixolydian, 0.6};
const Key Swamp{"B3", Aeolian, 0.68};
const Key Titanium{"C4", Lydian, 0.64};
const Key Ice{"B3", Aeolian, 0.72};
const Key Home{"D4", Lydian, 0.66};

/// A tune over long chords. Both are steps of the scale from 1; ' is an octave higher, a comma lower, and a full stop
/// is a rest of one beat.
struct Part {
    const char* Chords;
    int BeatsPerChord;
    const char* Tune;
};

struct Piece {
    const char* Name;
    const Key& In;
    const Instrument& Played;
    Part First;
    /// What will be heard again and again has a second part, and an instrument that answers the other.
    const Instrument* Answering = nullptr;
    Part Second{};
};

const std::vector<Piece>& Pieces() {
    static const std::vector<Piece> pieces{
        {"Theme",
         Home,
         Glass,
         {"1 5, 6, 2", 8, "5 . . 6 . . 3 .  2 . . 5 . . . .  3 . . 5 . . 1' .  7 . . 6 . . . ."},
         &Breath,
         {"3 6, 2 5,", 8, "7 . . 5 . . 3 .  1' . . 6 . . . .  2' . 1' . 6 . 4 .  5 . . 7 . . . ."}},
        {"ThemeAlt",
         Home,
         Harp,
         {"6, 2, 1 5,", 8, "3 . 5 . 6 . . .  1' . 6 . 4 . . .  3 . 5 . 2 . . .  5 . . . 3 . . ."},
         &Glass,
         {"3 7, 6, 2", 8, "5 . 7 . 5 . 3 .  2 . 4 . 7 . . .  6 . 1' . 3' . . .  2' . . 6 . . . ."}},
        {"Credits",
         Home,
         Breath,
         {"1 3 6, 5,", 8, "1 . 2 3 . . 5 .  7 . 6 5 . . 3 .  6 . 5 3 . . 1 .  2 . . 5 . . . ."},
         &Harp,
         {"2 5, 3 6,", 8, "4 . . 6 . 5 4 .  5 . 2 . . . 3 .  5 . . 7 . 6 5 .  6 . . . 3 . . ."}},

        {"Terra",
         Terra,
         Breath,
         {"1 4, 6, 5,", 8, "3 . 5 . . 2 . .  1 . 4 . . 6 . .  3 . 1 . . 5 . .  2 . . . 5, . . ."},
         &Harp,
         {"6, 3 4, 5,", 8, "1' . . 6 . 3 . .  5 . . 7 . 5 . .  6 . . 4 . 1' . .  2' . . 7 . . 5 ."}},
        {"Oxide",
         Oxide,
         Harp,
         {"1 7, 4, 1", 8, "1 . 3 5 . 4 . .  2 . 4 7 . 5 . .  4 . 6 1' . 6 . .  5 . . 3 . . 1 ."},
         &Wood,
         {"3 4 7, 5,", 8, "7 . 5 3 . 5 . .  6 . 4 . 1' . 6 .  2' . 7 . 4 . . .  5 . . 7 . . 2 ."}},
        {"Volcanic",
         Volcanic,
         Wood,
         {"1 2 7, 1", 8, "1 1 . 5 . 1 . 3  2 . . 4 . 2 . .  7, 7, . 4 . 2 . .  1 . 5 . 1 . . ."},
         &Breath,
         {"6, 7, 2 1", 8, "6 . 3 . 1' . 6 .  7 . 4 . 2 . 4 .  2 . 4 6 . 4 . 2  1 . . 5 . . 1 ."}},
        {"Desert",
         Desert,
         Harp,
         {"1 7, 4, 1", 8, "5 . . 6 7 . 5 .  4 . . 2 . . . .  1 . . 4 6 . 4 .  3 . . 1 . . . ."},
         &Breath,
         {"6, 4, 5, 7,", 8, "3' . 1' . 6 . . .  1' . 6 . 4 . . .  2' . 7 . 5 . 7 .  4 . . 2 . . 7, ."}},
        {"Swamp",
         Swamp,
         Breath,
         {"1 6, 4, 5,", 8, "5 . . . 3 . . .  1' . . 7 6 . . .  4 . . . 6 . . .  5 . . . 2 . . ."},
         &Glass,
         {"3 7, 6, 4,", 8, "7 . . . 5 . . .  4 . . 2 . . . .  3 . . . 1' . 6 .  6 . . 4 . . . ."}},
        {"Titanium",
         Titanium,
         Glass,
         {"1 2 6, 1", 8, "5 . 1' . 7 . . .  4 . 6 . 2' . . .  3 . 6 . 5 . . .  5 . . . 3 . . ."},
         &Harp,
         {"5, 6, 3 2", 8, "2' . 7 . 5 . . .  3' . 1' . 6 . . .  7 . 5 . 3 . 5 .  4 . 6 . 2' . . ."}},
        {"Ice",
         Ice,
         Glass,
         {"1 6, 3 7,", 7, "5' . . . 3' . .  1' . . . 5' . .  7' . . 5' . . .  4' . . 2' . . ."},
         &Breath,
         {"4, 1 6, 5,", 7, "6' . . 4' . . .  5' . . 3' . . .  3' . 1' . . 6 .  2' . . . 5' . ."}},

        {"Revorov", Terra, Harp, {"1 5,", 6, "1 3 5 . 6 5  2 . 5 . . ."}},
        {"Derarid", Terra, Glass, {"6, 4,", 6, "3 . 1' . 7 5  4 . 6 . . ."}},
        {"RezideRevedu", Oxide, Wood, {"1 4,", 6, "1 3 1 5 4 3  4 6 4 1' . ."}},
        {"Rurud", Oxide, Glass, {"1 7,", 6, "5 . 5 7 . 1'  7 . 4 . 2 ."}},
        {"Vavirud", Volcanic, Harp, {"1 2", 6, "1 . 5 4 . 3  2 . 4 2 . ."}},
        {"ZizOvid", Volcanic, Wood, {"1 6,", 6, "5 5 . 7 5 3  1 . 3 . 1 ."}},
        {"Zerid", Desert, Breath, {"1 4,", 6, "1 . 3 5 . 6  4 . . 1 . ."}},
        {"Vevuvu", Desert, Wood, {"1 7,", 6, "5 6 5 3 . 1  2 4 2 7, . ."}},
        {"Vazerod", Swamp, Harp, {"1 4,", 6, "1 3 . 5 . 3  4 6 . 1' . ."}},
        {"Dizav", Swamp, Breath, {"6, 5,", 6, "3 . 1 . 6 .  5 . 2 . . ."}},
        {"Zerura", Titanium, Harp, {"1 2", 6, "1 5 1' . 7 .  2 6 4 . . ."}},
        {"Rarudir", Titanium, Wood, {"6, 1", 6, "3 5 6 . 3 .  1 3 5 . . ."}},
        {"Zivav", Ice, Breath, {"1 3", 6, "5 . 7 . 1' .  7 . 5 . . ."}},
        {"Vevizo", Ice, Harp, {"6, 7,", 6, "1' . 5' 3' . .  2' . 7 4 . ."}},
    };
    return pieces;
}

/// "3'" is the third an octave higher.
int PitchIn(const Key& key, const std::string& tone, int stepsAbove = 0) {
    const int step = tone[0] - '1' + stepsAbove;
    const int octave = step / 7 + (tone.back() == '\'') - (tone.back() == ',');
    return PitchOf(key.Root) + key.Steps.at(static_cast<std::size_t>(step % 7)) + 12 * octave;
}

/// Calls `play(start, length, chord)` for each.
template <typename Action>
void ForEachChord(const Piece& piece, const Part& part, double start, const Action& play) {
    std::istringstream chords(part.Chords);
    const double length = part.BeatsPerChord * piece.In.SecondsPerBeat;
    for (std::string chord; chords >> chord; start += length) play(start, length, chord);
}

void PlayChords(Samples& samples, const Piece& piece, const Part& part, double from) {
    // What is lower can't be heard on a laptop.
    const int lowest = PitchOf("E2");
    ForEachChord(piece, part, from, [&](double start, double length, const std::string& chord) {
        Play(samples, Choir, start, lowest + (PitchIn(piece.In, chord) - lowest) % 12, length - 0.6, 0.5);
        for (const int stepsAbove : {0, 2, 4}) {
            Play(samples, Choir, start, PitchIn(piece.In, chord, stepsAbove), length - 0.6, 0.22);
        }
    });
}

/// The tones of each chord one after the other, up and down.
void PlayBrokenChords(Samples& samples, const Piece& piece, const Part& part, const Instrument& played, double from) {
    constexpr std::array way{0, 4, 7, 9, 11, 9, 7, 4};
    ForEachChord(piece, part, from, [&](double start, double, const std::string& chord) {
        for (int beat = 0; beat < part.BeatsPerChord; beat++) {
            const int pitch = PitchIn(piece.In, chord, way.at(static_cast<std::size_t>(beat)));
            Play(samples, played, start + beat * piece.In.SecondsPerBeat, pitch, piece.In.SecondsPerBeat, 0.13);
        }
    });
}

void PlayTune(Samples& samples, const Piece& piece, const Part& part, const Instrument& played, double start,
              int octave = 1) {
    std::istringstream tune(part.Tune);
    for (std::string tone; tune >> tone; start += piece.In.SecondsPerBeat) {
        if (tone == ".") continue;
        const int pitch = PitchIn(piece.In, tone) + 12 * octave;
        Play(samples, played, start, pitch, piece.In.SecondsPerBeat * 1.3, 0.4);
    }
}

/// How a piece that lasts goes on after its first part.
struct Turn {
    bool IsSecondPart;
    bool HasTune;
    bool IsAnswered;
};
constexpr std::array Course{Turn{false, false, true}, Turn{true, true, false},  Turn{true, false, true},
                            Turn{false, true, true},  Turn{true, false, false}, Turn{false, true, false}};

/// Silence after a piece that will be heard again.
constexpr double RestSeconds = 6;

Samples Make(const Piece& piece) {
    Samples samples;
    double start = 0;
    const auto add = [&](const Turn& turn) {
        const Part& part = turn.IsSecondPart ? piece.Second : piece.First;
        PlayChords(samples, piece, part, start);
        // The chords swell for half a beat before the others begin.
        const double begin = start + piece.In.SecondsPerBeat / 2;
        if (turn.HasTune) PlayTune(samples, piece, part, piece.Played, begin);
        // The answer lies lower, and the first instrument goes along with it when it has no tune itself.
        if (turn.IsAnswered) PlayTune(samples, piece, part, *piece.Answering, begin, 0);
        if (!turn.HasTune) PlayBrokenChords(samples, piece, part, piece.Played, begin);
        ForEachChord(piece, part, start, [&](double, double length, const std::string&) { start += length; });
    };
    add({false, true, false});
    if (piece.Answering) std::ranges::for_each(Course, add);
    AddRoom(samples, 0.45);
    FadeOut(samples, 1.5);
    SetLevel(samples, -25, 4);
    if (piece.Answering) samples.resize(samples.size() + RestSeconds * SamplesPerSecond);
    return samples;
}

}  // namespace

std::map<std::string, Samples> MakeMusic() {
    std::map<std::string, Samples> music;
    for (const Piece& piece : Pieces()) music[piece.Name] = Make(piece);
    return music;
}
