#pragma once

#include "client/board/MapViewController.h"
#include "client/commands/GameServices.h"
#include "client/foundation/input/FocusManager.h"
#include "client/foundation/input/InputTypeHelper.h"
#include "client/foundation/input/Steering.h"
#include "client/game/GameRoom.h"
#include "client/ports/menu/Options.h"
#include "tests/client/support/ScreenTest.h"
#include "tests/support/NewGames.h"

namespace ulvar {

/// Starts a game in which people at this device play all seats.
Game& StartAtOneDevice(const GameLogicController::NewGameSettings& settings, GameServices& services, GameRoom& room);

/// The game screen with everything on it, and a stored game: the person at this device plays its first seat.
class GameRoomTest : public ScreenTest {
protected:
    explicit GameRoomTest(bool compact = false);
    ~GameRoomTest() override;

    Game& Open(const std::string& fixture);
    Game& Open(GamePtr game);
    /// Puts a game on screen whose seats have been shared out.
    Game& Begin(const GameData& game);
    /// Once everything has come to rest. Movements start only when the window has been drawn.
    void Look(const QString& name);
    Game& Current() { return *services.Games.CurrentGame().Data; }

    /// What moves is there at once, unless a test wants to watch.
    struct Speed : ports::OptionsManager {
        double CurrentAnimationSpeedMultiplier() const override { return Length; }
        /// Hidden panels are put away, as most people have it.
        bool FastPanelSwitchingMode() const override { return false; }
        double Length = 0.01;
    } speed;
    InputTypeHelper inputType;
    FocusManager focus;
    Steering steering;
    GameServices services;
    MapViewController board;
    GameRoom room{board};
};

}  // namespace ulvar
