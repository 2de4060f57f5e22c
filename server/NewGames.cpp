/*
 * Turns a description, a queue of requests or a stored game into the settings from which
 * GameLogicController::CreateNewGame builds a game, and compares and checks such settings. Custom
 * and ranked games share NewGame, which works on a copy of the settings. A ranked game also writes
 * to the caller's settings, before creation and after it. Creating a game again depends on its
 * seed, so that number has to travel back into the settings that are kept.
 */
#include "rules/engine/GameLogicController.h"
#include "server/BackendGameLogicController.h"

#include <limits>

namespace ulvar::BackendGameLogicController {

namespace {

// Values from the description overwrite those in the copied settings, so a type, id, turn time or
// seat list that the caller left in AdditionalGameData has no effect. Fewer than two seats, or no
// list at all, throws before anything is created.
Game NewGame(const CustomGameDescription& description, Clock utcNow) {
    const auto& seats = description.SortedPlayerNamePairs;
    if (!seats || seats->size() < 2) throw RulesError("you need at least 2 players for YOT");
    UlvarAdditionalData settings = OwnSettings(description.AdditionalGameData);
    settings.GameType = description.GameType;
    settings.GameId = description.GameId;
    settings.TurnTimeInMinutes = description.TurnTimeInMinutes;
    settings.SortedPlayerNamePairs = seats;
    return GameLogicController::CreateNewGame(settings, utcNow);
}

}  // namespace

Game CreateGame(const CustomGameDescription& description, Clock utcNow) {
    Game game = NewGame(description, utcNow);
    // The suffix goes on both version marks here only: ranked games and reloaded ones come from
    // other functions and don't get it.
    game.MetaGameInfos.InitialBaseLogicVersion = std::string(GameLogicController::BaseLibraryVersion) + "_server";
    game.MetaGameInfos.InitialGameLogicVersion = std::string(GameLogicController::GameLibraryVersion) + "_server";
    return game;
}

Game CreateRankedGame(const std::vector<MatchMakingQueueRequest>& requests,
                      const std::shared_ptr<IAdditionalGameData>& settings, Clock utcNow) {
    // A reference, not a copy: the seed and the timeout mode set below reach NewGame through the
    // description, which shares this object, and stay visible to the caller.
    UlvarAdditionalData& own = OwnSettings(settings);
    // Not 0, which would leave the seed to the clock.
    own.RandomSeed = SubtractiveRandom().Next(1, std::numeric_limits<int>::max());
    own.CustomGameTimeoutMode = CustomGameTimeoutMode::AI;

    CustomGameDescription description;
    description.GameId = Guid::NewGuid();
    description.GameType = GameType::Ranked;
    description.SortedPlayerNamePairs.emplace();
    for (const MatchMakingQueueRequest& request : requests) {
        // A request without user info throws here, before a game exists, but the settings have
        // their new seed by then.
        const HalvexAccountInfo& account = request.UserInfo.value();
        description.SortedPlayerNamePairs->push_back({.Id = account.HalvexId,
                                                      .Name = account.DisplayName,
                                                      .AvatarElements = account.AvatarElements,
                                                      .AvatarRank = account.AvatarRank,
                                                      .ImageUrl = account.ProfilePicUrl});
    }
    description.AdditionalGameData = settings;
    description.RankedGameTimeMode = RankedGameTimeMode::ChessClock;
    description.TurnTimeInMinutes = own.TurnTimeInMinutes;
    Game game = NewGame(description, utcNow);
    // The kept settings take the seed from the finished game, so they agree with it whatever
    // creation did with the proposed one.
    own.RandomSeed = game.RandomSeed;
    return game;
}

void FinalizeAdditionalDataForCustomGame(const Game& game, UlvarAdditionalData& settings) {
    settings.CustomGameTimeoutMode = CustomGameTimeoutMode::AI;
    settings.RandomSeed = game.RandomSeed;
}

// Seats, seed and turn time come from the stored settings, while type and id are taken from the
// game itself. Working on a copy leaves the stored game unchanged. A game without NetworkGameInfos
// throws.
Game CreateNewGameForReloadByTurnSteps(const Game& storedGame, Clock utcNow) {
    UlvarAdditionalData settings = OwnSettings(storedGame.NetworkGameInfos.value().AdditionalGameData);
    settings.GameType = storedGame.MetaGameInfos.GameType;
    settings.GameId = storedGame.Id;
    return GameLogicController::CreateNewGame(settings, utcNow);
}

UlvarAdditionalData GetAdditionalGameData(const Game& game) {
    UlvarAdditionalData choices = OwnSettings(game.NetworkGameInfos.value().AdditionalGameData);
    // Assigning through the base class resets the inherited fields alone. What UlvarAdditionalData
    // declares itself keeps its value.
    static_cast<IAdditionalGameData&>(choices) = {};
    return choices;
}

int GetSetupValidationErrorCode(const UlvarAdditionalData& settings) {
    // The unary plus turns the enumerator into its number; 0 stands for no error, which
    // IsSetupValid relies on.
    return +GameLogicController::ValidateGameSettings(settings, true, true);
}

bool IsSetupValid(const UlvarAdditionalData& settings) { return GetSetupValidationErrorCode(settings) == 0; }

namespace {

/// A rule that is missing is off.
bool SameWhereAsked(const std::vector<bool>& asked, const std::vector<bool>& rules, const std::vector<bool>& others) {
    // Lists may differ in length. With rules {on} and others {on, off}, asking for both still
    // matches, because position 1 counts as off on each side. Positions past the end of the asked
    // list are not compared.
    const auto isOn = [](const std::vector<bool>& list, std::size_t i) { return i < list.size() && list[i]; };
    for (std::size_t i = 0; i < asked.size(); ++i)
        if (asked[i] && isOn(rules, i) != isOn(others, i)) return false;
    return true;
}

// A None entry among the wanted factions is a free place that fits anything. An empty list of
// wanted factions is held by all lobbies, and the lobby may offer more than was asked for.
bool HoldsAll(const std::vector<Faction>& factions, const std::vector<Faction>& wanted) {
    return std::ranges::all_of(
        wanted, [&](Faction faction) { return faction == Faction::None || Contains(factions, faction); });
}

}  // namespace

bool CompareAdditionalGameData(const UlvarAdditionalDataFilter* filter, const UlvarAdditionalData* filterData,
                               const UlvarAdditionalData* lobbyData) {
    if (!filter || !filterData || !lobbyData) return false;
    // The setting is a pointer to a member, so one lambda compares fields of different types. What
    // isn't asked for matches regardless of its values.
    const auto matches = [&](bool asked, auto setting) {
        return !asked || filterData->*setting == lobbyData->*setting;
    };
    using Data = UlvarAdditionalData;
    return matches(filter->GameType, &Data::GameType) &&
           SameWhereAsked(filter->OptionalRules.value_or(std::vector<bool>{}),
                          filterData->OptionalRules.value_or(std::vector<bool>{}),
                          lobbyData->OptionalRules.value_or(std::vector<bool>{})) &&
           matches(filter->NumSectors, &Data::NumSectors) && matches(filter->Challenge, &Data::Challenge) &&
           matches(filter->ChallengeStars, &Data::ChallengeStars) &&
           matches(filter->FactionSelectionMethod, &Data::FactionSelectionMethod) &&
           (!filter->Factions || HoldsAll(lobbyData->Factions.value_or(std::vector<Faction>{}),
                                          filterData->Factions.value_or(std::vector<Faction>{})));
}

}  // namespace ulvar::BackendGameLogicController
