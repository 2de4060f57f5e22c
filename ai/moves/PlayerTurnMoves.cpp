/*
 * Builds the list for a player's turn: the main actions, or the end of the turn once a main action
 * is taken, and in both cases burning power and free exchanges. Each main action has a function
 * that first tests whether it is possible, then adds a request with a value, and the question that
 * follows settles the place. Some actions that can't be paid directly are added as a chain of
 * exchanges and the action, but not in a simulation. Passing is judged last, because it depends on
 * the moves found before it.
 */
#include "ai/moves/TurnMoves.h"
#include "rules/actions/PreconditionController.h"
#include "rules/board/Federations.h"

namespace ulvar {
namespace {

// Buildings

/// What the best of the planets is worth that cost the same.
float BestSiteValue(const Choice& choice, const MapController::PricedSites& sites) {
    // Stands for a planet that already holds one of the player's Vessaformers. Such hexes are not
    // valued one by one.
    constexpr float valueOfProject = 5;
    const Valuation& worth = choice.worth;
    const Bitboard vessa = choice.game.Map.PlanetTypeBitboards[PlanetType::Vessa];
    const Bitboard planets = sites.hexes & ~choice.player.VessaformerBitboard;
    if (!planets.isNotEmpty()) return valueOfProject;
    const int scoring = (worth.HasEnd(SpecificEndScoring::StructuresInFederation) ? 2 : 0) +
                        (worth.HasEnd(SpecificEndScoring::Structures) ? 2 : 0);
    // One Vessa planet among those of the same price is enough for this bonus, since the result
    // describes the best of the group.
    const int vessaScoring =
        Bitboard::hasOverlap(planets, vessa)
            ? worth.TriggerBonus(ActionType::BuildVessaMine) + (worth.HasEnd(SpecificEndScoring::VessaPlanets) ? 4 : 0)
            : 0;
    // The price is added, not subtracted, so the valuation itself has to give costs their sign.
    const float best = static_cast<float>(scoring) + worth.Gain(Resource::Mines) + worth.Cost(sites.price) +
                       static_cast<float>(vessaScoring);
    // The fixed value is a lower bound only if a hex with a Vessaformer was left out. A best of -2
    // then becomes 5, while without such a hex it stays -2.
    return planets == sites.hexes ? best : std::max(best, valueOfProject);
}

void AddBuildMine(Choice& choice) {
    // The plain value, which stays unless the simulation or the finer values replace it.
    double best = 5;
    // As a lambda, the search for sites runs only in the branches that need it.
    const auto sitesByPrice = [&] { return MapController::GetPotentialMinesByPrice(choice.game, choice.player, 0, 0); };
    if (choice.listing.simulationPhase && !choice.listing.withoutValues) {
        // A floor below usual values, so that any real group replaces it. If no group is found,
        // the move ends at -105 before the bonus.
        best = -99;
        for (const auto& sites : sitesByPrice())
            best = std::max(best, static_cast<double>(BestSiteValue(choice, sites)));
        // Simulated values are shifted down, so a best group worth 9 enters the list as 3 plus the
        // bonus.
        best -= 6;
    } else if (choice.listing.finerValues) {
        best = GetBestMineEvaluation(choice, sitesByPrice());
    }
    choice.Add(MoveKind::RequestBuildMine, best + choice.worth.TriggerBonus(ActionType::BuildMine));
}

void AddTradingStation(Choice& choice) {
    const auto& resources = choice.player.Resources;
    // The discounted price is the least that an upgrade can cost, so whoever can't pay it can't
    // upgrade anywhere.
    if (!CanPayAndTake(choice, choice.player.DiscountedTradingStationCost, *choice.player.BuildTradingStationAction))
        return;
    // The first step up from mines earns 10 extra. The list of sites for this upgrade applies the
    // same test.
    const bool first = resources[Resource::TradingStations] == 0 && resources[Resource::ResearchLabs] == 0;
    choice.Add(MoveKind::RequestBuildTradingStation,
               10 + choice.worth.TriggerBonus(ActionType::UpgradeToTradingStation) + (first ? 10 : 0));
}

void AddResearchLab(Choice& choice) {
    const Player& player = choice.player;
    const bool canTake = CanPayAndTake(choice, player.ResearchLabCost, *player.BuildResearchLabAction);
    // Without direct payment, exchanges are tried only outside simulations, with a trading station
    // to upgrade and at most two labs built.
    if (!canTake && (choice.listing.simulationPhase || player.Resources[Resource::TradingStations] <= 0 ||
                     player.Resources[Resource::ResearchLabs] > 2))
        return;
    const float value = (choice.round < 1 ? 20.0f : 17.5f) +
                        static_cast<float>(choice.worth.TriggerBonus(ActionType::UpgradeToResearchLab)) +
                        (player.StandardTechTileIds.empty() ? 10.0f : 0.0f);
    if (canTake) return choice.Add(MoveKind::RequestBuildResearchLab, value);

    // What a way to pay costs is compared with the usual price. A way that costs just as much gets
    // the value less 3, so 17.5 becomes 14.5, and paying directly stays ahead of it.
    const float usualCost = choice.worth.Cost(player.ResearchLabCost);
    AddWithExchanges(choice, player.ResearchLabCost, Enumerated::PlayerBuildResearchLab,
                     [&](float cost) { return cost - 3 - usualCost + value; });
}

void AddPlanetaryInstitute(Choice& choice) {
    const Player& player = choice.player;
    const UlvarActionBase& upgrade = *player.BuildPlanetaryInstituteAction;
    const bool canTake = CanPayAndTake(choice, player.PlanetaryInstituteCost, upgrade);
    // Going on without direct payment makes sense only if resources are all that is missing, since
    // exchanges can't mend any other failed condition.
    if (!canTake && (choice.listing.simulationPhase || !LacksOnlyResources(choice, upgrade.Preconditions))) return;
    const double baseValue = PlanetaryInstituteBaseValue(choice);
    const int bonus = choice.worth.TriggerBonus(ActionType::UpgradeToPlanetaryInstitute);
    if (canTake) return choice.Add(MoveKind::RequestBuildPlanetaryInstitute, baseValue + bonus);

    // As for the research lab, exchanges cost 3 points plus whatever they lose against the usual
    // price.
    const float usualCost = choice.worth.Cost(player.PlanetaryInstituteCost);
    AddWithExchanges(choice, player.PlanetaryInstituteCost, Enumerated::PlayerBuildPlanetaryInstitute,
                     [&](float cost) { return baseValue + static_cast<double>(cost - 3 - usualCost) + bonus; });
}

void AddAcademy(Choice& choice) {
    const Player& player = choice.player;
    const UlvarActionBase& upgrade = *player.BuildAcademyAction;
    const bool canTake = CanPayAndTake(choice, player.AcademyCost, upgrade);
    if (!canTake && (choice.listing.simulationPhase || !LacksOnlyResources(choice, upgrade.Preconditions))) return;
    const int bonus = choice.worth.TriggerBonus(ActionType::UpgradeToAcademy);
    // The fixed 30 is also the base that the list of academy sites uses when no earlier move gives
    // it a value.
    if (canTake) return choice.Add(MoveKind::RequestBuildAcademy, 30 + bonus);

    const float usualCost = choice.worth.Cost(player.AcademyCost);
    AddWithExchanges(choice, player.AcademyCost, Enumerated::PlayerBuildAcademy,
                     [&](float cost) { return cost - 3 - usualCost + 30 + static_cast<float>(bonus); });
}

// Research, Vessa projects and federations

void AddAdvanceResearch(Choice& choice) {
    const SpendResourceAction& research = *choice.player.AdvanceResearchAction;
    if (!CanPayAndTake(choice, research.ResourcesAndAmounts, research)) return;
    // If research scores in the very next round, doing it now is worth 1 plus the bonus instead of
    // 2, which favours waiting.
    const bool scoresMoreNextRound = choice.worth.RoundsUntil(SpecificRoundScoring::AdvanceResearch2) == 1;
    choice.Add(MoveKind::RequestAdvanceResearch,
               1 + choice.worth.TriggerBonus(ActionType::AdvanceResearch) + (scoresMoreNextRound ? 0 : 1));
}

void AddStartVessaProject(Choice& choice) {
    const Player& player = choice.player;
    // Rounds count from 0, so no project starts in the last round, round 5.
    if (choice.round > 4 || !CanTake(choice, *player.StartVessaProjectAction)) return;
    const auto& resources = player.Resources;
    const int cost = player.StartVessaProjectAction->Cost;
    // Tokens leave bowl 1 first, then bowl 2, then bowl 3. A cost of 6 with 2, 3 and 4 tokens in
    // the bowls takes 3 from bowl 2 and 1 from bowl 3. The number is negative if the first two
    // bowls hold more than enough.
    const int fromBowl3 =
        std::min(cost - resources[Resource::Power1] - resources[Resource::Power2], resources[Resource::Power3]);
    const int fromBowl2 = std::max(0, std::min(cost - resources[Resource::Power1], resources[Resource::Power2]));

    float value = player.Faction == Faction::Vavirud && choice.round < 2 ? -3.0f : 14.0f;
    // Tokens from bowl 2 are half charged, and each counts as a tenth of a power.
    value += static_cast<float>(fromBowl2) * 0.1f * choice.worth.Cost(Resource::PowerAmount);
    const float scoring = choice.worth.HasEnd(SpecificEndScoring::VessaPlanets) ? 4.0f : 0.0f;
    // Charged tokens that the project would take are first turned into resources, so their power
    // isn't lost.
    std::vector<int> choices = ExchangesOfChargedTokens(player, fromBowl3);
    if (choices.empty()) return choice.Add(MoveKind::RequestStartVessaProject, value + scoring);
    // The project has to come last in the chain, because it takes away the tokens that the
    // exchanges use. The chain is worth 9 less than the plain request.
    choices.push_back(+Enumerated::PlayerStartVessaProject);
    choice.Add(MoveKind::RequestActionList, value - 9 + scoring, choices);
}

/// The action's own test with the computer player's limits. The test of the board comes first in its list.
bool CanFormFederation(const Choice& choice, int maxSatellites) {
    const PreconditionList& preconditions = choice.player.FormFederationAction->Preconditions;
    CanFormFederationPrecondition onBoard;
    onBoard.MaxSatellitesOverride = maxSatellites;
    onBoard.FindFake = choice.listing.simulationPhase;
    // The cast is unchecked, so the board test must stay the first precondition of the action.
    // Only its search depth is taken over, while the satellite limit and the search for fakes are
    // set here.
    onBoard.DoDetailedSearch = static_cast<const CanFormFederationPrecondition&>(*preconditions.at(0)).DoDetailedSearch;
    // The remaining preconditions are evaluated only if the board test succeeds.
    return PreconditionController::EvaluatePrecondition(onBoard, choice.game, choice.player, true) &&
           std::all_of(preconditions.begin() + 1, preconditions.end(), [&](const PreconditionPtr& precondition) {
               return PreconditionController::EvaluatePrecondition(*precondition, choice.game, choice.player, true);
           });
}

void AddFormFederation(Choice& choice) {
    // Without enough power on the board no federation is possible, and neither the caches nor the
    // search are needed.
    if (!MapController::HasPowerForFederation(choice.game, choice.player)) return;
    const int roundsUntilScoring = choice.worth.RoundsUntil(SpecificRoundScoring::Federation5);
    // Forming one is worth most while it scores in this round, and least when that round is still
    // ahead, so that the player rather waits.
    const double value = roundsUntilScoring == 0 ? 16 : roundsUntilScoring > 0 ? 8 : 11;
    const int maxSatellites = GetSatelliteOverride(choice);
    // The satellite limit is part of the key, because a search with another limit may end
    // differently.
    const std::uint64_t key = GetLongFederationKey(choice.game, choice.player, maxSatellites);
    Hash& real = choice.caches.RealFederationHash;
    Hash& fake = choice.caches.FakeFederationHash;

    // A null pointer means that nobody has searched yet, while an empty entry means that a search
    // found nothing. Only null leads to a new search.
    const std::vector<BitboardAndCost>* known = real.retrieve(key);
    // Results from simulations are read only in simulations. Real ones serve both.
    if (!known && choice.listing.simulationPhase) known = fake.retrieve(key);
    const bool possible = known ? !known->empty() : CanFormFederation(choice, maxSatellites);
    if (possible)
        choice.Add(MoveKind::RequestFormFederation, value);
    else if (!known)
        (choice.listing.simulationPhase ? fake : real).record(key, {});
}

// Special actions, and the end of the round

Enumerated ChoiceOfSpecialAction(const UlvarActionBase& action) {
    // Tech tiles carry their own identifier, as a player can hold several with an action. For the
    // other sources the source alone names the action.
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
        if (!CanTake(choice, *action)) continue;
        const Enumerated chosen = ChoiceOfSpecialAction(*action);
        // Using up the action for less than 3 power is left out of the list.
        if (chosen == Enumerated::StandardTechPower4 && PlayerController::MaxPowerGain(choice.player) < 3) continue;
        choice.Add(MoveKind::RequestAdditionalAction,
                   choice.listing.finerValues ? GetAdditionalActionValue(choice, *action) : 10, {+chosen});
    }
}

bool HasUnusedSpecialAction(const Player& player) {
    constexpr std::array worthUsing{ActionType::GainResource, ActionType::PlaceSpaceStation,
                                    ActionType::PlaceVessaformerInVessaArea, ActionType::UpgradeLowestResearch};
    // Only looks at whether an action of these types is unexhausted, not at whether it could be
    // taken now.
    return std::ranges::any_of(player.AdditionalActions, [&](const ActionPtr& action) {
        return !action->Exhausted && Contains(worthUsing, action->Type);
    });
}

/// Whether passing would waste something.
bool DontPass(const Choice& choice, bool canBuildMine) {
    const Game& game = choice.game;
    const Player& player = choice.player;
    const auto& resources = player.Resources;
    // Unspent knowledge speaks against passing, unless research scores in the next round or the
    // challenge is the one excepted here.
    if (resources[Resource::Knowledge] >= 4 && choice.worth.RoundsUntil(SpecificRoundScoring::AdvanceResearch2) != 1 &&
        game.CurrentChallenge != ChallengeType::Fahrenheit451)
        return true;
    // From here on this counts as money, as power can be exchanged.
    const int power = PlayerController::MaxPowerSpend(player, false, 0);
    if (power > 0 && choice.listing.hasBurntPower && !choice.listing.simulationPhase) return true;
    const Bitboard vessaformed =
        player.VessaformerBitboard & game.Map.PlanetTypeBitboards[PlanetType::Vessa] & game.Map.InPlayBitboard;
    if (vessaformed.isNotEmpty() && canBuildMine) return true;
    const int credits = resources[Resource::Credits];
    const int ore = resources[Resource::Ore];
    if (ore >= 3 && power + credits > 4) return true;
    // Each ore short of 6 is reckoned at 3 power. With 2 ore that is 12, so 14 power and 4 credits
    // leave 6, which is more than 5 and forbids passing. From 3 ore on, the test above has already
    // decided.
    const int powerForOre = std::max(0, 18 - 3 * ore);
    if (power - powerForOre >= 0 && power + credits - powerForOre > 5) return true;
    if (HasUnusedSpecialAction(player)) return true;
    // With a charged token left, the income of power may exceed what the bowls can take. Each new
    // token makes room for 2. With room for 3 and one new token, an income of 7 is enough.
    if (resources[Resource::Power3] >= 1 &&
        PlayerController::NextRoundPowerAmountIncome(game, player, false) >=
            PlayerController::MaxPowerGain(player) + 2 * PlayerController::NextRoundPowerTokenIncome(game, player) + 2)
        return true;
    // For this faction with its institute, credits that the next income would push to the maximum
    // should be spent first.
    return player.Faction == Faction::RezideRevedu && resources[Resource::PlanetaryInstitute] == 1 && credits > 3 &&
           credits + PlayerController::NextRoundNonPowerIncome(game, player, false)[Resource::Credits] >=
               Player::ResourceMaximums[Resource::Credits];
}

void AddMainActions(Choice& choice) {
    // The result is kept, because the decision about passing needs it again.
    const bool canBuildMine = CanPayAndTake(choice, choice.player.MineCost, *choice.player.BuildMineAction);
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
    // Passing is always offered if no other main action exists. Burning and exchanges are added
    // later, so they don't count as alternatives here.
    if (choice.moves.empty() || !DontPass(choice, canBuildMine)) choice.Add(MoveKind::RequestPass, 0);
}

}  // namespace

double GetAdditionalActionValue(const Choice& choice, const UlvarActionBase& action) {
    // Placing a Vessaformer falls from 20 in round 0 to -5 in round 5, and drops below the other
    // actions after round 2.
    return action.Type == ActionType::PlaceVessaformerInVessaArea ? 20 - 5 * choice.round : 10;
}

int GetSatelliteOverride(const Choice& choice) {
    const Player& player = choice.player;
    const auto& resources = player.Resources;
    const bool paysTokens = player.SatelliteResource == Resource::PowerToken;
    // Tokens in all three bowls can pay for satellites. A faction that pays otherwise has just the
    // one resource.
    const int have = paysTokens
                         ? resources[Resource::Power1] + resources[Resource::Power2] + resources[Resource::Power3]
                         : resources[player.SatelliteResource];
    // In the last round nothing needs to be saved, so up to 8 satellites are allowed.
    if (choice.round >= 5) return std::min(8, have);
    const int cap = std::min(choice.round + 1 + (choice.worth.HasEnd(SpecificEndScoring::Satellites) ? 1 : 0), have);
    if (!paysTokens) return cap;
    // Paying with tokens has to leave 4 of them, or 5 before round 4. In round 2 with the
    // satellite scoring and enough tokens the cap is 4, but if 7 tokens are counted, only 2 may
    // go. Too few tokens give 0, not a negative limit.
    return std::max(
        0, std::min(cap, PlayerController::NumberOfTokens(player, true, true) - 4 - (choice.round < 4 ? 1 : 0)));
}

void ListPlayerTurnMoves(Choice& choice) {
    if (choice.player.TakenMainAction)
        choice.Add(MoveKind::RequestEndTurn, 0);
    else
        AddMainActions(choice);
    // Comes after the main actions in both cases, so power and resources can still be converted
    // once the main action is taken.
    AddBurnPower(choice);
    AddExchanges(choice);
}

}  // namespace ulvar
