#include "client/foundation/dialogs/LatePlayers.h"

#include "client/core/DeviceClock.h"
#include "client/core/Options.h"
#include "client/core/Texts.h"
#include "client/foundation/PlatformTime.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/online/Diagnostics.h"

namespace ulvar {

Promise<bool> AskToClaimVictory(const QString& late) {
    ports::YesNoActionPanelManager& dialog = ports::YesNoActionPanelManager::Instance();
    const QDateTime first = QDateTime::fromString(Options<ConnectionOptions>().NoKicksBefore, Qt::ISODate);
    const DateTime now = PlatformNow();
    const bool isForbidden = first.isValid() && ToCalendar(now) < first;
    if (!isForbidden || ports::DebugViewManager::Instance().Developer())
        return dialog.Show({Translate("Game/KickPlayer").arg(late)});
    dialog.Show(
        {.Text = Translate("Game/KickDisabled").arg(TranslateTime("Dates/MomentOfYear", first)), .OnlyTells = true});
    return Resolved(false);
}

}  // namespace ulvar
