/*
 * Finds the next game that waits for the user and offers it on a button. UpdateData asks the
 * platform through Ask, Download fetches the named game unless it is already held in the same
 * state, and Offer fills in the texts and moves the button. A game that waits behind a plan is
 * offered without a question and wins over any answer. isAsking_ and asksAgain_ keep the questions
 * apart, and click leads to next_.
 */
#include "client/game/screen/GoToNextGameManager.h"

#include "client/commands/core/GameHolder.h"
#include "client/elements/PlayerNames.h"
#include "client/game/panels/Watching.h"
#include "client/ports/game/Planning.h"
#include "client/ports/identity/People.h"
#include "client/ports/menu/Games.h"
#include "client/ports/online/Calls.h"
#include "client/ports/tutorial/Tutorial.h"
#include "client/stage/Pause.h"
#include "client/stage/SignImage.h"

#include <QStringList>

namespace ulvar {

namespace {

constexpr double SecondsBetweenQuestions = 3;

// This is also false when no game is on screen, so an answer that arrives after the user has left
// is dropped.
bool IsAnotherGameOnScreen(const Guid& gameId) {
    const Guid& current = GameHolder::Instance().CurrentGameGuid();
    return !current.IsEmpty() && current != gameId;
}

/// The game behind a plan if it waits for the user. The way back to it comes before all other games.
GamePtr AwaitedBehindPlan() {
    const GameData* game = GameHolder::Instance().Find(ports::PlanningModeManager::Instance().GameId());
    return game && IsAwaited(*game->Data, OwnId()) ? game->Data : nullptr;
}

}  // namespace

void GoToNextGameManager::Init() {
    // next_ and state_ stay, so a game that is still held can be offered again without a download.
    // A running question is not stopped either, and its answer may bring the button back.
    isOffered_ = false;
    tweener_.GoToTransition("Exit");
}

void GoToNextGameManager::UpdateData() {
    if (GameHolder::Instance().CurrentGameGuid().IsEmpty()) return;
    // Offer looks for the game behind the plan itself, so nullptr leads to the way back if there
    // is one, and otherwise hides the button.
    if (!ports::Platform::Instance().IsOnline() || AwaitedBehindPlan()) return Offer(nullptr);
    if (isAsking_) {
        // Several calls during one question fold into a single repeat.
        asksAgain_ = true;
        return;
    }
    isAsking_ = true;
    // The pause runs beside the question, not after it. An answer after 1 second leaves 2 more to
    // wait, while one that takes 5 seconds adds no wait.
    WhenAllEnd({Ask(), Pause(SecondsBetweenQuestions, this)}).Always(this, [this] {
        isAsking_ = false;
        // isAsking_ has to be false by now, or this call would only set asksAgain_ once more.
        if (std::exchange(asksAgain_, false)) UpdateData();
    });
}

Promise<> GoToNextGameManager::Ask() {
    Deferred<> answered;
    ports::Platform::Instance()
        .Call(GameCalls::GetNextGame, GuidSignal::OfGame(GameHolder::Instance().CurrentGameGuid()))
        .Always(this, [this, answered](const CompactGameReplySignal& reply) {
            // Both branches must resolve the promise. Otherwise isAsking_ would stay true and no
            // further question would be asked.
            if (!reply.CompactGame) {
                Offer(nullptr);
                answered.Resolve();
            } else {
                Download(*reply.CompactGame).Always([answered] { answered.Resolve(); });
            }
        });
    return answered;
}

Promise<> GoToNextGameManager::Download(const CompactGame& summary) {
    if (!IsAnotherGameOnScreen(summary.Id)) return Resolved();
    const GameData* held = GameHolder::Instance().Find(summary.Id);
    // The state on the platform is compared too, because a held copy may be older than the game
    // there.
    if (held && next_ == summary.Id && state_ == summary.ETag) {
        Offer(held->Data);
        return Resolved();
    }
    return ports::GameByTurnstepDownloader::Instance()
        .GetGame(summary.Id)
        .Always(this, [this, id = summary.Id, state = summary.ETag](const GamePtr& game) {
            // The user may have opened this very game, or left the board, during the download.
            if (!IsAnotherGameOnScreen(id)) return;
            state_ = state;
            Offer(game);
        });
}

void GoToNextGameManager::Offer(const GamePtr& found) {
    const GamePtr planned = AwaitedBehindPlan();
    const GamePtr& game = planned ? planned : found;
    isOffered_ = game != nullptr;
    // Without a game the old texts remain, so the button keeps its words while it leaves.
    if (game) {
        const Guid& account = OwnId();
        const Player* own = game->Players.Find(account);
        const bool hasFaction = own && own->Faction != Faction::None;
        sign_ = hasFaction ? "faction-" + SignNamedAfter(NameOf(own->Faction)) : QStringLiteral("guest");

        QStringList names;
        for (const auto& [id, player] : game->Players) {
            if (id != account) names.append(NameOnScreen(*game, player));
        }
        opponents_ = TranslateJoined("Generic/List", names);
        title_ = planned ? WayBackTo(*game) : Translate("InGameMenu/NextGame");
        next_ = game->Id;
        Q_EMIT changed();
    }
    UpdateHUD();
}

bool GoToNextGameManager::IsOffered() const { return isOffered_ && !ports::TutorialManager::Instance().InTutorial(); }

void GoToNextGameManager::UpdateHUD() {
    if (GameHolder::CurrentGameOrNull()) IsOffered() ? tweener_.Enter() : tweener_.Exit();
}

void GoToNextGameManager::click() {
    if (!IsOffered()) return;
    const Game& current = *GameHolder::Instance().CurrentGame().Data;
    // The current game is dealt with before ToGameClicked, which may replace the game that this
    // reference points to.
    if (current.MetaGameInfos.GameEnded)
        ports::Platform::Instance().Report(GameCalls::ArchiveGame, GuidSignal::OfGame(current.Id));
    ports::MainGameScreenManager::Instance().ToGameClicked(next_);
}

}  // namespace ulvar
