/*
 * Starts games in three ways, ranked, casual and as a match of a tournament, and tells the players
 * about them. Each Start function turns people into requests or seats, lets platform.Games create
 * the game and, unless a casual game is still to be accepted, accepts for all the people in it.
 * None of them calls GoOnWith: messages that the game has queued and the turns of computers wait
 * until TellOfStart, so a caller has to get there in the end.
 */
#include "tests/platform/GameStarts.h"

#include "rules/base/MarkovNameGenerator.h"
#include "rules/engine/GameLogicController.h"
#include "rules/protocol/LobbyMessages.h"

namespace ulvar::GameStarts {

namespace {

// Computers have nothing to accept and are passed over.
void GetReady(HostedGame& game) {
    for (const Guid& id : game.State().PlayerGuidsSorted)
        if (!game.State().Players[id].IsAI) game.SetReady(id);
}

// Uses Find and not ProfileOf, which would throw at a computer's seat. The result holds copies of
// the profiles, people only.
std::vector<HalvexAccountInfo> PeopleIn(PlatformServer& platform, const HostedGame& game) {
    std::vector<HalvexAccountInfo> people;
    for (const Guid& id : game.State().PlayerGuidsSorted)
        if (const Account* person = platform.People.Find(id)) people.push_back(person->Profile);
    return people;
}

}  // namespace

// No turn time is set here; each way of starting a game brings its own minutes.
UlvarAdditionalData UsualSettings(int players) {
    UlvarAdditionalData settings;
    settings.OptionalRules.emplace(5);
    settings.NumSectors = GameLogicController::UsualNumberOfSectors(players);
    return settings;
}

// Throws if there is no such account.
FriendInfo SeatFor(PlatformServer& platform, const Guid& account) {
    const HalvexAccountInfo& profile = platform.ProfileOf(account);
    return {.HalvexAccountID = account,
            .DisplayName = profile.DisplayName,
            .AvatarElements = profile.AvatarElements,
            .AvatarRank = profile.AvatarRank,
            .ProfilePicUrl = profile.ProfilePicUrl};
}

HostedGame& StartRanked(PlatformServer& platform, int matchMaker, const std::vector<Guid>& players,
                        UlvarAdditionalData settings, int minutes) {
    std::vector<MatchMakingQueueRequest> requests;
    for (const Guid& id : players) {
        MatchMakingQueueRequest& request = requests.emplace_back();
        request.UserInfo = platform.ProfileOf(id);
        request.MatchMakerId = matchMaker;
    }
    // Replaces whatever turn time the settings came with.
    settings.TurnTimeInMinutes = minutes;
    HostedGame& game =
        platform.Games.StartRankedGame(requests, std::make_shared<UlvarAdditionalData>(std::move(settings)));
    GetReady(game);
    return game;
}

HostedGame& StartCasual(PlatformServer& platform, const Guid& host, const std::vector<FriendInfo>& seats,
                        const UlvarAdditionalData& settings, int minutes, bool haveAccepted) {
    CustomGameDescription request;
    request.TurnTimeInMinutes = minutes;
    request.SerializedAdditionalGameData = ToJson(settings);
    request.Invitees = seats;
    HostedGame& game =
        platform.Games.StartCustomGame({.Id = host, .Name = platform.ProfileOf(host).DisplayName}, request);
    // Otherwise those invited still have to answer for themselves, by SetReady or CustomGameReply.
    if (haveAccepted) GetReady(game);
    return game;
}

namespace {

/// Nobody has an account for a computer player.
FriendInfo SeatInMatch(PlatformServer& platform, const Participant& player) {
    if (!player.AiParticipant) return SeatFor(platform, player.Id);
    // SeatFor would throw here, so the seat gets a generated name instead of one from a profile.
    return {.IsAI = true, .HalvexAccountID = player.Id, .DisplayName = MarkovNameGenerator::Instance().NextName()};
}

}  // namespace

HostedGame& StartMatch(PlatformServer& platform, const KoTournament& tournament, const Match& match) {
    CustomGameDescription request;
    // The game is asked for under the match's own id, so one id serves for both.
    request.GameId = match.Id;
    request.TurnTimeInMinutes = UsualMinutes;
    request.SerializedAdditionalGameData = tournament.SerializedAdditionalGameData;
    request.Invitees.emplace();
    for (const Participant& player : match.Participants) request.Invitees->push_back(SeatInMatch(platform, player));
    HostedGame& game = platform.Games.StartMatch(tournament.Id, request);
    GetReady(game);
    return game;
}

void TellOfMatch(PlatformServer& platform, const HostedGame& game, bool isFromFastQueue) {
    const std::vector<HalvexAccountInfo> people = PeopleIn(platform, game);
    const auto settings = game.Stored().AdditionalGameData;
    // Everybody gets their own profile and the list of all the people; computers appear in
    // neither.
    for (const HalvexAccountInfo& person : people) {
        MatchMakedGameCreatedStreamMessage news(game.State().Id, person, people, settings->TurnTimeInMinutes, "ulvar",
                                                settings, isFromFastQueue);
        platform.Push(person.HalvexId, news);
    }
}

void TellOfStart(PlatformServer& platform, HostedGame& game) {
    for (const HalvexAccountInfo& person : PeopleIn(platform, game)) {
        StartGameStreamMessage news(game.State().Id, "ulvar");
        news.OwnPlayerId = person.HalvexId;
        news.CurrentPlayerId = game.State().CurrentPlayer;
        platform.Push(person.HalvexId, news);
    }
    // Comes after the loop, so people learn that the game has begun before its first messages
    // reach them.
    platform.GoOnWith(game);
}

}  // namespace ulvar::GameStarts
