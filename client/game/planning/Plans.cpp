#include "client/game/planning/Plans.h"

#include "client/core/Texts.h"
#include "client/game/actions/ChoiceKind.h"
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

}  // namespace

std::vector<AIActionHolder> FromAnswers(std::span<const std::shared_ptr<HalvexBaseSignal>> answers) {
    std::vector<AIActionHolder> plan;
    for (const std::shared_ptr<HalvexBaseSignal>& answer : answers) {
        if (const auto move = ToMove(*answer)) plan.push_back(*move);
    }
    return plan;
}

QString NameOf(std::span<const AIActionHolder> plan) {
    for (const AIActionHolder& move : plan) {
        if (move.ActionIdentifier != MoveKind::RequestCompleteEnumList) continue;
        const auto action = std::ranges::find_if(move.Arguments, IsMainAction);
        if (action != move.Arguments.end()) return NameOfMainAction(static_cast<Enumerated>(*action));
    }
    return {};
}

}  // namespace ulvar::Plans
