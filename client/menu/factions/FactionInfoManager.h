#pragma once

#include "client/foundation/transitions/Tweener.h"
#include "client/ports/menu/Start.h"

namespace ulvar {

/// The pages about the factions, which people open from the help. The planet behind the menu is the one they look at.
class FactionInfoManager : public Manager, public ports::MenuPage {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by whoever puts the program together")
    Q_PROPERTY(ulvar::Tweener* tweener READ Page CONSTANT)
    Q_PROPERTY(int faction READ Selected NOTIFY changed)

public:
    FactionInfoManager();

    Tweener* Page() override { return &tweener_; }
    void Open() override { selectFaction(faction_); }
    int Selected() const { return faction_; }

    /// Shows the first of the two factions that live there.
    Q_INVOKABLE void selectPlanet(int kind) { selectFaction(2 * kind); }
    Q_INVOKABLE void selectFaction(int faction);
    Q_INVOKABLE void back();

Q_SIGNALS:
    void changed();
    void planetChosen(int kind);

private:
    Tweener tweener_;
    /// Another one in each run of the program.
    int faction_;
};

}  // namespace ulvar
