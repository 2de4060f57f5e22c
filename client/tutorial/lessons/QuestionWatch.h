#pragma once

#include "client/core/Promise.h"
#include "client/ports/Command.h"
#include "rules/base/Guid.h"

#include <vector>

namespace ulvar {

/// Follows what the rules ask and what is answered, so that a lesson plays each move when it is due. Questions that
/// answer themselves don't count.
class QuestionWatch {
public:
    enum class Kind { Any, Turn, EndOfTurn };

    void Notice(const ICommand& command);
    /// Ends when this question is open, which it may be already. Without a player anybody's will do.
    Promise<> WhenAsked(Kind kind, const Guid& player = {});
    /// The open question has been answered, or taken back.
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
