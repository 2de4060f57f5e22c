#include "client/menu/people/PlayersManager.h"

#include "client/core/Texts.h"
#include "client/menu/people/Friendships.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/identity/People.h"
#include "client/ports/online/Calls.h"

#include <algorithm>
#include <tuple>
#include <unordered_set>

namespace ulvar {

namespace {

LobbyPlayer AwayFriend(const FriendInfo& info) {
    return {.Id = info.HalvexAccountID,
            .Name = info.DisplayName,
            .AvatarElements = info.AvatarElements,
            .AvatarRank = info.AvatarRank,
            .Avatar = info.ProfilePicUrl};
}

}  // namespace

void PlayersManager::Load() {
    const int load = ++load_;
    isLoading_ = true;
    hasFailed_ = false;
    Q_EMIT changed();
    ports::Platform::Instance()
        .Call(LobbyCalls::OnlinePlayers)
        .Done(this,
              [this, load](const PlayerListReplySignal& reply) {
                  if (load == load_ && reply.Players) Take(*reply.Players);
              })
        .Fail(this,
              [this, load] {
                  if (load != load_) return;
                  hasFailed_ = true;
                  ports::NotificationsManager::Instance().NewNotification(Translate("People/NotLoaded"));
              })
        .Always(this, [this, load] {
            if (load != load_) return;
            isLoading_ = false;
            Q_EMIT changed();
        });
}

void PlayersManager::Take(const std::vector<LobbyPlayer>& players) {
    all_.clear();
    std::unordered_set<Guid> online;
    for (const LobbyPlayer& player : players) {
        all_.push_back(std::make_shared<LobbyPlayer>(player));
        online.insert(player.Id);
    }
    for (const FriendInfo& info : ports::ProfileRepo::Instance().GetFriends()) {
        if (Friendships::PlaysThisGame(info) && !online.contains(info.HalvexAccountID))
            all_.push_back(std::make_shared<LobbyPlayer>(AwayFriend(info)));
    }
    std::ranges::stable_sort(all_, {}, [](const PlayerPtr& player) -> const Text& { return player->Name; });
    UpdateRows();
}

void PlayersManager::SetInvited(std::vector<LobbyPlayer> invited, bool mayInvite, std::vector<Guid> seated) {
    if (std::tie(invited, mayInvite, seated) == std::tie(invited_, mayInvite_, seated_)) return;
    invited_ = std::move(invited);
    mayInvite_ = mayInvite;
    seated_ = std::move(seated);
    UpdateRows();
}

void PlayersManager::UpdateRows() {
    std::vector<PlayerRow> rows;
    if (!invited_.empty()) {
        rows.push_back({{}, Translate("People/Invited").arg(invited_.size())});
        for (const LobbyPlayer& player : invited_)
            rows.push_back({std::make_shared<LobbyPlayer>(player), {}, mayInvite_ ? "close" : ""});
        rows.push_back({{}, Translate("People/Others")});
    }
    for (const PlayerPtr& player : all_) {
        if (Contains(invited_, *player) || !Fits(*player)) continue;
        rows.push_back({player, {}, mayInvite_ && !Contains(seated_, player->Id) ? "plus" : ""});
    }
    if (!rows.empty() && !rows.back().Player) rows.pop_back();
    rows_.Set(std::move(rows));
}

bool PlayersManager::Fits(const LobbyPlayer& player) const {
    if (!search_.isEmpty() && !Person::NameOf(player).contains(search_, Qt::CaseInsensitive)) return false;
    switch (filter_) {
    case Filter::Online: return player.Online;
    case Filter::Friends: return ports::ProfileRepo::Instance().IsFriend(player.Id);
    case Filter::LookingForGame: return player.LookingForGame;
    }
    return false;
}

void PlayersManager::search(const QString& name) {
    search_ = name;
    UpdateRows();
}

void PlayersManager::chooseFilter(int filter) {
    filter_ = static_cast<Filter>(filter);
    UpdateRows();
    Q_EMIT changed();
}

void PlayersManager::choose(const QString& id) {
    const Guid wanted = Guid::Parse(id.toStdString()).value();
    const auto invited = std::ranges::find(invited_, wanted, &LobbyPlayer::Id);
    const auto known = std::ranges::find(all_, wanted, [](const PlayerPtr& player) { return player->Id; });
    if (invited == invited_.end() && known == all_.end()) return;
    // The list may change on the way.
    const LobbyPlayer player = invited == invited_.end() ? **known : *invited;
    Q_EMIT chosen(player);
}

}  // namespace ulvar
