#include "client/board/Announcements.h"

#include "client/commands/core/GameHolder.h"
#include "client/core/Texts.h"
#include "client/elements/PlayerNames.h"
#include "client/foundation/transitions/Animations.h"
#include "client/ports/game/Planning.h"
#include "client/ports/game/Screen.h"
#include "client/ports/tutorial/Tutorial.h"
#include "client/stage/Pause.h"

namespace ulvar {

Promise<> Announcements::Announce(const QString& text, Moment moment, bool always) {
    if (AreAnimationsSkipped() && !always) return Resolved();
    ports::NotificationsManager::Instance().NewAnnouncement(text, moment);
    return Pause(AtChosenSpeed(1), this);
}

Promise<> Announcements::AnimateNewRound(int index) {
    if (index == Game::LastRound) return Announce(Translate("Notifications/LastRound"));
    return Announce(index < 0 ? Translate("Specific/Setup") : Translate("Specific/RoundNumber").arg(index + 1));
}

Promise<> Announcements::AnimatePhase(GamePhase phase) {
    // On the way back people would hear a second time of the phase that they are in.
    if (ports::PlanningModeManager::Instance().Planning()) return Resolved();
    const std::pair now(GameHolder::Instance().CurrentGameGuid(), phase);
    const QString term = "Notifications/" + QString::fromStdString(NameOf(phase));
    if (now == std::exchange(phase_, now) || !HasText(term)) return Resolved();
    return Announce(Translate(term));
}

Promise<> Announcements::AnimateNewTurn(const Player& player) {
    const GameData& current = GameHolder::Instance().CurrentGame();
    const std::vector<Guid>& people = current.LocalPlayers;
    // Whoever plans moves for everybody.
    if (ports::PlanningModeManager::Instance().Planning()) return Resolved();
    const QString name = NameOnScreen(*current.Data, player);
    const std::pair now(current.Data->Id, player.Id);
    const bool isAgain = now == std::exchange(player_, now);
    if (!Contains(people, player.Id)) return Announce(Translate("Notifications/TurnOfOther").arg(name), Moment::Turn);
    // In a lesson nobody hands over the device.
    if (people.size() == 1 || ports::TutorialManager::Instance().InTutorial()) return AnimateYourTurn();
    // Whoever takes moves back still has the device.
    if (isAgain) return Resolved();
    // However fast the game is, people have to know to whom they hand the device.
    const bool always = !ports::MainGameScreenManager::Instance().SkipAnimations();
    return Announce(Translate("Notifications/TurnOf").arg(name), Moment::Turn, always);
}

Promise<> Announcements::AnimateYourTurn() { return Announce(Translate("Notifications/YourTurn"), Moment::Turn); }

}  // namespace ulvar
