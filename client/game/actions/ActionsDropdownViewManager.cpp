/*
 * Keeps the actions offered on one hex and runs the one that is chosen. Show stores them, Lines
 * turns them into rows for QML, and choose finds the action by the number of its row. So Lines
 * must neither skip nor reorder actions.
 */
#include "client/game/actions/ActionsDropdownViewManager.h"

#include "client/elements/Effect.h"
#include "client/game/actions/ActionsListViewManager.h"
#include "client/ports/tutorial/Tutorial.h"

namespace ulvar {

void ActionsDropdownViewManager::Show(const std::vector<ports::HexAction>& actions, QPointF place) {
    actions_ = actions;
    place_ = place;
    shown_ = true;
    Q_EMIT changed();
}

void ActionsDropdownViewManager::Hide() {
    // Signals only if the menu was open, so a second Hide has no effect.
    if (std::exchange(shown_, false)) Q_EMIT changed();
}

QList<HexMenuLine> ActionsDropdownViewManager::Lines() const {
    QList<HexMenuLine> lines;
    for (const ports::HexAction& action : actions_) {
        // An action whose enum value is 3 gets the name "HexAction3".
        lines.push_back({.Name = "HexAction" + QString::number(static_cast<int>(action.Action)),
                         .Text = action.Text,
                         .Sign = action.Sign,
                         .Special = action.Special,
                         .Price = AmountsOf(action.Price),
                         .AfterExchange = action.AfterExchange,
                         .TooDear = action.TooDear});
    }
    return lines;
}

void ActionsDropdownViewManager::choose(int line) {
    // The action may open the menu again, so a copy of it is used.
    const ports::HexAction action = actions_.at(static_cast<std::size_t>(line));
    // When a lesson only wants the menu closed, any line closes it.
    if (!ReportToGuide(action.Action)) return cancel();
    // Comes before Act: if the action opens the menu again, hiding afterwards would close the new
    // one.
    Hide();
    if (action.Act) action.Act();
}

void ActionsDropdownViewManager::cancel() {
    if (!ports::TutorialManager::Instance().Allows(Step::CancelAction)) return;
    Hide();
    ports::TutorialManager::Instance().Happened(Step::CancelAction);
}

}  // namespace ulvar
