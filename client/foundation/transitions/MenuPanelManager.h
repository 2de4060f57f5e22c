#pragma once

#include "client/core/Singleton.h"
#include "client/foundation/transitions/Tweener.h"

#include <deque>

namespace ulvar {

/// Switches between the large panels of the main menu, of which one is in at a time, and moves the side bars with them.
///
///     menuPanels.Add(options.Panel());
///     menuPanels.Show(options.Panel()).Done(this, [this] { ... });
class MenuPanelManager : public Manager, public Singleton<MenuPanelManager> {
    Q_OBJECT
    QML_ELEMENT

public:
    /// An extended panel leaves room for half a side bar only.
    Q_INVOKABLE void add(ulvar::Tweener* panel, bool isExtended = false);
    /// Its tweener has the layouts "EnterHalf" and "EnterOut".
    Q_INVOKABLE void addSideBar(ulvar::Tweener* sideBar) { sideBars_.push_back(sideBar); }

    /// Resolves when the panel is in. During a switch it only waits for its turn: then the promise is rejected at once.
    Promise<> Show(Tweener* panel);
    Promise<> Hide(Tweener* panel) { return panel ? panel->Exit() : Rejected(); }
    void HideAll();

    Q_INVOKABLE void show(ulvar::Tweener* panel) { Show(panel); }

private:
    struct Panel {
        QPointer<Tweener> Mover;
        bool IsExtended;
    };

    void ShowNext();

    std::vector<Panel> panels_;
    std::vector<QPointer<Tweener>> sideBars_;
    std::deque<QPointer<Tweener>> waiting_;
    bool switching_ = false;
};

}  // namespace ulvar
