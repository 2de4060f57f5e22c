#pragma once

#include "client/ports/board/Board.h"

#include <QObject>

namespace ulvar {

/// Tells in short notices when a round begins, and when it is somebody's turn who plays on this device. Strips show
/// what all others do.
class Announcements : public QObject, public ports::UlvarOverlaysManager {
public:
    Promise<> AnimateNewRound(int index) override;
    Promise<> AnimateNewTurn(const Player& player) override;
    Promise<> AnimateYourTurn() override;

private:
    Promise<> Announce(const QString& text, bool always = false);
};

}  // namespace ulvar
