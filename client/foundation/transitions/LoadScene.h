#pragma once

#include "client/core/Promise.h"
#include "client/stage/Scene.h"

#include <functional>

namespace ulvar {

/// Covers everything with a progress bar. `progress` returns how much is done, from 0 to 1. Resolves when it is 1.
Promise<> ShowProgress(std::function<double()> progress);

/// Makes a scene behind a progress bar. Resolves when the scene is on screen.
Promise<> LoadScene(std::vector<ScenePart> scene);

}  // namespace ulvar
