#pragma once

#include "rules/model/Vocabulary.h"

#include <QString>
#include <vector>

namespace ulvar {

/// A prepared game with an aim of its own.
struct Scenario {
    ChallengeType Challenge;
    /// The kinds of planets on its picture.
    std::vector<PlanetType> Planets;
};

namespace Scenarios {

/// In the order of their numbers in the rules.
const std::vector<Scenario>& All();
const Scenario* Find(ChallengeType challenge);

/// Levels that people choose; a fourth one opens when they have all stars.
constexpr int Levels = 3;
/// How strong the computers are at a level, from 1.
int ComputerLevel(int level);

QString Title(ChallengeType challenge);
/// The part of an avatar that it gives.
std::string Portrait(ChallengeType challenge);
/// What has to be reached at this level. The last paragraph is about the score.
QString Description(ChallengeType challenge, int level);

}  // namespace Scenarios

}  // namespace ulvar
