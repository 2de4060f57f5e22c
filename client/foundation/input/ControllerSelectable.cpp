/*
 * Stores which neighbour of an item lies in which range of directions, and finds the one that an
 * arrow leads to. The list is searched from the front, so where ranges overlap, the neighbour
 * added first wins. Roles, groups and handlers are looked up from any item, if need be by climbing
 * through its parents. Requests for focus go on to the FocusManager.
 */
#include "client/foundation/input/ControllerSelectable.h"

#include "client/foundation/input/FocusManager.h"
#include "client/foundation/input/Gate.h"
#include "client/foundation/input/InputTypeHelper.h"
#include "client/stage/Modal.h"

#include <QMetaMethod>
#include <algorithm>

namespace ulvar {

using namespace AngularRanges;

// The item is also the parent, which lets Of find this object among the item's direct children.
ControllerSelectable::ControllerSelectable(QQuickItem* item) : Manager(item), item_(item) {}

ControllerSelectable* ControllerSelectable::qmlAttachedProperties(QObject* object) {
    auto* item = qobject_cast<QQuickItem*>(object);
    return item ? new ControllerSelectable(item) : nullptr;
}

ControllerSelectable* ControllerSelectable::Of(const QQuickItem& item) {
    return item.findChild<ControllerSelectable*>({}, Qt::FindDirectChildrenOnly);
}

ControllerSelectable::Role ControllerSelectable::RoleOf(const QQuickItem& item) {
    const ControllerSelectable* own = Of(item);
    // An item without attached properties still gets a role: Reads if it only scrolls, or else
    // Answer.
    const Role role = own ? own->Meaning : OnlyScrolls(item) ? Reads : Answer;
    const ControllerSelectable* bar = GroupAround(item);
    // A map doesn't count as a bar, so a hex outside modals is Elsewhere unless it is Asked.
    return role == Asked || Modal::Around(&item) || (bar && !bar->IsMap) ? role : Elsewhere;
}

const ControllerSelectable* ControllerSelectable::GroupAround(const QQuickItem& item) {
    // Begins at the parent, so a group isn't its own group but can lie in a larger one.
    for (const QQuickItem* around = item.parentItem(); around; around = around->parentItem()) {
        const ControllerSelectable* group = Of(*around);
        if (group && group->IsGroup) return group;
    }
    return nullptr;
}

QQuickItem* ControllerSelectable::OpenBeside(QQuickItem* item, const std::vector<QQuickItem*>& stops) {
    const ControllerSelectable* group = item ? GroupAround(*item) : nullptr;
    if (!group || group->IsMap) return item;
    const auto open = std::ranges::find_if(stops, [=](const QQuickItem* stop) {
        const ControllerSelectable* own = Of(*stop);
        // The innermost groups must match: a chosen item in a group nested within this one doesn't
        // count.
        return own && own->IsChosen && group == GroupAround(*stop);
    });
    return open == stops.end() ? item : *open;
}

void ControllerSelectable::SetSubject(const QString& subject) {
    if (std::exchange(subject_, subject) == subject) return;
    // Reached only when the subject really differs, so setting the same text again doesn't hold
    // back any presses.
    if (Gate* gate = Gate::InstanceOrNull()) gate->NoteArrival(*item_);
    Q_EMIT changed();
}

void ControllerSelectable::requestFocus() {
    if (auto* focus = FocusManager::InstanceOrNull()) focus->RequestFocus(item_, Priority);
}

void ControllerSelectable::revokeFocus() {
    if (auto* focus = FocusManager::InstanceOrNull()) focus->RevokeAllFocusSelf(item_);
}

void ControllerSelectable::moveFocus(QQuickItem* to) {
    const auto* inputType = InputTypeHelper::InstanceOrNull();
    // With a gamepad, the FocusManager weighs the move by priority. Otherwise Qt moves the focus
    // directly, and a null target changes nothing.
    if (inputType && inputType->UsesPad()) {
        FocusManager::Instance().MoveFocus(item_, to, Priority);
    } else if (to) {
        to->forceActiveFocus();
    }
}

bool ControllerSelectable::Tell(const QQuickItem* item, Signal signal) {
    for (; item; item = item->parentItem()) {
        ControllerSelectable* selectable = Of(*item);
        // Items without a handler for this very signal are passed over, so a press on a label can
        // reach the row around it.
        if (!selectable || !selectable->isSignalConnected(QMetaMethod::fromSignal(signal))) continue;
        Q_EMIT(selectable->*signal)();
        return true;
    }
    return false;
}

bool ControllerSelectable::Cancel(const QQuickItem& item) {
    static const QMetaMethod signal = QMetaMethod::fromSignal(&ControllerSelectable::cancelled);
    ControllerSelectable* selectable = Of(item);
    // Unlike Tell, this asks only the item itself and never its parents.
    const bool isHeard = selectable && selectable->CanCancel && selectable->isSignalConnected(signal);
    if (isHeard) Q_EMIT selectable->cancelled();
    return isHeard;
}

QQuickItem* ControllerSelectable::Find(double angle) const {
    // A deleted neighbour leaves a null pointer in the list. It is skipped, so a later entry for
    // the same angle can take its place.
    const auto found = std::ranges::find_if(
        selections_, [=](const Selection& selection) { return selection.Target && selection.Range.Contains(angle); });
    return found == selections_.end() ? nullptr : found->Target.get();
}

QQuickItem* ControllerSelectable::GetSelectable(double angle) const {
    std::vector<const QQuickItem*> passed{item_};
    QQuickItem* next = Find(angle);
    while (next && !(next->isVisible() && next->isEnabled())) {
        // Hidden items may lead to each other. If hidden B leads to hidden C and C back to B, B
        // has been passed already, and the search ends with null instead of running forever.
        if (std::ranges::count(passed, next)) return nullptr;
        passed.push_back(next);
        const ControllerSelectable* selectable = Of(*next);
        next = selectable ? selectable->Find(angle) : nullptr;
    }
    return next;
}

// Keeps the present neighbours, which go first in Find. A new one takes effect only at angles that
// they leave free.
void ControllerSelectable::AddNavigation(const Neighbours& neighbours) {
    const std::pair<QQuickItem*, AngularRange> all[] = {
        {neighbours.Up, Top90}, {neighbours.Down, Bottom90}, {neighbours.Left, Left90}, {neighbours.Right, Right90}};
    for (const auto& [neighbour, range] : all) {
        if (neighbour) selections_.push_back({neighbour, range});
    }
    Q_EMIT changed();
}

void ControllerSelectable::SetNavigation(const Neighbours& neighbours) {
    selections_.clear();
    AddNavigation(neighbours);
}

void ControllerSelectable::ReplaceNavigation(const Neighbours& neighbours) {
    // The pointers turn into flags here: a direction is cleared only if it has a new neighbour.
    RemoveNavigation(neighbours.Up, neighbours.Down, neighbours.Left, neighbours.Right);
    AddNavigation(neighbours);
}

void ControllerSelectable::RemoveNavigation(bool up, bool down, bool left, bool right) {
    if (up) SetUp(nullptr);
    if (down) SetDown(nullptr);
    if (left) SetLeft(nullptr);
    if (right) SetRight(nullptr);
}

void ControllerSelectable::SetNeighbour(const AngularRange& quarter, QQuickItem* neighbour) {
    // Only ranges that lie within the quarter go. For the top quarter, 315 to 45, a range from 330
    // to 30 is removed, but one from 270 to 90 stays.
    std::erase_if(selections_, [&](const Selection& selection) { return quarter.Contains(selection.Range); });
    if (neighbour) selections_.push_back({neighbour, quarter});
    Q_EMIT changed();
}

void ControllerSelectable::setRing(const QVariantList& neighbours, double offset) {
    SetNavigation({});
    const double width = 360.0 / static_cast<double>(neighbours.size());
    // Each range is centred on its neighbour's direction. Four neighbours without an offset are 90
    // degrees wide each: the first reaches from 315 to 45, the second from 45 to 135.
    const AngularRange first(offset - width / 2, offset + width / 2);
    for (int i = 0; i < neighbours.size(); i++) {
        auto* target = neighbours[i].value<QQuickItem*>();
        // The index counts gaps too, so a null doesn't shift the neighbours after it.
        if (target) selections_.push_back({target, first.Rotated(i * width)});
    }
    Q_EMIT changed();
}

}  // namespace ulvar
