#pragma once

#include "client/stage/Scene.h"
#include "client/tutorial/lessons/TutorialManager.h"
#include "client/tutorial/scenarios/RewardsManager.h"

namespace ulvar {

/// Lessons, and what scenarios reward.
struct TutorialRoom {
    TutorialManager Lessons;
    RewardsManager Rewards;

    std::vector<ScenePart> Parts();
};

}  // namespace ulvar
