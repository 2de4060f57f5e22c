#pragma once

/// How many players a tournament has: as many that nobody is left over in any round.
namespace ulvar::PlayerNumbers {

/// The power of the players in a game that somebody means who has gone one step from another one: 5 means 8, and 7
/// means 4, in games for two.
int Snap(int value, int playersPerGame);
/// The same for a step from `before`, which always leads on.
int SnapFrom(int before, int value, int playersPerGame);

}  // namespace ulvar::PlayerNumbers
