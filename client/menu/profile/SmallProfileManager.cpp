/*
 * Fills a small card about one player, first with what the caller knows and then with what the
 * platform answers. Init() resets the card, describes the player and shows it; for players who
 * aren't local, Load() then adds results, place and rank. Each answer changes its own fields and
 * emits `changed`, so they may come in any order. When a friend button is done, the card closes or
 * GoOn() decides what follows.
 */
#include "client/menu/profile/SmallProfileManager.h"

#include "client/commands/core/GameHolder.h"
#include "client/core/ParameterHolder.h"
#include "client/core/Texts.h"
#include "client/core/ToQString.h"
#include "client/elements/AvatarKeys.h"
#include "client/foundation/dialogs/Message.h"
#include "client/menu/people/Friendships.h"
#include "client/menu/profile/RankingManager.h"
#include "client/ports/identity/People.h"
#include "client/ports/online/Calls.h"
#include "client/ports/online/PushedMessages.h"

namespace ulvar {

namespace {

QString RoleOf(const ports::SmallProfileManager::Person& person, const QStringList& elements) {
    // The first match wins: a local player with a guest's avatar is a "guest", not "own". "friend"
    // is the rest, including people who aren't friends.
    if (person.Account.IsAI) return "computer";
    if (AvatarKeys::AreOfGuest(elements)) return "guest";
    return person.IsLocal || person.Account.HalvexAccountID == OwnId() ? "own" : "friend";
}

}  // namespace

SmallProfileManager::SmallProfileManager() {
    connect(&friendship_, &FriendButtonsManager::done, this, [this](bool isAnswer) { isAnswer ? Close() : GoOn(); });
    ports::LPManager::Instance().AddListener<ports::SignedOut>(this, [this](const auto&) { Close(); });
}

void SmallProfileManager::Init(const Shown& person) {
    BeginVisit();
    shown_ = person;
    // One card serves many players, so the last one's numbers must go before the new answers
    // arrive.
    results_ = {};
    place_ = 0;
    rankName_.clear();
    const FriendInfo& account = person.Account;
    QStringList elements =
        person.IsLocal ? AvatarKeys::OfLocalPlayer(account.AvatarElements) : AvatarKeys::From(account.AvatarElements);
    const QString picture = ToQString(account.ProfilePicUrl);
    // A picture without elements becomes the only element: "fox" gives "avatars/fox". Load() then
    // finds the list filled and doesn't ask for the profile.
    if (elements.isEmpty() && !picture.isEmpty()) elements += "avatars/" + picture;
    person_ = {.Id = QString::fromStdString(account.HalvexAccountID.ToString()),
               .Name = ulvar::Person::NameFrom(account.DisplayName),
               .Role = RoleOf(person, elements),
               .Elements = elements,
               .Rank = account.AvatarRank};
    friendship_.Show(IsLocal() ? FriendInfo() : account);
    // Load() reads shown_ and person_, so both are filled before it.
    if (!IsLocal()) Load();
    Q_EMIT changed();
    tweener_.Enter();
}

bool SmallProfileManager::IsOverBoard() { return GameHolder::CurrentGameOrNull(); }

void SmallProfileManager::Load() {
    const Guid& id = shown_.Account.HalvexAccountID;
    if (person_.Elements.isEmpty()) {
        ports::ProfileRepo::Instance().Profile(id).Done(this, [this](const HalvexAccountInfo& profile) {
            person_.Elements = AvatarKeys::From(profile.AvatarElements);
            Q_EMIT changed();
        });
    }
    StatisticsSignal whose;
    whose.UserId = id;
    whose.Game = ParameterHolder::Prefix.toStdString();
    // Both calls fail when the line is lost.
    const auto fail = [this, isTold = std::make_shared<bool>(false)] {
        // Both handlers hold copies of this lambda that share one flag. The first failure turns it
        // from false to true and may show the message; the second finds true and stays silent.
        if (!std::exchange(*isTold, true) && !ShownFor().IsEmpty()) ShowMessage(Translate("Generic/Error"));
    };
    ports::Platform& platform = ports::Platform::Instance();
    platform.Call(GameCalls::Statistics, whose).Fail(this, fail).Done(this, [this](const StatisticsReplySignal& reply) {
        if (!reply.GameStatistics) return;
        results_ = GameResults::From(*reply.GameStatistics);
        Q_EMIT changed();
    });
    platform.Call(GameCalls::Ranking, GuidSignal(id))
        .Fail(this, fail)
        .Done(this, [this](const RankingReplySignal& reply) {
            if (!reply.RankingInfo) return;
            place_ = reply.RankingInfo->MyRank;
            rankName_ = NameOfRank(*reply.RankingInfo);
            // If the ranking names no valid rank, the one from the account stays.
            person_.Rank = RankOf(*reply.RankingInfo, person_.Rank);
            Q_EMIT changed();
        });
}

void SmallProfileManager::GoOn() {
    if (shown_.Stays) return friendship_.Rest();
    ports::ProfileRepo::Instance().MyProfile().Done(this, [this](const HalvexAccountInfo& own) {
        // The card may have been closed while the profile was loading, and Init() would open it
        // again.
        if (!ShownFor().IsEmpty()) Init({Friendships::PersonOf(own)});
    });
}

}  // namespace ulvar
