/*
 * Works out the result of a scenario and lets its stars appear one after the other. Init must run
 * before Show, because it sets the stars that Show counts and reports the game for its reward.
 * Until the last star has had its time, canClose_ keeps showScores from doing anything, while
 * tryAgain works at once.
 */
#include "client/game/decisions/ChallengeCompletePanelManager.h"

#include "client/commands/core/GameHolder.h"
#include "client/core/Texts.h"
#include "client/game/end/ScenarioGoals.h"
#include "client/ports/foundation/Media.h"
#include "client/ports/game/End.h"
#include "client/ports/game/Players.h"
#include "client/ports/menu/Profile.h"
#include "client/ports/tutorial/Tutorial.h"

namespace ulvar {

void ChallengeCompletePanelManager::Init(ChallengeType challenge, bool success) {
    const GameData& current = GameHolder::Instance().CurrentGame();
    const Player* player = current.Data->Players.Find(ports::PlayerInfoManager::Instance().FocusPlayer());
    challenge_ = challenge;
    // A player who has dropped out has failed, even when the scenario itself was completed. Stars,
    // sound, reward and texts all follow success_, not the parameter.
    success_ = success && !(player && player->DroppedOut);
    stars_ = success_ ? current.Data->CurrentChallengeStars : 0;
    ports::SoundManager::Instance().Play(success_ ? "ScenarioCompleted" : "ScenarioFailed");
    // The insertion succeeds only the first time for each game, so a second Init for it doesn't
    // reach the rewards again.
    if (counted_.insert(current.Data->Id).second) {
        ports::RewardsManager::Instance().ProcessGame(current.Data, success_);
    }
    UpdateView();
}

bool ChallengeCompletePanelManager::Show() {
    if (!GamePanel::Show()) return false;
    constexpr double secondsPerStar = 0.5;
    // Without stars there is nothing to wait for.
    canClose_ = stars_ == 0;
    for (int star = 0; star < stars_; star++) {
        FrameLoop::Instance().After((star + 1) * secondsPerStar, this, [star] {
            ports::SoundManager::Instance().Play("ScenarioStar" + QString::number(star));
        });
    }
    // One more step passes after the last star. With 3 stars, the sounds come after 0.5, 1 and 1.5
    // seconds, and the player can go on after 2.
    awarding_ = FrameLoop::Instance().After((stars_ + 1) * secondsPerStar, this, [this] {
        canClose_ = true;
        UpdateView();
    });
    return true;
}

QString ChallengeCompletePanelManager::Title() const {
    return Translate(success_ ? "Scenarios/ChallengeCompleted" : "Scenarios/ChallengeFailed");
}

QString ChallengeCompletePanelManager::Text() const {
    if (challenge_ == ChallengeType::NONE) return {};
    if (success_) return Translate(QString("Scenarios/Scenario%1Completed").arg(+challenge_));
    const GameData* current = GameHolder::Instance().CurrentGameOrNull();
    // The game may no longer be there when the text is read, and then the text is empty.
    return current ? ScenarioGoals::TaleOfDefeat(*current->Data) : QString();
}

QList<int> ChallengeCompletePanelManager::Planets() const {
    return ports::ScenariosManager::Instance().PlanetsOf(challenge_);
}

void ChallengeCompletePanelManager::tryAgain() {
    Hide();
    ports::ScoringBoardPanelManager::Instance().PlayAgain();
}

void ChallengeCompletePanelManager::showScores() {
    if (!canClose_) return;
    Hide();
    ports::ScoringBoardPanelManager::Instance().Show();
}

}  // namespace ulvar
