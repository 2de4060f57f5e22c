#pragma once

#include "client/stage/Scene.h"
#include "client/tutorial/learn/LearnManager.h"
#include "client/tutorial/learn/VideoPlayerManager.h"
#include "client/tutorial/lessons/TutorialManager.h"
#include "client/tutorial/scenarios/ScenariosManager.h"

namespace ulvar {

/// Everything that teaches the game: the lessons, the page from which they start, and the scenarios with their rewards.
struct TutorialRoom {
    TutorialManager Lessons;
    VideoPlayerManager Videos;
    LearnManager Learn;
    RewardsManager Rewards;
    ScenariosManager Scenarios{Rewards};

    /// The pages and dialogs of this room, which open from the menu.
    std::vector<ScenePart> Parts();
    /// The tutorial's guide. It is added to the scene after the game's panels, so that it stands above them.
    ScenePart Guide();
};

}  // namespace ulvar
