#include "client/menu/lobby/LobbyRoomManager.h"

#include "client/core/Texts.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/identity/People.h"
#include "client/ports/online/Calls.h"
#include "client/ports/online/PushedMessages.h"

namespace ulvar {

LobbyRoomManager::LobbyRoomManager(LobbyCounts& counts, PlayersManager& players) : counts_(counts), players_(players) {
    ports::LPManager::Instance().AddListener<ports::LineIsBack>(this, [this](const auto&) {
        counts_.Load();
        if (!summary_.Id.IsEmpty()) Load();
    });
}

QString LobbyRoomManager::Kind() const {
    return Translate(summary_.GameType == GameType::Ranked ? "Games/Ranked" : "Games/Casual");
}

void LobbyRoomManager::Enter(const CompactLobby& summary) {
    if (summary.Id != summary_.Id) Quit();
    summary_ = summary;
    ports::MenuScreenManager::Instance().Bring(*this);
    counts_.Load();
    Load();
}

void LobbyRoomManager::Enter(const Lobby& lobby, const std::vector<LobbyPlayer>& players) {
    if (lobby.Id != summary_.Id) Quit();
    load_++;
    summary_ = CompactLobby(lobby);
    lobby_ = lobby;
    people_ = players;
    chat_.Open(lobby.ChatThread.value_or(ChatThread()), lobby.Id);
    ports::MenuScreenManager::Instance().Bring(*this);
    counts_.Load();
    Q_EMIT changed();
}

void LobbyRoomManager::Load() {
    Q_EMIT changed();
    const int load = ++load_;
    ports::Platform::Instance()
        .Call(LobbyCalls::Lobby, GuidSignal(summary_.Id))
        .Done(this,
              [this, load](const LobbyReplySignal& reply) {
                  if (load != load_ || !reply.Lobby) return;
                  summary_ = CompactLobby(*reply.Lobby);
                  lobby_ = reply.Lobby;
                  people_ = reply.Players.value_or(std::vector<LobbyPlayer>());
                  chat_.Open(reply.Lobby->ChatThread.value_or(ChatThread()), summary_.Id);
                  Q_EMIT changed();
              })
        .Fail(this, [this, load] {
            if (load != load_) return;
            ports::NotificationsManager::Instance().NewNotification(Translate("LobbyRoom/NotLoaded"));
            back();
        });
}

/// The platform stops telling of it. Who has a seat there keeps it.
void LobbyRoomManager::Quit() {
    load_++;
    const Guid left = std::exchange(summary_, {}).Id;
    lobby_.reset();
    people_.clear();
    chat_.Clear();
    if (!left.IsEmpty()) ports::Platform::Instance().Call(LobbyCalls::QuitLobby, GuidSignal(left));
}

void LobbyRoomManager::Leave() { Quit(); }

void LobbyRoomManager::back() { ports::MenuScreenManager::Instance().GoToTab(MenuTab::Lobbys); }

void LobbyRoomManager::LobbyGameSettingsUpdated(const NotifyLobbyGameSettingsUpdatedMessage& message) {
    if (!lobby_ || lobby_->Id != message.LobbyId) return;
    lobby_->GameSettings = message.GameSettings;
    Q_EMIT changed();
}

void LobbyRoomManager::LobbyInviteUpdated(const NotifyLobbyInviteUpdatedMessage& message) {
    if (message.PlayerId == ports::HalvexIdentityManager::Instance().HalvexId()) counts_.Load();
}

}  // namespace ulvar
