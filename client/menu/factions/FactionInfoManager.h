#pragma once

#include "client/foundation/transitions/Tweener.h"
#include "client/ports/menu/Start.h"

namespace ulvar {

/// The pages about the factions, which the user opens from the help. The large planet behind the menu is the home of
/// the faction that is shown.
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

    /// Shows the first of the two factions that live on this kind of planet.
    Q_INVOKABLE void selectPlanet(int kind) { selectFaction(2 * kind); }
    Q_INVOKABLE void selectFaction(int faction);
    Q_INVOKABLE void back();

private:
    Tweener tweener_;
    /// The faction that is shown. Each run of the program begins with a random one.
    int faction_;
};

}  // namespace ulvar
