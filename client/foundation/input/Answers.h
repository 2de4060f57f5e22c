#pragma once

#include "client/foundation/input/ControllerSelectable.h"
#include "client/stage/Surfaces.h"

#include <vector>

namespace ulvar {

/// Finds the item where the user should begin, among all that can have the focus at one moment.
class Answers {
public:
    struct Stop {
        QQuickItem* Item;
        ControllerSelectable::Role Role;
        const Modal* On = nullptr;
        /// Whether the item isn't scrolled out of view.
        bool IsSeen = true;
        /// The item's distance from the middle of its map; 0 outside maps.
        double Distance = 0;
    };

    explicit Answers(const Surfaces& surfaces);
    Answers(std::vector<Stop> stops, const Modal* panel) : stops_(std::move(stops)), panel_(panel) {}

    /// The best answer to the game's question, whose role is at most `best`; null when there is none.
    QQuickItem* First(ControllerSelectable::Role best = ControllerSelectable::Asked) const;
    /// The item that gets the focus when the modal opens. The mint button comes first only if the modal says so.
    QQuickItem* FirstOn(const Modal& modal) const;
    /// The mint button of the front panel, or else any other; null when there is none.
    QQuickItem* Commit() const;
    /// The button that goes on after the player's choice: the mint button, or the first of several ways to pay.
    QQuickItem* AfterChoice() const;

private:
    std::vector<Stop> stops_;
    /// The front panel that has items to choose and no text field; null when there is none.
    const Modal* panel_ = nullptr;
};

}  // namespace ulvar
