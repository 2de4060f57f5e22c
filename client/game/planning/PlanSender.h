#pragma once

#include "client/core/Promise.h"
#include "rules/base/Guid.h"
#include "rules/model/Move.h"

#include <map>
#include <memory>
#include <vector>

namespace ulvar {

/// Brings plans to the platform. For each game the newest counts, in whatever order answers come; one that didn't
/// arrive goes out again when the line is back.
class PlanSender : public QObject {
public:
    PlanSender();

    void Send(const Guid& gameId, const std::vector<AIActionHolder>& plan);
    /// Ends when the platform has answered to all of them, or will not.
    Promise<> AllSent() const;
    /// The newest plan for this game, if the platform may not have had it at that time; else nothing.
    const std::vector<AIActionHolder>* FindUnknown(const Guid& gameId, double time) const;

private:
    struct Letter {
        std::vector<AIActionHolder> Plan;
        Promise<> Answer;
        /// When the platform has confirmed it.
        std::shared_ptr<double> Confirmed;
    };
    /// The newest of each game.
    std::map<Guid, Letter> letters_;
};

}  // namespace ulvar
