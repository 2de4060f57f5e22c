#pragma once

#include "client/board/MapViewController.h"
#include "client/commands/GameServices.h"
#include "client/game/GameRoom.h"
#include "client/ports/menu/Options.h"
#include "tests/client/support/ScreenTest.h"
#include "tests/support/GameFixtures.h"

namespace ulvar {

/// The game screen with everything on it, and a stored game: the person at this device plays its first seat.
class GameRoomTest : public ScreenTest {
protected:
    explicit GameRoomTest(bool compact = false) {
        scene.SetReferenceResolution(compact ? QSizeF(1280, 720) : QSizeF(1920, 1080));
        scene.Window().resize(compact ? QSize(1280, 720) : QSize(1920, 1080));
        scene.Theme().setProperty("compact", compact);
        for (const ScenePart& part : room.Parts()) scene.Add(part);
        room.Frame.Enter();
        loop.RunFor(0.5);
    }

    Game& Open(const std::string& fixture) { return Open(std::make_shared<Game>(GameFixture(fixture))); }
    Game& Open(GamePtr game) {
        GameData& entry = services.Games.SetGame(std::move(game));
        entry.IsLocal = true;
        for (const Guid& seat : entry.Data->PlayerGuidsSorted) {
            (entry.LocalPlayers.empty() ? entry.LocalPlayers : entry.AiPlayers).push_back(seat);
        }
        return Begin(entry);
    }
    Game& Begin(const GameData& entry) {
        services.Games.SetCurrentGameGuid(entry.Data->Id);
        room.Screen.InitGameScreen(false, false);
        room.Screen.LoadInteraction(entry.Data);
        loop.RunFor(0.5);
        return Current();
    }
    /// Once everything has come to rest. Movements start only when the window has been drawn.
    void Look(const QString& name) {
        for (int i = 0; i < 2; i++) {
            SavePicture(name);
            loop.RunFor(0.5);
        }
    }
    Game& Current() { return *services.Games.CurrentGame().Data; }

    /// What moves is there at once, unless a test wants to watch.
    struct Speed : ports::OptionsManager {
        double CurrentAnimationSpeedMultiplier() const override { return Length; }
        double Length = 0.01;
    } speed;
    GameServices services;
    MapViewController board;
    GameRoom room{board};
};

}  // namespace ulvar
