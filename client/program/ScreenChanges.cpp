#include "client/program/ScreenChanges.h"

#include "client/program/Program.h"

namespace ulvar {

// Each reads as a story: those in one pair of braces move together, and then the next.
void AddScreenChanges(Program& program) {
    TransitionQueueManager& changes = program.Foundation.Transitions;
    Tweener* curtain = &program.Foundation.Curtain;
    Tweener* game = &program.Game.Frame;

    // Whatever is on the screen makes way for what comes, and has to be there.
    changes.Add("ToLoadingScreen",
                {{{curtain, "Enter"}}, {{.Work = [&program] { return program.FinishPreparation(); }}}});

    // The game has taken the menu's place behind the curtain, which opens.
    changes.Add("PlayStart", {{{game, "Enter"}}, {{curtain, "Exit"}}});

    // The game is over or left, and the menu is back.
    changes.Add("ExitSideBars", {{{game, "Exit"}, {program.Game.NextGame.Button(), "Exit"}}, {{curtain, "Exit"}}});

    // People have not left the menu after all.
    changes.Add("MenuStart", {{{curtain, "Exit"}}});
}

}  // namespace ulvar
