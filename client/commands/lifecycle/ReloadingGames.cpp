#include "client/commands/core/Dispatcher.h"
#include "client/commands/core/EngineCommands.h"
#include "client/commands/core/GameHolder.h"
#include "client/commands/core/Lifecycle.h"
#include "client/commands/lifecycle/OntoScreen.h"
#include "client/commands/lifecycle/Seats.h"
#include "client/commands/push/PushedNews.h"
#include "client/core/Preferences.h"
#include "client/ports/game/History.h"
#include "client/ports/game/Screen.h"
#include "client/ports/identity/People.h"
#include "client/ports/online/Calls.h"
#include "client/ports/online/PushedMessages.h"
#include "rules/engine/RecordedGame.h"
#include "rules/protocol/GameMessages.h"

#include <algorithm>

namespace ulvar {

namespace {

using Messages = std::vector<std::shared_ptr<HalvexMessageBase>>;

constexpr double SecondsBetweenMoves = 0.6;

const std::vector<Guid>& AwaitedIn(const Game& game) {
    return game.AwaitingInputFromPlayers.empty() ? game.AwaitingEndTurnFromPlayers : game.AwaitingInputFromPlayers;
}

/// Moves from before the question can't be taken back.
void AskAwaitedQuestion() {
    const GamePtr game = GameHolder::Instance().CurrentGame().Data;
    ports::GameScreen().SetResetPoint(false);
    ports::GameScreen().LoadInteraction(game);
}

// Online games: a user who comes back sees the moves that others have made meanwhile

bool WantsToSeeMoves(const Game& game) {
    const MetaGameInfos& infos = game.MetaGameInfos;
    const bool isFast = infos.GameType == GameType::Ranked && infos.TimeForTurn < TimeSpan::FromMinutes(60);
    return Prefs().GetInt(pref::WatchReplay, 1) == 1 && !isFast && game.NetworkGameInfos && game.TurnSteps &&
           !game.TurnSteps->empty() && !game.TurnSteps->front().Actions.empty();
}

/// Whether the message is a surrender, which can't be shown again.
bool IsSurrender(const HalvexMessageBase& message) {
    return dynamic_cast<const NotifySurrenderActionStreamMessage*>(&message) != nullptr;
}

/// All moves since the user last ended a turn.
Messages MovesSinceOwnTurn(const Game& game) {
    if (!WantsToSeeMoves(game)) return {};
    const Guid account = OwnId();
    Messages moves;
    for (const TurnStep& turn : *game.TurnSteps) {
        for (const auto& message : turn.Actions) {
            moves.push_back(message);
            const auto* end = dynamic_cast<const NotifyEndTurnMessage*>(message.get());
            const bool isOwnEnd = end && end->PlayerId == account;
            if (isOwnEnd || IsSurrender(*message)) moves.clear();
        }
    }
    return moves;
}

Messages LastTurnOf(const Game& game) {
    Messages moves;
    for (const TurnStep& turn : game.TurnSteps.value()) {
        if (!turn.Actions.empty()) moves.clear();
        for (const auto& message : turn.Actions) {
            moves.push_back(message);
            if (IsSurrender(*message)) moves.clear();
        }
    }
    return moves;
}

/// The game as it stood before its last moves.
GamePtr Before(const Messages& moves, const Game& game) {
    const NetworkGameInfos& infos = *game.NetworkGameInfos;
    TurnStepAdditionalDataTuple stored{.AdditionalGameData = infos.AdditionalGameData,
                                       .ReadyPlayers = infos.Ready,
                                       .Version = infos.Version,
                                       .EloMatchResults = infos.EloMatchResults,
                                       .Etag = game.TIdPre,
                                       .PureAIPlayers = infos.PureAIPlayers,
                                       .StoredOfflineActions = game.StoredOfflineActions};
    TurnStep& known = stored.TurnSteps.emplace().emplace_back();
    for (const TurnStep& turn : *game.TurnSteps) {
        known.Actions.insert(known.Actions.end(), turn.Actions.begin(), turn.Actions.end());
    }
    known.Actions.resize(known.Actions.size() - moves.size());

    const auto before = std::make_shared<Game>(RebuildGame(stored, game.UtcNow));
    before->TurnSteps = game.TurnSteps;
    before->NetworkGameInfos = game.NetworkGameInfos;
    // The times stay as they are, because the clock has gone on since the earlier moment.
    MetaGameInfos& times = before->MetaGameInfos;
    times.CurrentMessageSequence = game.MetaGameInfos.CurrentMessageSequence;
    times.NextTurnDueTime = game.MetaGameInfos.NextTurnDueTime;
    times.PlayerDueTimes = game.MetaGameInfos.PlayerDueTimes;
    times.PlayerTurnTimeQuotas = game.MetaGameInfos.PlayerTurnTimeQuotas;
    times.AdditionalTimePerTurn = game.MetaGameInfos.AdditionalTimePerTurn;
    times.RankedGameTimeMode = game.MetaGameInfos.RankedGameTimeMode;
    return before;
}

/// The last step of loading a game. After it the game is played.
struct DisplayUnlockReloadCommand final : ICommand {
    DisplayUnlockReloadCommand(GamePtr loaded, std::function<void()> unlock)
        : Loaded(std::move(loaded)), Unlock(std::move(unlock)) {}

    GamePtr Loaded;
    std::function<void()> Unlock;

    Promise<> Execute() override {
        GameData* current = GameHolder::Instance().CurrentGameOrNull();
        if (!current || !ports::GameScreen().Reloading()) return Resolved();
        current->IsEarlier = false;
        RestoreTimes(*current);
        ports::GameScreen().BeginPlaying();
        const bool isAnswered = !current->Unsent.empty();
        if (Unlock && !isAnswered && !IsQuestionWaiting()) Unlock();
        return Resolved();
    }

private:
    /// The moves that were shown have computed times of their own.
    void RestoreTimes(const GameData& game) const {
        MetaGameInfos& times = game.Data->MetaGameInfos;
        times.PlayerDueTimes = Loaded->MetaGameInfos.PlayerDueTimes;
        times.PlayerTurnTimeQuotas = Loaded->MetaGameInfos.PlayerTurnTimeQuotas;
        if (const CommandPtr news = game.WaitingTimes.lock()) news->Execute();
    }

    static bool IsQuestionWaiting() {
        const Dispatcher& queues = Dispatcher::Instance();
        return queues.NextRequest() || std::ranges::any_of(queues.QueuedDisplays(), [](const CommandPtr& command) {
                   return dynamic_cast<const InteractionCommand*>(command.get()) != nullptr;
               });
    }
};

/// Queues `unlock`, which lets the game go on once everything before it has been shown.
void UnlockReload(const GamePtr& loaded, std::function<void()> unlock) {
    Dispatcher::Instance().TryDisplay(std::make_shared<DisplayUnlockReloadCommand>(loaded, std::move(unlock)));
}

/// Shows moves one after the other, as if they happened now.
struct MovesShown : std::enable_shared_from_this<MovesShown> {
    GamePtr Loaded;
    Messages Moves;
    std::size_t Next = 0;

    /// The moves that were started last. Earlier ones stop, because a game that is loaded again shows its moves anew.
    static inline std::weak_ptr<MovesShown> Latest;

    void Start() { Step(); }

private:
    void Step() {
        if (Latest.lock() != shared_from_this()) return;
        const bool wasLeft = GameHolder::Instance().CurrentGameGuid() != Loaded->Id || !ports::GameScreen().Reloading();
        if (wasLeft) return;
        if (!Dispatcher::Instance().QueuedDisplays().empty()) return Wait();
        if (Next == Moves.size()) return End();
        ports::LPManager::Instance().HandleMessage(*Moves[Next++], true);
        Wait();
    }

    void Wait() {
        FrameLoop::Instance().After(SecondsBetweenMoves, &Dispatcher::Instance(),
                                    [self = shared_from_this()] { self->Step(); });
    }

    void End() {
        const Game& game = *GameHolder::Instance().CurrentGame().Data;
        const Player* own = game.Players.Find(OwnId());
        const bool wasTakenOver = own && own->IsAI;
        // The last move may have led to the question already.
        const auto* question = dynamic_cast<InteractionCommand*>(Dispatcher::Instance().CurrentInteraction().get());
        const bool isAsked = question && Contains(AwaitedIn(game), question->PlayerId);
        UnlockReload(Loaded, [=] {
            if (wasTakenOver) {
                ports::GameScreen().DisplayEndGame();
            } else if (!isAsked) {
                AskAwaitedQuestion();
            }
        });
    }
};

struct DisplayReloadGameCommand final : ICommand {
    /// Chooses the moves that are shown again.
    using Selection = Messages (*)(const Game& game);
    DisplayReloadGameCommand(GamePtr game, bool isLocal, Selection moves)
        : Loaded(std::move(game)),
          IsLocal(isLocal),
          Moves(moves),
          Sequence(Loaded->MetaGameInfos.CurrentMessageSequence) {}

    GamePtr Loaded;
    bool IsLocal;
    Selection Moves;
    /// The number of the last message in the loaded game when this command was made. Later messages may reach
    /// the loaded game, but never a copy of it.
    int Sequence;

    Promise<> Execute() override {
        ports::ReplayManager::Instance().ToggleControls(false);
        return IsLocal ? OpenLocal() : OpenOnline();
    }

private:
    void PutIntoHolder(const GamePtr& shown) {
        // Leaving a local game sets it back to its undo point, so the game is left before the loaded one comes.
        GameHolder::Instance().SetCurrentGameGuid(Guid::Empty);
        GameData game{.Data = shown, .IsLocal = IsLocal, .IsEarlier = shown != Loaded};
        if (IsLocal) {
            Seats::TakeAgain(game);
            Seats::GivePictures(game);
        } else {
            const Guid account = OwnId();
            if (shown->Players.Contains(account)) game.LocalPlayers = {account};
        }
        GameHolder::Instance().Games[shown->Id] = std::move(game);
        GameHolder::Instance().SetCurrentGameGuid(shown->Id);
    }

    Promise<> OpenLocal() {
        PutIntoHolder(Loaded);
        return OntoScreen::Open(Loaded->Id, [game = Loaded] { UnlockReload(game, AskAwaitedQuestion); });
    }

    Promise<> OpenOnline() {
        const auto shown = std::make_shared<MovesShown>();
        MovesShown::Latest = shown;
        shown->Loaded = Loaded;
        GamePtr game = Loaded;
        try {
            shown->Moves = Moves(*Loaded);
            if (!shown->Moves.empty()) {
                game = Before(shown->Moves, *Loaded);
                game->MetaGameInfos.CurrentMessageSequence = Sequence;
            }
        } catch (...) {
            Db::LogException("The last moves cannot be shown again", std::current_exception());
            shown->Moves.clear();
        }
        PutIntoHolder(game);
        // Messages that came while the game was loading have reached only the copy that was open before.
        PushedNews::AskForMessages(game->Id, game->MetaGameInfos.CurrentMessageSequence + 1);
        return OntoScreen::Open(Loaded->Id, [shown] { shown->Start(); });
    }
};

}  // namespace

void Lifecycle::DisplayReloadGame(const GamePtr& game, bool isLocal) {
    Dispatcher::Instance().TryDisplay(std::make_shared<DisplayReloadGameCommand>(game, isLocal, MovesSinceOwnTurn));
}

void Lifecycle::DisplayReloadGameAsItIs(const GamePtr& game, bool isLocal) {
    const auto noMoves = [](const Game&) { return Messages(); };
    Dispatcher::Instance().TryDisplay(std::make_shared<DisplayReloadGameCommand>(game, isLocal, noMoves));
}

void Lifecycle::DisplayLastTurnOf(const GamePtr& game) {
    Dispatcher::Instance().TryDisplay(std::make_shared<DisplayReloadGameCommand>(game, false, LastTurnOf));
}

}  // namespace ulvar
