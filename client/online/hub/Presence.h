#pragma once

#include "client/stage/FrameLoop.h"
#include "rules/base/HalvexConstants.h"

namespace ulvar {

class CoreHub;

/// Reports the account as online in another game of the platform every half a minute, until the task is cancelled.
FrameTask AppearIn(const QString& gamePrefix, CoreHub& hub);

/// Tells the platform that the user is online: as soon as the connection is open, and every half a minute. At the same
/// time it asks for messages that the game on screen has missed, because a lost last message shows in no other way.
class Presence : public QObject {
public:
    static constexpr double SecondsBetweenReports = HalvexConstants::OnlineReportInSeconds;

    explicit Presence(CoreHub& hub);

private:
    void Report();

    CoreHub& hub_;
    double next_ = 0;
    FrameTask reporting_;
};

}  // namespace ulvar
