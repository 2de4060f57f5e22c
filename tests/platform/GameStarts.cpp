#include "tests/platform/GameStarts.h"

#include "rules/engine/GameLogicController.h"
#include "rules/protocol/LobbyMessages.h"

namespace ulvar::GameStarts {

namespace {

const HalvexAccountInfo& ProfileOf(PlatformServer& platform, const Guid& account) {
    const Account* found = platform.People.Find(account);
    if (!found) throw std::runtime_error("There is no such account");
    return found->Profile;
}

void GetReady(HostedGame& game) {
    for (const Guid& id : game.State().PlayerGuidsSorted)
        if (!game.State().Players[id].IsAI) game.SetReady(id);
}

std::vector<HalvexAccountInfo> PeopleIn(PlatformServer& platform, const HostedGame& game) {
    std::vector<HalvexAccountInfo> people;
    for (const Guid& id : game.State().PlayerGuidsSorted)
        if (const Account* person = platform.People.Find(id)) people.push_back(person->Profile);
    return people;
}

}  // namespace

UlvarAdditionalData UsualSettings(int players) {
    UlvarAdditionalData settings;
    settings.OptionalRules.emplace(5);
    settings.NumSectors = GameLogicController::UsualNumberOfSectors(players);
    return settings;
}

FriendInfo SeatFor(PlatformServer& platform, const Guid& account) {
    const HalvexAccountInfo& profile = ProfileOf(platform, account);
    return {.HalvexAccountID = account,
            .DisplayName = profile.DisplayName,
            .AvatarElements = profile.AvatarElements,
            .AvatarRank = profile.AvatarRank,
            .ProfilePicUrl = profile.ProfilePicUrl};
}

int RatingOf(PlatformServer& platform, const Guid& account) {
    StatisticsSignal question;
    question.UserId = account;
    const StatisticsReplySignal reply = platform.Ask(account, GameCalls::Statistics, question);
    const auto* record = dynamic_cast<const Statistics*>(reply.GameStatistics.get());
    return record ? record->CurrentELOScore : 0;
}

HostedGame& StartRanked(PlatformServer& platform, const std::vector<Guid>& players, UlvarAdditionalData settings,
                        int minutes) {
    std::vector<MatchMakingQueueRequest> requests;
    for (const Guid& id : players) requests.emplace_back().UserInfo = ProfileOf(platform, id);
    settings.TurnTimeInMinutes = minutes;
    HostedGame& game =
        platform.Games.StartRankedGame(requests, std::make_shared<UlvarAdditionalData>(std::move(settings)));
    GetReady(game);
    return game;
}

HostedGame& StartCasual(PlatformServer& platform, const Guid& host, const std::vector<FriendInfo>& seats,
                        const UlvarAdditionalData& settings, int minutes) {
    CustomGameDescription request;
    request.TurnTimeInMinutes = minutes;
    request.SerializedAdditionalGameData = ToJson(settings);
    request.Invitees = seats;
    HostedGame& game =
        platform.Games.StartCustomGame({.Id = host, .Name = ProfileOf(platform, host).DisplayName}, request);
    GetReady(game);
    return game;
}

void TellOfMatch(PlatformServer& platform, const HostedGame& game, bool isFromFastQueue) {
    const std::vector<HalvexAccountInfo> people = PeopleIn(platform, game);
    const auto settings = game.Stored().AdditionalGameData;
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
    platform.GoOnWith(game);
}

}  // namespace ulvar::GameStarts
