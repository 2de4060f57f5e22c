/*
 * Decides whether a user may claim victory over a late player, and asks. The ban is measured by
 * the platform's clock, and the question is watched in each frame until it is answered.
 */
#include "client/foundation/dialogs/LatePlayers.h"

#include "client/core/DeviceClock.h"
#include "client/core/Options.h"
#include "client/core/Texts.h"
#include "client/foundation/PlatformTime.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/online/Diagnostics.h"
#include "client/stage/FrameLoop.h"

namespace ulvar {

Promise<bool> AskToClaimVictory(const QString& late, const std::function<bool()>& isLate) {
    ports::YesNoActionPanelManager& dialog = ports::YesNoActionPanelManager::Instance();
    const QDateTime first = QDateTime::fromString(Options<ConnectionOptions>().NoKicksBefore, Qt::ISODate);
    const DateTime now = PlatformNow();
    // An option that holds no valid date forbids nothing.
    const bool isForbidden = first.isValid() && ToCalendar(now) < first;
    if (!isForbidden || ports::DebugViewManager::Instance().Developer()) {
        const Promise<bool> answer = dialog.Show({Translate("Game/KickPlayer").arg(late)});
        FrameTask watch = FrameLoop::Instance().EveryFrame(FrameStage::Update, nullptr, [=, &dialog](double) {
            if (!isLate()) dialog.Hide();
        });
        // The watch was started with nullptr for an owner, so it has to be cancelled here, however
        // the question ends.
        return answer.Always([watch]() mutable { watch.Cancel(); });
    }
    dialog.Show(
        {.Text = Translate("Game/KickDisabled").arg(TranslateTime("Dates/MomentOfYear", first)), .OnlyTells = true});
    // Resolves at once, without waiting until the user has read the dialog.
    return Resolved(false);
}

}  // namespace ulvar
