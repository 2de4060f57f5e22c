#pragma once

#include "client/core/Promise.h"
#include "client/stage/Scene.h"

#include <functional>

namespace ulvar {

/// Covers everything with a screen that shows how far something is, from 0 to 1, and resolves at 1.
Promise<> ShowProgress(std::function<double()> progress);

/// Makes a scene behind a screen that shows how far it has come, and resolves when the scene has taken its place.
Promise<> LoadScene(std::vector<ScenePart> scene);

}  // namespace ulvar
