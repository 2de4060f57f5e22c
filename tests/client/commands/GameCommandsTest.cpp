/*
 * Plays whole games through the commands that start, load, save, leave, give up and replay them.
 * Local games run on a real game screen with a temporary folder as their disk, and the test
 * answers the questions that collect in seats.Asked. Online games are played on a table of host
 * and clients first, then rebuilt from what the host stored and shown on the screen. The checks
 * mostly compare the game on screen with its undo point or with the table's state, so time has to
 * run long enough for the shown moves to end.
 */
#include "client/commands/core/Lifecycle.h"

#include "ai/QuestionPort.h"
#include "ai/RandomPlayer.h"
#include "client/commands/lifecycle/SavedGames.h"
#include "client/game/screen/MainGameScreenManager.h"
#include "client/menu/games/RunningGamesManager.h"
#include "client/ports/board/Board.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/game/History.h"
#include "client/ports/identity/People.h"
#include "client/ports/menu/Games.h"
#include "client/ports/menu/Start.h"
#include "rules/engine/AskAgain.h"
#include "rules/engine/RecordedGame.h"
#include "rules/protocol/AnswerSignals.h"
#include "rules/protocol/GameMessages.h"
#include "rules/protocol/StoredGame.h"
#include "tests/client/support/GameTest.h"
#include "tests/client/support/PlatformStandIn.h"
#include "tests/client/support/RandomPerson.h"
#include "tests/support/NewGames.h"
#include "tests/support/platform/OnlineTable.h"

#include <QGuiApplication>
#include <QScopedValueRollback>
#include <QTemporaryDir>

namespace ulvar {
namespace {

/// A person plays against two computers. Everybody's questions wait until the test has them answered at random.
class GameCommandsTest : public GameTest {
protected:
    // PreLoaded marks the menu as shown and nothing here takes that back, so it counts as shown
    // for the rest of the test.
    struct Menu : ports::MenuScreenManager {
        Promise<> RunningClicked(const Guid&) override { return isOnRunningGames = true, Resolved(); }
        Promise<> ReloadGame(const Guid& gameId, bool) override { return loaded = gameId, Resolved(); }
        void PreLoaded() override { isShown = true; }
        bool Shown() const override { return isShown; }
        bool isShown = false;
        bool isOnRunningGames = false;
        Guid loaded;
    };
    struct Blocker : ports::LoadingBlockerManager {
        void ShowBlock(const QString&) override { isShown = true; }
        void HideBlock() override { isShown = false; }
        bool isShown = false;
    };

    // Seats 0 and 2 belong to computers, seat 1 to the person. The id comes from the settings and
    // is the same at each start, so a game started again is saved under the same name.
    void StartLocalGame(int seed) {
        const GameLogicController::NewGameSettings settings = SettingsFor(3);
        Lifecycle::NewGame order{.Local = true,
                                 .GameType = GameType::Local,
                                 .AiPlayers = {SeatId(0), SeatId(2)},
                                 .PlayerIdNamePics = settings.SortedPlayerNamePairs,
                                 .LocalPlayers = {SeatId(1)},
                                 .GameId = settings.GameId,
                                 .TurnTimeInMinutes = 3600};
        order.PlayerIdNamePics[0].Name = "Juno (Hard)";
        order.PlayerIdNamePics[1].Name = "Ann (mum)";
        order.PlayerIdNamePics[2].Name = "Somebody";
        UlvarAdditionalData rules;
        rules.RandomSeed = seed;
        rules.OptionalRules = settings.OptionalRules;
        rules.NumSectors = settings.NumSectors;
        order.AdditionalGameData = std::make_shared<UlvarAdditionalData>(rules);
        Lifecycle::DisplayStartGame(order);
        // The start is a command as well, so it needs some frames before the first question is
        // out.
        loop.RunFor(0.2);
    }
    // Needs a current game; after leaving one, check CurrentGameOrNull instead.
    Game& OnScreen() { return *games.CurrentGame().Data; }
    void AnswerOne() {
        // Copied, because answering can add further questions to the list while this one is still
        // in use.
        const Question question = seats.Asked.back();
        Answer(OnScreen(), question, player, port);
        loop.RunFor(0.1);
    }
    /// As if the program had ended, however that came.
    void ForgetEverything() {
        // The files on the disk stay, so whatever comes back afterwards was read from them.
        games.SetCurrentGameGuid(Guid::Empty);
        games.Games.clear();
        seats.Asked.clear();
    }

    // The order of these members matters: saved needs the folder's path and screen needs the
    // board. They are destroyed in reverse, so the folder goes after its users.
    const QTemporaryDir disk;
    SavedGames saved{disk.path()};
    ports::MapViewController board;
    MainGameScreenManager screen{board};
    Menu menu;
    Blocker blocker;
    RandomPlayer player;
};

TEST_F(GameCommandsTest, WhoeverComesBackIsAskedTheSame) {
    StartLocalGame(5);
    ASSERT_FALSE(seats.Asked.empty());
    std::set<QuestionKind> kinds;
    // After each load one to three answers follow: one if answers % 3 is 0, three if it is 2. So
    // the program ends at varying distances from the undo point.
    for (int answers = 0; answers < 40; ++answers) {
        SCOPED_TRACE(answers);
        const std::string undoPoint = SaveGame(*screen.LastStadium());
        const std::vector<Guid> computers = games.CurrentGame().AiPlayers;

        ForgetEverything();
        // The test itself saves nothing; the file was written while the game was played. Without
        // one, value(0) would return an empty name.
        const QString name = saved.Names().value(0);
        Lifecycle::DisplayReloadGame(saved.Load(name), true);
        loop.RunFor(0.2);
        // Loading leads back to the undo point, so answers given after it are not part of the
        // game.
        ASSERT_EQ(SaveGame(OnScreen()), undoPoint);
        EXPECT_EQ(games.CurrentGame().AiPlayers, computers);
        EXPECT_EQ(games.CurrentGame().LocalPlayers, std::vector{SeatId(1)});
        ASSERT_FALSE(seats.Asked.empty());
        // Puts the open question a second time, straight from the rules, to compare it with the
        // one that the loaded game has asked.
        QuestionPort questions(OnScreen());
        GameLogicController::AskAgain(OnScreen(), seats.Asked.back().PlayerId, questions);
        EXPECT_EQ(questions.TakeQuestion().Kind, seats.Asked.back().Kind);
        kinds.insert(seats.Asked.back().Kind);

        // The turn goes on beyond the undo point.
        for (int i = 0; i <= answers % 3; ++i) AnswerOne();
    }
    // Guards the test itself: if the same few questions came up again and again, the loop would
    // show little.
    EXPECT_GE(kinds.size(), 4u);
}

TEST_F(GameCommandsTest, OnlyTheGameOnScreenIsSaved) {
    StartLocalGame(5);
    EXPECT_EQ(OnScreen().MetaGameInfos.InitialGameLogicVersion, GameLogicController::GameLibraryVersion);
    screen.SaveLocalGame();
    const QStringList first = saved.Names();
    ASSERT_EQ(first.size(), 1);
    // Removed so that a name found further down must have been written later.
    saved.Remove(first[0]);

    // The undo point of the first game is still there.
    GameData& second = games.SetGame(std::make_shared<Game>(ReadyToStart(SettingsFor(2))));
    // The id changes after SetGame, so the game is entered under its new id by hand before it
    // becomes the current one.
    second.Data->Id = {7, 7};
    games.Games[{7, 7}] = {.Data = second.Data, .IsLocal = true};
    games.SetCurrentGameGuid({7, 7});
    screen.SaveLocalGame();
    // The undo point belongs to the first game while the second is current, so neither of them may
    // be written.
    EXPECT_EQ(saved.Names(), QStringList());

    StartLocalGame(5);
    screen.SaveLocalGame();
    // The copy lies beside the game under a name of its own, and the game keeps the name it had
    // before.
    screen.SaveGameCopy();
    ASSERT_EQ(saved.Names().size(), 2);
    EXPECT_TRUE(saved.Names().contains(first[0]));
    // Names follow from the id inside the file, so the copy has to carry a new id in its content
    // too.
    for (const QString& name : saved.Names()) EXPECT_EQ(SavedGames::NameOf(saved.Load(name)->Id), name);
}

TEST_F(GameCommandsTest, ALocalGameIsSavedHoweverPeopleLeaveIt) {
    const std::function<void()> waysOut[]{[this] { screen.ToMainMenuClicked(); },
                                          [] {
                                              Lifecycle::RequestChangeGame({9, 9});
                                          },
                                          Lifecycle::RestartApp};
    for (const auto& leave : waysOut) {
        StartLocalGame(5);
        AnswerOne();
        const QString name = SavedGames::NameOf(OnScreen().Id);
        // Taken before leaving, since the game is no longer on the screen afterwards.
        const std::string undoPoint = SaveGame(*screen.LastStadium());
        // Playing has already written this file. Once it is gone, only leaving can bring it back.
        saved.Remove(name);
        leave();
        loop.RunFor(0.5);
        EXPECT_EQ(games.CurrentGameOrNull(), nullptr);
        ASSERT_TRUE(saved.Names().contains(name));
        EXPECT_EQ(SaveGame(*saved.Load(name)), undoPoint);
    }
}

TEST_F(GameCommandsTest, AGameThatTheDiskRefusesGoesOnUntilTheProgramEnds) {
    struct Notices : ports::NotificationsManager {
        void NewNotification(const QString&, std::function<void()>) override { count++; }
        int count = 0;
    } notices;
    RunningGamesManager list;
    // A plain file takes the name of the folder for saved games, so nothing can be written there.
    QFile obstacle(disk.filePath("games"));
    ASSERT_TRUE(obstacle.open(QFile::WriteOnly));
    StartLocalGame(5);
    while (notices.count == 0) AnswerOne();
    // A computer's answers may already bring the failure to light, but the notice waits until the
    // person can act.
    EXPECT_TRUE(screen.CanUndo() || seats.Asked.back().PlayerId == SeatId(1)) << "people hear of it in their turn";

    const std::string undoPoint = SaveGame(*screen.LastStadium());
    const Guid id = OnScreen().Id;
    // Goes round twice: a game that was kept in memory and opened again has to survive being left
    // once more.
    for (int times = 0; times < 2; ++times) {
        screen.ToMainMenuClicked();
        loop.RunFor(0.2);
        list.OpenAt({});
        // There is no file to list, so this one row comes from the game in memory.
        ASSERT_EQ(list.Games()->rowCount(), 1);
        list.open(SavedGames::NameOf(id));
        loop.RunFor(0.2);
        EXPECT_EQ(SaveGame(OnScreen()), undoPoint);
    }

    screen.ToMainMenuClicked();
    loop.RunFor(0.2);
    // The disk accepts files from here on, and the end of the program is the last occasion to
    // write the game.
    obstacle.remove();
    // Qt declares aboutToQuit as a private signal, so it is called by name instead of being
    // emitted.
    QMetaObject::invokeMethod(qGuiApp, "aboutToQuit");
    EXPECT_EQ(SaveGame(*saved.Load(SavedGames::NameOf(id))), undoPoint);
}

TEST_F(GameCommandsTest, AGameThatCannotBeLoadedEndsInTheMenu) {
    StartLocalGame(5);
    Lifecycle::RequestChangeGame({9, 9});
    // Nothing can supply a game with this id. The running game has been left by then, so the way
    // ends in the list of running games, with the blocker taken away.
    loop.RunFor(0.5);
    EXPECT_TRUE(menu.isOnRunningGames);
    EXPECT_FALSE(blocker.isShown);
    EXPECT_EQ(games.CurrentGameOrNull(), nullptr);

    StartLocalGame(6);
    // The failed change must not stand in the way of the next start.
    EXPECT_FALSE(seats.Asked.empty());

    // A game was found while somebody was on the way to the menu.
    screen.EndGame(false, MenuTab::Count);
    // The game has ended by now, so the menu is asked to load the other one, and the blocker must
    // not stay over it.
    Lifecycle::RequestChangeGame({9, 9});
    loop.RunFor(0.5);
    EXPECT_EQ(menu.loaded, Guid(9, 9));
    EXPECT_FALSE(blocker.isShown);
}

// Says yes at once, so giving up goes ahead without a click on the dialog.
struct Agreement : ports::YesNoActionPanelManager {
    Promise<bool> Show(const Question&) override { return Resolved(true); }
};

TEST_F(GameCommandsTest, GivingUpEndsALocalGame) {
    Agreement dialog;
    StartLocalGame(5);
    screen.SurrenderClicked();
    loop.RunFor(0.2);
    EXPECT_TRUE(OnScreen().MetaGameInfos.GameEnded);
    EXPECT_TRUE(OnScreen().Players[SeatId(1)].DroppedOut);
}

// Makes the user the table's creator, whose client OnlineGame waits for.
struct Account : ports::HalvexIdentityManager {
    Guid HalvexId() const override { return Creator().Id; }
};

/// The user is awaited. The last of the others' moves, which are shown again, already puts the question.
GamePtr OnlineGame() {
    Table table(2, 0, 1);
    const OnlineClient& person = table.ClientOf(Creator().Id);
    // Plays at least ten turns and then goes on until the user is awaited. The condition is
    // checked before each turn, so the game stops at the user's question.
    for (int turn = 0; turn < 10 || !person.IsAwaited(); ++turn) {
        table.PlayTurn();
        table.Deliver();
    }
    // The table ends with this function. The caller gets a game rebuilt from the host's record.
    return std::make_shared<Game>(RebuildGame(table.host.Stored(), PlatformTime));
}

TEST_F(GameCommandsTest, AGameCanBeGivenUpWhileTheOthersMovesAreShown) {
    const Account account;
    Agreement dialog;
    PlatformStandIn platform;
    platform.Accept(GameCalls::ArchiveGame, GameCalls::RequestGameMessages);
    std::vector<Guid> givenUp;
    platform.On(GameCalls::SurrenderGame, [&](const GuidSignal& game) {
        givenUp.push_back(game.Guid);
        return Resolved(GameCommandReplySignal());
    });
    const GamePtr stored = OnlineGame();
    Lifecycle::DisplayReloadGame(stored, false);
    loop.RunFor(0.5);
    // If the moves had already been shown by now, the rest of the test would prove nothing about
    // giving up in between.
    ASSERT_TRUE(screen.Reloading());
    screen.SurrenderClicked();
    loop.RunFor(1);
    // Exactly one signal may go out, with the id of the game that was left.
    EXPECT_EQ(givenUp, std::vector{stored->Id});
    EXPECT_EQ(games.CurrentGameOrNull(), nullptr);
}

TEST_F(GameCommandsTest, AGameThatIsLoadedAnewWhileMovesAreShownShowsThemOnce) {
    const Account account;
    const GamePtr stored = OnlineGame();
    int failures = 0;
    QObject::connect(&dispatcher, &Dispatcher::commandFailed, [&] { failures++; });
    // The second load cuts the first short after half a second and then has a minute to finish.
    // Moves left over from the first would show up as failures or as a different game.
    for (const double seconds : {0.5, 60.0}) {
        Lifecycle::DisplayReloadGame(stored, false);
        loop.RunFor(seconds);
    }
    EXPECT_EQ(failures, 0);
    EXPECT_TRUE(LooksTheSame(OnScreen(), *stored));
}

TEST_F(GameCommandsTest, MovesThatAreShownAgainGiveNobodyMoreTime) {
    const Account account;
    struct Thinker : ports::AIHolder {
        bool AlwaysAI() const override { return true; }
        void Execute(const Question&) override {
            // Lets the queue run while old moves are shown. The first question after that pauses
            // it, like a question that stays open.
            Dispatcher::Instance().SetMessagePlaybackPause(!ports::GameScreen().Reloading());
        }
    } thinker;
    // All bid at once in an auction, and one has done so.
    Table table(3, 0, 4);
    const Game& there = table.host.State();
    // Plays on until all three players are awaited at the same time.
    while (there.AwaitingInputFromPlayers.size() < 3) {
        table.PlayTurn();
        table.Deliver();
    }
    table.clients.back()->PlayTurn();
    // Puts the clock 20 * 60 = 1200 minutes, or 20 hours, ahead of the moves. If showing them
    // again counted time from now, due times and quotas would differ clearly. The old time returns
    // at the end of the scope.
    const QScopedValueRollback later(platformTime, platformTime + TimeSpan::FromMinutes(20 * 60));
    for (const bool hasNews : {false, true}) {
        NotifyGameTurnTimeInfo times(there.MetaGameInfos.PlayerTurnTimeQuotas, there.MetaGameInfos.PlayerDueTimes,
                                     there.CurrentPlayer);
        Lifecycle::DisplayReloadGame(std::make_shared<Game>(RebuildGame(table.host.Stored(), PlatformTime)), false);
        loop.RunFor(0.5);
        times.GameId = there.Id;
        if (hasNews) {
            // The news comes half a second after loading began and changes the user's due time.
            // Moves shown after it must not put the old time back.
            times.PlayerDueTimes->Set(Creator().Id, PlatformTime());
            messages.HandleMessage(times, false);
        }
        loop.RunFor(60);
        ASSERT_TRUE(dispatcher.IsPaused()) << "the question may stay open for long";
        EXPECT_EQ(OnScreen().MetaGameInfos.PlayerDueTimes, *times.PlayerDueTimes);
        EXPECT_EQ(OnScreen().MetaGameInfos.PlayerTurnTimeQuotas, *times.Quotas);
        // The thinker has paused the dispatcher, and the next round of the loop needs it running.
        dispatcher.SetMessagePlaybackPause(false);
    }
}

TEST_F(GameCommandsTest, DevelopersSeeTheLastTurnOfAnyGame) {
    // It has been shown before, and the account doesn't play.
    const GamePtr stored = OnlineGame();
    Lifecycle::DisplayLastTurnOf(stored);
    loop.RunFor(0.5);
    // Half a second in, the last turn is still being shown, so the screen lags behind the stored
    // game.
    EXPECT_FALSE(LooksTheSame(OnScreen(), *stored));
    loop.RunFor(60);
    EXPECT_TRUE(LooksTheSame(OnScreen(), *stored));
}

TEST_F(GameCommandsTest, AnOnlineGameGoesOnWhenGivingUpFails) {
    const Account account;
    Agreement dialog;
    Table table(2, 0, 1);
    struct Downloads : ports::GameByTurnstepDownloader {
        explicit Downloads(Table& table) : table(table) {}
        // Returns the game as the host knows it, which has not heard of anybody giving up.
        Promise<GamePtr> GetGame(const Guid&) override {
            return Resolved(std::make_shared<Game>(RebuildGame(table.host.Stored(), PlatformTime)));
        }
        Table& table;
    } downloads(table);
    PlatformStandIn platform;
    platform.Accept(GameCalls::RequestGameMessages);
    // Left open, so the test can look at the game before the platform has replied.
    const Deferred<GameCommandReplySignal> answer;
    platform.On(GameCalls::SurrenderGame, [&](const GuidSignal&) { return answer; });
    Lifecycle::DisplayReloadGame(std::make_shared<Game>(RebuildGame(table.host.Stored(), PlatformTime)), false);
    loop.RunFor(30);
    screen.SurrenderClicked();
    loop.RunFor(1);
    // The screen shows the end at once, without waiting for the reply.
    EXPECT_TRUE(OnScreen().MetaGameInfos.GameEnded);
    answer.Reject();
    loop.RunFor(30);
    // After the rejection the game is back in the host's state and goes on.
    EXPECT_FALSE(OnScreen().MetaGameInfos.GameEnded);
}

TEST_F(GameCommandsTest, AnswersThatWereNotSentAreNoPartOfALoadedGame) {
    const Account account;
    const GamePtr stored = OnlineGame();
    // This answer is not part of the stored game, which still awaits the user. If it outlived the
    // load, the same question could be answered twice.
    games.SetGame(stored).Unsent = {std::make_shared<RequestCompleteBooleanSignal>(stored->Id, true)};
    Lifecycle::DisplayReloadGame(stored, false);
    loop.RunFor(30);
    EXPECT_FALSE(screen.Reloading());
    EXPECT_TRUE(Contains(OnScreen().AwaitingInputFromPlayers, account.HalvexId()));
    EXPECT_TRUE(games.CurrentGame().Unsent.empty());
}

TEST_F(GameCommandsTest, AReplayEndsAsTheGameDid) {
    struct Controls : ports::ReplayManager {
        bool Playing() const override { return isPlaying; }
        void SetPlaying(bool playing) override { isPlaying = playing; }
        bool isPlaying = false;
    } controls;
    Table table(2, 1, 4);
    // Goes on until PlayTurn returns false. Deliver comes first, so the clients are up to date
    // before each turn, including the first.
    do {
        table.Deliver();
    } while (table.PlayTurn());
    const Game& played = table.host.State();
    const GameReplayData record = RecordOf(table.host);
    // Older records lack the game's id where nobody else had to hear of an answer.
    const Guid person = table.clients.front()->Account();
    // Changes the first step only. The record is const, but its messages are reached through
    // pointers and can be changed.
    for (const auto& message : record.TurnSteps->front().Actions)
        if (message->SentFromHalvexId == person) message->GameId = Guid::Empty;

    Lifecycle::DisplayReplayGame(record);
    loop.RunFor(1);
    controls.isPlaying = false;
    loop.RunFor(1);
    // Pairs compare the turn step first and the action second, so a later step counts as further
    // even if its action index is smaller.
    const auto position = [&] { return std::pair(controls.TurnStepIndex, controls.ActionIndex); };
    const auto paused = position();
    EXPECT_LT(controls.TurnStepIndex, static_cast<int>(record.TurnSteps->size()));
    // Called while playback is paused, and the replay still has to move on from where it stood.
    Lifecycle::InteractionAdvanceReplay();
    loop.RunFor(0.5);
    EXPECT_GT(position(), paused);

    // Twice by mistake.
    controls.isPlaying = true;
    // Both calls act on one replay. If they ran it side by side, actions could be applied twice
    // and the end would differ from the played game.
    Lifecycle::InteractionAdvanceReplay();
    Lifecycle::InteractionAdvanceReplay();
    loop.RunFor(60);
    EXPECT_EQ(controls.TurnStepIndex, static_cast<int>(record.TurnSteps->size()));
    EXPECT_TRUE(OnScreen().MetaGameInfos.GameEnded);
    EXPECT_EQ(OnScreen().Map, played.Map);
    for (const auto& [id, seat] : played.Players) EXPECT_EQ(OnScreen().Players[id].ScoreDetail, seat.ScoreDetail);
}

TEST_F(GameCommandsTest, AReplayKnowsWhomTheComputerPlayed) {
    struct Controls : ports::ReplayManager {
        // Playback can't be paused here, so each replay runs through to its end.
        bool Playing() const override { return true; }
    } controls;
    // One player gives up in round seed % 6. Seeds 19 to 24 give rounds 1, 2, 3, 4, 5 and 0, so
    // each of these is covered once, with and without a computer at the table from the start.
    for (int seed = 19; seed < 25; ++seed) {
        SCOPED_TRACE(seed);
        Table table(3, seed % 2, seed);
        const Game& played = table.host.State();
        const Guid leaver = table.clients.back()->Account();
        // Deliver stands in the loop's last part, so it also runs after the continue below. The
        // state is held by reference and shows each move at once.
        for (; !played.MetaGameInfos.GameEnded; table.Deliver()) {
            // The round lasts for many turns. Asking for IsAI keeps the player from giving up
            // again once the computer has taken over the seat.
            if (played.CurrentRoundIndex == seed % 6 && !played.Players[leaver].IsAI) table.host.Surrender(leaver);
            // People move only when no computer has a turn left.
            if (table.host.PlayComputerTurn()) continue;
            for (const auto& client : table.clients) {
                if (!played.Players[client->Account()].IsAI && client->IsAwaited()) client->PlayTurn();
            }
        }
        Lifecycle::DisplayReplayGame(RecordOf(table.host));
        loop.RunFor(60);
        EXPECT_TRUE(OnScreen().MetaGameInfos.GameEnded);
        EXPECT_TRUE(LooksTheSame(OnScreen(), played));
        // Leaves no game on the screen, so the next seed starts afresh.
        games.SetCurrentGameGuid(Guid::Empty);
    }
}

}  // namespace
}  // namespace ulvar
