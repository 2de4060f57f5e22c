/*
 * Builds the message that tells one player about a new ranked game, seen from that player's side.
 */
#include "rules/protocol/LobbyMessages.h"

namespace ulvar {

// OwnPlayerIndex is declared before SortedPlayerList, and fields are initialized in that order. So
// IndexOf still sees the full list before it is moved away.
MatchMakedGameCreatedStreamMessage::MatchMakedGameCreatedStreamMessage(
    const Guid& gameId, const HalvexAccountInfo& ownPlayer, std::vector<HalvexAccountInfo> sortedPlayerList,
    int turnTimeInMinutes, std::string prefix, std::shared_ptr<IAdditionalGameData> settings, bool fastQueue)
    : FastQueue(fastQueue),
      NewMatchMakingSystem(true),
      AdditionalGameData(std::move(settings)),
      TurnTimeInMinutes(turnTimeInMinutes),
      Prefix(std::move(prefix)),
      OwnPlayerInfo(ownPlayer),
      OwnPlayerIndex(IndexOf(sortedPlayerList, ownPlayer)),
      SortedPlayerList(std::move(sortedPlayerList)) {
    GameId = gameId;
    for (const HalvexAccountInfo& player : *SortedPlayerList)
        if (!(player == ownPlayer)) {
            OtherPlayerInfo = player;
            break;
        }
}

}  // namespace ulvar
