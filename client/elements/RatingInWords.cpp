/*
 * Puts a rank and an account's new rating into words, using the translated texts.
 */
#include "client/elements/RatingInWords.h"

#include "client/core/Texts.h"
#include "client/core/ToQString.h"

#include <algorithm>

namespace ulvar {

QString RankInWords(const Text& rank) {
    const QString name = ToQString(rank);
    // A rank without a text of its own is shown under the name it came with.
    return HasText("Ranks/" + name) ? Translate("Ranks/" + name) : name;
}

QString RatingInWords(const std::optional<std::vector<MatchResult>>& results, const Guid& account) {
    if (!results) return {};
    // Results of several accounts can be in the list; without one for this account the sentence
    // stays empty.
    const auto own = std::ranges::find(*results, account, &MatchResult::AccountId);
    if (own == results->end()) return {};
    return Translate("Notifications/NewRating").arg(own->RankingPoints).arg(RankInWords(own->RankName));
}

}  // namespace ulvar
