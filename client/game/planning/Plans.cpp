/*
 * Brings a copy of a game forward to the planner's decision, and gives a plan its short name.
 * GoOnTo changes the game it gets: it has the open questions asked again through a port, then
 * takes them one by one and answers them, and the answers go back through the same port, where new
 * questions may come up. It stops at the first question that is the planner's own to decide.
 * NameOf only reads the recorded moves.
 */
#include "client/game/planning/Plans.h"

#include "ai/QuestionPort.h"
#include "ai/moves/Moves.h"
#include "client/core/Db.h"
#include "client/core/Texts.h"
#include "client/game/actions/ChoiceKind.h"
#include "rules/engine/AskAgain.h"
#include "rules/engine/CallActualAction.h"

namespace ulvar::Plans {

namespace {

// The arguments of a move are plain numbers, so the test goes by the range of values, both ends
// included. EndTurn and PlayerBurn never count, so a plan with nothing else has no name.
bool IsMainAction(int choice) {
    return choice >= +Enumerated::Act3pw2t && choice <= +Enumerated::StandardTechPower4 &&
           choice != +Enumerated::EndTurn && choice != +Enumerated::PlayerBurn;
}

// The order of the tests matters. Power and QIC actions share one text per kind, values from
// AdvancedTechKnowledge3 on share another, and only the rest need a text under their own name.
QString NameOfMainAction(Enumerated action) {
    const ChoiceKind kind = ChoiceKindOf(action);
    if (kind == ChoiceKind::PowerAction) return Translate("Plans/PowerAction");
    if (kind == ChoiceKind::QicAction) return Translate("Plans/QicAction");
    if (action >= Enumerated::AdvancedTechKnowledge3) return Translate("Plans/TechTileSpecialAction");
    return Translate("Plans/" + QString::fromStdString(std::string(ulvar::NameOf(action))));
}

/// The others do nothing in their turns. Once the planner has passed they pass, too, so that the next round begins.
Enumerated ChoiceInTurn(const Player& player, const Player& planner) {
    if (player.TakenMainAction) return Enumerated::EndTurn;
    return planner.HasPassed ? Enumerated::Pass : Enumerated::Skip_OnlyForPlanning;
}

/// Nobody knows what will be chosen, so anything allowed will do.
AIActionHolder AnyAnswer(Game& game, const Question& question) {
    FederationCaches caches;
    MoveList moves;
    ListMoves(game, question, {.withoutValues = true}, caches, moves);
    return moves[0];
}

void AnswerOnTheWay(Game& game, const Player& planner, const Question& question, IUlvarMessageManager& port) {
    const Player& player = game.Players[question.PlayerId];
    switch (question.Kind) {
    case QuestionKind::EndTurn: return port.RequestEndTurn(player.Id, game.Id);
    // The planner accepts the power, everybody else declines.
    case QuestionKind::AcceptPower: return port.RequestCompleteBoolean(player.Id, player.Id == planner.Id, game.Id);
    case QuestionKind::PlayerTurn:
        return port.RequestCompleteEnumList(player.Id, {ChoiceInTurn(player, planner)}, game.Id);
    case QuestionKind::ExchangeBeforeBuying: return port.RequestCompleteEnumList(player.Id, {}, game.Id);
    default: CallActualAction(game, player, AnyAnswer(game, question), port);
    }
}

}  // namespace

QString NameOf(std::span<const AIActionHolder> plan) {
    for (const AIActionHolder& move : plan) {
        // Numbers in other kinds of moves could fall into the range of main actions by chance.
        if (move.ActionIdentifier != MoveKind::RequestCompleteEnumList) continue;
        const auto action = std::ranges::find_if(move.Arguments, IsMainAction);
        if (action != move.Arguments.end()) return NameOfMainAction(static_cast<Enumerated>(*action));
    }
    return {};
}

bool GoOnTo(const Guid& player, Game& game) try {
    QuestionPort port(game);
    // The loop runs over a copy of the list, so that it isn't disturbed if the list changes while
    // the questions are asked again.
    for (const Guid& awaited : std::vector(game.AwaitingInputFromPlayers)) {
        GameLogicController::AskAgain(game, awaited, port);
    }
    while (port.HasQuestion()) {
        const Question question = port.TakeQuestion();
        const bool isPlanned =
            question.Kind == QuestionKind::PlayerTurn || question.Kind == QuestionKind::SelectRoundBooster;
        // This question stays unanswered, so that the planner can decide it. Other questions to
        // the planner, such as accepting power, are answered below like everybody's.
        if (question.PlayerId == player && isPlanned) return true;
        AnswerOnTheWay(game, game.Players[player], question, port);
    }
    return false;
} catch (...) {
    // An exception counts as never reaching the turn. The game may have moved on partly by then,
    // as it may with any false result.
    Db::LogException("A plan doesn't come to its turn", std::current_exception());
    return false;
}

}  // namespace ulvar::Plans
