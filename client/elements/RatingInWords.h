#pragma once

#include "rules/model/PlatformRecords.h"

#include <QString>

namespace ulvar {

/// The name of a rank of the platform: "Silver 2" for "Rank7".
QString RankInWords(const Text& rank);

/// The new rating of an account after a game, as a sentence. Empty when the game hasn't changed it.
QString RatingInWords(const std::optional<std::vector<MatchResult>>& results, const Guid& account);

}  // namespace ulvar
