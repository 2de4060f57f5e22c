#include "client/menu/people/PlayersManager.h"

#include "client/core/Texts.h"
#include "client/menu/people/Friendships.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/identity/People.h"
#include "client/ports/online/Calls.h"

#include <algorithm>
#include <set>
#include <tuple>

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

PlayersManager::Shown::Shown(const LobbyPlayer& player)
    : Player(Person::From(player)),
      SearchedName(Player.Name.toLower()),
      IsFriend(ports::ProfileRepo::Instance().IsFriend(player.Id)),
      IsLooking(player.LookingForGame) {}

void PlayersManager::Take(const std::vector<LobbyPlayer>& players) {
    std::vector<const LobbyPlayer*> sorted;
    std::set<Guid> online;
    for (const LobbyPlayer& player : players) {
        sorted.push_back(&player);
        online.insert(player.Id);
    }
    std::vector<LobbyPlayer> away;
    for (const FriendInfo& info : ports::ProfileRepo::Instance().GetFriends()) {
        const bool isAway = !online.contains(info.HalvexAccountID);
        if (isAway && Friendships::PlaysThisGame(info)) away.push_back(AwayFriend(info));
    }
    for (const LobbyPlayer& player : away) sorted.push_back(&player);
    std::ranges::stable_sort(sorted, {}, [](const LobbyPlayer* player) -> const Text& { return player->Name; });

    all_.clear();
    for (const LobbyPlayer* player : sorted) all_.push_back(*player);
    shown_ = {all_.begin(), all_.end()};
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
    std::set<QString> invited;
    if (!invited_.empty()) {
        rows.push_back({{}, Translate("People/Invited").arg(invited_.size())});
        for (const LobbyPlayer& player : invited_) {
            rows.push_back({Person::From(player), {}, mayInvite_ ? "close" : ""});
            invited.insert(rows.back().Player.Id);
        }
        rows.push_back({{}, Translate("People/Others")});
    }
    std::set<QString> seated;
    for (const Guid& id : seated_) seated.insert(QString::fromStdString(id.ToString()));
    for (const Shown& player : shown_) {
        if (!Fits(player) || invited.contains(player.Player.Id)) continue;
        rows.push_back({player.Player, {}, mayInvite_ && !seated.contains(player.Player.Id) ? "plus" : ""});
    }
    if (!rows.empty() && !rows.back().Heading.isEmpty()) rows.pop_back();
    rows_.Set(std::move(rows));
}

bool PlayersManager::Fits(const Shown& player) const {
    if (!player.SearchedName.contains(search_)) return false;
    switch (filter_) {
    case Filter::Online: return player.Player.IsOnline;
    case Filter::Friends: return player.IsFriend;
    case Filter::LookingForGame: return player.IsLooking;
    }
    return false;
}

void PlayersManager::search(const QString& name) {
    search_ = name.toLower();
    UpdateRows();
}

void PlayersManager::chooseFilter(int filter) {
    filter_ = static_cast<Filter>(filter);
    UpdateRows();
    Q_EMIT changed();
}

void PlayersManager::choose(const QString& id) {
    for (const std::vector<LobbyPlayer>* list : {&invited_, &all_}) {
        const auto player =
            std::ranges::find(*list, id.toStdString(), [](const LobbyPlayer& each) { return each.Id.ToString(); });
        if (player == list->end()) continue;
        // The list may change on the way.
        const LobbyPlayer chosenOne = *player;
        Q_EMIT chosen(chosenOne);
        return;
    }
}

}  // namespace ulvar
