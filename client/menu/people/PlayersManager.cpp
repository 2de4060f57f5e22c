#include "client/menu/people/PlayersManager.h"

#include "client/core/Texts.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/online/Calls.h"

#include <algorithm>

namespace ulvar {

void PlayersManager::Load() {
    const int load = ++load_;
    isLoading_ = true;
    Q_EMIT changed();
    ports::Platform::Instance()
        .Call(LobbyCalls::OnlinePlayers)
        .Done(this,
              [this, load](const PlayerListReplySignal& reply) {
                  if (load == load_) Take(reply.Players.value_or(std::vector<LobbyPlayer>()));
              })
        .Fail(this,
              [this, load] {
                  if (load != load_) return;
                  ports::NotificationsManager::Instance().NewNotification(Translate("People/NotLoaded"));
              })
        .Always(this, [this, load] {
            if (load != load_) return;
            isLoading_ = false;
            Q_EMIT changed();
        });
}

void PlayersManager::Take(std::vector<LobbyPlayer> players) {
    all_ = std::move(players);
    std::ranges::stable_sort(all_, {}, &LobbyPlayer::Name);
    std::vector<PlayerRow> rows;
    for (const LobbyPlayer& player : all_) {
        rows.push_back({QString::fromStdString(player.Id.ToString()),
                        QString::fromStdString(player.Name.value_or("")).simplified()});
    }
    rows_.Set(std::move(rows));
}

void PlayersManager::choose(const QString& id) {
    const auto player =
        std::ranges::find(all_, id.toStdString(), [](const LobbyPlayer& listed) { return listed.Id.ToString(); });
    if (player != all_.end()) Q_EMIT chosen(*player);
}

}  // namespace ulvar
