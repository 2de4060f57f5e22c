#pragma once

#include "client/ports/Command.h"
#include "client/ports/Port.h"

namespace ulvar::ports {

class TutorialManager : public Port<TutorialManager> {
public:
    virtual bool InTutorial() const { return false; }
    virtual void Reset() {}
    /// Lets the tutorial see a question before it is put, and an answer before it is queued.
    virtual void OnCommand(const ICommand& command) {}
    /// Resolve when the tutorial lets the phase go on, which leaving the game must do too.
    virtual Promise<> WaitForIncomePhaseBlock() { return Resolved(); }
    virtual Promise<> WaitForVessaPhaseBlock() { return Resolved(); }
    virtual void ReleaseBlocks() {}
    /// Starts a chapter.
    virtual Promise<> StartTutorial(int tutorialIndex) { return Resolved(); }
};

}  // namespace ulvar::ports
