#include "client/foundation/input/Gate.h"

#include "client/core/Guard.h"
#include "client/foundation/input/FocusManager.h"
#include "client/foundation/input/InputTypeHelper.h"
#include "client/ports/game/Keys.h"
#include "client/stage/FrameLoop.h"
#include "client/stage/Scene.h"

#include <QtQuick/private/qquickwindow_p.h>
#include <QGuiApplication>
#include <QInputMethod>
#include <QKeyEvent>
#include <QLineF>
#include <QStyleHints>
#include <algorithm>
#include <cmath>
#include <ranges>

namespace ulvar {

namespace {

/// How often Update looks where the focus belongs, besides when a modal opens or closes.
constexpr double SecondsUntilNextLook = 0.1;
/// How long a click may still be meant for the button that was clicked before in the same place.
constexpr double SecondsUntilSeen = 1.5;

constexpr std::array Modifiers{Qt::Key_Shift, Qt::Key_Control, Qt::Key_Alt, Qt::Key_AltGr, Qt::Key_Meta};
constexpr std::array Pressing{Qt::Key_Return, Qt::Key_Enter, Qt::Key_Space};
constexpr std::array Leading{Qt::Key_Tab, Qt::Key_Backtab, Qt::Key_Up, Qt::Key_Down, Qt::Key_Left, Qt::Key_Right};

bool IsIn(const QQuickItem* around, const QQuickItem* item) { return around && item && around->isAncestorOf(item); }

bool IsWrittenOn(const QQuickItem* chosen) { return chosen && chosen->isVisible() && TakesWords(*chosen); }

double SecondsOfDoubleClick() { return QGuiApplication::styleHints()->mouseDoubleClickInterval() / 1000.0; }

/// The word of a button that can cost the player a turn; empty for every other item.
QString AtStake(const QQuickItem* hit) { return hit ? hit->property("atStake").toString() : QString(); }

/// The sign on a button of a panel, which may be empty. The lines of a menu at the pointer have none.
QVariant SignOn(const QQuickItem* hit) { return hit ? hit->property("sign") : QVariant(); }

/// When the press happened, by the system's clock, which doesn't depend on the length of frames. A gamepad's buttons
/// are read once a frame, and tests turn the frame loop's clock by hand.
double TimeOf(const QInputEvent& press) {
    const FrameLoop& loop = FrameLoop::Instance();
    return press.timestamp() > 0 && !loop.IsTurnedByHand() ? press.timestamp() / 1000.0 : loop.Now();
}

bool AreNear(std::optional<QPointF> one, std::optional<QPointF> other) {
    if (!one || !other) return !one && !other;
    return QLineF(*one, *other).length() <= QGuiApplication::styleHints()->touchDoubleTapDistance();
}

/// Whether the place lies on the word that is being composed in the field with the focus. The input method gets clicks
/// on it.
bool IsOnWord(const QQuickItem& field, QPointF place) {
    const auto cursorAt = [](const QVariant& point) {
        return QInputMethod::queryFocusObject(Qt::ImCursorPosition, point).toInt();
    };
    const int letters = cursorAt(field.mapFromScene(place)) - cursorAt({});
    return letters >= 0 && letters <= field.property("preeditText").toString().size();
}

/// Whether a press of another button than the left is dropped. Only an item that accepts this very button gets it, and
/// a text field, which pastes at a middle click. Any other item that accepts all buttons only watches the pointer.
bool IsForNobody(QQuickWindow& window, const QMouseEvent& mouse) {
    if (mouse.button() == Qt::LeftButton || mouse.button() == Qt::NoButton) return false;
    const QQuickItem* holding = window.mouseGrabberItem();
    const QQuickItem* hit = holding ? holding : Surfaces(window).WhoGets(mouse.position(), mouse.button());
    const bool pastes = mouse.button() == Qt::MiddleButton && hit && TakesWords(*hit);
    return !hit || (hit->acceptedMouseButtons() == Qt::AllButtons && !pastes);
}

}  // namespace

Gate::Gate(QQuickWindow& window, FocusManager& focus) : window_(window), focus_(focus) {
    // The application's event filters get events before the window's.
    qGuiApp->installEventFilter(this);
    connect(qGuiApp, &QGuiApplication::aboutToQuit, this, &Gate::FinishWord);
}

Modal* Gate::Dialog() {
    Gate* gate = InstanceOrNull();
    if (!gate) return nullptr;
    if (gate->changes_ != Modal::Changes()) gate->Settle();
    return gate->dialog_;
}

bool Gate::IsWriting() {
    const Gate* gate = InstanceOrNull();
    return gate && IsWrittenOn(gate->window_.activeFocusItem());
}

bool Gate::IsAdmitted(const QQuickItem& item) const { return !dialog_ || dialog_->Admits(item); }

void Gate::Update() {
    ShowResting();
    const double now = FrameLoop::Instance().Now();
    const bool hasFrame = dialog_ || InputTypeHelper::Instance().IsLeading();
    // A button that lost the focus while it is held down would not be clicked.
    if (changes_ == Modal::Changes() && (isHeld_ || !hasFrame || now < nextLook_)) return;
    nextLook_ = now + SecondsUntilNextLook;
    if (!Settle()) FollowQuestion();
}

// Presses that come too soon

bool Gate::Target::operator==(const Target& other) const {
    return ((Item && Item == other.Item) || !Name.isEmpty()) && Name == other.Name && Changes == other.Changes;
}

bool Gate::NotePress(const QInputEvent& press, QQuickItem* hit, std::optional<QPointF> place) {
    const Press now{{hit, hit ? hit->objectName() : QString(), Modal::Changes()}, TimeOf(press), place};
    const bool isSecond = std::abs(now.Time - last_.Time) < SecondsOfDoubleClick() && AreNear(place, last_.Place);
    const bool isMeant = !place || SecondsUntilMeant(hit, *place) <= 0;
    const bool counts = !HasJustCome(hit) && (!isSecond || now.Hit == last_.Hit) && isMeant;
    if (counts) {
        last_ = now;
        usedAt_ = FrameLoop::Instance().Now();
        // A click that a button didn't take, because it was off, is no click on another button.
        const bool isOnButton = hit && hit->inherits("QQuickAbstractButton");
        if (place && (isOnButton || !AreNear(place, click_.Place)))
            click_ = {AtStake(hit), usedAt_,          *place,
                      SignOn(hit),  Modal::Changes(), SignOn(hit).isValid() ? Modal::Around(hit) : nullptr};
    } else if (!place) {
        last_ = {{}, now.Time, {}};
    }
    return counts;
}

void Gate::NoteArrival(QQuickItem& item) {
    const double now = FrameLoop::Instance().Now();
    std::erase_if(arrivals_, [=](const Arrival& arrival) { return now - arrival.Time >= SecondsOfDoubleClick(); });
    if (now - usedAt_ >= SecondsOfDoubleClick()) arrivals_.push_back({&item, now});
}

bool Gate::HasJustCome(const QQuickItem* item) const {
    const double now = FrameLoop::Instance().Now();
    return std::ranges::any_of(arrivals_, [=](const Arrival& arrival) {
        return now - arrival.Time < SecondsOfDoubleClick() && (arrival.Item == item || IsIn(arrival.Item, item));
    });
}

double Gate::SecondsUntilMeant(const QQuickItem* hit, QPointF place) const {
    const QString atStake = AtStake(hit);
    const bool isOther = !atStake.isEmpty() && atStake != click_.AtStake;
    const bool isMeant = !isOther || !hit->contains(hit->mapFromScene(click_.Place));
    if (isMeant && !WasBelow(hit, place)) return 0;
    return click_.Time + SecondsUntilSeen - FrameLoop::Instance().Now();
}

bool Gate::WasBelow(const QQuickItem* hit, QPointF place) const {
    const Modal* around = Modal::Around(hit);
    const bool wasThere = !around || around->Occasion() <= click_.Changes;
    // Panels that lie one above the other have their crosses in the same place.
    const bool areCrosses = click_.Sign == "close" && SignOn(hit) == "close";
    return click_.On && !click_.On->IsOpen() && wasThere && !areCrosses && AreNear(place, click_.Place);
}

void Gate::ShowResting() {
    QQuickItem* resting = nullptr;
    if (FrameLoop::Instance().Now() < click_.Time + SecondsUntilSeen) {
        QQuickItem* there = Surfaces(window_).WhoGets(click_.Place);
        if (SecondsUntilMeant(there, click_.Place) > 0) resting = there;
    }
    Scene::Instance().Theme().setProperty("resting", QVariant::fromValue(resting));
}

double Gate::SecondsToWait(std::optional<QPointF> place) {
    // The user hasn't seen a modal that has opened since the last frame.
    if (changes_ != Modal::Changes()) return SecondsOfDoubleClick();
    double since = AreNear(place, last_.Place) ? usedAt_ : -HUGE_VAL;
    for (const Arrival& arrival : arrivals_) since = std::max(since, arrival.Time);
    const double untilMeant = place ? SecondsUntilMeant(Surfaces(window_).WhoGets(*place), *place) : 0;
    return std::max({0.0, untilMeant, since + SecondsOfDoubleClick() - FrameLoop::Instance().Now()});
}

// Keys

bool Gate::Admit(QKeyEvent& key) {
    const auto isAmong = [&](const auto& keys) { return std::ranges::find(keys, key.key()) != keys.end(); };
    if (isAmong(Modifiers)) return true;
    const bool hasMoved = Settle();
    QQuickItem* chosen = window_.activeFocusItem();
    if (IsTypedOn(key, chosen)) return false;
    if (isAmong(Pressing)) {
        constexpr double SecondsUntilUncovered = 0.25;
        if (std::abs(TimeOf(key) - escapedAt_) < SecondsUntilUncovered) return false;
        // Outside text fields, Steering decides what Enter and the space bar press.
        const bool isForField = IsWrittenOn(chosen) && key.key() != Qt::Key_Space;
        return !hasMoved && (!isForField || NotePress(key, chosen));
    }
    last_ = {};
    escapedAt_ = key.key() == Qt::Key_Escape ? TimeOf(key) : -HUGE_VAL;
    if (isAmong(Leading)) return !hasMoved;
    if (IsWrittenOn(chosen)) return true;
    // Letters and Escape aren't for the chosen item, but for the panel or the screen around it. Where no panel is open,
    // Escape may be meant for what was there before the item.
    const QQuickItem* meant = Modal::Around(chosen);
    if (!meant) meant = key.key() == Qt::Key_Escape ? chosen : window_.contentItem();
    if (HasJustCome(meant)) return false;
    usedAt_ = FrameLoop::Instance().Now();
    return true;
}

bool Gate::IsTypedOn(QKeyEvent& key, QQuickItem* chosen) {
    constexpr double SecondsOfPause = 0.6;
    const double now = FrameLoop::Instance().Now();
    const bool isInField = IsWrittenOn(chosen);
    // Escape and the Tab key lead out of a field, and Enter ends a line.
    const bool endsLine = isInField && key.text() == "\r" && chosen->inherits("QQuickTextInput");
    const bool goesOn = !key.text().isEmpty() && key.key() != Qt::Key_Escape && key.key() != Qt::Key_Tab && !endsLine;
    QQuickItem* field = isInField ? chosen : dialog_ && IsWrittenOn(interrupted_) ? interrupted_.get() : nullptr;
    // Enter and the space bar answer a dialog, but letters don't.
    const bool writes = goesOn && (isInField || key.text() > " ");
    const bool wasWriting = std::exchange(written_, writes ? field : nullptr);
    if (isInField || !goesOn || (!wasWriting && !written_ && now - typedAt_ >= SecondsOfPause)) return false;
    typedAt_ = now;
    // Enter would send the line while the dialog covers it.
    if (field && key.text() != "\r") QCoreApplication::sendEvent(field, &key);
    return true;
}

void Gate::FinishWord() {
    const QQuickItem* field = window_.activeFocusItem();
    const auto isComposing = [=] { return field && field->property("inputMethodComposing").toBool(); };
    QInputMethod& method = *QGuiApplication::inputMethod();
    if (isComposing()) method.commit();
    // Some input methods confirm a word only when they are reset.
    if (isComposing()) method.reset();
}

bool Gate::IsConfirmedAgain(const QInputMethodEvent& input, const QObject& field) {
    const QString composed = field.property("preeditText").toString();
    const QString& word = input.commitString();
    const QString before = std::exchange(confirmed_, word == composed ? word : QString());
    return composed.isEmpty() && !word.isEmpty() && word == before;
}

// Clicks and taps

bool Gate::eventFilter(QObject* object, QEvent* event) {
    if (event->type() == QEvent::InputMethod) {
        // An input method writes without a key that the window would see.
        const auto& input = static_cast<const QInputMethodEvent&>(*event);
        const bool isWord = !input.preeditString().isEmpty() || !input.commitString().isEmpty();
        if (isWord && IsConfirmedAgain(input, *object)) return true;
        if (isWord && object == window_.activeFocusItem() && IsWriting()) written_ = window_.activeFocusItem();
    }
    if (object != &window_) return false;
    if (event->type() == QEvent::Close) FinishWord();
    const auto* mouse = dynamic_cast<const QMouseEvent*>(event);
    if (mouse && IsForNobody(window_, *mouse)) return true;
    bool isAdmitted = true;
    switch (event->type()) {
    case QEvent::MouseButtonPress:
    case QEvent::TouchBegin:
        isHeld_ = true;
        Guard("a press", [&] { isDropping_ = !Admit(static_cast<const QPointerEvent&>(*event)); });
        isAdmitted = !isDropping_;
        break;
    case QEvent::MouseMove:
    case QEvent::MouseButtonDblClick:
    case QEvent::TouchUpdate: isAdmitted = !isDropping_; break;
    case QEvent::MouseButtonRelease:
    case QEvent::TouchEnd:
    case QEvent::TouchCancel: {
        isHeld_ = false;
        nextLook_ = 0;
        isAdmitted = !std::exchange(isDropping_, false);
        // Many items act when the button is released.
        if (isAdmitted) usedAt_ = FrameLoop::Instance().Now();
        // A drag is no press, so the next press may follow at once.
        const auto& points = static_cast<const QPointerEvent*>(event)->points();
        if (!points.empty() && !AreNear(points.front().position(), last_.Place)) last_ = {};
        break;
    }
    default: return false;
    }
    // Qt makes a click of a tap that isn't accepted.
    if (!isAdmitted) event->accept();
    return !isAdmitted;
}

bool Gate::Admit(const QPointerEvent& press) {
    if (changes_ != Modal::Changes()) Settle();
    const QPointF place = press.points().front().position();
    QQuickItem* hit = Surfaces(window_).WhoGets(place);
    const QQuickItem* field = window_.activeFocusItem();
    if (!field || hit != field || !IsOnWord(*field, place)) FinishWord();
    // A press beside the field may close it without the user's having finished.
    if (written_ && (!written_->isVisible() || IsIn(Modal::Around(written_), hit))) written_ = nullptr;
    return NotePress(press, hit, place);
}

// Where the focus belongs

bool Gate::Settle() {
    // What has just opened seems covered until it is laid out. Lists get their rows and hexes their places only then.
    changes_ = Modal::Changes();
    QQuickWindowPrivate::get(&window_)->polishItems();
    const Surfaces surfaces(window_);
    const Modal* before = std::exchange(dialog_, surfaces.Dialog());
    if (before && !before->IsOpen()) {
        // What was pressed on a cover hasn't brought back what lies below.
        if (before->OnlyWaits()) usedAt_ = -HUGE_VAL;
        NoteArrival(*window_.contentItem());
    }
    QQuickItem* hint = dialog_ && dialog_->KeepsKeys() ? dialog_.get() : nullptr;
    Scene::Instance().Theme().setProperty("hint", QVariant::fromValue(hint));
    Modal* fresh = NoteOpen(surfaces);
    if (fresh) NoteArrival(*fresh);
    QQuickItem* chosen = focus_.GetCurrentSelected();
    if (fresh && !IsIn(fresh, chosen)) interrupted_ = HasJustCome(fresh) ? chosen : nullptr;
    if ((!fresh || IsWrittenOn(chosen)) && IsRight(surfaces, chosen)) return false;

    // While the focus is on a page that still loads, only an item of this page can get it.
    Modal* on = fresh ? fresh : dialog_ ? dialog_.get() : Modal::AwaitingItems(chosen);
    QQuickItem* next = focus_.FindStart(surfaces, on);
    // Without a frame, the user wouldn't see what the space bar presses. A panel that has just opened may have only its
    // cross yet.
    const bool hasFrame = dialog_ || InputTypeHelper::Instance().IsLeading();
    const bool isEarly = fresh && next && ControllerSelectable::RoleOf(*next) == ControllerSelectable::Beside;
    if (!next || (!IsWrittenOn(next) && (!hasFrame || isEarly))) next = on;
    // Otherwise the space bar would go on pressing a button that is gone.
    if (!next && chosen && !chosen->isVisible()) chosen->setFocus(false);
    if (!next || next == chosen) return false;
    if (!fresh && InputTypeHelper::Instance().UsesPad()) focus_.GoTo(next);
    GiveFocus(*next);
    // What was pressed before would get the focus back when the first answer has gone from the new modal.
    if (fresh) focus_.MoveFocus(chosen, next);
    return true;
}

void Gate::GiveFocus(QQuickItem& next) {
    // The keyboard on a phone's screen covers the page, so it opens only when the user taps the field.
    const QVariant opensKeyboard = next.property("activeFocusOnPress");
    if (opensKeyboard.isValid()) next.setProperty("activeFocusOnPress", false);
    // In a dialog the item with the focus has a frame, so that the user sees what Enter presses.
    next.forceActiveFocus(dialog_ ? Qt::TabFocusReason : Qt::OtherFocusReason);
    if (opensKeyboard.isValid()) next.setProperty("activeFocusOnPress", opensKeyboard);
}

bool Gate::IsRight(const Surfaces& surfaces, const QQuickItem* chosen) const {
    const Modal* dialog = surfaces.Dialog();
    if (!chosen) return !dialog;
    // The focus is on a modal itself while that has no item to choose.
    if (dynamic_cast<const Modal*>(chosen)) return false;
    // Qt leaves the focus on an item that is hidden, and on a modal that has closed.
    const Modal* around = Modal::Around(chosen);
    if (!chosen->isVisible() || (around && !around->IsOpen())) return false;
    // A text field keeps the focus below a modal that only covers a short wait.
    const bool isAdmitted = !dialog || (chosen->isEnabled() && (dialog->Admits(*chosen) || IsWrittenOn(chosen)));
    const bool goesOnBelow = dialog && IsWrittenOn(chosen) && dialog->OnlyWaits();
    return isAdmitted && (goesOnBelow || !surfaces.IsBelowAnother(*chosen));
}

Modal* Gate::NoteOpen(const Surfaces& surfaces) {
    const auto isReached = [&](const Modal* modal) {
        const auto isIn = [=](const QQuickItem* stop) { return modal->isAncestorOf(stop); };
        return IsAdmitted(*modal) || std::ranges::any_of(surfaces.Stops(), isIn);
    };
    const auto before = std::exchange(open_, {});
    Modal* fresh = nullptr;
    for (Modal* modal : surfaces.Open()) {
        const bool isKnown = std::ranges::any_of(
            before, [=](const Shown& shown) { return shown.Item == modal && shown.Occasion == modal->Occasion(); });
        // A modal that opens below a dialog gets the focus when the dialog closes.
        if (!isKnown && !isReached(modal)) continue;
        if (!isKnown && !fresh) fresh = modal;
        open_.push_back({modal, modal->Occasion()});
    }
    const Modal* chosen = Modal::Around(window_.activeFocusItem());
    for (const auto& [modal, occasion] : before) {
        if (!modal || (modal->IsOpen() && modal->Occasion() == occasion)) continue;
        Forget(*modal, fresh || (chosen && chosen != modal));
    }
    return fresh;
}

void Gate::Forget(Modal& closed, bool wasLeft) {
    focus_.Forget(closed, wasLeft);
    QQuickItem* last = closed.scopedFocusItem();
    // Whoever opens a dialog again at once has already led the user to the field that is to be mended.
    if (last && !(closed.IsOpen() && IsWrittenOn(last))) last->setFocus(false);
}

void Gate::FollowQuestion() {
    const ports::GameKeys* game = ports::GameKeys::OnScreen();
    if (!game || !InputTypeHelper::Instance().IsLeading() || IsWriting()) return;
    const QString question = game->Question();
    const Surfaces surfaces(window_);
    QQuickItem* chosen = focus_.GetCurrentSelected();
    if (Modal::AwaitingItems(chosen)) return;
    const bool isThere = std::ranges::count(surfaces.Stops(), chosen);
    // The dialog must be answered before the game's question.
    if ((isThere && question == question_) || surfaces.Dialog()) return;
    QQuickItem* start = focus_.FindStart(surfaces);
    // Before the answers are there, the bar may have only buttons that are off or beside the question.
    const bool isAnswer = start && ControllerSelectable::RoleOf(*start) != ControllerSelectable::Beside;
    if (isAnswer || game->IsWaiting()) question_ = question;
    // A player who reads a panel goes on reading, unless the game waits for something on this panel.
    const Modal* read = isThere ? Modal::Around(chosen) : nullptr;
    const bool isAskedThere =
        isAnswer && ControllerSelectable::RoleOf(*start) == ControllerSelectable::Asked && Modal::Around(start) == read;
    if (!isAnswer || (read && !isAskedThere)) return;
    NoteArrival(*start);
    focus_.GoTo(start);
}

}  // namespace ulvar
