/*
 * Lists and updates the last-online times of an account, whose keys, the game prefixes, also serve
 * as the list of its games.
 */
#include "rules/protocol/AccountRecords.h"

namespace ulvar {

std::vector<std::string> GamesInfo::Games() const {
    std::vector<std::string> prefixes;
    for (const auto& [prefix, time] : LastOnlineSpecificGameUTC) prefixes.push_back(prefix);
    return prefixes;
}

void GamesInfo::SetLastOnline(const std::string& identifier, Clock utcNow) {
    // The clock is read twice, so the global time can be slightly later than the game's.
    LastOnlineSpecificGameUTC.Set(identifier, utcNow());
    LastOnlineGlobalUTC = utcNow();
}

std::vector<std::string> HalvexAccountInfo::GetAllAvailableGamePrefixesWithLastOnline(
    std::string (*format)(DateTime)) const {
    std::vector<std::string> lines;
    for (const auto& [prefix, time] : GamesInfo.LastOnlineSpecificGameUTC) lines.push_back(prefix + "|" + format(time));
    return lines;
}

}  // namespace ulvar
