/*
 * Sets up a new game and fills its queue with the first decisions. ExecuteStartGameAction deals
 * tiles and boosters at once, then appends sector rotation, faction choice and either the auction
 * or the first placements; those run later, in the order in which they were appended.
 * ExecuteStartInitialMinePlacementsAction runs from that queue, when factions can be read from the
 * players, and appends placements, booster choices and the start of the first round. Tiles and
 * boosters draw from the one generator in the game, so changing the order of the draws changes
 * what the same generator state deals.
 */
#include "rules/actions/ActionSteps.h"
#include "rules/actions/FlowActions.h"
#include "rules/actions/Scenarios.h"
#include "rules/board/MapController.h"
#include "rules/content/GameComponentController.h"
#include "rules/model/RulesVersion.h"

namespace ulvar::ActionController {
namespace {

bool IsFirstGame(const Game& game) { return game.OptionalRules[OptionalRuleOptions::FirstGameSetup]; }

/// The first game uses the tiles as they lie in the box. Each shuffle draws from the game's generator.
std::vector<int> Shuffled(std::vector<int> tiles, Game& game) {
    // The first game draws nothing here, so the lists passed in are then the layout itself, in
    // their order.
    if (!IsFirstGame(game)) GameComponentController::ShuffleList(tiles, game.RandGenerator);
    return tiles;
}

void LayOutTiles(Game& game) {
    // Nine tiles, all used: six beside the research areas and three free. In the first game 0, 8,
    // 4, 1, 7, 2 go to the areas and 5, 3, 6 are free.
    const std::vector<int> standard = Shuffled({0, 8, 4, 1, 7, 2, 5, 3, 6}, game);
    std::copy_n(standard.begin(), 6, game.StandardTechsOnResearchAreas.begin());
    std::copy_n(standard.begin() + 6, 3, game.StandardTechsOnFreeAreas.begin());

    // Only the first six of fifteen come into play; in the first game these are 7, 4, 5, 10, 3,
    // 13.
    const std::vector<int> advanced = Shuffled({7, 4, 5, 10, 3, 13, 0, 1, 2, 6, 8, 9, 11, 12, 14}, game);
    std::copy_n(advanced.begin(), 6, game.AdvancedTechsOnResearchAreas.begin());

    const int numFederations = static_cast<int>(game.FederationTilesLeft.size());
    game.TerraformingFederation =
        IsFirstGame(game) ? +SpecificFederation::Score6Knowledge2 : game.RandGenerator.Next(numFederations);
    // One copy of the chosen tile goes to TerraformingFederation, so two are left of it and three
    // of the others.
    for (int i = 0; int& left : game.FederationTilesLeft) {
        left = i == game.TerraformingFederation ? 2 : 3;
        // This tile has no copies in the supply, whatever the line above gave it. The index goes
        // up only after this comparison, so both lines look at the same tile.
        if (i++ == +SpecificFederation::VevuvuOreKnowledgeCredits2) left = 0;
    }

    // The value 6 stands in the list twice, so two of the six rounds can score the same thing.
    const std::vector<int> rounds = Shuffled({2, 1, 0, 4, 8, 3, 5, 6, 7, 6}, game);
    std::copy_n(rounds.begin(), 6, game.RoundScorings.begin());

    const std::vector<int> finals = Shuffled({1, 2, 0, 3, 4, 5}, game);
    std::copy_n(finals.begin(), 2, game.EndScorings.begin());
}

// The boosters behind the removed one move down by one, which callers that remove several must
// allow for.
void RemoveBoosterAt(Game& game, int index) { game.RoundBoosters.erase(game.RoundBoosters.begin() + index); }

/// Three more boosters than players stay in the game.
void RemoveBoosters(Game& game) {
    const int numPlayers = static_cast<int>(game.PlayerGuidsSorted.size());
    if (IsFirstGame(game)) {
        // From the highest index down, so that no removal shifts a later one. Of ten boosters
        // seven stay, which is right for four players.
        for (int index : {9, 8, 5}) RemoveBoosterAt(game, index);
        // Index 5 is now the booster that was at 6 before the removals. Six are left for three
        // players, and the next line brings it to five for two.
        if (numPlayers <= 3) RemoveBoosterAt(game, 5);
        if (numPlayers < 3) RemoveBoosterAt(game, 0);
    }
    // What the challenge excludes goes before the drawing, so that it doesn't count towards the
    // number to be kept.
    std::erase_if(game.RoundBoosters,
                  [&](const RoundBooster& booster) { return IsBoosterLeftOut(booster, game.CurrentChallenge); });
    // A needed booster that is drawn stays, and the loop draws again. It ends only if no more than
    // numPlayers + 3 boosters are needed.
    while (static_cast<int>(game.RoundBoosters.size()) > numPlayers + 3) {
        const int drawn = game.RandGenerator.Next(static_cast<int>(game.RoundBoosters.size()));
        if (!IsBoosterNeeded(game.RoundBoosters.at(static_cast<std::size_t>(drawn)), game.CurrentChallenge))
            RemoveBoosterAt(game, drawn);
    }
}

void QueueSectorRotation(Game& game) {
    // The phase is set at once and not through the queue, because the rotation is the first thing
    // to come up.
    game.GamePhase = GamePhase::RotateSectorPhase;
    game.RoundDescription.EnqueuedActions.Append(ToPlayer(game.PlayerGuidsSorted.back()));
    game.RoundDescription.EnqueuedActions.Append(std::make_shared<RotateSectorAction>());
}

void QueueFactionChoices(Game& game) {
    ActionQueue& queue = game.RoundDescription.EnqueuedActions;
    const bool playersChoose = game.FactionSelectionMethod == FactionSelectionMethod::PlayerChoice ||
                               game.FactionSelectionMethod == FactionSelectionMethod::Limited;
    queue.Append(ToPhase(GamePhase::SelectFactionPhase));
    for (const Guid& player : game.PlayerGuidsSorted) {
        // The order is built here from the sorted players; the first placements read it when their
        // turn comes.
        game.CurrentPlayerOrder.push_back(player);
        queue.Append(ToPlayer(player));
        queue.Append(Do<SelectFactionAction>().With(&SelectFactionAction::ForAuction,
                                                    game.OptionalRules[OptionalRuleOptions::FactionAuction]));
        // A turn needs an end only where the player really decides something.
        if (playersChoose && !IsFirstGame(game)) queue.Append(std::make_shared<EndTurnAction>());
    }
}

/// When all players bid at once, the last bid queues the resolution.
void QueueFactionAuction(Game& game) {
    ActionQueue& queue = game.RoundDescription.EnqueuedActions;
    queue.Append(ToPhase(GamePhase::FactionAuctionPhase));
    if (GameLogicController::IsSimultaneousAuction(game)) {
        // One action stands for all bidders, so no player is made the current one before it.
        queue.Append(std::make_shared<FactionBidAction>());
        return;
    }
    for (const Guid& player : game.PlayerGuidsSorted) {
        queue.Append(ToPlayer(player));
        queue.Append(std::make_shared<FactionBidAction>());
        queue.Append(std::make_shared<EndTurnAction>());
    }
    queue.Append(std::make_shared<ResolveAuctionAction>());
}

// Queues one placement for one player. The hex is not known yet; PlaceStructureFreelyAction finds
// it or asks for it when it runs.
void QueueInitialStructure(Game& game, const Guid& player, Structure structure, bool endsTurn) {
    ActionQueue& queue = game.RoundDescription.EnqueuedActions;
    queue.Append(ToPlayer(player));
    queue.Append(Do<PlaceStructureFreelyAction>().With(&PlaceStructureFreelyAction::StructureType, structure));
    if (endsTurn) queue.Append(std::make_shared<EndTurnAction>());
}

}  // namespace

void TakeSavePoint(Game& game, const IUlvarMessageManager& messageManager) {
    if (game.Copy || !messageManager.WantsSavePoints()) return;
    auto savePoint = std::make_shared<Game>(game, false, false);
    // The copy starts with an empty list of its own. Otherwise each save point would carry all the
    // earlier ones inside it.
    savePoint->SavePoints.emplace();
    if (!game.SavePoints) game.SavePoints.emplace();
    game.SavePoints->push_back(std::move(savePoint));
}

Next ExecuteStartGameAction(const ActionPtr& action, Game& game, Player& activeplayer,
                            IUlvarMessageManager& messageManager) {
    LayOutTiles(game);
    RemoveBoosters(game);

    game.CurrentPlayer = activeplayer.Id;
    if (game.OptionalRules[OptionalRuleOptions::LastPlayerRotatesTiles]) QueueSectorRotation(game);
    QueueFactionChoices(game);
    // With an auction the first placements are not queued here, since the factions are still open
    // when the queue is built.
    if (game.OptionalRules[OptionalRuleOptions::FactionAuction]) {
        QueueFactionAuction(game);
    } else {
        game.RoundDescription.EnqueuedActions.Append(ToPhase(GamePhase::InitialMinePlacementPhase));
        game.RoundDescription.EnqueuedActions.Append(std::make_shared<StartInitialMinePlacementsAction>());
    }

    if (game.CurrentChallenge != ChallengeType::NONE) ChallengeSetup(game);
    // Comes last, so that the game being copied already has its tiles, its queue and the changes
    // of the challenge.
    TakeSavePoint(game, messageManager);
    return Next::After(action, activeplayer);
}

Next CompleteRotateSectorAction(Game& game, Player& activeplayer, IUlvarMessageManager& messageManager) {
    const ActionPtr rotation = game.RoundDescription.ActionToComplete;
    // The reply holds two numbers, the location and 1 for clockwise. Both are read with at, so
    // even the reply that ends the rotation, with a negative location, needs a second entry.
    const std::vector<int>& reply = game.RoundDescription.IntegerListReply.value();
    const int location = reply.at(0);
    const bool clockwise = reply.at(1) == 1;
    ActionQueue& queue = game.RoundDescription.EnqueuedActions;

    const bool isDone = location < 0;
    if (isDone) {
        // Checked only when the player is done, so the map may break the rule between two
        // rotations.
        if (!MapController::ValidSetup(game.Map)) throw RulesError("Illegal map configuration");
        // Goes to the front, before the faction choices that wait in the queue already.
        queue.PushFront(std::make_shared<EndTurnAction>());
        return Next::After(rotation, activeplayer);
    }

    const int sector = game.Map.SectorsIDs[location];
    if (sector < 0) throw RulesError("This sector location is not in play");
    // Adding 5 turns one step back without going below zero: from 0 it gives 5, and clockwise from
    // 5 gives 0.
    const int turned = (game.Map.SectorRotations[location] + (clockwise ? 1 : 5)) % 6;
    MapController::PlaceSector(game.Map, game, sector, location, turned);
    messageManager.DisplayRotateSector(activeplayer.Id, location, clockwise);
    ++game.SectorRotationsCount;
    // Asks again after each turn of a sector, until a negative location comes.
    queue.PushFront(std::make_shared<RotateSectorAction>());
    return Next::After(rotation, activeplayer);
}

Next ExecuteStartInitialMinePlacementsAction(const ActionPtr& action, Game& game, Player& activeplayer,
                                             IUlvarMessageManager&) {
    game.GamePhase = GamePhase::InitialMinePlacementPhase;
    const std::vector<Guid> order = game.CurrentPlayerOrder;
    const std::vector<Guid> reversed(order.rbegin(), order.rend());
    // In the first game the mines find their own places, so there is no turn to confirm.
    const bool endsTurn = !IsFirstGame(game);
    const auto factionOf = [&](const Guid& player) { return game.Players[player].Faction; };

    // Mines go forwards and then backwards through the order: A, B, C, C, B, A for three players.
    // Rurud is left out of both passes, Zerid gets one more mine after them, and Rurud's institute
    // comes last of all.
    for (const std::vector<Guid>* players : {&order, &reversed})
        for (const Guid& player : *players)
            if (factionOf(player) != Faction::Rurud) QueueInitialStructure(game, player, Structure::Mine, endsTurn);
    for (const Guid& player : order)
        if (factionOf(player) == Faction::Zerid) QueueInitialStructure(game, player, Structure::Mine, endsTurn);
    for (const Guid& player : order)
        if (factionOf(player) == Faction::Rurud)
            QueueInitialStructure(game, player, Structure::PlanetaryInstitute, true);

    ActionQueue& queue = game.RoundDescription.EnqueuedActions;
    queue.Append(ToPhase(GamePhase::SelectInitialBoosters));
    // Boosters are chosen from the last player to the first.
    for (const Guid& player : reversed) {
        queue.Append(ToPlayer(player));
        queue.Append(std::make_shared<SelectRoundBoosterAction>());
        queue.Append(std::make_shared<EndTurnAction>());
    }
    queue.Append(std::make_shared<RoundStartAction>());
    return Next::After(action, activeplayer);
}

}  // namespace ulvar::ActionController
