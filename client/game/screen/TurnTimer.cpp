#include "client/game/screen/TurnTimer.h"

#include "client/commands/core/GameHolder.h"
#include "client/core/Numbers.h"
#include "client/core/Texts.h"
#include "client/elements/PlayerNames.h"
#include "client/foundation/PlatformTime.h"
#include "client/foundation/dialogs/LatePlayers.h"
#include "client/ports/game/Panels.h"
#include "client/ports/identity/People.h"
#include "client/ports/menu/Games.h"
#include "client/ports/online/Calls.h"

#include <limits>

namespace ulvar {

namespace {

constexpr double SecondsAfterClaim = 120;
/// The last tick that a calendar has. As a player's time it means that no time is running.
constexpr std::int64_t Never = 3155378975999999999;

/// The online game that is played, or nullptr. While moves are planned, this is the real game, whose time goes on.
const Game* PlayedOnlineGame() {
    const GameData* played = GameHolder::PlayedGameOrNull();
    if (!played || !played->Data || ports::MainGameScreenManager::Instance().Reloading()) return nullptr;
    return IsPlayedOnline(*played->Data) ? played->Data.get() : nullptr;
}

/// The player whose time is shown: the user when awaited, otherwise the player whose time runs out first.
Guid WhoseTimeCounts(const Game& game) {
    const std::vector<Guid>& awaited = game.AwaitingInputFromPlayers;
    const Guid account = OwnId();
    if (Contains(awaited, account)) return account;
    Guid first;
    std::int64_t earliest = std::numeric_limits<std::int64_t>::max();
    for (const Guid& id : awaited) {
        const DateTime* due = game.MetaGameInfos.PlayerDueTimes.Find(id);
        if (!due || due->Ticks >= earliest) continue;
        earliest = due->Ticks;
        first = id;
    }
    return first;
}

}  // namespace

TurnTimer::TurnTimer() {
    FrameLoop::Instance().EveryFrame(FrameStage::Update, this, [this](double) { Update(); });
}

TurnTimer::State TurnTimer::Read() const {
    State state;
    const Game* game = PlayedOnlineGame();
    if (!game) return state;
    state.IsConnected = ports::Platform::Instance().IsOnline();

    // Only ranked and casual games show the time, because tournaments have other rules for players who are late.
    const GameType type = game->MetaGameInfos.GameType;
    if (type != GameType::Ranked && type != GameType::Casual) return state;
    // After the end of the game a player who has given up is still awaited, but no time is running.
    if (game->GamePhase == GamePhase::EndPhase) return state;

    const Guid player = WhoseTimeCounts(*game);
    const DateTime* due = game->MetaGameInfos.PlayerDueTimes.Find(player);
    if (!due || due->Ticks >= Never) return state;
    state.IsYours = player == OwnId();
    const DateTime now = PlatformNow();
    const TimeSpan left{due->Ticks - now.Ticks};
    const bool isOver = left.Ticks < 0;
    state.Text = isOver ? Translate("Game/OutOfTime") : ToClock(left);
    state.CanClaim = isOver && !state.IsYours && !game->MetaGameInfos.GameEnded && !claimed_.IsWaiting();
    return state;
}

void TurnTimer::Update() {
    if (ports::GameScreen().Reloading()) claimed_.Cancel();
    State now = Read();
    if (now == shown_) return;
    const bool isBarNew = now.CanClaim != shown_.CanClaim || now.IsConnected != shown_.IsConnected;
    shown_ = std::move(now);
    if (isBarNew) ports::ActionBar::Instance().Redraw();
    Q_EMIT changed();
}

void TurnTimer::ClaimVictory() {
    const Game* game = PlayedOnlineGame();
    const Player* late = game ? game->Players.Find(WhoseTimeCounts(*game)) : nullptr;
    if (!late) return;
    const Guid gameId = game->Id;
    const auto isLate = [this] { return CanClaimVictory(); };
    AskToClaimVictory(NameInSentence(late->Name), isLate).Done(this, [this, gameId](bool yes) {
        if (!yes) return;
        claimed_ = FrameLoop::Instance().After(SecondsAfterClaim, this, [] {});
        ports::Platform::Instance()
            .Call(GameCalls::EndGameBecauseOfDueTime, GuidSignal::OfGame(gameId))
            .Fail(this, [this, gameId] {
                claimed_.Cancel();
                ports::OnlinePlayManager::Instance().TellUnlessOver(gameId, "Games/NotClaimed");
            });
    });
}

}  // namespace ulvar
