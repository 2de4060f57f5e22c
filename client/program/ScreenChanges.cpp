#include "client/program/ScreenChanges.h"

#include "client/program/Program.h"

namespace ulvar {

// The steps of a change play one after the other; the tweeners inside one pair of braces move together.
void AddScreenChanges(Program& program) {
    TransitionQueueManager& changes = program.Foundation.Transitions;
    Tweener* curtain = &program.Foundation.Curtain;
    Tweener* game = &program.Game.Frame;

    // Closes the curtain over the screen, and waits behind it until all screens are loaded.
    changes.Add("ToLoadingScreen",
                {{{curtain, "Enter"}}, {{.Work = [&program] { return program.FinishPreparation(); }}}});

    // Shows the game, then opens the curtain.
    changes.Add("PlayStart", {{{game, "Enter"}}, {{curtain, "Exit"}}});

    // Hides the game, then opens the curtain before the menu.
    changes.Add("ExitSideBars", {{{game, "Exit"}, {program.Game.NextGame.Button(), "Exit"}}, {{curtain, "Exit"}}});

    // Opens the curtain before the menu, which has stayed.
    changes.Add("MenuStart", {{{curtain, "Exit"}}});
}

}  // namespace ulvar
