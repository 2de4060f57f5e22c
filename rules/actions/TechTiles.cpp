/*
 * Carries out a player's choice of a tech tile and, for an advanced tile, the covering of a
 * standard one. The reply to the gain action is a row and a column, which lead to either kind of
 * tile. Follow-up steps go to the front of the game's action queue, so those pushed last run
 * first. Taking an advanced tile queues a cover action, which settles on a tile by itself or asks,
 * and then queues whatever ends the effect of the covered tile.
 */
#include "rules/actions/ActionSteps.h"
#include "rules/actions/FederationTokens.h"
#include "rules/actions/PreconditionController.h"
#include "rules/content/ContentBuilder.h"
#include "rules/model/RulesVersion.h"

/// Taking tech tiles, and covering standard tiles with advanced ones.
namespace ulvar::ActionController {
namespace {

using namespace content;

/// The rows in which the tiles lie, as answers count them.
enum Row { FreeTiles = 0, TrackTiles = 1, AdvancedTiles = 2 };

const TechTile& TileOf(const Game& game, int id) { return *game.AllStandardTechTiles.at(static_cast<std::size_t>(id)); }

/// The standard tile below a track lets the player advance there, any other tile on any track.
void QueueFreeAdvance(Game& game, const Player& player, std::optional<ResearchArea> onlyTrack) {
    using namespace PreconditionController;
    const bool isPossible = onlyTrack ? EvaluateCanAdvanceInSpecificResearchPrecondition(*onlyTrack, game, player)
                                      : EvaluatePrecondition(CanAdvanceAnyResearchPrecondition(), game, player, true);
    if (!isPossible) return;
    game.RoundDescription.EnqueuedActions.PushFront(
        Do<AdvanceResearchAction>()
            .Optional()
            .With(&AdvanceResearchAction::restrictedTrack, onlyTrack.has_value())
            .With(&AdvanceResearchAction::trackIndex, onlyTrack.value_or(ResearchArea::Terraforming)));
}

/// Standard tiles stay on the table; every player can take each of them once.
void TakeStandardTile(Game& game, Player& player, int id, std::optional<ResearchArea> track,
                      IUlvarMessageManager& messageManager) {
    if (Contains(player.StandardTechTileIds, id)) throw RulesError("Already have tech " + std::to_string(id));
    // Entry i of both lists describes the same tile, so they must grow together.
    player.StandardTechTileIds.push_back(id);
    player.StandardTechTileCovered.push_back(false);
    messageManager.DisplayGainStandardTechTile(player.Id, static_cast<SpecificStandardTechTile>(id));
    QueueFreeAdvance(game, player, track);
    // Pushed after the advance, so the tile's own effect comes before it in the queue.
    game.RoundDescription.EnqueuedActions.PushFront(TileOf(game, id).ActionWhenTaken);
}

// All checks come before the first change, so a refused choice leaves the tiles, the federation
// and the queue as they were.
void TakeAdvancedTile(Game& game, Player& player, ResearchArea track, IUlvarMessageManager& messageManager) {
    if (player.ResearchLevels[track] < Player::AdvancedTileLevel)
        throw RulesError("Can't tech advanced tech unless at level 4 in research");
    const int id = game.AdvancedTechsOnResearchAreas[track];
    if (Contains(player.AdvancedTechTileIds, id)) throw RulesError("Already have tech " + std::to_string(id));
    // A track holds -1 once its tile is taken, as set below.
    if (id < 0) throw RulesError("Tech has already been taken");
    if (!Contains(player.FederationsGreen, true)) throw RulesError("Can't take advanced tech without green federation");
    if (!Contains(player.StandardTechTileCovered, false)) throw RulesError("No standard techs to cover");

    TurnOverGreenFederation(player, messageManager);
    game.AdvancedTechsOnResearchAreas[track] = -1;
    player.AdvancedTechTileIds.push_back(id);
    messageManager.DisplayGainAdvancedTechTile(player.Id, static_cast<SpecificAdvancedTechTile>(id));
    QueueFreeAdvance(game, player, std::nullopt);
    ActionQueue& queue = game.RoundDescription.EnqueuedActions;
    queue.PushFront(game.AllAdvancedTechTiles.at(static_cast<std::size_t>(id))->ActionWhenTaken);
    // Pushed last, so it runs first: the queue then reads cover, effect of the new tile, free
    // advance. Whether an advance is possible was tested above, before any of these has run.
    queue.PushFront(std::make_shared<CoverTechTileAction>());
}

/// Under old rules such a tile was covered without asking.
bool HasNothingMoreToGive(const Game& game, const TechTile& tile) {
    // A resource gain is used up on taking, while an income tile still counts until the last
    // round. Gains per planet type belong here only from rules version 12.
    switch (tile.ActionWhenTaken->Type) {
    case ActionType::GainResource: return true;
    case ActionType::AddIncome: return game.CurrentRoundIndex == Game::LastRound;
    case ActionType::GainResourcePerPlanetType: return GameLogicController::VersionOrOldest(game) >= 12;
    default: return false;
    }
}

/// The player's tiles, by index, among which one is to be covered.
std::vector<int> TilesToCover(const Game& game, const Player& player) {
    // From rules version 17 the list holds every index, covered tiles included; choosing a covered
    // one is refused in CompleteCoverTechTileAction.
    const bool coveredOnesToo = GameLogicController::VersionOrOldest(game) > 16;
    std::vector<int> tiles;
    for (int i = 0; i < static_cast<int>(player.StandardTechTileIds.size()); ++i) {
        if (!coveredOnesToo && player.StandardTechTileCovered[i]) continue;
        // A single index makes the cover action answer itself. Under rules version 16, with the
        // first tile covered, the second a trigger and the third a resource gain, the result is
        // {2}; were the third a trigger too, it would be {1, 2}.
        if (!coveredOnesToo && HasNothingMoreToGive(game, TileOf(game, player.StandardTechTileIds[i]))) return {i};
        tiles.push_back(i);
    }
    return tiles;
}

/// What ends the effect of a tile. Null where nothing lasts.
ActionPtr EndOfEffect(const TechTile& tile) {
    const auto remove = [&]<class Removal>(Draft<Removal> removal) {
        return removal.With(&Removal::SourceToRemove, Source::StandardTechTile).With(&Removal::FromTechTileId, tile.Id);
    };
    switch (tile.ActionWhenTaken->Type) {
    case ActionType::AddSpecialAction: return remove(Do<RemoveSpecialAction>());
    case ActionType::AddTrigger: return remove(Do<RemoveTriggerAction>());
    case ActionType::AddIncome: return remove(Do<RemoveIncomeAction>());
    default: return tile.ActionWhenCovered;
    }
}

}  // namespace

Next CompleteGainTechTileAction(Game& game, Player& activeplayer, IUlvarMessageManager& messageManager) {
    // The reply holds row and column: {1, 2} takes the standard tile of the track numbered 2, {0,
    // 2} the third free tile. A missing reply or fewer than two numbers throws here.
    const std::vector<int>& answer = game.RoundDescription.IntegerListReply.value();
    const int row = answer.at(0);
    const int column = answer.at(1);
    const auto track = static_cast<ResearchArea>(column);
    switch (row) {
    case FreeTiles:
        TakeStandardTile(game, activeplayer, game.StandardTechsOnFreeAreas.at(static_cast<std::size_t>(column)),
                         std::nullopt, messageManager);
        break;
    case TrackTiles:
        TakeStandardTile(game, activeplayer, game.StandardTechsOnResearchAreas[track], track, messageManager);
        break;
    case AdvancedTiles: TakeAdvancedTile(game, activeplayer, track, messageManager); break;
    default: throw RulesError("Invalid row choice");
    }
    return Next::After(game.RoundDescription.ActionToComplete, activeplayer);
}

Next ExecuteCoverTechTileAction(const ActionPtr& action, Game& game, Player& activeplayer, IUlvarMessageManager&) {
    // Parked first, because the completing step reads the action back even when the answer is
    // given here.
    Park(game, action, ReplyType::Integer);
    const std::vector<int> tiles = TilesToCover(game, activeplayer);
    if (tiles.empty()) throw RulesError("No standard techs to cover");
    if (tiles.size() == 1) return AnswerItself(game, activeplayer, tiles[0]);
    return Next::Ask(activeplayer);
}

Next CompleteCoverTechTileAction(Game& game, Player& activeplayer, IUlvarMessageManager&) {
    const auto index = static_cast<std::size_t>(game.RoundDescription.IntegerReply);
    // The checked access rejects an index outside the player's tiles; as both lists have equal
    // length, it also guards the unchecked access below.
    const TechTile& tile = TileOf(game, activeplayer.StandardTechTileIds.at(index));
    if (activeplayer.StandardTechTileCovered[index]) throw RulesError("Tech tile already covered");
    activeplayer.StandardTechTileCovered[index] = true;
    // Goes ahead of the new tile's effect, which is already queued, so the old effect ends first.
    if (ActionPtr end = EndOfEffect(tile)) game.RoundDescription.EnqueuedActions.PushFront(std::move(end));
    return Next::After(game.RoundDescription.ActionToComplete, activeplayer);
}

}  // namespace ulvar::ActionController
