#pragma once

#include "ai/QuestionPort.h"
#include "ai/RandomPlayer.h"
#include "client/ports/Games.h"
#include "tests/support/NewGames.h"

#include <functional>

namespace ulvar {

/// A game of four that has been played until this holds, at random unless a player is named. It knows each round's
/// beginning.
inline GamePtr PlayedUntil(const std::function<bool(const Game&)>& isReached, int seed,
                           ComputerPlayer&& player = RandomPlayer()) {
    struct Port : QuestionPort {
        using QuestionPort::QuestionPort;
        bool WantsSavePoints() const override { return true; }
    };
    GameLogicController::NewGameSettings settings = SettingsFor(4);
    settings.RandomSeed = seed;
    auto game = std::make_shared<Game>(ReadyToStart(settings));
    for (auto& [id, seat] : game->Players) seat.IsAI = true;
    Port port(*game);
    GameLogicController::StartGame(*game, port);
    while (!game->MetaGameInfos.GameEnded && !isReached(*game)) Answer(*game, port.TakeQuestion(), player, port);
    return game;
}

inline GamePtr PlayedUpTo(int round, int seed, ComputerPlayer&& player = RandomPlayer()) {
    return PlayedUntil([round](const Game& game) { return game.CurrentRoundIndex >= round; }, seed, std::move(player));
}

}  // namespace ulvar
