/*
 * Switches between panels: the chosen one enters while the others leave, and the side bars move to
 * suit it. During an entry switching_ is set and further requests wait in line; when it ends,
 * ShowNext takes them up in order.
 */
#include "client/foundation/transitions/MenuPanelManager.h"

#include "client/core/Guard.h"
#include "client/ports/foundation/Dialogs.h"

namespace ulvar {

void MenuPanelManager::add(Tweener* panel, bool isExtended) { panels_.push_back({panel, isExtended}); }

Promise<> MenuPanelManager::Show(Tweener* panel) {
    if (!panel) return Rejected();
    if (switching_) {
        waiting_.push_back(panel);
        // The panel is still shown later, but this caller's promise doesn't follow it.
        return Rejected();
    }
    // The panels don't lie any more as the last change of the screen has left them, so that change may be played again.
    ports::TransitionQueueManager::Instance().CurrentState.clear();

    bool isOurs = false;
    bool isExtended = false;
    for (const Panel& ours : panels_) {
        if (ours.Mover == panel) {
            isOurs = true;
            isExtended = ours.IsExtended;
        } else if (ours.Mover) {
            ours.Mover->Exit();
        }
    }
    for (const QPointer<Tweener>& sideBar : sideBars_) {
        if (sideBar) sideBar->StartTransition(isExtended ? "EnterHalf" : "EnterOut");
    }
    // A panel that was never added doesn't enter, though the others have been told to leave.
    if (!isOurs) return Rejected();

    switching_ = true;
    const Promise<> entry = panel->Enter();
    const Deferred<> end;
    entry.Always(this, [this, entry, end] {
        // Cleared before the caller hears of the end, so a Show called from there isn't put in
        // line.
        switching_ = false;
        Guard("what follows a change of panel", [&] { entry.IsResolved() ? end.Resolve() : end.Reject(); });
        ShowNext();
    });
    return end;
}

void MenuPanelManager::ShowNext() {
    // A waiting panel may have been deleted and is null then. Show rejects it without setting
    // switching_, and the loop takes the next.
    while (!switching_ && !waiting_.empty()) {
        const QPointer<Tweener> next = waiting_.front();
        waiting_.pop_front();
        Show(next);
    }
}

void MenuPanelManager::HideAll() {
    for (const Panel& panel : panels_) {
        if (panel.Mover) panel.Mover->Exit();
    }
}

}  // namespace ulvar
