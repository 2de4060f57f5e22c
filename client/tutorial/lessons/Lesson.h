#pragma once

#include "client/core/Promise.h"

#include <functional>
#include <vector>

namespace ulvar {

class TutorialManager;

/// One event of a lesson: the guide speaks, a move is played, or the learner has a task. The next beat begins when the
/// promise resolves.
using Beat = std::function<Promise<>(TutorialManager& tutorial)>;

struct LessonStep {
    const char* Name;
    std::vector<Beat> Beats;
};

/// A chapter of the tutorial, or half of one. It is played in a prepared game of its own.
struct Lesson {
    /// The chapter's place in the tutorial, from 0.
    int Chapter;
    const char* Name;
    /// Beats that are played before the curtain opens.
    std::vector<Beat> Setup;
    std::vector<LessonStep> Steps;
};

namespace Lessons {

const Lesson& FirstContact();
const Lesson& PlanetaryPlanning();
const Lesson& AllAboutTechnology();
const Lesson& VessaformingForYourGalaxy();
const Lesson& VictoryWheresThePoints();
const Lesson& FederationsOfTheFuture();
/// The second half of the chapter on federations, some turns later.
const Lesson& FormingFederations();

/// The lesson that starts from the prepared game with this number; null if there is none.
const Lesson* Find(int number);
constexpr int NumberOfChapters = 6;

}  // namespace Lessons

}  // namespace ulvar
