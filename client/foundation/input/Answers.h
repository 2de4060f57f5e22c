#pragma once

#include "client/foundation/input/ControllerSelectable.h"
#include "client/stage/Surfaces.h"

#include <vector>

namespace ulvar {

/// What can be chosen now, by what it means to somebody who looks for the answer: one look at the screen.
class Answers {
public:
    struct Stop {
        QQuickItem* Item;
        ControllerSelectable::Role Role;
        const Modal* On = nullptr;
        /// It hasn't been scrolled away.
        bool IsSeen = true;
        /// On a map, from its middle.
        double Distance = 0;
    };

    explicit Answers(const Surfaces& surfaces);
    Answers(std::vector<Stop> stops, const Modal* panel) : stops_(std::move(stops)), panel_(panel) {}

    /// The panel on top that answers something; null when there is none. People write elsewhere, beside the game.
    const Modal* PanelInFront() const { return panel_; }
    /// What a question means by its first answer; null when nothing has to do with it.
    QQuickItem* First() const;
    /// Where people begin on a page or in a dialog. Only where that says so do they begin on the mint button.
    QQuickItem* FirstOn(const Modal& modal) const;
    /// The mint button. People finish on a panel what they have begun there, before they end the turn in the bar.
    QQuickItem* Commit() const;
    QQuickItem* FirstInBar() const;

private:
    std::vector<Stop> stops_;
    const Modal* panel_ = nullptr;
};

}  // namespace ulvar
