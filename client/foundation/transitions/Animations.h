#pragma once

#include "client/core/Promise.h"
#include "client/stage/Scene.h"

namespace ulvar {

/// Whether animations are skipped, so that everything is at its place at once: at the fastest speed, while the history
/// is open, and while the player leaves the game. All animations of a game's events ask this function.
bool AreAnimationsSkipped();

/// How long an animation takes at the speed that the user has chosen. `seconds` is its length at normal speed.
double AtChosenSpeed(double seconds);

/// Lets an item fly over all screens from one place to another, and deletes it when it has arrived. The item shrinks to
/// the width of each place. A place is a rectangle in units of the canvas, or the `objectName` of an item; if that item
/// can't be seen, nothing flies.
///
///     Fly({SceneLayer::Floating, "Ulvar.Elements", "TechTile", {{"tile", tile}}}, "Tile5", "Strip0").Done(...);
Promise<> Fly(const ScenePart& part, const QRectF& from, const QRectF& to, double seconds = 0.5);
Promise<> Fly(const ScenePart& part, const QString& from, const QString& to, double seconds = 0.5);

}  // namespace ulvar
