/*
 * Holds a local copy of one lobby and derives from it what the page shows and what the user may
 * do. `summary_` names the lobby from `Open` until `Quit`, and `lobby_` joins it once the whole
 * lobby has reached `Take`. Pushed messages patch this copy; if a patch doesn't fit, or an answer
 * is still under way, `Load` asks for the lobby again. Changes of seats, closing, declining and
 * starting go through `Await`, which marks the page as busy until the answer comes, while
 * invitations are shown at once and sent alongside.
 */
#include "client/menu/lobby/LobbyRoomManager.h"

#include "client/core/Numbers.h"
#include "client/core/ParameterHolder.h"
#include "client/core/Texts.h"
#include "client/foundation/GameParameters.h"
#include "client/foundation/dialogs/Message.h"
#include "client/menu/people/Friendships.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/menu/Games.h"
#include "client/ports/online/Calls.h"
#include "client/ports/online/PushedMessages.h"
#include "rules/content/NewGame.h"

#include <algorithm>

namespace ulvar {

namespace {

/// Why a game can't be played with these settings; empty if it can.
QString ProblemOf(const std::shared_ptr<IAdditionalGameData>& settings) {
    using namespace GameLogicController;
    // Missing settings and settings of another type end in the same text, because the cast of a
    // null pointer gives null too.
    const auto* own = dynamic_cast<const UlvarAdditionalData*>(settings.get());
    if (!own) return Translate("LobbyRoom/NoSettings");
    const GameSettingsError error = ValidateGameSettings(*own, true, true);
    if (error == GameSettingsError::Valid) return {};
    return Translate("Settings/Error" + QString::fromStdString(std::string(NameOf(error))));
}

// How many people must still come before the game can start; zero or less means that there are
// enough. The minimum is never below two: with a `MinPlayerCount` of 1 and one person seated, one
// is missing.
int MissingPeople(const Lobby& lobby) {
    return std::max(2, GameParameters::Current().MinPlayerCount) - LobbySeats::PeopleIn(lobby);
}

/// Whether the user sits there. A reserved seat waits for the user's answer.
bool HasSeat(const Guid& user, const CompactLobby& lobby) {
    // A lobby without a list of seats counts as one with no seats.
    const std::vector<Guid> seats = lobby.Slots ? *lobby.Slots : std::vector<Guid>();
    // If the user isn't found, `seat` equals `seats.size()`. The comparison has to come first in
    // the next line, because it keeps `at` from being called with that index. Without a list of
    // reservations, a seat that is found counts as taken.
    const auto seat = static_cast<std::size_t>(std::ranges::find(seats, user) - seats.begin());
    return seat < seats.size() && !(lobby.Reservation && lobby.Reservation->at(seat));
}

}  // namespace

LobbyRoomManager::LobbyRoomManager(LobbyCounts& counts) : counts_(counts) {
    connect(&players_, &PlayersManager::chosen, this, &LobbyRoomManager::Choose);
    ports::LPManager& messages = ports::LPManager::Instance();
    messages.AddListener<ports::LineIsBack>(this, [this](const auto&) {
        // Without an open lobby only the counts are stale. With one, `Load` also fetches the
        // counts, so they aren't asked for here.
        if (summary_.Id.IsEmpty()) return counts_.Load();
        players_.Load();
        Load();
    });
    // Second half of `LobbyClosed`, which starts `awaitedGame_` for a player whose game has begun.
    // Outside that wait the message is ignored. `toldGame_` is set only if a dialog has told of
    // the closing, so that `HasToldOf` answers for that game alone.
    messages.AddListener<StartGameStreamMessage>(this, [this](const StartGameStreamMessage& message) {
        if (!awaitedGame_.IsWaiting()) return;
        awaitedGame_.Cancel();
        if (isTold_) toldGame_ = message.GameId;
        ports::MenuScreenManager::Instance().RunningClicked(message.GameId);
    });
}

// Entering and leaving the lobby

void LobbyRoomManager::Enter(const CompactLobby& summary) {
    Open(summary);
    Load();
}

// The lobby is already complete here, so `Load` is skipped, and the counts that it would have
// fetched are asked for separately. `Open` must come before `Take`, since its `Quit` would empty
// what `Take` stores.
void LobbyRoomManager::Enter(const Lobby& lobby, const std::vector<LobbyPlayer>& players) {
    Open(CompactLobby(lobby));
    counts_.Load();
    Take(lobby, players);
}

void LobbyRoomManager::Open(const CompactLobby& summary) {
    // Entering the lobby that is already open keeps its chat, its known players and the loaded
    // copy. Only another lobby ends the old visit first.
    if (summary.Id != summary_.Id) {
        Quit();
        arrivals_++;
        // The chat opens before the lobby has been loaded, so that no line is lost.
        chat_.Open({.ChatThreadId = "lobbychat" + summary.Id.ToString()}, summary.Id);
    }
    summary_ = summary;
    ports::MenuScreenManager::Instance().Bring(*this);
}

// The request for the lobby, the one for the rating and the second try all run under `question_`,
// so they belong to the latest request. `isLastTry` is true only for the second try, which keeps a
// refused lobby from being asked for endlessly.
void LobbyRoomManager::Load(bool isLastTry) {
    question_.Begin();
    isAsked_ = true;
    Q_EMIT changed();
    counts_.Load();
    LoadRating();
    Db::Log("Subbed to Lobby: " + ToShortText(summary_.Id));
    ports::Platform::Instance()
        .Call(LobbyCalls::Lobby, GuidSignal(summary_.Id))
        .Always(question_, [=, this](const LobbyReplySignal& reply) {
            // Cleared before `Take` redraws, and also when the call fails. If it stayed set,
            // `ShowChange` would load the lobby again after every message.
            isAsked_ = false;
            if (reply.Lobby) return Take(*reply.Lobby, reply.Players.value_or(std::vector<LobbyPlayer>()));
            const bool isRefused = ports::Platform::Instance().HasRefused(reply);
            // Without an answer the lobby stays open. It is loaded anew when the connection is back.
            if (!isRefused && Current()) return;
            // Reached after a refusal, or without an answer while nothing has been loaded. Without
            // an answer the page is left at once. A first refusal leads to another try a second
            // later, and a second refusal to `LeaveLost(true)`.
            if (!isRefused || isLastTry) return LeaveLost(isRefused);
            // If the lobby has closed, the message that says why may still be on its way. If not, it can be read then.
            constexpr double patienceSeconds = 1;
            FrameLoop::Instance().After(patienceSeconds, question_, [this] { Load(true); });
        });
}

void LobbyRoomManager::LoadRating() {
    // Equal bounds mean that the lobby has no limits of rating, so `IsForOthers` has no need of
    // the user's rating.
    if (summary_.MinRP == summary_.MaxRP) return;
    StatisticsSignal whose;
    whose.UserId = OwnId();
    whose.Game = ParameterHolder::Prefix.toStdString();
    ports::Platform::Instance()
        .Call(GameCalls::Statistics, whose)
        .Done(question_, [this](const StatisticsReplySignal& reply) {
            // If the platform has no statistics, `rating_` stays as it was. While it is empty,
            // `IsForOthers` counts the lobby as open to the user.
            if (reply.GameStatistics) rating_ = reply.GameStatistics->CurrentELOScore;
            Q_EMIT changed();
        });
}

/// Leaves a lobby that can't be read. If it is gone, its game may have begun, so players are led to where it would be.
void LobbyRoomManager::LeaveLost(bool isGone) {
    // If the lobby has never been loaded, the seats in the list's summary are the only sign that
    // the user plays in it.
    const bool wasListed = !Current() && summary_.Slots && Contains(*summary_.Slots, OwnId());
    const bool isPlayer = IsMember() || isJoining_ || wasListed;
    // The user has just given up the seat, so a refusal is the expected end and needs no notice.
    if (isGone && isLeaving_) return back();
    if (!isGone || !isPlayer) return LeaveUnread();
    // The user should be able to read a public lobby or their own, so a refusal is enough to treat
    // it as closed.
    if (summary_.OpenForPublic || summary_.Host == OwnId()) return LeaveClosed();
    // A private lobby can't be read either by players who have lost their seat. If it has begun, its host plays with
    // them.
    ports::Platform::Instance()
        .Call(GameCalls::MyGamesCompact)
        .Always(question_, [this](const MyGamesCompactReplySignal& reply) {
            const auto isOfHost = [this](const CompactGame& game) {
                const auto players = game.Players.value_or(std::vector<PlayerIdNamePic>());
                return std::ranges::find(players, summary_.Host, &PlayerIdNamePic::Id) != players.end();
            };
            // An answer without running games, or a failed call that brings none, ends in
            // `LeaveUnread`.
            std::ranges::any_of(reply.RunningGames.value_or(std::vector<CompactGame>()), isOfHost) ? LeaveClosed()
                                                                                                   : LeaveUnread();
        });
}

void LobbyRoomManager::LeaveClosed() {
    ShowNotice(Translate("LobbyRoom/Gone"));
    ports::OnlinePlayManager::Instance().OpenNextAtGamesOf(summary_.GameType);
    ports::MenuScreenManager::Instance().RunningClicked();
}

void LobbyRoomManager::LeaveUnread() {
    ShowNotice(Translate("LobbyRoom/NotLoaded"));
    back();
}

// The one place where a loaded lobby is stored. Other methods dereference `Slots`, `Invites` and
// `Reservation` without a check, so the lobby has to pass through `LobbySeats::Whole` first. The
// joining and leaving marks end here, since the new copy shows the outcome. Players are merged
// into `people_`, which keeps those learned from earlier messages.
void LobbyRoomManager::Take(const Lobby& lobby, const std::vector<LobbyPlayer>& players) {
    summary_ = CompactLobby(lobby);
    lobby_ = LobbySeats::Whole(lobby);
    isJoining_ = isLeaving_ = false;
    for (const LobbyPlayer& player : players) people_[player.Id] = player;
    if (lobby.ChatThread) chat_.Open(*lobby.ChatThread, lobby.Id);
    Redraw();
}

/// Leaves the page, so that the platform stops telling of the lobby. A player with a seat keeps it.
void LobbyRoomManager::Quit() {
    // Ends the visit to which `question_` and the dialogs of `AskBefore` are tied. `awaitedGame_`,
    // `isTold_` and `toldGame_` are left alone on purpose, since they serve the time after the
    // page has closed.
    BeginVisit();
    // The id is taken out before the state is emptied, because the platform still has to be told
    // which lobby was left. It is empty when `Open` calls this with no lobby open, and then
    // nothing is reported.
    const Guid left = std::exchange(summary_, {}).Id;
    lobby_.reset();
    people_.clear();
    rating_.reset();
    isAsked_ = false;
    chat_.Clear();
    changing_.reset();
    isStarting_ = isJoining_ = isLeaving_ = false;
    chosenSeat_ = -1;
    players_.search({});
    Redraw();
    if (left.IsEmpty()) return;
    Db::Log("Unsubbed from Lobby: " + ToShortText(left));
    ports::Platform::Instance().Report(LobbyCalls::QuitLobby, GuidSignal(left));
}

void LobbyRoomManager::Leave() { Quit(); }

void LobbyRoomManager::back() { ports::MenuScreenManager::Instance().GoToTab(MenuTab::Lobbys); }

void LobbyRoomManager::Redraw() {
    std::vector<LobbyPlayer> invited;
    // Invited players of whom only the id is known are left out, since the list would have no name
    // for them.
    if (Current()) {
        for (const Guid& id : *Current()->Invites)
            if (people_.contains(id)) invited.push_back(people_[id]);
    }
    // Both are false without a loaded lobby, so `Current()` is dereferenced below only if there is
    // one.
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

// Both bounds belong to the lobby: with 1000 to 1200, a rating of 1200 fits and 1201 doesn't. An
// unknown rating never makes the lobby one for others, so `rating_` has a value whenever this
// returns true, and `Status` relies on that.
bool LobbyRoomManager::IsForOthers() const {
    const bool isForAll = summary_.MinRP == summary_.MaxRP || !rating_ || IsInvited();
    return !isForAll && (*rating_ < summary_.MinRP || *rating_ > summary_.MaxRP);
}

LobbyPlayer LobbyRoomManager::PlayerOf(const Guid& id) const {
    const auto known = people_.find(id);
    return known == people_.end() ? LobbyPlayer{.Id = id} : known->second;
}

QList<LobbySeat> LobbyRoomManager::Seats() const {
    QList<LobbySeat> seats;
    // Until the lobby is loaded, empty seats hold the place, as many as the summary lists but no
    // more than a game can have. Eight listed seats with a maximum of six give six.
    if (!Current()) {
        const int count = summary_.Slots ? static_cast<int>(summary_.Slots->size()) : 0;
        return QList<LobbySeat>(std::min(count, GameParameters::Current().MaxPlayerCount));
    }
    const Lobby& lobby = *Current();
    for (const Guid& id : LobbySeats::Of(lobby)) {
        // The number of seats built so far is the index of this one, so each pass has to add
        // exactly one. `changing_` matches no seat when it is empty or -1.
        const int index = static_cast<int>(seats.size());
        LobbySeat seat{.IsReserved = lobby.Reservation->at(index),
                       .IsChosen = index == chosenSeat_,
                       .IsChanging = index == changing_};
        if (LobbySeats::IsComputer(id)) {
            seat.Sitter = LobbySeats::Computer(id);
        } else if (!id.IsEmpty()) {
            seat.Sitter = Person::From(PlayerOf(id));
            const bool isFriend = ports::ProfileRepo::Instance().IsFriend(id);
            // The order decides if several apply: a seat reserved for the user says that it is
            // reserved, and the user's own seat as host names both facts.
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

// The cases are tested in the same order as in `goOut`, so that the text fits what the button
// does.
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
    if (!Current() || IsBusy()) return false;
    const Lobby& lobby = *Current();
    // A guest needs a free seat, which is found by the empty id, or a seat that is reserved for
    // them.
    if (!IsHost()) return LobbySeats::Find({}, lobby) >= 0 || LobbySeats::Find(OwnId(), lobby) >= 0;
    return MissingPeople(lobby) <= 0 && ProblemOf(lobby.GameSettings).isEmpty();
}

QString LobbyRoomManager::Status() const {
    if (!Current()) return {};
    const Lobby& lobby = *Current();
    if (!IsHost()) {
        if (IsMember()) return Translate("LobbyRoom/HostStarts");
        // Has to come before the next check. `CanCommit` is also false while a call is running,
        // and the lobby would be called full.
        if (IsBusy()) return {};
        if (!CanCommit()) return Translate("LobbyRoom/Full");
        // The platform decides whom it lets in, so the user may still try.
        return IsForOthers() ? Translate("LobbyRoom/OtherRating").arg(lobby.MinRP).arg(lobby.MaxRP).arg(*rating_)
                             : QString();
    }
    if (const QString problem = ProblemOf(lobby.GameSettings); !problem.isEmpty()) return problem;
    if (MissingPeople(lobby) > 0) return Translate("LobbyRoom/TooFew");
    // Reserved seats are only pointed out. They don't keep the host from starting, but `go` asks
    // about them first.
    const int reserved = LobbySeats::Reservations(lobby);
    return reserved == 0 ? QString() : TranslateCounted("LobbyRoom/SeatsReserved", reserved);
}

// Messages of the platform

void LobbyRoomManager::LobbyGameSettingsUpdated(const NotifyLobbyGameSettingsUpdatedMessage& message) {
    if (message.LobbyId != summary_.Id) return;
    // Before the first answer there is no copy to change. `ShowChange` then asks again, because
    // the answer under way may lack this change.
    if (lobby_) lobby_->GameSettings = message.GameSettings;
    ShowChange();
}

void LobbyRoomManager::LobbySlotUpdated(const NotifyLobbySlotUpdatedMessage& message) {
    if (message.LobbyId != summary_.Id) return;
    if (message.Player) people_[message.Player->Id] = *message.Player;
    // `SetSeat` fails if the seat isn't held by the player whom the message names as the old one,
    // or if there is no such seat. The copy is then out of step and is loaded anew.
    if (!lobby_ || LobbySeats::SetSeat(*lobby_, message)) return ShowChange();
    const std::vector<Guid>& seats = *lobby_->Slots;
    // A negative index becomes a huge number here, so the one comparison below catches it as out
    // of range too.
    const auto index = static_cast<std::size_t>(message.SlotIndex);
    Db::Log(index < seats.size()
                ? "PlayerId " + message.OldPlayerId.ToString() + " does not match " + seats[index].ToString()
                : "Slot " + std::to_string(message.SlotIndex) + " out of range (" + std::to_string(seats.size()) + ")");
    Load();
}

void LobbyRoomManager::LobbyInviteUpdated(const NotifyLobbyInviteUpdatedMessage& message) {
    // Done before the lobby is compared, because an invitation to any lobby changes the user's
    // counts.
    if (message.PlayerId == OwnId()) counts_.Load();
    // Invitations by other players show when the lobby is loaded.
    const bool isShown = message.SourceId == message.PlayerId || message.SourceId == OwnId();
    if (message.LobbyId != summary_.Id || !isShown) return;
    if (message.Player) people_[message.Player->Id] = *message.Player;
    if (lobby_) LobbySeats::SetInvited(*lobby_, message.PlayerId, !message.Cancelled);
    ShowChange();
}

/// Shows a change of the lobby. An answer that is under way may be older, so the lobby is asked for again.
void LobbyRoomManager::ShowChange() {
    Redraw();
    if (isAsked_) Load();
}

void LobbyRoomManager::LobbyClosed(const NotifyLobbyClosedMessage& message) {
    // The host's own call has started the game, and its answer leads there.
    if (message.LobbyId != summary_.Id || isStarting_) return;
    const bool hasBegun =
        message.Reason == LobbyClosedReason::GameStarted || message.Reason == LobbyClosedReason::Autostart;
    // This and the two values below are read before `back()`, because leaving the page empties
    // `summary_` and `lobby_`.
    const bool isPlayer = hasBegun && IsMember();
    // A fast game opens by itself, so no message has to tell of it.
    const bool isOpening = isPlayer && summary_.FastMode;
    isTold_ = summary_.Host != OwnId() && !isOpening;
    // A question about the lobby goes with the page. Until then it refuses the text.
    back();
    if (isTold_) {
        const QString reason = QString::fromStdString(std::string(NameOf(message.Reason)));
        ports::YesNoActionPanelManager::Instance().Show(
            {.Text = Translate("LobbyRoom/Closed" + reason), .OnlyTells = true});
    }
    constexpr double patienceSeconds = 10;
    // The task itself does nothing; it only marks the ten seconds in which the constructor's
    // listener accepts the id of the game. A start message that comes later is ignored.
    if (isPlayer && !isOpening) awaitedGame_ = FrameLoop::Instance().After(patienceSeconds, this, [] {});
}

Promise<> LobbyRoomManager::LeaveFastLobbies() {
    ports::Platform& platform = ports::Platform::Instance();
    // Without an account there are no lobbies to leave, so callers may go on at once.
    if (OwnId().IsEmpty()) return Resolved();
    const Deferred<> left;
    const auto fail = [left] { left.Reject(); };
    platform.Call(LobbyCalls::MyLobbys).Fail(fail).Done([=, &platform](const CompactLobbyListReplySignal& reply) {
        const Guid own = OwnId();
        std::vector<Promise<>> answers;
        for (const CompactLobby& lobby : reply.Lobbys.value_or(std::vector<CompactLobby>())) {
            // A seat that is only reserved doesn't count, so such lobbies are left as they are.
            if (!lobby.FastMode || !HasSeat(own, lobby)) continue;
            constexpr int ownSeat = -1;
            answers.push_back(lobby.Host == own
                                  ? Promise<>(platform.Call(LobbyCalls::CloseLobby, GuidSignal(lobby.Id)))
                                  : platform.Call(LobbyCalls::SetLobbySlot, {lobby.Id, ownSeat, own, {}, false}));
        }
        WhenAllEnd(answers).Fail(fail).Done([left] { left.Resolve(); });
    });
    return left;
}

// Calls to the platform

template <typename Reply>
void LobbyRoomManager::Await(const Promise<Reply>& call, const char* problem, std::function<void(const Reply&)> next,
                             int seat) {
    // Even -1 makes `IsBusy` true, since only an empty value means that nothing is awaited.
    changing_ = seat;
    Q_EMIT changed();
    call.Done(this,
              [=, this](const Reply& reply) {
                  // Cleared before `next`, which may load the lobby or close the page and should
                  // find no call pending.
                  changing_.reset();
                  next(reply);
                  Redraw();
              })
        .Fail([problem] { ShowNotice(Translate(problem)); })
        .Fail(this, [this](const Reply& reply) {
            changing_.reset();
            isStarting_ = false;
            // A refusal proves that the seat hasn't changed, so both marks are dropped. Without an
            // answer the change may have happened, so they stay, and `LeaveLost` can still tell
            // whether the user was joining or leaving.
            const bool isRefused = ports::Platform::Instance().HasRefused(reply);
            isJoining_ &= !isRefused;
            isLeaving_ &= !isRefused;
            // The lobby may have changed meanwhile, so it is loaded anew.
            Load();
        });
}

// With a `seat` of -1, `before` alone says which seat is meant, and `Find` looks up the one to
// show as changing. An empty `before` stands for a free seat and an empty `after` clears the seat.
void LobbyRoomManager::ChangeSeat(int seat, const Guid& before, const Guid& after, bool isReserved) {
    if (!Current() || IsBusy()) return;
    isJoining_ = after == OwnId();
    // The answer uses this local value, because `Take` may have cleared `isLeaving_` by then.
    const bool isLeaving = before == OwnId() && after.IsEmpty();
    isLeaving_ = isLeaving;
    Await<IntegerSignal>(
        ports::Platform::Instance().Call(LobbyCalls::SetLobbySlot, {summary_.Id, seat, before, after, isReserved}),
        "LobbyRoom/SeatNotChanged", [=, this](const IntegerSignal&) { isLeaving ? ShowFromOutside() : Load(); },
        seat < 0 ? LobbySeats::Find(before, *Current()) : seat);
}

/// Invites a player, or cancels the invitation. The page shows it at once.
void LobbyRoomManager::Invite(const LobbyPlayer& player, bool isCancelled) {
    // The copy is changed before the platform answers; if the call fails, `Load` brings back the
    // true state. `Await` isn't used, so the user can invite several players in a row.
    people_[player.Id] = player;
    LobbySeats::SetInvited(*lobby_, player.Id, !isCancelled);
    const QString name = Person::From(player).Name;
    ports::Platform::Instance()
        .Call(LobbyCalls::LobbyInvite, {summary_.Id, player.Id, isCancelled})
        .Fail([name, isCancelled] {
            ShowNotice(Translate(isCancelled ? "LobbyRoom/StillInvited" : "LobbyRoom/NotInvited").arg(name));
        })
        .Fail(this, [this] { Load(); });
    ShowChange();
}

// Seats

QVariantList LobbyRoomManager::press(int seat) {
    if (!Current() || IsBusy()) return {};
    stopChoosing();
    // `act` receives only an index, so the actions have to be kept exactly as they were offered.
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
    // `Redraw` sets `menuSeat_` to -1 when the seat's actions have changed, so a click on an
    // outdated menu does nothing.
    const int seat = std::exchange(menuSeat_, -1);
    if (seat < 0) return;
    Do(menu_.at(entry), seat);
}

void LobbyRoomManager::Do(const SeatAction& action, int seat) {
    switch (action.Does) {
    case SeatAction::Kind::Join: go(); break;
    // Remembers the seat and then opens the list as well. `Choose` puts the next chosen player
    // there, whereas `ShowPlayers` alone leads to an invitation.
    case SeatAction::Kind::Reserve: chosenSeat_ = seat; [[fallthrough]];
    case SeatAction::Kind::ShowPlayers: Q_EMIT playersWanted(); break;
    case SeatAction::Kind::ShowProfile: PlayersManager::ShowCard(PlayerOf(action.Sitter)); break;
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
    const Lobby& lobby = *Current();
    const int seat = LobbySeats::Find(player.Id, lobby);
    if (chosenSeat_ >= 0) {
        // A player who already sits in the lobby, or the user, can't be given the seat.
        // `chosenSeat_` stays, so another player can still be chosen.
        if (seat >= 0 || player.Id == OwnId() || IsBusy()) return;
        const int reserved = std::exchange(chosenSeat_, -1);
        return ChangeSeat(reserved, lobby.Slots->at(reserved), player.Id, true);
    }
    const bool isInvited = Contains(*lobby.Invites, player.Id);
    // This player holds a reserved seat along with the invitation, so the seat is cleared instead
    // of the invitation alone being cancelled.
    if (isInvited && seat >= 0) return ChangeSeat(seat, player.Id, {});
    if (seat >= 0 || player.Id == OwnId()) return PlayersManager::ShowCard(player);
    Invite(player, isInvited);
}

std::vector<FriendInfo> LobbyRoomManager::Strangers() const {
    std::vector<FriendInfo> strangers;
    if (!Current()) return strangers;
    for (const Guid& id : LobbySeats::Of(*Current())) {
        if (id.IsEmpty() || id == OwnId() || LobbySeats::IsComputer(id)) continue;
        const std::optional<FriendInfo> known = ports::ProfileRepo::Instance().Find(id);
        // Being known isn't enough: only with `AcceptedSelf` is the player a friend or already
        // asked.
        if (known && known->AcceptedSelf) continue;
        strangers.push_back(Friendships::PersonOf(PlayerOf(id)));
    }
    return strangers;
}

void LobbyRoomManager::askStrangers() {
    AskBefore("People/AskAllConfirmation", [this] {
        // The strangers are gathered after the user has agreed, so players who came or left while
        // the question was open are counted correctly.
        for (const FriendInfo& stranger : Strangers())
            Friendships::Ask(stranger).Always(this, [this] { Q_EMIT changed(); });
        Q_EMIT changed();
    });
}

// The two buttons

void LobbyRoomManager::AskBefore(const char* question, std::function<void()> action) {
    AskDuring(CurrentVisit(), {.Text = Translate(question), .Exclusive = true})
        .Done(this, [action = std::move(action)](bool yes) {
            if (yes) action();
        });
}

void LobbyRoomManager::goOut() {
    if (!Current() || IsBusy()) return;
    if (IsHost()) return AskBefore("LobbyRoom/CloseConfirmation", [this] { Close(); });
    if (IsMember()) return ChangeSeat(-1, OwnId(), {});
    Await<EmptySignal>(ports::Platform::Instance().Call(LobbyCalls::LobbyInvite, {summary_.Id, OwnId(), true}),
                       "LobbyRoom/NotDeclined", [this](const EmptySignal&) { ShowFromOutside(); });
}

/// Called when the user has left the lobby or declined the invitation. Only a public lobby can still be seen then.
void LobbyRoomManager::ShowFromOutside() { summary_.OpenForPublic ? Load() : back(); }

void LobbyRoomManager::Close() {
    Await<EmptySignal>(ports::Platform::Instance().Call(LobbyCalls::CloseLobby, GuidSignal(summary_.Id)),
                       "LobbyRoom/NotClosed", [this](const EmptySignal&) { back(); });
}

void LobbyRoomManager::go() {
    if (!CanCommit()) return;
    if (!IsHost()) {
        const bool isReserved = LobbySeats::Find(OwnId(), *Current()) >= 0;
        // A reserved seat is taken by replacing the user with themselves, now without the
        // reservation. Otherwise the user replaces the empty id.
        return ChangeSeat(-1, isReserved ? OwnId() : Guid(), OwnId());
    }
    const auto start = [this] { AskBefore("LobbyRoom/StartConfirmation", [this] { Start(); }); };
    // With reserved seats the host answers two questions, first about these and then about the
    // start.
    LobbySeats::Reservations(*Current()) > 0 ? AskBefore("LobbyRoom/OpenReservations", start) : start();
}

void LobbyRoomManager::Start() {
    // Checked again, because players may have left or settings may have changed while the
    // questions were open.
    if (!CanCommit()) return;
    // Set before the call, so that `LobbyClosed` ignores the closing that the start causes. A
    // failure or `Quit` clears it.
    isStarting_ = true;
    const bool isRanked = summary_.GameType == GameType::Ranked;
    Await<GuidSignal>(
        ports::Platform::Instance().Call(isRanked ? LobbyCalls::CreateRankedGame : LobbyCalls::CreateCasualGame,
                                         GuidSignal(summary_.Id)),
        "LobbyRoom/NotStarted", [this](const GuidSignal& game) {
            // A fast game opens by itself, so only the page is left.
            summary_.FastMode ? back() : void(ports::MenuScreenManager::Instance().RunningClicked(game.Guid));
        });
}

}  // namespace ulvar
