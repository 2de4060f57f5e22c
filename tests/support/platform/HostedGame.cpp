#include "tests/support/platform/HostedGame.h"

#include "rules/engine/GameLogicController.h"
#include "rules/engine/OfflineActions.h"
#include "rules/engine/RecordedGame.h"
#include "rules/engine/protocol/GameMessages.h"
#include "rules/engine/protocol/Messages.h"
#include "rules/model/Json.h"
#include "tests/support/platform/AnswerCollector.h"

namespace ulvar {
namespace {

constexpr auto Prefix = "ulvar";

/// The creator sits first, the guests follow in the order of their invitation.
std::vector<PlayerIdNamePic> SeatsOf(const PlayerIdNamePic& creator, const std::vector<FriendInfo>& invitees) {
    std::vector<PlayerIdNamePic> seats{creator};
    for (const FriendInfo& guest : invitees)
        seats.push_back({.Id = guest.IsAI ? Guid::NewGuid() : guest.HalvexAccountID,
                         .Name = guest.DisplayName,
                         .AvatarElements = guest.AvatarElements,
                         .AvatarRank = guest.AvatarRank,
                         .ImageUrl = guest.ProfilePicUrl,
                         .isAI = guest.IsAI});
    return seats;
}

CustomGameDescription Complete(const PlayerIdNamePic& creator, const CustomGameDescription& request) {
    CustomGameDescription description = request;
    description.GameId = Guid::NewGuid();
    description.Creator = creator.Id;
    description.GamePrefix = Prefix;
    description.GameType = GameType::Casual;
    description.SortedPlayerNamePairs = SeatsOf(creator, request.Invitees.value());
    description.AdditionalGameData = std::make_shared<UlvarAdditionalData>(
        FromJson<UlvarAdditionalData>(request.SerializedAdditionalGameData.value()));
    return description;
}

}  // namespace

HostedGame::HostedGame(const PlayerIdNamePic& creator, const CustomGameDescription& request, Clock utcNow)
    : utcNow_(utcNow) {
    const CustomGameDescription description = Complete(creator, request);
    const std::vector<PlayerIdNamePic>& seats = *description.SortedPlayerNamePairs;
    game_ = BackendGameLogicController::CreateGame(description, utcNow);
    game_.MetaGameInfos.AdditionalTimePerTurn = game_.MetaGameInfos.TimeForTurn;

    UlvarAdditionalData& settings = OwnSettings(description.AdditionalGameData);
    settings.GameId = description.GameId;
    settings.GameType = description.GameType;
    settings.TurnTimeInMinutes = description.TurnTimeInMinutes;
    settings.SortedPlayerNamePairs = seats;
    settings.Version = GameLogicController::LogicVersion;
    BackendGameLogicController::FinalizeAdditionalDataForCustomGame(game_, settings);

    // The rules ask from the start on who is a computer player, and which version they are.
    NetworkGameInfos& infos = game_.NetworkGameInfos.emplace();
    infos.AdditionalGameData = description.AdditionalGameData;
    infos.Version = settings.Version;
    infos.Ready = {creator.Id};
    for (std::size_t i = 0; i < seats.size(); ++i) {
        if (!seats[i].isAI) continue;
        game_.Players[seats[i].Id].IsAI = true;
        infos.PureAIPlayers->push_back(seats[i].Id);
        infos.AiPlayersLevelMap->Set(seats[i].Id, request.Invitees->at(i - 1).AiLevel);
    }
    computerLevels_ = infos.AiPlayersLevelMap;

    ServerMessageManager port = PortFor(Guid::Empty);
    BackendGameLogicController::StartGameOnServer(game_, port);
    Store();
}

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

template <class Command>
void HostedGame::Perform(ServerMessageManager& port, Command command) {
    try {
        command();
    } catch (...) {
        game_ = RebuildGame(stored_, utcNow_);
        game_.NetworkGameInfos->AiPlayersLevelMap = computerLevels_;
        throw;
    }
    Store();
    PushTurnTimes(port);
    Send(port);
}

void HostedGame::Store() {
    const MetaGameInfos& times = game_.MetaGameInfos;
    const NetworkGameInfos& infos = *game_.NetworkGameInfos;
    UlvarAdditionalData& settings = OwnSettings(infos.AdditionalGameData);
    settings.CurrentSequenceNumber = times.CurrentMessageSequence;
    settings.NextTurnDueTime = times.NextTurnDueTime.Ticks;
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

/// Not recorded: only what plays the game again belongs in its turn steps.
void HostedGame::PushTurnTimes(ServerMessageManager& port) {
    const MetaGameInfos& times = game_.MetaGameInfos;
    const auto message = std::make_shared<NotifyGameTurnTimeInfo>(times.PlayerTurnTimeQuotas, times.PlayerDueTimes,
                                                                  game_.CurrentPlayer);
    message->GamePrefix = Prefix;
    message->Time = utcNow_();
    for (const Guid& person : People()) port.PutMsg(person, game_.Id, message);
}

void HostedGame::Send(ServerMessageManager& port) {
    for (const auto& [receiver, messages] : port.MessagesToSend)
        for (const auto& message : messages) pushes_.push_back({receiver, MessageToJson(*message)});
    port.MessagesToSend.clear();
}

int HostedGame::EndTurn(const Guid& account, const Signals& answers) {
    RequirePerson(account);
    ServerMessageManager port = PortFor(account);
    Perform(port, [&] {
        auto answerSwitch = BackendGameLogicController::EndTurnTypeSwitchOnServer(game_, account, port);
        for (const auto& answer : answers) answerSwitch.Switch(*answer);
        BackendGameLogicController::EndTurnOnServer(game_, account, port);
        port.RequestEndTurn(account, game_.Id);
    });
    return game_.MetaGameInfos.CurrentMessageSequence;
}

int HostedGame::Surrender(const Guid& account) {
    RequirePerson(account);
    ServerMessageManager port = PortFor(account);
    Perform(port, [&] { BackendGameLogicController::SurrenderExecuteOnServer(game_, account, port); });
    return game_.MetaGameInfos.CurrentMessageSequence;
}

int HostedGame::EndGameBecauseOfDueTime(const Guid& account) {
    RequirePerson(account);
    // The claim changes nothing on the claimant's device: everybody learns of it in the same way.
    ServerMessageManager port = PortFor(Guid::Empty);
    Perform(port, [&] { BackendGameLogicController::InteractWithGameBecauseOfDueTimeExecuteOnServer(game_, port); });
    return game_.MetaGameInfos.CurrentMessageSequence;
}

void HostedGame::SaveOfflineActions(const Guid& account, std::vector<AIActionHolder> actions) {
    RequirePerson(account);
    game_.StoredOfflineActions->Set(account, std::move(actions));
    Store();
}

void HostedGame::RequestGameMessages(const Guid& account, int firstNumber) {
    if (!game_.Players.Contains(account)) throw RulesError("This account does not play here");
    ServerMessageManager port = PortFor(account);
    for (const TurnStep& step : *game_.TurnSteps)
        for (const auto& message : step.Actions)
            if (message->GameMessageNumber >= firstNumber) port.PutMsg(account, game_.Id, message);
    Send(port);
}

bool HostedGame::PlayComputerTurn() {
    if (game_.MetaGameInfos.GameEnded || BackendGameLogicController::AwaitedComputer(game_).IsEmpty()) return false;
    const int level = BackendGameLogicController::DetermineAiStrength(game_);
    if (!computers_.Contains(level)) computers_.Set(level, CreateComputer(level));

    ServerMessageManager port = PortFor(Guid::Empty);
    port.InitializeNewAiMode(Prefix, port.TransactionId, port.ReceiverIds);
    Perform(port, [&] {
        BackendGameLogicController::RunServerAI(game_, port, *computers_[level]);
        const std::vector<Guid>& ending = game_.AwaitingEndTurnFromPlayers;
        const auto computer = std::ranges::find_if(ending, [&](const Guid& id) { return game_.Players[id].IsAI; });
        if (computer != ending.end()) BackendGameLogicController::EndTurnOnServer(game_, Guid(*computer), port);
    });
    return true;
}

}  // namespace ulvar
