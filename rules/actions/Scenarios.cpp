/*
 * Adapts a new game to its scenario and tells which round boosters belong to it. ChallengeSetup
 * switches on game.CurrentChallenge and overwrites tile ids in the research, round and end scoring
 * slots, with helpers for changes to planets, prices and structure levels. The planet helpers keep
 * each hex's own type and the map's bitboards in step. Some changes add to or multiply what is
 * there, so the setup must run just once for a game. IsBoosterLeftOut relies on IsBoosterNeeded
 * for the boosters beyond the standard ones.
 */
#include "rules/actions/Scenarios.h"

#include "rules/board/MapController.h"

#include <iterator>

namespace ulvar::ActionController {
namespace {

using StandardTile = SpecificStandardTechTile;
using AdvancedTile = SpecificAdvancedTechTile;
using RoundTile = SpecificRoundScoring;
using FinalTile = SpecificEndScoring;
using Booster = SpecificRoundBooster;

struct PlacedPlanet {
    int hex;
    PlanetType type;
};

// The whole map of FinalFrontier, as indexes into map.Hexes. The first 24 entries go three times
// through the same run of eight types, from Swamp to Transdim. No hex occurs twice, so the order
// of placing does not matter.
constexpr PlacedPlanet FinalFrontierPlanets[] = {
    {240, PlanetType::Swamp},    {222, PlanetType::Titanium}, {204, PlanetType::Ice},      {186, PlanetType::Terra},
    {168, PlanetType::Oxide},    {151, PlanetType::Volcanic}, {134, PlanetType::Desert},   {117, PlanetType::Transdim},
    {100, PlanetType::Swamp},    {101, PlanetType::Titanium}, {102, PlanetType::Ice},      {103, PlanetType::Terra},
    {104, PlanetType::Oxide},    {122, PlanetType::Volcanic}, {140, PlanetType::Desert},   {158, PlanetType::Transdim},
    {176, PlanetType::Swamp},    {193, PlanetType::Titanium}, {210, PlanetType::Ice},      {227, PlanetType::Terra},
    {244, PlanetType::Oxide},    {243, PlanetType::Volcanic}, {242, PlanetType::Desert},   {241, PlanetType::Transdim},
    {171, PlanetType::Transdim}, {155, PlanetType::Transdim}, {190, PlanetType::Transdim}, {172, PlanetType::Terra},
    {294, PlanetType::Vessa},    {296, PlanetType::Ice},      {247, PlanetType::Vessa},    {213, PlanetType::Oxide},
    {125, PlanetType::Vessa},    {89, PlanetType::Volcanic},  {50, PlanetType::Vessa},     {48, PlanetType::Desert},
    {97, PlanetType::Vessa},     {131, PlanetType::Swamp},    {219, PlanetType::Vessa},    {255, PlanetType::Titanium}};

// All three records of the planets are emptied together, or a bitboard would still report planets
// that the hexes no longer have. InPlayBitboard stays, as ScatterPlanets needs it afterwards.
void ClearPlanets(UlvarMap& map) {
    for (Hex& hex : map.Hexes) hex.Planet = PlanetType::None;
    map.PlanetTypeBitboards = {};
    map.UnoccupiedPlanetBitboard = {};
}

// The old type has to be read from the hex before it is overwritten, or its bit would stay on and
// the hex would count as two types. UnoccupiedPlanetBitboard is left alone, so this is for hexes
// that have a planet and keep one.
void ChangePlanet(UlvarMap& map, int hex, PlanetType type) {
    map.PlanetTypeBitboards[map.Hexes[hex].Planet].turnOff(hex);
    map.PlanetTypeBitboards[type].turnOn(hex);
    map.Hexes[hex].Planet = type;
}

// Deals planets like cards from a pool of 76: seven types with 6 each, 7 Vessa, 12 Transdim and 15
// blanks. A drawn entry leaves the pool, so no type can exceed its count. The pool must hold at
// least as many entries as there are hexes in play. Reordering the table would turn the same
// random numbers into a different map.
void ScatterPlanets(Game& game) {
    constexpr std::pair<PlanetType, int> planets[] = {
        {PlanetType::Terra, 6},     {PlanetType::Oxide, 6},    {PlanetType::Volcanic, 6}, {PlanetType::Desert, 6},
        {PlanetType::Swamp, 6},     {PlanetType::Titanium, 6}, {PlanetType::Ice, 6},      {PlanetType::Vessa, 7},
        {PlanetType::Transdim, 12}, {PlanetType::None, 15}};
    std::vector<PlanetType> pool;
    for (const auto& [type, count] : planets) pool.insert(pool.end(), static_cast<std::size_t>(count), type);

    ClearPlanets(game.Map);
    for (int hex : Hexes(game.Map.InPlayBitboard)) {
        const auto drawn = pool.begin() + game.RandGenerator.Next(static_cast<int>(pool.size()));
        if (*drawn != PlanetType::None) MapController::PlacePlanet(game.Map, hex, *drawn);
        pool.erase(drawn);
    }
}

void StrengthenStructures(Game& game) {
    for (auto& [id, player] : game.Players)
        for (int& level : player.StructurePowerLevels) ++level;
    // The tile carries levels of its own, which the loop above does not reach. They are set here
    // to match: 5 when it is taken and 4 when it is covered, despite the name PowerLevelTo4.
    const TechTile& powerLevelTile = *game.AllStandardTechTiles.at(+StandardTile::PowerLevelTo4);
    As<ChangeInstituteAcademyPowerLevelAction>(powerLevelTile.ActionWhenTaken).NewLevel = 5;
    As<ChangeInstituteAcademyPowerLevelAction>(powerLevelTile.ActionWhenCovered).NewLevel = 4;
}

// Price and precondition are separate lists and must fall together: if only the price went from 4
// to 3, a player with exactly 3 power would still be refused. The first entry of each list has to
// be the power cost, and the last precondition has to be the one on resources, because the cast
// does not check it.
void MakePowerActionsCheaper(Game& game) {
    const auto payOnePowerLess = [](ResourceList& price) {
        price.at(0) = {Resource::PowerAmount, price.at(0).Amount - 1};
    };
    for (const std::shared_ptr<SpendResourceAction>& action : game.PowerActions) {
        payOnePowerLess(action->ResourcesAndAmounts);
        payOnePowerLess(static_cast<HasMinResourcesPrecondition&>(*action->Preconditions.back()).ResourcesAndAmounts);
    }
}

void TurnIntoVessaPlanets(UlvarMap& map, std::initializer_list<PlanetType> types) {
    for (int hex = 0; hex < UlvarMap::NUM_HEXES; ++hex)
        if (Contains(types, map.Hexes[hex].Planet)) ChangePlanet(map, hex, PlanetType::Vessa);
}

}  // namespace

bool IsBoosterLeftOut(const RoundBooster& booster, ChallengeType challenge) {
    const auto brings = [&](Resource resource) {
        return std::ranges::any_of(booster.IncomeAction->ResourcesAndAmounts,
                                   [&](const ResourceAndAmount& income) { return income.Resource == resource; });
    };
    // Ids from COUNT_STANDARD on belong to scenarios, so they are left out unless this one needs
    // them. The switch below therefore sees standard boosters only, and drops those whose income
    // contains the resource in question.
    if (booster.Id >= +Booster::COUNT_STANDARD) return !IsBoosterNeeded(booster, challenge);
    switch (challenge) {
    case ChallengeType::TheSpiceMustFlow: return brings(Resource::QIC);
    case ChallengeType::Fahrenheit451: return brings(Resource::Knowledge);
    case ChallengeType::FinalFrontier: return brings(Resource::Ore);
    default: return false;
    }
}

bool IsBoosterNeeded(const RoundBooster& booster, ChallengeType challenge) {
    switch (challenge) {
    case ChallengeType::PropertyTax: return booster.Id == +Booster::Income2QIC4PowerNegativeOre;
    case ChallengeType::TheDroidAwakens: return booster.Id == +Booster::Income2Credits_Pass3PerFederation;
    case ChallengeType::RingWorld: return booster.Id == +Booster::Income2Credits_FreeStep;
    default: return false;
    }
}

void ChallengeSetup(Game& game) {
    auto& standardTechs = game.StandardTechsOnResearchAreas;
    auto& freeTechs = game.StandardTechsOnFreeAreas;
    auto& advancedTechs = game.AdvancedTechsOnResearchAreas;
    auto& rounds = game.RoundScorings;
    auto& finals = game.EndScorings;
    UlvarMap& map = game.Map;

    switch (game.CurrentChallenge) {
    case ChallengeType::TheSpiceMustFlow:
        finals = {+FinalTile::Sectors, +FinalTile::Satellites};
        advancedTechs[ResearchArea::Navigation] = +AdvancedTile::Action3Knowledge;
        freeTechs[1] = +StandardTile::IncomeKnowledgeCredit;
        standardTechs[ResearchArea::Economy] = +StandardTile::Score3WhenVessaMine;
        return;
    case ChallengeType::Fahrenheit451:
        finals[0] = +FinalTile::LeastResearch;
        // Slots hold tile ids and count from 0, so the fifth and the sixth round can share one
        // tile.
        rounds[4] = rounds[5] = +RoundTile::AdvanceResearchNegative5;
        freeTechs[0] = +StandardTile::Act4c8vp;
        return;
    case ChallengeType::FinalFrontier:
        standardTechs[ResearchArea::VessaProject] = +StandardTile::Act1k3o;
        ClearPlanets(map);
        for (const PlacedPlanet& planet : FinalFrontierPlanets)
            MapController::PlacePlanet(map, planet.hex, planet.type);
        return;
    case ChallengeType::PlanetKiller:
        for (int hex : {171, 155, 116}) MapController::PlacePlanet(map, hex, PlanetType::Oxide);
        finals[0] = +FinalTile::VessaPlanets;
        rounds[0] = +RoundTile::InstituteAcademy5;
        rounds[4] = +RoundTile::Step2;
        standardTechs[ResearchArea::Terraforming] = +StandardTile::Score7;
        standardTechs[ResearchArea::Navigation] = +StandardTile::Income4Credit;
        standardTechs[ResearchArea::VessaProject] = +StandardTile::Score3WhenVessaMine;
        standardTechs[ResearchArea::Science] = +StandardTile::Action4Power;
        freeTechs[1] = +StandardTile::KnowledgePerPlanetType;
        advancedTechs[ResearchArea::Terraforming] = +AdvancedTile::ActionQIC5Credit;
        advancedTechs[ResearchArea::Science] = +AdvancedTile::Action10PowerToDestroyPlanet;
        return;
    case ChallengeType::TheHitchhikersGuideToTerraforming:
        advancedTechs[ResearchArea::Economy] = +AdvancedTile::Score5PerAcademyPlanetaryInstitute;
        ChangePlanet(map, 171, PlanetType::Vessa);
        ChangePlanet(map, 243, PlanetType::Ice);
        return;
    case ChallengeType::SquidProQuo:
        rounds = {+RoundTile::Mine2,           +RoundTile::AdvanceResearch2, +RoundTile::InstituteAcademy5,
                  +RoundTile::TradingStation3, +RoundTile::Federation5,      +RoundTile::TradingStation4};
        // Doubles every round scoring tile of the game, not just the six chosen above.
        // QueueRoundScoring later reads ScoreAmount from these same tiles.
        for (const std::shared_ptr<RoundScoring>& scoring : game.AllRoundScorings) scoring->ScoreAmount *= 2;
        return;
    case ChallengeType::CrimsonPlague:
        finals = {+FinalTile::Sectors, +FinalTile::PlanetTypes};
        advancedTechs[ResearchArea::VessaProject] = +AdvancedTile::PassScore1PerVessa;
        return;
    case ChallengeType::Reravadude:
        StrengthenStructures(game);
        finals[0] = +FinalTile::StructuresInFederation;
        rounds[2] = +RoundTile::MineVessa3;
        rounds[5] = +RoundTile::MineVessa4;
        advancedTechs[ResearchArea::Terraforming] = +AdvancedTile::Action3Ore;
        advancedTechs[ResearchArea::Navigation] = +AdvancedTile::Score2PerVessa;
        advancedTechs[ResearchArea::Science] = +AdvancedTile::PassScore1PerVessa;
        // Piles of 2 or more grow by one, so 3 become 4, while a pile of 1 or 0 stays as it is.
        for (int& left : game.FederationTilesLeft)
            if (left >= 2) ++left;
        TurnIntoVessaPlanets(map, {PlanetType::Oxide, PlanetType::Swamp, PlanetType::Ice});
        return;
    case ChallengeType::MorePower:
        MakePowerActionsCheaper(game);
        standardTechs[ResearchArea::Economy] = +StandardTile::Range1;
        return;
    case ChallengeType::TheDroidAwakens:
        standardTechs[ResearchArea::Economy] = +StandardTile::FreeStep;
        MapController::RemovePlanet(map, 167);
        MapController::PlacePlanet(map, 149, PlanetType::Titanium);
        return;
    case ChallengeType::WaterWorld:
        finals[0] = +FinalTile::Research;
        // Draws whole maps until one is valid. ScatterPlanets clears the map first, so a rejected
        // draw leaves nothing behind, but each try uses up random numbers, and their count differs
        // from game to game.
        do ScatterPlanets(game);
        while (!MapController::ValidSetup(map));
        return;
    // Their rules come into play later.
    case ChallengeType::PropertyTax:
    case ChallengeType::RingWorld:
    case ChallengeType::AllHailTheBugKing: return;
    // These leave the switch and reach the throw, so the caller must ask for a setup only when a
    // real scenario is chosen.
    case ChallengeType::NONE:
    case ChallengeType::TestNewComponents: break;
    }
    throw RulesError("Nothing set up for this challenge");
}

}  // namespace ulvar::ActionController
