/*
 * Plays whole games against computers while the person keeps interrupting them, and expects every
 * game to end in a consistent state. One loop in PlayToEnd runs frames and in each either
 * interrupts or answers the question on screen. Interrupting means taking back, leaving for the
 * menu or loading the undo point; whatever is loaded goes through the dispatcher to PutOnScreen. A
 * second fixture repeats this with computers that think in other threads.
 */
#include "ai/QuestionPort.h"
#include "ai/RandomPlayer.h"
#include "client/commands/core/ComputerSeats.h"
#include "client/commands/core/EngineCommands.h"
#include "client/game/screen/MainGameScreenManager.h"
#include "client/ports/board/Board.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/menu/Start.h"
#include "rules/engine/Consistency.h"
#include "rules/protocol/StoredGame.h"
#include "tests/client/support/GameTest.h"
#include "tests/support/NewGames.h"

#include <random>
#include <thread>

namespace ulvar {
namespace {

/// A person plays against three computers, and takes moves back, leaves and loads the game whenever they like.
class InterruptedGamesTest : public GameTest {
protected:
    using GameTest::GameTest;

    /// Has random numbers of its own, since it thinks on copies.
    struct Opponent : ComputerPlayer {
        AIActionHolder Decide(Game& game, const Question& question) override {
            game.RandGenerator = SubtractiveRandom(++decisions);
            return player.Decide(game, question);
        }
        RandomPlayer player;
        int decisions = 0;
    };
    // Stands in for an animation: the promise stays open for 0.03 of the loop's time, so that an
    // interruption can fall into the middle of it.
    static Promise<> SomeFrames() {
        Deferred<> over;
        FrameLoop::Instance().After(0.03, nullptr, [over] { over.Resolve(); });
        return over;
    }
    struct Board : ports::MapViewController {
        Promise<> AnimatePlaceStructure(Coordinate, Structure) override { return SomeFrames(); }
    };
    struct ScreenChanges : ports::TransitionQueueManager {
        Promise<> Play(const QString&) override { return SomeFrames(); }
    };
    struct Menu : ports::MenuScreenManager {
        void FullyLoaded(bool) override { isOpen = true; }
        bool isOpen = false;
    };
    struct Dialog : ports::YesNoActionPanelManager {
        /// Whoever leaves in the middle of a turn means it.
        Promise<bool> Show(const Question&) override { return Resolved(true); }
    };
    Promise<> PutOnScreen(const GamePtr& game) {
        // Removes the whole entry, as setting a game under a held guid would keep the old one's
        // other fields. The entry's pointer goes with it, so the caller must hold the game by a
        // pointer of its own.
        games.Games.erase(game->Id);
        games.SetCurrentGameGuid(Guid::Empty);
        GameData& entry = games.SetGame(game);
        // The entry is filled in before the game becomes current, so that whoever reacts to the
        // change already finds who plays where.
        entry.IsLocal = true;
        entry.LocalPlayers = {person};
        entry.AiPlayers = game->PlayerGuidsSorted;
        std::erase(entry.AiPlayers, person);
        games.SetCurrentGameGuid(game->Id);
        return screen.InitGameScreen().Done([=, this] {
            // A game that has not begun is started by the engine. One that is under way has to ask
            // its pending question again instead.
            if (game->GamePhase == GamePhase::StartPhase) return GameLogicController::StartGame(*game, port);
            screen.SetResetPoint(false);
            screen.LoadInteraction(game);
        });
    }

    void Load(const GamePtr& game) {
        struct Command : ICommand {
            explicit Command(std::function<Promise<>()> work) : run(std::move(work)) {}
            Promise<> Execute() override { return run(); }
            std::function<Promise<>()> run;
        };
        // The lambda copies the pointer, which keeps the game alive until the command runs and
        // PutOnScreen has erased the entry.
        dispatcher.TryDisplay(std::make_shared<Command>([=, this] { return PutOnScreen(game); }));
    }

    /// The question that the person sees now.
    std::optional<Question> Asked() {
        // The cast gives null both when there is no interaction and when it is of another kind,
        // and then nothing is asked.
        const auto* command = dynamic_cast<const InteractionCommand*>(dispatcher.CurrentInteraction().get());
        if (!command || command->PlayerId != person) return {};
        QuestionPort questions(*games.CurrentGame().Data);
        command->AskOn(questions);
        return questions.TakeQuestion();
    }

    // Choices run from 0 to 5: 0 to 3 take back, 4 leaves, and 5 loads a copy of the undo point,
    // or does nothing if there is none.
    void Interrupt(int choice) {
        if (choice < 4) return TakeBack();
        if (choice == 4) return screen.ToMainMenuClicked();
        if (choice == 5 && screen.LastStadium()) {
            Load(CopyToPlayOn(*screen.LastStadium()));
        }
    }

    void TakeBack() {
        if (!screen.CanUndo()) return;
        // Written down before the click, because the undo point may be another one afterwards.
        const std::string before = SaveGame(*screen.LastStadium());
        // Holding the old game keeps its address in use, so a different pointer below really means
        // a different game.
        const GamePtr undone = games.CurrentGame().Data;
        screen.OnUndoClicked();
        const GameData* current = nullptr;
        do {
            loop.RunFrame();
            current = games.CurrentGameOrNull();
        } while (current && current->Data == undone);
        // Who was about to leave has left.
        if (!current) return;
        EXPECT_EQ(SaveGame(*current->Data), before);
        timesUndone++;
    }

    void PlayToEnd(unsigned seed) {
        // Without the 1, seeds 0 and 1 would give the same numbers, since minstd_rand turns a seed
        // of 0 into 1.
        std::minstd_rand random(seed + 1);
        // Seeds 0, 1 and 2 give two, three and four players, and so on in turn.
        GameLogicController::NewGameSettings settings = SettingsFor(2 + static_cast<int>(seed % 3));
        settings.RandomSeed = static_cast<int>(seed) + 1;
        settings.OptionalRules[+OptionalRuleOptions::LastPlayerRotatesTiles] = seed % 2 == 0;
        settings.OptionalRules[+OptionalRuleOptions::FactionAuction] = seed % 5 == 0;
        const auto game = std::make_shared<Game>(ReadyToStart(settings));
        // This flags the person too; it is AiPlayers in PutOnScreen that leaves the person out.
        for (auto& [id, player] : game->Players) player.IsAI = true;
        PutOnScreen(game);

        RandomPlayer me;
        for (int frame = 0;; ++frame) {
            ASSERT_LT(frame, 1'000'000) << "the game stands still";
            loop.RunFrame();
            std::this_thread::sleep_for(timeToThink);
            // Reading the flag also clears it, so each arrival in the menu loads the game once.
            if (std::exchange(menu.isOpen, false)) {
                timesLeft++;
                Load(games.Games.at(settings.GameId).Data);
            }
            GameData* current = games.CurrentGameOrNull();
            // No game is current between leaving and loading, and there is nothing to answer or
            // interrupt.
            if (!current) continue;
            if (current->Data->MetaGameInfos.GameEnded) return CheckConsistency(*current->Data);
            if (random() % 40 == 0) {
                Interrupt(static_cast<int>(random() % 6));
            } else if (const auto question = Asked()) {
                Answer(*current->Data, *question, me, port);
            }
        }
    }

    void PlayGames(unsigned number) {
        int failures = 0;
        QObject::connect(&dispatcher, &Dispatcher::commandFailed, [&] { failures++; });
        for (unsigned seed = 0; seed < number; ++seed) {
            SCOPED_TRACE(seed);
            PlayToEnd(seed);
            // Lets what is still running come to its end before the queues are checked and the
            // next game begins.
            loop.RunFor(1);
            EXPECT_TRUE(dispatcher.AreQueuesEmpty());
            ASSERT_EQ(failures, 0);
        }
    }

    const Guid person = SeatId(1);
    /// In every frame. Without it, whoever interrupts all the time would never get an answer from another thread.
    std::chrono::microseconds timeToThink{0};
    Board board;
    // Takes the board by reference, so it has to stay below it.
    MainGameScreenManager screen{board};
    ComputerSeats computer{[](const Player&, const StopWatch&) { return std::make_shared<Opponent>(); }};
    ScreenChanges changes;
    Menu menu;
    Dialog dialog;
    int timesUndone = 0;
    int timesLeft = 0;
};

TEST_F(InterruptedGamesTest, ComeToTheirEndAllTheSame) {
    PlayGames(200);
    // Makes sure that the random choices really led to interruptions, on average more than one of
    // each kind per game.
    EXPECT_GT(timesUndone, 200);
    EXPECT_GT(timesLeft, 200);
}

/// The computers think in threads of their own, and some answers come too late.
class ThreadedGamesTest : public InterruptedGamesTest {
protected:
    ThreadedGamesTest() : InterruptedGamesTest(2) { timeToThink = std::chrono::microseconds(50); }
};

TEST_F(ThreadedGamesTest, TakeNoLateAnswers) { PlayGames(10); }

}  // namespace
}  // namespace ulvar
