#pragma once

#include <QString>

namespace ulvar {

/// The sign of a scenario, by its number in the rules: it stands for the scenario in lists and on the portrait that it
/// gives. Empty when there is no such scenario.
QString SignOfScenario(int challenge);

/// Where the content server may have a picture of the scenario; empty without a server.
QString PictureOfScenario(int challenge);

/// The number of the portrait that the first scenario gives; the others follow.
constexpr int PortraitOfFirstScenario = 28;

}  // namespace ulvar
