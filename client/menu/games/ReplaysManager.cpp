/*
 * Lists the replays of an account and lets the user watch or remove them. Load asks the platform
 * for them, and Show turns the reply into rows. The id text of a row comes back through play and
 * remove, which parse it again for their requests. A line of text beside the rows tells of a
 * failed load or of an empty list.
 */
#include "client/menu/games/ReplaysManager.h"

#include "client/commands/core/Lifecycle.h"
#include "client/core/DeviceClock.h"
#include "client/core/ParameterHolder.h"
#include "client/core/Texts.h"
#include "client/elements/AvatarKeys.h"
#include "client/foundation/dialogs/Cover.h"
#include "client/foundation/dialogs/Message.h"
#include "client/menu/people/Person.h"
#include "client/ports/identity/People.h"
#include "client/ports/online/Calls.h"

namespace ulvar {

namespace {

/// The time in the user's time zone.
QString MomentOf(DateTime time) {
    return TranslateTime("Dates/MomentOfYear", ToCalendar(FromPlatform(time)).toLocalTime());
}

// Text that can't be parsed gives the empty id.
Guid IdFrom(const QString& text) { return Guid::Parse(text.toStdString()).value_or(Guid::Empty); }

}  // namespace

void ReplaysManager::Load(const Guid& account) {
    BeginVisit();
    // The rows of the account shown before must not stand there while the new ones load, or if the
    // request fails.
    rows_.Set({});
    SetLine({});
    const std::string prefix = ParameterHolder::Prefix.toStdString();
    ports::Platform::Instance()
        .Call(SocialCalls::Replays, {account, prefix})
        .Fail(this, [this] { SetLine(Translate("Profile/ReplaysNotLoaded")); })
        .Done(this, [=, this](const ReplaysSignal& reply) {
            Show(reply.Replays.value_or(std::vector<GameReplayData>()), account == OwnId());
        });
}

void ReplaysManager::Show(const std::vector<GameReplayData>& replays, bool isOwnProfile) {
    const Guid account = OwnId();
    std::vector<ReplayRow> rows;
    for (const GameReplayData& replay : replays) {
        // A replay can be removed only on the user's own profile, and only if the user is among
        // its players.
        ReplayRow row{.Id = QString::fromStdString(replay.GameId.ToString()),
                      .Start = MomentOf(replay.GameStartTime),
                      .End = Translate("Games/EndedAt").arg(MomentOf(replay.GameEndTime)),
                      .IsRemovable = isOwnProfile && replay.PlayerDict.Contains(account)};
        // PlayerOrder sets the order and PlayerDict holds the details, so an id without an entry
        // is left out.
        for (const Guid& id : replay.PlayerOrder) {
            const ReplayPlayerInfo* player = replay.PlayerDict.Find(id);
            if (!player) continue;
            // The role depends on who is signed in, not on whose profile is open: on a friend's
            // profile the user is still "own".
            row.Players.push_back({.Name = Person::NameFrom(player->Name),
                                   .Role = id == account ? "own" : "friend",
                                   .Elements = AvatarKeys::From(player->AvatarElements),
                                   .Rank = player->AvatarRank});
        }
        rows.push_back(std::move(row));
    }
    // All at once, so that the focus finds the replay that the user has watched.
    rows_.SetAtOnce(std::move(rows));
    SetLine(Translate("Profile/NoReplays"));
}

void ReplaysManager::SetLine(const QString& line) {
    line_ = line;
    Q_EMIT changed();
}

void ReplaysManager::play(const QString& id) {
    const auto download = ports::Platform::Instance().Call(SocialCalls::ConcreteReplay, GuidSignal(IdFrom(id)));
    CoverUntil(download)
        .Fail(this,
              [download] {
                  // The wait can also fail without a rejected download, and then no notice
                  // appears.
                  if (download.IsRejected()) ShowNotice(Translate("Profile/ReplayNotLoaded"));
              })
        .Done(this, [](const GameReplayDataSignal& reply) {
            // A call that succeeds may still bring no replay.
            if (!reply.Replay) return ShowNotice(Translate("Profile/ReplayNotLoaded"));
            // The replay is copied because the reply is only lent to this handler, while the game
            // starts after the transition, however that ends.
            ports::TransitionQueueManager::Instance().Play("ToLoadingScreen").Always([replay = *reply.Replay] {
                Lifecycle::DisplayReplayGame(replay);
            });
        });
}

void ReplaysManager::remove(const QString& id) {
    ports::YesNoActionPanelManager::Instance()
        .Show({Translate("Profile/ReallyRemoveReplay")})
        .Done(Anywhere(), [this, id](bool yes) {
            // The row stays until the removal has succeeded.
            if (yes) Lifecycle::RemoveReplay(IdFrom(id)).Done(this, [this, id] { Drop(id); });
        });
}

void ReplaysManager::Drop(const QString& id) {
    // Works on a copy of the present rows, so an id that is no longer among them changes nothing.
    std::vector<ReplayRow> rows = rows_.Records();
    std::erase_if(rows, [&](const ReplayRow& row) { return row.Id == id; });
    rows_.Set(std::move(rows));
}

}  // namespace ulvar
