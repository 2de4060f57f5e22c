#include "client/board/Announcements.h"

#include "client/commands/core/GameHolder.h"
#include "client/core/Texts.h"
#include "client/elements/PlayerNames.h"
#include "client/foundation/transitions/Animations.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/game/Screen.h"
#include "client/stage/Pause.h"

namespace ulvar {

Promise<> Announcements::Announce(const QString& text, bool always) {
    if (AreAnimationsSkipped() && !always) return Resolved();
    ports::NotificationsManager::Instance().NewNotification(text);
    return Pause(AtChosenSpeed(1), this);
}

Promise<> Announcements::AnimateNewRound(int index) {
    if (index == Game::LastRound) return Announce(Translate("Notifications/LastRound"));
    return Announce(index < 0 ? Translate("Specific/Setup") : Translate("Specific/RoundNumber").arg(index + 1));
}

Promise<> Announcements::AnimatePhase(GamePhase phase) {
    const std::pair now(GameHolder::Instance().CurrentGameGuid(), phase);
    const QString term = "Notifications/" + QString::fromStdString(NameOf(phase));
    if (now == std::exchange(phase_, now) || !HasText(term)) return Resolved();
    return Announce(Translate(term));
}

Promise<> Announcements::AnimateEndOfGame() { return Announce(Translate("Notifications/EndPhase")); }

Promise<> Announcements::AnimateNewTurn(const Player& player) {
    const GameData& current = GameHolder::Instance().CurrentGame();
    const std::vector<Guid>& people = current.LocalPlayers;
    if (!Contains(people, player.Id)) return Resolved();
    if (people.size() == 1) return AnimateYourTurn();
    // However fast the game is, people have to know to whom they hand the device.
    const bool always = !ports::MainGameScreenManager::Instance().SkipAnimations;
    return Announce(Translate("Notifications/TurnOf").arg(NameOnScreen(*current.Data, player)), always);
}

Promise<> Announcements::AnimateYourTurn() { return Announce(Translate("Notifications/YourTurn")); }

}  // namespace ulvar
