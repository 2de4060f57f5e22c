#include "client/foundation/input/FocusManager.h"

#include "client/core/Guard.h"
#include "client/foundation/input/InputTypeHelper.h"
#include "client/stage/FrameLoop.h"
#include "client/stage/ItemOrder.h"
#include "client/stage/Scene.h"

#include <QKeyEvent>
#include <algorithm>
#include <cmath>
#include <ranges>

namespace ulvar {

namespace {

Qt::Key ArrowKey(QPointF direction) {
    if (std::abs(direction.x()) > std::abs(direction.y())) return direction.x() > 0 ? Qt::Key_Right : Qt::Key_Left;
    return direction.y() > 0 ? Qt::Key_Up : Qt::Key_Down;
}

/// With arrows people go past a closed list, and Enter opens it. It would only know the space bar, and change at once.
bool IsForClosedList(const QKeyEvent& press, const QQuickItem* selected) {
    constexpr std::array keys{Qt::Key_Up, Qt::Key_Down, Qt::Key_Return, Qt::Key_Enter};
    if (!std::ranges::count(keys, press.key()) || !selected || !selected->inherits("QQuickComboBox")) return false;
    return !selected->property("popup").value<QObject*>()->property("visible").toBool();
}

/// With arrows a list would go on from a row of its own, and not from where people are. Only one that is led by a
/// controller keeps the two together.
void LetArrowsGoOnFrom(const QQuickItem& selected) {
    const Modal* page = Modal::Around(&selected);
    for (QQuickItem* item = selected.parentItem(); page && item && item != page; item = item->parentItem()) {
        const ControllerSelectable* selectable = ControllerSelectable::Around(item);
        const bool isLed = selectable && selectable->Item() == item;
        if (item->inherits("QQuickItemView") && !isLed) item->setProperty("keyNavigationEnabled", false);
    }
}

/// An arrow key that knows better.
struct StickPush : QKeyEvent {
    explicit StickPush(QPointF direction) : QKeyEvent(KeyPress, ArrowKey(direction), {}), Direction(direction) {}
    QPointF Direction;
};

}  // namespace

FocusManager::FocusManager() {
    const InputTypeHelper& inputType = InputTypeHelper::Instance();
    FrameLoop::Instance().EveryFrame(FrameStage::Update, this, [this](double seconds) { Update(seconds); });
    // Before the click that may have brought the mouse back: that one chooses anew.
    connect(&inputType, &InputTypeHelper::pointerActiveChanged, this, [&] {
        isBlind_ = !usesKeys_;
        if (inputType.IsPointerActive()) ClearSelection();
    });
    if (!Scene::InstanceOrNull()) return;
    window_ = &Scene::Instance().Window();
    window_->installEventFilter(this);
    window_->contentItem()->installEventFilter(this);
    gate_.emplace(*window_, *this);
    connect(window_, &QQuickWindow::activeFocusItemChanged, this, [this] { Guard("focus", [this] { ShowFocus(); }); });
}

void FocusManager::RequestFocus(QQuickItem* item, int priority) {
    if (!item) return;
    Revoke([](const FocusRequest&) { return false; });
    auto place = focusRequests_.end();
    for (; place != focusRequests_.begin(); --place) {
        const FocusRequest& below = *(place - 1);
        if (below.Priority < priority) break;
        if (below.Priority > priority) continue;
        if (below.Item == item) return;
        if (IsInFrontOf(item, below.Item)) break;
    }
    focusRequests_.insert(place, {item, priority});
    LogRequests();
    // Whoever has only come as far as the panel goes on there.
    const Modal* panel = Modal::Around(item);
    if (panel && panel != item && window_ && window_->activeFocusItem() == panel) item->forceActiveFocus();
}

void FocusManager::RevokeFocus(const QQuickItem* item, int priority) {
    if (!item) return;
    Revoke([=](const FocusRequest& request) { return request.Item == item && request.Priority == priority; });
    LogRequests();
}

void FocusManager::RevokeAllFocus(const QQuickItem* item) {
    if (!item) return;
    Revoke([=](const FocusRequest& request) { return request.Item == item || item->isAncestorOf(request.Item); });
    if (item == last_.On) last_ = {};
    LogRequests();
}

void FocusManager::RevokeAllFocusSelf(const QQuickItem* item) {
    if (!item) return;
    Revoke([=](const FocusRequest& request) { return request.Item == item; });
    LogRequests();
}

void FocusManager::MoveFocus(const QQuickItem* from, QQuickItem* to, int priority) {
    if (!from || !to) return;
    RevokeFocus(from, priority);
    RequestFocus(to, priority);
}

QQuickItem* FocusManager::FindRequest(const std::function<bool(const QQuickItem*)>& isMeant) const {
    const auto found = std::ranges::find_if(focusRequests_ | std::views::reverse, [&](const FocusRequest& request) {
        return request.Item && isMeant(request.Item);
    });
    return found == focusRequests_.rend() ? nullptr : found->Item.get();
}

QQuickItem* FocusManager::FindNear(const Modal& modal, const std::vector<QQuickItem*>& stops) const {
    QQuickItem* nearest = nullptr;
    double least = HUGE_VAL;
    for (QQuickItem* stop : stops) {
        const double distance = (MiddleOf(*stop) - last_.Place).manhattanLength();
        if (last_.On == &modal && modal.isAncestorOf(stop) && distance < least) nearest = stop, least = distance;
    }
    return nearest;
}

void FocusManager::GoTo(QQuickItem* item) {
    usesKeys_ = true;
    if (!InputTypeHelper::Instance().IsPointerActive()) {
        RevokeFocus(GetCurrentSelected());
        RequestFocus(item);
        // What lies in front would take it back.
        while (focusRequests_.back().Item != item) focusRequests_.pop_back();
    }
    item->forceActiveFocus(Qt::TabFocusReason);
}

void FocusManager::GoOn(bool forwards) {
    const Surfaces surfaces(*window_);
    std::vector<QQuickItem*> stops = surfaces.Stops();
    if (stops.empty()) return;
    if (!forwards) std::ranges::reverse(stops);
    const QQuickItem* selected = GetCurrentSelected();
    auto next = std::ranges::find(stops, selected);
    if (next != stops.end()) {
        next++;
    } else if (const Modal* modal = Modal::Around(selected)) {
        // What was chosen has gone, as people do who sit down, and others have taken its place.
        const QQuickItem* near = FindNear(*modal, stops);
        next = std::ranges::find_if(
            stops, [&](const QQuickItem* stop) { return near ? stop == near : modal->isAncestorOf(stop); });
    }
    GoTo(next == stops.end() ? stops.front() : *next);
}

void FocusManager::Press() { Send({QEvent::KeyPress, Qt::Key_Space, {}}); }

/// Requests of items that are gone go with them.
void FocusManager::Revoke(const std::function<bool(const FocusRequest&)>& isMeant) {
    std::erase_if(focusRequests_, [&](const FocusRequest& request) { return !request.Item || isMeant(request); });
}

void FocusManager::LogRequests() const {
    if (!LogFocus) return;
    QStringList names;
    for (const FocusRequest& request : focusRequests_) names.push_back(request.Item->objectName());
    Db::Log("focus: " + names.join(", "));
}

bool FocusManager::IsPush(const QKeyEvent& press) { return dynamic_cast<const StickPush*>(&press); }

bool FocusManager::IsLeading() const { return usesKeys_ || !InputTypeHelper::Instance().IsPointerActive(); }

void FocusManager::Update(double seconds) {
    if (gate_) gate_->Update();
    if (InputTypeHelper::Instance().IsPointerActive()) return;
    FollowRequests();
    ReadPad(seconds);
}

void FocusManager::FollowRequests() {
    Revoke([](const FocusRequest&) { return false; });
    QQuickItem* wanted = FindRequest([this](const QQuickItem* item) { return !gate_ || gate_->IsAdmitted(*item); });
    if (!wanted) return ClearSelection();
    const bool isNew = std::exchange(followed_, wanted) != wanted;
    if (wanted->hasActiveFocus()) return;
    // A screen may have led people on, as from one field to the next.
    QQuickItem* next = isNew || !window_ ? nullptr : window_->activeFocusItem();
    const bool isLed = next && !next->isFocusScope() && Modal::Around(next) == Modal::Around(wanted);
    isLed ? GoTo(next) : wanted->forceActiveFocus();
}

/// Those who use no pointer see where they are, however they came there.
void FocusManager::ShowFocus() {
    QQuickItem* selected = window_->activeFocusItem();
    if (selected && !dynamic_cast<Modal*>(selected)) last_ = {Modal::Around(selected), MiddleOf(*selected)};
    if (!selected || !IsLeading()) return;
    LetArrowsGoOnFrom(*selected);
    if (selected->property("focusReason").isValid()) selected->setProperty("focusReason", Qt::TabFocusReason);
    scroller_.ScrollTo(*selected);
}

/// The keyboard stays in the dialog that is open.
void FocusManager::ClearSelection() {
    QQuickItem* selected = window_ ? window_->activeFocusItem() : nullptr;
    if (selected && !selected->isFocusScope()) selected->setFocus(false);
}

QQuickItem* FocusManager::GetCurrentSelected() const {
    // An item that is switched off keeps its place, so that people can go on from there.
    if (!InputTypeHelper::Instance().IsPointerActive() && !focusRequests_.empty()) {
        QQuickItem* wanted = focusRequests_.back().Item;
        if (wanted && !wanted->hasActiveFocus()) return wanted;
    }
    QQuickItem* selected = window_ ? window_->activeFocusItem() : nullptr;
    return selected && selected->parentItem() ? selected : nullptr;
}

void FocusManager::ReadPad(double seconds) {
    const Gamepad& pad = InputTypeHelper::Instance().Pad();
    QQuickItem* selected = GetCurrentSelected();
    auto* selectable = ControllerSelectable::Around(selected);
    if (selectable) {
        if (selectable->Item() == selected) scroller_.Push(*selected, selectable->ScrollSpeed * seconds * pad.Stick);
        if (pad.WentDown(Gamepad::Button::X)) Q_EMIT selectable->xPressed();
        if (pad.WentDown(Gamepad::Button::Y)) Q_EMIT selectable->yPressed();
    }
    if (IsNextPush(pad)) Send(StickPush(pad.Stick));
    // The first press only shows what it would choose.
    const bool isUnseen = isBlind_ && selected && (selectable || selected->inherits("QQuickAbstractButton"));
    if (pad.WentDown(Gamepad::Button::A) && !isUnseen) Press();
    isBlind_ = false;
    if (pad.WentDown(Gamepad::Button::B)) Send({QEvent::KeyPress, Qt::Key_Escape, {}});
}

/// A push counts once, and over and over when it is held.
bool FocusManager::IsNextPush(const Gamepad& pad) {
    constexpr double Push = 0.5;
    constexpr double SecondsBeforeRepeat = 0.5;
    constexpr double SecondsBetweenRepeats = 0.1;
    if (pad.StickLength() < Push) {
        pushes_ = 0;
        return false;
    }
    const double now = FrameLoop::Instance().Now();
    const bool isHeld = pushes_ > 0 && QPointF::dotProduct(pad.Stick, push_) > 0;
    if (isHeld && now - pushedAt_ < (pushes_ == 1 ? SecondsBeforeRepeat : SecondsBetweenRepeats)) return false;
    pushes_ = isHeld ? pushes_ + 1 : 1;
    push_ = pad.Stick;
    pushedAt_ = now;
    return true;
}

void FocusManager::Send(QKeyEvent&& press) {
    if (!window_) {
        Use(press);
        return;
    }
    QCoreApplication::sendEvent(window_, &press);
    QKeyEvent release(QEvent::KeyRelease, press.key(), {});
    QCoreApplication::sendEvent(window_, &release);
}

bool FocusManager::eventFilter(QObject* object, QEvent* event) {
    const bool isKey = event->type() == QEvent::KeyPress;
    if (object == window_) {
        const bool isPointer = event->type() == QEvent::MouseButtonPress || event->type() == QEvent::TouchBegin;
        // Whoever clicks on a field writes there, and goes on by mouse.
        if (isPointer || (isKey && !Gate::IsWriting())) usesKeys_ = isKey;
        return isKey && UseInWindow(static_cast<QKeyEvent&>(*event));
    }
    // A key arrives at the root when neither the chosen item nor anything around it has a use for it.
    bool isUsed = false;
    if (isKey) Guard("a key", [&] { isUsed = Use(static_cast<const QKeyEvent&>(*event)); });
    return isUsed;
}

/// Before the chosen item gets the key.
bool FocusManager::UseInWindow(QKeyEvent& press) {
    const bool isTab = press.key() == Qt::Key_Tab || press.key() == Qt::Key_Backtab;
    const bool isForOthers = IsForClosedList(press, GetCurrentSelected());
    if (isTab) Guard("a key", [&] { GoOn(press.key() == Qt::Key_Tab); });
    if (isForOthers) QCoreApplication::sendEvent(window_->contentItem(), &press);
    return isTab || isForOthers;
}

bool FocusManager::Use(const QKeyEvent& press) {
    auto* selectable = ControllerSelectable::Around(GetCurrentSelected());
    if (const auto* push = dynamic_cast<const StickPush*>(&press))
        return selectable && Move(*selectable, push->Direction);
    switch (press.key()) {
    case Qt::Key_Up: return selectable && Move(*selectable, {0, 1});
    case Qt::Key_Down: return selectable && Move(*selectable, {0, -1});
    case Qt::Key_Left: return selectable && Move(*selectable, {-1, 0});
    case Qt::Key_Right: return selectable && Move(*selectable, {1, 0});
    case Qt::Key_Return:
    case Qt::Key_Enter:
        // Buttons know only the space bar.
        if (!press.isAutoRepeat()) Press();
        return true;
    case Qt::Key_Space:
        if (selectable) Q_EMIT selectable->submitted();
        return selectable;
    case Qt::Key_Escape: return Cancel();
    default: return false;
    }
}

/// The chosen item has the first use for it, then whatever lies around that, then a hint beside which people write.
bool FocusManager::Cancel() {
    for (QQuickItem* item = GetCurrentSelected(); item; item = item->parentItem()) {
        if (ControllerSelectable::Cancel(*item)) return true;
        if (auto* modal = dynamic_cast<Modal*>(item); modal && modal->Cancel()) return true;
    }
    Modal* dialog = Gate::Dialog();
    return dialog && dialog->Cancel();
}

bool FocusManager::Move(ControllerSelectable& from, QPointF direction) {
    QQuickItem* to = from.GetSelectable(AngularRange::AngleOf(direction));
    if (!to) return false;
    from.moveFocus(to);
    return true;
}

}  // namespace ulvar
