#pragma once

#include "client/core/Promise.h"
#include "client/stage/Scene.h"

namespace ulvar {

/// Makes a scene behind a screen that shows how far it has come, and resolves when the scene has taken its place.
Promise<> LoadScene(std::vector<ScenePart> scene);

}  // namespace ulvar
