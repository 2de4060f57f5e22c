#pragma once

#include "ai/Valuation.h"
#include "ai/moves/Moves.h"
#include "rules/board/MapController.h"

namespace ulvar {

/// A question on its way to becoming a list of moves: who asks, what things are worth now, and the moves so far.
struct Choice {
    Game& game;
    const Player& player;
    const Question& question;
    const MoveListing& listing;
    FederationCaches& caches;
    MoveList& moves;
    Valuation worth{game, player};
    int round = game.CurrentRoundIndex;

    bool IsFaction(std::initializer_list<Faction> factions) const { return Contains(factions, player.Faction); }

    void Add(MoveKind kind, double value, std::span<const int> arguments) { moves.Add(kind, value, arguments); }
    void Add(MoveKind kind, double value, std::initializer_list<int> arguments = {}) {
        moves.Add(kind, value, {arguments.begin(), arguments.size()});
    }
    void AddInteger(int answer, double value) { Add(MoveKind::RequestCompleteInteger, value, {answer}); }
    void AddBoolean(bool answer, double value) { Add(MoveKind::RequestCompleteBoolean, value, {answer}); }
    void AddIntegerList(std::span<const int> answer, double value) {
        Add(MoveKind::RequestCompleteIntegerList, value, answer);
    }
    void AddIntegerList(std::initializer_list<int> answer, double value) {
        Add(MoveKind::RequestCompleteIntegerList, value, answer);
    }
};

// What several lists look at

int AmountOf(std::span<const ResourceAndAmount> price, Resource resource);
/// Vevizo and Vazerod live on opponents nearby.
bool SeeksOpponents(const Choice& choice);
/// The opponents' structures of this type.
Bitboard OpponentStructures(const Choice& choice, Structure type);
/// Hexes near an opponent's structures of this type that the player's own don't reach yet.
Bitboard NewlyNearOpponents(const Choice& choice, Structure theirs, const Bitboard& own);

// The turn

void ListPlayerTurnMoves(Choice& choice);
double GetAdditionalActionValue(const Choice& choice, const UlvarActionBase& action);
/// The most satellites that a computer player spends on a federation now.
int GetSatelliteOverride(const Choice& choice);

// Where to build

void ListBuildMineMoves(Choice& choice);
/// What a mine is worth on the cheapest of the sites.
float GetBestMineEvaluation(const Choice& choice, std::span<const MapController::PricedSites> sites);
void ListUpgradeToTradingStationMoves(Choice& choice);
void ListUpgradeToResearchLabMoves(Choice& choice);
void ListUpgradeToPlanetaryInstituteMoves(Choice& choice);
void ListUpgradeToAcademyMoves(Choice& choice);
void ListStartVessaProjectMoves(Choice& choice);
void ListPlaceLostPlanetMoves(Choice& choice);
void ListPlaceSpaceStationMoves(Choice& choice);
void ListPlaceStructureFreelyMoves(Choice& choice);
void ListDestroyPlanetMoves(Choice& choice);
void ListSwapPlanetaryInstituteMoves(Choice& choice);
double PlanetaryInstituteBaseValue(const Choice& choice);

// Federations

void ListFormFederationMoves(Choice& choice);
void ListRescoreFederationMoves(Choice& choice);
void ListGainFederationTokenMoves(Choice& choice);

// Everything else

void ListAcceptPowerMoves(Choice& choice);
void ListAdvanceResearchMoves(Choice& choice);
void ListUpgradeLowestResearchMoves(Choice& choice);
void ListGainTechTileMoves(Choice& choice);
void ListCoverTechTileMoves(Choice& choice);
void ListDowngradeResearchLabMoves(Choice& choice);
void ListConvertTransdimMoves(Choice& choice);
void ListGainTerranResourcesMoves(Choice& choice);
void ListZivavVessaPhaseMoves(Choice& choice);
void ListOptionalMoves(Choice& choice);
void ListSelectActionMoves(Choice& choice);
void ListRotateSectorMoves(Choice& choice);
void ListSelectFactionMoves(Choice& choice);
void ListSelectRoundBoosterMoves(Choice& choice);
void ListSpendBrainstoneMoves(Choice& choice);
void ListUseBrainstoneAsTokenLostMoves(Choice& choice);

}  // namespace ulvar
