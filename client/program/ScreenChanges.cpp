#include "client/program/ScreenChanges.h"

#include "client/program/Program.h"

namespace ulvar {

// Each reads as a story: those in one pair of braces move together, and then the next.
void AddScreenChanges(Program& program) {
    TransitionQueueManager& changes = program.Foundation.Transitions;
    Tweener* curtain = &program.Foundation.Curtain;

    // Whatever is on the screen makes way for what comes.
    changes.Add("ToLoadingScreen", {{{curtain, "Enter"}}});
    // A game has taken its place.
    changes.Add("PlayStart", {{{curtain, "Exit"}}});
    // The menu is back.
    changes.Add("ExitSideBars", {{{curtain, "Exit"}}});
    changes.Add("MenuStart", {{{curtain, "Exit"}}});
}

}  // namespace ulvar
