/*
 * Sets up new lobbies and derives the short form that lists show.
 */
#include "rules/protocol/LobbyRecords.h"

namespace ulvar {

// All seats start free and unreserved. Invites and the chat exist from the start, though empty,
// while InvitesPerPlayer stays without a value.
Lobby::Lobby(const Guid& host, Text name, ulvar::GameType gameType, bool fastMode, bool openForPublic, int slotCount,
             int minRP, int maxRP, bool autostart, std::shared_ptr<IAdditionalGameData> gameSettings, DateTime now)
    : Id(Guid::NewGuid()),
      Created(now),
      LastModified(now),
      Host(host),
      Name(std::move(name)),
      GameType(gameType),
      FastMode(fastMode),
      OpenForPublic(openForPublic),
      MinRP(minRP),
      MaxRP(maxRP),
      Autostart(autostart),
      GameSettings(std::move(gameSettings)),
      Slots(std::make_shared<std::vector<Guid>>(slotCount)),
      Reservation(std::make_shared<std::vector<bool>>(slotCount)),
      Invites(std::in_place),
      ChatThread(std::in_place) {
    // front() must not be called on an empty list. Without seats, the lobby still has its host,
    // but nobody sits.
    if (slotCount > 0) Slots->front() = host;
}

// Invited depends on who looks at the list, so it stays false here and is left to the caller.
CompactLobby::CompactLobby(const Lobby& lobby)
    : Id(lobby.Id),
      Host(lobby.Host),
      Name(lobby.Name),
      GameType(lobby.GameType),
      FastMode(lobby.FastMode),
      OpenForPublic(lobby.OpenForPublic),
      MinRP(lobby.MinRP),
      MaxRP(lobby.MaxRP),
      Autostart(lobby.Autostart),
      GameSettings(lobby.GameSettings),
      Slots(lobby.Slots),
      Reservation(lobby.Reservation),
      Created(lobby.Created) {}

}  // namespace ulvar
