#pragma once

#include "ai/QuestionPort.h"
#include "ai/RandomPlayer.h"
#include "tests/support/NewGames.h"

namespace ulvar {

/// A game of four that has been played at random up to this round. It knows each round's beginning.
inline GamePtr PlayedUpTo(int round, int seed) {
    struct Port : QuestionPort {
        using QuestionPort::QuestionPort;
        bool WantsSavePoints() const override { return true; }
    };
    GameLogicController::NewGameSettings settings = SettingsFor(4);
    settings.RandomSeed = seed;
    auto game = std::make_shared<Game>(ReadyToStart(settings));
    for (auto& [id, player] : game->Players) player.IsAI = true;
    Port port(*game);
    RandomPlayer player;
    GameLogicController::StartGame(*game, port);
    while (!game->MetaGameInfos.GameEnded && game->CurrentRoundIndex < round) {
        Answer(*game, port.TakeQuestion(), player, port);
    }
    return game;
}

}  // namespace ulvar
