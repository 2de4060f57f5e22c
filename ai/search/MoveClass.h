#pragma once

#include "ai/Question.h"
#include "rules/model/Game.h"

namespace ulvar {

/// Sorts moves into kinds that mean the same in every position: taking a certain booster, building a lab, passing while
/// poor. What a search learns about a kind of move helps it everywhere. A move that picks a place on the board has the
/// place's hex id, from 0 to 305.
namespace MoveClass {

constexpr int Other = 0;
constexpr int BuildMine = 306;
constexpr int TradingStation = 307;
constexpr int ResearchLab = 308;
constexpr int PlanetaryInstitute = 309;
constexpr int Academy = 310;
constexpr int AdvanceResearch = 311;
constexpr int StartVessaProject = 312;
constexpr int FormFederation = 313;
constexpr int QICAction = 321;
constexpr int TechPower4 = 324;
constexpr int TechQIC5Credits = 325;
constexpr int TechOre3 = 326;
constexpr int TechKnowledge3 = 327;
constexpr int BoosterStep = 328;
constexpr int BoosterRange = 329;
constexpr int PassPoor = 330;
constexpr int PassFair = 331;
constexpr int PassRich = 332;
constexpr int EndTurn = 333;
constexpr int AcceptPower = 334;
constexpr int RefusePower = 338;
constexpr int ResearchTrack = 342;
constexpr int CoverTile = 348;
constexpr int FederationToken = 355;
constexpr int TechTile = 361;
constexpr int Option = 376;
constexpr int RoundBooster = 380;
constexpr int SpendBrainstone = 387;
constexpr int LoseBrainstone = 389;
constexpr int FactionAction = 393;
constexpr int AcademyAction = 394;
constexpr int BoosterAction = 395;
constexpr int Exchange = 397;
constexpr int BurnPower = 411;
constexpr int ChooseFaction = 412;
constexpr int ExchangeAndStartVessaProject = 426;
constexpr int ExchangeAndPowerAction = 427;
constexpr int ExchangeAndQICAction = 434;
constexpr int SeveralExchanges = 437;
constexpr int COUNT = 438;

/// The class of one of the moves that answer a question.
int Of(const Game& game, const Question& question, const AIActionHolder& move);

/// How far a player's ore and credits would still go: passing is another thing for a rich player.
int Wealth(const Player& player);

}  // namespace MoveClass
}  // namespace ulvar
