/*
 * Runs the banner through entering, waiting and leaving, and resolves the promise of Show once
 * that is over. The number of the latest banner keeps an older one's timer from dismissing a newer
 * one. Turn banners pass through ShowTurn, which drops them during a plan, but round banners do
 * not.
 */
#include "client/game/screen/Banners.h"

#include "client/commands/core/GameHolder.h"
#include "client/core/Texts.h"
#include "client/elements/PlayerNames.h"
#include "client/foundation/transitions/Animations.h"
#include "client/ports/game/Planning.h"
#include "client/stage/Pause.h"

namespace ulvar {

Promise<> Banners::Show(const QString& text, int kind) {
    text_ = text;
    kind_ = kind;
    Q_EMIT changed();
    if (AreAnimationsSkipped()) return Resolved();
    const Deferred<> left;
    // The number is raised when this lambda is made, before the banner enters. If banner 5 comes
    // while 4 waits, 4 finds 4 != 5, skips the exit and only resolves its own promise.
    const auto leave = [this, left, number = ++number_] {
        // Unless another one has taken its place
        const Promise<> exit = number == number_ ? tweener_.Exit() : Resolved();
        exit.Always(this, [left] { left.Resolve(); });
    };
    tweener_.Enter().Always(this, [this, leave] { Pause(AtChosenSpeed(2), this).Done(leave); });
    return left;
}

void Banners::Reset() {
    // A banner that still waits now finds a newer number and does not start another exit.
    number_++;
    tweener_.GoToTransition("Exit");
}

Promise<> Banners::AnimateNewRound(int index) {
    return Show(index < 0 ? Translate("Specific/Setup") : Translate("Specific/RoundNumber").arg(index + 1));
}

Promise<> Banners::ShowTurn(const QString& text, int kind) {
    // In a plan nobody has a turn.
    return ports::PlanningModeManager::Instance().Planning() ? Resolved() : Show(text, kind);
}

Promise<> Banners::AnimateNewTurn(const Player& player) {
    return ShowTurn(NameOnScreen(*GameHolder::Instance().CurrentGame().Data, player), +player.HomePlanet);
}

Promise<> Banners::AnimateYourTurn() { return ShowTurn(Translate("Players/YourTurn")); }

}  // namespace ulvar
