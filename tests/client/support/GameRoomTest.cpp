#include "tests/client/support/GameRoomTest.h"

#include "tests/support/GameFixtures.h"

namespace ulvar {

GameRoomTest::GameRoomTest(bool compact) {
    scene.SetReferenceResolution(compact ? QSizeF(1280, 720) : QSizeF(1920, 1080));
    scene.Window().resize(compact ? QSize(1280, 720) : QSize(1920, 1080));
    scene.Theme().setProperty("compact", compact);
    for (const ScenePart& part : room.Parts()) scene.Add(part);
    room.Frame.Enter();
    loop.RunFor(0.5);
}

GameRoomTest::~GameRoomTest() = default;

Game& GameRoomTest::Open(const std::string& fixture) {
    GameData& entry = services.Games.SetGame(std::make_shared<Game>(GameFixture(fixture)));
    entry.IsLocal = true;
    for (const Guid& seat : entry.Data->PlayerGuidsSorted) {
        (entry.LocalPlayers.empty() ? entry.LocalPlayers : entry.AiPlayers).push_back(seat);
    }
    services.Games.SetCurrentGameGuid(entry.Data->Id);
    room.Screen.InitGameScreen(false, false);
    room.Screen.LoadInteraction(entry.Data);
    loop.RunFor(0.5);
    return *entry.Data;
}

void GameRoomTest::Look(const QString& name) {
    for (int i = 0; i < 2; i++) {
        SavePicture(name);
        loop.RunFor(0.5);
    }
}

}  // namespace ulvar
