#pragma once

#include "client/core/Promise.h"
#include "client/stage/FrameLoop.h"
#include "rules/base/Guid.h"
#include "rules/model/Move.h"
#include "rules/protocol/GeneralSignals.h"

#include <map>
#include <memory>
#include <vector>

namespace ulvar {

/// Sends plans to the platform. For each game the newest plan counts, in whatever order the replies come. A plan that
/// didn't arrive is sent again when the connection is back, and every minute.
class PlanSender : public QObject {
public:
    PlanSender();

    void Send(const Guid& gameId, const std::vector<AIActionHolder>& plan);
    /// Ends when each plan has reached the platform or has failed to. Rejected if one would be lost with the program.
    Promise<> SendAll();
    /// The newest plan for this game, or nullptr if the platform had it already at that time.
    const std::vector<AIActionHolder>* FindUnknown(const Guid& gameId, double time) const;

private:
    void SendAgain();

    struct Letter {
        std::vector<AIActionHolder> Plan;
        Promise<EmptySignal> Answer;
        std::shared_ptr<double> Confirmed;
    };
    /// The newest plan of each game.
    std::map<Guid, Letter> letters_;
    FrameTask retry_;
};

}  // namespace ulvar
