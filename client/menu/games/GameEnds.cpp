#include "client/menu/games/GameEnds.h"

#include "client/commands/core/Lifecycle.h"
#include "client/core/Texts.h"
#include "client/foundation/dialogs/Cover.h"
#include "client/foundation/dialogs/Message.h"
#include "client/ports/identity/People.h"
#include "client/ports/online/Calls.h"

namespace ulvar {

namespace {

void AskWhetherToKeepReplay(const Guid& gameId) {
    ports::YesNoActionPanelManager::Instance()
        .Show({.Text = Translate("Games/KeepReplay"), .YesFirst = true})
        .Done([gameId](bool yes) {
            if (!yes) Lifecycle::RemoveReplay(gameId);
        });
}

}  // namespace

void GameEnds::PutAway(const Guid& gameId) {
    ports::Platform::Instance()
        .Call(GameCalls::ArchiveGame, GuidSignal::OfGame(gameId))
        .Fail(&games_, [] { ShowNotice(Translate("Games/NotPutAway")); })
        .Always(&games_, [this] { games_.Update(); });
    games_.Remove(gameId);
    // On other pages the user wouldn't know which game the question is about.
    if (page_.Current() == "Enter") AskWhetherToKeepReplay(gameId);
}

/// Covers the list until the platform has ended a game. Users who stop waiting see there what has come of it.
Promise<GameCommandReplySignal> GameEnds::Await(const Promise<GameCommandReplySignal>& end) {
    const auto look = [this] { games_.Fetch(); };
    return CoverDeed(end, [=, this] { look(), end.Done(&games_, look); });
}

void GameEnds::Surrender(const Guid& gameId) {
    Await(ports::Platform::Instance().CallOnce(GameCalls::SurrenderGame, GuidSignal::OfGame(gameId)))
        .Done(&games_, [=, this] { Leave(gameId); })
        .Fail(&games_, [=, this] { TellUnlessOver(gameId, "Notifications/SurrenderFailed"); });
}

void GameEnds::Claim(const Guid& gameId) {
    Await(ports::Platform::Instance().CallOnce(GameCalls::EndGameBecauseOfDueTime, GuidSignal::OfGame(gameId)))
        // The late player may have moved just before, and with several people the game goes on.
        .Done(&games_,
              [=, this] {
                  IsOver(gameId).Always(&games_, [=, this](bool isOver) { isOver ? Leave(gameId) : games_.Fetch(); });
              })
        .Fail(&games_, [=, this] { TellUnlessOver(gameId, "Games/NotClaimed"); });
}

void GameEnds::Leave(const Guid& gameId) { games_.TournamentOf(gameId) ? games_.Fetch() : PutAway(gameId); }

/// Asks the platform whether the game is over for the user. Rejected with false if there is no answer.
Promise<bool> GameEnds::IsOver(const Guid& gameId) {
    const Deferred<bool> isOver;
    ports::Platform::Instance()
        .Call(GameCalls::CompactGame, GuidSignal::OfGame(gameId))
        .Fail([isOver] { isOver.Reject(false); })
        .Done([isOver](const CompactGameReplySignal& reply) {
            const auto& game = reply.CompactGame;
            isOver.Resolve(game && (game->GameEnded || HasLeft(*game, OwnId())));
        });
    return isOver;
}

void GameEnds::TellUnlessOver(const Guid& gameId, const char* problem) {
    IsOver(gameId).Always(&games_, [=, this](bool isOver) {
        if (!isOver) ShowNotice(Translate(problem));
        games_.Update();
    });
}

}  // namespace ulvar
