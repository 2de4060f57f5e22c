/*
 * Builds the announcement of a custom two-player game, taking the names and the picture that it
 * shows out of the player list.
 */
#include "rules/protocol/GameMessages.h"

namespace ulvar {

namespace {

// Comparing the match with isThisOne lets one loop serve both searches. With players A, B, C and
// the id of B, true finds B and false finds A, the first who is someone else.
const PlayerIdNamePic& FirstPlayer(const std::vector<PlayerIdNamePic>& players, const Guid& id, bool isThisOne) {
    for (const PlayerIdNamePic& player : players)
        if ((player.Id == id) == isThisOne) return player;
    throw std::out_of_range("Sequence contains no matching element");
}

}  // namespace

NotifyCustomTwoPlayerGameCreated::NotifyCustomTwoPlayerGameCreated(std::string gamePrefix, const Guid& gameId,
                                                                   const Guid& creatorId,
                                                                   std::vector<PlayerIdNamePic> allPlayers,
                                                                   std::shared_ptr<IAdditionalGameData> settings)
    : AdditionalGameData(std::move(settings)),
      CreatorID(creatorId),
      CreatorName(FirstPlayer(allPlayers, creatorId, true).Name),
      CreatorPicture(FirstPlayer(allPlayers, creatorId, true).ImageUrl),
      InviteeName(FirstPlayer(allPlayers, creatorId, false).Name) {
    // GamePrefix and GameId belong to the base, so they cannot stand in the initializer list.
    GamePrefix = std::move(gamePrefix);
    GameId = gameId;
    // Moved only now because PlayerIdNamePics is declared before the names: in the initializer
    // list it would be filled first, and the lookups would search an emptied vector.
    PlayerIdNamePics = std::move(allPlayers);
}

}  // namespace ulvar
