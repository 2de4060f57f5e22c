#pragma once

#include "rules/actions/IUlvarMessageManager.h"
#include "rules/model/Game.h"

namespace ulvar {

/// The port through which the platform's server runs a game. Nobody watches there: the port records what happened as
/// messages, in the game's last turn step, from which the game can be played again, and in an outbox for each receiver.
///
/// A person's answer is applied before it comes here and is only recorded. A computer seat's answer comes here first
/// and is applied at once. No question is answered on the way; BackendGameLogicController::RunServerAI does that.
class ServerMessageManager final : public IUlvarMessageManager {
public:
    using Message = std::shared_ptr<HalvexMessageBase>;

    ServerMessageManager(std::string gamePrefix, Game& game, std::vector<Guid> receivers);

    /// Per account, in order. The host takes the messages from here. All lists and the turn step hold the same record.
    Dictionary<Guid, std::vector<Message>> MessagesToSend;
    /// The accounts that get the game's messages. Computer seats among them get none.
    std::vector<Guid> ReceiverIds;
    /// These mark each message.
    std::string GamePrefix;
    Guid TransactionId = Guid::NewGuid();
    /// The account on whose behalf the port acts.
    Guid CurrentHalvexUser;
    bool ServerAIRunning = false;

    /// From here on the computer seats play: until a person is asked, not only one decision.
    void InitializeNewAiMode(std::string prefix, const Guid& transactionId, std::vector<Guid> receivers);

    /// Records a message under the game's next number and files it for the receivers.
    void ProcessReceivers(const Message& message, bool endsTurn = false);
    void ProcessAIActions(const std::vector<Message>& actions);
    /// Files a message for one account, recorded or not. It gets a new MessageID, because receivers drop those they
    /// know.
    void PutMsg(const Guid& receiver, const Guid& gameId, const Message& message);

    /// Per account a status text, kept for games in a Steam session only.
    Dictionary<Guid, std::string> SteamUserStatus;
    void SetSteamNotificationStatus(const Guid& user, std::string userStatus);

    bool WantsReports() const override { return false; }
    bool WantsSavePoints() const override { return false; }
    void DisplayAITakeover(const Guid& playerId) override;

    /// The end of a turn is only recorded; EndTurnOnServer ends it. Recorded answers that were given ahead of a turn
    /// cannot be played again. A host that wants to play the game again keeps them itself and hands them in as answers
    /// when their turn comes.
#define REQUEST(Operation, ...) void Operation(OPERATION_PARAMETERS(__VA_ARGS__)) override;
#include "rules/actions/PortOperations.inc"

private:
    bool IsComputer(const Guid& playerId) const { return game_.Players[playerId].IsAI; }

    Game& game_;
};

}  // namespace ulvar
