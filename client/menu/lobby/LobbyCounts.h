#pragma once

#include "client/core/Visit.h"
#include "rules/protocol/LobbySignals.h"

#include <QObject>

namespace ulvar {

/// How many players, lobbies and invitations there are, as the platform last said. The menu's badge shows the
/// invitations.
class LobbyCounts : public QObject {
    Q_OBJECT

public:
    /// So many lobbies can one player host at a time.
    static constexpr int HostingLimit = 3;

    LobbyCounts();

    void Load();
    /// Nothing before the first answer, and after signing out.
    const std::optional<LobbysInfoReplySignal>& Last() const { return last_; }
    /// 0 before the first answer.
    int LeftToHost() const { return last_ ? std::max(0, HostingLimit - last_->HostedLobbysCount) : 0; }

Q_SIGNALS:
    void changed();

private:
    void Take(const std::optional<LobbysInfoReplySignal>& counts);

    std::optional<LobbysInfoReplySignal> last_;
    Visit question_;
};

}  // namespace ulvar
