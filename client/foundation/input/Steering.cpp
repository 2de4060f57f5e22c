#include "client/foundation/input/Steering.h"

#include "client/core/Guard.h"
#include "client/foundation/input/Answers.h"
#include "client/foundation/input/InputTypeHelper.h"
#include "client/foundation/input/Ways.h"
#include "client/ports/game/Keys.h"
#include "client/stage/FrameLoop.h"
#include "client/stage/Scene.h"

#include <QtQuick/private/qquickwindow_p.h>
#include <QGuiApplication>
#include <QKeyEvent>
#include <algorithm>
#include <map>

namespace ulvar {

namespace {

constexpr double SecondsBetweenQuestions = 0.1;

/// On the screen, down is positive.
const std::map<int, QPointF> DirectionOfArrow{
    {Qt::Key_Up, {0, -1}}, {Qt::Key_Left, {-1, 0}}, {Qt::Key_Down, {0, 1}}, {Qt::Key_Right, {1, 0}}};

/// An arrow key that knows better.
struct StickPush : QKeyEvent {
    explicit StickPush(QPointF direction) : QKeyEvent(KeyPress, ArrowFor(direction), {}), Direction(direction) {}
    static int ArrowFor(QPointF direction) {
        return std::ranges::max_element(DirectionOfArrow, {},
                                        [=](const auto& arrow) { return QPointF::dotProduct(arrow.second, direction); })
            ->first;
    }
    QPointF Direction;
};

bool IsEnter(const QKeyEvent& key) { return key.key() == Qt::Key_Return || key.key() == Qt::Key_Enter; }

/// With arrows people go past a closed list, and Enter opens it. It would only know the space bar, and change at once.
bool IsForClosedList(const QKeyEvent& press, const QQuickItem* selected) {
    const bool isFor = IsEnter(press) || press.key() == Qt::Key_Up || press.key() == Qt::Key_Down;
    if (!isFor || !selected || !selected->inherits("QQuickComboBox")) return false;
    return !selected->property("popup").value<QObject*>()->property("visible").toBool();
}

/// Arrows lead past words that can only be read. They would move a cursor there that nobody sees.
bool IsForReadWords(const QKeyEvent& press, const QQuickItem* selected) {
    return selected && selected->inherits("QQuickTextInput") && !TakesWords(*selected) && !press.modifiers() &&
           DirectionOfArrow.contains(press.key());
}

/// With arrows a list would go on from a row of its own, and not from where people are. Only menus lead by themselves.
void LetArrowsGoOnFrom(const QQuickItem& selected) {
    std::vector<QQuickItem*> lists;
    for (QQuickItem* item = selected.parentItem(); item; item = item->parentItem()) {
        if (item->inherits("QQuickPopupItem")) return;
        if (item->inherits("QQuickItemView")) lists.push_back(item);
    }
    for (QQuickItem* list : lists) list->setProperty("keyNavigationEnabled", false);
}

/// It only says why nothing can be done with it.
bool IsOff(const QQuickItem* stop) { return stop && stop->property("explains").toBool(); }

bool IsFramed(const QQuickItem* selected) { return selected && selected->property("visualFocus").toBool(); }

/// The game on screen; null when there is none.
const ports::GameKeys* Game() {
    return ports::GameKeys::IsThere() && ports::GameKeys::Instance().IsShown() ? &ports::GameKeys::Instance() : nullptr;
}

/// With what holds it together with its neighbours. The frame of a switch lies only around the end of its line.
Place PlaceOf(const QQuickItem& stop) {
    const auto roomOf = [](const QQuickItem& item) { return item.mapRectToScene({{}, item.size()}); };
    const bool isAside = ControllerSelectable::RoleOf(stop) == ControllerSelectable::Beside;
    Place place{roomOf(stop), {}, isAside};
    if (const auto* framed = stop.property("indicator").value<QQuickItem*>()) {
        place.Room.setLeft(roomOf(*framed).left());
        place.Room.setRight(roomOf(*framed).right());
    }
    for (const QQuickItem* around = stop.parentItem(); around; around = around->parentItem()) {
        const ControllerSelectable* own = ControllerSelectable::Of(*around);
        const bool isMap = own && own->IsMap;
        const bool clips = isMap || around->inherits("QQuickFlickable");
        if (clips || (own && own->IsGroup) || Modal::Around(around) == around)
            place.Frames.push_back({around, clips ? roomOf(*around) : QRectF(), isMap});
    }
    return place;
}

QQuickItem* Next(std::vector<QQuickItem*> stops, QQuickItem& from, QPointF direction) {
    std::erase(stops, &from);
    std::vector<Place> places;
    for (const QQuickItem* stop : stops) places.push_back(PlaceOf(*stop));
    const int next = NextPlace(places, PlaceOf(from), direction);
    return next < 0 ? nullptr : stops[next];
}

/// People come into a row of tabs, or into a page's column, at the entry that is open.
QQuickItem* EntryOf(const std::vector<QQuickItem*>& stops, QQuickItem* next, const QQuickItem& from) {
    const bool isThere = next && ControllerSelectable::GroupAround(*next) == ControllerSelectable::GroupAround(from);
    return isThere ? next : ControllerSelectable::OpenBeside(next, stops);
}

/// Neither has a bar or a panel of its own.
bool AreTogether(const QQuickItem& one, const QQuickItem& other) {
    return ControllerSelectable::GroupAround(one) == ControllerSelectable::GroupAround(other) &&
           Modal::Around(&one) == Modal::Around(&other);
}

/// The Tab key leaves all hexes at once.
bool AreOnOneMap(const QQuickItem& one, const QQuickItem& other) {
    const ControllerSelectable* group = ControllerSelectable::GroupAround(one);
    return group && group->IsMap && group == ControllerSelectable::GroupAround(other);
}

}  // namespace

Steering::Steering() : focus_(FocusManager::Instance()) {
    FrameLoop::Instance().EveryFrame(FrameStage::Update, this, [this](double seconds) { Update(seconds); });
    connect(&InputTypeHelper::Instance(), &InputTypeHelper::pointerActiveChanged, this,
            [this] { isBlind_ = !IsFramed(focus_.GetCurrentSelected()); });
    connect(&InputTypeHelper::Instance(), &InputTypeHelper::pressed, this,
            [this](bool byPointer) { isPressing_ = isPressing_ && !byPointer; });
    if (!Scene::InstanceOrNull()) return;
    window_ = &Scene::Instance().Window();
    // It comes before all who listen to the window.
    qGuiApp->installEventFilter(this);
    gate_.emplace(*window_, focus_);
    fingertip_.emplace(*window_);
    connect(window_, &QQuickWindow::activeFocusItemChanged, this, [this] { Guard("focus", [this] { ShowFocus(); }); });
}

void Steering::Update(double seconds) {
    if (gate_) gate_->Update();
    if (!InputTypeHelper::Instance().IsPointerActive()) {
        focus_.FollowRequests();
        ReadPad(seconds);
    }
    if (Game() && InputTypeHelper::Instance().IsLeading()) FollowQuestion();
    NoteAim();
}

/// Those who use no pointer see where they are, however they came there.
void Steering::ShowFocus() {
    QQuickItem* selected = window_->activeFocusItem();
    if (!selected || !InputTypeHelper::Instance().IsLeading()) return;
    if (selected->property("focusReason").isValid()) selected->setProperty("focusReason", Qt::TabFocusReason);
    scroller_.ScrollTo(*selected);
}

// A controller

void Steering::ReadPad(double seconds) {
    const Gamepad& pad = InputTypeHelper::Instance().Pad();
    QQuickItem* selected = focus_.GetCurrentSelected();
    const ControllerSelectable* own = selected ? ControllerSelectable::Of(*selected) : nullptr;
    if (own) scroller_.Push(*selected, own->ScrollSpeed * seconds * pad.Stick);
    const auto isHeard = [&](ControllerSelectable::Signal signal) {
        return ControllerSelectable::Tell(selected, signal);
    };
    if (pad.WentDown(Gamepad::Button::X) && !isHeard(&ControllerSelectable::xPressed)) PressMintButton();
    if (pad.WentDown(Gamepad::Button::Y)) isHeard(&ControllerSelectable::yPressed);

    // Up is positive there.
    if (IsNextPush(pad)) Send(StickPush({pad.Stick.x(), -pad.Stick.y()}));
    // The first press only shows what it would choose.
    const bool isUnseen = isBlind_ && selected && (own || selected->inherits("QQuickAbstractButton"));
    if (pad.WentDown(Gamepad::Button::A) && !isUnseen) Press();
    isBlind_ = false;
    if (pad.WentDown(Gamepad::Button::B)) Send({QEvent::KeyPress, Qt::Key_Escape, {}});
}

/// A push counts once, and over and over when it is held.
bool Steering::IsNextPush(const Gamepad& pad) {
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

void Steering::Send(QKeyEvent&& press) {
    if (!window_) {
        TakeUnused(press);
        return;
    }
    QCoreApplication::sendEvent(window_, &press);
    QKeyEvent release(QEvent::KeyRelease, press.key(), {});
    QCoreApplication::sendEvent(window_, &release);
}

/// Buttons know only the space bar.
void Steering::Press() { Send({QEvent::KeyPress, Qt::Key_Space, {}}); }

// Keys

bool Steering::eventFilter(QObject* object, QEvent* event) {
    const bool isPress = event->type() == QEvent::KeyPress;
    if (!isPress && event->type() != QEvent::KeyRelease) return false;
    bool isUsed = false;
    Guard("a key", [&] {
        auto& key = static_cast<QKeyEvent&>(*event);
        if (object == window_) isUsed = isPress && Take(key);
        if (window_ && object == window_->contentItem()) isUsed = TakeUnused(key);
    });
    return isUsed;
}

bool Steering::Take(QKeyEvent& press) {
    if (!gate_->Admit(press)) return true;
    movedAt_ = -HUGE_VAL;
    if (press.key() == Qt::Key_Tab || press.key() == Qt::Key_Backtab) return GoOn(press.key() == Qt::Key_Tab), true;

    const QQuickItem* selected = focus_.GetCurrentSelected();
    if (selected && DirectionOfArrow.contains(press.key())) LetArrowsGoOnFrom(*selected);
    const bool isPressing = IsEnter(press) || press.key() == Qt::Key_Space;
    if (isPressing && IsTooEarly()) return true;
    isPressing_ = isPressing;
    if (isPressing && !Gate::IsWriting()) {
        // Whoever answers a panel by keys, or presses what has a frame, goes on by keys.
        if (IsFramed(selected) || Answers(Surfaces(*window_)).PanelInFront()) TakeKeys();
        hasPressed_ = false;
        if (!press.isAutoRepeat() && GoOnFromChosen(selected)) return true;
        pressed_ = const_cast<QQuickItem*>(selected);
        // After a hint they go on where they were.
        hasPressed_ = !Gate::Dialog();
    }
    return (IsForClosedList(press, selected) || IsForReadWords(press, selected)) && (TakeUnused(press), true);
}

bool Steering::TakeUnused(QKeyEvent& key) {
    const auto isOfGame = [&] { return ports::GameKeys::IsThere() && ports::GameKeys::Instance().Hear(key); };
    if (key.type() == QEvent::KeyRelease) return isOfGame();
    if (gate_ && gate_->IsSpent(key)) return true;
    if (TakeArrow(key) || TakeEnter(key) || isOfGame()) return true;
    if (IsEnter(key)) return Begin(false), true;
    return key.key() == Qt::Key_Escape && Cancel();
}

Steering::Aim Steering::FindAim() const {
    const ports::GameKeys* game = Game();
    return game ? Aim{focus_.GetCurrentSelected(), game->Question(), game->IsSelecting()} : Aim();
}

void Steering::NoteAim() {
    const Aim aim = FindAim();
    if (std::exchange(aim_, aim) != aim && isPressing_) {
        cameAt_ = FrameLoop::Instance().Now();
        deafUntil_ = cameAt_ + Gate::SecondsToNotice;
    }
}

double Steering::SecondsToWait() const {
    return isPressing_ ? std::max(0.0, deafUntil_ - FrameLoop::Instance().Now()) : 0;
}

bool Steering::IsTooEarly() {
    NoteAim();
    const double now = FrameLoop::Instance().Now();
    if (!isPressing_ || Gate::IsWriting() || now >= deafUntil_) return false;
    // Or whoever presses again and again would play on without looking. But at last they mean it.
    constexpr double MostSeconds = 1.5;
    deafUntil_ = std::min(now + Gate::SecondsToNotice, cameAt_ + MostSeconds);
    return true;
}

bool Steering::TakeArrow(const QKeyEvent& press) {
    const auto arrow = DirectionOfArrow.find(press.key());
    if (arrow == DirectionOfArrow.end()) return false;
    const auto* push = dynamic_cast<const StickPush*>(&press);
    const QQuickItem* selected = focus_.GetCurrentSelected();
    // At the ends of a line people stay where they write.
    const bool isWriting = Gate::IsWriting();
    const bool hasWords = isWriting && !selected->property("text").toString().isEmpty();
    if (hasWords && !push && arrow->second.y() == 0) return true;
    if (Game() && !InputTypeHelper::Instance().IsLeading() && !isWriting && !Modal::Around(selected)) return false;
    Lead(push ? push->Direction : arrow->second);
    return true;
}

bool Steering::TakeEnter(const QKeyEvent& press) {
    const bool isSpace = press.key() == Qt::Key_Space;
    if (!isSpace && !IsEnter(press)) return false;
    const QQuickItem* selected = focus_.GetCurrentSelected();
    if (isSpace) return ControllerSelectable::Tell(selected, &ControllerSelectable::submitted);
    if (press.isAutoRepeat()) return true;
    if (IsFramed(selected)) return Press(), true;
    if (ControllerSelectable::Tell(selected, &ControllerSelectable::submitted)) return true;
    // Whoever sees no frame means what is lit. But nobody says yes to a question that they haven't looked at, or ends
    // the turn from a panel where nothing can be chosen yet.
    const Modal* dialog = Gate::Dialog();
    const bool isLit = !dialog || dialog->KeepsKeys() || dialog->IsCommitFirst();
    if (!isLit || !window_) return false;
    const Answers answers{Surfaces(*window_)};
    const QQuickItem* mint = answers.Commit();
    const bool isOfPanel = !answers.PanelInFront() || Modal::Around(mint) == answers.PanelInFront();
    return isOfPanel && PressMintButton();
}

/// The chosen item has the first use for it, then whatever lies around that, then a hint beside which people write. In
/// the menu's bar people mean the page.
bool Steering::Cancel() {
    for (QQuickItem* item = focus_.GetCurrentSelected(); item; item = item->parentItem()) {
        if (ControllerSelectable::Cancel(*item)) return true;
        if (auto* modal = dynamic_cast<Modal*>(item); modal && modal->Cancel()) return true;
    }
    Modal* front = Gate::Dialog();
    if (!front && window_ && !Game()) {
        const Surfaces surfaces(*window_);
        if (!surfaces.Open().empty()) front = surfaces.Open().front();
    }
    return front && front->Cancel();
}

// Where they lead

void Steering::Lead(QPointF direction) {
    QQuickItem* selected = focus_.GetCurrentSelected();
    const ControllerSelectable* own = selected ? ControllerSelectable::Of(*selected) : nullptr;
    const double angle = AngularRange::AngleOf({direction.x(), -direction.y()});
    QQuickItem* next = own ? own->GetSelectable(angle) : nullptr;
    hasPressed_ = false;
    if (!window_) {
        if (next) focus_.MoveFocus(selected, next, own->Priority);
        return;
    }
    scroller_.Finish();
    const Surfaces surfaces(*window_);
    const std::vector<QQuickItem*> stops = surfaces.Stops();
    if (!std::ranges::count(stops, selected)) return next ? focus_.GoTo(next) : Begin();

    const QPointF arrow = DirectionOfArrow.at(StickPush::ArrowFor(direction));
    if (!next) next = NextOrBack(stops, *selected, arrow);
    // Below the last field lie the buttons, and whoever has written means the mint one.
    QQuickItem* mint = arrow.y() > 0 && Gate::IsWriting() ? Answers(surfaces).Commit() : nullptr;
    if (mint && next && MiddleOf(*mint).y() == MiddleOf(*next).y()) next = mint;
    if (scroller_.ShowMore(*selected, next, arrow) || !next) return;
    if (!AreTogether(*selected, *next)) wayOut_ = {selected, next, arrow};
    movedAt_ = FrameLoop::Instance().Now();
    focus_.GoTo(next);
}

QQuickItem* Steering::NextOrBack(const std::vector<QQuickItem*>& stops, QQuickItem& from, QPointF arrow) const {
    QQuickItem* next = Next(stops, from, arrow);
    const bool stays = next && AreTogether(from, *next);
    const bool isWayBack = !stays && wayOut_.To == &from && wayOut_.Arrow == -arrow;
    return isWayBack && std::ranges::count(stops, wayOut_.From.get()) ? wayOut_.From.get() : EntryOf(stops, next, from);
}

void Steering::GoOn(bool forwards) {
    const bool isFirst = !InputTypeHelper::Instance().IsLeading();
    const Surfaces surfaces(*window_);
    std::vector<QQuickItem*> stops = surfaces.Stops();
    QQuickItem* selected = focus_.GetCurrentSelected();
    const bool isAsked = Game() && !surfaces.Dialog();
    const bool hasChosen = std::exchange(hasPressed_, false) && selected && pressed_ == selected;
    QQuickItem* commits = isAsked && hasChosen && forwards ? WhatCommits(Answers(surfaces)) : nullptr;
    if (commits && commits != selected) return focus_.GoTo(commits);

    if (!forwards) std::ranges::reverse(stops);
    auto next = std::ranges::find(stops, selected);
    if (next == stops.end() || (isAsked && isFirst)) return Begin();
    do {
        if (++next == stops.end()) next = stops.begin();
    } while (AreOnOneMap(*selected, **next) && *next != selected);
    movedAt_ = FrameLoop::Instance().Now();
    focus_.GoTo(*next);
}

/// Whoever presses the chosen planet or tile once more means what the bar would do with it.
bool Steering::GoOnFromChosen(const QQuickItem* selected) {
    const ControllerSelectable* own = selected ? ControllerSelectable::Of(*selected) : nullptr;
    const ports::GameKeys* game = Game();
    if (!own || !own->IsChosen || !game || Gate::Dialog()) return false;
    QQuickItem* next = WhatCommits(Answers(Surfaces(*window_)));
    // Panels beside the board have a mint button of their own.
    const Modal* panel = Modal::Around(selected);
    if (!next || !(game->IsSelecting() || (panel && panel->isAncestorOf(next)))) return false;
    if (ControllerSelectable::RoleOf(*next) == ControllerSelectable::Commits) return PressMintButton();
    focus_.GoTo(next);
    return true;
}

/// Where they were, or else where the screen means them to begin.
void Steering::Begin(bool isSearching) {
    const Surfaces surfaces(*window_);
    const std::vector<QQuickItem*> stops = surfaces.Stops();
    const Answers answers(surfaces);
    const Modal* around = surfaces.Open().empty() ? nullptr : surfaces.Open().front();
    QQuickItem* first = Game() && !surfaces.Dialog() ? answers.First() : nullptr;
    if (!first && around) first = focus_.FindPlace(stops, around);
    if (!first && around) first = answers.FirstOn(*around);
    if (!first && !stops.empty() && (isSearching || !Game())) first = stops.front();
    if (first) focus_.GoTo(first);
}

/// The mint button, or the first of several ways to pay; null when there is neither.
QQuickItem* Steering::WhatCommits(const Answers& answers) {
    QQuickItem* mint = answers.Commit();
    const ports::GameKeys* game = Game();
    return mint || !game || !game->IsSelecting() ? mint : answers.FirstInBar();
}

bool Steering::PressMintButton() {
    QQuickItem* mint = window_ ? Answers(Surfaces(*window_)).Commit() : nullptr;
    if (!mint) return false;
    InputTypeHelper::Instance().IsLeading() ? focus_.GoTo(mint) : mint->forceActiveFocus();
    // It is still the same press.
    isPressing_ = false;
    Press();
    return true;
}

// What a game asks

/// They know what is asked at that moment, and are where they want to be.
void Steering::TakeKeys() {
    if (InputTypeHelper::Instance().IsLeading()) return;
    if (const ports::GameKeys* game = Game())
        situation_ = {game->Question(), Answers(Surfaces(*window_)).PanelInFront()};
    InputTypeHelper::Instance().TakeKeys();
}

void Steering::FollowQuestion() {
    const double now = FrameLoop::Instance().Now();
    if (now < nextLook_) return;
    nextLook_ = now + SecondsBetweenQuestions;

    const ports::GameKeys& game = *Game();
    const QString question = game.Question();
    // The hexes that answer a question have their places once the board is laid out.
    if (situation_.Question != question) QQuickWindowPrivate::get(window_)->polishItems();
    const Surfaces surfaces(*window_);
    // Nothing else can be answered before it.
    if (surfaces.Dialog()) return;
    const Answers answers(surfaces);
    const Situation situation{question, answers.PanelInFront()};
    // They are where they were before the panel.
    if (!situation.Panel && situation_.Question == question) situation_.Panel = nullptr;
    bool isNew = situation_ != situation;
    QQuickItem* selected = focus_.GetCurrentSelected();
    // What was switched off below the frame is as good as gone. Whoever goes to something that is off stays there.
    if (seen_ != selected) isOffByChoice_ = IsOff(selected);
    seen_ = selected;
    const bool isSwitchedOff = IsOff(selected) && !isOffByChoice_;
    const bool isThere = !isSwitchedOff && std::ranges::count(surfaces.Stops(), selected) > 0;
    // The frame belongs to whoever has just moved it, although a question came at that moment.
    if (isNew && isThere && now - movedAt_ < Gate::SecondsToNotice) {
        situation_ = situation;
        isNew = false;
    }
    // A cross is no place to begin. The focus falls on it when what they have pressed has gone, or when a panel opens
    // before it has anything else to offer.
    const auto isCross = [&](const QQuickItem* item) {
        return item && situation.Panel && situation.Panel->isAncestorOf(item) &&
               ControllerSelectable::RoleOf(*item) == ControllerSelectable::Beside;
    };
    const bool hasFallen = hasPressed_ && isThere && selected != pressed_ && isCross(selected);
    if (Gate::IsWriting() || (!isNew && isThere && !hasFallen)) return;

    // What was chosen waits for the button that commits it, or has given its place to that.
    const bool hasChosen = game.IsSelecting() || (!isNew && hasPressed_);
    QQuickItem* next = hasChosen ? answers.Commit() : nullptr;
    if (!next) next = focus_.FindPlace(surfaces.Stops(), situation.Panel);
    const bool isKnown = next && !isCross(next) && !IsOff(next);
    if (!isKnown) next = answers.First();
    const bool isAnswer = isKnown || (next && ControllerSelectable::RoleOf(*next) > ControllerSelectable::Beside);
    if (isAnswer || game.IsWaiting()) situation_ = situation;
    if (!isAnswer) return;
    if (next != selected) hasPressed_ = false;
    focus_.GoTo(next);
    seen_ = next;
    isOffByChoice_ = false;
}

}  // namespace ulvar
