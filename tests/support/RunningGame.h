#pragma once

#include "rules/actions/ActionController.h"
#include "tests/support/NewGames.h"

namespace ulvar {

/// A new game in the middle of the first round, with everything in the box and players without a faction. The first
/// seat acts; outside the action phase the rules stop where the queue ends.
struct RunningGame {
    Game game;
    Player& player;
    ActionQueue& queue = game.RoundDescription.EnqueuedActions;
    UlvarDummyMessageManager nobody;

    explicit RunningGame(int seats, GamePhase phase = GamePhase::VessaPhase);

    Player& Seat(int seat) { return game.Players[SeatId(seat)]; }
    void Run(const ActionPtr& action) { ActionController::CheckAndExecuteAction(action, game, player, nobody); }
    void Answer(bool yes) { GameLogicController::RequestCompleteBoolean(game, game.CurrentPlayer, nobody, yes); }
    void Answer(int number) { GameLogicController::RequestCompleteInteger(game, game.CurrentPlayer, nobody, number); }
    void Answer(const std::vector<int>& numbers) {
        GameLogicController::RequestCompleteIntegerList(game, game.CurrentPlayer, nobody, numbers);
    }
    void Answer(const std::vector<Enumerated>& choices) {
        GameLogicController::RequestCompleteEnumList(game, game.CurrentPlayer, nobody, choices);
    }
    void EndTurn() { GameLogicController::RequestEndTurn(game, game.CurrentPlayer, nobody); }

    /// The queue in words, such as "Player 2, AcceptPower 3, ActionPhase, PlayerTurn".
    std::string Queue() const;
    /// The type of the decision that waits.
    ActionType Pending() const { return game.RoundDescription.ActionToComplete->Type; }
};

}  // namespace ulvar
