/*
 * Turns an answer to a question into a class number, by which Experience finds its averages and
 * PriorOf its table row. Of goes by the kind of question: many answers become an offset from a
 * base class, a chosen hex is its own class, and the moves of a player's turn go on to OfTurn and
 * its helpers. The sums rely on the order of the enumerations and on the room between the
 * constants in MoveClass.h, so changing either shifts classes. Several cases without a class of
 * their own end in Other, while an unknown identifier throws.
 */
#include "ai/search/MoveClass.h"

namespace ulvar::MoveClass {
namespace {

int OfPass(const Player& player) {
    const int wealth = Wealth(player);
    return wealth < 22 ? PassPoor : wealth < 40 ? PassFair : PassRich;
}

int OfSpecialAction(const Player& player, Enumerated action) {
    switch (action) {
    case Enumerated::PlayerBooster: {
        // Both booster actions come with the same identifier, so the player's own special actions
        // have to tell them apart. If none comes from a booster, the class is BoosterStep.
        const auto booster = std::ranges::find(player.AdditionalActions, Source::RoundBooster,
                                               [](const ActionPtr& special) { return special->Source; });
        const bool givesRange =
            booster != player.AdditionalActions.end() && (*booster)->Type == ActionType::SelectAction;
        return givesRange ? BoosterRange : BoosterStep;
    }
    case Enumerated::PlayerFactionExhaustableAction:
    case Enumerated::PlayerPlanetaryInstituteExhaustableAction: return FactionAction;
    case Enumerated::PlayerAcademyExhaustableAction: return AcademyAction;
    case Enumerated::StandardTechPower4: return TechPower4;
    case Enumerated::AdvancedTechQIC5c: return TechQIC5Credits;
    case Enumerated::AdvancedTechOre3: return TechOre3;
    case Enumerated::AdvancedTechKnowledge3: return TechKnowledge3;
    case Enumerated::ChallengeAct5q2adv:
    case Enumerated::ChallengeAdvTechDestroyPlanet:
    case Enumerated::ChallengeAct1k3o:
    case Enumerated::ChallengeAct4c8vp: return Other;
    default: throw RulesError("Unknown source");
    }
}

bool IsExchange(Enumerated action) { return action >= Enumerated::Exch4pw1q && action <= Enumerated::Exch4c1k; }

int OfExchange(Enumerated exchange) {
    if (!IsExchange(exchange)) throw RulesError("Unknown Id");
    // Exch4pw1q gets 397 and later exchanges count up from there. 14 fit before BurnPower at 411.
    return +exchange + Exchange - +Enumerated::Exch4pw1q;
}

int PositionOf(const std::vector<std::shared_ptr<SpendResourceAction>>& actions, Enumerated id) {
    const auto found = std::ranges::find(actions, id, [](const auto& action) { return action->EnumeratedId; });
    // -1 lets OfPreparedAction go on to its next list.
    return found == actions.end() ? -1 : static_cast<int>(found - actions.begin());
}

/// An action that exchanges come before.
int OfPreparedAction(const Game& game, Enumerated action) {
    // The three buildings keep the class they have without exchanges, so both ways of building
    // share what is learnt.
    switch (action) {
    case Enumerated::PlayerBuildResearchLab: return ResearchLab;
    case Enumerated::PlayerBuildPlanetaryInstitute: return PlanetaryInstitute;
    case Enumerated::PlayerBuildAcademy: return Academy;
    case Enumerated::PlayerStartVessaProject: return ExchangeAndStartVessaProject;
    default: break;
    }
    // The position in the game's own list is the offset: the third power action becomes 427 + 2 =
    // 429. Seven fit before the QIC actions at 434, and three of those before SeveralExchanges.
    if (const int position = PositionOf(game.PowerActions, action); position >= 0)
        return ExchangeAndPowerAction + position;
    if (const int position = PositionOf(game.QICActions, action); position >= 0) return ExchangeAndQICAction + position;
    // The last action is itself an exchange here, so nothing was prepared by the ones before it.
    if (IsExchange(action)) return SeveralExchanges;
    throw RulesError("Unknown move");
}

int OfTurn(const Game& game, const Guid& playerId, const AIActionHolder& move) {
    // For these moves the identifier is enough, so they are sorted out before any argument is
    // read.
    switch (move.ActionIdentifier) {
    case MoveKind::RequestBuildMine: return BuildMine;
    case MoveKind::RequestBuildTradingStation: return TradingStation;
    case MoveKind::RequestBuildResearchLab: return ResearchLab;
    case MoveKind::RequestBuildPlanetaryInstitute: return PlanetaryInstitute;
    case MoveKind::RequestBuildAcademy: return Academy;
    case MoveKind::RequestAdvanceResearch: return AdvanceResearch;
    case MoveKind::RequestStartVessaProject: return StartVessaProject;
    case MoveKind::RequestFormFederation: return FormFederation;
    case MoveKind::RequestBurnPower: return BurnPower;
    case MoveKind::RequestPass: return OfPass(game.Players[playerId]);
    case MoveKind::RequestEndTurn: return EndTurn;
    default: break;
    }
    // The last argument names the action. In an action list that is the one the exchanges were
    // made for. The list of arguments must not be empty here.
    const auto action = static_cast<Enumerated>(move.Arguments.back());
    switch (move.ActionIdentifier) {
    case MoveKind::RequestPowerAction:
        // The first power actions share their classes with buildings.
        return action <= Enumerated::ChallengeAct4p1c1o1k ? ResearchLab + +action - +Enumerated::Act3pw2t : Other;
    case MoveKind::RequestQICAction:
        return action <= Enumerated::Act4qTech ? QICAction + +action - +Enumerated::Act2qVP_types : Other;
    case MoveKind::RequestAdditionalAction: return OfSpecialAction(game.Players[playerId], action);
    case MoveKind::RequestExchangeAction: return OfExchange(action);
    case MoveKind::RequestActionList: return OfPreparedAction(game, action);
    default: throw RulesError("Don't recognize identifier");
    }
}

int OfCoveredTile(int tile) {
    // Tile 3 has no class of its own, so the tiles after it move up by one: tile 5 becomes
    // CoverTile + 3 = 351. Tile 8 ends at 354, just below FederationToken.
    constexpr std::array classes{CoverTile,     CoverTile + 1, Other,         CoverTile + 2,
                                 CoverTile + 3, CoverTile + 4, CoverTile + 5, CoverTile + 6};
    return tile >= 1 && tile <= 8 ? classes[static_cast<std::size_t>(tile - 1)] : Other;
}

int OfTechTile(int row, int column) {
    // Rows are six columns wide. Row 2, column 5 is position 17, the last with a class: 361 - 3 +
    // 17 = 375, just below Option.
    const int position = 6 * row + column;
    if (position > 17) return Other;
    return position < 7 ? TechTile + position : TechTile - 3 + position;
}

}  // namespace

int Wealth(const Player& player) {
    // One ore weighs as much as three and a half credits: 3 ore and 5 credits make 31.
    return 7 * player.Resources[Resource::Ore] + 2 * player.Resources[Resource::Credits];
}

int Of(const Game& game, const Question& question, const AIActionHolder& move) {
    // A move without arguments counts as answer 0. For many questions the answer is an index into
    // a list of the game or the player, not an id.
    const int answer = move.Arguments.empty() ? 0 : move.Arguments.front();
    const ActionPtr& pending = game.RoundDescription.ActionToComplete;
    switch (question.Kind) {
    case QuestionKind::PlayerTurn: return OfTurn(game, question.PlayerId, move);
    case QuestionKind::AcceptPower:
        // Four classes each for accepting and refusing, by amount, with 4 and more together:
        // refusing 3 power is 338 - 1 + 3 = 340. The amount has to be at least 1, or the class
        // before the group is hit.
        return (answer != 0 ? AcceptPower : RefusePower) - 1 + std::min(4, As<AcceptPowerAction>(pending).PowerAmount);
    case QuestionKind::AdvanceResearch: return AdvanceResearch + answer;
    case QuestionKind::BuildMine:
    case QuestionKind::DowngradeResearchLab:
    case QuestionKind::PlaceStructureFreely:
    case QuestionKind::StartVessaProject:
    case QuestionKind::SwapPlanetaryInstitute:
    case QuestionKind::UpgradeToAcademy:
    case QuestionKind::UpgradeToPlanetaryInstitute:
    case QuestionKind::UpgradeToResearchLab:
    // The answer is a hex id and serves as the class itself. Hex ids end at 305, just below
    // BuildMine.
    case QuestionKind::UpgradeToTradingStation: return answer;
    case QuestionKind::PlaceLostPlanet:
    // A negative answer becomes 0, which is also Other.
    case QuestionKind::PlaceSpaceStation: return std::max(0, answer);
    case QuestionKind::CoverTechTile:
        return OfCoveredTile(game.Players[question.PlayerId].StandardTechTileIds.at(static_cast<std::size_t>(answer)));
    case QuestionKind::GainFederationToken: return FederationToken + answer;
    case QuestionKind::RescoreFederation: {
        // The answer is a position among the player's own tiles. Looking up the tile gives scoring
        // it again the same class as gaining it.
        const int token = game.Players[question.PlayerId].FederationTileIds.at(static_cast<std::size_t>(answer));
        return token < 6 ? FederationToken + token : Other;
    }
    case QuestionKind::GainTechTile: return OfTechTile(answer, move.Arguments.at(1));
    case QuestionKind::Optional: return Option + answer;
    case QuestionKind::SelectAction: return pending->Source == Source::RoundBooster ? BoosterAction + answer : Other;
    case QuestionKind::SelectFaction:
        // The class follows the faction, not its position in the list, which depends on the
        // factions that are available.
        return ChooseFaction + +game.AvailableFactions.at(static_cast<std::size_t>(answer));
    case QuestionKind::SelectRoundBooster: return RoundBooster + answer;
    case QuestionKind::SpendBrainstone: return SpendBrainstone + answer;
    case QuestionKind::UpgradeLowestResearch: return ResearchTrack + answer;
    case QuestionKind::UseBrainstoneAsTokenLost:
        // The two answers have separate classes for a loss to the Vessa area: answer 1 gives 389 +
        // 1 + 2 = 392 there, and 390 elsewhere.
        return LoseBrainstone + answer + (As<UseBrainstoneAsTokenLostAction>(pending).ToVessaArea ? 2 : 0);
    case QuestionKind::EndTurn:
    case QuestionKind::FormFederation:
    case QuestionKind::GainTerranResources:
    case QuestionKind::ZivavVessaPhase:
    case QuestionKind::RotateSector:
    case QuestionKind::FactionBid:
    case QuestionKind::ExchangeBeforeBuying:
    case QuestionKind::DestroyPlanet:
    case QuestionKind::ConvertTransdim: break;
    }
    return Other;
}

}  // namespace ulvar::MoveClass
