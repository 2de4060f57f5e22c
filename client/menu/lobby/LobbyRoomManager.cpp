#include "client/menu/lobby/LobbyRoomManager.h"

#include "client/core/Numbers.h"
#include "client/core/Preferences.h"
#include "client/core/Texts.h"
#include "client/elements/AvatarKeys.h"
#include "client/foundation/GameParameters.h"
#include "client/foundation/dialogs/Message.h"
#include "client/menu/people/Friendships.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/identity/People.h"
#include "client/ports/menu/Profile.h"
#include "client/ports/online/Calls.h"
#include "client/ports/online/PushedMessages.h"
#include "rules/content/NewGame.h"
#include "rules/protocol/SocialMessages.h"

#include <algorithm>

namespace ulvar {

namespace {

LobbyPlayer OwnRecord(const Guid& id) {
    LobbyPlayer own{.Id = id,
                    .Name = Prefs().GetString(pref::ProfileName).toStdString(),
                    .AvatarRank = AvatarKeys::ownRank(),
                    .Avatar = Prefs().GetString(pref::ProfileImage).toStdString(),
                    .Online = true};
    for (const QString& key : AvatarKeys::own()) own.AvatarElements->push_back(key.toStdString());
    return own;
}

/// Why a game can't be played with these settings; empty if it can.
QString ProblemOf(const std::shared_ptr<IAdditionalGameData>& settings) {
    using namespace GameLogicController;
    const auto* own = dynamic_cast<const UlvarAdditionalData*>(settings.get());
    if (!own) return Translate("LobbyRoom/NoSettings");
    const GameSettingsError error = ValidateGameSettings(*own, true, true);
    if (error == GameSettingsError::Valid) return {};
    return Translate("Settings/Error" + QString::fromStdString(std::string(NameOf(error))));
}

int MissingPeople(const Lobby& lobby) {
    return std::max(2, GameParameters::Current().MinPlayerCount) - LobbySeats::PeopleIn(lobby);
}

}  // namespace

LobbyRoomManager::LobbyRoomManager(LobbyCounts& counts, PlayersManager& players) : counts_(counts), players_(players) {
    connect(&players, &PlayersManager::chosen, this, &LobbyRoomManager::Choose);
    ports::LPManager& messages = ports::LPManager::Instance();
    messages.AddListener<ports::LineIsBack>(this, [this](const auto&) {
        counts_.Load();
        if (summary_.Id.IsEmpty()) return;
        players_.Load();
        Load();
    });
    messages.AddListener<StartGameStreamMessage>(this, [this](const StartGameStreamMessage& message) {
        if (!awaitedGame_.IsWaiting()) return;
        awaitedGame_.Cancel();
        if (isTold_) toldGame_ = message.GameId;
        ports::MenuScreenManager::Instance().RunningClicked(message.GameId);
    });
}

// Entering and leaving the lobby

void LobbyRoomManager::Enter(const CompactLobby& summary) {
    if (summary.Id != summary_.Id) {
        Quit();
        // The chat opens before the lobby has been loaded, so that no line is lost.
        chat_.Open({.ChatThreadId = "lobbychat" + summary.Id.ToString()}, summary.Id);
    }
    summary_ = summary;
    ports::MenuScreenManager::Instance().Bring(*this);
    counts_.Load();
    Load();
}

void LobbyRoomManager::Enter(const Lobby& lobby, const std::vector<LobbyPlayer>& players) {
    if (lobby.Id != summary_.Id) Quit();
    question_.Begin();
    summary_ = CompactLobby(lobby);
    copy_ = LobbyCopy(OwnId());
    copy_.Take(lobby, players);
    chat_.Open(lobby.ChatThread.value_or(ChatThread()), lobby.Id);
    ports::MenuScreenManager::Instance().Bring(*this);
    counts_.Load();
    Redraw();
}

void LobbyRoomManager::Load() {
    question_.Begin();
    if (!Current()) copy_ = LobbyCopy(OwnId());
    copy_.Ask();
    Q_EMIT changed();
    Db::Log("Subbed to Lobby: " + ToShortText(summary_.Id));
    ports::Platform::Instance()
        .Call(LobbyCalls::Lobby, GuidSignal(summary_.Id))
        .Always(question_, [this](const LobbyReplySignal& reply) {
            if (!reply.Lobby) {
                // The lobby stays open without a connection. It is loaded anew when the connection is back.
                if (Current() && !ports::Platform::Instance().IsOnline()) return;
                ShowNotice(Translate("LobbyRoom/NotLoaded"));
                return back();
            }
            summary_ = CompactLobby(*reply.Lobby);
            copy_.Take(*reply.Lobby, reply.Players.value_or(std::vector<LobbyPlayer>()));
            if (reply.Lobby->ChatThread) chat_.Open(*reply.Lobby->ChatThread, summary_.Id);
            Redraw();
        });
}

/// Leaves the page, so that the platform stops telling of the lobby. A player with a seat keeps it.
void LobbyRoomManager::Quit() {
    BeginVisit();
    const Guid left = std::exchange(summary_, {}).Id;
    copy_ = LobbyCopy(OwnId());
    chat_.Clear();
    isBusy_ = false;
    isStarting_ = false;
    chosenSeat_ = -1;
    Redraw();
    if (left.IsEmpty()) return;
    Db::Log("Unsubbed from Lobby: " + ToShortText(left));
    ports::Platform::Instance().Report(LobbyCalls::QuitLobby, GuidSignal(left));
}

void LobbyRoomManager::Leave() { Quit(); }

void LobbyRoomManager::back() { ports::MenuScreenManager::Instance().GoToTab(MenuTab::Lobbys); }

void LobbyRoomManager::Redraw() {
    std::vector<LobbyPlayer> invited;
    if (Current()) {
        for (const Guid& id : *Current()->Invites)
            if (const LobbyPlayer* player = copy_.Find(id)) invited.push_back(*player);
    }
    const bool mayInvite = IsHost() || IsMember();
    players_.SetInvited(std::move(invited), mayInvite, mayInvite ? *Current()->Slots : std::vector<Guid>());
    // A seat's menu stays open as long as it offers the same actions.
    if (menuSeat_ >= 0 && (!Current() || LobbySeats::ActionsAt(menuSeat_, *Current(), OwnId()) != menu_))
        menuSeat_ = -1;
    Q_EMIT changed();
}

// What the page shows

QString LobbyRoomManager::Kind() const {
    const QString kind = Heading().Kind;
    return summary_.MinRP == summary_.MaxRP
               ? kind
               : Translate("LobbyRoom/KindAndRatings").arg(kind).arg(summary_.MinRP).arg(summary_.MaxRP);
}

bool LobbyRoomManager::IsInvited() const { return Current() && Contains(*Current()->Invites, OwnId()); }

LobbyPlayer LobbyRoomManager::PlayerOf(const Guid& id) const {
    const LobbyPlayer* known = copy_.Find(id);
    return known ? *known : LobbyPlayer{.Id = id};
}

QList<LobbySeat> LobbyRoomManager::Seats() const {
    QList<LobbySeat> seats;
    if (!Current()) {
        const int count = summary_.Slots ? static_cast<int>(summary_.Slots->size()) : 0;
        return QList<LobbySeat>(std::min(count, GameParameters::Current().MaxPlayerCount));
    }
    const Lobby& lobby = *Current();
    for (const Guid& id : LobbySeats::Of(lobby)) {
        const int index = static_cast<int>(seats.size());
        LobbySeat seat{.IsReserved = lobby.Reservation->at(index), .IsChosen = index == chosenSeat_};
        if (LobbySeats::IsComputer(id)) {
            seat.Sitter = LobbySeats::Computer(id);
        } else if (!id.IsEmpty()) {
            seat.Sitter = Person::From(PlayerOf(id));
            const bool isFriend = ports::ProfileRepo::Instance().IsFriend(id);
            const char* line = seat.IsReserved    ? "LobbyRoom/Reserved"
                               : id == lobby.Host ? (id == OwnId() ? "LobbyRoom/YouHost" : "LobbyRoom/Host")
                               : id == OwnId()    ? "Matchmaking/You"
                               : isFriend         ? "People/Friend"
                                                  : nullptr;
            seat.Sitter.Line = line ? Translate(line) : QString();
        }
        seats.push_back(seat);
    }
    return seats;
}

QString LobbyRoomManager::WayOut() const {
    const char* way = IsHost()      ? "LobbyRoom/Close"
                      : IsMember()  ? "LobbyRoom/Leave"
                      : IsInvited() ? "LobbyRoom/Decline"
                                    : nullptr;
    return way ? Translate(way) : QString();
}

QString LobbyRoomManager::Commit() const {
    if (!Current() || (IsMember() && !IsHost())) return {};
    return Translate(IsHost() ? "LobbyRoom/Start" : "LobbyRoom/Join");
}

bool LobbyRoomManager::CanCommit() const {
    if (!Current() || isBusy_) return false;
    const Lobby& lobby = *Current();
    if (!IsHost()) return LobbySeats::Find({}, lobby) >= 0 || LobbySeats::Find(OwnId(), lobby) >= 0;
    return MissingPeople(lobby) <= 0 && ProblemOf(lobby.GameSettings).isEmpty();
}

QString LobbyRoomManager::Status() const {
    if (!Current()) return {};
    const Lobby& lobby = *Current();
    if (!IsHost()) {
        if (IsMember()) return Translate("LobbyRoom/HostStarts");
        return isBusy_ || CanCommit() ? QString() : Translate("LobbyRoom/Full");
    }
    if (const QString problem = ProblemOf(lobby.GameSettings); !problem.isEmpty()) return problem;
    if (MissingPeople(lobby) > 0) return Translate("LobbyRoom/TooFew");
    const int reserved = LobbySeats::Reservations(lobby);
    return reserved == 0 ? QString() : TranslateCounted("LobbyRoom/SeatsReserved", reserved);
}

// Messages of the platform

void LobbyRoomManager::LobbyGameSettingsUpdated(const NotifyLobbyGameSettingsUpdatedMessage& message) {
    if (message.LobbyId != summary_.Id) return;
    copy_.Hear(message);
    Redraw();
}

void LobbyRoomManager::LobbySlotUpdated(const NotifyLobbySlotUpdatedMessage& message) {
    if (message.LobbyId != summary_.Id) return;
    const bool isWhole = copy_.Hear(message);
    Redraw();
    if (isWhole) return;
    const std::vector<Guid>& seats = *Current()->Slots;
    const auto index = static_cast<std::size_t>(message.SlotIndex);
    // A message can overtake a reply. Then the seats don't fit, and the lobby is loaded anew.
    Db::Log(index < seats.size()
                ? "PlayerId " + message.OldPlayerId.ToString() + " does not match " + seats[index].ToString()
                : "Slot " + std::to_string(message.SlotIndex) + " out of range (" + std::to_string(seats.size()) + ")");
    Load();
}

void LobbyRoomManager::LobbyInviteUpdated(const NotifyLobbyInviteUpdatedMessage& message) {
    if (message.PlayerId == OwnId()) counts_.Load();
    if (message.LobbyId != summary_.Id) return;
    copy_.Hear(message);
    Redraw();
}

void LobbyRoomManager::LobbyClosed(const NotifyLobbyClosedMessage& message) {
    // The host's own call has started the game, and its answer leads there.
    if (message.LobbyId != summary_.Id || isStarting_) return;
    const bool hasBegun =
        message.Reason == LobbyClosedReason::GameStarted || message.Reason == LobbyClosedReason::Autostart;
    const bool isPlayer = hasBegun && IsMember();
    // A fast game opens by itself, so no message has to tell of it.
    const bool isOpening = isPlayer && summary_.FastMode;
    isTold_ = summary_.Host != OwnId() && !isOpening;
    if (isTold_) {
        const QString reason = QString::fromStdString(std::string(NameOf(message.Reason)));
        ports::YesNoActionPanelManager::Instance().Show(
            {.Text = Translate("LobbyRoom/Closed" + reason), .OnlyTells = true});
    }
    back();
    constexpr double patienceSeconds = 10;
    if (isPlayer && !isOpening) awaitedGame_ = FrameLoop::Instance().After(patienceSeconds, this, [] {});
}

// Calls to the platform

template <typename Reply>
void LobbyRoomManager::Await(const Promise<Reply>& call, const char* problem, std::function<void(const Reply&)> next) {
    isBusy_ = true;
    Q_EMIT changed();
    call.Done(this,
              [=, this](const Reply& reply) {
                  isBusy_ = false;
                  next(reply);
                  Redraw();
              })
        .Fail([problem] { ShowNotice(Translate(problem)); })
        .Fail(this, [this] {
            isBusy_ = false;
            isStarting_ = false;
            // Another player may have been faster, so the lobby is loaded anew.
            Load();
        });
}

void LobbyRoomManager::ChangeSeat(int seat, const Guid& before, const Guid& after,
                                  const std::optional<LobbyPlayer>& reservedFor) {
    if (!Current() || isBusy_) return;
    const LobbySlotSignal change(summary_.Id, seat, before, after, reservedFor.has_value());
    copy_.AskForSeat(change, after == OwnId() ? OwnRecord(after) : reservedFor);
    Await<IntegerSignal>(ports::Platform::Instance().Call(LobbyCalls::SetLobbySlot, change), "LobbyRoom/SeatNotChanged",
                         [this, isOwn = after == OwnId()](const IntegerSignal& reply) {
                             copy_.GetSeat(reply.Integer);
                             // An invitation ends when the user sits down, so the badge has to change.
                             if (isOwn) counts_.Load();
                         });
}

void LobbyRoomManager::Invite(const LobbyPlayer& player, bool isCancelled) {
    const int change = isCancelled ? copy_.CancelInvitation(player.Id) : copy_.Invite(player);
    Redraw();
    const auto end = [this, change](bool isAccepted) {
        copy_.End(change, isAccepted);
        Redraw();
    };
    const QString name = Person::From(player).Name;
    ports::Platform::Instance()
        .Call(LobbyCalls::LobbyInvite, {summary_.Id, player.Id, isCancelled})
        .Done(this, [end] { end(true); })
        .Fail([name, isCancelled] {
            ShowNotice(Translate(isCancelled ? "LobbyRoom/StillInvited" : "LobbyRoom/NotInvited").arg(name));
        })
        .Fail(this, [end] { end(false); });
}

// Seats

QVariantList LobbyRoomManager::press(int seat) {
    if (!Current() || isBusy_) return {};
    stopChoosing();
    menu_ = LobbySeats::ActionsAt(seat, *Current(), OwnId());
    menuSeat_ = -1;
    if (menu_.size() == 1 && menu_[0].Text.isEmpty()) {
        Do(menu_[0], seat);
        return {};
    }
    QVariantList entries;
    for (const SeatAction& action : menu_) entries += QVariantMap{{"text", action.Text}, {"sign", action.Sign}};
    if (!entries.isEmpty()) menuSeat_ = seat;
    Q_EMIT changed();
    return entries;
}

void LobbyRoomManager::act(int entry) {
    const int seat = std::exchange(menuSeat_, -1);
    if (seat < 0) return;
    Do(menu_.at(entry), seat);
}

void LobbyRoomManager::Do(const SeatAction& action, int seat) {
    switch (action.Does) {
    case SeatAction::Kind::Join: go(); break;
    case SeatAction::Kind::Reserve: chosenSeat_ = seat; [[fallthrough]];
    case SeatAction::Kind::ShowPlayers: Q_EMIT playersWanted(); break;
    case SeatAction::Kind::ShowProfile: ShowProfile(PlayerOf(action.Sitter)); break;
    case SeatAction::Kind::Replace: ChangeSeat(seat, action.Sitter, action.Next); break;
    }
    Q_EMIT changed();
}

void LobbyRoomManager::stopChoosing() {
    chosenSeat_ = -1;
    Q_EMIT changed();
}

// Players

void LobbyRoomManager::Choose(const LobbyPlayer& player) {
    if (!IsHost() && !IsMember()) return ShowProfile(player);
    const Lobby& lobby = *Current();
    const int seat = LobbySeats::Find(player.Id, lobby);
    if (chosenSeat_ >= 0) {
        if (seat >= 0 || player.Id == OwnId() || isBusy_) return;
        const int reserved = std::exchange(chosenSeat_, -1);
        return ChangeSeat(reserved, lobby.Slots->at(reserved), player.Id, player);
    }
    const bool isInvited = Contains(*lobby.Invites, player.Id);
    if (isInvited && seat >= 0) return ChangeSeat(seat, player.Id, {});
    if (seat >= 0 || player.Id == OwnId()) return ShowProfile(player);
    Invite(player, isInvited);
}

void LobbyRoomManager::ShowProfile(const LobbyPlayer& player) const {
    const Person shown = Person::From(player);
    ports::ProfileRepo& friends = ports::ProfileRepo::Instance();
    ports::SmallProfileManager::Instance().Init(
        {.Id = player.Id,
         .Name = shown.Name,
         .AvatarElements = player.AvatarElements.value_or(std::vector<std::string>()),
         .AvatarRank = player.AvatarRank,
         .ProfilePicUrl = QString::fromStdString(player.Avatar.value_or(""))},
        player.Id == OwnId(), !friends.Find(player.Id), friends.GotFriendRequestFrom(player.Id));
}

std::vector<FriendInfo> LobbyRoomManager::Strangers() const {
    std::vector<FriendInfo> strangers;
    if (!Current()) return strangers;
    const ports::ProfileRepo& friends = ports::ProfileRepo::Instance();
    for (const Guid& id : LobbySeats::Of(*Current())) {
        if (id.IsEmpty() || id == OwnId() || LobbySeats::IsComputer(id)) continue;
        if (friends.IsFriend(id) || friends.SentFriendRequestTo(id)) continue;
        const LobbyPlayer player = PlayerOf(id);
        strangers.push_back({.HalvexAccountID = id,
                             .DisplayName = player.Name,
                             .AvatarElements = player.AvatarElements,
                             .AvatarRank = player.AvatarRank,
                             .ProfilePicUrl = player.Avatar});
    }
    return strangers;
}

void LobbyRoomManager::askStrangers() {
    AskBefore("People/AskAllConfirmation", [this] {
        for (const FriendInfo& stranger : Strangers())
            Friendships::Ask(stranger).Always(this, [this] { Q_EMIT changed(); });
        Q_EMIT changed();
    });
}

// The two buttons

void LobbyRoomManager::AskBefore(const char* question, std::function<void()> action) {
    ports::YesNoActionPanelManager::Instance()
        .Show({.Text = Translate(question), .Exclusive = true})
        .Done(this, [action = std::move(action)](bool yes) {
            if (yes) action();
        });
}

void LobbyRoomManager::goOut() {
    if (!Current() || isBusy_) return;
    if (IsHost()) return AskBefore("LobbyRoom/CloseConfirmation", [this] { Close(); });
    if (IsMember()) return ChangeSeat(-1, OwnId(), {});
    Await<EmptySignal>(ports::Platform::Instance().Call(LobbyCalls::LobbyInvite, {summary_.Id, OwnId(), true}),
                       "LobbyRoom/NotDeclined", [this](const EmptySignal&) {
                           copy_.End(copy_.CancelInvitation(OwnId()), true);
                           counts_.Load();
                       });
}

void LobbyRoomManager::Close() {
    Await<EmptySignal>(ports::Platform::Instance().Call(LobbyCalls::CloseLobby, GuidSignal(summary_.Id)),
                       "LobbyRoom/NotClosed", [this](const EmptySignal&) { back(); });
}

void LobbyRoomManager::go() {
    if (!CanCommit()) return;
    if (!IsHost()) {
        const bool isReserved = LobbySeats::Find(OwnId(), *Current()) >= 0;
        return ChangeSeat(-1, isReserved ? OwnId() : Guid(), OwnId());
    }
    const auto start = [this] { AskBefore("LobbyRoom/StartConfirmation", [this] { Start(); }); };
    LobbySeats::Reservations(*Current()) > 0 ? AskBefore("LobbyRoom/OpenReservations", start) : start();
}

void LobbyRoomManager::Start() {
    if (!CanCommit()) return;
    isStarting_ = true;
    const bool isRanked = summary_.GameType == GameType::Ranked;
    Await<GuidSignal>(
        ports::Platform::Instance().Call(isRanked ? LobbyCalls::CreateRankedGame : LobbyCalls::CreateCasualGame,
                                         GuidSignal(summary_.Id)),
        "LobbyRoom/NotStarted", [this](const GuidSignal& game) {
            summary_.FastMode ? back() : void(ports::MenuScreenManager::Instance().RunningClicked(game.Guid));
        });
}

}  // namespace ulvar
