/*
 * Runs one online game in memory. The constructor completes the settings, starts the game and
 * takes a first stored state. A command then checks its account, opens a message port and runs
 * inside Perform, which stores the new state and queues the port's messages as pushes, or rebuilds
 * the game from the stored state when the command throws. Computer turns come in two halves:
 * thinking on a copy, then replaying the resulting messages on the real game.
 */
#include "tests/support/platform/HostedGame.h"

#include "rules/engine/GameLogicController.h"
#include "rules/engine/OfflineActions.h"
#include "rules/engine/RecordedGame.h"
#include "rules/engine/ReloadMessageManager.h"
#include "rules/protocol/GameMessages.h"
#include "rules/protocol/Messages.h"
#include "tests/support/platform/AnswerCollector.h"

namespace ulvar {
namespace {

constexpr auto Prefix = "ulvar";

}  // namespace

// Send is not called here, so the start is not pushed: a device builds its first copy from
// Stored(). The settings object is the caller's own, and its fields are overwritten.
HostedGame::HostedGame(Game game, const std::shared_ptr<IAdditionalGameData>& settings,
                       const Dictionary<Guid, int>& computers, ComputerMaker makeComputer, PlayerRecords& records)
    : game_(std::move(game)), records_(records), computerLevels_(computers), makeComputer_(std::move(makeComputer)) {
    // The rules ask from the start on who is a computer player, and which version they are.
    NetworkGameInfos& infos = game_.NetworkGameInfos ? *game_.NetworkGameInfos : game_.NetworkGameInfos.emplace();
    infos.AdditionalGameData = settings;
    infos.Version = GameLogicController::LogicVersion;
    infos.AiPlayersLevelMap = computers;
    for (const auto& [id, level] : computers) {
        // People() goes by this flag, so it must be set before the first port is made below.
        game_.Players[id].IsAI = true;
        infos.PureAIPlayers->push_back(id);
    }

    MetaGameInfos& times = game_.MetaGameInfos;
    times.AdditionalTimePerTurn = times.TimeForTurn;
    UlvarAdditionalData& own = OwnSettings(settings);
    own.GameId = game_.Id;
    own.GameType = times.GameType;
    // Whole minutes: a turn of 25 hours gives 1500, one of 90 seconds gives 1.
    own.TurnTimeInMinutes = static_cast<int>(times.TimeForTurn.Ticks / TimeSpan::FromMinutes(1).Ticks);
    own.SortedPlayerNamePairs = BackendGameLogicController::CreateCompactGame(game_).Players;
    own.Version = infos.Version;
    BackendGameLogicController::FinalizeAdditionalDataForCustomGame(game_, own);

    ServerMessageManager port = PortFor(Guid::Empty);
    BackendGameLogicController::StartGameOnServer(game_, port);
    Store();
    TellSteam(port);
}

// Looks at the seats anew on each call. An account whose seat has been given IsAI is no longer
// found and fails RequirePerson.
std::vector<Guid> HostedGame::People() const {
    std::vector<Guid> people;
    for (const auto& [id, player] : game_.Players)
        if (!player.IsAI) people.push_back(id);
    return people;
}

void HostedGame::RequirePerson(const Guid& account) const {
    if (game_.MetaGameInfos.GameEnded) throw RulesError("The game has ended");
    if (!Contains(People(), account)) throw RulesError("This account does not play here");
}

/// A port that tells everybody but the account itself, which has already seen what it does.
ServerMessageManager HostedGame::PortFor(const Guid& account) {
    std::vector<Guid> others = People();
    std::erase(others, account);
    ServerMessageManager port(Prefix, game_, std::move(others));
    port.CurrentHalvexUser = account;
    return port;
}

// The order of the steps after the command matters: the state is stored before anything is pushed,
// the result joins the same port before Send, and OnEnded comes last, when the pushes are already
// queued.
template <class Command>
void HostedGame::Perform(ServerMessageManager& port, Command command) {
    try {
        command();
    } catch (...) {
        // Store puts neither these two nor the computer levels into stored_, so they are carried
        // over the rebuild by hand. They must be read before game_ is replaced.
        const Guid competition = game_.NetworkGameInfos->Competition;
        const Text steamSession = game_.NetworkGameInfos->SteamSessionId;
        game_ =
            RebuildGame(stored_, BackendGameLogicController::CreateNewGameForReloadByTurnSteps(game_, game_.UtcNow));
        game_.NetworkGameInfos->AiPlayersLevelMap = computerLevels_;
        game_.NetworkGameInfos->Competition = competition;
        game_.NetworkGameInfos->SteamSessionId = steamSession;
        throw;
    }
    Store();
    TellSteam(port);
    AnnounceTurnTimes(port);
    if (game_.MetaGameInfos.GameEnded) AnnounceResult(port);
    Send(port);
    if (game_.MetaGameInfos.GameEnded && OnEnded) OnEnded(game_);
}

// Refreshes what a rebuild starts from. A change to game_ that is not followed by this call would
// be lost when a later command fails.
void HostedGame::Store() {
    const MetaGameInfos& times = game_.MetaGameInfos;
    const NetworkGameInfos& infos = *game_.NetworkGameInfos;
    UlvarAdditionalData& settings = OwnSettings(infos.AdditionalGameData);
    settings.CurrentSequenceNumber = times.CurrentMessageSequence;
    settings.NextTurnDueTime = times.NextTurnDueTime.Ticks;
    // Starts from an empty table, so that a player who has no due time any more does not keep an
    // old one.
    settings.PlayerDueTimes.emplace();
    for (const auto& [player, dueTime] : times.PlayerDueTimes) settings.PlayerDueTimes->Set(player, dueTime.Ticks);

    stored_.TurnSteps = game_.TurnSteps;
    stored_.AdditionalGameData = infos.AdditionalGameData;
    stored_.ReadyPlayers = infos.Ready;
    stored_.AdditionalTimePerTurnInMinutes = settings.TurnTimeInMinutes;
    stored_.PlayerTurnTimeQuotas = times.PlayerTurnTimeQuotas;
    stored_.Version = infos.Version;
    stored_.Etag = Guid::NewGuid();
    stored_.PureAIPlayers = infos.PureAIPlayers;
    stored_.StoredOfflineActions = game_.StoredOfflineActions;
}

/// Tells something that is not recorded: only what plays the game again belongs in its turn steps.
void HostedGame::Announce(ServerMessageManager& port, const Guid& receiver,
                          const ServerMessageManager::Message& message) {
    message->GamePrefix = Prefix;
    message->Time = game_.UtcNow();
    port.PutMsg(receiver, game_.Id, message);
}

// Goes to the acting person too, whom the port's own receivers leave out.
void HostedGame::AnnounceTurnTimes(ServerMessageManager& port) {
    const MetaGameInfos& times = game_.MetaGameInfos;
    const auto message =
        std::make_shared<NotifyGameTurnTimeInfo>(times.PlayerTurnTimeQuotas, times.PlayerDueTimes, game_.CurrentPlayer);
    for (const Guid& person : People()) Announce(port, person, message);
}

void HostedGame::TellSteam(ServerMessageManager& port) {
    for (const Guid& person : People()) {
        const bool isAwaited = Contains(game_.AwaitingInputFromPlayers, person);
        port.SetSteamNotificationStatus(person, isAwaited ? "Your turn" : "Nothing to do");
    }
    steamStatus_ = port.SteamUserStatus;
}

// Store has already run, so the Elo results are written to stored_ directly. There must be at
// least one rank, as an empty range has no maximum.
void HostedGame::AnnounceResult(ServerMessageManager& port) {
    game_.MetaGameInfos.GameEndDate = game_.UtcNow();
    const auto& ranks = game_.MetaGameInfos.PlayerIdRankDictionary;
    // The highest number wins and ties share the victory: with ranks 1, 3 and 3, both players at 3
    // become winners.
    const int best = std::ranges::max(ranks, {}, &std::pair<Guid, int>::second).second;
    const auto result = std::make_shared<NotifyEndOfGameRanking>();
    for (const auto& [id, rank] : ranks)
        (rank == best ? result->WinnerPlayers : result->OtherPlayers)->push_back(game_.Players[id].Name);
    result->GamePrefix = Prefix;
    if (game_.MetaGameInfos.GameType == GameType::Ranked) {
        result->EloRanks = records_.Rate(game_, timedOut_);
        game_.NetworkGameInfos->EloMatchResults = stored_.EloMatchResults = result->EloRanks;
    }

    for (const auto& [id, player] : game_.Players) {
        // Goes by the seats that began as computer players, not by IsAI, so a person whom the
        // computer has replaced still gets the result and has the game counted.
        if (computerLevels_.Contains(id)) continue;
        Announce(port, id, result);
        for (const auto& news : records_.AddGame(game_, id)) Announce(port, id, news);
    }
}

// Messages become text here, so later changes to them do not reach the pushes. The order holds for
// each receiver, while different receivers are grouped. Clearing keeps a second call from pushing
// the same again.
void HostedGame::Send(ServerMessageManager& port) {
    for (const auto& [receiver, messages] : port.MessagesToSend)
        for (const auto& message : messages) pushes_.push_back({receiver, MessageToJson(*message)});
    port.MessagesToSend.clear();
}

/// Plans are the platform's business: only the answers that come out of them are recorded.
TypeSwitch<HalvexBaseSignal> HostedGame::AnswersOf(const Guid& account, ServerMessageManager& port) {
    using namespace GameLogicController;
    const auto answers = BackendGameLogicController::EndTurnTypeSwitchOnServer(game_, account, port);
    // The cases for plans are added to this switch, while the answers that a plan yields are
    // collected first and then run through the one that the rules returned.
    TypeSwitch<HalvexBaseSignal> all = answers;
    all.Case<RequestProcessNextOfflineActionSignal>([this, account, answers](const auto&) {
           AnswerCollector planned;
           ProcessOfflineAction(game_, account, planned);
           for (const auto& answer : planned.signals) answers.Switch(*answer);
       })
        .Case<RequestClearOfflineActionsSignal>([this, account](const auto&) { ClearOfflineActions(game_, account); })
        .Case<RequestSavedBooleanSignal>(
            [this, account](const auto& signal) { RequestSavedBoolean(game_, account, signal.Boolean); })
        .Case<RequestSavedIntegerSignal>(
            [this, account](const auto& signal) { RequestSavedInteger(game_, account, signal.Integer); })
        .Case<RequestSavedIntegerListSignal>(
            [this, account](const auto& signal) { RequestSavedIntegerList(game_, account, signal.List.value()); })
        .Case<RequestSavedEnumListSignal>([this, account](const auto& signal) {
            RequestSavedEnumList(game_, account, signal.EnumeratedActions.value());
        });
    return all;
}

// The returned number shows a device whether others came first: from 20, it expects three answers
// and the end of the turn to lead to 24.
int HostedGame::EndTurn(const Guid& account, const Signals& answers, const Guid& sending) {
    RequirePerson(account);
    // Without a sending there is nothing to recognise a repeat by, so the check is skipped. A
    // repeat gets the present number and runs no command.
    if (!sending.IsEmpty() && game_.NetworkGameInfos->SignalAlreadyExecuted(account, sending))
        return game_.MetaGameInfos.CurrentMessageSequence;
    ServerMessageManager port = PortFor(account);
    Perform(port, [&] {
        TypeSwitch<HalvexBaseSignal> answerSwitch = AnswersOf(account, port);
        for (const auto& answer : answers) answerSwitch.Switch(*answer);
        BackendGameLogicController::EndTurnOnServer(game_, account, port);
        port.RequestEndTurn(account, game_.Id);
    });
    return game_.MetaGameInfos.CurrentMessageSequence;
}

int HostedGame::Surrender(const Guid& account) {
    RequirePerson(account);
    ServerMessageManager port = PortFor(account);
    Perform(port, [&] { BackendGameLogicController::SurrenderOnServer(game_, account, port); });
    return game_.MetaGameInfos.CurrentMessageSequence;
}

int HostedGame::EndGameBecauseOfDueTime(const Guid& account) {
    RequirePerson(account);
    // The claim changes nothing on the claimant's device: everybody learns of it in the same way.
    ServerMessageManager port = PortFor(Guid::Empty);
    // Taken before the command, because People() leaves out those whom the command turns into
    // computer players.
    const std::vector<Guid> people = People();
    Perform(port, [&] {
        BackendGameLogicController::ReplaceLatePlayersOnServer(game_, port);
        // A person before and a computer player now: that marks a late player for the rating.
        for (const Guid& id : people)
            if (game_.Players[id].IsAI) timedOut_.insert(id);
    });
    return game_.MetaGameInfos.CurrentMessageSequence;
}

void HostedGame::Replace(const Guid& account) {
    RequirePerson(account);
    ServerMessageManager port = PortFor(account);
    Perform(port, [&] {
        // Without this nobody could play the game again.
        port.DisplayAITakeover(account);
        BackendGameLogicController::ReplaceMissingPlayers(game_, {account}, port);
    });
}

// OnAccepted is called when the list grows as long as People(): with three people, at the third
// acceptance. Leaving early on a repeat keeps an account from counting twice.
void HostedGame::SetReady(const Guid& account) {
    RequirePerson(account);
    std::vector<Guid>& ready = *game_.NetworkGameInfos->Ready;
    if (Contains(ready, account)) return;
    ready.push_back(account);
    Store();
    if (ready.size() == People().size() && OnAccepted) OnAccepted(game_);
}

void HostedGame::SaveOfflineActions(const Guid& account, const Guid& sending, std::vector<AIActionHolder> actions) {
    RequirePerson(account);
    GameLogicController::CheckLength(actions.size());
    for (const AIActionHolder& action : actions) GameLogicController::CheckLength(action.Arguments.size());
    if (game_.NetworkGameInfos->SignalAlreadyExecuted(account, sending)) return;
    game_.StoredOfflineActions->Set(account, std::move(actions));
    // A failed command rebuilds the game from stored_, so a plan kept in game_ alone would not
    // outlast it.
    Store();
}

// Open to any account with a seat, even after the game has ended or the computer has taken over.
// With 43 messages recorded, firstNumber 41 pushes 41, 42 and 43 again.
void HostedGame::RequestGameMessages(const Guid& account, int firstNumber) {
    if (!game_.Players.Contains(account)) throw RulesError("This account does not play here");
    ServerMessageManager port = PortFor(account);
    for (const TurnStep& step : *game_.TurnSteps)
        for (const auto& message : step.Actions)
            if (message->GameMessageNumber >= firstNumber) port.PutMsg(account, game_.Id, message);
    Send(port);
}

// The returned function holds a copy and the computer player, but not this object. The game can go
// on while it runs, and PlayComputerTurn checks afterwards whether the result still fits.
std::function<HostedGame::ComputerTurn()> HostedGame::ThinkAboutComputerTurn() {
    using namespace BackendGameLogicController;
    if (game_.MetaGameInfos.GameEnded || AwaitedComputer(game_).IsEmpty()) return {};
    const int level = DetermineAiStrength(game_);
    if (!computers_.Contains(level)) computers_.Set(level, makeComputer_(level));

    // Steps and message number are set on the copy by hand, so that the numbers of the new
    // messages follow on from those of the real game.
    const auto copy = std::make_shared<Game>(game_, false, false);
    copy->TurnSteps = game_.TurnSteps;
    copy->MetaGameInfos.CurrentMessageSequence = game_.MetaGameInfos.CurrentMessageSequence;
    return [copy, computer = computers_[level]] {
        ServerMessageManager port(Prefix, *copy, {});
        port.ServerAIRunning = true;
        const std::vector<ServerMessageManager::Message>& messages = copy->TurnSteps->back().Actions;
        // The thinking appends to the last step: with 5 messages before and 8 after, the last 3
        // are the turn.
        const auto known = std::ssize(messages);
        RunServerAI(*copy, port, *computer);
        return ComputerTurn(messages.begin() + known, messages.end());
    };
}

// Replays the messages instead of asking the computer player again. The turn must hold at least
// one message, since the first is read at once.
void HostedGame::PlayComputerTurn(const ComputerTurn& turn) {
    // A turn thought out at number 40 starts with 41. If the game has reached 42 meanwhile, 43 is
    // expected and the outdated turn is dropped.
    if (turn.front()->GameMessageNumber != game_.MetaGameInfos.CurrentMessageSequence + 1) return;
    ServerMessageManager port(Prefix, game_, {});
    port.InitializeNewAiMode(Prefix, Guid::NewGuid(), People());
    Perform(port, [&] {
        ReloadMessageManager answers(game_);
        for (const auto& message : turn) answers.HandleMessage(*message);
        port.ProcessAIActions(turn);
    });
}

bool HostedGame::PlayComputerTurn() {
    const auto think = ThinkAboutComputerTurn();
    if (think) PlayComputerTurn(think());
    return think != nullptr;
}

GameReplayData RecordOf(const HostedGame& host) {
    const Game& game = host.State();
    const TurnStepAdditionalDataTuple& stored = host.Stored();
    GameReplayData record{.GameId = game.Id,
                          .GameStartTime = game.MetaGameInfos.GameStartDate,
                          .GameEndTime = game.MetaGameInfos.GameEndDate,
                          .PlayerOrder = game.PlayerGuidsSorted,
                          .TurnSteps = stored.TurnSteps,
                          .AdditionalGameData = stored.AdditionalGameData,
                          .Version = stored.Version,
                          .GameType = game.MetaGameInfos.GameType};
    for (const Guid& id : record.PlayerOrder) {
        const Player& player = game.Players[id];
        record.PlayerDict.Set(id, {.Name = player.Name,
                                   .AvatarElements = player.AvatarElements,
                                   .AvatarRank = player.AvatarRank,
                                   .ProfilePic = player.ImageUrl});
    }
    return record;
}

}  // namespace ulvar
