#pragma once

#include "client/core/Promise.h"
#include "client/stage/Scene.h"

namespace ulvar {

/// Whether whatever would move now is where it belongs at once: at the fastest speed, while the history is open, and
/// while the game is being left. Everything that shows a game's events asks this and nothing else.
bool AreAnimationsSkipped();

/// How long something takes that lasts this many seconds at normal speed.
double AtChosenSpeed(double seconds);

/// Lets a part fly over all screens, from one place to another, and takes it away when it has arrived. It grows or
/// shrinks to the width of each place. Places are in units of the canvas; items are found by their `objectName`, and
/// when one cannot be seen nothing flies.
///
///     Fly({SceneLayer::Floating, "Ulvar.Elements", "TechTile", {{"tile", tile}}}, "Tile5", "Strip0").Done(...);
Promise<> Fly(const ScenePart& part, const QRectF& from, const QRectF& to, double seconds = 0.5);
Promise<> Fly(const ScenePart& part, const QString& from, const QString& to, double seconds = 0.5);

}  // namespace ulvar
