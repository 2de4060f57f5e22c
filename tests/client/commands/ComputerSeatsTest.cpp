/*
 * Checks how the computer's seats answer: a question makes a player think on a copy of the game,
 * and the answer reaches the real board in a later frame. A Quitter takes its behaviour from the
 * fixture, where a test can have it look at the copy, throw or answer wrongly. The tests cover
 * what happens when thinking is dropped, fails or gives a wrong move, and whether a whole game of
 * computer seats comes out the same twice.
 */
#include "client/commands/core/ComputerSeats.h"

#include "ai/RandomPlayer.h"
#include "client/ports/game/Decisions.h"
#include "client/ports/game/Screen.h"
#include "rules/engine/AskAgain.h"
#include "rules/protocol/StoredGame.h"
#include "tests/client/support/GameTest.h"
#include "tests/support/FirstTurn.h"
#include "tests/support/NewGames.h"

#include <set>

namespace ulvar {
namespace {

/// The first turn of a game of two, and both seats are the computer's.
class ComputerSeatsTest : public GameTest {
protected:
    /// Passes as soon as it can.
    struct Quitter : ComputerPlayer {
        explicit Quitter(ComputerSeatsTest& owner) : test(owner) {}
        AIActionHolder Decide(Game& game, const Question& question) override {
            test.thinkers.insert(this);
            test.thought(game);
            // This is no answer to the question of the turn, and isWrong stays set, so the player
            // is wrong every time it is asked.
            if (test.isWrong) return {MoveKind::RequestCompleteInteger, 0, {-7}};
            if (question.Kind == QuestionKind::PlayerTurn) return {MoveKind::RequestPass};
            return RandomPlayer().Decide(game, question);
        }
        ComputerSeatsTest& test;
    };

    Game& Open() {
        FirstTurn start({Faction::Revorov, Faction::Zivav});
        for (auto& [id, player] : start.game.Players) player.IsAI = true;
        return Show(std::move(start.game), Guid::Empty, true);
    }
    // Hands the question straight to the seats, past the port, and always for seat 0.
    void Ask(QuestionKind kind = QuestionKind::PlayerTurn) { computer.Execute({.Kind = kind, .PlayerId = SeatId(0)}); }

    std::function<void(Game& copy)> thought = [](Game&) {};
    bool isWrong = false;
    std::set<const ComputerPlayer*> thinkers;
    ComputerSeats computer{[this](const Player&, StopWatch stopWatch) {
        watch = std::move(stopWatch);
        return std::make_shared<Quitter>(*this);
    }};
    StopWatch watch;
};

TEST_F(ComputerSeatsTest, ThinkOnACopyAndAnswerLater) {
    Game& game = Open();
    const std::string before = SaveGame(game);
    thought = [&](Game& copy) {
        EXPECT_NE(&copy, &game);
        copy.Players[SeatId(1)].factionAuctionEvaluation = {4, 2};
        copy.RandGenerator.Next(10);
    };
    Ask();
    EXPECT_EQ(SaveGame(game), before);
    loop.RunFrame();
    EXPECT_TRUE(game.Players[SeatId(0)].HasPassed);
    // The note made on the copy reaches the real game together with the move, though not before
    // the frame.
    EXPECT_EQ(game.Players[SeatId(1)].factionAuctionEvaluation, (std::vector{4, 2}));
}

TEST_F(ComputerSeatsTest, WhatIsThoughtInVainIsDropped) {
    Game& game = Open();
    Ask();
    computer.InitAIs();
    EXPECT_ANY_THROW(watch()) << "the player must not think on";
    loop.RunFrame();
    EXPECT_FALSE(game.Players[SeatId(0)].HasPassed);

    // A question that is put twice gets one answer.
    Ask();
    Ask();
    loop.RunFrame();
    EXPECT_TRUE(game.Players[SeatId(0)].HasPassed);
    EXPECT_LE(thinkers.size(), 3u) << "the first may be dropped before anybody thinks about it";
    EXPECT_TRUE(dispatcher.AreQueuesEmpty());
}

TEST_F(ComputerSeatsTest, WhoseAnswerIsOnItsWayIsNotAskedAgain) {
    const Game& game = Open();
    // Later questions, such as the other seat's turn, are thought about as usual, so only seat 0's
    // first turn counts as a failure.
    thought = [](const Game& copy) {
        const bool isFirstTurn = copy.AwaitingInputFromPlayers.front() == SeatId(0) &&
                                 copy.RoundDescription.ActionToComplete->Type == ActionType::PlayerTurn;
        EXPECT_FALSE(isFirstTurn);
    };
    port.RequestCompleteEnumList(SeatId(0), {Enumerated::Pass}, game.Id);
    port.InteractionPlayerTurn(SeatId(0));
    loop.RunFrame();
    EXPECT_NE(game.RoundDescription.ActionToComplete->Type, ActionType::PlayerTurn);
}

TEST_F(ComputerSeatsTest, WhoFindsNoMoveMakesAnyMove) {
    struct Dialog : ports::DialogPanelManager {
        void ShowMessage(const Message& message) override { text = message.Text; }
        QString text;
    } dialog;
    Game& game = Open();
    thought = [](Game&) { throw std::runtime_error("lost my thread"); };
    Ask();
    loop.RunFrame();
    EXPECT_NE(game.RoundDescription.ActionToComplete->Type, ActionType::PlayerTurn);
    EXPECT_TRUE(dialog.text.isEmpty());

    // For this question no substitute move comes about, so the failure has to be shown to the
    // user.
    Ask(QuestionKind::FormFederation);
    loop.RunFrame();
    EXPECT_FALSE(dialog.text.isEmpty()) << "nobody waits for ever without a word";
}

TEST_F(ComputerSeatsTest, WhoMakesAWrongMoveMakesAnother) {
    struct Screen : ports::MainGameScreenManager {
        void LoadInteraction(const GamePtr& game) override {
            // Closes the circle: the screen puts the open question again after a wrong move. As
            // the player is never right, the game can reach its end only by moves found without
            // it.
            GameLogicController::AskAgain(*game, game->AwaitingInputFromPlayers.at(0), MessageManager::Instance());
        }
    } screen;
    Game& game = Open();
    isWrong = true;
    Ask();
    loop.RunFor(10);
    EXPECT_TRUE(game.MetaGameInfos.GameEnded);
}

TEST_F(ComputerSeatsTest, AreAsStrongAsTheirNames) {
    ComputerSeats byName;
    Game& game = Open();
    Player& expert = game.Players[SeatId(0)];
    Player& hard = game.Players[SeatId(1)];
    expert.Name = "Orrin (Expert)";
    hard.Name = "Juno (Hard)";
    const std::size_t incomes[] = {expert.AdditionalIncomeActions.size(), hard.AdditionalIncomeActions.size()};
    // The second call must not add the income again, hence one more for the expert and none for
    // the other.
    for (int times = 0; times < 2; ++times) byName.InitAIs();
    EXPECT_EQ(expert.AdditionalIncomeActions.size(), incomes[0] + 1);
    EXPECT_EQ(hard.AdditionalIncomeActions.size(), incomes[1]);
}

TEST_F(ComputerSeatsTest, PlayTheSameGameAgain) {
    ComputerSeats byName;
    const auto play = [&] {
        Game& game = Show(ReadyToStart(SettingsFor(4)), Guid::Empty, true);
        // The seats have to be ready before StartGame puts the first questions through the port.
        byName.InitAIs();
        GameLogicController::StartGame(game, port);
        while (!game.MetaGameInfos.GameEnded) loop.RunFrame();
        // One more frame, so that anything left over from the end of the game is carried out or
        // shows up in the next check.
        loop.RunFrame();
        EXPECT_TRUE(dispatcher.AreQueuesEmpty());
        return SaveGame(game);
    };
    EXPECT_EQ(play(), play());
}

}  // namespace
}  // namespace ulvar
