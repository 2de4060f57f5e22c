/*
 * Opens a player's turn and its end. On a new turn both questions switch the music, but only the
 * first announces the player and sets the reset point. The commit button ties them together: it is
 * active during the turn once the main action is taken, and again when the turn is to be ended.
 */
#include "client/commands/core/AutoReplyManager.h"
#include "client/commands/core/Dispatcher.h"
#include "client/commands/core/EngineCommands.h"
#include "client/commands/core/MessageManager.h"
#include "client/commands/display/GameMusic.h"
#include "client/core/Texts.h"
#include "client/ports/board/Board.h"
#include "client/ports/game/Actions.h"
#include "client/ports/game/Panels.h"
#include "client/ports/identity/People.h"

/// The questions of a player's turn: what to do, and whether to end it.
namespace ulvar {

namespace {

void AnnounceTurn(const Player& player) {
    ports::UlvarOverlaysManager& overlays = ports::UlvarOverlaysManager::Instance();
    // The user's own animation needs both an online game and the own id. In a local game the
    // general one is used for every seat.
    const bool isOnline = !GameHolder::Instance().CurrentGame().IsLocal;
    if (isOnline && player.Id == OwnId()) {
        overlays.AnimateYourTurn();
    } else {
        overlays.AnimateNewTurn(player);
    }
}

// Both conditions count: in the action phase without a main action the button stays off, and so it
// does in any other phase.
bool MayEndTurn(const Guid& playerId) {
    const Game& game = *GameHolder::Instance().CurrentGame().Data;
    return game.GamePhase == GamePhase::ActionPhase && game.Players[playerId].TakenMainAction;
}

}  // namespace

Promise<> InteractionPlayerTurnCommand::Ask() {
    // Runs on every call, not just on a new turn, so that leftover replies don't answer this
    // question.
    AutoReplyManager::Instance().DropUnused();
    if (MessageManager::Instance().IsTurnNew) {
        const Game& game = *GameHolder::Instance().CurrentGame().Data;
        AnnounceTurn(game.Players[PlayerId]);
        PlayMusicOf(game.Players[PlayerId], game);
        SetResetPoint(true);
    }
    return AskUnlessPlanned([this] {
        ports::GamePanelManager::Instance().DoAnyAction(PlayerId);
        ports::CommitButton& commit = ports::CommitButton::Instance();
        MayEndTurn(PlayerId) ? commit.Activate(PlayerId) : commit.Deactivate();
    });
}

Promise<> InteractionEndTurnCommand::Ask() {
    if (MessageManager::Instance().IsTurnNew) {
        const Game& game = *GameHolder::Instance().CurrentGame().Data;
        PlayMusicOf(game.Players[PlayerId], game);
    }
    // These checks come after the music, which therefore changes even if nobody is asked here.
    // Each one ends the command as resolved, with no prompt and no active button.
    if (AskElsewhere()) return Resolved();
    if (IsPlanned()) return Resolved();

    ports::ActionsListViewManager::Instance().Hide();
    if (Dispatcher::Instance().NextRequest()) return Resolved();
    // Outside the action phase there is no turn to end, so the player is told to press done
    // instead.
    const bool isTurn = GameHolder::Instance().CurrentGame().Data->GamePhase == GamePhase::ActionPhase;
    ports::PutQuestion(Translate(isTurn ? "CallToAction/EndTurn" : "CallToAction/PressDone"));
    ports::CommitButton::Instance().Activate(PlayerId);
    return Resolved();
}

}  // namespace ulvar
