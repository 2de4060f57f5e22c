#pragma once

#include "rules/engine/MessageManager.h"
#include "rules/model/Game.h"

namespace ulvar {
struct CustomGameDescription;
}

/// The facade through which every caller drives a game: create it, start it, bring in the players' answers. Each call
/// runs the whole reaction of the rules before it returns. Refusals are thrown with their fixed texts.
namespace ulvar::GameLogicController {

/// The version of the rules that new games are played under. Every game that is started carries it.
constexpr int LogicVersion = 42;
/// The releases of the platform's library and of these rules, as new games and bug reports name them.
constexpr std::string_view BaseLibraryVersion = "0.1.202.0";
constexpr std::string_view GameLibraryVersion = "0.1.790.0";

/// Whether the game plays under this version of the rules or a later one. Unversioned games count as newest.
bool IsMinimumVersion(const Game& game, int version);
/// The recorded version for rules that count an unversioned game as the oldest: 0 then.
int VersionOrOldest(const Game& game);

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

/// Plays the game from its start to the first decision.
void StartGame(Game& game, IUlvarMessageManager& messageManager);

/// The reply entry points. An answer that comes after the end of the game is dropped.
void RequestCompleteBoolean(Game& game, const Guid& playerId, IUlvarMessageManager& messageManager, bool boolean);
void RequestCompleteInteger(Game& game, const Guid& playerId, IUlvarMessageManager& messageManager, int integer);
void RequestCompleteIntegerList(Game& game, const Guid& playerId, IUlvarMessageManager& messageManager,
                                const std::vector<int>& integerList);
void RequestCompleteEnumList(Game& game, const Guid& playerId, IUlvarMessageManager& messageManager,
                             const std::vector<Enumerated>& enumeratedActions);
void RequestEndTurn(Game& game, const Guid& playerId, IUlvarMessageManager& messageManager);

/// The first half of a reply entry point: checks, stores and records the answer without completing the decision.
/// False when the game is over and the answer is dropped.
bool AcceptBoolean(Game& game, const Guid& playerId, bool boolean);
bool AcceptInteger(Game& game, const Guid& playerId, int integer);
bool AcceptIntegerList(Game& game, const Guid& playerId, const std::vector<int>& integerList);

/// Whether all players bid at once in a faction auction: everywhere but in local games.
bool IsSimultaneousAuction(const Game& game);

/// Scores the players and ends the game. Once it has ended, this only reports the result again.
void EndPhase(Game& game, IUlvarMessageManager& messageManager);
/// Ranks the players for one of the two final scoring tiles and notes their points for it.
void CalculateEndBonuses(Game& game, int bonusIndex);

}  // namespace ulvar::GameLogicController
