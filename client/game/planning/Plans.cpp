#include "client/game/planning/Plans.h"

#include "ai/QuestionPort.h"
#include "client/commands/interaction/OthersInPlans.h"
#include "client/core/Texts.h"
#include "client/game/actions/ChoiceKind.h"
#include "rules/engine/AskAgain.h"
#include "rules/engine/CallActualAction.h"
#include "rules/protocol/AnswerSignals.h"

namespace ulvar::Plans {

namespace {

std::optional<AIActionHolder> ToMove(const HalvexBaseSignal& answer) {
    AIActionHolder move;
    if (const auto* choices = dynamic_cast<const RequestCompleteEnumListSignal*>(&answer)) {
        move.ActionIdentifier = MoveKind::RequestCompleteEnumList;
        for (Enumerated choice : *choices->EnumeratedActions) move.Arguments.push_back(+choice);
    } else if (const auto* number = dynamic_cast<const RequestCompleteIntegerSignal*>(&answer)) {
        move.ActionIdentifier = MoveKind::RequestCompleteInteger;
        move.Arguments = {number->Integer};
    } else if (const auto* numbers = dynamic_cast<const RequestCompleteIntegerListSignal*>(&answer)) {
        move.ActionIdentifier = MoveKind::RequestCompleteIntegerList;
        move.Arguments = *numbers->List;
    } else if (const auto* yesOrNo = dynamic_cast<const RequestCompleteBooleanSignal*>(&answer)) {
        move.ActionIdentifier = MoveKind::RequestCompleteBoolean;
        move.Arguments = {yesOrNo->Boolean};
    } else {
        return std::nullopt;
    }
    return move;
}

bool IsMainAction(int choice) {
    return choice >= +Enumerated::Act3pw2t && choice <= +Enumerated::StandardTechPower4 &&
           choice != +Enumerated::EndTurn && choice != +Enumerated::PlayerBurn;
}

QString NameOfMainAction(Enumerated action) {
    const ChoiceKind kind = ChoiceKindOf(action);
    if (kind == ChoiceKind::PowerAction) return Translate("Plans/PowerAction");
    if (kind == ChoiceKind::QicAction) return Translate("Plans/QicAction");
    if (action >= Enumerated::AdvancedTechKnowledge3) return Translate("Plans/TechTileSpecialAction");
    return Translate("Plans/" + QString::fromStdString(std::string(ulvar::NameOf(action))));
}

/// Lets the game go on until the player has to decide something. False when it doesn't come to that.
bool GoOnTo(const Guid& player, Game& game, QuestionPort& port) {
    // Everybody has a turn and a few offers of power before.
    constexpr int MostQuestions = 50;
    for (int asked = 0; asked < MostQuestions && port.HasQuestion(); asked++) {
        const Question question = port.TakeQuestion();
        const bool isOwn = question.PlayerId == player && question.Kind != QuestionKind::EndTurn;
        if (isOwn && question.Kind != QuestionKind::AcceptPower) return true;
        if (isOwn) {
            port.RequestCompleteBoolean(player, true, game.Id);
        } else if (!AnswerForOthers(game, question, port)) {
            return false;
        }
    }
    return false;
}

}  // namespace

std::vector<AIActionHolder> FromAnswers(std::span<const std::shared_ptr<HalvexBaseSignal>> answers) {
    std::vector<AIActionHolder> plan;
    for (const std::shared_ptr<HalvexBaseSignal>& answer : answers) {
        if (const auto move = ToMove(*answer)) plan.push_back(*move);
    }
    return plan;
}

QString NameOf(std::span<const AIActionHolder> plan) {
    // Only before the first round a turn begins with anything else than a choice from the list of all.
    if (!plan.empty() && plan.front().ActionIdentifier == MoveKind::RequestCompleteInteger) {
        return Translate("Plans/SelectRoundBooster");
    }
    for (const AIActionHolder& move : plan) {
        if (move.ActionIdentifier != MoveKind::RequestCompleteEnumList) continue;
        const auto action = std::ranges::find_if(move.Arguments, IsMainAction);
        if (action != move.Arguments.end()) return NameOfMainAction(static_cast<Enumerated>(*action));
    }
    return {};
}

std::size_t CountPossible(const Game& game, const Guid& player, std::span<const AIActionHolder> plan) {
    Game copy(game, false, false);
    QuestionPort port(copy);
    for (const Guid& awaited : game.AwaitingInputFromPlayers) GameLogicController::AskAgain(copy, awaited, port);
    std::size_t possible = plan.size();
    try {
        if (!GoOnTo(player, copy, port)) return possible;
        possible = 0;
        for (std::size_t i = 0; i < plan.size(); i++) {
            const ActionPtr& asked = copy.RoundDescription.ActionToComplete;
            if (asked && asked->Type == ActionType::PlayerTurn) possible = i;
            CallActualAction(copy, copy.Players[player], plan[i], port);
        }
    } catch (const std::exception&) {
        return possible;
    }
    return plan.size();
}

}  // namespace ulvar::Plans
