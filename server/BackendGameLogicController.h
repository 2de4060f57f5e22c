#pragma once

#include "ai/ComputerPlayer.h"
#include "ai/search/StopRule.h"
#include "rules/engine/TypeSwitch.h"
#include "rules/protocol/LobbyRecords.h"
#include "rules/protocol/OnlineGames.h"
#include "rules/protocol/Signal.h"
#include "server/ServerMessageManager.h"

/// Everything that the platform's server asks of this game. Who runs the server decides when and in which order. A
/// failure can leave a turn half done: the game is then played again from its recorded messages.
namespace ulvar::BackendGameLogicController {

// New games

/// A custom game, in which all seats are people's: `isAI` in the description counts for nothing. Before the start the
/// host names the computer players, as Player::IsAI and in the game's NetworkGameInfos, and the LogicVersion there.
Game CreateGame(const CustomGameDescription& description, Clock utcNow);
/// The same for players that were brought together, in their order. The settings get the game's random seed.
Game CreateRankedGame(const std::vector<MatchMakingQueueRequest>& requests,
                      const std::shared_ptr<IAdditionalGameData>& settings, Clock utcNow);
/// Gives the settings the game's random seed. To create the game again they also need its SortedPlayerNamePairs and its
/// TurnTimeInMinutes, which the host puts there.
void FinalizeAdditionalDataForCustomGame(const Game& game, UlvarAdditionalData& settings);
/// A fresh game from the settings of a stored one, to play its recorded turns into. RebuildGame in
/// rules/engine/RecordedGame.h does that, and gives it the version and the computer players that it had.
Game CreateNewGameForReloadByTurnSteps(const Game& storedGame, Clock utcNow);
/// The choices that shaped a game, without what belongs to that game alone, such as its players and times.
UlvarAdditionalData GetAdditionalGameData(const Game& game);

/// A GameSettingsError as a number: 1 when factions are both assigned and auctioned. Anything else that is wrong with
/// settings shows only when a game is created from them.
int GetSetupValidationErrorCode(const UlvarAdditionalData& settings);
bool IsSetupValid(const UlvarAdditionalData& settings);
/// Whether a lobby's settings are like those looked for, wherever the filter asks for it. Never when one is missing.
bool CompareAdditionalGameData(const UlvarAdditionalDataFilter* filter, const UlvarAdditionalData* filterData,
                               const UlvarAdditionalData* lobbyData);

// Accounts

/// For an account that has not played this game yet.
Statistics CreateEmptyStatistics();

// Lists of games

CompactGame CreateCompactGame(const Game& game);

// Turns

/// Plays a new game up to its first decision. Without a rules version old and new rules would be mixed, and nobody
/// could play the game again, so this refuses it.
void StartGameOnServer(Game& game, ServerMessageManager& port);
/// Takes the account's answers, one signal at a time: each is applied, then recorded. The game and the port must
/// outlive the switch.
///
/// The host refuses turns of accounts that don't play in the game, and all turns after its end: answers would change
/// nothing then, but be recorded. It also refuses a turn that it has taken already, which NetworkGameInfos can
/// remember: where the same player is up again, it would count twice.
TypeSwitch<HalvexBaseSignal> EndTurnTypeSwitchOnServer(Game& game, const Guid& accountId, ServerMessageManager& port);
/// Ends the player's turn; the port's RequestEndTurn records it.
void EndTurnOnServer(Game& game, const Guid& playerId, ServerMessageManager& port);

// Computer players

/// The level of the game's computer players: that of the player who is awaited first, 3 when nothing is known.
int DetermineAiStrength(const Game& game);
/// The computer seat that has to act next, nobody's id when there is none.
Guid AwaitedComputer(const Game& game);
/// How long a computer player of this level thinks about each decision.
ThinkingBudget BudgetOfLevel(int level);
/// One computer player for all computer seats.
std::shared_ptr<ComputerPlayer> CreateServerAI(int level, StopWatch stopWatch);
/// Decides for the first computer seat that is awaited. A port in computer-player mode goes on until a person is asked,
/// a computer player's end of turn is recorded, or the game has ended.
void RunServerAI(Game& game, ServerMessageManager& port, ComputerPlayer& ai);

// Players who leave

/// Gives these seats to the computer one by one, without a record of it. The game ends unless two people are left. Not
/// for computer players from the start: they would be ranked last.
void ReplaceMissingPlayers(Game& game, const std::vector<Guid>& missing, IUlvarMessageManager& port);
/// Somebody gives up. In online games the computer plays on in the seat, and the game records it.
void SurrenderOnServer(Game& game, const Guid& surrenderid, ServerMessageManager& port);
/// The same for everybody who is awaited and late.
void ReplaceLatePlayersOnServer(Game& game, ServerMessageManager& port);

}  // namespace ulvar::BackendGameLogicController
