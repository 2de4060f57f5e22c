/*
 * Keeps the players of the platform's latest answer, joined with friends who are away, and apart
 * from them the players whom a lobby has invited. Load fetches the answer and Take sorts it into
 * all_. Each change of the answer, the search, the filter or the invitations ends in UpdateRows,
 * which builds the rows again from both sources. A click goes through choose, which either signals
 * the player to the owner or opens a card.
 */
#include "client/menu/people/PlayersManager.h"

#include "client/core/Texts.h"
#include "client/foundation/dialogs/Message.h"
#include "client/menu/people/Friendships.h"
#include "client/ports/identity/People.h"
#include "client/ports/menu/Profile.h"
#include "client/ports/online/PushedMessages.h"

#include <algorithm>
#include <tuple>
#include <unordered_set>

namespace ulvar {

namespace {

// Online and LookingForGame keep their defaults, since the platform's answer didn't name this
// friend.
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
        // The players and the filter are reset before the search, because search builds the rows
        // from them and signals the change. The invited players stay until SetInvited replaces
        // them.
        all_.clear();
        filter_ = Filter::Online;
        search({});
    });
}

void PlayersManager::Load() {
    BeginVisit();
    isLoading_ = true;
    hasFailed_ = false;
    Q_EMIT changed();
    // The promise is kept in a member because Take lets the players point into its answer.
    reply_ = ports::Platform::Instance().Call(LobbyCalls::OnlinePlayers);
    reply_
        .Done(this,
              [this](const PlayerListReplySignal& reply) {
                  // An answer without a list leaves the earlier players in place, and so does a
                  // failure.
                  if (reply.Players) Take(*reply.Players);
              })
        .Fail(this,
              [this] {
                  hasFailed_ = true;
                  ShowNotice(Translate("People/NotLoaded"));
              })
        .Always(this, [this] {
            // hasFailed_ is set without a signal of its own, so the signal here tells of both
            // flags.
            isLoading_ = false;
            Q_EMIT changed();
        });
}

void PlayersManager::Take(const std::vector<LobbyPlayer>& players) {
    std::vector<FriendInfo> friends = ports::ProfileRepo::Instance().GetFriends();
    std::erase_if(friends, [](const FriendInfo& info) { return !Friendships::PlaysThisGame(info); });
    std::unordered_set<Guid> away;
    // Starts with all friends who play this game and loses those whom the answer names; the rest
    // are added from the list of friends. With friends A and B and an answer of A and C, A and C
    // come from the answer and B is added, so nobody appears twice.
    for (const FriendInfo& info : friends) away.insert(info.HalvexAccountID);

    all_.clear();
    const auto add = [this](PlayerPtr player) {
        // The key is the name as shown, so a player without a name is sorted and found under the
        // word for unknown. Players may share a name, hence the multimap.
        QString name = Person::NameFrom(player->Name).toCaseFolded();
        all_.emplace(std::move(name), std::move(player));
    };
    // There may be thousands of players, so they aren't copied. Each keeps the reply in memory that contains it.
    const auto reply = std::make_shared<Promise<PlayerListReplySignal>>(reply_);
    for (const LobbyPlayer& player : players) {
        // This shared pointer owns `reply` but points at the player. It is only valid if `players`
        // lies within the answer of reply_, so Take mustn't be given a list from elsewhere.
        add({reply, &player});
        away.erase(player.Id);
    }
    for (const FriendInfo& info : friends) {
        // These records get memory of their own, as `friends` ends with this method.
        if (away.contains(info.HalvexAccountID)) add(std::make_shared<LobbyPlayer>(AwayFriend(info)));
    }
    UpdateRows();
}

void PlayersManager::SetInvited(std::vector<LobbyPlayer> invited, bool mayInvite, std::vector<Guid> seated) {
    // Two records of a player are equal even if only one says that the player is online.
    std::vector<Person> shown;
    for (const LobbyPlayer& player : invited) shown.push_back(Person::From(player));
    // Without a visible change the rows aren't built again. The order counts as well: the same
    // players in another order are a change.
    if (std::tie(shown, mayInvite, seated) == std::tie(shownInvited_, mayInvite_, seated_)) return;
    shownInvited_ = std::move(shown);
    invited_ = std::move(invited);
    mayInvite_ = mayInvite;
    seated_ = std::move(seated);
    UpdateRows();
}

void PlayersManager::UpdateRows() {
    std::vector<PlayerEntry> rows;
    // Invited players are shown whatever the search and the filter say.
    if (!invited_.empty()) {
        rows.push_back({{}, Translate("People/Invited").arg(invited_.size())});
        for (const LobbyPlayer& player : invited_)
            rows.push_back({std::make_shared<LobbyPlayer>(player), {}, mayInvite_ ? "close" : ""});
        rows.push_back({{}, Translate("People/Others")});
    }
    const QString invites = mayInvite_ ? "plus" : "";
    for (const auto& [name, player] : all_) {
        // A player who stands at the top is left out here, since both rows would have the same id
        // as their key in rows_. Those in seated_ stay in the list but get no sign.
        if (Fits(name, *player) && !Contains(invited_, *player))
            rows.push_back({player, {}, Contains(seated_, player->Id) ? "" : invites});
    }
    // A heading with nobody below it goes. With two invited players and no others, three rows
    // remain: the first heading and the two players.
    if (!rows.empty() && !rows.back().Player) rows.pop_back();
    rows_.Set(std::move(rows));
}

bool PlayersManager::Fits(const QString& name, const LobbyPlayer& player) const {
    // An empty search, or one of blanks only, fits everybody.
    if (!name.contains(search_.trimmed(), Qt::CaseInsensitive)) return false;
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
    // The number isn't checked. For one outside Filter, Fits returns false for everybody, and only
    // invited players remain.
    filter_ = static_cast<Filter>(filter);
    UpdateRows();
    Q_EMIT changed();
}

// The map is sorted by name, so an id has to be searched for from the start. The pointer is good
// only while all_ keeps the player; a new answer or signing out may end that.
const LobbyPlayer* PlayersManager::Find(const Guid& id) const {
    const auto known = std::ranges::find(all_, id, [](const auto& entry) { return entry.second->Id; });
    return known == all_.end() ? nullptr : known->second.get();
}

void PlayersManager::choose(const QString& id) {
    const Guid wanted = Guid::Parse(id.toStdString()).value();
    // The invited come first, because a lobby may have invited somebody who isn't in all_.
    const auto invited = std::ranges::find(invited_, wanted, &LobbyPlayer::Id);
    const LobbyPlayer* known = invited == invited_.end() ? Find(wanted) : &*invited;
    if (!known) return;
    // The player is copied, because the list may change while `chosen` is handled.
    const LobbyPlayer player = *known;
    mayInvite_ ? Q_EMIT chosen(player) : ShowCard(player);
}

void PlayersManager::ShowCard(const LobbyPlayer& player) {
    ports::SmallProfileManager::Instance().Init({Friendships::PersonOf(player)});
}

}  // namespace ulvar
