#include "ai/moves/Choice.h"
#include "rules/content/economy/PlayerController.h"
#include "rules/content/economy/PreconditionController.h"
#include "rules/model/board/Federations.h"

namespace ulvar {
namespace {

using PlayerController::MaxPowerSpend;

bool Check(const Choice& choice, const UlvarActionBase& action) {
    return PreconditionController::CheckAllPreconditions(action, choice.game, choice.player, true);
}

bool CheckNonResourcePrecondition(const Choice& choice, const PreconditionBase& precondition) {
    if (precondition.Type != PreconditionType::HasMinResources)
        return PreconditionController::EvaluatePrecondition(precondition, choice.game, choice.player, true);
    const ResourceList& needed = static_cast<const HasMinResourcesPrecondition&>(precondition).ResourcesAndAmounts;
    return std::ranges::all_of(needed, [&](ResourceAndAmount entry) {
        const bool isStructure = entry.Resource >= Resource::Mines && entry.Resource <= Resource::Academy2;
        return !isStructure || choice.player.Resources[entry.Resource] >= entry.Amount;
    });
}

/// Whether only resources, which free exchanges may still bring, keep the player from an action.
bool CheckAllNonResourcePreconditions(const Choice& choice, const PreconditionList& preconditions) {
    return std::ranges::all_of(preconditions, [&](const PreconditionPtr& precondition) {
        return CheckNonResourcePrecondition(choice, *precondition);
    });
}

/// An action together with the exchanges that pay for it, once for every way to pay. `valueOf` gets the value of the
/// resources that a way costs.
template <class ValueOf>
void AddWithExchanges(Choice& choice, const ResourceList& price, Enumerated action, ValueOf valueOf) {
    using namespace PlayerController;
    for (const PaymentAndConversions& payment :
         ConsolidatePowerSpending(CalculateAlternativePayments(choice.player, price))) {
        std::vector<int> choices;
        for (Enumerated exchange : payment.conversionActions) choices.push_back(+exchange);
        choices.push_back(+action);
        choice.Add(MoveKind::RequestActionList, valueOf(choice.worth.Cost(payment.resourceAndAmounts)),
                   std::move(choices));
    }
}

// Buildings

float MineSiteValue(const Choice& choice, const MapController::PlanetAndResources& site) {
    if (choice.player.VessaformerBitboard.bitOn(site.location)) return 5;
    const Valuation& worth = choice.worth;
    const bool isVessa = choice.game.Map.PlanetTypeBitboards[PlanetType::Vessa].bitOn(site.location);
    const int scoring = (worth.HasEnd(SpecificEndScoring::StructuresInFederation) ? 2 : 0) +
                        (worth.HasEnd(SpecificEndScoring::Structures) ? 2 : 0);
    const int vessa = isVessa ? worth.TriggerBonus(ActionType::BuildVessaMine) +
                                    (worth.HasEnd(SpecificEndScoring::VessaPlanets) ? 4 : 0)
                              : 0;
    return static_cast<float>(scoring) + worth.Gain(Resource::Mines) + worth.Cost(site.resourcesAndAmounts) +
           static_cast<float>(vessa);
}

void AddBuildMine(Choice& choice) {
    double best = 5;
    if (choice.listing.simulationPhase) {
        best = -99;
        const int maxSteps = (choice.player.Resources[Resource::Ore] - 1) / choice.player.TerraformingStepCost;
        for (const auto& site :
             MapController::GetListOfPotentialMines(choice.game.Map, choice.game, choice.player, maxSteps, 0, 0, false))
            best = std::max(best, static_cast<double>(MineSiteValue(choice, site)));
        best -= 6;
    }
    choice.Add(MoveKind::RequestBuildMine, best + choice.worth.TriggerBonus(ActionType::BuildMine));
}

void AddTradingStation(Choice& choice) {
    const auto& resources = choice.player.Resources;
    if (!Check(choice, *choice.player.BuildTradingStationAction)) return;
    const bool first = resources[Resource::TradingStations] == 0 && resources[Resource::ResearchLabs] == 0;
    choice.Add(MoveKind::RequestBuildTradingStation,
               10 + choice.worth.TriggerBonus(ActionType::UpgradeToTradingStation) + (first ? 10 : 0));
}

void AddResearchLab(Choice& choice) {
    const Player& player = choice.player;
    const float value = (choice.round < 1 ? 20.0f : 17.5f) +
                        static_cast<float>(choice.worth.TriggerBonus(ActionType::UpgradeToResearchLab)) +
                        (player.StandardTechTileIds.empty() ? 10.0f : 0.0f);
    if (Check(choice, *player.BuildResearchLabAction)) return choice.Add(MoveKind::RequestBuildResearchLab, value);

    if (choice.listing.simulationPhase || player.Resources[Resource::TradingStations] <= 0 ||
        player.Resources[Resource::ResearchLabs] > 2)
        return;
    const float usualCost = choice.worth.Cost(player.ResearchLabCost);
    AddWithExchanges(choice, player.ResearchLabCost, Enumerated::PlayerBuildResearchLab,
                     [&](float cost) { return cost - 3 - usualCost + value; });
}

void AddPlanetaryInstitute(Choice& choice) {
    const Player& player = choice.player;
    const double baseValue = PlanetaryInstituteBaseValue(choice);
    const int bonus = choice.worth.TriggerBonus(ActionType::UpgradeToPlanetaryInstitute);
    if (Check(choice, *player.BuildPlanetaryInstituteAction))
        return choice.Add(MoveKind::RequestBuildPlanetaryInstitute, baseValue + bonus);

    if (choice.listing.simulationPhase ||
        !CheckAllNonResourcePreconditions(choice, player.BuildPlanetaryInstituteAction->Preconditions))
        return;
    const float usualCost = choice.worth.Cost(player.PlanetaryInstituteCost);
    AddWithExchanges(choice, player.PlanetaryInstituteCost, Enumerated::PlayerBuildPlanetaryInstitute,
                     [&](float cost) { return baseValue + static_cast<double>(cost - 3 - usualCost) + bonus; });
}

void AddAcademy(Choice& choice) {
    const Player& player = choice.player;
    const int bonus = choice.worth.TriggerBonus(ActionType::UpgradeToAcademy);
    if (Check(choice, *player.BuildAcademyAction)) return choice.Add(MoveKind::RequestBuildAcademy, 30 + bonus);

    if (choice.listing.simulationPhase ||
        !CheckAllNonResourcePreconditions(choice, player.BuildAcademyAction->Preconditions))
        return;
    const float usualCost = choice.worth.Cost(player.AcademyCost);
    AddWithExchanges(choice, player.AcademyCost, Enumerated::PlayerBuildAcademy,
                     [&](float cost) { return cost - 3 - usualCost + 30 + static_cast<float>(bonus); });
}

// Research, Vessa projects, federations

void AddAdvanceResearch(Choice& choice) {
    if (!Check(choice, *choice.player.AdvanceResearchAction)) return;
    const bool scoresMoreNextRound = choice.worth.RoundsUntil(SpecificRoundScoring::AdvanceResearch2) == 1;
    choice.Add(MoveKind::RequestAdvanceResearch,
               1 + choice.worth.TriggerBonus(ActionType::AdvanceResearch) + (scoresMoreNextRound ? 0 : 1));
}

/// Charged tokens are turned into resources before the project takes them.
std::vector<int> ExchangesBeforeVessaProject(const Player& player, int tokensFromBowl3) {
    const auto& resources = player.Resources;
    const bool doubled = player.SpendPowerValue == 2;
    std::vector<int> exchanges;
    if (tokensFromBowl3 > 3 && resources[Resource::Ore] * 1.49 <= resources[Resource::Credits]) {
        exchanges.push_back(doubled ? +Enumerated::Exch6pw2o : +Enumerated::Exch3pw1o);
        tokensFromBowl3 -= 3;
    }
    for (; tokensFromBowl3 > 0; --tokensFromBowl3)
        exchanges.push_back(doubled ? +Enumerated::Exch2pw2c : +Enumerated::Exch1pw1c);
    return exchanges;
}

void AddStartVessaProject(Choice& choice) {
    const Player& player = choice.player;
    if (choice.round > 4 || !Check(choice, *player.StartVessaProjectAction)) return;
    const auto& resources = player.Resources;
    const int cost = player.StartVessaProjectAction->Cost;
    const int fromBowl3 =
        std::min(cost - resources[Resource::Power1] - resources[Resource::Power2], resources[Resource::Power3]);
    const int fromBowl2 = std::max(0, std::min(cost - resources[Resource::Power1], resources[Resource::Power2]));

    float value = player.Faction == Faction::Vavirud && choice.round < 2 ? -3.0f : 14.0f;
    value += static_cast<float>(fromBowl2) * 0.1f * choice.worth.Cost(Resource::PowerAmount);
    const float scoring = choice.worth.HasEnd(SpecificEndScoring::VessaPlanets) ? 4.0f : 0.0f;
    std::vector<int> choices = ExchangesBeforeVessaProject(player, fromBowl3);
    if (choices.empty()) return choice.Add(MoveKind::RequestStartVessaProject, value + scoring);
    choices.push_back(+Enumerated::PlayerStartVessaProject);
    choice.Add(MoveKind::RequestActionList, value - 9 + scoring, std::move(choices));
}

/// The action's own test with the computer player's limits. The test of the board comes first in its list.
bool CanFormFederation(const Choice& choice, int maxSatellites) {
    const PreconditionList& preconditions = choice.player.FormFederationAction->Preconditions;
    CanFormFederationPrecondition onBoard;
    onBoard.MaxSatellitesOverride = maxSatellites;
    onBoard.FindFake = choice.listing.simulationPhase;
    onBoard.DoDetailedSearch = static_cast<const CanFormFederationPrecondition&>(*preconditions.at(0)).DoDetailedSearch;
    return PreconditionController::EvaluatePrecondition(onBoard, choice.game, choice.player, true) &&
           std::all_of(preconditions.begin() + 1, preconditions.end(), [&](const PreconditionPtr& precondition) {
               return PreconditionController::EvaluatePrecondition(*precondition, choice.game, choice.player, true);
           });
}

void AddFormFederation(Choice& choice) {
    const int roundsUntilScoring = choice.worth.RoundsUntil(SpecificRoundScoring::Federation5);
    const double value = roundsUntilScoring == 0 ? 16 : roundsUntilScoring > 0 ? 8 : 11;
    const int maxSatellites = GetSatelliteOverride(choice);
    const std::uint64_t key = GetLongFederationKey(choice.game, choice.player, maxSatellites);
    Hash& real = choice.caches.RealFederationHash;
    Hash& fake = choice.caches.FakeFederationHash;

    const std::vector<BitboardAndCost>* known = real.retrieve(key);
    if (!known && choice.listing.simulationPhase) known = fake.retrieve(key);
    const bool possible = known ? !known->empty() : CanFormFederation(choice, maxSatellites);
    if (possible)
        choice.Add(MoveKind::RequestFormFederation, value);
    else if (!known)
        (choice.listing.simulationPhase ? fake : real).record(key, {});
}

// Power and QIC actions

using BoardActions = std::vector<std::shared_ptr<SpendResourceAction>>;

/// Actions that an opponent could take first are urgent.
class Urgency {
public:
    Urgency(const BoardActions& actions, int initial) : actions_(actions), bonuses_(actions.size(), initial) {}

    void RaiseAffordable(int budget, int bonus) {
        for (std::size_t i = 0; i < actions_.size(); ++i)
            if (actions_[i]->ResourcesAndAmounts.at(0).Amount <= budget) bonuses_[i] += bonus;
    }
    void RaisePositive(int bonus) {
        for (int& value : bonuses_) value += value > 0 ? bonus : 0;
    }
    int& operator[](std::size_t index) { return bonuses_.at(index); }

private:
    const BoardActions& actions_;
    std::vector<int> bonuses_;
};

int NumberOfTokens(const Player& player) {
    const auto& resources = player.Resources;
    return resources[Resource::Power1] + resources[Resource::Power2] + resources[Resource::Power3] +
           resources[Resource::PowerVessa] + (player.BrainstoneLocation != -1 ? 1 : 0);
}

float GetPowerActionEvaluation(const Choice& choice, Enumerated action) {
    const Valuation& worth = choice.worth;
    const int knowledgeOver = choice.player.Resources[Resource::Knowledge] % 4;
    const auto stepCost = static_cast<float>(choice.player.TerraformingStepCost);
    const auto round = static_cast<float>(choice.round);
    switch (action) {
    case Enumerated::Act3pw2t:
        if (NumberOfTokens(choice.player) <= 3) return 10;
        return choice.round <= 2 ? -10 : 1;
    case Enumerated::Act3pw1step: return (stepCost - 1.8f) * worth.Gain(Resource::Ore);
    case Enumerated::Act4pw2k: return 6 - round + (knowledgeOver >= 2 ? 4.0f : 0.0f);
    case Enumerated::Act4pw7c: return 4 * worth.Cost(Resource::PowerAmount) + 5 + 7 * worth.Gain(Resource::Credits);
    case Enumerated::Act4pw2o: return 4 * worth.Cost(Resource::PowerAmount) + 10 + 2 * worth.Gain(Resource::Ore);
    case Enumerated::Act5pw2step: return (stepCost - 1.8f) * 1.5f * worth.Gain(Resource::Ore);
    case Enumerated::Act7pw3k: return (knowledgeOver == 0 ? 5.0f : 9.0f) - round;
    case Enumerated::ChallengeAct3p2range: return worth.Gain(Resource::QIC);
    case Enumerated::ChallengeAct4p1c1o1k:
        return worth.Gain(Resource::Knowledge) +
               (worth.Gain(Resource::Ore) +
                (worth.Gain(Resource::Credits) + (4 * worth.Cost(Resource::PowerAmount) + 5))) +
               (knowledgeOver == 3 ? 4.0f : 0.0f);
    case Enumerated::ChallengeAct3pTransdim: return 5;
    default: throw RulesError("Unknown power action");
    }
}

void AddPowerActions(Choice& choice) {
    if (MaxPowerSpend(choice.player, true, 0) <= 2) return;
    const BoardActions& actions = choice.game.PowerActions;
    Urgency urgency(actions, choice.player.BrainstoneLocation == 2 ? 8 : -2);
    for (const auto& [id, other] : choice.game.Players) {
        const int power = id == choice.player.Id ? 0 : MaxPowerSpend(other, false, 0);
        if (power >= 3) urgency.RaiseAffordable(power, 5);
    }
    urgency.RaisePositive(3);

    for (std::size_t i = 0; i < actions.size(); ++i) {
        const SpendResourceAction& action = *actions[i];
        const auto value = [&] { return GetPowerActionEvaluation(choice, action.EnumeratedId); };
        const auto bonus = static_cast<float>(urgency[i]);
        if (Check(choice, action)) {
            choice.Add(MoveKind::RequestPowerAction, value() + bonus, {+action.EnumeratedId});
            continue;
        }
        if (choice.listing.simulationPhase || action.Exhausted ||
            action.EnumeratedId == Enumerated::ChallengeAct3p2range ||
            !CheckAllNonResourcePreconditions(choice, action.Preconditions))
            continue;
        const float usualCost = choice.worth.Cost(action.ResourcesAndAmounts);
        AddWithExchanges(choice, action.ResourcesAndAmounts, action.EnumeratedId,
                         [&](float cost) { return cost - 3 - usualCost + value() + bonus; });
    }
}

float GetQICActionEvaluation(const Choice& choice, Enumerated action) {
    const Valuation& worth = choice.worth;
    const auto round = static_cast<float>(choice.round);
    switch (action) {
    case Enumerated::Act2qVP_types:
        return 2 * worth.Cost(Resource::QIC) + 3 +
               static_cast<float>(MapController::NumberOfDifferentPlanetTypes(choice.game.Map, choice.player, true));
    case Enumerated::Act3qRescoreFed: return 6.2f * round - 0.56f * round * round - 11.3f;
    case Enumerated::Act4qTech: return 0.93f * round * round - 9 * round + 26.8f;
    case Enumerated::ChallengeAct4qfed:
        return 4 * worth.Cost(Resource::QIC) + (29 - 3 * round) +
               static_cast<float>(worth.TriggerBonus(ActionType::FormFederation));
    case Enumerated::ChallengeAct5q2adv:
        return 5 * worth.Cost(Resource::QIC) + 8 * worth.Gain(Resource::Knowledge) +
               static_cast<float>(2 * worth.TriggerBonus(ActionType::AdvanceResearch));
    default: throw RulesError("Unknown QIC action");
    }
}

int MaxQIC(const Player& player) {
    return player.Resources[Resource::QIC] + (player.UnableToGainQIC ? 0 : MaxPowerSpend(player, false, 0) / 4);
}

void AddQICActions(Choice& choice) {
    if (MaxQIC(choice.player) <= 1) return;
    const BoardActions& actions = choice.game.QICActions;
    Urgency urgency(actions, -4);
    for (const auto& [id, other] : choice.game.Players) {
        const int qic = id == choice.player.Id ? 0 : MaxQIC(other);
        if (qic >= 2) urgency.RaiseAffordable(qic, 10);
    }
    urgency.RaisePositive(5);
    if (choice.round <= 2) urgency[0] = -4;

    for (std::size_t i = 0; i < actions.size(); ++i)
        if (Check(choice, *actions[i]))
            choice.Add(MoveKind::RequestQICAction,
                       GetQICActionEvaluation(choice, actions[i]->EnumeratedId) + static_cast<float>(urgency[i]),
                       {+actions[i]->EnumeratedId});
}

// Special actions, exchanges and the end of the round

Enumerated ChoiceOfSpecialAction(const UlvarActionBase& action) {
    switch (action.Source) {
    case Source::StandardTechTile:
    case Source::AdvancedTechTile:
        if (action.EnumeratedId == Enumerated::None) throw RulesError("Can't find enumeration");
        return action.EnumeratedId;
    case Source::RoundBooster: return Enumerated::PlayerBooster;
    case Source::PlanetaryInstitute: return Enumerated::PlayerPlanetaryInstituteExhaustableAction;
    case Source::Academy: return Enumerated::PlayerAcademyExhaustableAction;
    case Source::Faction: return Enumerated::PlayerFactionExhaustableAction;
    default: throw RulesError("Can't recognize source");
    }
}

void AddSpecialActions(Choice& choice) {
    for (const ActionPtr& action : choice.player.AdditionalActions) {
        if (!Check(choice, *action)) continue;
        const Enumerated chosen = ChoiceOfSpecialAction(*action);
        if (chosen == Enumerated::StandardTechPower4 && PlayerController::MaxPowerGain(choice.player) < 3) continue;
        choice.Add(MoveKind::RequestAdditionalAction, 10, {+chosen});
    }
}

bool HasUnusedSpecialAction(const Player& player) {
    constexpr std::array worthUsing{ActionType::GainResource, ActionType::PlaceSpaceStation,
                                    ActionType::PlaceVessaformerInVessaArea, ActionType::UpgradeLowestResearch};
    return std::ranges::any_of(player.AdditionalActions, [&](const ActionPtr& action) {
        return !action->Exhausted && Contains(worthUsing, action->Type);
    });
}

/// Whether passing would waste something.
bool DontPass(const Choice& choice, bool canBuildMine) {
    const Game& game = choice.game;
    const Player& player = choice.player;
    const auto& resources = player.Resources;
    if (resources[Resource::Knowledge] >= 4 && choice.worth.RoundsUntil(SpecificRoundScoring::AdvanceResearch2) != 1 &&
        game.CurrentChallenge != ChallengeType::Fahrenheit451)
        return true;
    const int power = MaxPowerSpend(player, false, 0);
    if (power > 0 && choice.listing.hasBurntPower && !choice.listing.simulationPhase) return true;
    const Bitboard vessaformed =
        player.VessaformerBitboard & game.Map.PlanetTypeBitboards[PlanetType::Vessa] & game.Map.InPlayBitboard;
    if (vessaformed.isNotEmpty() && canBuildMine) return true;
    const int credits = resources[Resource::Credits];
    const int ore = resources[Resource::Ore];
    if (ore >= 3 && power + credits > 4) return true;
    const int powerForOre = std::max(0, 18 - 3 * ore);
    if (power - powerForOre >= 0 && power + credits - powerForOre > 5) return true;
    if (HasUnusedSpecialAction(player)) return true;
    if (resources[Resource::Power3] >= 1 &&
        PlayerController::NextRoundPowerAmountIncome(game, player, false) >=
            PlayerController::MaxPowerGain(player) + 2 * PlayerController::NextRoundPowerTokenIncome(game, player) + 2)
        return true;
    return player.Faction == Faction::RezideRevedu && resources[Resource::PlanetaryInstitute] == 1 && credits > 3 &&
           credits + PlayerController::NextRoundNonPowerIncome(game, player, false)[Resource::Credits] >=
               Player::ResourceMaximums[Resource::Credits];
}

void AddBurnPower(Choice& choice) {
    const Player& player = choice.player;
    const bool isZivav = player.Faction == Faction::Zivav;
    if (!(choice.listing.simulationPhase || isZivav) || player.TakenMainAction ||
        !Check(choice, *player.BurnPowerAction))
        return;
    const float brainstone = player.BrainstoneLocation == 1 ? choice.worth.Gain(Resource::PowerAmount) * 4 : 0;
    choice.Add(MoveKind::RequestBurnPower,
               isZivav ? 2 : static_cast<double>(choice.worth.Cost(Resource::PowerToken)) * 0.9 + brainstone);
}

bool TokensAreSpare(const Choice& choice) {
    const Player& player = choice.player;
    return PlayerController::NumberOfTokens(player, false, true) <= 6 ||
           (player.SatelliteResource == Resource::PowerToken &&
            MapController::TotalPowerLevelOutsideFed(choice.game.Map, player) >= player.FederationPowerLevel);
}

bool ExchangeOkay(const Choice& choice, Enumerated exchange) {
    const Player& player = choice.player;
    const int credits = player.Resources[Resource::Credits];
    const int ore = player.Resources[Resource::Ore];
    constexpr int maxCredits = Player::ResourceMaximums[Resource::Credits];
    constexpr int maxOre = Player::ResourceMaximums[Resource::Ore];
    switch (exchange) {
    case Enumerated::Exch1q1o: return !player.TakenMainAction;
    case Enumerated::Exch1k1c: return !player.TakenMainAction && credits <= 5 && ore * 1.5 > credits;
    case Enumerated::Exch1o1c: return !player.TakenMainAction && credits <= 5 && ore * 1.35 >= credits;
    case Enumerated::Exch1o1t: return !player.TakenMainAction && TokensAreSpare(choice);
    case Enumerated::Exch3pw1o: return ore != maxOre;
    case Enumerated::Exch6pw2o: return ore < maxOre - 1;
    case Enumerated::Exch1pw1c:
    case Enumerated::Exch2pw2c:
        return choice.round >= 1 && credits != maxCredits &&
               (player.Faction == Faction::RezideRevedu || (credits <= 5 && ore != 0));
    default: return true;
    }
}

void AddExchanges(Choice& choice) {
    for (const std::shared_ptr<SpendResourceAction>& exchange : choice.player.ExchangeActions) {
        if (!ExchangeOkay(choice, exchange->EnumeratedId)) continue;
        const ResourceList& price = exchange->ResourcesAndAmounts;
        const ResourceList& gain = As<GainResourceAction>(exchange->FollowUpActions.at(0)).ResourcesAndAmounts;
        const float usualCost = choice.worth.Cost(price);
        const float value = usualCost - 10 + choice.worth.Gain(gain);
        if (Check(choice, *exchange))
            choice.Add(MoveKind::RequestExchangeAction, value, {+exchange->EnumeratedId});
        else if (!choice.listing.simulationPhase && price.at(0).Resource == Resource::PowerAmount)
            AddWithExchanges(choice, price, exchange->EnumeratedId,
                             [&](float cost) { return cost - 3 - usualCost + value; });
    }
}

void AddMainActions(Choice& choice) {
    const bool canBuildMine = Check(choice, *choice.player.BuildMineAction);
    if (canBuildMine) AddBuildMine(choice);
    AddTradingStation(choice);
    AddResearchLab(choice);
    AddPlanetaryInstitute(choice);
    AddAcademy(choice);
    AddAdvanceResearch(choice);
    AddStartVessaProject(choice);
    AddFormFederation(choice);
    AddPowerActions(choice);
    AddQICActions(choice);
    AddSpecialActions(choice);
    if (choice.moves.empty() || !DontPass(choice, canBuildMine)) choice.Add(MoveKind::RequestPass, 0);
}

}  // namespace

int GetSatelliteOverride(const Choice& choice) {
    const Player& player = choice.player;
    const auto& resources = player.Resources;
    const bool paysTokens = player.SatelliteResource == Resource::PowerToken;
    const int have = paysTokens
                         ? resources[Resource::Power1] + resources[Resource::Power2] + resources[Resource::Power3]
                         : resources[player.SatelliteResource];
    if (choice.round >= 5) return std::min(8, have);
    const int cap = std::min(choice.round + 1 + (choice.worth.HasEnd(SpecificEndScoring::Satellites) ? 1 : 0), have);
    if (!paysTokens) return cap;
    return std::max(0, std::min(cap, NumberOfTokens(player) - 4 - (choice.round < 4 ? 1 : 0)));
}

void ListPlayerTurnMoves(Choice& choice) {
    if (choice.player.TakenMainAction)
        choice.Add(MoveKind::RequestEndTurn, 0);
    else
        AddMainActions(choice);
    AddBurnPower(choice);
    AddExchanges(choice);
}

}  // namespace ulvar
