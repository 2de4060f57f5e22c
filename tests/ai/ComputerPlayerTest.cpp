/*
 * Checks how computer players are joined to the rules: moves become answers on a message manager,
 * random players draw from the game's own generator, and questions wait in a port until they are
 * taken. AnswerLog stands where the rules would be and keeps the latest answer as text, so that
 * each move can be compared with a short string. The other two tests change a FirstTurn game as
 * they go, so the order of their lines matters.
 */
#include "ai/ComputerPlayer.h"

#include <gmock/gmock.h>

#include "ai/RandomPlayer.h"
#include "tests/support/FirstTurn.h"

namespace ulvar {
namespace {

using testing::ThrowsMessage;

/// Writes down the answers that reach the rules.
class AnswerLog : public IUlvarMessageManager {
public:
    // Each answer overwrites the one before it. A move that sent two answers would show the
    // second.
    std::string last;

    void RequestCompleteBoolean(const Guid&, bool boolean, const Guid&) override { Log("boolean", {boolean}); }
    void RequestCompleteInteger(const Guid&, int integer, const Guid&) override { Log("integer", {integer}); }
    void RequestCompleteIntegerList(const Guid&, const std::vector<int>& list, const Guid&) override {
        Log("integers", list);
    }
    void RequestCompleteEnumList(const Guid&, const std::vector<Enumerated>& choices, const Guid&) override {
        last = "choices";
        for (Enumerated choice : choices) last += " " + NameOf(choice);
    }
    void RequestEndTurn(const Guid&, const Guid&) override { last = "end turn"; }

private:
    void Log(const char* kind, const std::vector<int>& values) {
        last = kind;
        for (int value : values) last += " " + std::to_string(value);
    }
};

TEST(ComputerPlayer, MovesBecomeAnswers) {
    const Game game;
    const Player player;
    AnswerLog port;
    // The log lives on between calls, so a move that sends nothing returns the text of the move
    // before it. This shows because neighbouring expectations differ.
    const auto answer = [&](MoveKind kind, std::vector<int> arguments = {}) {
        CallActualAction(game, player, {kind, 0, std::move(arguments)}, port);
        return port.last;
    };
    EXPECT_EQ(answer(MoveKind::RequestCompleteInteger, {7}), "integer 7");
    EXPECT_EQ(answer(MoveKind::RequestCompleteBoolean, {1}), "boolean 1");
    EXPECT_EQ(answer(MoveKind::RequestCompleteIntegerList, {12, 0}), "integers 12 0");
    EXPECT_EQ(answer(MoveKind::RequestCompleteEnumList), "choices");
    EXPECT_EQ(answer(MoveKind::RequestActionList, {+Enumerated::Exch1pw1c, +Enumerated::PlayerBuildResearchLab}),
              "choices Exch1pw1c PlayerBuildResearchLab");
    EXPECT_EQ(answer(MoveKind::RequestPowerAction, {+Enumerated::Act4pw2k}), "choices Act4pw2k");
    // From here on the kind alone settles the choice, and the arguments stay empty.
    EXPECT_EQ(answer(MoveKind::RequestBuildMine), "choices PlayerBuildMine");
    EXPECT_EQ(answer(MoveKind::RequestFormFederation), "choices PlayerFormFederation");
    EXPECT_EQ(answer(MoveKind::RequestBurnPower), "choices PlayerBurn");
    EXPECT_EQ(answer(MoveKind::RequestPass), "choices Pass");
    EXPECT_EQ(answer(MoveKind::RequestEndTurn), "choices EndTurn");
    EXPECT_THAT([&] { answer(MoveKind::None); }, ThrowsMessage<RulesError>("Don't recognize identifier: None"));
    // An integer answer can't do without its argument, and the missing element is reported by the
    // exception of the lookup.
    EXPECT_THROW(answer(MoveKind::RequestCompleteInteger), std::out_of_range);
}

TEST(ComputerPlayer, RandomOnesDrawOncePerDecision) {
    FirstTurn turn({Faction::Revorov, Faction::Zerid});
    RandomPlayer random;
    // A copy that is moved on by hand in step with the player's draws. It has to be taken before
    // the first decision.
    SubtractiveRandom expected = turn.game.RandGenerator;
    const auto decide = [&](QuestionKind kind) {
        return random.Decide(turn.game, {.Kind = kind, .PlayerId = turn.player.Id}).Arguments;
    };
    // One legal answer costs a draw all the same.
    EXPECT_EQ(decide(QuestionKind::UseBrainstoneAsTokenLost), std::vector<int>{0});
    expected.Next(1);
    // A draw of 0 means yes, which is the argument 1.
    EXPECT_EQ(decide(QuestionKind::Optional), std::vector<int>{expected.Next(2) == 0});
    // The copy isn't moved on here, so a draw for this question would show in the bids below.
    EXPECT_EQ(decide(QuestionKind::ExchangeBeforeBuying), std::vector<int>{});
    turn.game.FactionsForAuction = {Faction::Revorov, Faction::Zerid, Faction::Zivav};
    // One draw for each faction in the auction. Braces evaluate from left to right, which keeps
    // the draws in the order of the bids.
    const int bids[] = {expected.Next(10), expected.Next(10), expected.Next(10)};
    EXPECT_THAT(decide(QuestionKind::FactionBid), testing::ElementsAreArray(bids));
    // Comparing the generators also catches a draw whose result was thrown away.
    EXPECT_EQ(turn.game.RandGenerator, expected);
}

TEST(QuestionPort, GivesOutQuestionsInTheOrderTheRulesNeed) {
    FirstTurn turn({Faction::Revorov, Faction::Zerid});
    QuestionPort port(turn.game);
    const Guid& ada = turn.player.Id;
    const Guid& ben = turn.opponent.Id;
    port.InteractionPlayerTurn(ada);
    port.InteractionFactionBid(ada, {});
    port.InteractionFactionBid(ben, {});
    // The id fits the turn and the bid alike. That it was the bid shows further down, where
    // PlayerTurn is still left to take.
    EXPECT_EQ(port.TakeQuestion().PlayerId, ada);
    // What an answer raises comes before what was open already, and turns come last.
    port.InteractionEndTurn(ada);
    port.InteractionAcceptPower(ben, 3);
    EXPECT_EQ(port.TakeQuestion().Kind, QuestionKind::EndTurn);
    EXPECT_EQ(port.TakeQuestion().Amount, 3);
    EXPECT_EQ(port.TakeQuestion().PlayerId, ben);
    EXPECT_EQ(port.TakeQuestion().Kind, QuestionKind::PlayerTurn);
    EXPECT_THAT([&] { port.TakeQuestion(); }, ThrowsMessage<RulesError>("No Action to Do"));

    // A copy taken during an auction still needs the other bids.
    turn.game.GamePhase = GamePhase::FactionAuctionPhase;
    turn.game.AwaitingInputFromPlayers = {ben};
    // The port was emptied above, so this question is made from the game itself: its phase and the
    // players it waits for.
    const Question bid = port.TakeQuestion();
    EXPECT_EQ(bid.Kind, QuestionKind::FactionBid);
    EXPECT_EQ(bid.PlayerId, ben);
}

}  // namespace
}  // namespace ulvar
