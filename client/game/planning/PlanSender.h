#pragma once

#include "client/core/Promise.h"
#include "rules/base/Guid.h"
#include "rules/model/Move.h"

#include <map>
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

private:
    struct Letter {
        std::vector<AIActionHolder> Plan;
        Promise<> Answer;
    };
    /// The newest of each game.
    std::map<Guid, Letter> letters_;
};

}  // namespace ulvar
