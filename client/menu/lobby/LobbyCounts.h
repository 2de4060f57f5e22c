#pragma once

#include "client/core/Visit.h"
#include "rules/protocol/LobbySignals.h"

#include <QObject>

namespace ulvar {

/// The platform's last numbers of players, lobbies and invitations. The menu's badge shows the invitations.
class LobbyCounts : public QObject {
    Q_OBJECT

public:
    static constexpr int HostingLimit = 3;

    LobbyCounts();

    void Load();
    /// The latest numbers; nothing before the first answer and after signing out.
    const std::optional<LobbysInfoReplySignal>& Last() const { return last_; }
    /// How many more lobbies the user can host; 0 before the first answer.
    int LeftToHost() const { return last_ ? std::max(0, HostingLimit - last_->HostedLobbysCount) : 0; }

Q_SIGNALS:
    void changed();

private:
    void Take(const std::optional<LobbysInfoReplySignal>& counts);

    std::optional<LobbysInfoReplySignal> last_;
    Visit question_;
};

}  // namespace ulvar
