#include "client/menu/profile/StatisticsManager.h"

#include "client/core/ParameterHolder.h"
#include "client/ports/online/Calls.h"

namespace ulvar {

StatisticsManager::StatisticsManager(ProfileManager& profile) : profile_(profile) {
    connect(&profile, &ProfileManager::shown, this, &StatisticsManager::Load);
}

void StatisticsManager::Load() {
    statistics_.reset();
    Q_EMIT changed();
    StatisticsSignal whose;
    whose.UserId = profile_.Profile().HalvexId;
    whose.Game = ParameterHolder::Prefix.toStdString();
    ports::Platform::Instance()
        .Call(GameCalls::Statistics, whose)
        .Done(this, [this, showing = profile_.Showing()](const StatisticsReplySignal& reply) {
            if (showing != profile_.Showing()) return;
            statistics_ = reply.GameStatistics;
            Q_EMIT changed();
        });
}

}  // namespace ulvar
