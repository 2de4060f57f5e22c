/*
 * Answers what a panel shows about the scenario in play. The getters look up the shown game anew
 * and keep nothing between calls, so without a scenario on screen they give an empty value or 0.
 * Description and planets come from the scenarios' manager, while the goals are worded from the
 * game and the watched player.
 */
#include "client/game/rounds/ScenarioInfoManager.h"

#include "client/core/Texts.h"
#include "client/elements/ScenarioSigns.h"
#include "client/game/end/ScenarioGoals.h"
#include "client/game/panels/Watching.h"
#include "client/ports/tutorial/Tutorial.h"

namespace ulvar {

namespace {

/// The game on screen if it is a scenario, otherwise nothing.
std::shared_ptr<const Game> ScenarioOnScreen() {
    // One test covers both no game and a game without a challenge, so the getters need only a null
    // check.
    auto game = ShownGame();
    return game && game->CurrentChallenge != ChallengeType::NONE ? game : nullptr;
}

}  // namespace

QString ScenarioInfoManager::Title() const {
    const auto game = ScenarioOnScreen();
    return game ? Translate(QStringLiteral("Scenarios/Scenario%1Title").arg(+game->CurrentChallenge)) : QString();
}

QString ScenarioInfoManager::Description() const {
    const auto game = ScenarioOnScreen();
    if (!game) return {};
    return ports::ScenariosManager::Instance().DescriptionOf(game->CurrentChallenge, game->CurrentChallengeStars);
}

QStringList ScenarioInfoManager::Goals() const {
    const auto game = ScenarioOnScreen();
    // There can be a scenario but no player to watch. The goals then stay empty, since they are
    // worded for one player.
    const Player* player = game ? WatchingPlayer(*game) : nullptr;
    return player ? ScenarioGoals::InWords(*game, *player) : QStringList();
}

QList<int> ScenarioInfoManager::Planets() const {
    const auto game = ScenarioOnScreen();
    return game ? ports::ScenariosManager::Instance().PlanetsOf(game->CurrentChallenge) : QList<int>();
}

QString ScenarioInfoManager::Picture() const {
    const auto game = ScenarioOnScreen();
    return game ? PictureOfScenario(+game->CurrentChallenge) : QString();
}

int ScenarioInfoManager::Stars() const {
    const auto game = ScenarioOnScreen();
    return game ? game->CurrentChallengeStars : 0;
}

}  // namespace ulvar
