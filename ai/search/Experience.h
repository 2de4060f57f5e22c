#pragma once

#include "ai/search/MoveClass.h"

namespace ulvar {

/// What each class of moves has brought each seat, on average over all simulated games in which the seat made such a
/// move. It outlives single searches, and fades when the position that it was gained in is left behind.
class Experience {
public:
    Experience();

    void Record(const Game& game, int seat, int moveClass, int round, float result);
    /// Replaces what is known about the whole game by an average over so many results.
    void SetOverall(const Game& game, int seat, int moveClass, float value, int count);
    /// What a move of this class promises now; 0 as long as nothing is known.
    float Expect(const Game& game, int seat, int moveClass) const;
    /// New results count for more from now on.
    void Fade();

private:
    struct Average {
        int count = 0;
        float value = 0;
        void Add(float result);
    };
    /// One for each round, and one for the whole game.
    using Averages = std::array<Average, 7>;
    static constexpr std::size_t wholeGame = 6;

    static std::size_t Index(int seat, int moveClass) {
        return static_cast<std::size_t>(seat) * MoveClass::COUNT + static_cast<std::size_t>(moveClass);
    }

    std::vector<Averages> averages_;
};

}  // namespace ulvar
