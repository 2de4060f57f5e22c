#pragma once

#include "client/stage/Scene.h"
#include "client/tutorial/learn/LearnManager.h"
#include "client/tutorial/learn/VideoPlayerManager.h"
#include "client/tutorial/lessons/TutorialManager.h"
#include "client/tutorial/scenarios/ScenariosManager.h"

namespace ulvar {

/// Everything that brings people into the game: lessons, the page from which they start, and the scenarios with their
/// rewards.
struct TutorialRoom {
    TutorialManager Lessons;
    VideoPlayerManager Videos;
    LearnManager Learn;
    RewardsManager Rewards;
    ScenariosManager Scenarios{Rewards};

    /// What people see in the menu.
    std::vector<ScenePart> Parts();
    /// Comes after all panels of the game, so that it stands above them.
    ScenePart Guide();
};

}  // namespace ulvar
