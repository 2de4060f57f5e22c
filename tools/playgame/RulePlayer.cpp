/*
 * Answers a question with the listed move of highest value, unless a small behaviour tree finds
 * one that its rules prefer. The tree works on the one decision record whose address it got in the
 * constructor, so the question, the moves and a default choice have to be in that record before
 * the tree runs. Its steps only read the question and redirect the pointer to the chosen move.
 */
#include "tools/playgame/RulePlayer.h"

#include "ai/moves/Moves.h"

namespace ulvar {
namespace {

using Decision = RulePlayer::Decision;

auto IfAsked(QuestionKind kind) {
    const auto isAsked = [](const QuestionKind& expected, Decision* decision) {
        return decision->question == expected ? AIResponse::Success : AIResponse::Failure;
    };
    return std::make_shared<AIAction<Decision, QuestionKind>>(isAsked, kind);
}

auto Make(MoveKind kind) {
    const auto make = [](const MoveKind& wanted, Decision* decision) {
        const auto move = std::ranges::find(decision->moves, wanted, &AIActionHolder::ActionIdentifier);
        if (move == decision->moves.end()) return AIResponse::Failure;
        decision->chosen = move;
        return AIResponse::Success;
    };
    return std::make_shared<AIAction<Decision, MoveKind>>(make, kind);
}

}  // namespace

RulePlayer::RulePlayer()
    : rules_({IfAsked(QuestionKind::PlayerTurn),
              std::make_shared<AISelector<Decision>>(AISelector<Decision>::Steps{
                  Make(MoveKind::RequestFormFederation), Make(MoveKind::RequestBuildPlanetaryInstitute),
                  Make(MoveKind::RequestBuildResearchLab), Make(MoveKind::RequestBuildMine)})},
             &decision_) {}

AIActionHolder RulePlayer::Decide(Game& game, const Question& question) {
    // Only chance is sure to end the turning of sectors, and the other two have no list of moves.
    constexpr std::array leftToChance{QuestionKind::RotateSector, QuestionKind::FactionBid,
                                      QuestionKind::ExchangeBeforeBuying};
    if (Contains(leftToChance, question.Kind)) return random_.Decide(game, question);

    decision_.question = question.Kind;
    ListMoves(game, question, {}, caches_, decision_.moves);
    // Stands if the tree changes nothing: for questions other than a player's turn, or if none of
    // the four wanted kinds is listed.
    decision_.chosen = std::ranges::max_element(decision_.moves, {}, &AIActionHolder::Value);
    (void)rules_.Execute();
    return *decision_.chosen;
}

}  // namespace ulvar
