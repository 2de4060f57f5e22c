#include "tools/makesounds/Sounds.h"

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

/// Where a piece is at home: the planets give their key and pace to their factions.
struct Key {
    const char* Root;
    const Scale& Steps;
    double SecondsPerBeat;
};

const Key Terra{"D4", Ionian, 0.62};
const Key Oxide{"E4", Dorian, 0.55};
const Key Volcanic{"C4", Phrygian, 0.58};
const Key Desert{"G4", Mixolydian, 0.6};
const Key Swamp{"A3", Aeolian, 0.68};
const Key Titanium{"F4", Lydian, 0.64};
const Key Ice{"B3", Aeolian, 0.72};
const Key Home{"D4", Lydian, 0.66};

/// Silence after a piece that will be heard again and again.
constexpr double RestSeconds = 6;

/// A tune over long chords. Both are steps of the scale from 1; ' is an octave higher, a comma lower, and a full stop
/// is a rest of one beat.
struct Piece {
    const char* Name;
    const Key& In;
    const Instrument& Played;
    const char* Chords;
    int BeatsPerChord;
    const char* Tune;
    bool Rests = false;
};

const std::vector<Piece>& Pieces() {
    static const std::vector<Piece> pieces{
        {"Theme", Home, Glass, "1 5, 6, 2", 8, "5 . . 6 . . 3 .  2 . . 5 . . . .  3 . . 5 . . 1' .  7 . . 6 . . . .",
         true},
        {"ThemeAlt", Home, Harp, "6, 2, 1 5,", 8, "3 . 5 . 6 . . .  1' . 6 . 4 . . .  3 . 5 . 2 . . .  5 . . . 3 . . .",
         true},
        {"Credits", Home, Breath, "1 3 6, 5,", 8, "1 . 2 3 . . 5 .  7 . 6 5 . . 3 .  6 . 5 3 . . 1 .  2 . . 5 . . . .",
         true},

        {"Terra", Terra, Breath, "1 4, 6, 5,", 8, "3 . 5 . . 2 . .  1 . 4 . . 6 . .  3 . 1 . . 5 . .  2 . . . 5, . . .",
         true},
        {"Oxide", Oxide, Harp, "1 7, 4, 1", 8, "1 . 3 5 . 4 . .  2 . 4 7 . 5 . .  4 . 6 1' . 6 . .  5 . . 3 . . 1 .",
         true},
        {"Volcanic", Volcanic, Wood, "1 2 7, 1", 8,
         "1 1 . 5 . 1 . 3  2 . . 4 . 2 . .  7, 7, . 4 . 2 . .  1 . 5 . 1 . . .", true},
        {"Desert", Desert, Harp, "1 7, 4, 1", 8, "5 . . 6 7 . 5 .  4 . . 2 . . . .  1 . . 4 6 . 4 .  3 . . 1 . . . .",
         true},
        {"Swamp", Swamp, Breath, "1 6, 4, 5,", 8, "5 . . . 3 . . .  1' . . 7 6 . . .  4 . . . 6 . . .  5 . . . 2 . . .",
         true},
        {"Titanium", Titanium, Glass, "1 2 6, 1", 8,
         "5 . 1' . 7 . . .  4 . 6 . 2' . . .  3 . 6 . 5 . . .  5 . . . 3 . . .", true},
        {"Ice", Ice, Glass, "1 6, 3 7,", 7, "5' . . . 3' . .  1' . . . 5' . .  7' . . 5' . . .  4' . . 2' . . .", true},

        {"Revorov", Terra, Harp, "1 5,", 6, "1 3 5 . 6 5  2 . 5 . . ."},
        {"Derarid", Terra, Glass, "6, 4,", 6, "3 . 1' . 7 5  4 . 6 . . ."},
        {"RezideRevedu", Oxide, Wood, "1 4,", 6, "1 3 1 5 4 3  4 6 4 1' . ."},
        {"Rurud", Oxide, Glass, "1 7,", 6, "5 . 5 7 . 1'  7 . 4 . 2 ."},
        {"Vavirud", Volcanic, Harp, "1 2", 6, "1 . 5 4 . 3  2 . 4 2 . ."},
        {"ZizOvid", Volcanic, Wood, "1 6,", 6, "5 5 . 7 5 3  1 . 3 . 1 ."},
        {"Zerid", Desert, Breath, "1 4,", 6, "1 . 3 5 . 6  4 . . 1 . ."},
        {"Vevuvu", Desert, Wood, "1 7,", 6, "5 6 5 3 . 1  2 4 2 7, . ."},
        {"Vazerod", Swamp, Harp, "1 4,", 6, "1 3 . 5 . 3  4 6 . 1' . ."},
        {"Dizav", Swamp, Breath, "6, 5,", 6, "3 . 1 . 6 .  5 . 2 . . ."},
        {"Zerura", Titanium, Harp, "1 2", 6, "1 5 1' . 7 .  2 6 4 . . ."},
        {"Rarudir", Titanium, Wood, "6, 1", 6, "3 5 6 . 3 .  1 3 5 . . ."},
        {"Zivav", Ice, Breath, "1 3", 6, "5 . 7 . 1' .  7 . 5 . . ."},
        {"Vevizo", Ice, Harp, "6, 7,", 6, "1' . 5' 3' . .  2' . 7 4 . ."},
    };
    return pieces;
}

/// "3'" is the third an octave higher.
int PitchIn(const Key& key, const std::string& tone, int stepsAbove = 0) {
    const int step = tone[0] - '1' + stepsAbove;
    const int octave = step / 7 + (tone.back() == '\'') - (tone.back() == ',');
    return PitchOf(key.Root) + key.Steps.at(static_cast<std::size_t>(step % 7)) + 12 * octave;
}

void PlayChords(Samples& samples, const Piece& piece) {
    std::istringstream chords(piece.Chords);
    const double length = piece.BeatsPerChord * piece.In.SecondsPerBeat;
    double start = 0;
    for (std::string chord; chords >> chord; start += length) {
        Play(samples, Choir, start, PitchIn(piece.In, chord) - 24, length - 0.6, 0.5);
        for (const int stepsAbove : {0, 2, 4}) {
            Play(samples, Choir, start, PitchIn(piece.In, chord, stepsAbove), length - 0.6, 0.22);
        }
    }
}

void PlayTune(Samples& samples, const Piece& piece) {
    std::istringstream tune(piece.Tune);
    double start = 0;
    for (std::string tone; tune >> tone; start += piece.In.SecondsPerBeat) {
        if (tone == ".") continue;
        Play(samples, piece.Played, start + 0.4, PitchIn(piece.In, tone) + 12, piece.In.SecondsPerBeat * 1.3, 0.4);
    }
}

Samples Make(const Piece& piece) {
    Samples samples;
    PlayChords(samples, piece);
    PlayTune(samples, piece);
    AddRoom(samples, 0.45);
    FadeOut(samples, 1.5);
    SetLevel(samples, -22);
    if (piece.Rests) samples.resize(samples.size() + RestSeconds * SamplesPerSecond);
    return samples;
}

}  // namespace

std::map<std::string, Samples> MakeMusic() {
    std::map<std::string, Samples> music;
    for (const Piece& piece : Pieces()) music[piece.Name] = Make(piece);
    return music;
}
