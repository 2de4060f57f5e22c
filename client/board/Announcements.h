#pragma once

#include "client/ports/board/Board.h"
#include "client/ports/foundation/Dialogs.h"

#include <QObject>

namespace ulvar {

/// Tells in short notices when a part of the set-up or a round begins, and whose turn it is.
class Announcements : public QObject, public ports::UlvarOverlaysManager {
public:
    Promise<> AnimateNewRound(int index) override;
    Promise<> AnimateNewTurn(const Player& player) override;
    Promise<> AnimateYourTurn() override;
    Promise<> AnimatePhase(GamePhase phase) override;

private:
    using Moment = ports::NotificationsManager::Moment;
    Promise<> Announce(const QString& text, Moment moment = Moment::Round, bool always = false);

    /// What was announced last, and of which game.
    std::pair<Guid, GamePhase> phase_;
    std::pair<Guid, Guid> player_;
};

}  // namespace ulvar
