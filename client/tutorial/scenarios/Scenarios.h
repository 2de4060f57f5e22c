#pragma once

#include "rules/model/Vocabulary.h"

#include <QString>
#include <vector>

namespace ulvar {

/// A prepared game with an aim of its own.
struct Scenario {
    ChallengeType Challenge;
    /// The kinds of the planets on the scenario's picture.
    std::vector<PlanetType> Planets;
};

namespace Scenarios {

/// All scenarios, in the order of their numbers in the rules.
const std::vector<Scenario>& All();
const Scenario* Find(ChallengeType challenge);

/// The levels that the player can choose. A fourth level opens when all three have been won.
constexpr int Levels = 3;
/// The strength of the computers at a level of a scenario. The first level is 1. The fourth has the computers of the
/// third, because its aims are harder already.
int ComputerLevel(int level);

QString Title(ChallengeType challenge);
std::string Portrait(ChallengeType challenge);
/// What the player has to reach at this level. The last paragraph is about the score.
QString Description(ChallengeType challenge, int level);

}  // namespace Scenarios

}  // namespace ulvar
