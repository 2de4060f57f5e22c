/*
 * Puts the goals of a scenario and the reasons for a defeat into words. GoalsOf() joins the aims
 * with the player's progress, and the other functions pick from its list. For a defeat, the player
 * is the first in PlayerGuidsSorted.
 */
#include "client/game/end/ScenarioGoals.h"

#include "client/core/Texts.h"
#include "client/elements/PlayerNames.h"
#include "rules/actions/FinalScoring.h"

namespace ulvar {

namespace {

struct Goal {
    QString Words;
    bool IsReached = false;
};

// Aims and progress belong together by index, and at() throws if there is less progress than aims.
// The terms count from 1: the first goal of challenge 3 is "Scenarios/Scenario3Objective1".
std::vector<Goal> GoalsOf(const Game& game, const Player& player) {
    const ChallengeType challenge = game.CurrentChallenge;
    const bool isAdvanced = game.CurrentChallengeStars == 4 &&
                            (challenge == ChallengeType::RingWorld || challenge == ChallengeType::TheDroidAwakens);
    const auto aims = GameLogicController::AimsOfChallenge(challenge, game.CurrentChallengeStars);
    const std::vector<int> progress = GameLogicController::ProgressInChallenge(game, player);
    std::vector<Goal> goals;
    for (std::size_t i = 0; i < aims.size(); i++) {
        const QString term = QStringLiteral("Scenarios/Scenario%1Objective%2").arg(+challenge).arg(i + 1);
        goals.push_back({Translate(isAdvanced ? term + "Advanced" : term).arg(progress.at(i)).arg(aims.at(i).Number),
                         aims.at(i).IsReachedBy(progress.at(i))});
    }
    return goals;
}

}  // namespace

QStringList ScenarioGoals::InWords(const Game& game, const Player& player) {
    QStringList lines;
    for (const Goal& goal : GoalsOf(game, player)) {
        lines.push_back(goal.IsReached ? goal.Words + "&nbsp; <check>" : goal.Words);
    }
    return lines;
}

QStringList ScenarioGoals::WhyLost(const Game& game) {
    const Player& player = game.Players[game.PlayerGuidsSorted.at(0)];
    // After giving up, neither goals nor points are mentioned.
    if (player.DroppedOut) return {Translate("Scenarios/GivenUp")};
    QStringList missed;
    for (const Goal& goal : GoalsOf(game, player)) {
        if (!goal.IsReached) missed << goal.Words;
    }
    const auto points = [](const Player& other) { return other.ScoreDetail.TotalScore; };
    const Player* best = &player;
    // Only a higher score replaces the best so far, so a tie with the player is no reason for
    // defeat. With 120 points against 120 and 131, the player with 131 is named.
    for (const auto& [id, other] : game.Players) best = points(other) > points(*best) ? &other : best;
    if (best != &player) {
        missed << Translate("Scenarios/MorePoints")
                      .arg(NameOnScreen(game, *best).toHtmlEscaped())
                      .arg(points(*best))
                      .arg(points(player));
    }
    return missed;
}

QString ScenarioGoals::TaleOfDefeat(const Game& game) {
    const Player& player = game.Players[game.PlayerGuidsSorted.at(0)];
    const std::vector<Goal> goals = GoalsOf(game, player);
    // all_of() is true for an empty list, so a scenario without goals is excluded here. The
    // scenario's own sentence is left out when all goals were reached and only points can be
    // lacking.
    const bool onlyLacksPoints = !goals.empty() && std::ranges::all_of(goals, &Goal::IsReached);
    QStringList lines = WhyLost(game);
    if (!player.DroppedOut && !onlyLacksPoints)
        lines.push_front(Translate(QStringLiteral("Scenarios/Scenario%1Failed").arg(+game.CurrentChallenge)));
    return lines.join("<br>");
}

}  // namespace ulvar
