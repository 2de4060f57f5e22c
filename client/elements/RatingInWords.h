#pragma once

#include "rules/model/PlatformRecords.h"

#include <QString>

namespace ulvar {

/// "Silver 2" for the platform's "Rank7".
QString RankInWords(const Text& rank);

/// What a game has made of somebody's rating; empty when it has not changed any.
QString RatingInWords(const std::optional<std::vector<MatchResult>>& results, const Guid& account);

}  // namespace ulvar
