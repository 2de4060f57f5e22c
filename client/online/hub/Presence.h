#pragma once

#include "client/stage/FrameLoop.h"
#include "rules/base/HalvexConstants.h"

namespace ulvar {

class CoreHub;

/// Lets the account look as if it played another game of the platform, from half a minute on until the task is
/// cancelled.
FrameTask AppearIn(const QString& gamePrefix, CoreHub& hub);

/// Tells the platform that somebody is here: as soon as the line is open, and every half a minute. At the same time it
/// asks what the game on screen has missed: when the last news is lost, nothing else shows it.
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
