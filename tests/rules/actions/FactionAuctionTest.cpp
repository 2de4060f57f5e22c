/*
 * Follows factions from the offer to a seat: a selection for the auction moves them from
 * AvailableFactions to FactionsForAuction, the bids refer to that list by position, and resolving
 * the auction hands out factions, prices and the order of play. Some tests go through Run and
 * Answer. Others fill in the pending action and its reply by hand and call a single step of the
 * controller, which keeps the rest of the game out of the result.
 */
#include <gmock/gmock.h>

#include "rules/actions/ActionSteps.h"
#include "rules/content/ContentBuilder.h"
#include "rules/model/HistoryEntries.h"
#include "tests/support/RunningGame.h"

namespace ulvar {
namespace {

using namespace content;
using testing::ElementsAre;
using testing::ElementsAreArray;
using testing::ThrowsMessage;

TEST(FactionChoice, TakesTheFactionsOfAHomePlanetOffTheOffer) {
    using enum Faction;
    using enum FactionSelectionMethod;
    struct Case {
        FactionSelectionMethod method;
        std::vector<Faction> offer;
        int choice;
        std::vector<Faction> left;
    };
    // The chosen faction goes, and with it the one that shares its home planet. In the first case
    // choice 5 is ZizOvid, and Vavirud leaves the offer as well.
    const Case cases[] = {
        {PlayerChoice,
         {Revorov, Derarid, RezideRevedu, Rurud, Vavirud, ZizOvid},
         5,
         {Revorov, Derarid, RezideRevedu, Rurud}},
        {Limited, {Derarid, Zerid, Revorov, Vevuvu}, 0, {Zerid, Vevuvu}},
        // A list of one's own in any order.
        {PlayerChoice, {Zerid, Revorov, Vevuvu}, 2, {Revorov}},
        {Assigned, {Zerid, Revorov}, 0, {Revorov}},
    };
    for (const Case& c : cases) {
        RunningGame running(2, GamePhase::SelectFactionPhase);
        running.game.FactionSelectionMethod = c.method;
        running.game.AvailableFactions = c.offer;
        // Gives the run something to halt at once the faction is chosen.
        running.queue.Append(Do<SelectActionAction>());
        running.Run(Do<SelectFactionAction>().With(&SelectFactionAction::ForAuction, true));
        // With Assigned nobody is asked, and the first faction of the offer is taken.
        if (c.method != Assigned) {
            // Index 6 lies past the end of even the longest offer. The question stays open after
            // the exception, so the valid answer below still counts.
            EXPECT_THROW(running.Answer(6), std::out_of_range);
            running.Answer(c.choice);
        }
        EXPECT_THAT(running.game.AvailableFactions, ElementsAreArray(c.left));
        EXPECT_THAT(running.game.FactionsForAuction, ElementsAre(c.offer[c.choice]));
    }
}

TEST(FactionChoice, IsDrawnForPeopleOnly) {
    for (bool isComputer : {false, true}) {
        RunningGame running(2, GamePhase::SelectFactionPhase);
        running.game.FactionSelectionMethod = FactionSelectionMethod::Random;
        running.player.IsAI = isComputer;
        // A copy taken before the run predicts the draw without moving the game's own generator.
        SubtractiveRandom expected = running.game.RandGenerator;
        const auto drawn = static_cast<Faction>(expected.Next(14));
        running.Run(Do<SelectFactionAction>().With(&SelectFactionAction::ForAuction, true));
        if (isComputer)
            EXPECT_TRUE(running.game.FactionsForAuction.empty());
        else
            EXPECT_THAT(running.game.FactionsForAuction, ElementsAre(drawn));
    }
}

TEST(FactionChoice, ScenariosPayForWeakFactions) {
    struct Case {
        ChallengeType challenge;
        int stars;
        Faction faction;
        int score;
        int qic;
    };
    // A player starts with a score of 10. Zerura in Reravadude get 40 more and reach 50, and
    // Vevizo in SquidProQuo get 10 more. The number of stars counts too: Vevuvu receive 2 QIC at
    // three stars and none at four.
    const Case cases[] = {
        {ChallengeType::Reravadude, 4, Faction::Vevuvu, 10, 0},
        {ChallengeType::Reravadude, 3, Faction::Vevuvu, 10, 2},
        {ChallengeType::Reravadude, 4, Faction::Zerura, 50, 1},
        {ChallengeType::SquidProQuo, 1, Faction::Zerura, 10, 1},
        {ChallengeType::SquidProQuo, 1, Faction::Vevizo, 20, 1},
    };
    for (const Case& c : cases) {
        RunningGame running(4, GamePhase::SelectFactionPhase);
        running.game.CurrentChallenge = c.challenge;
        running.game.CurrentChallengeStars = c.stars;
        running.game.RoundDescription.ActionToComplete = Do<SelectFactionAction>();
        // The reply is the faction's own number here, and not a position in the offer as in the
        // selection for an auction.
        running.game.RoundDescription.IntegerReply = +c.faction;
        (void)ActionController::CompleteSelectFactionAction(running.game, running.player, running.nobody);
        EXPECT_EQ(running.player.Score, c.score);
        // The bonus is also booked under the scenario, without the 10 points from the start.
        EXPECT_EQ(running.player.ScoreDetail.ChallengeScore, c.score - 10);
        EXPECT_EQ(running.player.Resources[Resource::QIC], c.qic);
    }
}

TEST(FactionChoice, PropertyTaxMakesBuildingDearer) {
    RunningGame running(2, GamePhase::SelectFactionPhase);
    running.game.CurrentChallenge = ChallengeType::PropertyTax;
    running.game.RoundDescription.ActionToComplete = Do<SelectFactionAction>();
    running.game.RoundDescription.IntegerReply = +Faction::RezideRevedu;
    (void)ActionController::CompleteSelectFactionAction(running.game, running.player, running.nobody);
    const ActionList& institute = running.player.BuildPlanetaryInstituteAction->FollowUpActions;
    // Has to be an ASSERT, because the lines below read entries 0 and 1.
    ASSERT_EQ(institute.size(), 4u);
    EXPECT_THAT(As<SpendResourceAction>(institute[0]).ResourcesAndAmounts,
                ElementsAre(ResourceAndAmount{Resource::Ore, 4}, ResourceAndAmount{Resource::Credits, 8}));
    // The faction's own follow-up still stands behind the changed price.
    EXPECT_EQ(As<AddSpecialActionAction>(institute[1]).ActionToAdd->EnumeratedId, Enumerated::Exch4c1q);
}

// A game of two seats just before the auction, with as many factions as seats. The constructor
// sets what the auction reads from the game, so a test only adds the bids.
struct Auction : RunningGame {
    explicit Auction(GameType type) : RunningGame(2, GamePhase::FactionAuctionPhase) {
        game.MetaGameInfos.GameType = type;
        // A fixed time keeps the clock of the computer out of the turn times.
        game.UtcNow = [] { return DateTime{}; };
        for (const Guid& id : game.PlayerGuidsSorted) game.MetaGameInfos.PlayerTurnTimeQuotas.Set(id, {});
        // The auction comes before the first round, whose index is 0.
        game.CurrentRoundIndex = -1;
        game.FactionsForAuction = {Faction::Zivav, Faction::Vazerod};
    }
};

TEST(FactionAuction, GivesEachSeatWhatItValuesMost) {
    struct Case {
        std::vector<std::vector<int>> bids;
        std::vector<int> factions;
        std::vector<int> prices;
    };
    // A seat pays what its presence costs the other one, not its own bid. In the second case both
    // want faction 0 for 3: seat 1 gets it and pays the 3 that seat 0 misses. In the third, seat 0
    // bids 1 for faction 1 but pays 0, as seat 1 loses nothing. With equal bids of 999 nobody
    // loses anything either.
    const Case cases[] = {
        {{{0, 0}, {0, 0}}, {0, 1}, {0, 0}},
        {{{3, 0}, {3, 0}}, {1, 0}, {0, 3}},
        {{{0, 1}, {0, 0}}, {1, 0}, {0, 0}},
        {{{999, 999}, {999, 999}}, {0, 1}, {0, 0}},
    };
    for (const Case& c : cases) {
        Auction auction(GameType::Local);
        Game& game = auction.game;
        for (int seat = 0; seat < 2; ++seat) auction.Seat(seat).AuctionBids = c.bids[seat];
        // Resolving has to draw exactly twice, whatever the bids are. One draw more or less would
        // shift every random result that follows.
        SubtractiveRandom expected = game.RandGenerator;
        expected.NextDouble();
        expected.NextDouble();

        // The step is called directly here, so the history entry that it fills with the order has
        // to be put there first.
        auto entry = std::make_shared<ResolveAuctionHistoryEntry>();
        game.GameHistory.push_back(entry);
        (void)ActionController::ExecuteResolveAuctionAction(Do<ResolveAuctionAction>(), game, auction.player,
                                                            auction.nobody);
        for (int seat = 0; seat < 2; ++seat) {
            EXPECT_EQ(auction.Seat(seat).Faction, game.FactionsForAuction[c.factions[seat]]);
            EXPECT_EQ(auction.Seat(seat).ScoreDetail.AuctionScore, -c.prices[seat]);
            // The order of play follows the list of factions. In the second case seat 1 holds
            // faction 0 and therefore comes first.
            EXPECT_EQ(game.CurrentPlayerOrder[c.factions[seat]], SeatId(seat));
        }
        EXPECT_EQ(game.RandGenerator, expected);
        EXPECT_EQ(entry->PlayerOrder, game.CurrentPlayerOrder);
        EXPECT_EQ(auction.Queue(),
                  "Player 1, SelectFaction, Player 2, SelectFaction, InitialMinePlacementPhase, "
                  "StartInitialMinePlacements");
    }
}

TEST(FactionAuction, RefusesBidsThatCannotBeHeld) {
    Auction auction(GameType::Local);
    auction.Run(Do<FactionBidAction>());
    // There must be one bid for each of the two factions.
    EXPECT_THAT([&] { auction.Answer(std::vector{1}); }, ThrowsMessage<RulesError>("Wrong number of bids"));
    for (int bid : {-1, 1000})
        EXPECT_THAT([&] { auction.Answer({0, bid}); }, ThrowsMessage<RulesError>("Bids must lie between 0 and 999"));
    // A refused list leaves nothing behind, and the question stays open for the valid one below.
    // Both ends of the range, 0 and 999, are allowed.
    EXPECT_TRUE(auction.player.AuctionBids.empty());
    auction.Answer({0, 999});
    EXPECT_THAT(auction.player.AuctionBids, ElementsAre(0, 999));
}

TEST(FactionAuction, AllBidAtOnceOnline) {
    Auction auction(GameType::Casual);
    Game& game = auction.game;
    auction.Run(Do<FactionBidAction>());
    EXPECT_THAT(game.AwaitingInputFromPlayers, ElementsAre(SeatId(0), SeatId(1)));
    // Seat 1 answers first, although seat 0 comes first in the order. The bids are 1 and 3 for
    // seat 1, and 0 and 3 for seat 0.
    for (int seat : {1, 0}) {
        EXPECT_EQ(auction.Pending(), ActionType::FactionBid);
        GameLogicController::RequestCompleteIntegerList(game, SeatId(seat), auction.nobody, {seat, 3});
    }
    // Nothing is resolved before everybody has ended the turn.
    GameLogicController::RequestEndTurn(game, SeatId(1), auction.nobody);
    EXPECT_EQ(auction.Queue(), "ResolveAuction");
    EXPECT_THAT(auction.Seat(1).AuctionBids, ElementsAre(1, 3));
    GameLogicController::RequestEndTurn(game, SeatId(0), auction.nobody);
    // Seat 1 with the first faction and seat 0 with the second are worth 1 + 3 = 4, the other way
    // round only 3 + 0 = 3. As holder of the first faction seat 1 also places the first mine.
    EXPECT_EQ(auction.Seat(1).HomePlanet, HomePlanetOf(Faction::Zivav));
    EXPECT_EQ(auction.Pending(), ActionType::PlaceStructureFreely);
    EXPECT_THAT(game.AwaitingInputFromPlayers, ElementsAre(SeatId(1)));
}

}  // namespace
}  // namespace ulvar
