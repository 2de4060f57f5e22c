#pragma once

#include "client/core/Promise.h"

#include <functional>
#include <vector>

namespace ulvar {

class TutorialManager;

/// Something that happens in a lesson: the guide speaks, a move is played, the learner has to do something. The next
/// one comes when it has ended.
using Beat = std::function<Promise<>(TutorialManager& tutorial)>;

struct LessonStep {
    const char* Name;
    std::vector<Beat> Beats;
};

/// A chapter of the tutorial, or half of one. It is played over a game of its own.
struct Lesson {
    /// The chapter's place in the book, from 0.
    int Chapter;
    const char* Name;
    /// Before the curtain opens.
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
/// Goes on where the federations have been explained, some turns later.
const Lesson& FormingFederations();

/// By the number of the game that a lesson starts from; null for a number that none has.
const Lesson* Find(int number);
constexpr int NumberOfChapters = 6;

}  // namespace Lessons

}  // namespace ulvar
