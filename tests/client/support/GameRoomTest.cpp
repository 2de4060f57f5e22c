/*
 * Brings games onto the game screen for tests. Both StartAtOneDevice and Open store the game,
 * share out its seats, make it the current one and lead the screen through loading to playing. The
 * first then starts a new game by its rules, while Open, by way of Begin, loads the interaction of
 * the game as it stands.
 */
#include "tests/client/support/GameRoomTest.h"

#include "tests/support/GameFixtures.h"

namespace ulvar {

Game& StartAtOneDevice(const GameLogicController::NewGameSettings& settings, GameServices& services, GameRoom& room) {
    GameData& entry = services.Games.SetGame(std::make_shared<Game>(ReadyToStart(settings)));
    entry.IsLocal = true;
    entry.LocalPlayers = entry.Data->PlayerGuidsSorted;
    services.Games.SetCurrentGameGuid(entry.Data->Id);
    room.Screen.BeginLoading();
    room.Screen.InitGameScreen();
    room.Screen.BeginPlaying();
    GameLogicController::StartGame(*entry.Data, services.Port);
    return *entry.Data;
}

GameRoomTest::GameRoomTest(bool compact) : ScreenTest(compact ? QSize(1280, 720) : QSize(1920, 1080)) {
    scene.SetReferenceResolution(scene.Window().size());
    scene.Theme().setProperty("compact", compact);
    for (const ScenePart& part : room.Parts()) scene.Add(part);
    room.Frame.Enter();
    loop.RunFor(0.5);
}

GameRoomTest::~GameRoomTest() = default;

Game& GameRoomTest::Open(const std::string& fixture) { return Open(std::make_shared<Game>(GameFixture(fixture))); }

Game& GameRoomTest::Open(GamePtr game) {
    GameData& entry = services.Games.SetGame(std::move(game));
    entry.IsLocal = true;
    // The first seat goes to LocalPlayers, which is then no longer empty: of three seats, the
    // person here gets one and the computer two.
    for (const Guid& seat : entry.Data->PlayerGuidsSorted) {
        (entry.LocalPlayers.empty() ? entry.LocalPlayers : entry.AiPlayers).push_back(seat);
    }
    return Begin(entry);
}

Game& GameRoomTest::Begin(const GameData& game) {
    services.Games.SetCurrentGameGuid(game.Data->Id);
    room.Screen.BeginLoading();
    room.Screen.InitGameScreen();
    room.Screen.BeginPlaying();
    room.Screen.LoadInteraction(game.Data);
    loop.RunFor(0.5);
    return Current();
}

void GameRoomTest::Look(const QString& name) {
    // This picture is drawn only to set movements going, and the half second after it lets them
    // run before the one that is saved.
    Picture();
    loop.RunFor(0.5);
    SavePicture(name);
    loop.RunFor(0.5);
}

}  // namespace ulvar
