#pragma once

#include "client/ports/menu/Games.h"

#include <QObject>

namespace ulvar {

/// Brings online games to this device: the platform keeps what happened in them, and here they are played again.
class GameDownloads : public QObject, public ports::GameByTurnstepDownloader {
public:
    Promise<GamePtr> GetGame(const Guid& gameId) override;
};

}  // namespace ulvar
