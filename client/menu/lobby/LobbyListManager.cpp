#include "client/menu/lobby/LobbyListManager.h"

#include "client/core/Texts.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/online/Calls.h"

#include <algorithm>

namespace ulvar {

LobbyListManager::LobbyListManager(LobbyFiltersManager& filters, LobbyRoomManager& room)
    : filters_(filters), room_(room) {
    connect(&filters, &LobbyFiltersManager::searched, this, [this] {
        if (!areOwn_) Load(false);
    });
}

QString LobbyListManager::Title() const {
    const QString title = areOwn_ ? "Lobby/Own" : filters_.AnyFilters() ? "Lobby/Filtered" : "Lobby/Public";
    return isLoading_ ? Translate(title) : Translate("Lobby/TitleAndCount").arg(Translate(title)).arg(lobbies_.size());
}

void LobbyListManager::Load(bool areOwn) {
    const int load = ++load_;
    if (areOwn != areOwn_) Take({});
    areOwn_ = areOwn;
    isLoading_ = true;
    Q_EMIT changed();
    ports::Platform& platform = ports::Platform::Instance();
    const Promise<CompactLobbyListReplySignal> list =
        areOwn                  ? platform.Call(LobbyCalls::MyLobbys)
        : filters_.AnyFilters() ? platform.Call(LobbyCalls::FilterPublicLobbys, filters_.Search())
                                : platform.Call(LobbyCalls::PublicLobbys);
    list.Done(this,
              [this, load](const CompactLobbyListReplySignal& reply) {
                  if (load == load_) Take(reply.Lobbys.value_or(std::vector<CompactLobby>()));
              })
        .Fail(this,
              [this, load] {
                  if (load != load_) return;
                  ports::NotificationsManager::Instance().NewNotification(Translate("Lobby/NotLoaded"));
              })
        .Always(this, [this, load] {
            if (load != load_) return;
            isLoading_ = false;
            Q_EMIT changed();
        });
}

void LobbyListManager::Take(std::vector<CompactLobby> lobbies) {
    lobbies_ = std::move(lobbies);
    std::vector<LobbyRow> rows;
    for (const CompactLobby& lobby : lobbies_) {
        rows.push_back({QString::fromStdString(lobby.Id.ToString()),
                        QString::fromStdString(lobby.Name.value_or("")).simplified(),
                        Translate(lobby.GameType == GameType::Ranked ? "Games/Ranked" : "Games/Casual")});
    }
    rows_.Set(std::move(rows));
}

void LobbyListManager::open(const QString& id) {
    const auto lobby =
        std::ranges::find(lobbies_, id.toStdString(), [](const CompactLobby& listed) { return listed.Id.ToString(); });
    if (lobby == lobbies_.end()) return;
    room_.Enter(CompactLobby(*lobby));
}

}  // namespace ulvar
