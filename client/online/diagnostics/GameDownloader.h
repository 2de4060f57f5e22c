#pragma once

#include "client/ports/Games.h"

#include <QObject>
#include <QString>

namespace ulvar {

/// For developers: copies a game with a fault to this device, to play on from there. Errors are only logged.
class GameDownloader : public QObject {
public:
    /// Copies an online game to this device.
    void Fetch(const QString& gameId);
    /// Plays the last turn of an online game, which is shown as a ranked game.
    void FetchRanked(const QString& gameId);
    /// Plays the last turn of the online game on screen.
    void ShowLastTurn();
    /// Copies the game that a player has sent with a report.
    void FetchReported(const QString& reportId);
    /// Plays the replay of an ended game. A game without a stored replay is loaded itself.
    void ShowReplay(const QString& gameId);
    /// Copies the game on screen to the games of this device, in its present state.
    void CopyGameOnScreen();
    void DeleteLocalGames();

private:
    static void Keep(const GamePtr& game);
};

}  // namespace ulvar
