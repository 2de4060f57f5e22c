/*
 * Banks the time left after a turn as a budget, from which the next due time is computed, so the
 * quota has to be set before the due time.
 */
#include "rules/model/TurnTimeHelper.h"

namespace ulvar::TurnTimeHelper {

namespace {

bool HasTurnTimes(const Game& game) {
    return game.MetaGameInfos.GameType != GameType::Local && game.MetaGameInfos.GameType != GameType::Tutorial;
}

DateTime Now(const Game& game) {
    if (!game.UtcNow) throw std::logic_error("A game with turn times needs a clock");
    return game.UtcNow();
}

}  // namespace

void SetPlayerTimeQuota(Game& game, const Guid& activePlayer) {
    if (!HasTurnTimes(game)) return;
    MetaGameInfos& infos = game.MetaGameInfos;
    // A player past the due time has zero left, not a debt. With 2 minutes left, 3 added and a cap
    // of 4, the budget becomes 4.
    const TimeSpan timeLeft = std::max(infos.PlayerDueTimes[activePlayer] - Now(game), TimeSpan());
    infos.PlayerTurnTimeQuotas.Set(activePlayer, std::min(timeLeft + infos.AdditionalTimePerTurn, infos.TimeForTurn));
}

void SetPlayerDueTime(Game& game, const Guid& player) {
    if (HasTurnTimes(game))
        game.MetaGameInfos.SetNextTurnDueTimeNew(player, Now(game) + game.MetaGameInfos.PlayerTurnTimeQuotas[player]);
}

}  // namespace ulvar::TurnTimeHelper
