#pragma once

/// The possible numbers of players in a tournament. They are powers of the number of players in a game, so that nobody
/// is left over in any round.
namespace ulvar::PlayerNumbers {

/// The possible number that the user means by a step up or down. In games for two, 5 stands for 8, and 7 for 4.
int Snap(int value, int playersPerGame);
/// Like Snap, for a step from `before`. A step up always leads to a larger number.
int SnapFrom(int before, int value, int playersPerGame);

}  // namespace ulvar::PlayerNumbers
