/*
 * Keeps track of the question that is open in the game and wakes those who wait for one. Notice
 * sees the commands: a player's answer closes that player's question, and a new question replaces
 * the open one and resolves the waits that it fits. WhenAsked checks the open question first, so a
 * wait may start before or after the question comes.
 */
#include "client/tutorial/lessons/QuestionWatch.h"

#include "client/commands/core/AnswerCommands.h"
#include "client/commands/core/AutoReplyManager.h"
#include "client/commands/core/EngineCommands.h"

#include <algorithm>
#include <typeindex>

namespace ulvar {

namespace {

/// Whether a question needs no answer of its own: it has been answered together with an earlier question, or a panel
/// answers it without the player.
bool AnswersItself(const InteractionCommand& question) {
    static const std::type_index silent[] = {
        typeid(InteractionExchangeBeforeBuyingCommand), typeid(InteractionUpgradeToTradingStationCommand),
        typeid(InteractionUpgradeToResearchLabCommand), typeid(InteractionUpgradeToPlanetaryInstituteCommand),
        typeid(InteractionUpgradeToAcademyCommand),     typeid(InteractionFormFederationCommand),
        typeid(InteractionConvertTransdimCommand),
    };
    // The type must match exactly; a class derived from a listed one is not silent.
    return std::ranges::find(silent, std::type_index(typeid(question))) != std::end(silent) ||
           AutoReplyManager::Instance().Contains(question);
}

QuestionWatch::Kind KindOf(const InteractionCommand& question) {
    if (dynamic_cast<const InteractionPlayerTurnCommand*>(&question)) return QuestionWatch::Kind::Turn;
    if (dynamic_cast<const InteractionEndTurnCommand*>(&question)) return QuestionWatch::Kind::EndOfTurn;
    return QuestionWatch::Kind::Any;
}

}  // namespace

// An empty player means two things: in the open question that nothing is open, in the expected one
// that any player will do.
bool QuestionWatch::Question::Answers(const Question& expected) const {
    if (Player.IsEmpty()) return false;
    return (expected.What == Kind::Any || expected.What == What) &&
           (expected.Player.IsEmpty() || expected.Player == Player);
}

void QuestionWatch::Notice(const ICommand& command) {
    if (const auto* answer = dynamic_cast<const PlayersCommand*>(&command)) {
        // Another player's answer leaves the question open.
        if (answer->PlayerId == open_.Player) Forget();
        return;
    }
    const auto* question = dynamic_cast<const InteractionCommand*>(&command);
    if (!question || AnswersItself(*question)) return;
    open_ = {KindOf(*question), question->PlayerId};

    std::vector<Waiting> answered;
    const auto isAnswered = [this](const Waiting& waiting) { return open_.Answers(waiting.Expected); };
    std::ranges::copy_if(waiting_, std::back_inserter(answered), isAnswered);
    // The fitting waits leave the list before any is resolved, because a resolved one may call
    // WhenAsked and add to the list.
    std::erase_if(waiting_, isAnswered);
    for (const Waiting& waiting : answered) waiting.Asked.Resolve();
}

Promise<> QuestionWatch::WhenAsked(Kind kind, const Guid& player) {
    const Question expected{kind, player};
    if (open_.Answers(expected)) return Resolved();
    return waiting_.emplace_back(Waiting{expected, {}}).Asked;
}

// Waits still in the list are dropped without being resolved.
void QuestionWatch::Close() {
    open_ = {};
    waiting_.clear();
}

}  // namespace ulvar
