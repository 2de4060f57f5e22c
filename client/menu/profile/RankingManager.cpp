#include "client/menu/profile/RankingManager.h"

#include "client/ports/online/Calls.h"

namespace ulvar {

RankingManager::RankingManager(ProfileManager& profile) : profile_(profile) {
    connect(&profile, &ProfileManager::shown, this, &RankingManager::Load);
}

void RankingManager::Load() {
    ranking_ = {};
    Q_EMIT changed();
    ports::Platform::Instance()
        .Call(GameCalls::Ranking, GuidSignal(profile_.Profile().HalvexId))
        .Done(this, [this, showing = profile_.Showing()](const RankingReplySignal& reply) {
            if (showing != profile_.Showing()) return;
            ranking_ = reply.RankingInfo.value_or(RankingInfo());
            Q_EMIT changed();
        });
}

}  // namespace ulvar
