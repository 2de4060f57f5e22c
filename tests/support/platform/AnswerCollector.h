/*
 * Turns chosen moves into signals without a client. SignalsFor hands each move to CallActualAction
 * with a collector as the message manager, and the RequestComplete calls that reach the collector
 * become signals, stored in the order in which they arrive. A signal gets the game's id and the
 * answer; the player's id is dropped.
 */
#pragma once

#include "rules/engine/CallActualAction.h"
#include "rules/protocol/AnswerSignals.h"

namespace ulvar {

/// Turns answers into the signals in which a client sends them.
class AnswerCollector final : public IUlvarMessageManager {
public:
    std::vector<std::shared_ptr<HalvexBaseSignal>> signals;

    void RequestCompleteBoolean(const Guid&, bool boolean, const Guid& gameId) override {
        signals.push_back(std::make_shared<RequestCompleteBooleanSignal>(gameId, boolean));
    }
    void RequestCompleteInteger(const Guid&, int integer, const Guid& gameId) override {
        signals.push_back(std::make_shared<RequestCompleteIntegerSignal>(gameId, integer));
    }
    void RequestCompleteIntegerList(const Guid&, const std::vector<int>& list, const Guid& gameId) override {
        signals.push_back(std::make_shared<RequestCompleteIntegerListSignal>(gameId, list));
    }
    void RequestCompleteEnumList(const Guid&, const std::vector<Enumerated>& enumeratedActions,
                                 const Guid& gameId) override {
        signals.push_back(std::make_shared<RequestCompleteEnumListSignal>(gameId, enumeratedActions));
    }
};

// The game is const, so each move is translated from the same position and does not see the effect
// of the moves before it. The account must be that of a player in this game.
inline std::vector<std::shared_ptr<HalvexBaseSignal>> SignalsFor(const Game& game, const Guid& account,
                                                                 const std::vector<AIActionHolder>& moves) {
    AnswerCollector answers;
    for (const AIActionHolder& move : moves) CallActualAction(game, game.Players[account], move, answers);
    return answers.signals;
}

}  // namespace ulvar
