#include "client/board/Announcements.h"

#include "client/commands/core/GameHolder.h"
#include "client/core/Texts.h"
#include "client/foundation/transitions/Animations.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/stage/FrameLoop.h"

namespace ulvar {

Promise<> Announcements::Announce(const QString& text) {
    if (AreAnimationsSkipped()) return Resolved();
    ports::NotificationsManager::Instance().NewNotification(text);
    const Deferred<> read;
    FrameLoop::Instance().After(AtChosenSpeed(1), this, [read] { read.Resolve(); });
    return read;
}

Promise<> Announcements::AnimateNewRound(int index) {
    return Announce(index < 0 ? Translate("Specific/Setup") : Translate("Specific/RoundNumber").arg(index + 1));
}

Promise<> Announcements::AnimateNewTurn(const Player& player) {
    const std::vector<Guid>& people = GameHolder::Instance().CurrentGame().LocalPlayers;
    if (!Contains(people, player.Id)) return Resolved();
    if (people.size() == 1) return AnimateYourTurn();
    return Announce(Translate("Notifications/TurnOf").arg(QString::fromStdString(player.Name)));
}

Promise<> Announcements::AnimateYourTurn() { return Announce(Translate("Notifications/YourTurn")); }

}  // namespace ulvar
