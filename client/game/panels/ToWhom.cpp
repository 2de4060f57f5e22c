#include "client/game/panels/ToWhom.h"

#include "client/commands/core/GameHolder.h"
#include "client/core/Texts.h"
#include "client/elements/PlayerNames.h"
#include "client/ports/game/Planning.h"

namespace ulvar {

QString ToWhom(const QString& question) {
    const GameData* game = GameHolder::CurrentGameOrNull();
    if (!game || question.isEmpty() || game->LocalPlayers.size() < 2) return question;
    // While moves are planned, one person moves for everybody, and the device isn't handed over.
    if (ports::PlanningModeManager::Instance().Planning()) return question;
    const std::vector<Guid>& awaited = game->Data->AwaitingInputFromPlayers;
    if (awaited.empty() || !Contains(game->LocalPlayers, awaited.front())) return question;
    return Translate("CallToAction/ToPerson")
        .arg(NameOnScreen(*game->Data, game->Data->Players[awaited.front()]), question);
}

}  // namespace ulvar
