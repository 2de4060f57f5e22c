#pragma once

#include "client/ports/Games.h"

#include <QObject>
#include <QString>

namespace ulvar {

/// For developers: brings games here in which somebody has found a fault, to be played on as games of this device. What
/// fails only shows in the log.
class GameDownloader : public QObject {
public:
    /// An online game.
    void Fetch(const QString& gameId);
    /// The same as a ranked game that is played on the platform, with its last turn.
    void FetchRanked(const QString& gameId);
    /// Of the online game on screen.
    void ShowLastTurn();
    /// The game that came with a report.
    void FetchReported(const QString& reportId);
    /// An ended game, from its replay, or from itself when none is kept.
    void ShowReplay(const QString& gameId);
    /// The game on screen, as it is now.
    void CopyGameOnScreen();
    void DeleteLocalGames();

private:
    static void Keep(const GamePtr& game);
};

}  // namespace ulvar
