#include "client/game/screen/Steering.h"

#include "client/board/BoardView.h"
#include "client/core/Guard.h"
#include "client/foundation/input/FocusManager.h"
#include "client/foundation/input/Gate.h"
#include "client/foundation/input/InputTypeHelper.h"
#include "client/foundation/transitions/Tweener.h"
#include "client/game/panels/ActionBarManager.h"
#include "client/stage/FrameLoop.h"
#include "client/stage/Scene.h"

#include <QtQuick/private/qquickwindow_p.h>
#include <QKeyEvent>
#include <algorithm>
#include <cmath>
#include <limits>

namespace ulvar {

namespace {

constexpr double SecondsBetweenLooks = 0.1;

const std::map<int, QPointF> DirectionOfArrow{
    {Qt::Key_Up, {0, -1}}, {Qt::Key_Left, {-1, 0}}, {Qt::Key_Down, {0, 1}}, {Qt::Key_Right, {1, 0}}};

using Stops = std::vector<QQuickItem*>;

bool IsHex(const QQuickItem* item) { return dynamic_cast<const HexStop*>(item); }

bool IsIn(const Modal* panel, const QQuickItem* stop) { return panel && panel->isAncestorOf(stop); }

bool IsAsked(const QQuickItem& stop) {
    constexpr int asked = 2;  // As HighlightFrame counts.
    return stop.property("highlight").toInt() == asked;
}

bool IsMint(const QQuickItem& stop) {
    constexpr int commit = 1;  // As ActionButton counts.
    return stop.inherits("QQuickAbstractButton") && stop.property("kind").toInt() == commit;
}

/// The one on top that answers something. People write elsewhere, beside the game.
const Modal* PanelInFront(const Surfaces& surfaces) {
    const Stops stops = surfaces.Stops();
    const auto answers = [&](const Modal* panel) {
        const auto isAnswer = [=](const QQuickItem* stop) { return panel->isAncestorOf(stop); };
        return std::ranges::any_of(stops, isAnswer) && std::ranges::none_of(stops, [&](const QQuickItem* stop) {
                   return isAnswer(stop) && stop->property("cursorPosition").isValid();
               });
    };
    const auto panel = std::ranges::find_if(surfaces.Open(), answers);
    return panel == surfaces.Open().end() ? nullptr : *panel;
}

/// People finish on a panel what they have begun there, before they end the turn in the bar.
QQuickItem* MintButton(const Stops& stops, const Modal* panel) {
    QQuickItem* inBar = nullptr;
    for (QQuickItem* stop : stops) {
        if (!IsMint(*stop)) continue;
        if (IsIn(panel, stop)) return stop;
        if (!inBar) inBar = stop;
    }
    return inBar;
}

bool IsFramed(const QQuickItem* selected) { return selected && selected->property("visualFocus").toBool(); }

bool IsInBar(const QQuickItem* item) {
    while (item && item->objectName() != "ActionBar") item = item->parentItem();
    return item;
}

/// How much a question means this by its first answer; zero is for what only lies there.
int Rank(const QQuickItem& stop, const Modal* panel) {
    const QString name = stop.objectName();
    if (name == "aside" || name == "back") return 0;
    if (IsIn(panel, &stop)) {
        const bool isBeside = name == "close" || stop.property("checkable").toBool() || stop.property("off").toBool();
        if (isBeside) return 5;
        return IsAsked(stop) ? 9 : stop.property("highlight").toInt() ? 8 : IsMint(stop) ? 7 : 6;
    }
    if (IsAsked(stop)) return 4;
    if (!IsInBar(&stop) || name == "Cancel" || name == "Undo") return 0;
    // Who has done everything ends the turn.
    if (name == "Exchange" || name == "Plan") return 1;
    return IsMint(stop) ? 2 : 3;
}

/// What has been scrolled away comes last, unless the screen waits for it.
QQuickItem* FirstAnswer(const Stops& stops, const Modal* panel) {
    QQuickItem* first = nullptr;
    std::pair best(false, 0);
    for (QQuickItem* stop : stops) {
        const int rank = Rank(*stop, panel);
        if (rank == 0) continue;
        const std::pair place(IsAsked(*stop) || !IsScrolledAway(*stop), rank);
        if (!first || place > best) first = stop, best = place;
    }
    return first;
}

/// In that quarter of the surroundings, or else at least on that side: so arrows lead to everything, however it lies.
/// But nobody leaves a page or a panel sideways.
QQuickItem* Nearest(const Stops& stops, const QQuickItem& from, QPointF direction) {
    const Modal* around = Modal::Around(&from);
    QQuickItem* nearest = nullptr;
    std::pair least(true, std::numeric_limits<double>::infinity());
    for (QQuickItem* stop : stops) {
        const QPointF way = MiddleOf(*stop) - MiddleOf(from);
        const double forwards = QPointF::dotProduct(way, direction);
        const double distance = std::hypot(way.x(), way.y());
        const std::pair place(forwards < 0.7071 * distance, distance);
        if (forwards <= 0.001 * distance || place >= least) continue;
        if (!place.first || !around || around->isAncestorOf(stop)) nearest = stop, least = place;
    }
    return nearest;
}

/// From hex to hex, as long as there are any, and into the panel that lies over them. The keyboard leaves them by Tab
/// alone.
QQuickItem* Next(const Stops& stops, const Modal* panel, const QQuickItem& from, QPointF direction) {
    Stops near;
    const auto isNear = [=](const QQuickItem* stop) { return IsHex(stop) || IsIn(panel, stop); };
    if (IsHex(&from)) std::ranges::copy_if(stops, std::back_inserter(near), isNear);
    // Answers stand in a row, and hexes beside it may be nearer.
    const auto isInRow = [&](const QQuickItem* stop) {
        return !IsHex(stop) && MiddleOf(*stop).y() == MiddleOf(from).y() && Modal::Around(stop) == Modal::Around(&from);
    };
    const bool isAcross = direction.y() == 0 && !IsHex(&from) && std::ranges::any_of(stops, IsHex);
    if (isAcross) std::ranges::copy_if(stops, std::back_inserter(near), isInRow);
    QQuickItem* hex = Nearest(near, from, direction);
    const bool staysOnBoard = IsHex(&from) && InputTypeHelper::Instance().IsPointerActive();
    return hex || staysOnBoard ? hex : Nearest(stops, from, direction);
}

}  // namespace

Steering::Steering(const Tweener& frame, const ActionBarManager& bar) : frame_(frame), bar_(bar) {
    if (!FocusManager::InstanceOrNull() || !Scene::InstanceOrNull()) return;
    window_ = &Scene::Instance().Window();
    window_->installEventFilter(this);
    window_->contentItem()->installEventFilter(this);
    FrameLoop::Instance().EveryFrame(FrameStage::Update, this, [this](double) { Update(); });
}

bool Steering::IsLeading() const {
    return frame_.IsShown() && (usesKeys_ || !InputTypeHelper::Instance().IsPointerActive());
}

void Steering::Update() {
    if (!IsLeading()) return;
    if (InputTypeHelper::Instance().Pad().WentDown(Gamepad::Button::X)) PressMintButton();
    const double now = FrameLoop::Instance().Now();
    if (now < nextLook_) return;
    nextLook_ = now + SecondsBetweenLooks;

    // The hexes that answer a question have their places once the board is laid out.
    if (situation_.Question != bar_.Question()) QQuickWindowPrivate::get(window_)->polishItems();
    const Surfaces surfaces(*window_);
    // Nothing else can be answered before it.
    if (surfaces.Dialog()) return;
    FocusManager& focus = FocusManager::Instance();
    const Stops stops = surfaces.Stops();
    const Modal* panel = PanelInFront(surfaces);
    // They are where they were before the panel.
    if (!panel && situation_.Question == bar_.Question()) situation_.Panel = nullptr;
    bool isNew = situation_ != Situation{bar_.Question(), panel};
    QQuickItem* selected = focus.GetCurrentSelected();
    // What they pressed has gone, and they are back where they were long before.
    const bool isBack = hasPressed_ && selected != pressed_;
    const bool isThere = !isBack && std::ranges::count(stops, selected) > 0;
    // The frame belongs to whoever has just moved it, although a question came at that moment.
    if (isNew && isThere && now - movedAt_ < Gate::SecondsToNotice) {
        situation_ = {bar_.Question(), panel};
        isNew = false;
    }
    if (Gate::IsWriting() || (!isNew && isThere)) return;

    QQuickItem* next = FirstAnswer(stops, panel);
    // What was chosen waits for the button that commits it, or has given its place to that.
    const bool hasChosen = bar_.IsSelecting() || (!isNew && hasPressed_);
    QQuickItem* mint = hasChosen ? MintButton(stops, panel) : nullptr;
    if (mint) next = mint;
    if (next && next != selected) hasPressed_ = false;
    // An answer may still be on its way.
    if (next || bar_.IsWaiting()) situation_ = {bar_.Question(), panel};
    if (next) focus.GoTo(next);
}

bool Steering::PressMintButton() {
    const Surfaces surfaces(*window_);
    QQuickItem* mint = MintButton(surfaces.Stops(), PanelInFront(surfaces));
    if (!mint) return false;
    FocusManager::Instance().GoTo(mint);
    FocusManager::Instance().Press();
    return true;
}

QQuickItem* Steering::WhatCommits(const Surfaces& surfaces) const {
    const Stops stops = surfaces.Stops();
    QQuickItem* mint = MintButton(stops, PanelInFront(surfaces));
    if (mint || !bar_.IsSelecting()) return mint;
    const auto way = std::ranges::find_if(stops, IsInBar);
    return way == stops.end() ? nullptr : *way;
}

bool Steering::eventFilter(QObject* object, QEvent* event) {
    if (event->type() == QEvent::MouseButtonPress || event->type() == QEvent::TouchBegin)
        usesKeys_ = hasPressed_ = false;
    const bool isRelease = event->type() == QEvent::KeyRelease;
    if (event->type() != QEvent::KeyPress && !isRelease) return false;
    bool isUsed = false;
    Guard("a key", [&] {
        auto& key = static_cast<QKeyEvent&>(*event);
        isUsed = object != window_ ? UseArrow(key) || UseEnter(key) : !isRelease && UseInWindow(key);
    });
    return isUsed;
}

bool Steering::UseInWindow(const QKeyEvent& press) {
    const int key = press.key();
    if (!frame_.IsShown()) return false;
    const bool isTab = key == Qt::Key_Tab || key == Qt::Key_Backtab;
    movedAt_ = -HUGE_VAL;
    if (isTab && !Gate::Dialog()) return GoOn(key == Qt::Key_Tab), true;
    const bool isPress = key == Qt::Key_Space || key == Qt::Key_Return || key == Qt::Key_Enter;
    QQuickItem* selected = FocusManager::Instance().GetCurrentSelected();
    if (!isPress || Gate::IsWriting()) return false;
    // Whoever answers a panel by keys goes on by keys.
    usesKeys_ |= PanelInFront(Surfaces(*window_)) != nullptr;
    hasPressed_ = false;
    if (!press.isAutoRepeat() && GoOnFromChosen(selected)) return true;
    pressed_ = selected;
    // After a hint they go on where they were.
    hasPressed_ = !Gate::Dialog();
    return false;
}

bool Steering::GoOnFromChosen(const QQuickItem* selected) {
    const bool isChosen = selected && selected->property("chosen").toBool();
    if (!isChosen || Gate::Dialog()) return false;
    QQuickItem* next = WhatCommits(Surfaces(*window_));
    // Panels beside the board have a mint button of their own.
    if (!next || !(bar_.IsSelecting() || IsIn(Modal::Around(selected), next))) return false;
    if (IsMint(*next)) return PressMintButton();
    FocusManager::Instance().GoTo(next);
    return true;
}

void Steering::GoOn(bool forwards) {
    const bool isFirst = !std::exchange(usesKeys_, true) && InputTypeHelper::Instance().IsPointerActive();
    const Surfaces surfaces(*window_);
    Stops stops = surfaces.Stops();
    if (stops.empty()) return;
    QQuickItem* selected = FocusManager::Instance().GetCurrentSelected();
    QQuickItem* mint = WhatCommits(surfaces);
    const bool hasChosen = hasPressed_ && selected && pressed_ == selected;
    hasPressed_ = false;
    if (forwards && hasChosen && mint && mint != selected) return FocusManager::Instance().GoTo(mint);

    if (!forwards) std::ranges::reverse(stops);
    auto next = std::ranges::find(stops, selected);
    QQuickItem* answer = FirstAnswer(stops, PanelInFront(surfaces));
    if (next == stops.end() || isFirst) return FocusManager::Instance().GoTo(answer ? answer : stops.front());
    // All hexes together are one stop: arrows lead around among them.
    const bool wasHex = IsHex(selected);
    do {
        if (++next == stops.end()) next = stops.begin();
    } while (wasHex && IsHex(*next) && *next != selected);
    movedAt_ = FrameLoop::Instance().Now();
    FocusManager::Instance().GoTo(*next);
}

bool Steering::UseArrow(QKeyEvent& event) {
    const auto arrow = DirectionOfArrow.find(event.key());
    if (arrow == DirectionOfArrow.end()) return false;
    QQuickItem* selected = FocusManager::Instance().GetCurrentSelected();
    const bool isStick = !InputTypeHelper::Instance().IsPointerActive();
    // What a field has no use for does nothing.
    if (Gate::IsWriting() && !FocusManager::IsPush(event)) return true;
    if (isStick || !frame_.IsShown() || IsFramed(selected) || IsHex(selected) || Modal::Around(selected)) {
        const auto* selectable = ControllerSelectable::Around(selected);
        const QPointF upwards(arrow->second.x(), -arrow->second.y());
        if (event.type() == QEvent::KeyRelease) return false;
        if (selectable && selectable->GetSelectable(AngularRange::AngleOf(upwards))) return false;
        return Go(arrow->second), true;
    }
    QQuickItem* board = Scene::Instance().Find("Board");
    if (board && board != selected) QCoreApplication::sendEvent(board, &event);
    return board;
}

bool Steering::UseEnter(const QKeyEvent& event) {
    const bool isStick = !InputTypeHelper::Instance().IsPointerActive();
    const bool isEnter = event.key() == Qt::Key_Return || event.key() == Qt::Key_Enter;
    const bool isPress = isEnter || (isStick && event.key() == Qt::Key_Space && !Gate::IsWriting());
    if (!isPress || event.type() != QEvent::KeyPress || event.isAutoRepeat()) return false;
    if (!frame_.IsShown() || Gate::Dialog() || IsFramed(FocusManager::Instance().GetCurrentSelected())) return false;
    if (!isStick && PressMintButton()) return true;
    // What has been chosen may not be possible. Then they see the way back, and take it if there is no other.
    const Stops stops = Surfaces(*window_).Stops();
    const auto back = std::ranges::find(stops, "Cancel", &QQuickItem::objectName);
    if (back == stops.end()) return false;
    FocusManager::Instance().GoTo(*back);
    if (std::ranges::count_if(stops, IsInBar) == 1) FocusManager::Instance().Press();
    return true;
}

void Steering::Go(QPointF direction) {
    hasPressed_ = false;
    const Surfaces surfaces(*window_);
    const Stops stops = surfaces.Stops();
    const QQuickItem* selected = FocusManager::Instance().GetCurrentSelected();
    const bool isThere = std::ranges::count(stops, selected) > 0;
    const Modal* panel = PanelInFront(surfaces);
    QQuickItem* next = isThere ? Next(stops, panel, *selected, direction) : FirstAnswer(stops, panel);
    // Below the last field lie the buttons, and whoever has written means the mint one.
    QQuickItem* mint = isThere && direction.y() > 0 && Gate::IsWriting() ? MintButton(stops, panel) : nullptr;
    if (mint && next && MiddleOf(*mint).y() == MiddleOf(*next).y()) next = mint;
    if (!next && !isThere && !stops.empty()) next = stops.front();
    if (isThere) movedAt_ = FrameLoop::Instance().Now();
    if (next) FocusManager::Instance().GoTo(next);
}

}  // namespace ulvar
