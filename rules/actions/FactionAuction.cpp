/*
 * Collects bids on the nominated factions and hands the factions out by auction.
 * ExecuteFactionBidAction asks one player, or all at once in a simultaneous auction, and waits;
 * CompleteFactionBidAction checks and stores each reply, and in a simultaneous auction the last
 * one queues the resolution. ExecuteResolveAuctionAction turns the stored bids into valuations,
 * runs the auction on them, and sets faction, price and turn order. Factions are known by their
 * index in FactionsForAuction and seats by their index in PlayerGuidsSorted.
 */
#include "rules/actions/ActionSteps.h"
#include "rules/actions/FlowActions.h"
#include "rules/model/HistoryEntries.h"
#include "rules/model/RulesVersion.h"
#include "rules/model/TurnTimeHelper.h"

namespace ulvar::ActionController {
namespace {

/// What each seat would pay for each faction.
using Valuations = std::vector<std::vector<float>>;

/// Bids with a little noise, so that no two are equal. A seat's own nomination wins every tie.
Valuations ValueFactions(Game& game) {
    const std::size_t numFactions = game.FactionsForAuction.size();
    Valuations values;
    for (std::size_t seat = 0; seat < game.PlayerGuidsSorted.size(); ++seat) {
        std::vector<float>& valuesOfSeat = values.emplace_back();
        // The seat's own nomination takes the full 0.1 and draws no random number. The draws
        // follow the order of seats and factions, so another order would give other results from
        // the same generator state.
        for (std::size_t faction = 0; faction < numFactions; ++faction)
            valuesOfSeat.push_back(faction == seat ? 0.1f : static_cast<float>(game.RandGenerator.NextDouble()) * 0.1f);
    }
    for (std::size_t seat = 0; seat < values.size(); ++seat) {
        const std::vector<int>& bids = game.Players[game.PlayerGuidsSorted[seat]].AuctionBids;
        for (std::size_t faction = 0; faction < numFactions; ++faction) {
            const int bid = bids.at(faction);
            // The extra 0.2 outweighs the noise: a bid of 3 at price 3 leaves at least about 0.2,
            // a bid of 0 at price 0 about 0.1 at most. The seat thus prefers a faction it has bid
            // on.
            const float worth = (bid >= 1 ? 0.2f : 0.0f) + static_cast<float>(bid);
            values[seat][faction] = worth + values[seat][faction];
        }
    }
    return values;
}

struct AuctionResult {
    /// Per seat the index of the faction won, and what it costs.
    std::vector<int> factions;
    // The price reached in the auction, which may lie below what the seat had bid.
    std::vector<int> bids;
};

/// Seats without a faction take turns to outbid the holder of the one that leaves them the largest surplus.
AuctionResult HoldAuction(const Valuations& values) {
    const int numSeats = static_cast<int>(values.size());
    std::vector<int> holdings(values.size(), -1);
    // A price of -1 marks a faction nobody has taken yet; the first taker raises it to 0 and so
    // gets it for nothing.
    std::vector<int> prices(values.size(), -1);

    // There must be as many factions as seats. A seat without a faction then means that one is
    // still free at price -1, which leaves a surplus of at least 1, so a choice is always found.
    const auto mostAttractive = [&](int seat) {
        int best = -1;
        float bestSurplus = 0;
        for (int faction = 0; faction < numSeats; ++faction) {
            const float surplus = values[seat].at(faction) - static_cast<float>(prices[faction]);
            if (surplus > bestSurplus) {
                best = faction;
                bestSurplus = surplus;
            }
        }
        return best;
    };
    // Say seat 0 bids 3 and seat 1 bids 5 on faction 0, and both bid 0 on faction 1. They raise
    // faction 0 in turn to 0, 1, 2 and 3; then seat 0 has only about 0.3 left there and takes
    // faction 1 for 0, while seat 1 pays 3.
    for (int seat = 0; Contains(holdings, -1); seat = (seat + 1) % numSeats) {
        if (holdings[seat] >= 0) continue;
        const int faction = mostAttractive(seat);
        // The former holder must lose the faction first; the other way round, the seat would clear
        // its own entry.
        std::ranges::replace(holdings, faction, -1);
        holdings[seat] = faction;
        ++prices.at(static_cast<std::size_t>(faction));
    }

    AuctionResult result{holdings, {}};
    for (int faction : holdings) result.bids.push_back(prices[faction]);
    return result;
}

}  // namespace

Next ExecuteFactionBidAction(const ActionPtr& action, Game& game, Player& activeplayer,
                             IUlvarMessageManager& messageManager) {
    Park(game, action, ReplyType::IntegerList);
    const auto ask = [&](const Guid& player) {
        messageManager.DisplayInGameHelp(player, InGameHelpType::FactionBid);
        messageManager.InteractionFactionBid(player, game.FactionsForAuction);
    };
    if (!GameLogicController::IsSimultaneousAuction(game)) {
        ask(activeplayer.Id);
        return Next::Wait();
    }
    // All against this one action. A copy, because an answer may come before the next player is asked.
    const std::vector<Guid> players = game.CurrentPlayerOrder;
    // Filled before anyone is asked, because each reply takes its player out and an empty list
    // means that all have answered.
    game.AwaitingInputFromPlayers = players;
    for (const Guid& player : players) {
        TurnTimeHelper::SetPlayerDueTime(game, player);
        ask(player);
    }
    return Next::Wait();
}

Next CompleteFactionBidAction(Game& game, Player& activeplayer, IUlvarMessageManager&) {
    // Two players who can hardly be outbid would keep the auction going for ages.
    constexpr int highestBid = 999;
    const std::vector<int>& bids = game.RoundDescription.IntegerListReply.value();
    // Both checks come before the bids are stored, so a refused reply leaves the earlier ones as
    // they were. ValueFactions relies on one bid for each faction.
    if (bids.size() != game.FactionsForAuction.size()) throw RulesError("Wrong number of bids");
    if (std::ranges::any_of(bids, [](int bid) { return bid < 0 || bid > highestBid; }))
        throw RulesError("Bids must lie between 0 and " + std::to_string(highestBid));
    activeplayer.AuctionBids = bids;

    if (GameLogicController::IsSimultaneousAuction(game)) {
        std::erase(game.AwaitingInputFromPlayers, activeplayer.Id);
        game.RoundDescription.EnqueuedActions.PushFront(std::make_shared<EndTurnAction>());
        // Index 1 is right behind the EndTurnAction just put in front, so the last bidder's turn
        // ends before the auction is resolved.
        if (game.AwaitingInputFromPlayers.empty())
            game.RoundDescription.EnqueuedActions.InsertAt(1, std::make_shared<ResolveAuctionAction>());
    }
    return Next::After(game.RoundDescription.ActionToComplete, activeplayer);
}

Next ExecuteResolveAuctionAction(const ActionPtr& action, Game& game, Player& activeplayer,
                                 IUlvarMessageManager& messageManager) {
    const AuctionResult result = HoldAuction(ValueFactions(game));

    ActionList selections;
    for (std::size_t seat = 0; seat < game.PlayerGuidsSorted.size(); ++seat) {
        const Guid& id = game.PlayerGuidsSorted[seat];
        const auto faction = static_cast<std::size_t>(result.factions[seat]);
        Player& player = game.Players[id];
        player.Faction = game.FactionsForAuction.at(faction);
        player.ScoreDetail.AuctionScore = -result.bids[seat];
        // The index of the faction is the place in the turn order: whoever wins the first one goes
        // first. No two seats hold the same faction, so no place is written twice.
        game.CurrentPlayerOrder.at(faction) = id;
        selections.push_back(ToPlayer(id));
        selections.push_back(std::make_shared<SelectFactionAction>());
    }
    ActionQueue& queue = game.RoundDescription.EnqueuedActions;
    // The selections go ahead of everything queued, while the phase change and the first mines go
    // to the end, so that the factions are selected before any mine is placed.
    queue.PushBlockFront(selections);
    queue.Append(ToPhase(GamePhase::InitialMinePlacementPhase));
    queue.Append(std::make_shared<StartInitialMinePlacementsAction>());

    // The newest history entry must be the one for this resolution, as static_cast does not check
    // its type. A copied game records nothing here.
    if (!game.Copy) {
        static_cast<ResolveAuctionHistoryEntry&>(*game.GameHistory.back())
            .RecordAuctionResults(game, result.factions, result.bids);
    }
    messageManager.DisplayFinalAuctionResults(result.factions, result.bids);
    return Next::After(action, activeplayer);
}

}  // namespace ulvar::ActionController
