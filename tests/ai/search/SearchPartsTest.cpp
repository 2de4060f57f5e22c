/*
 * Checks the parts of the tree search one at a time on small positions. Where a test plays the
 * search by hand, Open lists the moves, Descend chooses a son or makes a new one, and AddResult
 * goes to the son and to the root alike, as the next choice and the stopping rule build on both.
 * Clock and random draws are lambdas over local variables, so a test sets the time and the draw
 * itself before it asks.
 */
#include <gtest/gtest.h>
#include <map>

#include "ai/search/MovePriors.h"
#include "ai/search/PickMove.h"
#include "ai/search/QuickAnswers.h"
#include "ai/search/SimulationScores.h"
#include "ai/search/Simulator.h"
#include "ai/search/StopRule.h"
#include "tests/support/FirstTurn.h"

namespace ulvar {
namespace {

AIActionHolder Answer(std::vector<int> arguments) {
    return {MoveKind::RequestCompleteInteger, 0, std::move(arguments)};
}

TEST(MoveClass, TellsKindsOfMovesApart) {
    FirstTurn turn({Faction::Revorov, Faction::Zerid});
    const auto classOf = [&](QuestionKind kind, const AIActionHolder& move) {
        return MoveClass::Of(turn.game, {.Kind = kind, .PlayerId = turn.player.Id}, move);
    };
    const auto classOfPass = [&](int ore, int credits) {
        turn.player.Resources[Resource::Ore] = ore;
        turn.player.Resources[Resource::Credits] = credits;
        return classOf(QuestionKind::PlayerTurn, {MoveKind::RequestPass});
    };
    EXPECT_EQ(classOfPass(2, 3), MoveClass::PassPoor);
    EXPECT_EQ(classOfPass(2, 4), MoveClass::PassFair);
    EXPECT_EQ(classOfPass(4, 6), MoveClass::PassRich);
    // The hex is its own class here, so 140 stays 140, while the answer -1 falls back to the
    // common class.
    EXPECT_EQ(classOf(QuestionKind::PlaceLostPlanet, Answer({140})), 140);
    EXPECT_EQ(classOf(QuestionKind::PlaceLostPlanet, Answer({-1})), MoveClass::Other);
    // Different answers may share a class: both of these give 366.
    EXPECT_EQ(classOf(QuestionKind::GainTechTile, Answer({1, 2})), 366);
    EXPECT_EQ(classOf(QuestionKind::GainTechTile, Answer({0, 5})), 366);
    EXPECT_EQ(classOf(QuestionKind::GainTechTile, Answer({3, 0})), MoveClass::Other);
    const auto classOfChoice = [&](MoveKind kind, Enumerated choice) {
        // Every choice comes after the same exchange, so the differing classes below show that
        // what follows the exchange counts.
        return classOf(QuestionKind::PlayerTurn, {kind, 0, {+Enumerated::Exch1pw1c, +choice}});
    };
    EXPECT_EQ(classOfChoice(MoveKind::RequestActionList, Enumerated::Act4pw2k), 429);
    EXPECT_EQ(classOfChoice(MoveKind::RequestActionList, Enumerated::Exch4pw1k), MoveClass::SeveralExchanges);
    EXPECT_EQ(classOfChoice(MoveKind::RequestPowerAction, Enumerated::Act3pw2t), 308);
    EXPECT_EQ(classOfChoice(MoveKind::RequestQICAction, Enumerated::Act4qTech), 323);
    EXPECT_THROW(classOfChoice(MoveKind::RequestActionList, Enumerated::PlayerAdvanceResearch), RulesError);

    // The question in classOf carries no amount, so the offer of 6 power has to stand in the game.
    // The lambda is called on the spot and leaves the finished offer behind.
    turn.game.RoundDescription.ActionToComplete = [] {
        auto offer = std::make_shared<AcceptPowerAction>();
        offer->PowerAmount = 6;
        return offer;
    }();
    EXPECT_EQ(classOf(QuestionKind::AcceptPower, Answer({1})), 337);
    EXPECT_EQ(classOf(QuestionKind::AcceptPower, Answer({0})), 341);
}

TEST(Experience, LearnsByRoundAndFades) {
    FirstTurn turn({Faction::Revorov, Faction::Zerid});
    turn.game.CurrentRoundIndex = 2;
    Experience experience;
    const auto expect = [&](int moveClass) { return experience.Expect(turn.game, 0, moveClass); };
    // With nothing recorded the answer is a plain 0. The prior is part of it only after the first
    // result.
    EXPECT_EQ(expect(MoveClass::BuildMine), 0);
    experience.Record(turn.game, 0, MoveClass::BuildMine, 2, 1);
    EXPECT_FLOAT_EQ(expect(MoveClass::BuildMine), 1 + PriorOf(MoveClass::BuildMine, 2));
    // What one seat has learned does not reach the other.
    EXPECT_EQ(experience.Expect(turn.game, 1, MoveClass::BuildMine), 0);
    experience.Fade();
    EXPECT_EQ(expect(MoveClass::BuildMine), 0);

    experience.SetOverall(turn.game, 0, MoveClass::BuildMine, 7, 1000);
    EXPECT_FLOAT_EQ(expect(MoveClass::BuildMine), 7 + PriorOf(MoveClass::BuildMine, 2));

    // Who passes poor and is rich when the result is known has passed rich.
    Player& player = turn.player;
    // Both Record and Expect are given the game, so the resources have to be set before each of
    // the calls.
    player.Resources[Resource::Ore] = 3;
    player.Resources[Resource::Credits] = 10;
    experience.Record(turn.game, 0, MoveClass::PassPoor, 2, 5);
    EXPECT_GT(expect(MoveClass::PassFair), 4);
    player.Resources[Resource::Ore] = 0;
    EXPECT_EQ(expect(MoveClass::PassRich), 0);
}

TEST(SearchNode, TriesPromisingMovesFirstAndTellsItsFather) {
    FirstTurn turn({Faction::Revorov, Faction::Zerid});
    const Experience experience;
    // Makes moves whose argument repeats their value, so a test can tell by the argument which
    // move was chosen.
    const auto values = [](std::initializer_list<double> list) {
        std::vector<AIActionHolder> moves;
        for (double value : list) moves.push_back({MoveKind::RequestCompleteInteger, value, {static_cast<int>(value)}});
        return moves;
    };
    SearchNode root;
    root.Open(0, values({1, 9, 2}), {1, 2, 3});
    SearchNode& best = root.Descend(turn.game, experience);
    EXPECT_EQ(best.MoveToHere().Arguments, std::vector{9});
    EXPECT_EQ(best.ClassOfMoveToHere(), 2);
    // Open takes the mean off the values: 1, 9 and 2 have the mean 4, which leaves -3, 5 and -2.
    EXPECT_DOUBLE_EQ(best.MoveToHere().Value, 5);

    best.OpenAsSecondHalf(0, values({-3, 5, 2}), {4, 5, 6});
    // The -3 and -2 are the other two moves after centring. Together with the 5 they have the mean
    // 0, so the move stays at 5. The second halves are centred among themselves: -3, 5 and 2 have
    // the mean 4 / 3.
    EXPECT_NEAR(best.MoveToHere().Value, 5 - (5 - 3 - 2) / 3.0, 1e-5);
    EXPECT_NEAR(best.Moves()[1].Value, 5 - 4 / 3.0, 1e-5);

    best.AddResult(4);
    root.AddResult(4);
    // The untried move with the next best value comes before a second visit. Sons are made on the
    // way down, so there are two for three moves.
    EXPECT_EQ(root.Descend(turn.game, experience).MoveToHere().Arguments, std::vector{2});
    EXPECT_EQ(root.Sons().size(), 2u);
}

TEST(SearchNode, RemembersBurntPowerAsRootUntilTheTurnEnds) {
    FirstTurn turn({Faction::Zivav, Faction::Zerid});
    const Experience experience;
    SearchNode root;
    root.Open(0, {{MoveKind::RequestBurnPower}}, {MoveClass::BurnPower});
    root.Descend(turn.game, experience);
    // Takes the son out of the tree, so it has to remember the burnt power by itself, without its
    // father.
    const std::unique_ptr<SearchNode> burnt = root.TakeSon(0);
    EXPECT_TRUE(burnt->HasBurntPower());

    burnt->Open(0, {{MoveKind::RequestExchangeAction, 1}, {MoveKind::RequestEndTurn}}, {1, 2});
    EXPECT_TRUE(burnt->Descend(turn.game, experience).HasBurntPower());
    // The bad result for the exchange sends the next descent to the end of the turn, where the
    // burnt power is forgotten.
    burnt->AddResult(0);
    burnt->Sons()[0]->AddResult(-100);
    EXPECT_FALSE(burnt->Descend(turn.game, experience).HasBurntPower());
}

TEST(PickMove, FollowsItsTaste) {
    FirstTurn turn({Faction::Revorov, Faction::Zerid});
    SearchNode root;
    root.Open(0, std::vector<AIActionHolder>(4), {1, 2, 3, 4});
    const std::vector<std::pair<int, float>> visitsAndResults{{50, -100.0f}, {30, -95.0f}, {6, -94.5f}, {1, -50.0f}};
    // Each descent has to reach a move not tried before, so that son 0 gets 50 visits, son 1 gets
    // 30, son 2 gets 6 and son 3 just one.
    for (const auto& [visits, result] : visitsAndResults) {
        SearchNode& son = root.Descend(turn.game, Experience());
        for (int i = 0; i < visits; ++i) {
            son.AddResult(result);
            root.AddResult(result);
        }
    }
    std::size_t drawn = 0;
    std::size_t drawnFrom = 0;
    const auto pick = [&](MoveTaste taste) {
        return PickMove(root, taste, [&](std::size_t count) {
            drawnFrom = count;
            return drawn;
        });
    };
    EXPECT_EQ(pick(MoveTaste::Favourite), 0u);
    // Son 3 has the best average, -50, but from a single visit. Son 2 wins with -94.5 from six.
    EXPECT_EQ(pick(MoveTaste::Surest), 2u);
    // The visits add up to 50, 80, 86 and 87, and the draw falls into one of these stretches: 49
    // is the last number of son 0, 50 and 79 are the ends of son 1, and 86 is the one number of
    // son 3.
    for (const auto& [number, son] : std::map<std::size_t, std::size_t>{{49, 0}, {50, 1}, {79, 1}, {86, 3}}) {
        drawn = number;
        EXPECT_EQ(pick(MoveTaste::ByVisits), son) << number;
    }
    EXPECT_EQ(drawnFrom, 87u);
    drawn = 3;
    EXPECT_EQ(pick(MoveTaste::Any), 3u);
    EXPECT_EQ(drawnFrom, 4u);
}

/// Hands on each node that one simulation has just made, whose only result is that simulation's.
void ForEachNewNode(const SearchNode& node, const std::function<void(const SearchNode&)>& visit) {
    // Goes on below every son, also below those with many visits, since new nodes appear at the
    // lower end of the tree.
    for (const auto& son : node.Sons()) {
        if (son->Visits() == 1) visit(*son);
        ForEachNewNode(*son, visit);
    }
}

TEST(Simulator, CreditsEachMoveWithTheScoreOfWhoMadeIt) {
    FirstTurn turn({Faction::Revorov, Faction::Zerid});
    const Question question{.Kind = QuestionKind::PlayerTurn, .PlayerId = turn.player.Id};
    const int ownSeat = IndexOf(turn.game.PlayerGuidsSorted, turn.player.Id);
    Simulator simulator;
    // The simulator meets the game, then the position, and then opens the root, before the first
    // run.
    simulator.MeetGame(turn.game, ownSeat);
    simulator.MeetPosition(turn.game, ownSeat, false, -1);
    SearchNode root;
    simulator.OpenRoot(root, question, simulator.ListMoves(question));

    std::set<const SearchNode*> seen;
    int byOpponent = 0;
    for (int simulation = 0; simulation < 200; ++simulation) {
        const SeatScores scores = simulator.Run(root, question);
        ForEachNewNode(root, [&](const SearchNode& node) {
            // A node that is not visited again keeps its single visit and turns up after later
            // simulations too. Its result belongs to an earlier one, so it is compared just once.
            if (!seen.insert(&node).second) return;
            const int mover = node.Father()->Seat();
            byOpponent += mover != ownSeat;
            // The move to a node was made by the seat whose turn it was at the father, so that
            // seat's score must stand here. After one visit the average is the result itself.
            EXPECT_FLOAT_EQ(node.Average(), scores.at(static_cast<std::size_t>(mover)));
        });
    }
    // Makes sure that the check above has met moves of the opponent at all.
    EXPECT_GT(byOpponent, 0);
}

TEST(StopRule, EndsWhenNobodyCanCatchUpOrTimeIsUp) {
    FirstTurn turn({Faction::Revorov, Faction::Zerid});
    double now = 0;
    const StopWatch clock = [&] { return now; };
    SearchNode root;
    root.Open(0, std::vector<AIActionHolder>(2), {1, 2});
    const Experience experience;
    const auto visit = [&](int times) {
        SearchNode& son = root.Descend(turn.game, experience);
        for (int i = 0; i < times; ++i) {
            son.AddResult(0);
            root.AddResult(0);
        }
    };
    // Both rules are made before the first visit, while the clock shows 0.
    StopRule byCount(clock, {.Simulations = 100}, root);
    StopRule byTime(clock, {.Seconds = 30}, root);
    visit(30);
    EXPECT_FALSE(byCount.IsTimeToStop());
    now = 12;
    // Now it stands 30 to 25 with 45 of 100 simulations left, so the second move can still get
    // ahead.
    visit(25);
    EXPECT_FALSE(byCount.IsTimeToStop());
    EXPECT_FALSE(byTime.IsTimeToStop());
    // No visit has been added since the last question. The clock alone makes both rules stop.
    now = 15.5;
    EXPECT_TRUE(byCount.IsTimeToStop());
    EXPECT_TRUE(byTime.IsTimeToStop());

    now = 0;
    SearchNode clear;
    clear.Open(0, std::vector<AIActionHolder>(2), {1, 2});
    StopRule rule(clock, {.Simulations = 100}, clear);
    SearchNode& leader = clear.Descend(turn.game, experience);
    // With 61 of 100 visits for one move, the other cannot catch up in the 39 that are left. The
    // clock stands at 0, so time has no part in it.
    for (int i = 0; i < 61; ++i) {
        leader.AddResult(0);
        clear.AddResult(0);
    }
    EXPECT_TRUE(rule.IsTimeToStop());
}

TEST(SimulationScores, ComeFromTheWholeTable) {
    FirstTurn turn({Faction::Revorov, Faction::Zerid, Faction::Rurud});
    for (int score = 120; auto& [id, player] : turn.game.Players) {
        player.ScoreDetail.TotalScore = score;
        score -= 20;
    }
    // The scores 120, 100 and 80 have the mean 100, which leaves 20, 0 and -20. The fourth seat is
    // empty and stays at 0.
    EXPECT_EQ(RelativeScores(turn.game), (SeatScores{20, 0, -20, 0}));
    EXPECT_NEAR(ScoreChase(turn.game, 0, 1), 18, 1e-4);
    EXPECT_EQ(BidsFor({3, -3}, 2), (std::vector{9, 0}));
}

TEST(SimulationScores, PassingBringsHalfOfTheNextIncome) {
    FirstTurn turn({Faction::Revorov, Faction::Zerid});
    Player& player = turn.player;
    // Takes away the income of the mines, so that it does not mix with the action added here.
    player.MineIncomeActions.fill(nullptr);
    player.AdditionalIncomeActions = {std::make_shared<GainResourceAction>()};
    player.AdditionalIncomeActions[0]->ResourcesAndAmounts = {
        {Resource::Credits, 3}, {Resource::Ore, 1}, {Resource::PowerAmount, 4}};
    const int credits = player.Resources[Resource::Credits];
    const int ore = player.Resources[Resource::Ore];
    AdvanceIncome(turn.game, player);
    // Halves are rounded up: 3 credits bring 2, and 1 ore brings 1.
    EXPECT_EQ(player.Resources[Resource::Credits], credits + 2);
    EXPECT_EQ(player.Resources[Resource::Ore], ore + 1);
    // Power is not added at once like ore and credits. Half of the 4 waits as an action in the
    // queue.
    const auto& charge = As<GainResourceAction>(turn.game.RoundDescription.EnqueuedActions[0]);
    EXPECT_EQ(charge.ResourcesAndAmounts, (ResourceList{{Resource::PowerAmount, 2}}));
}

TEST(QuickAnswers, CoverWhatNeedsNoThought) {
    FirstTurn turn({Faction::Revorov, Faction::Zivav});
    Game& game = turn.game;
    // Tells whether an answer came at once, not whether it was a yes.
    const auto accepts = [&](Player& player, int round, int inBowl1, int amount) {
        game.CurrentRoundIndex = round;
        player.Resources[Resource::Power1] = inBowl1;
        return AnswerAtOnce(game, {.Kind = QuestionKind::AcceptPower, .PlayerId = player.Id, .Amount = amount})
            .has_value();
    };
    Player& zivav = game.Players[game.PlayerGuidsSorted[1]];
    EXPECT_TRUE(accepts(turn.player, 1, 1, 9));
    EXPECT_FALSE(accepts(turn.player, 3, 1, 1));
    EXPECT_TRUE(accepts(turn.player, 4, 0, 1));
    EXPECT_FALSE(accepts(turn.player, 5, 0, 1));
    EXPECT_FALSE(accepts(zivav, 0, 2, 3));
    EXPECT_TRUE(accepts(zivav, 0, 3, 3));

    const auto exchanges = [&](int ore, int credits, int missing, ResourceList price) {
        Player& player = turn.player;
        player.SpendPowerValue = 1;
        player.Resources[Resource::Ore] = ore;
        player.Resources[Resource::Credits] = credits;
        // Bowl 3 holds all the power there is, and in the cases below just as much as the price,
        // so all of it is at stake.
        player.Resources[Resource::Power1] = player.Resources[Resource::Power2] = 0;
        player.Resources[Resource::Power3] = missing;
        return AnswerAtOnce(
                   game, {.Kind = QuestionKind::ExchangeBeforeBuying, .PlayerId = player.Id, .Price = std::move(price)})
            ->Arguments;
    };
    constexpr int forOre = +Enumerated::Exch3pw1o;
    constexpr int forCredit = +Enumerated::Exch1pw1c;
    // For a price of 4 tokens, one exchange for ore stands in for three for credits. With a price
    // of 3, or with 2 ore at hand, credits alone are chosen.
    EXPECT_EQ(exchanges(1, 2, 4, {{Resource::PowerToken, 4}}), (std::vector{forOre, forCredit}));
    EXPECT_EQ(exchanges(1, 2, 3, {{Resource::PowerToken, 3}}), (std::vector{forCredit, forCredit, forCredit}));
    // The round brackets matter: they make four copies, where braces would make a list of two
    // numbers.
    EXPECT_EQ(exchanges(2, 2, 4, {{Resource::PowerToken, 4}}), std::vector(4, forCredit));
    // A price in ore calls for no exchange. The answer still has to exist, as the lambda reads its
    // arguments without asking.
    EXPECT_TRUE(exchanges(1, 2, 4, {{Resource::Ore, 4}}).empty());
}

}  // namespace
}  // namespace ulvar
