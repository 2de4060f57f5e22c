#include "client/game/planning/Plans.h"

#include "ai/QuestionPort.h"
#include "client/commands/interaction/OthersInPlans.h"
#include "client/core/Texts.h"
#include "client/game/actions/ChoiceKind.h"
#include "rules/engine/AskAgain.h"
#include "rules/engine/CallActualAction.h"
#include "rules/engine/RestorePoint.h"

namespace ulvar::Plans {

namespace {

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

bool GoOnTo(const Guid& player, Game& game, QuestionPort& port) try {
    for (const Guid& awaited : std::vector(game.AwaitingInputFromPlayers)) {
        GameLogicController::AskAgain(game, awaited, port);
    }
    // Everybody has a turn and a few offers of power before.
    constexpr int MostQuestions = 50;
    for (int asked = 0; asked < MostQuestions && port.HasQuestion(); asked++) {
        const Question question = port.TakeQuestion();
        if (question.Kind == QuestionKind::EndTurn) {
            port.RequestEndTurn(question.PlayerId, game.Id);
        } else if (!AnswerInPlan(game, player, question, port)) {
            return true;
        }
    }
    return false;
} catch (const std::exception&) {
    return false;
}

/// Takes out one exchange after the other, as long as the price can be paid without it.
void DropNeedless(std::vector<int>& exchanges, const std::function<bool()>& isEnough) {
    for (std::size_t i = exchanges.size(); i-- > 0;) {
        const std::vector<int> before = exchanges;
        exchanges.erase(exchanges.begin() + static_cast<std::ptrdiff_t>(i));
        if (!isEnough()) exchanges = before;
    }
}

}  // namespace

bool GoOnTo(const Guid& player, Game& game) {
    QuestionPort port(game);
    return GoOnTo(player, game, port);
}

QString NameOf(const Game& game, const Guid& player, std::span<const AIActionHolder> plan) {
    // A turn begins with a choice from the list of all. Boosters are taken after it and, like income, before the first.
    if (!plan.empty() && plan.front().ActionIdentifier != MoveKind::RequestCompleteEnumList) {
        const bool isIncome =
            game.GamePhase < GamePhase::ActionPhase && game.Players[player].CurrentRoundBoosterIndex >= 0;
        return Translate(isIncome ? "Plans/Income" : "Plans/SelectRoundBooster");
    }
    for (const AIActionHolder& move : plan) {
        if (move.ActionIdentifier != MoveKind::RequestCompleteEnumList) continue;
        const auto action = std::ranges::find_if(move.Arguments, IsMainAction);
        if (action != move.Arguments.end()) return NameOfMainAction(static_cast<Enumerated>(*action));
    }
    return {};
}

Fitted Fit(const Game& game, const Guid& player, std::span<const AIActionHolder> plan) {
    Fitted fitted{.Moves = {plan.begin(), plan.end()}, .Lost = {}};
    if (plan.empty()) return fitted;
    Game copy(game, false, false);
    QuestionPort port(copy);
    const auto isPossible = [&](const AIActionHolder& move) {
        try {
            AnswerOrRestore(copy, [&] { CallActualAction(copy, copy.Players[player], move, port); });
            return true;
        } catch (const std::exception&) {
            return false;
        }
    };
    if (!GoOnTo(player, copy, port)) return fitted;

    std::size_t begun = 0;
    for (std::size_t i = 0; i < plan.size(); i++) {
        const ActionPtr& asked = copy.RoundDescription.ActionToComplete;
        // Whoever passes can still take another booster.
        const bool isPayment =
            asked && asked->Type != ActionType::PlayerTurn && asked->Type != ActionType::SelectRoundBooster;
        if (!isPayment) begun = i;
        if (isPayment && plan[i].ActionIdentifier == MoveKind::RequestCompleteEnumList) {
            DropNeedless(fitted.Moves[i].Arguments, [&] {
                const RestorePoint before(copy);
                const bool isEnough = isPossible(fitted.Moves[i]);
                if (isEnough) before.Restore(copy);
                return isEnough;
            });
        }
        if (isPossible(fitted.Moves[i])) continue;
        fitted.Moves.resize(begun);
        fitted.Lost = plan.subspan(begun);
        break;
    }
    return fitted;
}

}  // namespace ulvar::Plans
