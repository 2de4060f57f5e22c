#pragma once

#include "client/core/Promise.h"
#include "client/ports/Command.h"
#include "rules/base/Guid.h"

#include <vector>

namespace ulvar {

/// Follows the rules' questions and the players' answers, so that a lesson plays each move when it is due. Questions
/// that need no answer of their own don't count.
class QuestionWatch {
public:
    enum class Kind { Any, Turn, EndOfTurn };

    void Notice(const ICommand& command);
    /// Resolves when the rules ask this player a question of this kind, or at once if the question is open. Without a
    /// player it resolves for the question to any player.
    Promise<> WhenAsked(Kind kind, const Guid& player = {});
    /// Marks the open question as answered or taken back.
    void Forget() { open_ = {}; }
    void Close();

private:
    struct Question {
        Kind What = Kind::Any;
        Guid Player;

        bool Answers(const Question& expected) const;
    };
    struct Waiting {
        Question Expected;
        Deferred<> Asked;
    };

    Question open_;
    std::vector<Waiting> waiting_;
};

}  // namespace ulvar
