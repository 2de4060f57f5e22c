#pragma once

#include "rules/model/RulesVersion.h"

namespace ulvar {
struct CustomGameDescription;
}

/// Puts a new game together.
namespace ulvar::GameLogicController {

/// The choices that shape a new game.
struct NewGameSettings {
    ulvar::GameType GameType = ulvar::GameType::Local;
    Guid GameId;
    int TurnTimeInMinutes = 0;
    /// In seat order.
    std::vector<PlayerIdNamePic> SortedPlayerNamePairs;
    std::vector<bool> OptionalRules;
    int NumSectors = 0;
    /// Below 1: a seed is taken from the clock.
    int RandomSeed = 0;
    ChallengeType Challenge = ChallengeType::NONE;
    int ChallengeStars = 0;
    ulvar::FactionSelectionMethod FactionSelectionMethod = ulvar::FactionSelectionMethod::PlayerChoice;
    /// The factions on offer, or the faction of each seat when they are assigned.
    std::optional<std::vector<Faction>> Factions;
};

/// A complete game at the beginning of its start phase. The clock gives its start date and the due times; a local game
/// can do without one if it has a seed. Whoever starts the game first gives it NetworkGameInfos with the LogicVersion.
Game CreateNewGame(NewGameSettings settings, Clock utcNow);
Game CreateNewGame(const UlvarAdditionalData& additionalData, Clock utcNow);
/// Why a game cannot be played with its settings.
ULVAR_ENUM(GameSettingsError, Valid, NoAiWithAssignedFactionsAndFactionAuction)
GameSettingsError ValidateGameSettings(const UlvarAdditionalData& settings, bool withComputerPlayers, bool online);
int NumberOfPlayersInChallenge(ChallengeType challengeType);
/// A local game of a scenario, with the seats of the description.
Game CreateNewChallenge(ChallengeType challengeType, int challengeStars, const CustomGameDescription& gameDescription,
                        Clock utcNow);
/// How many sectors the board has when this many players play, unless they want a larger one.
int UsualNumberOfSectors(int numPlayers);
/// What they can choose from.
constexpr int FewestSectors = 8;
constexpr int MostSectors = 10;

}  // namespace ulvar::GameLogicController
