#include "client/menu/profile/SmallProfileManager.h"

#include "client/commands/core/GameHolder.h"
#include "client/core/ParameterHolder.h"
#include "client/core/Texts.h"
#include "client/elements/AvatarKeys.h"
#include "client/foundation/dialogs/Message.h"
#include "client/menu/profile/RankingManager.h"
#include "client/ports/identity/People.h"
#include "client/ports/online/Calls.h"

namespace ulvar {

namespace {

using Relation = FriendButtonsManager::Relation;

QString RoleOf(const ports::SmallProfileManager::Person& person, const QStringList& elements, bool isOwn) {
    if (person.IsAI) return "computer";
    if (AvatarKeys::AreOfGuest(elements)) return "guest";
    return isOwn ? "own" : "friend";
}

}  // namespace

SmallProfileManager::SmallProfileManager() {
    connect(&friendship_, &FriendButtonsManager::done, this, [this](bool isAnswer) { isAnswer ? Close() : GoOn(); });
}

void SmallProfileManager::Init(const Shown& person, bool isOwn, bool canAddFriend, bool acceptRejectFriend) {
    BeginVisit();
    shown_ = person;
    results_ = {};
    place_ = 0;
    rankName_.clear();
    QStringList elements =
        person.IsLocal ? AvatarKeys::OfLocalPlayer(person.AvatarElements) : AvatarKeys::From(person.AvatarElements);
    if (elements.isEmpty() && !person.ProfilePicUrl.isEmpty()) elements += "avatars/" + person.ProfilePicUrl;
    person_ = {.Id = QString::fromStdString(person.Id.ToString()),
               .Name = person.Name,
               .Role = RoleOf(person, elements, isOwn),
               .Elements = elements,
               .Rank = person.AvatarRank};
    ShowFriendship(FriendButtonsManager::RelationTo(isOwn || IsLocal(), canAddFriend, acceptRejectFriend));
    if (!IsLocal()) Load();
    Q_EMIT changed();
    tweener_.Enter();
}

bool SmallProfileManager::IsOverBoard() { return GameHolder::CurrentGameOrNull(); }

void SmallProfileManager::ShowFriendship(Relation relation) {
    friendship_.Show({.HalvexAccountID = shown_.Id,
                      .DisplayName = shown_.Name.toStdString(),
                      .AvatarElements = shown_.AvatarElements,
                      .AvatarRank = shown_.AvatarRank,
                      .ProfilePicUrl = shown_.ProfilePicUrl.toStdString()},
                     relation);
}

void SmallProfileManager::Load() {
    if (!shown_.IsAI && person_.Elements.isEmpty()) {
        ports::ProfileRepo::Instance().Profile(shown_.Id).Done(this, [this](const HalvexAccountInfo& profile) {
            person_.Elements = AvatarKeys::From(profile.AvatarElements);
            Q_EMIT changed();
        });
    }
    StatisticsSignal whose;
    whose.UserId = shown_.Id;
    whose.Game = ParameterHolder::Prefix.toStdString();
    const auto fail = [this] {
        if (!ShownFor().IsEmpty()) ShowMessage(Translate("Generic/Error"));
    };
    ports::Platform& platform = ports::Platform::Instance();
    platform.Call(GameCalls::Statistics, whose).Fail(this, fail).Done(this, [this](const StatisticsReplySignal& reply) {
        if (!reply.GameStatistics) return;
        results_ = GameResults::From(*reply.GameStatistics);
        Q_EMIT changed();
    });
    platform.Call(GameCalls::Ranking, GuidSignal(shown_.Id))
        .Fail(this, fail)
        .Done(this, [this](const RankingReplySignal& reply) {
            if (!reply.RankingInfo) return;
            place_ = reply.RankingInfo->MyRank;
            rankName_ = NameOfRank(*reply.RankingInfo);
            person_.Rank = RankOf(*reply.RankingInfo, person_.Rank);
            Q_EMIT changed();
        });
}

void SmallProfileManager::GoOn() {
    if (shown_.Stays) return ShowFriendship(Relation::Asked);
    ports::ProfileRepo::Instance().MyProfile().Done(this, [this](const HalvexAccountInfo& own) {
        if (ShownFor().IsEmpty()) return;
        Init({.Id = own.HalvexId,
              .Name = QString::fromStdString(own.DisplayName.value_or("")),
              .AvatarElements = own.AvatarElements.value_or(std::vector<std::string>()),
              .AvatarRank = own.AvatarRank,
              .ProfilePicUrl = QString::fromStdString(own.ProfilePicUrl.value_or(""))},
             true, false, false);
    });
}

}  // namespace ulvar
