#pragma once

#include "ai/QuestionPort.h"
#include "ai/RandomPlayer.h"
#include "client/commands/core/GameHolder.h"
#include "client/commands/core/MessageManager.h"
#include "rules/engine/AskAgain.h"
#include "rules/engine/CallActualAction.h"
#include "rules/engine/GameLogicController.h"

namespace ulvar {

/// What people see of a game. The notes that the rules make for themselves can differ.
inline bool LooksTheSame(const Game& here, const Game& there) {
    return here.Map == there.Map && here.AwaitingInputFromPlayers == there.AwaitingInputFromPlayers &&
           std::ranges::all_of(here.Players, [&](const auto& entry) {
               const Player& other = there.Players[entry.first];
               return entry.second.Resources == other.Resources && entry.second.ScoreDetail == other.ScoreDetail;
           });
}

/// Gives an answer for the person if the game on screen waits for one. Any will do.
inline void AnswerIfAwaited(const Guid& person, int seed) {
    Game& game = *GameHolder::Instance().CurrentGame().Data;
    MessageManager& port = MessageManager::Instance();
    if (Contains(game.AwaitingEndTurnFromPlayers, person)) return port.RequestEndTurn(person, game.Id);
    if (!Contains(game.AwaitingInputFromPlayers, person)) return;
    QuestionPort questions(game);
    GameLogicController::AskAgain(game, person, questions);
    Game thoughts(game, false, false);
    thoughts.Players[person].IsAI = true;
    thoughts.RandGenerator = SubtractiveRandom(seed);
    CallActualAction(game, game.Players[person], RandomPlayer().Decide(thoughts, questions.TakeQuestion()), port);
}

}  // namespace ulvar
