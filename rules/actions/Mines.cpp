/*
 * Turns a chosen hex into a mine and queues what it costs and triggers. CompleteBuildMineAction
 * checks the site, measures range and terraforming and fills the queue. It places the mine itself
 * only on a planet that is terraformed; Vessa planets and second mines go to actions of their own,
 * which reuse the stored hex. Since PushFront puts each action before the earlier ones, the code
 * there reads in the reverse of the order in which things happen. Player bitboards, mine counter
 * and hex must change together, as other rules read them separately.
 */
#include "rules/actions/ActionSteps.h"
#include "rules/actions/BoardSteps.h"
#include "rules/board/Federations.h"
#include "rules/model/RulesVersion.h"

/// Building mines. The mine stands before its price is paid; the payments wait in the queue.
namespace ulvar::ActionController {
namespace {

using namespace content;

/// Whether the chosen planet belongs to somebody else, so that only the Derarid can settle there too.
bool NeedsSecondMine(const Hex& hex, const Player& player) {
    // A player's own vessaformer makes the player primary owner without a mine, so such a hex
    // still takes an ordinary mine. A hex with the player's own mine does come out as needing a
    // second one, and CheckSite refuses it.
    const bool isOwnProject = hex.PrimaryOwner == player.Id && hex.HasVessaformer;
    return !hex.PrimaryOwner.IsEmpty() && !isOwnProject;
}

// Relies on the order of the values in PlanetType: everything up to lastAllowed passes.
void CheckKind(const Hex& hex, PlanetType lastAllowed) {
    if (hex.Planet > lastAllowed) throw RulesError("Can't build mine on type" + NameOf(hex.Planet));
}

void CheckSite(const Hex& hex, const Player& player) {
    if (!NeedsSecondMine(hex, player)) return CheckKind(hex, PlanetType::Vessa);
    // A vessaformer that stands here belongs to somebody else, because the player's own was dealt
    // with above.
    if (player.Faction != Faction::Derarid || !hex.SecondaryOwner.IsEmpty() || hex.HasVessaformer)
        throw RulesError("Planet is occupied");
    // Only Derarid gets this far on a planet of its own; other factions have failed with the
    // message above.
    if (hex.PrimaryOwner == player.Id) throw RulesError("Can't build secondary mine on your own planet");
    CheckKind(hex, PlanetType::Lost);
}

bool IsFirstOfItsKind(const Game& game, const Player& player, const Hex& hex) {
    // Must be asked before the mine is placed. Afterwards the player's own new mine would overlap
    // with the planets of this kind, and the answer would always be no.
    const Bitboard& planetsOfKind = game.Map.PlanetTypeBitboards[hex.Planet];
    if (Bitboard::hasOverlap(player.StructureBitboards[Structure::ALL], planetsOfKind)) return false;
    // A second mine on somebody else's planet doesn't count as a new kind. A planet with the
    // player's own vessaformer counts from rules version 7 on.
    return hex.PrimaryOwner.IsEmpty() || (hex.HasVessaformer && GameLogicController::VersionOrOldest(game) >= 7);
}

/// Whether the player's booster has a special action that is still to be used.
bool HasUnusedBooster(const Game& game, const Player& player, SpecificRoundBooster booster) {
    const int index = player.CurrentRoundBoosterIndex;
    // A negative index means that the player holds no booster at the moment.
    if (index < 0 || game.RoundBoosters.at(static_cast<std::size_t>(index)).Id != +booster) return false;
    const auto special = std::ranges::find(player.AdditionalActions, Source::RoundBooster,
                                           [](const ActionPtr& action) { return action->Source; });
    return special != player.AdditionalActions.end() && !(*special)->Exhausted;
}

/// What a mine takes besides its own price.
struct Effort {
    int Distance = 0;
    // What the range costs; stays 0 where a vessaformer stands.
    int QIC = 0;
    // Steps before the free ones are taken off; 0 for Vessa planets and second mines.
    int Steps = 0;
};

/// Tells people when they waste a special action, or could do with one what they are about to pay for.
void GiveAdvice(const Game& game, const Player& player, const BuildMineAction& build, const Effort& effort,
                IUlvarMessageManager& messageManager) {
    if (player.IsAI || !messageManager.WantsReports()) return;
    const auto warn = [&](WarningType warning) { messageManager.DisplayWarning(player.Id, warning); };
    // Help of either sort silences both hints to use the booster, since a special action is then
    // in use already.
    const bool hasHelp = build.RangeBonus > 0 || build.FreeSteps > 0;
    // The bonus is wasted if the basic range would have reached the hex.
    if (build.RangeBonus > 0 && effort.Distance <= player.BasicRange) warn(WarningType::DontNeedToTakeSpecialAction);
    if (effort.QIC > 0 && !hasHelp && HasUnusedBooster(game, player, SpecificRoundBooster::Income2Power_TempRange3))
        warn(WarningType::ShouldUseSpecialAction);
    if (build.FreeSteps > 0 && effort.Steps == 0) warn(WarningType::DontNeedToTakeSpecialAction);
    if (effort.Steps > 0 && !hasHelp && HasUnusedBooster(game, player, SpecificRoundBooster::Income2Credits_FreeStep))
        warn(WarningType::ShouldUseSpecialAction);
}

// Does all the bookkeeping for a mine that becomes the hex's primary structure. The power level
// and the federations come after owner and structure are set, and the report goes out once the
// mine stands. Paying is left to the caller's queue.
void PlaceMine(Game& game, Player& player, int location, IUlvarMessageManager& messageManager) {
    player.StructureBitboards[Structure::Mine].turnOn(location);
    player.StructureBitboards[Structure::ALL].turnOn(location);
    ++player.Resources[Resource::Mines];
    game.Map.UnoccupiedPlanetBitboard.turnOff(location);
    Hex& hex = game.Map.Hexes[location];
    hex.PrimaryOwner = player.Id;
    hex.Structure = Structure::Mine;
    MapController::UpdatePowerLevel(game, location);
    messageManager.DisplayBuildMine(player.Id, MapController::GetCoordinate(location));
    CheckForAdjacentFederations(game.Map, player, location, messageManager);
}

/// The player has chosen the hex already, for the mine that this one takes the place of. That answer is still stored.
Next BuildOnChosenHex(const ActionPtr& otherMine, Game& game, Player& player) {
    // The stored reply is handed on as the answer to this action, so the player isn't asked for
    // the same hex twice.
    const int hex = game.RoundDescription.IntegerReply;
    Park(game, otherMine, ReplyType::Integer);
    return AnswerItself(game, player, hex);
}

/// Spice is found on every desert planet in this scenario.
ActionPtr ChooseSpice() {
    return Do<SelectActionAction>().With(&SelectActionAction::ActionsToSelectFrom,
                                         ActionList{Gain({{Resource::QIC, 2}}), Gain({{Resource::Credits, 8}}),
                                                    Gain({{Resource::Score, 7}}).From(Source::Challenge)});
}

}  // namespace

Next CompleteBuildMineAction(Game& game, Player& activeplayer, IUlvarMessageManager& messageManager) {
    const ActionPtr action = game.RoundDescription.ActionToComplete;
    const auto& build = As<BuildMineAction>(action);
    const int location = ChosenHex(game);
    const Hex& hex = game.Map.Hexes[location];
    CheckSite(hex, activeplayer);

    // Fixed before anything is placed: PlaceMine makes the player primary owner, after which
    // NeedsSecondMine would say yes for the new mine.
    const bool isSecondMine = NeedsSecondMine(hex, activeplayer);
    const bool isTerraformed = !isSecondMine && IsHomeKind(hex.Planet);
    Effort effort;
    effort.Distance = MapController::DistanceBetween(location, activeplayer.StartingPointsBitboard());
    // A hex with the player's own vessaformer costs no range, however far away it is.
    if (!hex.HasVessaformer) effort.QIC = QICForRange(activeplayer, effort.Distance, build.RangeBonus);
    if (isTerraformed) effort.Steps = MapController::ColorDistance(hex.Planet, activeplayer.HomePlanet);
    GiveAdvice(game, activeplayer, build, effort, messageManager);

    ActionQueue& queue = game.RoundDescription.EnqueuedActions;
    // The mine's price and the neighbours' power go to the end of the queue, behind everything
    // that is put at the front below.
    queue.Append(Spend(activeplayer.MineCost));
    queue.Append(OfferPowerAround(location));
    // When the queue runs, the steps come first, then the ore, the QIC and the new planet type.
    if (IsFirstOfItsKind(game, activeplayer, hex))
        queue.PushFront(Do<ColonizeNewTypeAction>().With(&ColonizeNewTypeAction::PlanetType, hex.Planet));
    if (effort.QIC > 0) queue.PushFront(Spend({{Resource::QIC, effort.QIC}}));
    // Only steps beyond the free ones cost ore. With 3 steps, 1 of them free, and a step cost of
    // 2, the price is 2 * (3 - 1) = 4 ore. Without this condition spare free steps would give a
    // negative price.
    if (effort.Steps > build.FreeSteps)
        queue.PushFront(Spend({{Resource::Ore, activeplayer.TerraformingStepCost * (effort.Steps - build.FreeSteps)}}));
    // Free steps are queued too, because whatever rewards terraforming counts every step.
    for (int step = 0; step < effort.Steps; ++step) queue.PushFront(std::make_shared<StepPlanetAction>());

    if (isSecondMine) {
        // Stands before the steps and prices in the queue, so the mine is on the board before they
        // are handled.
        queue.PushFront(std::make_shared<BuildSecondaryMineAction>());
    } else if (isTerraformed) {
        PlaceMine(game, activeplayer, location, messageManager);
        if (game.CurrentChallenge == ChallengeType::TheSpiceMustFlow && hex.Planet == PlanetType::Desert)
            queue.PushFront(ChooseSpice());
    } else {
        // What remains is neither a second mine nor a kind that can be terraformed.
        // BuildVessaMineAction refuses it unless it is a Vessa planet.
        queue.PushFront(std::make_shared<BuildVessaMineAction>());
    }
    return Next::After(action, activeplayer);
}

Next ExecuteBuildVessaMineAction(const ActionPtr& action, Game& game, Player& activeplayer, IUlvarMessageManager&) {
    return BuildOnChosenHex(action, game, activeplayer);
}

Next CompleteBuildVessaMineAction(Game& game, Player& activeplayer, IUlvarMessageManager& messageManager) {
    const ActionPtr action = game.RoundDescription.ActionToComplete;
    const int location = ChosenHex(game);
    Hex& hex = game.Map.Hexes[location];
    if (hex.Planet != PlanetType::Vessa) throw RulesError("Not a Vessa planet");
    if (hex.SecondaryOwner == activeplayer.Id) return Next::After(action, activeplayer);

    ActionQueue& queue = game.RoundDescription.EnqueuedActions;
    if (hex.HasVessaformer) {
        // CompleteBuildMineAction has read this flag already, for the range and for the new planet
        // type, so it can be cleared here.
        hex.HasVessaformer = false;
        activeplayer.VessaformerBitboard.turnOff(location);
        // The vessaformer goes back to the player at the end of the queue, and the planet costs
        // nothing extra. Without one, the player pays one unit of VessaPlanetResource, which comes
        // before the prices already waiting.
        queue.Append(Gain({{Resource::Vessaformer, 1}}));
    } else {
        queue.PushFront(Spend({{activeplayer.VessaPlanetResource, 1}}));
    }
    PlaceMine(game, activeplayer, location, messageManager);
    return Next::After(action, activeplayer);
}

Next ExecuteBuildSecondaryMineAction(const ActionPtr& action, Game& game, Player& activeplayer, IUlvarMessageManager&) {
    return BuildOnChosenHex(action, game, activeplayer);
}

Next CompleteBuildSecondaryMineAction(Game& game, Player& activeplayer, IUlvarMessageManager& messageManager) {
    const int location = ChosenHex(game);
    Hex& hex = game.Map.Hexes[location];
    CheckKind(hex, PlanetType::Lost);

    // The mine counts among the player's mines and structures like any other, and also as a
    // secondary one. The hex keeps its primary owner and structure, and only SecondaryOwner
    // changes.
    activeplayer.StructureBitboards[Structure::Mine].turnOn(location);
    activeplayer.StructureBitboards[Structure::ALL].turnOn(location);
    activeplayer.SecondaryMineBitboard.turnOn(location);
    ++activeplayer.Resources[Resource::Mines];
    hex.SecondaryOwner = activeplayer.Id;
    MapController::UpdatePowerLevel(game, location);
    messageManager.DisplayBuildSecondaryMine(activeplayer.Id, MapController::GetCoordinate(location));
    CheckForAdjacentFederations(game.Map, activeplayer, location, messageManager);
    return Next::After(game.RoundDescription.ActionToComplete, activeplayer);
}

/// Only what is triggered by terraforming counts.
Next ExecuteStepPlanetAction(const ActionPtr& action, Game&, Player& activeplayer, IUlvarMessageManager&) {
    return Next::After(action, activeplayer);
}

}  // namespace ulvar::ActionController
