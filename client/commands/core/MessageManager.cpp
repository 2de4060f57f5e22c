/*
 * Connects the rules with the screen, the people on this device and the platform. What the rules
 * report or ask becomes a command in the display queue, and what people here answer becomes a
 * request. Answers from other devices come as messages to Hear(), which queues them for the game
 * on screen and applies them at once to a game that is open behind it. LastTurn holds the turn
 * whose fate isn't settled, and news about that game may force LoadAnew(). From then on givenUp_
 * marks the copy on screen as one that is about to be replaced.
 */
#include "client/commands/core/MessageManager.h"

#include "client/commands/core/AnswerCommands.h"
#include "client/commands/core/Dispatcher.h"
#include "client/commands/core/EngineCommands.h"
#include "client/commands/core/WaitForPlatform.h"
#include "client/commands/display/Advice.h"
#include "client/commands/push/PushedNews.h"
#include "client/core/Texts.h"
#include "client/foundation/dialogs/Message.h"
#include "client/ports/game/History.h"
#include "client/ports/game/Planning.h"
#include "client/ports/game/Screen.h"
#include "client/ports/identity/People.h"
#include "client/ports/menu/Games.h"
#include "client/ports/online/PushedMessages.h"
#include "client/ports/tutorial/Tutorial.h"
#include "rules/actions/ActionController.h"
#include "rules/actions/LeavingGame.h"
#include "rules/engine/GameLogicController.h"
#include "rules/engine/RestorePoint.h"
#include "rules/protocol/AnswerMessages.h"
#include "rules/protocol/AnswerSignals.h"
#include "rules/protocol/GameMessages.h"

namespace ulvar {

Guid MessageManager::GameId() const { return GameHolder::Instance().CurrentGameGuid(); }

bool MessageManager::IsSendingTurnOf(const Guid& gameId) const {
    const auto* turn = std::get_if<TurnOnItsWay>(&LastTurn);
    return turn && turn->GameId == gameId;
}

bool MessageManager::HasFailedTurnOf(const Guid& gameId) const {
    // A turn that is still listed as on its way although its answer is there has failed. The first
    // check also makes sure that std::get finds the right alternative and doesn't throw.
    return IsSendingTurnOf(gameId) && std::get<TurnOnItsWay>(LastTurn).Answer.IsFulfilled();
}

// Covers a turn that is on its way and one that was taken back here. In both cases the platform
// may have the turn without this device knowing.
bool MessageManager::IsTurnUncertain(const Guid& gameId) const {
    const auto* turn = std::get_if<TurnTakenBack>(&LastTurn);
    return IsSendingTurnOf(gameId) || (turn && turn->GameId == gameId);
}

// Reports and questions

namespace {

/// Lets the log show the first `entries` entries. It comes before each report, so that the log tells no more than the
/// screen has shown.
struct TellCommand final : ICommand {
    // The number is fixed when the report is made, not when it is shown. If the history has 12
    // entries now and 15 by the time the command runs, the log still stops at 12.
    explicit TellCommand(std::size_t entries) : Entries(entries) {}
    std::size_t Entries;

    Promise<> Execute() override {
        ports::HistoryPanelManager::Instance().TellUpTo(Entries);
        return Resolved();
    }
};

void ShowLater(CommandPtr report) {
    const GameData* game = GameHolder::CurrentGameOrNull();
    // Both commands go into the same queue, one right after the other, so the log is brought up to
    // date just before its report. Without a game there is no history to tell, and the report goes
    // alone.
    if (game) Dispatcher::Instance().TryDisplay(std::make_shared<TellCommand>(game->Data->GameHistory.size()));
    Dispatcher::Instance().TryDisplay(std::move(report));
}

void AskLater(CommandPtr question) {
    ShowLater(std::move(question));
    // A player who is about to be asked can't plan moves.
    const Guid account = OwnId();
    // The question has to be in the queue before this check, which searches the queue. It finds
    // earlier questions to the same account as well, and it leaves planning alone if only other
    // players are asked.
    if (MessageManager::Instance().HasInteractionQueuedForPlayer(account)) {
        ports::PlanningModeManager::Instance().AllowPlanning(false);
    }
}

}  // namespace

// The list of operations is expanded here into the bodies of the port's methods: a report goes
// through ShowLater(), a question through AskLater(). EngineCommands.h expands the same list into
// the command classes, so a new entry gets its method and its class together, but its Execute() or
// Ask() must be written by hand.
#define DISPLAY(Operation, ...)                                                            \
    void MessageManager::Operation(OPERATION_PARAMETERS(__VA_ARGS__)) {                    \
        ShowLater(std::make_shared<Operation##Command>(OPERATION_ARGUMENTS(__VA_ARGS__))); \
    }
#define INTERACTION(Kind, ...)                                                                    \
    void MessageManager::Interaction##Kind(OPERATION_PARAMETERS(__VA_ARGS__)) {                   \
        AskLater(std::make_shared<Interaction##Kind##Command>(OPERATION_ARGUMENTS(__VA_ARGS__))); \
    }
#include "rules/actions/PortOperations.inc"

void MessageManager::AskAgain() {
    // However often this is called before the next frame, the question is put once.
    if (asking_.IsWaiting()) return;
    // The question is put in the next frame, because a computer player that repeats a wrong answer would otherwise
    // block the program.
    asking_ = FrameLoop::Instance().NextFrame(&Dispatcher::Instance(), [] {
        // The game is looked up only when the frame comes, because another one, or none, may be on
        // screen by then.
        const GameData* game = GameHolder::Instance().CurrentGameOrNull();
        if (game) ports::MainGameScreenManager::Instance().LoadInteraction(game->Data);
    });
}

// Marks the copy as outdated while it stays on screen, and takes away the panel, whose question
// belongs to that copy.
void MessageManager::GiveUp(const GamePtr& copy) {
    givenUp_ = copy;
    ports::YesNoActionPanelManager::Instance().Hide();
}

void MessageManager::LoadAnew() {
    const GameData* current = GameHolder::Instance().CurrentGameOrNull();
    // A copy that has been given up is being loaded anew already, so several pieces of news in a
    // row start one download.
    if (!current || IsGivenUp(current->Data)) return;
    GiveUp(current->Data);
    const Guid gameId = GameId();
    // The user may leave the game meanwhile, and play on in a copy that was loaded since.
    const auto isOnScreen = [copy = givenUp_] { return GameHolder::IsOnScreen(copy.lock()); };
    WaitForPlatform(ports::GameByTurnstepDownloader::Instance().GetGame(gameId), Translate("Generic/Loading"), gameId)
        .Done([isOnScreen](const GamePtr& game) {
            // If the old copy no longer exists, lock() gives null, which matches no loaded game,
            // and the result is dropped.
            if (!isOnScreen()) return;
            Lifecycle::DisplayReloadGame(game, false);
        })
        .Fail([isOnScreen, gameId] {
            if (!isOnScreen()) return;
            Lifecycle::RequestBackToMenu(true);
            ShowNotice(PushedNews::WhyNotLoaded(gameId, "Notifications/GameNotLoaded"));
        });
}

bool MessageManager::HasInteractionQueuedForPlayer(const Guid& playerId) const {
    for (const CommandPtr& command : Dispatcher::Instance().QueuedDisplays()) {
        // The queue also holds reports and the commands for the log. The cast gives null for
        // these, and they are passed over.
        const auto* question = dynamic_cast<const InteractionCommand*>(command.get());
        // Planning stays possible while one of these two questions waits.
        if (question && question->PlayerId == playerId &&
            typeid(*question) != typeid(InteractionDestroyPlanetCommand) &&
            typeid(*question) != typeid(InteractionConvertTransdimCommand)) {
            return true;
        }
    }
    return false;
}

// Answers given on this device

void MessageManager::Request(const Guid& playerId, AnswerPtr answer) {
    // An answer for a game other than the one on screen is dropped, for example a late click after
    // the user has changed games. With no game on screen the check lets every answer through.
    if (!GameId().IsEmpty() && answer->GameId != GameId()) return;
    const GameData* game = GameHolder::Instance().CurrentGameOrNull();
    if (game && Contains(game->LocalPlayers, playerId)) CloseHelp();
    const auto command = std::make_shared<RequestCommand>(playerId, std::move(answer));
    ports::TutorialManager::Instance().OnCommand(*command);
    Dispatcher::Instance().TryRequest(command);
}

void MessageManager::RequestCompleteBoolean(const Guid& playerId, bool boolean, const Guid& gameId) {
    Request(playerId, std::make_shared<RequestCompleteBooleanSignal>(gameId, boolean));
}

void MessageManager::RequestCompleteInteger(const Guid& playerId, int integer, const Guid& gameId) {
    Request(playerId, std::make_shared<RequestCompleteIntegerSignal>(gameId, integer));
}

void MessageManager::RequestCompleteIntegerList(const Guid& playerId, const std::vector<int>& list,
                                                const Guid& gameId) {
    Request(playerId, std::make_shared<RequestCompleteIntegerListSignal>(gameId, list));
}

void MessageManager::RequestCompleteEnumList(const Guid& playerId, const std::vector<Enumerated>& choices,
                                             const Guid& gameId) {
    Request(playerId, std::make_shared<RequestCompleteEnumListSignal>(gameId, choices));
}

// The game id isn't used. The command names only the player, so there is no check here like the
// one in Request().
void MessageManager::RequestEndTurn(const Guid& playerId, const Guid&) {
    const auto command = std::make_shared<RequestEndTurnCommand>(playerId);
    ports::TutorialManager::Instance().OnCommand(*command);
    Dispatcher::Instance().TryRequest(command);
}

// Answers given ahead of the question

void MessageManager::Save(const Guid& playerId, AnswerPtr answer) {
    // Unlike Request(), this neither compares the game nor tells the tutorial. The callers below
    // fill in the id of the game on screen, so a prepared answer belongs to that game.
    Dispatcher::Instance().TryRequest(std::make_shared<RequestSavedCommand>(playerId, std::move(answer)));
}

void MessageManager::RequestSavedBoolean(const Guid& playerId, bool boolean) {
    Save(playerId, std::make_shared<RequestSavedBooleanSignal>(GameId(), boolean));
}

void MessageManager::RequestSavedInteger(const Guid& playerId, int integer) {
    Save(playerId, std::make_shared<RequestSavedIntegerSignal>(GameId(), integer));
}

void MessageManager::RequestSavedIntegerList(const Guid& playerId, const std::vector<int>& list) {
    Save(playerId, std::make_shared<RequestSavedIntegerListSignal>(GameId(), list));
}

void MessageManager::RequestSavedEnumList(const Guid& playerId, const std::vector<Enumerated>& choices) {
    Save(playerId, std::make_shared<RequestSavedEnumListSignal>(GameId(), choices));
}

void MessageManager::RequestProcessNextOfflineAction(const Guid& playerId) {
    Save(playerId, std::make_shared<RequestProcessNextOfflineActionSignal>(GameId()));
}

void MessageManager::RequestClearOfflineActions(const Guid& playerId) {
    Save(playerId, std::make_shared<RequestClearOfflineActionsSignal>(GameId()));
}

// Answers of players on other devices

MessageManager::MessageManager() {
    PushedNews::Listen();
    ports::LPManager& messages = ports::LPManager::Instance();
    messages.AddListener<RequestCompleteEnumListMessage>([this](const auto& message, bool priority) {
        const std::vector<Enumerated>& choices = message.EnumeratedActions.value();
        // Refused before Hear() is called, so such a list reaches neither the queues nor a game in
        // the background.
        if (ActionController::HoldsToolChoice(choices)) throw RulesError("Don't have action defined for this enum");
        Hear(message.PlayerId, std::make_shared<RequestCompleteEnumListSignal>(message.GameId, choices), priority);
    });
    messages.AddListener<RequestCompleteBooleanMessage>([this](const auto& message, bool priority) {
        Hear(message.PlayerId, std::make_shared<RequestCompleteBooleanSignal>(message.GameId, message.Boolean),
             priority);
    });
    messages.AddListener<RequestCompleteIntegerMessage>([this](const auto& message, bool priority) {
        Hear(message.PlayerId, std::make_shared<RequestCompleteIntegerSignal>(message.GameId, message.Integer),
             priority);
    });
    messages.AddListener<RequestCompleteIntegerListMessage>([this](const auto& message, bool priority) {
        Hear(message.PlayerId, std::make_shared<RequestCompleteIntegerListSignal>(message.GameId, message.List.value()),
             priority);
    });
    messages.AddListener<RequestEndTurnMessage>([this](const auto& message, bool priority) {
        Hear(message.PlayerId, std::make_shared<RequestEndTurnSignal>(message.GameId), priority);
    });
    // Updates the list of games only while no game is on screen. The listeners that use this
    // lambda capture it by value, because it is a local of the constructor and they outlive it.
    const auto refreshMenu = [this](const Guid& gameId) {
        if (GameId().IsEmpty()) ports::OnlinePlayManager::Instance().UpdateGame(gameId);
    };
    messages.AddListener<NotifyAiTakeOverMessage>([=, this](const auto& message, bool priority) {
        HearOfTakeOver(message, priority);
        refreshMenu(message.GameId);
    });
    // Handled like a RequestEndTurnMessage, but the menu is brought up to date as well. Hear()
    // comes first, so that a game in the background has moved on before the menu asks for it.
    messages.AddListener<NotifyEndTurnMessage>([=, this](const auto& message, bool priority) {
        Hear(message.PlayerId, std::make_shared<RequestEndTurnSignal>(message.GameId), priority);
        refreshMenu(message.GameId);
    });
}

// Brings in an answer that was given elsewhere. For the game on screen it is queued, or the game
// is loaded anew if the answer is for the user's own seat. For another open game it is applied at
// once and nothing is shown. An answer for a game that isn't open is logged and dropped.
void MessageManager::Hear(const Guid& playerId, AnswerPtr answer, bool priority) {
    const GameData* game = GameHolder::Instance().Find(answer->GameId);
    if (!game) return Db::Log("Message Received for game that does not exist in the gameholder yet.");

    if (answer->GameId == GameId()) {
        const auto command = std::make_shared<DisplayRequestCommand>(playerId, std::move(answer));
        command->IsNews = !priority && !game->IsLocal;
        // The user plays this seat on another device, too, or the platform has a turn that seemed to be lost.
        const bool isOwn = Contains(game->LocalPlayers, playerId) && !game->Data->Players[playerId].IsAI;
        if (command->IsNews && isOwn) {
            // Read before LastTurn is cleared, because the notice below depends on it.
            const bool isUncertain = IsTurnUncertain(GameId());
            if (isUncertain) LastTurn = {};
            // The notice explains why the board changes under the user's hands. It is left out
            // when no turn was begun or in doubt here.
            if (isUncertain || ports::GameScreen().HasBegunTurn()) ShowNotice(Translate("Notifications/TurnArrived"));
            // The queued command is not used in this case: the freshly loaded game contains the
            // answer already.
            return LoadAnew();
        }
        return priority ? Dispatcher::Instance().TryDisplay(command) : Dispatcher::Instance().TryInteraction(command);
    }
    // This port stands in for the manager itself, which would queue the reports of a game in the
    // background for the game that is on screen.
    UlvarDummyMessageManager nobody;
    AnswerOrRestore(*game->Data, [&] { GiveAnswer(*game->Data, playerId, *answer, nobody); });
    // Needed only while another game is being played.
    if (!GameId().IsEmpty()) ports::GoToNextGameManager::Instance().UpdateData();
}

namespace {

/// Whether the game is over once the computer has this seat.
bool EndsWithout(const Guid& playerId, const Game& game) {
    // The handover is tried on a copy, so the real game stays as it is whatever the result.
    const GamePtr copy = CopyToPlayOn(game);
    UlvarDummyMessageManager nobody;
    GameLogicController::HandSeatToComputer(*copy, playerId, nobody);
    return copy->MetaGameInfos.GameEnded;
}

/// Hands the seat over at the undo point, too, so that undo neither gives it back nor becomes impossible.
void HandOverAtUndoPoint(const NotifyAiTakeOverMessage& news) {
    const GamePtr undoCopy = ports::GameScreen().LastStadium();
    // There may be no undo point, or it may still belong to another game.
    if (!undoCopy || undoCopy->Id != news.GameId) return;
    UlvarDummyMessageManager nobody;
    GameLogicController::HandSeatToComputer(*undoCopy, news.PlayerId, nobody);
    // The copy has the number already if it was made after the news had come.
    int& last = undoCopy->MetaGameInfos.CurrentMessageSequence;
    // Counts the news only if it is the very next message. With last at 41, message 42 raises it
    // to 42; if the copy stands at 42 already, 42 isn't 43 and nothing changes.
    if (news.GameMessageNumber == last + 1) ++last;
}

/// Hands a player's seat to the computer, after everything that the player has done has been shown.
struct DisplayTakeOverCommand final : PlayersCommand {
    explicit DisplayTakeOverCommand(const NotifyAiTakeOverMessage& news) : PlayersCommand(news.PlayerId), News(news) {}

    NotifyAiTakeOverMessage News;

protected:
    Promise<> BringIn(GameData& game) override {
        MessageManager& port = MessageManager::Instance();
        // The real port is passed here, so everything that follows from the handover is queued and
        // shown.
        GameLogicController::HandSeatToComputer(*game.Data, PlayerId, port);
        // Tested after the handover, because the handover itself can end the game.
        if (game.Data->MetaGameInfos.GameEnded) {
            // If a turn had begun here, the platform has scored the game without it, so the game is loaded anew.
            if (!game.Unsent.empty()) port.LoadAnew();
        } else if (Contains(game.LocalPlayers, PlayerId)) {
            GameLogicController::EndPhase(*game.Data, port);
        } else {
            HandOverAtUndoPoint(News);
            port.DisplayAITakeover(PlayerId);
        }
        return Resolved();
    }
};

}  // namespace

// Sorts the news by game and seat. In a game behind the screen, another player's seat is handed
// over at once without a report, while the user's own seat matters only if a plan for that game is
// open. For the game on screen the handover is queued, unless an uncertain turn makes it necessary
// to load the game anew.
void MessageManager::HearOfTakeOver(const NotifyAiTakeOverMessage& news, bool priority) {
    const Guid& gameId = news.GameId;
    const GameData* game = GameHolder::Instance().Find(gameId);
    if (!game) return Db::Log("Message Received for game that does not exist on client");
    const bool isOwn = Contains(game->LocalPlayers, news.PlayerId);
    if (gameId != GameId()) {
        ports::PlanningModeManager& planning = ports::PlanningModeManager::Instance();
        UlvarDummyMessageManager nobody;
        if (!isOwn) return GameLogicController::HandSeatToComputer(*game->Data, news.PlayerId, nobody);
        // When the user opens that game, the platform tells who plays the user's seat.
        if (planning.GameId() != gameId) return;
        // During planning a copy is on screen and the real game is behind it, so the plan is
        // closed first and the news is then heard again. The lambda copies the news, because the
        // reference may not last that long.
        return void(planning.Exit().Done([=, this] { HearOfTakeOver(news, priority); }));
    }
    // The turn that was sent last can't count any more, so nobody is asked what to do with it.
    if (IsTurnUncertain(gameId) && (isOwn || EndsWithout(news.PlayerId, *game->Data))) {
        LastTurn = {};
        // A message with priority forgets the uncertain turn, too, but loads nothing and goes on
        // to the queue below.
        if (!priority) return LoadAnew();
    }
    const auto command = std::make_shared<DisplayTakeOverCommand>(news);
    // The same choice of queue as in Hear(): with priority the command goes in as a display,
    // otherwise as an interaction.
    priority ? Dispatcher::Instance().TryDisplay(command) : Dispatcher::Instance().TryInteraction(command);
}

}  // namespace ulvar
