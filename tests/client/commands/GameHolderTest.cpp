/*
 * Checks what the holder of open games does when the game on screen changes, and how replies given
 * in advance are used up. The tests on games put a game into the shared `games` under a guid, make
 * that guid current and then move on to another one. What is left under the old guid depends on
 * whether the game is local, has an undo point, lies on the disk or has moves that are still
 * pending. The flag in `messages` follows the current game along the way.
 */
#include "client/commands/core/GameHolder.h"

#include "client/commands/core/EngineCommands.h"
#include "client/commands/lifecycle/SavedGames.h"
#include "client/ports/game/Screen.h"
#include "client/ports/menu/Games.h"
#include "client/ports/online/Platform.h"
#include "tests/client/support/GameTest.h"
#include "tests/support/NewGames.h"

#include <QTemporaryDir>

namespace ulvar {
namespace {

class GameHolderTest : public GameTest {
protected:
    struct Screen : ports::MainGameScreenManager {
        GamePtr LastStadium() const override { return undoPoint; }
        GamePtr undoPoint;
    };

    // Opening an id that is already held replaces the game but keeps the rest of its entry, so the
    // loops below can open the same id again and again.
    GamePtr Open(const Guid& id, bool isLocal) {
        const auto game = std::make_shared<Game>(ReadyToStart(SettingsFor(2)));
        game->Id = id;
        games.SetGame(game).IsLocal = isLocal;
        return game;
    }

    const Guid local{1, 1};
    const Guid online{1, 2};
    Screen screen;
};

TEST_F(GameHolderTest, TheGameOnScreen) {
    // As long as no guid is chosen, asking for the game throws, while messages count as those of a
    // local game.
    EXPECT_THROW(games.CurrentGame(), std::runtime_error);
    EXPECT_TRUE(messages.CurrentGameIsLocal);

    const GamePtr game = Open(online, false);
    games.SetCurrentGameGuid(online);
    EXPECT_EQ(games.CurrentGame().Data, game);
    EXPECT_FALSE(messages.CurrentGameIsLocal);

    games.CurrentGame().LocalPlayers = {SeatId(0)};
    const GamePtr later = Open(online, false);
    EXPECT_EQ(games.CurrentGame().Data, later);
    EXPECT_EQ(games.CurrentGame().LocalPlayers.size(), 1u);

    // Nothing is held under this guid, so the current game is null. The flag stays false and does
    // not return to the true it had at the start.
    games.SetCurrentGameGuid({7, 7});
    EXPECT_EQ(games.CurrentGameOrNull(), nullptr);
    EXPECT_FALSE(messages.CurrentGameIsLocal);
}

TEST_F(GameHolderTest, ALocalGameThatIsNotOnTheDiskGoesBackToItsUndoPoint) {
    struct {
        const char* what;
        Guid game;
        Guid undoPoint;
        bool goesBack;
    } const cases[] = {
        {"local game", local, local, true},
        {"undo point of another game", local, online, false},
        {"online game", online, online, false},
    };
    for (const auto& [what, id, undoPoint, goesBack] : cases) {
        SCOPED_TRACE(what);
        const GamePtr game = Open(id, id == local);
        games.SetCurrentGameGuid(id);
        screen.undoPoint = CopyToPlayOn(*game);
        screen.undoPoint->Id = undoPoint;
        // The undo point was copied before this, so round 4 marks the game itself. If the mark is
        // gone after leaving, the undo point has taken its place.
        game->CurrentRoundIndex = 4;
        // Choosing the current guid once more does not count as leaving, so the game must not go
        // back here.
        games.SetCurrentGameGuid(id);
        EXPECT_EQ(games.CurrentGame().Data, game);

        games.SetCurrentGameGuid(Guid::Empty);
        const Game& left = *games.Games[id].Data;
        EXPECT_EQ(left.CurrentRoundIndex == 4, !goesBack);
        // What is held must be another object than the undo point, or playing on would change
        // both.
        EXPECT_NE(&left, screen.undoPoint.get());
        EXPECT_FALSE(left.Copy);
    }
}

TEST_F(GameHolderTest, KeepsNoGameThatLiesOnTheDisk) {
    // Declared before `saved`, so that the folder is removed only after its user is gone.
    const QTemporaryDir disk;
    const SavedGames saved(disk.path());
    for (const Guid& id : {local, online}) {
        Open(id, id == local);
        games.SetCurrentGameGuid(id);
        games.SetCurrentGameGuid(Guid::Empty);
        EXPECT_EQ(games.Find(id) != nullptr, id == online);
    }
}

TEST_F(GameHolderTest, KeepsAnOnlineGameAsThePlatformHasIt) {
    struct : ports::Platform {
        bool IsOnline() const override { return true; }
    } platform;
    struct Downloads : ports::GameByTurnstepDownloader {
        Promise<GamePtr> GetGame(const Guid& id) override {
            brought = id;
            return Resolved(GamePtr());
        }
        Guid brought;
    } downloads;
    const auto move = std::make_shared<InteractionDestroyPlanetCommand>(SeatId(0));
    // `happen` leaves something pending in the game on screen, and `next` is the guid that is
    // chosen afterwards. Only a game with `stays` may still be held then; another one is dropped
    // and asked for anew.
    struct {
        const char* what;
        std::function<void()> happen;
        Guid next;
        bool stays;
    } const cases[] = {
        {"nothing", [] {}, Guid::Empty, true},
        {"a turn has begun", [this] { games.CurrentGame().Unsent.push_back(nullptr); }, Guid::Empty, false},
        {"a turn is on its way", [this] { port.LastTurn = TurnOnItsWay{online}; }, Guid::Empty, false},
        {"a move is still to be shown", [&] { dispatcher.TryDisplay(move); }, Guid::Empty, false},
        {"earlier moves are shown again", [this] { games.CurrentGame().IsEarlier = true; }, Guid::Empty, false},
        {"moves are planned on a copy", [&] { dispatcher.TryDisplay(move); }, {7, 7}, true},
    };
    for (const auto& [what, happen, next, stays] : cases) {
        SCOPED_TRACE(what);
        Open(online, false);
        games.SetCurrentGameGuid(online);
        happen();
        // Cleared just before leaving, so that only a download caused by leaving is counted.
        downloads.brought = {};
        games.SetCurrentGameGuid(next);
        EXPECT_EQ(games.Find(online) != nullptr, stays);
        // Takes back what `happen` did, so that the next case starts without a turn or move of
        // this one. The frame then lets the request for the download go out.
        port.LastTurn = {};
        dispatcher.EmptyQueues();
        loop.RunFrame();
        EXPECT_EQ(downloads.brought, stays ? Guid() : online);
    }
}

TEST_F(GameHolderTest, RepliesInAdvance) {
    const InteractionBuildMineCommand buildMine(SeatId(0), 1, 2);
    const InteractionDestroyPlanetCommand destroyPlanet(SeatId(0));
    std::string given;
    replies.Add<InteractionBuildMineCommand>([&](const auto& question) {
        given += "once for " + std::to_string(question.BonusRange) + " ";
        // Added while a reply is being given, this one is not heard in the same run and not in the
        // next either.
        replies.Add<InteractionBuildMineCommand>([&](const auto&) { given += "too late "; });
    });
    replies.Add<InteractionBuildMineCommand>([&](const auto&) { given += "always "; }, true);
    replies.Add<InteractionDestroyPlanetCommand>([&](const auto&) { given += "later "; });

    replies.Execute(buildMine);
    replies.Execute(buildMine);
    EXPECT_EQ(given, "once for 2 always always ");
    EXPECT_TRUE(replies.Contains(destroyPlanet));
    // The reply for buildMine was added with true and outlives this, whereas the one for
    // destroyPlanet never had its question and goes.
    replies.DropUnused();
    EXPECT_FALSE(replies.Contains(destroyPlanet));
    EXPECT_TRUE(replies.Contains(buildMine));
}

}  // namespace
}  // namespace ulvar
