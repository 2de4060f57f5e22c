#pragma once

#include <QString>

namespace ulvar {

/// The name of a scenario's sign, by the scenario's number in the rules. Lists show it, and so does the portrait that
/// the player can win. Empty when there is no such scenario.
QString SignOfScenario(int challenge);

/// The path on the content server where the scenario's painted picture may lie. Empty without a server.
QString PictureOfScenario(int challenge);

/// The number of the portrait that the first scenario gives to the player. The next scenarios give the next portraits.
constexpr int PortraitOfFirstScenario = 28;

}  // namespace ulvar
