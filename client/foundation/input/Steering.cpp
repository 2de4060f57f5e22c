#include "client/foundation/input/Steering.h"

#include "client/core/Guard.h"
#include "client/foundation/input/Answers.h"
#include "client/foundation/input/InputTypeHelper.h"
#include "client/foundation/input/Ways.h"
#include "client/ports/foundation/Media.h"
#include "client/ports/game/Keys.h"
#include "client/stage/FrameLoop.h"
#include "client/stage/Scene.h"

#include <QGuiApplication>
#include <QKeyEvent>
#include <algorithm>
#include <map>

namespace ulvar {

namespace {

/// Directions in the window, where down is positive.
const std::map<int, QPointF> DirectionOfArrow{
    {Qt::Key_Up, {0, -1}}, {Qt::Key_Left, {-1, 0}}, {Qt::Key_Down, {0, 1}}, {Qt::Key_Right, {1, 0}}};

/// The press of an arrow key that also has the exact direction of the stick.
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
bool IsPressing(const QKeyEvent& key) { return IsEnter(key) || key.key() == Qt::Key_Space; }

/// Whether the item lies in an open popup, such as a drop-down list, or has one open.
bool IsInOpenList(const QQuickItem& selected) {
    const auto* list = selected.property("popup").value<QObject*>();
    if (list && list->property("visible").toBool()) return true;
    for (const QQuickItem* item = &selected; item; item = item->parentItem()) {
        if (item->inherits("QQuickPopupItem")) return true;
    }
    return false;
}

/// Whether an up or down arrow is pressed on a closed drop-down list, which would change its value.
bool IsPastClosedList(const QKeyEvent& press, const QQuickItem* selected) {
    const bool isPast = press.key() == Qt::Key_Up || press.key() == Qt::Key_Down;
    return isPast && selected && selected->inherits("QQuickComboBox") && !IsInOpenList(*selected);
}

/// Whether an arrow is pressed on a text that can only be read, where it would move an invisible cursor.
bool IsForReadWords(const QKeyEvent& press, const QQuickItem* selected) {
    return selected && selected->inherits("QQuickTextInput") && !TakesWords(*selected) && !press.modifiers() &&
           DirectionOfArrow.contains(press.key());
}

/// Turns off the arrow keys of the lists around the item. They would start from a list's current row, not from the
/// item.
void LetArrowsGoOnFrom(const QQuickItem& selected) {
    if (IsInOpenList(selected)) return;
    for (QQuickItem* item = selected.parentItem(); item; item = item->parentItem()) {
        if (item->inherits("QQuickItemView")) item->setProperty("keyNavigationEnabled", false);
    }
}

bool IsFramed(const QQuickItem* selected) { return selected && selected->property("visualFocus").toBool(); }

/// The item's place for NextPlace. It is as wide as the row for which the item stands. A switch is only as wide as its
/// indicator, which has the frame.
Place PlaceOf(const QQuickItem& stop) {
    const auto roomOf = [](const QQuickItem& item) { return item.mapRectToScene({{}, item.size()}); };
    Place place{roomOf(stop), {}};
    const ControllerSelectable* selectable = ControllerSelectable::Of(stop);
    const QQuickItem* row = selectable ? selectable->Row : nullptr;
    if (const QQuickItem* wide = row ? row : stop.property("indicator").value<QQuickItem*>()) {
        place.Room.setLeft(roomOf(*wide).left());
        place.Room.setRight(roomOf(*wide).right());
    }
    for (const QQuickItem* around = stop.parentItem(); around; around = around->parentItem()) {
        const ControllerSelectable* own = ControllerSelectable::Of(*around);
        const bool isPanel = dynamic_cast<const Modal*>(around) && !around->property("surroundsBoard").toBool();
        if (around->inherits("QQuickFlickable") || (own && own->IsGroup) || isPanel)
            place.Frames.push_back({around, roomOf(*around), own && own->IsMap});
    }
    return place;
}

QQuickItem* Next(std::vector<QQuickItem*> stops, const QQuickItem& from, QPointF direction) {
    std::erase(stops, &from);
    std::vector<Place> places;
    for (const QQuickItem* stop : stops) places.push_back(PlaceOf(*stop));
    const int next = NextPlace(places, PlaceOf(from), direction);
    return next < 0 ? nullptr : stops[next];
}

/// The item that gets the focus instead of `next`: on the way into a row of tabs or a page's column, the open entry, and
/// on the way into the action bar, no button that takes something back.
QQuickItem* EntryOf(const std::vector<QQuickItem*>& stops, QQuickItem* next, const QQuickItem& from,
                    QPointF direction) {
    const ControllerSelectable* group = next ? ControllerSelectable::GroupAround(*next) : nullptr;
    // On the way back into a panel, the player may want something else than what is chosen there.
    const bool isPanel = group && dynamic_cast<const Modal*>(group->Item());
    if (!group || group->IsMap || isPanel || group == ControllerSelectable::GroupAround(from)) return next;
    const auto takesBack = [](const QQuickItem* stop) { return stop->property("takesBack").toBool(); };
    if (!takesBack(next)) return ControllerSelectable::OpenBeside(next, stops);
    std::vector<QQuickItem*> others = stops;
    std::erase_if(others, [&](const QQuickItem* stop) {
        return takesBack(stop) || group != ControllerSelectable::GroupAround(*stop);
    });
    QQuickItem* other = Next(others, from, direction);
    return other ? other : next;
}

/// Whether the focus is on a panel of the game itself, which has just opened and gives it to an item by itself.
bool IsOnOpeningPanel(QQuickItem* selected) {
    return Modal::AwaitingItems(selected) && ports::GameKeys::OnScreen() && InputTypeHelper::Instance().IsLeading();
}

/// Whether both items lie on the same map. The Tab key leaves a map at once.
bool AreOnOneMap(const QQuickItem& one, const QQuickItem& other) {
    const ControllerSelectable* group = ControllerSelectable::GroupAround(one);
    return group && group->IsMap && group == ControllerSelectable::GroupAround(other);
}

/// The item that gets the focus instead of `next`, when an arrow would leave a zoomed map for what stands beside it:
/// the next hex that way, which may lie beyond the edge. The map then moves.
QQuickItem* StayOnMap(std::vector<QQuickItem*> stops, QQuickItem* next, const QQuickItem& from, QPointF direction) {
    std::erase_if(stops, [&](const QQuickItem* stop) { return !AreOnOneMap(from, *stop); });
    const bool isZoomed = std::ranges::any_of(stops, [](const QQuickItem* hex) { return IsScrolledAway(*hex); });
    QQuickItem* hex = isZoomed ? Next(stops, from, direction) : nullptr;
    if (!hex) return next;
    const QQuickItem& map = *ControllerSelectable::GroupAround(from)->Item();
    return map.contains(map.mapFromScene(MiddleOf(*next))) ? next : hex;
}

/// The item that follows a chosen planet or tile: the mint button, or the first of several ways to pay. Null when there
/// is none.
QQuickItem* NextOfChosen(const QQuickItem& selected, const Answers& answers) {
    const ControllerSelectable* own = ControllerSelectable::Of(selected);
    const ports::GameKeys* game = ports::GameKeys::OnScreen();
    if (!own || !own->IsChosen || !game || Gate::Dialog()) return nullptr;
    if (game->IsSelecting()) return answers.AfterChoice();
    // Panels beside the board have a mint button of their own.
    QQuickItem* mint = answers.Commit();
    const Modal* panel = Modal::Around(&selected);
    return panel && panel->isAncestorOf(mint) ? mint : nullptr;
}

}  // namespace

Steering::Steering()
    : focus_(FocusManager::Instance()),
      window_(Scene::Instance().Window()),
      gate_(window_, focus_),
      fingertip_(window_) {
    FrameLoop::Instance().EveryFrame(FrameStage::Update, this, [this](double seconds) { Update(seconds); });
    connect(&InputTypeHelper::Instance(), &InputTypeHelper::usesPadChanged, this,
            [this] { isBlind_ = !IsFramed(focus_.GetCurrentSelected()); });
    // The application's event filters get events before the window's.
    qGuiApp->installEventFilter(this);
    connect(&window_, &QQuickWindow::activeFocusItemChanged, this, [this] { Guard("focus", [this] { ShowFocus(); }); });
}

void Steering::Update(double seconds) {
    // A press is meant for what had the focus in the last frame.
    if (InputTypeHelper::Instance().UsesPad()) {
        focus_.FollowRequests();
        ReadPad(seconds);
    }
    gate_.Update();
}

void Steering::ShowFocus() {
    QQuickItem* selected = window_.activeFocusItem();
    if (!selected || !InputTypeHelper::Instance().IsLeading()) return;
    if (selected->property("focusReason").isValid()) selected->setProperty("focusReason", Qt::TabFocusReason);
    scroller_.ScrollTo(*selected);
}

// A gamepad

void Steering::ReadPad(double seconds) {
    const Gamepad& pad = InputTypeHelper::Instance().Pad();
    if (pad.IsPressed()) gate_.FinishWord();
    QQuickItem* selected = focus_.GetCurrentSelected();
    const ControllerSelectable* own = selected ? ControllerSelectable::Of(*selected) : nullptr;
    if (own) scroller_.Push(*selected, own->ScrollSpeed * seconds * pad.Stick);
    const auto isHeard = [&](ControllerSelectable::Signal signal) {
        return ControllerSelectable::Tell(selected, signal);
    };
    if (pad.WentDown(Gamepad::Button::X) && !isHeard(&ControllerSelectable::xPressed)) {
        QQuickItem* mint = Answers(Surfaces(window_)).Commit();
        if (mint) Press(*mint, {QEvent::KeyPress, Qt::Key_Space, {}});
    }
    if (pad.WentDown(Gamepad::Button::Y)) isHeard(&ControllerSelectable::yPressed);

    // On the stick, up is positive.
    if (IsNextPush(pad)) Send(StickPush({pad.Stick.x(), -pad.Stick.y()}));
    // If no item had a frame, the first press of A only shows which item has the focus.
    const bool isUnseen = isBlind_ && selected && (own || selected->inherits("QQuickAbstractButton"));
    if (pad.WentDown(Gamepad::Button::A) && !isUnseen) Send({QEvent::KeyPress, Qt::Key_Space, {}});
    isBlind_ = false;
    if (pad.WentDown(Gamepad::Button::B)) Send({QEvent::KeyPress, Qt::Key_Escape, {}});
}

/// Whether the stick moves the focus in this frame: once for each push, and repeatedly while it is held.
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
    QCoreApplication::sendEvent(&window_, &press);
    QKeyEvent release(QEvent::KeyRelease, press.key(), {});
    QCoreApplication::sendEvent(&window_, &release);
}

// Keys

bool Steering::eventFilter(QObject* object, QEvent* event) {
    // Qt offers the wheel to all items below the pointer, from front to back, until one accepts it.
    if (event->type() == QEvent::Wheel) return scroller_.TakeWheel(*object, static_cast<QWheelEvent&>(*event));
    const bool isPress = event->type() == QEvent::KeyPress;
    if (!isPress && event->type() != QEvent::KeyRelease) return false;
    bool isUsed = false;
    Guard("a key", [&] {
        auto& key = static_cast<QKeyEvent&>(*event);
        // A drop-down list would choose as soon as the key that has opened it goes up.
        if (object == &window_) isUsed = isPress ? Take(key) : IsPressing(key);
        if (object == window_.contentItem()) isUsed = TakeUnused(key);
        if (object == &window_ && !isPress)
            released_ = {key.nativeScanCode(), key.timestamp(), FrameLoop::Instance().Now()};
    });
    return isUsed;
}

bool Steering::IsRepeat(const QKeyEvent& press) const {
    // On a busy machine Qt doesn't mark every repeat. X11 gives a repeat the time of the release that it sends before.
    // Some input methods pass keys on without a time. There, a repeat comes sooner than anybody can press a key again.
    constexpr double SecondsToPressAgain = 0.03;
    const bool isAtOnce = press.timestamp() != 0
                              ? press.timestamp() == released_.Time
                              : FrameLoop::Instance().Now() - released_.HeardAt < SecondsToPressAgain;
    const bool isUnmarked = press.nativeScanCode() != 0 && press.nativeScanCode() == released_.ScanCode && isAtOnce;
    return press.isAutoRepeat() || isUnmarked;
}

bool Steering::GoesOn(const QKeyEvent& repeat) const {
    const int key = repeat.key();
    const bool moves = DirectionOfArrow.contains(key) || key == Qt::Key_Tab || key == Qt::Key_Backtab;
    const bool writes =
        pressedIn_ && pressedIn_ == window_.activeFocusItem() && !IsEnter(repeat) && key != Qt::Key_Escape;
    return moves || writes;
}

bool Steering::Take(QKeyEvent& press) {
    if (IsRepeat(press) && !GoesOn(press)) return true;
    if (!gate_.Admit(press)) return true;
    Q_EMIT InputTypeHelper::Instance().pressed();
    pressedIn_ = Gate::IsWriting() ? window_.activeFocusItem() : nullptr;
    if (press.key() == Qt::Key_Tab || press.key() == Qt::Key_Backtab)
        return GoToNextStop(press.key() == Qt::Key_Tab), true;
    if (IsPressing(press) && !Gate::IsWriting()) return TakePress(press), true;

    const QQuickItem* selected = focus_.GetCurrentSelected();
    if (selected && DirectionOfArrow.contains(press.key())) LetArrowsGoOnFrom(*selected);
    return (IsPastClosedList(press, selected) || IsForReadWords(press, selected)) && (TakeUnused(press), true);
}

bool Steering::TakeUnused(QKeyEvent& key) {
    const auto isOfGame = [&] { return ports::GameKeys::IsThere() && ports::GameKeys::Instance().Hear(key); };
    if (key.type() == QEvent::KeyRelease) return isOfGame();
    // A text field has used Enter already.
    if (IsEnter(key)) return true;
    const bool isSpace = key.key() == Qt::Key_Space;
    if (isSpace && ControllerSelectable::Tell(focus_.GetCurrentSelected(), &ControllerSelectable::submitted))
        return true;
    if (key.key() != Qt::Key_Escape) return TakeArrow(key) || isOfGame();
    const bool goesBack = isOfGame() || Cancel();
    // The key sounds like the buttons that lead back.
    if (goesBack) ports::SoundManager::Instance().Play("Click");
    return goesBack;
}

bool Steering::TakeArrow(const QKeyEvent& press) {
    const auto arrow = DirectionOfArrow.find(press.key());
    if (arrow == DirectionOfArrow.end()) return false;
    const auto* push = dynamic_cast<const StickPush*>(&press);
    const QQuickItem* selected = focus_.GetCurrentSelected();
    const Modal* panel = Modal::Around(selected);
    // Left and right arrow keys don't leave a field that has text, even at the ends of a line. In notes and chats,
    // which the user goes on writing, neither do up and down.
    const bool isWriting = Gate::IsWriting();
    const bool hasWords = isWriting && !selected->property("text").toString().isEmpty();
    const bool goesOn = isWriting && ControllerSelectable::RoleOf(*selected) == ControllerSelectable::Asked;
    if (hasWords && !push && (goesOn || arrow->second.y() == 0)) return true;
    if (ports::GameKeys::OnScreen() && !InputTypeHelper::Instance().IsLeading() && !isWriting &&
        !(panel && panel->IsOpen()))
        return false;
    Lead(push ? push->Direction : arrow->second);
    return true;
}

void Steering::TakePress(QKeyEvent& press) {
    QQuickItem* selected = focus_.GetCurrentSelected();
    const bool isLeading = InputTypeHelper::Instance().IsLeading();
    const bool isSeen = isLeading || IsFramed(selected);
    const ports::GameKeys* game = ports::GameKeys::OnScreen();
    // Whoever types a space beside open notes means a word, wherever the frame is.
    if (game && game->IsForWords() && (press.text() == " " || !isSeen)) return;
    const Surfaces surfaces(window_);
    const Answers answers(surfaces);
    const bool isMeant = isSeen || !IsEnter(press) || (selected && IsInOpenList(*selected));
    if (selected && !dynamic_cast<Modal*>(selected) && isMeant) {
        QQuickItem* next = NextOfChosen(*selected, answers);
        const bool isWay = next && ControllerSelectable::RoleOf(*next) != ControllerSelectable::Commits;
        return isWay ? focus_.GoTo(next) : Press(next ? *next : *selected, press);
    }
    QQuickItem* mint = isLeading || !IsEnter(press) ? nullptr : answers.Commit();
    if (mint) return Press(*mint, press);
    if (IsOnOpeningPanel(selected) || (!isLeading && !IsEnter(press))) return;
    if (QQuickItem* start = focus_.FindStart(surfaces)) focus_.GoTo(start);
}

void Steering::Press(QQuickItem& item, const QKeyEvent& cause) {
    if (!gate_.NotePress(cause, &item)) return;
    // A press on an item with a frame shows that the user steers by keys.
    if (IsFramed(&item)) InputTypeHelper::Instance().TakeKeys();
    // Buttons react only to the space bar. The mint button gets it without the focus, which stays on the chosen item.
    const QPointer<QQuickItem> pressed(&item);
    for (const QEvent::Type type : {QEvent::KeyPress, QEvent::KeyRelease}) {
        QKeyEvent key(type, Qt::Key_Space, {});
        if (pressed) QCoreApplication::sendEvent(pressed, &key);
        if (!key.isAccepted()) TakeUnused(key);
    }
}

/// Offers Escape to the item with the focus, to the items around it, then to the open dialog or, outside a game, to the
/// front modal.
bool Steering::Cancel() {
    for (QQuickItem* item = focus_.GetCurrentSelected(); item; item = item->parentItem()) {
        if (ControllerSelectable::Cancel(*item)) return true;
        if (auto* modal = dynamic_cast<Modal*>(item); modal && modal->Cancel()) return true;
    }
    Modal* front = Gate::Dialog();
    if (!front && !ports::GameKeys::OnScreen()) {
        const Surfaces surfaces(window_);
        if (!surfaces.Open().empty()) front = surfaces.Open().front();
    }
    return front && front->Cancel();
}

// Moving the focus

void Steering::Lead(QPointF direction) {
    QQuickItem* selected = focus_.GetCurrentSelected();
    const ControllerSelectable* own = selected ? ControllerSelectable::Of(*selected) : nullptr;
    const double angle = AngularRange::AngleOf({direction.x(), -direction.y()});
    QQuickItem* next = own ? own->GetSelectable(angle) : nullptr;
    scroller_.Finish();
    const std::vector<QQuickItem*> stops = Surfaces(window_).Stops();
    if (!std::ranges::count(stops, selected)) return next ? focus_.LeadTo(next) : Begin();

    const QPointF arrow = DirectionOfArrow.at(StickPush::ArrowFor(direction));
    if (!next) next = EntryOf(stops, Next(stops, *selected, arrow), *selected, arrow);
    next = StayOnMap(stops, next, *selected, arrow);
    if (!scroller_.ScrollHalfPage(*selected, arrow, next) && next) focus_.LeadTo(next);
}

void Steering::GoToNextStop(bool forwards) {
    std::vector<QQuickItem*> stops = Surfaces(window_).Stops();
    QQuickItem* selected = focus_.GetCurrentSelected();
    if (!forwards) std::ranges::reverse(stops);
    auto next = std::ranges::find(stops, selected);
    if (next == stops.end()) return Begin();
    do {
        if (++next == stops.end()) next = stops.begin();
    } while (AreOnOneMap(*selected, **next) && *next != selected);
    focus_.LeadTo(*next);
}

void Steering::Begin() {
    if (IsOnOpeningPanel(focus_.GetCurrentSelected())) return;
    const Surfaces surfaces(window_);
    const std::vector<QQuickItem*> stops = surfaces.Stops();
    QQuickItem* start = focus_.FindStart(surfaces);
    if (!start && !stops.empty()) start = stops.front();
    if (start) focus_.LeadTo(start);
}

}  // namespace ulvar
