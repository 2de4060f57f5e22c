#include "client/menu/lobby/FastJoinManager.h"

#include "client/core/Db.h"
#include "client/core/Preferences.h"
#include "client/core/Texts.h"
#include "client/foundation/dialogs/Cover.h"
#include "client/foundation/dialogs/Message.h"
#include "client/ports/identity/People.h"
#include "client/ports/online/Calls.h"

#include <algorithm>

namespace ulvar {

namespace {

constexpr int MostAtOnce = 10;

/// The present holder of the seat that the player can take: the empty id for a free seat, or the player's own id for a
/// reserved one. Nothing if the player sits there already or all seats are taken.
std::optional<Guid> HolderOfSeatFor(const Guid& player, const CompactLobby& lobby) {
    const std::vector<Guid> seats = lobby.Slots ? *lobby.Slots : std::vector<Guid>();
    const auto own = static_cast<std::size_t>(std::ranges::find(seats, player) - seats.begin());
    if (own < seats.size()) {
        const bool isReserved = lobby.Reservation && own < lobby.Reservation->size() && lobby.Reservation->at(own);
        return isReserved ? std::optional(player) : std::nullopt;
    }
    return Contains(seats, Guid::Empty) ? std::optional(Guid::Empty) : std::nullopt;
}

}  // namespace

FastJoinManager::FastJoinManager(LobbyCounts& counts, LobbyFiltersManager& filters, LobbyListManager& list,
                                 NewLobbyManager& newLobby)
    : counts_(counts), filters_(filters), list_(list), newLobby_(newLobby) {
    count_.MinValue = 1;
    count_.MaxValue = MostAtOnce;
    count_.SetValue(2);
    connect(&list, &LobbyListManager::changed, this, &FastJoinManager::BeginWhenListed);
    connect(&list, &LobbyListManager::changed, this, &FastJoinManager::changed);
}

bool FastJoinManager::CanJoin() const {
    const auto hasSeat = [own = OwnId()](const CompactLobby& lobby) { return HolderOfSeatFor(own, lobby).has_value(); };
    return creates_ || std::ranges::any_of(list_.Shown(), hasSeat);
}

void FastJoinManager::join() {
    // If the user has stopped waiting for an earlier search, its last answer may still come. It is dropped.
    BeginVisit();
    run_ = {.Wanted = count_.Value(), .Creates = creates_, .LeftToHost = counts_.LeftToHost()};
    run_->Uncover = Cover(CurrentVisit(), Translate("FastJoin/Joining").arg(run_->Wanted), [this] {
        if (run_) run_->Wanted = 0;
        Q_EMIT left();
    });
    BeginWhenListed();
}

/// While the list is loading, it still shows lobbies of an earlier search.
void FastJoinManager::BeginWhenListed() {
    if (!run_ || run_->HasBegun || list_.IsLoading()) return;
    run_->HasBegun = true;
    run_->IsLineLost = list_.HasFailed();
    run_->IsLineLost ? End() : JoinNext();
}

void FastJoinManager::JoinNext() {
    if (run_->Joined + run_->Created >= run_->Wanted) return End();
    const Guid own = OwnId();
    while (run_->Row < list_.Shown().size()) {
        const CompactLobby& lobby = list_.Shown()[run_->Row++];
        if (const auto holder = HolderOfSeatFor(own, lobby)) return TakeSeat(lobby.Id, *holder);
    }
    run_->Creates && run_->Created < run_->LeftToHost ? Create() : End();
}

void FastJoinManager::TakeSeat(const Guid& lobby, const Guid& reservedFor) {
    constexpr int anySeat = -1;
    const Guid own = OwnId();
    ports::Platform::Instance()
        .Call(LobbyCalls::SetLobbySlot, {lobby, anySeat, reservedFor, own, false})
        .Done(this,
              [this] {
                  run_->Joined++;
                  JoinNext();
              })
        .Fail(this, [this](const IntegerSignal& reply) { Refused(reply); });
}

/// Goes on with the next lobby, because another player was faster. If the platform didn't answer, the search ends.
void FastJoinManager::Refused(const HalvexBaseSignal& reply) {
    run_->IsLineLost = !ports::Platform::Instance().HasRefused(reply);
    run_->IsLineLost ? End() : JoinNext();
}

void FastJoinManager::Create() {
    LobbySetupSignal setup = filters_.Wanted();
    const QString name = Prefs().HasKey(pref::ProfileName)
                             ? Translate("NewLobby/LobbyOf").arg(Prefs().GetString(pref::ProfileName))
                             : Translate("Lobby/Nameless");
    setup.Name = name.toStdString();
    setup.OpenForPublic = setup.Autostart = true;
    setup.MinRP = setup.MaxRP = newLobby_.Rating();
    ports::Platform::Instance()
        .Call(LobbyCalls::CreateLobby, setup)
        .Done(this,
              [this] {
                  run_->Created++;
                  JoinNext();
              })
        .Fail(this, [this](const LobbyReplySignal& reply) {
            run_->LeftToHost = 0;
            Refused(reply);
        });
}

void FastJoinManager::End() {
    const Run run = *std::exchange(run_, {});
    run.Uncover();
    const bool isAwaited = run.Wanted > 0;
    if (!isAwaited && run.Joined + run.Created == 0) return;
    QStringList summary;
    const int found = run.Joined + run.Created;
    // Nobody knows what the last call has done if its answer was lost, so it isn't said that nothing was found.
    if (run.Joined > 0 || !run.IsLineLost) summary += Translate("FastJoin/Joined").arg(run.Joined);
    if (run.Creates && (run.Created > 0 || (run.Joined < run.Wanted && !run.IsLineLost))) {
        summary += Translate("FastJoin/Created").arg(run.Created);
    }
    if (run.IsLineLost) {
        summary += Translate("FastJoin/LineLost");
    } else if (run.Creates && found < run.Wanted) {
        summary += Translate("FastJoin/Limit").arg(LobbyCounts::HostingLimit);
    }
    Db::Log(summary.join(' '));
    if (isAwaited) return Q_EMIT ended(summary.join('\n'));
    ShowNotice(summary.join('\n'));
    Q_EMIT joinedLate();
}

}  // namespace ulvar
