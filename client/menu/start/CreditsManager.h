#pragma once

#include "client/foundation/transitions/Tweener.h"
#include "client/ports/menu/Start.h"

namespace ulvar {

/// The page that says who has made the game, and under which licence it comes.
class CreditsManager : public Manager, public ports::MenuPage {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by whoever puts the program together")
    Q_PROPERTY(ulvar::Tweener* tweener READ Page CONSTANT)
    Q_PROPERTY(bool atLicence READ IsAtLicence NOTIFY opened)

public:
    Tweener* Page() override { return &tweener_; }
    void Open() override { OpenAt(false); }
    void OpenAt(bool licence) {
        atLicence_ = licence;
        Q_EMIT opened();
    }
    bool IsAtLicence() const { return atLicence_; }
    /// The user opens the licence from the options, so the way back leads there.
    Q_INVOKABLE void back() { ports::MenuScreenManager::Instance().GoToTab(MenuTab::Options); }

Q_SIGNALS:
    void opened();

private:
    Tweener tweener_;
    bool atLicence_ = false;
};

}  // namespace ulvar
