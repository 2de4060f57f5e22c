#pragma once

#include "client/core/Singleton.h"
#include "client/foundation/transitions/Tweener.h"

#include <deque>

namespace ulvar {

/// Changes between the large panels of the main menu, of which one is shown at a time. The menu's side bars move with
/// them.
///
///     menuPanels.Add(options.Panel());
///     menuPanels.Show(options.Panel()).Done(this, [this] { ... });
class MenuPanelManager : public Manager, public Singleton<MenuPanelManager> {
    Q_OBJECT
    QML_ELEMENT

public:
    /// Adds a large panel. An extended panel is so wide that the side bars have only half their room.
    Q_INVOKABLE void add(ulvar::Tweener* panel, bool isExtended = false);
    /// Adds a side bar. Its tweener must have the layouts "EnterHalf" and "EnterOut".
    Q_INVOKABLE void addSideBar(ulvar::Tweener* sideBar) { sideBars_.push_back(sideBar); }

    /// Shows a panel and hides the last one. Resolves when the panel has moved in. During another change the panel
    /// waits for its turn, and the promise is rejected at once.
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
