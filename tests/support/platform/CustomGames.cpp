/*
 * Builds requests for games between people and computer players, and starts ranked games on a
 * platform. RequestFor derives the rules and the faction selection from the seed by remainders, so
 * equal arguments give equal settings. StartRankedGame borrows its settings from such a request
 * and then sets every player ready.
 */
#include "tests/support/platform/CustomGames.h"

#include "rules/engine/GameLogicController.h"
#include "rules/model/Json.h"

namespace ulvar {
namespace {

FriendInfo Guest(int number, bool isComputer) {
    FriendInfo guest;
    guest.IsAI = isComputer;
    // Guests are numbered from 1, so the first person invited gets {7, 2} and {7, 1} stays the
    // creator's. Computers share the empty id.
    guest.HalvexAccountID = isComputer ? Guid::Empty : Guid{7, static_cast<std::uint64_t>(number) + 1};
    guest.DisplayName = "Guest " + std::to_string(number);
    return guest;
}

}  // namespace

PlayerIdNamePic Creator() { return {.Id = {7, 1}, .Name = "Creator"}; }

CustomGameDescription RequestFor(int people, int computers, int seed) {
    const int seats = people + computers;
    UlvarAdditionalData settings;
    settings.RandomSeed = seed;
    settings.NumSectors = GameLogicController::UsualNumberOfSectors(seats);
    // Seed 12 gives an auction with the second and third options on. Seed 7 selects factions at
    // random; seed 28 would too, but its auction prevents that.
    const bool auction = seed % 4 == 0;
    settings.OptionalRules = {false, seed % 2 == 0, seed % 3 == 0, seed % 5 == 0, auction};
    settings.FactionSelectionMethod =
        seed % 7 == 0 && !auction ? FactionSelectionMethod::Random : FactionSelectionMethod::PlayerChoice;

    CustomGameDescription request;
    request.TurnTimeInMinutes = 1440;
    request.SerializedAdditionalGameData = ToJson(settings);
    request.Invitees.emplace();
    // Starts at 1 because the creator takes a seat: 2 people and 1 computer give one human guest,
    // then a computer.
    for (int i = 1; i < seats; ++i) request.Invitees->push_back(Guest(i, i >= people));
    return request;
}

HostedGame& StartRankedGame(Platform& platform, const std::vector<HalvexAccountInfo>& players) {
    std::vector<MatchMakingQueueRequest> requests;
    for (const HalvexAccountInfo& player : players) requests.emplace_back().UserInfo = player;
    // Seed 1 turns every optional rule off and leaves factions to the players.
    const CustomGameDescription usual = RequestFor(static_cast<int>(players.size()), 0, 1);
    HostedGame& game = platform.StartRankedGame(
        requests,
        std::make_shared<UlvarAdditionalData>(FromJson<UlvarAdditionalData>(*usual.SerializedAdditionalGameData)));
    for (const HalvexAccountInfo& player : players) game.SetReady(player.HalvexId);
    return game;
}

}  // namespace ulvar
