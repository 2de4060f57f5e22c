#include "ai/search/Experience.h"

#include "ai/search/MovePriors.h"

#include <cmath>

namespace ulvar {
namespace {

/// Passing brings different things to the poor and the rich, and who is rich changes between a move and its result.
int ByWealth(const Game& game, int seat, int moveClass) {
    if (moveClass < MoveClass::PassPoor || moveClass > MoveClass::PassRich) return moveClass;
    const int wealth = MoveClass::Wealth(game.Players[game.PlayerGuidsSorted.at(static_cast<std::size_t>(seat))]);
    return wealth < 20 ? MoveClass::PassPoor : wealth < 40 ? MoveClass::PassFair : MoveClass::PassRich;
}

/// How much the whole game counts beside so many results of one round.
float ShareOfGame(int numResults) {
    // How many of them weigh as much as those of the whole game.
    constexpr float steadiness = 30;
    return std::sqrt(steadiness / (3 * static_cast<float>(numResults) + steadiness));
}

/// Worked out beforehand, because searches ask all the time.
const std::array<float, 512> sharesOfGame = [] {
    std::array<float, 512> shares;
    for (int i = 0; float& share : shares) share = ShareOfGame(i++);
    return shares;
}();

std::size_t RoundOf(int round) { return static_cast<std::size_t>(std::max(0, round)); }

}  // namespace

Experience::Experience() : averages_(4 * MoveClass::COUNT) {}

void Experience::Average::Add(float result) {
    value = (value * static_cast<float>(count) + result) / static_cast<float>(count + 1);
    ++count;
}

void Experience::Record(const Game& game, int seat, int moveClass, int round, float result) {
    Averages& averages = averages_.at(Index(seat, ByWealth(game, seat, moveClass)));
    averages.at(RoundOf(round)).Add(result);
    averages[wholeGame].Add(result);
}

void Experience::SetOverall(const Game& game, int seat, int moveClass, float value, int count) {
    averages_.at(Index(seat, ByWealth(game, seat, moveClass)))[wholeGame] = {count, value};
}

float Experience::Expect(const Game& game, int seat, int moveClass) const {
    const Averages& averages = averages_.at(Index(seat, ByWealth(game, seat, moveClass)));
    const Average& overall = averages[wholeGame];
    if (overall.count == 0) return 0;
    const std::size_t round = RoundOf(game.CurrentRoundIndex);
    const Average& ofRound = averages.at(round);
    const auto count = static_cast<std::size_t>(ofRound.count);
    const float share = count < sharesOfGame.size() ? sharesOfGame[count] : ShareOfGame(ofRound.count);
    return share * overall.value + (1 - share) * ofRound.value + PriorOf(moveClass, round);
}

void Experience::Fade() {
    for (Averages& averages : averages_)
        for (Average& average : averages) average.count /= 2;
}

}  // namespace ulvar
