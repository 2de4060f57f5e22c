/*
 * A project runs through separate actions. Starting one asks for a hex, checks it, queues the
 * payments and marks the hex with its owner and a Vessaformer. Converting it later changes the
 * planet's type in the hex and in the map's bitboards, and relies on the marks set at the start.
 * Where a place is still needed, the Execute function parks the action and asks, and the matching
 * Complete function picks up the answer.
 */
#include "rules/actions/ActionSteps.h"
#include "rules/actions/BoardSteps.h"
#include "rules/board/MapController.h"

/// Vessa projects: a Vessaformer makes a transdim planet habitable by the next round.
namespace ulvar::ActionController {
namespace {

using namespace content;

// A hex with a project already started has an owner as well as a Vessaformer, so it is refused as
// owned before the last check is reached.
void CheckSite(const Hex& hex) {
    if (hex.Planet != PlanetType::Transdim) throw RulesError("Must be a transdim planet");
    if (!hex.PrimaryOwner.IsEmpty()) throw RulesError("Must be unowned");
    if (hex.HasVessaformer) throw RulesError("Already has a vessaformer");
}

}  // namespace

Next ExecuteStartVessaProjectAction(const ActionPtr& action, Game& game, Player& activeplayer,
                                    IUlvarMessageManager& messageManager) {
    // Only a warning: the question is still asked, and the project can be started.
    if (!activeplayer.IsAI && game.CurrentRoundIndex == Game::LastRound)
        messageManager.DisplayWarning(activeplayer.Id, WarningType::VessaProjectLastRound);
    Park(game, action, ReplyType::Integer);
    messageManager.DisplayInGameHelp(activeplayer.Id, InGameHelpType::StartVessaProject);
    return Next::Ask(activeplayer);
}

Next CompleteStartVessaProjectAction(Game& game, Player& activeplayer, IUlvarMessageManager& messageManager) {
    const ActionPtr action = game.RoundDescription.ActionToComplete;
    const int rangeBonus = As<StartVessaProjectAction>(action).RangeBonus;
    const int location = ChosenHex(game);
    Hex& hex = game.Map.Hexes[location];
    CheckSite(hex);

    const int distance = MapController::DistanceBetween(location, activeplayer.StartingPointsBitboard());
    // The bonus wasn't needed if the basic range reaches the planet anyway: with a basic range of
    // 2 and a distance of 2, any bonus is wasted. The project goes on all the same.
    if (rangeBonus > 0 && !activeplayer.IsAI && distance <= activeplayer.BasicRange)
        messageManager.DisplayWarning(activeplayer.Id, WarningType::DontNeedToTakeSpecialAction);

    ActionQueue& queue = game.RoundDescription.EnqueuedActions;
    // Nothing is queued when the distance costs no QIC, so there is no payment of zero.
    if (const int qic = QICForRange(activeplayer, distance, rangeBonus); qic > 0)
        queue.Append(Spend({{Resource::QIC, qic}}));
    queue.Append(Spend({{Resource::Vessaformer, 1}}));
    queue.Append(Do<MovePowerAction>()
                     .With(&MovePowerAction::FromArea, Resource::PowerToken)
                     .With(&MovePowerAction::ToArea, Resource::PowerVessa)
                     .With(&MovePowerAction::Amount, activeplayer.StartVessaProjectAction->Cost));

    // Both marks are needed later: the conversion throws if the Vessaformer is missing or the
    // owner is someone else.
    hex.HasVessaformer = true;
    hex.PrimaryOwner = activeplayer.Id;
    game.Map.UnoccupiedPlanetBitboard.turnOff(location);
    activeplayer.VessaformerBitboard.turnOn(location);
    messageManager.DisplayStartVessaProject(activeplayer.Id, MapController::GetCoordinate(location));
    return Next::After(action, activeplayer);
}

Next ExecuteConvertTransdimAction(const ActionPtr& action, Game& game, Player& activeplayer,
                                  IUlvarMessageManager& messageManager) {
    const int location = As<ConvertTransdimAction>(action).Location;
    // Below 1 means that no place is set yet. The answer then leads to
    // CompleteConvertTransdimAction, which queues this action again with the place filled in.
    if (location < 1) {
        Park(game, action, ReplyType::Integer);
        return Next::Ask(activeplayer);
    }

    Hex& hex = game.Map.Hexes[location];
    // Nobody has built on it since an earlier round.
    if (hex.Planet == PlanetType::Vessa) return Next::After(action, activeplayer);
    if (hex.Planet != PlanetType::Transdim) throw RulesError("Not a transdim planet");
    if (!hex.HasVessaformer) throw RulesError("Doesn't have a vessaformer");
    if (hex.PrimaryOwner != activeplayer.Id) throw RulesError("Not owned by " + activeplayer.Name);

    // The type stands in the hex and in one bitboard per type, so all three change together. Owner
    // and Vessaformer stay on the hex.
    hex.Planet = PlanetType::Vessa;
    game.Map.PlanetTypeBitboards[PlanetType::Transdim].turnOff(location);
    game.Map.PlanetTypeBitboards[PlanetType::Vessa].turnOn(location);
    messageManager.DisplayConvertTransdim(activeplayer.Id, MapController::GetCoordinate(location));
    return Next::After(action, activeplayer);
}

// Converts nothing itself. The new action at the front of the queue carries the chosen place and
// goes through the checks of ExecuteConvertTransdimAction.
Next CompleteConvertTransdimAction(Game& game, Player& activeplayer, IUlvarMessageManager&) {
    game.RoundDescription.EnqueuedActions.PushFront(
        Do<ConvertTransdimAction>().With(&ConvertTransdimAction::Location, ChosenHex(game)));
    return Next::After(game.RoundDescription.ActionToComplete, activeplayer);
}

Next ExecutePlaceVessaformerInVessaAreaAction(const ActionPtr& action, Game&, Player& activeplayer,
                                              IUlvarMessageManager& messageManager) {
    int& vessaformers = activeplayer.Resources[Resource::Vessaformer];
    if (vessaformers < 1) throw RulesError("No available vessaformer");
    // The Vessaformer moves from one count to the other, so the sum of both stays the same.
    --vessaformers;
    ++activeplayer.VessaformersInVessaArea;
    messageManager.DisplayPlaceVessaformerInVessaArea(activeplayer.Id);
    return Next::After(action, activeplayer);
}

}  // namespace ulvar::ActionController
