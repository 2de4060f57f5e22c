#pragma once

#include "client/ports/Games.h"
#include "tests/robot/Robot.h"

#include <random>

namespace ulvar {

/// What may come in the middle of a game: somebody takes moves back, leaves, or closes the window. Each time the game
/// has to be exactly as it was at the last undo point, and to ask the same. Whatever isn't so is a DeadEnd.
class Interruptions {
public:
    explicit Interruptions(Robot& robot) : robot_(robot) {}

    /// Between two clicks: keeps in mind where undo leads now.
    void Watch();

    /// Between two clicks: now and then a message comes soon, perhaps in the middle of a click. It has to be read.
    void SendMessages();

    bool CanReturn() const { return undoPoint_ != nullptr; }
    void TakeBack();
    void LeaveAndComeBack();
    void CloseAndStartAgain();

private:
    void OpenFromList();
    void Compare(const char* after);
    QStringList Question();

    Robot& robot_;
    std::minstd_rand luck_;
    /// Where a message waits that nobody has read yet.
    QPointer<QObject> unread_;
    int clicksSinceMessage_ = 0;
    GamePtr undoPoint_;
    std::string game_;
    /// Empty while others play.
    QStringList question_;
    bool isBesideLog_ = false;
};

}  // namespace ulvar
