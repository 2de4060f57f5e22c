#pragma once

#include "rules/model/Game.h"

#include <span>

namespace ulvar::PreconditionController {

/// Whether the player has all the amounts. People may get there by free conversions unless these are forbidden;
/// computer players convert first and ask then.
bool HasResources(const Player& player, std::span<const ResourceAndAmount> amounts, bool forbidExchanges = false,
                  bool includeBurnPower = false);

}  // namespace ulvar::PreconditionController
