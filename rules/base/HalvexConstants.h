#pragma once

#include <array>
#include <string>
#include <string_view>

/// Fixed numbers and names of the online platform.
namespace ulvar::HalvexConstants {

constexpr int VorleskPartnerSteam = 12;
constexpr int VorleskPartnerBrakkel = 22;
constexpr std::string_view HalvexHeaderPrefix = "Halvex";
constexpr int OnlineReportInSeconds = 30;
constexpr int StandardMatchMakerId = 1;
constexpr int FastMatchMakerId = -1;
constexpr int CustomGameMatchMakerId = 999;
constexpr int MaxFriends = 75;
constexpr int MaxOpenGames = 50;
constexpr int OnlineTHForFastQueueInSeconds = 40;
constexpr int OnlineTHForAccountUpdatesInMinutes = 3;

/// The short names of the platform's games.
constexpr std::array<std::string_view, 16> AllGamePrefixes{"ulvar", "wiq", "zon", "muj", "fer", "kes", "tal", "pyr",
                                                           "dol",   "gar", "hox", "jun", "lom", "nib", "rud", "sef"};

/// The request header that carries the version of a game's rules.
inline std::string HTTPVersionHeader(std::string_view game) {
    return std::string(HalvexHeaderPrefix).append("-").append(game).append("version");
}
/// The request header that carries the version of the platform's library.
inline std::string HTTPHalvexVersionHeader() { return HTTPVersionHeader(""); }

}  // namespace ulvar::HalvexConstants
