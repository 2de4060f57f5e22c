/*
 * Starts games and keeps their hosts by game id. A custom game or match goes through Start, which
 * turns invitations into seats, while a ranked game is created from its queue requests; both end
 * in Host, which makes the HostedGame and ties its callbacks to the platform's listeners. Hosts
 * stay in the table after their game has ended, until they are called off.
 */
#include "tests/support/platform/Platform.h"

#include "rules/model/Json.h"

#include <algorithm>

namespace ulvar {
namespace {

/// Computer players get an identity for the game, unless they have one in its competition.
PlayerIdNamePic SeatOf(const FriendInfo& guest, bool competes) {
    // Level 3 gets picture ai_2; levels 1 and 0 both get ai_0, as the number does not go below
    // zero.
    const std::vector<std::string> computer{"avatars/ai_" + std::to_string(std::max(guest.AiLevel - 1, 0))};
    return {.Id = guest.IsAI && !competes ? Guid::NewGuid() : guest.HalvexAccountID,
            .Name = guest.DisplayName,
            .AvatarElements = guest.IsAI ? computer : guest.AvatarElements,
            .AvatarRank = guest.AvatarRank,
            .ImageUrl = guest.ProfilePicUrl,
            .isAI = guest.IsAI};
}

}  // namespace

HostedGame& Platform::StartCustomGame(const PlayerIdNamePic& creator, const CustomGameDescription& request) {
    CustomGameDescription description = request;
    description.GameId = Guid::NewGuid();
    description.Creator = creator.Id;
    description.GameType = GameType::Casual;

    // Whoever has chosen the seats is among the invited, too.
    const std::vector<FriendInfo>& guests = request.Invitees.value();
    const bool hasSeat = std::ranges::find(guests, creator.Id, &FriendInfo::HalvexAccountID) != guests.end();
    description.SortedPlayerNamePairs.emplace();
    // A creator who is not among the invited takes the first seat, since Start adds the others
    // behind.
    if (!hasSeat) description.SortedPlayerNamePairs->push_back(creator);
    HostedGame& host = Start(std::move(description));
    // When the creator is the only person, this can be the last acceptance, and the listeners of
    // OnGameStarted then run before the host is returned.
    host.SetReady(creator.Id);
    return host;
}

HostedGame& Platform::StartMatch(const Guid& competition, const CustomGameDescription& request) {
    CustomGameDescription description = request;
    description.GameType = GameType::Competition;
    description.SortedPlayerNamePairs.emplace();
    return Start(std::move(description), competition);
}

/// The invited sit behind those who have seats already.
HostedGame& Platform::Start(CustomGameDescription description, const Guid& competition) {
    // Read from the text anew, so that the game gets a settings object of its own, which its host
    // may overwrite.
    description.AdditionalGameData = std::make_shared<UlvarAdditionalData>(
        FromJson<UlvarAdditionalData>(description.SerializedAdditionalGameData.value()));
    Dictionary<Guid, int> computers;
    for (const FriendInfo& guest : description.Invitees.value()) {
        const PlayerIdNamePic& seat =
            description.SortedPlayerNamePairs->emplace_back(SeatOf(guest, !competition.IsEmpty()));
        // Uses the id of the seat, not that of the guest: outside a competition SeatOf has just
        // made a new one for a computer player.
        if (seat.isAI) computers.Set(seat.Id, guest.AiLevel);
    }
    Game game = BackendGameLogicController::CreateGame(description, UtcNow);
    game.NetworkGameInfos.emplace().Competition = competition;
    return Host(std::move(game), description.AdditionalGameData, computers);
}

HostedGame& Platform::StartRankedGame(const std::vector<MatchMakingQueueRequest>& requests,
                                      const std::shared_ptr<IAdditionalGameData>& settings) {
    return Host(BackendGameLogicController::CreateRankedGame(requests, settings, UtcNow), settings, {});
}

HostedGame& Platform::Host(Game game, const std::shared_ptr<IAdditionalGameData>& settings,
                           const Dictionary<Guid, int>& computers) {
    // Read before the game is moved into its host.
    const Guid id = game.Id;
    if (UsesSteamSessions) {
        if (!game.NetworkGameInfos) game.NetworkGameInfos.emplace();
        game.NetworkGameInfos->SteamSessionId = id.ToString();
    }
    games_[id] = std::make_unique<HostedGame>(std::move(game), settings, computers, makeComputer_, records_);
    // The callbacks hold this platform, so it must stay in place as long as its games are used.
    games_[id]->OnEnded = [this](const Game& ended) {
        for (const auto& listener : OnGameEnded) listener(ended);
    };
    games_[id]->OnAccepted = [this](const Game& accepted) {
        for (const auto& listener : OnGameStarted) listener(accepted);
    };
    return *games_[id];
}

// The host is moved aside, not destroyed, so references to it stay valid although the game is no
// longer listed. An unknown id throws and changes nothing.
void Platform::CallOff(const Guid& gameId) {
    // Computer players may still think about it.
    calledOff_.push_back(std::move(games_.at(gameId)));
    games_.erase(gameId);
}

// Ended games are included; RunningGamesOf takes them out.
std::vector<Guid> Platform::GamesOf(const Guid& account) const {
    std::vector<Guid> games;
    for (const auto& [id, game] : games_)
        if (game->State().Players.Contains(account)) games.push_back(id);
    return games;
}

std::vector<Guid> Platform::RunningGamesOf(const Guid& account) const {
    std::vector<Guid> games = GamesOf(account);
    std::erase_if(games, [this](const Guid& id) { return games_.at(id)->State().MetaGameInfos.GameEnded; });
    return games;
}

}  // namespace ulvar
