#pragma once

#include "client/core/Manager.h"
#include "client/ports/Games.h"

#include <QtQml/qqmlregistration.h>

namespace ulvar {

/// For developers: copies a game with a fault to this device, to play on from there. Errors are only logged.
class GameDownloader : public Manager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The panel for developers has it")

public:
    /// Copies an online game to this device.
    Q_INVOKABLE void fetch(const QString& gameId);
    /// Plays the last turn of an online game, which is shown as a ranked game.
    Q_INVOKABLE void fetchRanked(const QString& gameId);
    /// Plays the last turn of the online game on screen.
    Q_INVOKABLE void showLastTurn();
    /// Copies the game that a player has sent with a report.
    Q_INVOKABLE void fetchReported(const QString& reportId);
    /// Plays the replay of an ended game. A game without a stored replay is loaded itself.
    Q_INVOKABLE void showReplay(const QString& gameId);
    /// Copies the game on screen to the games of this device, in its present state.
    Q_INVOKABLE void copyGameOnScreen();
    Q_INVOKABLE void deleteLocalGames();

private:
    static void Keep(const GamePtr& game);
};

}  // namespace ulvar
