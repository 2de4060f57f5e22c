#include "client/menu/people/PlayersManager.h"

#include "client/core/Texts.h"
#include "client/menu/people/Friendships.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/identity/People.h"
#include "client/ports/online/Calls.h"
#include "client/ports/online/PushedMessages.h"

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

PlayersManager::PlayersManager() {
    ports::LPManager::Instance().AddListener<ports::SignedOut>(this, [this](const auto&) {
        all_.clear();
        names_.clear();
        search({});
    });
}

void PlayersManager::Load() {
    BeginVisit();
    isLoading_ = true;
    hasFailed_ = false;
    Q_EMIT changed();
    reply_ = ports::Platform::Instance().Call(LobbyCalls::OnlinePlayers);
    reply_
        .Done(this,
              [this](const PlayerListReplySignal& reply) {
                  if (reply.Players) Take(*reply.Players);
              })
        .Fail(this,
              [this] {
                  hasFailed_ = true;
                  ports::NotificationsManager::Instance().NewNotification(Translate("People/NotLoaded"));
              })
        .Always(this, [this] {
            isLoading_ = false;
            Q_EMIT changed();
        });
}

void PlayersManager::Take(const std::vector<LobbyPlayer>& players) {
    std::vector<FriendInfo> friends = ports::ProfileRepo::Instance().GetFriends();
    std::erase_if(friends, [](const FriendInfo& info) { return !Friendships::PlaysThisGame(info); });
    std::unordered_set<Guid> away;
    for (const FriendInfo& info : friends) away.insert(info.HalvexAccountID);

    all_.clear();
    all_.reserve(players.size() + friends.size());
    // There may be thousands of players, so they aren't copied. Each keeps the reply in memory that contains it.
    const auto reply = std::make_shared<Promise<PlayerListReplySignal>>(reply_);
    for (const LobbyPlayer& player : players) {
        all_.emplace_back(reply, &player);
        away.erase(player.Id);
    }
    for (const FriendInfo& info : friends) {
        if (away.contains(info.HalvexAccountID)) all_.push_back(std::make_shared<LobbyPlayer>(AwayFriend(info)));
    }
    std::ranges::stable_sort(all_, {}, [](const PlayerPtr& player) -> const Text& { return player->Name; });
    names_.clear();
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
    if (!search_.isEmpty() && names_.empty())
        std::ranges::transform(all_, std::back_inserter(names_),
                               [](const auto& each) { return Person::NameFrom(each->Name); });
    std::vector<PlayerEntry> rows;
    if (!invited_.empty()) {
        rows.push_back({{}, Translate("People/Invited").arg(invited_.size())});
        for (const LobbyPlayer& player : invited_)
            rows.push_back({std::make_shared<LobbyPlayer>(player), {}, mayInvite_ ? "close" : ""});
        rows.push_back({{}, Translate("People/Others")});
    }
    const QString invites = mayInvite_ ? "plus" : "";
    for (std::size_t i = 0; i < all_.size(); i++) {
        const PlayerPtr& player = all_[i];
        if (Fits(i) && !Contains(invited_, *player))
            rows.push_back({player, {}, Contains(seated_, player->Id) ? "" : invites});
    }
    if (!rows.empty() && !rows.back().Player) rows.pop_back();
    rows_.Set(std::move(rows));
}

bool PlayersManager::Fits(std::size_t index) const {
    if (!search_.isEmpty() && !names_[index].contains(search_, Qt::CaseInsensitive)) return false;
    const LobbyPlayer& player = *all_[index];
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
    Q_EMIT changed();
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
    // The player is copied, because the list may change while `chosen` is handled.
    const LobbyPlayer player = invited == invited_.end() ? **known : *invited;
    Q_EMIT chosen(player);
}

}  // namespace ulvar
