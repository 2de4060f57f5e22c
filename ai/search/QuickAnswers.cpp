/*
 * Settles simple questions by fixed rules, so that no search is needed for them. An empty optional
 * means that the question is still open, not that the answer is no.
 */
#include "ai/search/QuickAnswers.h"

#include "ai/moves/Moves.h"
#include "rules/economy/PlayerController.h"

namespace ulvar {
namespace {

/// Early on, and while the tokens are there to be charged, power is worth its points.
bool WantsPower(const Game& game, const Player& player, int amount) {
    // Rounds 0 and 1 pass this test, rounds 2 to 4 pass with an empty first bowl, and later ones
    // fail.
    const int round = game.CurrentRoundIndex;
    const int inBowl1 = player.Resources[Resource::Power1];
    // With a maximum gain of 6, an income of 4 power and 1 new token, 6 - 4 + 2 = 4, so an offer
    // of 4 is taken and one of 5 is not.
    if (round >= 2 && (round > 4 || inBowl1 > 0)) return false;
    if (player.Faction == Faction::Zivav && inBowl1 < amount) return false;
    if (!player.HasPassed) return true;
    // What the next income would charge anyway is not paid for.
    return PlayerController::MaxPowerGain(player) - PlayerController::NextRoundPowerAmountIncome(game, player, false) +
               2 * PlayerController::NextRoundPowerTokenIncome(game, player) >=
           amount;
}

std::vector<int> ExchangesBefore(const Player& player, const ResourceList& price) {
    if (!MayExchangeBefore(price)) return {};
    const auto& held = player.Resources;
    // A price of 5 with 1, 2 and 4 tokens in the bowls leaves 2 to take from the third.
    return ExchangesOfChargedTokens(
        player, std::min(price[0].Amount - held[Resource::Power1] - held[Resource::Power2], held[Resource::Power3]));
}

}  // namespace

bool MayExchangeBefore(const ResourceList& price) {
    // The size is checked first, so an empty price is simply refused.
    return price.size() == 1 && price[0].Resource == Resource::PowerToken;
}

std::optional<AIActionHolder> AnswerAtOnce(const Game& game, const Question& question) {
    const auto yesIf = [](bool agrees) {
        return agrees ? std::optional(AIActionHolder{MoveKind::RequestCompleteBoolean, 0, {1}}) : std::nullopt;
    };
    const Player& player = game.Players[question.PlayerId];
    switch (question.Kind) {
    case QuestionKind::AcceptPower: return yesIf(WantsPower(game, player, question.Amount));
    case QuestionKind::SpendBrainstone: return yesIf(question.Amount >= 3);
    case QuestionKind::ExchangeBeforeBuying:
        return AIActionHolder{MoveKind::RequestCompleteEnumList, 0, ExchangesBefore(player, question.Price)};
    default: return {};
    }
}

}  // namespace ulvar
