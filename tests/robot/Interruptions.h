#pragma once

#include "client/ports/Games.h"
#include "tests/robot/Robot.h"

namespace ulvar {

/// What may come in the middle of a game: somebody takes moves back, leaves, or closes the window. Each time the game
/// has to be exactly as it was at the last undo point, and to ask the same. Whatever isn't so is a DeadEnd.
class Interruptions {
public:
    explicit Interruptions(Robot& robot) : robot_(robot) {}

    /// Between two clicks: keeps in mind where undo leads now.
    void Watch();

    bool CanReturn() const { return undoPoint_ != nullptr; }
    void TakeBack();
    void LeaveAndComeBack();
    void CloseAndStartAgain();

private:
    void OpenFromList();
    void Compare(const char* after);
    QStringList Question();

    Robot& robot_;
    GamePtr undoPoint_;
    std::string game_;
    /// Empty while others play.
    QStringList question_;
};

}  // namespace ulvar
