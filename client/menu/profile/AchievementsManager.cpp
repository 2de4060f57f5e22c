/*
 * Keeps two separate sets of achievements: the user's own, which decide whether a new one is
 * announced, and those of the shown player, which feed the counts. New names wait in a queue until
 * UnlockQueuedAchievements() is called and the own set has been loaded, because only then can a
 * first unlock be told from a repeated one. The shown set is loaded anew whenever a profile or its
 * first tab opens, and signing out empties both sets and the queue.
 */
#include "client/menu/profile/AchievementsManager.h"

#include "client/core/Db.h"
#include "client/core/Texts.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/foundation/Media.h"
#include "client/ports/identity/People.h"
#include "client/ports/online/Calls.h"
#include "client/ports/online/PushedMessages.h"
#include "client/ports/tutorial/Tutorial.h"

#include <algorithm>

namespace ulvar {

namespace {

using TriggeredAchievements = Dictionary<std::string, AchievementTuple>;

// A reply without achievements gives an empty dictionary, so that LoadOwn() still counts as done.
TriggeredAchievements KnownFrom(const AchievementsInfoSignal& reply) {
    if (!reply.AchievementInfo) return {};
    return reply.AchievementInfo->TriggeredAchievements.value_or(TriggeredAchievements());
}

// An unlocked achievement counts at least once, even if its count is 0. A locked one gives 0,
// whatever its count says.
int CountOf(const std::string& name, const TriggeredAchievements& known) {
    const AchievementTuple* achievement = known.Find(name);
    return achievement && achievement->Unlocked ? std::max(achievement->Count, 1) : 0;
}

}  // namespace

AchievementsManager::AchievementsManager(ProfileManager& profile) : profile_(profile) {
    connect(&profile, &ProfileManager::shown, this, [this] {
        // The counts of the previous player must go at once. Opening the tab again keeps them
        // until the new answer comes.
        shown_ = {};
        LoadShown();
    });
    connect(&profile, &ProfileManager::tabOpened, this, [this](int tab) {
        if (tab == static_cast<int>(ProfileManager::Tab::Profile)) LoadShown();
    });
    ports::LPManager::Instance().AddListener<ports::SignedOut>(this, [this](const auto&) {
        own_.reset();
        queue_.clear();
        shown_ = {};
        Q_EMIT changed();
    });
}

// The user's achievements

void AchievementsManager::UnlockAchievement(const std::string& name) {
    queue_.push_back(name);
    LoadOwn();
}

Promise<> AchievementsManager::LoadOwn() {
    if (own_) return Resolved();
    // Callers that come while a request is running share its promise, so the platform is asked
    // once.
    if (loading_) return *loading_;
    if (!ports::Platform::Instance().IsOnline()) return Rejected();

    const Deferred<> loaded;
    loading_ = loaded;
    ports::Platform::Instance()
        .Call(GameCalls::MyAchievementsForGame)
        .Fail(Anywhere(),
              [=, this] {
                  // The promise is forgotten before it is rejected, so that a listener who tries
                  // again starts a new request.
                  loading_.reset();
                  loaded.Reject();
              })
        .Done(Anywhere(), [=, this](const AchievementsInfoSignal& reply) {
            own_ = KnownFrom(reply);
            loading_.reset();
            loaded.Resolve();
        });
    return loaded;
}

void AchievementsManager::UnlockQueuedAchievements() {
    // If loading fails, the queue stays as it is for the next call.
    if (!queue_.empty()) LoadOwn().Done(Anywhere(), [this] { Announce(); });
}

void AchievementsManager::Announce() {
    // The queue is emptied first, so names that arrive during the loop wait for the next round.
    for (const std::string& name : std::exchange(queue_, {})) {
        Db::LogInfo("New achievement: " + name);
        if (CountOf(name, *own_) == 0)
            ports::NotificationsManager::Instance().NewReward(
                Translate("Notifications/NotificationAchievement").arg(TitleOfAchievement(name)));
        // A name that stands in the queue twice is found here the second time, and so brings only
        // one notification.
        own_->Set(name, {.Name = name, .Count = 1, .Unlocked = true});
        // Few devices have a games service.
        if (ports::GamesService::IsThere()) ports::GamesService::Instance().Unlock(name);
    }
}

// The shown player's achievements

void AchievementsManager::LoadShown() {
    BeginVisit();
    hasFailed_ = false;
    Q_EMIT changed();
    ports::Platform::Instance()
        .Call(GameCalls::Achievements, GuidSignal(profile_.Profile().HalvexId))
        .Fail(this,
              [this] {
                  hasFailed_ = true;
                  Q_EMIT changed();
              })
        .Done(this, [this](const AchievementsInfoSignal& reply) {
            shown_ = KnownFrom(reply);
            Q_EMIT changed();
        });
}

QList<int> AchievementsManager::Counts() const {
    QList<int> counts;
    for (const Achievement& achievement : Achievements()) counts += CountOf(achievement.Key, shown_);
    return counts;
}

int AchievementsManager::Earned() const {
    const QList<int> counts = Counts();
    // Counts of 2, 0 and 1 give 3 - 1 = 2 earned achievements.
    return static_cast<int>(counts.size() - counts.count(0));
}

void AchievementsManager::open(int index) {
    // The index is a position in Achievements(); at() throws if it is out of range.
    const int scenario = Achievements().at(static_cast<std::size_t>(index)).Scenario;
    if (scenario == 0) return;
    ports::SoundManager::Instance().Play("Click");
    ports::ScenariosManager::Instance().ShowRewardsOf(scenario);
}

}  // namespace ulvar
