/*
 * Defines the standard and the advanced tech tiles as two tables of actions written with the
 * content builder. Both tables go through MakeTiles, which stamps each tile's action with the
 * tile's kind and id before it wraps them in a tile object. The stamp reaches only actions nested
 * in triggers and special actions, so follow-up actions in the tables name their origin
 * themselves.
 */
#include "rules/content/ContentBuilder.h"
#include "rules/content/GameComponentController.h"

namespace ulvar::GameComponentController {

namespace {

using namespace content;
using enum Resource;

// whenTaken must be set, since MarkOrigin dereferences it without a check. whenCovered may be left
// out and then stays empty.
struct TileContent {
    int id = 0;
    ActionPtr whenTaken;
    ActionPtr whenCovered;
};

/// Marks what a tile gives with its origin: points are counted by it, and a covered tile's gifts are found by it.
void MarkOrigin(const ActionPtr& action, Source source, int tileId) {
    // The action is changed in place, through the pointer that the tile will hold as well.
    action->Source = source;
    action->FromTechTileId = tileId;
    // A trigger or special action only carries the action that later gives something, so that
    // inner one needs the same mark. The recursion follows ActionToAdd alone and doesn't enter
    // FollowUpActions.
    if (action->Type == ActionType::AddTrigger) MarkOrigin(As<AddTriggerAction>(action).ActionToAdd, source, tileId);
    if (action->Type == ActionType::AddSpecialAction)
        MarkOrigin(As<AddSpecialActionAction>(action).ActionToAdd, source, tileId);
}

std::vector<std::shared_ptr<TechTile>> MakeTiles(bool advanced, std::initializer_list<TileContent> contents) {
    std::vector<std::shared_ptr<TechTile>> tiles;
    for (const TileContent& content : contents) {
        // Only whenTaken is marked; whenCovered goes into the tile as it was written.
        MarkOrigin(content.whenTaken, advanced ? Source::AdvancedTechTile : Source::StandardTechTile, content.id);
        tiles.push_back(
            std::make_shared<TechTile>(TechTile{content.id, advanced, content.whenTaken, content.whenCovered}));
    }
    return tiles;
}

// Takes a level, not a difference. That is why the tile that uses it names 4 for taking and 3 for
// covering, rather than +1 and -1.
Draft<ChangeInstituteAcademyPowerLevelAction> InstituteAndAcademiesCount(int powerLevel) {
    return Do<ChangeInstituteAcademyPowerLevelAction>().With(&ChangeInstituteAcademyPowerLevelAction::NewLevel,
                                                             powerLevel);
}

}  // namespace

std::vector<std::shared_ptr<TechTile>> CreateAllStandardTechTiles() {
    using enum SpecificStandardTechTile;
    // Some rows repeat a number that has to stay the same in each place. FreeStep gives freeSteps
    // = 2 both to the build action and to the check that a mine can be placed, and Act4c8vp spends
    // 4 credits and asks for 4 beforehand. The 8 points of Act4c8vp are a follow-up, which
    // MarkOrigin doesn't reach, hence the explicit From with the tile's own id.
    return MakeTiles(
        false,
        {
            {+OreQIC, Gain({{Ore, 1}, {QIC, 1}})},
            {+KnowledgePerPlanetType, GainPerPlanetType({Knowledge, 1})},
            {+PowerLevelTo4, InstituteAndAcademiesCount(4), InstituteAndAcademiesCount(3)},
            {+Score7, Gain({{Score, 7}})},
            {+IncomeOrePower, AddIncome({{Ore, 1}, {PowerAmount, 1}})},
            {+IncomeKnowledgeCredit, AddIncome({{Knowledge, 1}, {Credits, 1}})},
            {+Score3WhenVessaMine, AddTrigger(ActionType::BuildVessaMine, Gain({{Score, 3}}))},
            {+Income4Credit, AddIncome({{Credits, 4}})},
            {+Action4Power,
             AddSpecialAction(Gain({{PowerAmount, 4}}).OncePerRound().ChosenAs(Enumerated::StandardTechPower4))},
            {+Range1, ChangeRange(1)},
            {+FreeStep,
             BuildMine({.freeSteps = 2}).If(Quietly(CanPlaceMine({.freeSteps = 2})), Quietly(HasAtMost({{Mines, 7}})))},
            {+Act1k3o,
             AddSpecialAction(Exchange(Enumerated::ChallengeAct1k3o, {{Knowledge, 1}}, {{Ore, 3}}).OncePerRound())},
            {+Act4c8vp, AddSpecialAction(Spend({{Credits, 4}})
                                             .OncePerRound()
                                             .ChosenAs(Enumerated::ChallengeAct4c8vp)
                                             .If(Has({{Credits, 4}}, WithoutExchanges))
                                             .Then(Gain({{Score, 8}}).From(Source::StandardTechTile, +Act4c8vp)))},
        });
}

std::vector<std::shared_ptr<TechTile>> CreateAllAdvancedTechTiles() {
    using enum SpecificAdvancedTechTile;
    // The same kind of gain occurs bare, as the action for taking the tile, and wrapped in a
    // trigger on Pass: 5 points per federation in one tile, 3 in the other. The tile for academies
    // and institute chains two gains; the second is a follow-up and carries its origin through
    // From. In the tile that destroys a planet, the 10 power spent and the 10 power checked must
    // change together.
    return MakeTiles(
        true,
        {
            {+PassScore3PerFederation, AddTrigger(ActionType::Pass, GainPerFederation({Score, 3}))},
            {+Score2WhenAdvanceResearch, AddTrigger(ActionType::AdvanceResearch, Gain({{Score, 2}}))},
            {+ActionQIC5Credit,
             AddSpecialAction(Gain({{QIC, 1}, {Credits, 5}}).OncePerRound().ChosenAs(Enumerated::AdvancedTechQIC5c))},
            {+Score2PerMine, GainPerStructure(Structure::Mine, {Score, 2})},
            {+PassScore3PerResearchLab,
             AddTrigger(ActionType::Pass, GainPerStructure(Structure::ResearchLab, {Score, 3}))},
            {+OrePerSector, GainPerSector({Ore, 1})},
            {+PassScore1PerPlanetType, AddTrigger(ActionType::Pass, GainPerPlanetType({Score, 1}))},
            {+Score2PerVessa, GainPerVessaPlanet({Score, 2})},
            {+Score4PerTradingStation, GainPerStructure(Structure::TradingStation, {Score, 4})},
            {+Score2PerSector, GainPerSector({Score, 2})},
            {+Action3Ore, AddSpecialAction(Gain({{Ore, 3}}).OncePerRound().ChosenAs(Enumerated::AdvancedTechOre3))},
            {+Score5PerFederation, GainPerFederation({Score, 5})},
            {+Action3Knowledge,
             AddSpecialAction(Gain({{Knowledge, 3}}).OncePerRound().ChosenAs(Enumerated::AdvancedTechKnowledge3))},
            {+Score3WhenMine, AddTrigger(ActionType::BuildMine, Gain({{Score, 3}}))},
            {+Score3WhenTradingStation, AddTrigger(ActionType::UpgradeToTradingStation, Gain({{Score, 3}}))},
            {+Score1PerSatellite, GainPerSatellite({Score, 1})},
            {+Score5PerAcademyPlanetaryInstitute,
             GainPerStructure(Structure::PlanetaryInstitute, {Score, 5})
                 .Then(GainPerStructure(Structure::Academy, {Score, 5})
                           .From(Source::AdvancedTechTile, +Score5PerAcademyPlanetaryInstitute))},
            {+Action10PowerToDestroyPlanet,
             AddSpecialAction(Spend({{PowerAmount, 10}})
                                  .OncePerRound()
                                  .ChosenAs(Enumerated::ChallengeAdvTechDestroyPlanet)
                                  .If(Check<CanDestroyPlanetPrecondition>(), Has({{PowerAmount, 10}}, WithoutExchanges))
                                  .Then(Do<DestroyPlanetAction>()))},
            {+PassScore1PerVessa, AddTrigger(ActionType::Pass, GainPerVessaPlanet({Score, 1}))},
        });
}

}  // namespace ulvar::GameComponentController
