/*
 * Turns pending questions about research, tech tiles, boosters, power, setup and similar decisions
 * into candidate answers with an estimated worth. A listing function filters by what the rules
 * allow, takes the worth from a scoring helper or a fixed number, and appends the answer to the
 * move list that the Choice refers to. Many answers are positions in a list of the game or the
 * player, so skipped entries must not shift the numbering. Rounds count from 0 to 5, and the
 * formulas lean on that when they weigh what is still to come.
 */
#include "ai/moves/Choice.h"
#include "rules/actions/PreconditionController.h"
#include "rules/board/MapController.h"
#include "rules/engine/GameLogicController.h"

namespace ulvar {
namespace {

constexpr std::array researchAreas{ResearchArea::Terraforming, ResearchArea::Navigation, ResearchArea::Intelligence,
                                   ResearchArea::VessaProject, ResearchArea::Economy,    ResearchArea::Science};

bool CanAdvance(const Choice& choice, ResearchArea area) {
    return PreconditionController::EvaluateCanAdvanceInSpecificResearchPrecondition(area, choice.game, choice.player);
}

// Scores one step up a track from the level held now: 5 per level, then corrections by track.
// Navigation at level 1 in round 2 gives 5 + (3 * 2 + 3) = 14 for most factions, and 19 if the
// game ends with sector scoring. Intelligence has no case of its own and keeps the base value.
double ResearchTrackValue(const Choice& choice, ResearchArea area) {
    const auto& levels = choice.player.ResearchLevels;
    const int level = levels[area];
    const auto scoring = [&](SpecificEndScoring endScoring, int points) {
        return choice.worth.HasEnd(endScoring) ? points : 0;
    };
    double value = 5 * level;
    if (level == 2) value += 3 * choice.worth.Gain(Resource::PowerAmount);
    switch (area) {
    case ResearchArea::VessaProject:
        // Terraforming and VessaProject hold each other back: level 2 in the first costs the
        // second 5 points, and level 1 in the second costs the first 5 points, which steers a
        // player towards one of them.
        value -= levels[ResearchArea::Terraforming] >= 2 ? 5 : 0;
        value += scoring(SpecificEndScoring::VessaPlanets, 5);
        break;
    case ResearchArea::Navigation:
        if (level <= 1 && !choice.IsFaction({Faction::Rurud, Faction::ZizOvid})) value += 3 * choice.round + 3;
        value += scoring(SpecificEndScoring::Sectors, 5);
        break;
    case ResearchArea::Terraforming:
        value += level == 0 ? 3 : 0;
        value += scoring(SpecificEndScoring::PlanetTypes, 10) + scoring(SpecificEndScoring::Structures, 5) +
                 scoring(SpecificEndScoring::StructuresInFederation, 5);
        value -= levels[ResearchArea::VessaProject] >= 1 ? 5 : 0;
        break;
    case ResearchArea::Economy:
    case ResearchArea::Science:
        // The penalty can outweigh the base value: level 1 in round 2 gives 5 - 10 = -5, while
        // level 4 in round 3 still gives 20 - 10 = 10.
        if ((level <= 1 && choice.round > 1) || (level == 4 && choice.round < 5)) value -= 10;
        break;
    default: break;
    }
    return value;
}

// Tech tiles

const UlvarActionBase& StandardTile(const Game& game, int id) {
    return *game.AllStandardTechTiles.at(static_cast<std::size_t>(id))->ActionWhenTaken;
}

// Values a tile by the type of its action, so two tiles with the same type and contents score
// alike. Types without a case are worth 0 but can still be chosen.
float StandardTileValue(const Choice& choice, int tile) {
    const Player& player = choice.player;
    const Valuation& worth = choice.worth;
    const UlvarActionBase& action = StandardTile(choice.game, tile);
    const auto roundsLeft = static_cast<float>(6 - choice.round);
    switch (action.Type) {
    case ActionType::GainResource:
        // One-off gains are put off until round 3 by a flat -10, whatever they would pay.
        return choice.round < 3 ? -10 : worth.Gain(static_cast<const GainResourceAction&>(action).ResourcesAndAmounts);
    case ActionType::AddIncome: return worth.Income(static_cast<const AddIncomeAction&>(action).ResourcesAndAmounts);
    case ActionType::AddTrigger:
        // The current round counts as one still left: with VessaProject at level 1 in round 2 this
        // is (1 + 2) * 4 * 0.5 * 4 = 24.
        return static_cast<float>(player.ResearchLevels[ResearchArea::VessaProject] + 2) * roundsLeft * 0.5f * 4;
    case ActionType::AddSpecialAction: {
        const bool needsPower =
            player.Faction == Faction::Vazerod ||
            (player.Faction == Faction::Vevizo && player.Resources[Resource::PlanetaryInstitute] == 0);
        const float factor = needsPower ? 1.5f : 1.0f;
        // Four power are counted twice, as an income for the rounds ahead and as a gain at once,
        // and the factor has to scale both parts.
        return factor * worth.Income({Resource::PowerAmount, 4}) + factor * worth.Gain(Resource::PowerAmount) * 4;
    }
    case ActionType::GainResourcePerPlanetType:
        return choice.round < 3
                   ? -10
                   : worth.Gain(Resource::Knowledge) *
                         static_cast<float>(MapController::NumberOfDifferentPlanetTypes(choice.game.Map, player, true));
    case ActionType::ChangeInstituteAcademyPowerLevel: return 7;
    default: return 0;
    }
}

/// In games of older versions: a tile that has done its work is covered without a choice.
bool IsUsedUp(const Choice& choice, int tile) {
    // One-off gains have already paid out. An income tile counts as used up in round 5 because no
    // later round is left to pay it.
    const ActionType type = StandardTile(choice.game, tile).Type;
    return type == ActionType::GainResource || type == ActionType::GainResourcePerPlanetType ||
           (type == ActionType::AddIncome && choice.round == 5);
}

// Round boosters

float StructureBonusValue(const Player& player, Structure structure) {
    const auto& resources = player.Resources;
    // Assumes that one more structure gets built before passing, up to the most a player can have:
    // 3 mines count as 4, but 8 stay 8.
    const auto withNext = [](int built, int most) { return static_cast<float>(built + (built < most ? 1 : 0)); };
    switch (structure) {
    case Structure::Mine:
        return withNext(resources[Resource::Mines], 8) +
               (player.ResearchLevels[ResearchArea::Navigation] == 5 ? 1.0f : 0.0f);
    case Structure::TradingStation: return 2 * withNext(resources[Resource::TradingStations], 4);
    case Structure::ResearchLab: return 3 * withNext(resources[Resource::ResearchLabs], 3);
    case Structure::PlanetaryInstitute: {
        const int built =
            resources[Resource::PlanetaryInstitute] + resources[Resource::Academy1] + resources[Resource::Academy2];
        // The next big structure is less certain, so it counts 0.75 instead of 1, and the total
        // stops at 3: none built gives 3, two give 11, three give 12.
        return 4 * std::min(3.0f, static_cast<float>(built) + 0.75f);
    }
    default: throw RulesError("Unknown booster");
    }
}

// Adds the booster's income, valued as a single gain, to either its extra action or its bonus for
// passing. A booster with a bonus for passing gets nothing for additional actions, because those
// are looked at only when WhenPassedAction is empty.
float BoosterValue(const Choice& choice, const RoundBooster& booster) {
    const Player& player = choice.player;
    const float income = booster.IncomeAction ? choice.worth.Gain(booster.IncomeAction->ResourcesAndAmounts) : 0;
    // An extra action is worth half an ore for each round after this one: 2.5 ore in round 0,
    // nothing in round 5.
    if (!booster.WhenPassedAction)
        return booster.AdditionalActions
                   ? income + static_cast<float>(5 - choice.round) * 0.5f * choice.worth.Gain(Resource::Ore)
                   : income;
    switch (booster.WhenPassedAction->Type) {
    case ActionType::GainResourcePerVessaPlanet:
        return income + static_cast<float>(
                            MapController::NumberOfPlanetsOfType(choice.game.Map, player, PlanetType::Vessa, true));
    case ActionType::GainResourcePerFederation: return income + static_cast<float>(3 * player.FederationTileIds.size());
    // Other bonuses for passing are read as per-structure actions, so a new kind of bonus needs
    // its own case above. StructureBonusValue throws for a structure it doesn't know.
    default:
        return income + StructureBonusValue(
                            player, As<GainResourcePerStructureAction>(booster.WhenPassedAction).PerStructureType);
    }
}

}  // namespace

void ListAcceptPowerMoves(Choice& choice) {
    const Player& player = choice.player;
    // Accepting loses a point for each unit of the question's amount, against a refusal fixed at
    // 0. With an amount of 3 and a power gain worth 1.5, accepting is worth -0.5, but 9.5 before
    // round 4 thanks to the bonus of 10.
    float value = choice.worth.Gain(Resource::PowerAmount) + 1 - static_cast<float>(choice.question.Amount);
    if (player.Faction == Faction::Vazerod && player.Resources[Resource::PlanetaryInstitute] == 1)
        value += choice.worth.Gain(Resource::PowerToken);
    choice.AddBoolean(true, choice.round < 4 ? value + 10 : value);
    choice.AddBoolean(false, 0);
}

void ListAdvanceResearchMoves(Choice& choice) {
    for (ResearchArea area : researchAreas)
        if (CanAdvance(choice, area)) choice.AddInteger(+area, ResearchTrackValue(choice, area));
}

void ListUpgradeLowestResearchMoves(Choice& choice) {
    const auto& levels = choice.player.ResearchLevels;
    const int lowest = *std::min_element(levels.begin(), levels.end());
    // Tracks that tie for the lowest level are all candidates: levels 0, 2, 0, 1, 3, 1 give two
    // answers. Below level 4 the advance is offered without asking the preconditions; from 4 on
    // they decide, since the top step has conditions of its own.
    for (ResearchArea area : researchAreas)
        if (levels[area] == lowest && (lowest < 4 || CanAdvance(choice, area)))
            choice.AddInteger(+area, ResearchTrackValue(choice, area));
}

// An answer is a pair of row and column: row 0 for the three free tiles, row 1 for the tiles of
// the research areas, row 2 for the advanced ones. For rows 1 and 2 the column is the number of
// the research area.
void ListGainTechTileMoves(Choice& choice) {
    const Game& game = choice.game;
    const Player& player = choice.player;
    const bool canTakeAdvanced = PreconditionController::EvaluateHasGreenFederationPrecondition(player) &&
                                 PreconditionController::EvaluateHasTechTileToCoverPrecondition(player);
    const auto addStandard = [&](int row, int column, int tile) {
        // A standard tile that the player already has is left out, since the same tile can't be
        // taken twice.
        if (!Contains(player.StandardTechTileIds, tile))
            choice.AddIntegerList({row, column}, StandardTileValue(choice, tile));
    };
    for (ResearchArea area : researchAreas) {
        addStandard(1, +area, game.StandardTechsOnResearchAreas[area]);
        // A negative id marks an area without an advanced tile. The flat 10 does not depend on
        // which advanced tile it is.
        if (canTakeAdvanced && player.ResearchLevels[area] > 3 && game.AdvancedTechsOnResearchAreas[area] >= 0)
            choice.AddIntegerList({2, +area}, 10);
    }
    for (int column = 0; column < 3; ++column)
        addStandard(0, column, game.StandardTechsOnFreeAreas[static_cast<std::size_t>(column)]);
}

void ListCoverTechTileMoves(Choice& choice) {
    const Player& player = choice.player;
    const bool coversUsedTilesFirst = GameLogicController::VersionOrOldest(choice.game) <= 16;
    const int numTiles = static_cast<int>(player.StandardTechTileIds.size());
    for (int i = 0; i < numTiles; ++i) {
        const auto index = static_cast<std::size_t>(i);
        if (player.StandardTechTileCovered.at(index)) continue;
        if (coversUsedTilesFirst && IsUsedUp(choice, player.StandardTechTileIds[index])) {
            // The uncovered tiles listed so far have to go as well, so that the first used-up tile
            // remains as the single answer.
            choice.moves.clear();
            return choice.AddInteger(i, 0);
        }
        choice.AddInteger(i, 0);
    }
}

void ListDowngradeResearchLabMoves(Choice& choice) {
    for (int hex :
         MapController::GetLocationsOfStructuresOfType(choice.game.Map, choice.player, Structure::ResearchLab, false))
        choice.AddInteger(hex, 0);
}

void ListConvertTransdimMoves(Choice& choice) {
    const Bitboard unfinished =
        choice.player.VessaformerBitboard & choice.game.Map.PlanetTypeBitboards[PlanetType::Transdim];
    for (int hex : Hexes(unfinished)) choice.AddInteger(hex, 0);
}

// Lists every way to split the power exactly: 4 for a knowledge, 4 for a QIC, 3 for an ore, and
// the rest one for one as the first number of the answer. With 5 power and enough room the answers
// are {5,0,0,0}, {2,1,0,0}, {1,0,0,1} and {1,0,1,0}.
void ListGainTerranResourcesMoves(Choice& choice) {
    const int power = choice.question.Amount;
    const auto room = [&](Resource resource) {
        return Player::ResourceMaximums[resource] - choice.player.Resources[resource];
    };
    // Knowledge and ore are capped by the room below their maximums, so that nothing gained is
    // lost. QIC has no such cap here.
    const int maxKnowledge = std::min(power / 4, room(Resource::Knowledge));
    const int maxOre = std::min(power / 3, room(Resource::Ore));
    for (int knowledge = 0; knowledge <= maxKnowledge; ++knowledge)
        for (int qic = 0; 4 * (knowledge + qic) <= power; ++qic)
            for (int ore = 0; ore <= maxOre && 4 * (knowledge + qic) + 3 * ore <= power; ++ore)
                choice.AddIntegerList({power - 4 * knowledge - 4 * qic - 3 * ore, ore, knowledge, qic}, 0);
}

void ListZivavVessaPhaseMoves(Choice& choice) {
    // Four PowerVessa buy one tile, and taking none is always possible. With 9 of them in round 0
    // the answers 0, 1 and 2 are worth 0, 54 and 108; later rounds lower the worth of a tile.
    for (int tiles = 0; tiles <= choice.player.Resources[Resource::PowerVessa] / 4; ++tiles)
        choice.AddInteger(tiles, 9 * tiles * (6 - choice.round));
}

void ListOptionalMoves(Choice& choice) {
    choice.AddBoolean(true, 5);
    choice.AddBoolean(false, 0);
}

void ListSelectActionMoves(Choice& choice) {
    const ActionList& actions = choice.question.Actions;
    for (std::size_t i = 0; i < actions.size(); ++i) {
        if (!PreconditionController::CheckAllPreconditions(*actions[i], choice.game, choice.player, true)) continue;
        // Prefers a plain resource gain when it comes first. For Zivav the sign is turned, so the
        // same option falls behind the others.
        const int value = i == 0 && actions[i]->Type == ActionType::GainResource ? 1 : 0;
        choice.AddInteger(static_cast<int>(i), choice.player.Faction == Faction::Zivav ? -value : value);
    }
}

// Rotations go on while the map is invalid, and up to a count of 14 even when it is valid. The
// draws come from the game's own generator, so changing their number or order changes what the
// game draws afterwards.
void ListRotateSectorMoves(Choice& choice) {
    SubtractiveRandom& random = choice.game.RandGenerator;
    const std::vector<int>& sectors = choice.game.Map.SectorLocationsInPlay;
    const bool valid = MapController::ValidSetup(choice.game.Map);
    if (!valid || choice.game.SectorRotationsCount <= 14)
        for (int sector : sectors) {
            // Central sectors get 1 on top of the random part, which puts them ahead of the outer
            // ones.
            const bool central = sector == 2 || (sector == 1 && sectors.size() > 7);
            for (int direction : {0, 1})
                choice.AddIntegerList({sector, direction}, (central ? 1 : 0) + random.NextDouble());
        }
    // The pair -1, -1 ends the rotating and needs a valid map. Subtracting 1 keeps it below every
    // rotation, so it wins once rotations are no longer listed.
    if (valid) choice.AddIntegerList({-1, -1}, random.NextDouble() - 1);
}

void ListSelectFactionMoves(Choice& choice) {
    const int numFactions = static_cast<int>(choice.game.AvailableFactions.size());
    // The random method draws here and lists a single answer, so whoever picks from the list has
    // no say.
    if (choice.game.FactionSelectionMethod == FactionSelectionMethod::Random)
        return choice.AddInteger(choice.game.RandGenerator.Next(numFactions), 0);
    for (int i = 0; i < numFactions; ++i) choice.AddInteger(i, 0);
}

void ListSelectRoundBoosterMoves(Choice& choice) {
    const std::vector<RoundBooster>& boosters = choice.game.RoundBoosters;
    for (std::size_t i = 0; i < boosters.size(); ++i)
        if (boosters[i].Owner.IsEmpty()) choice.AddInteger(static_cast<int>(i), BoosterValue(choice, boosters[i]));
}

void ListSpendBrainstoneMoves(Choice& choice) {
    // Cost is a loss, so paying up to 2 with the brainstone ranks below keeping it, while a larger
    // amount makes it clearly worth spending.
    choice.AddBoolean(true, choice.question.Amount > 2 ? 20 : choice.worth.Cost(Resource::PowerAmount));
    choice.AddBoolean(false, 0);
}

void ListUseBrainstoneAsTokenLostMoves(Choice& choice) {
    // Before round 5 giving up the brainstone isn't offered at all; in round 5 it is possible but
    // ranks below refusing.
    if (choice.round == 5) choice.AddBoolean(true, -7.5);
    choice.AddBoolean(false, 0);
}

}  // namespace ulvar
