/*
 * Turns a question into the list of answers that a computer player chooses from. ListMoves empties
 * the caller's list, binds game, player, question, caches and list into one Choice, and List
 * passes that to the function for the question's kind, which puts its moves into the shared list.
 * A list that is still empty afterwards is a rules error. The helpers at the end read prices and
 * opponents' boards for the functions that put a value on moves.
 */
#include "ai/moves/Moves.h"

#include "ai/moves/Choice.h"

namespace ulvar {
namespace {

// The switch has no default label, so a kind without a case ends at the throw below, like the two
// that break out of it.
void List(Choice& choice) {
    switch (choice.question.Kind) {
    case QuestionKind::AcceptPower: return ListAcceptPowerMoves(choice);
    case QuestionKind::AdvanceResearch: return ListAdvanceResearchMoves(choice);
    case QuestionKind::BuildMine: return ListBuildMineMoves(choice);
    case QuestionKind::CoverTechTile: return ListCoverTechTileMoves(choice);
    case QuestionKind::DowngradeResearchLab: return ListDowngradeResearchLabMoves(choice);
    case QuestionKind::EndTurn: return choice.Add(MoveKind::RequestEndTurn, 0);
    case QuestionKind::FormFederation: return ListFormFederationMoves(choice);
    case QuestionKind::GainFederationToken: return ListGainFederationTokenMoves(choice);
    case QuestionKind::GainTechTile: return ListGainTechTileMoves(choice);
    case QuestionKind::GainTerranResources: return ListGainTerranResourcesMoves(choice);
    case QuestionKind::ZivavVessaPhase: return ListZivavVessaPhaseMoves(choice);
    case QuestionKind::Optional: return ListOptionalMoves(choice);
    case QuestionKind::PlaceLostPlanet: return ListPlaceLostPlanetMoves(choice);
    case QuestionKind::PlaceSpaceStation: return ListPlaceSpaceStationMoves(choice);
    case QuestionKind::PlaceStructureFreely: return ListPlaceStructureFreelyMoves(choice);
    case QuestionKind::PlayerTurn: return ListPlayerTurnMoves(choice);
    case QuestionKind::RescoreFederation: return ListRescoreFederationMoves(choice);
    case QuestionKind::RotateSector: return ListRotateSectorMoves(choice);
    case QuestionKind::SelectAction: return ListSelectActionMoves(choice);
    case QuestionKind::SelectFaction: return ListSelectFactionMoves(choice);
    case QuestionKind::SelectRoundBooster: return ListSelectRoundBoosterMoves(choice);
    case QuestionKind::SpendBrainstone: return ListSpendBrainstoneMoves(choice);
    case QuestionKind::StartVessaProject: return ListStartVessaProjectMoves(choice);
    case QuestionKind::SwapPlanetaryInstitute: return ListSwapPlanetaryInstituteMoves(choice);
    case QuestionKind::UpgradeLowestResearch: return ListUpgradeLowestResearchMoves(choice);
    case QuestionKind::UpgradeToAcademy: return ListUpgradeToAcademyMoves(choice);
    case QuestionKind::UpgradeToPlanetaryInstitute: return ListUpgradeToPlanetaryInstituteMoves(choice);
    case QuestionKind::UpgradeToResearchLab: return ListUpgradeToResearchLabMoves(choice);
    case QuestionKind::UpgradeToTradingStation: return ListUpgradeToTradingStationMoves(choice);
    case QuestionKind::UseBrainstoneAsTokenLost: return ListUseBrainstoneAsTokenLostMoves(choice);
    case QuestionKind::DestroyPlanet: return ListDestroyPlanetMoves(choice);
    case QuestionKind::ConvertTransdim: return ListConvertTransdimMoves(choice);
    // These kinds have no list, so a caller must settle them before it asks for moves.
    case QuestionKind::FactionBid:
    case QuestionKind::ExchangeBeforeBuying: break;
    }
    throw std::invalid_argument("No list of moves answers " + NameOf(choice.question.Kind));
}

}  // namespace

void ListMoves(Game& game, const Question& question, const MoveListing& listing, FederationCaches& caches,
               MoveList& moves) {
    // Some of the listing functions test whether the list is empty, so the answers to an earlier
    // question have to go first.
    moves.clear();
    Choice choice{game, game.Players[question.PlayerId], question, listing, caches, moves};
    List(choice);
    if (moves.empty()) throw RulesError("No legal actions");
}

int AmountOf(std::span<const ResourceAndAmount> price, Resource resource) {
    // The first entry for the resource decides, and further entries for it are not added up. A
    // price of 2 ore and 3 credits gives 3 for credits and 0 for QIC.
    const auto entry = std::ranges::find(price, resource, &ResourceAndAmount::Resource);
    return entry == price.end() ? 0 : entry->Amount;
}

bool SeeksOpponents(const Choice& choice) { return choice.IsFaction({Faction::Vevizo, Faction::Vazerod}); }

// Merges the boards of all other players, so the result tells where such structures stand but not
// whose they are.
Bitboard OpponentStructures(const Choice& choice, Structure type) {
    Bitboard structures;
    for (const auto& [id, player] : choice.game.Players)
        if (id != choice.player.Id) structures |= player.StructureBitboards[type];
    return structures;
}

Bitboard NewlyNearOpponents(const Choice& choice, Structure theirs, const Bitboard& own) {
    Bitboard near;
    for (const auto& [id, player] : choice.game.Players)
        if (id != choice.player.Id) near |= Bitboard::WithinDistance(player.StructureBitboards[theirs], 2);
    // What the own structures already have within 2 is taken out. A hex 2 away from an opponent
    // stays if the nearest of the own is 3 away, and goes if that is 2 away.
    return near & ~Bitboard::WithinDistance(own, 2);
}

}  // namespace ulvar
