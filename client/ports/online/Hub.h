#pragma once

#include "client/core/Promise.h"
#include "client/ports/Port.h"
#include "rules/protocol/ChatSignals.h"
#include "rules/protocol/GameSignals.h"
#include "rules/protocol/GeneralSignals.h"

#include <QString>

namespace ulvar::ports {

/// The platform's calls about games. Replies arrive on the main thread. A call that fails is rejected with a reply
/// whose Error says why, "Timeout" after 60 s without an answer.
class GameHub : public Port<GameHub> {
public:
    virtual Promise<GameCommandReplySignal> RequestEndTurn(const EndTurnSignal& signal) { return Offline(); }
    /// The running game that waits for the user after this one.
    virtual Promise<CompactGameReplySignal> GetNextGame(const Guid& currentGame) {
        return Resolved(CompactGameReplySignal());
    }
    virtual Promise<> SurrenderGame(const Guid& gameId) { return Rejected(); }
    virtual Promise<> ArchiveGame(const Guid& gameId) { return Resolved(); }
    virtual Promise<ChatThreadSignal> RequestChatThreadForGame(const Guid& gameId) {
        return Resolved(ChatThreadSignal());
    }
    virtual Promise<> CustomGameReply(bool accept, const Guid& gameId) { return Resolved(); }

    /// Of the files with these addresses, those that have changed on the server. Rejected when there was no answer.
    virtual Promise<std::vector<std::string>> GetChangedFiles(const std::vector<FileAndTime>& files) {
        return Resolved(std::vector<std::string>());
    }

    /// How many online games wait for the user goes to the list of running games.
    virtual void CheckForOpenGamesWhereItIsMyTurn() {}
    virtual bool IsOnline() const { return false; }

private:
    static Promise<GameCommandReplySignal> Offline() {
        GameCommandReplySignal reply;
        reply.Error = "Offline";
        return Rejected(std::move(reply));
    }
};

class SocialHub : public Port<SocialHub> {
public:
    virtual Promise<> SignPrivacyPolicy(bool acceptEula, bool acceptPrivacyPolicy, bool acceptTermsOfUse) {
        return Resolved();
    }
    virtual Promise<> RemovePersistedNotification(const Guid& messageId, const Guid& userId) { return Resolved(); }
};

class ContentServer : public Port<ContentServer> {
public:
    /// Ends in a slash.
    virtual QString BaseUrl() const { return {}; }
};

}  // namespace ulvar::ports
