#pragma once

#include "client/ports/menu/Games.h"

#include <QObject>

namespace ulvar {

/// Loads online games. The platform keeps only the moves of a game, which are played again on this device.
class GameDownloads : public QObject, public ports::GameByTurnstepDownloader {
public:
    Promise<GamePtr> GetGame(const Guid& gameId) override;
};

}  // namespace ulvar
