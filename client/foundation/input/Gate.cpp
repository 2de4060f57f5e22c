#include "client/foundation/input/Gate.h"

#include "client/core/Guard.h"
#include "client/foundation/input/Answers.h"
#include "client/foundation/input/FocusManager.h"
#include "client/foundation/input/InputTypeHelper.h"
#include "client/stage/FrameLoop.h"
#include "client/stage/ItemOrder.h"
#include "client/stage/Scene.h"

#include <QtQuick/private/qquickwindow_p.h>
#include <QGuiApplication>
#include <QKeyEvent>
#include <QStyleHints>
#include <algorithm>
#include <cmath>
#include <ranges>

namespace ulvar {

namespace {

/// While something opens or loads, what people can choose there is still to come.
constexpr double SecondsUntilNextLook = 0.1;
/// What follows a press as closely is what that press has opened.
constexpr double SecondsToOpen = 0.25;
/// Whoever presses the same place again so soon has seen nothing happen, and means what was there before.
constexpr double SecondsOfImpatience = 0.8;
/// Who wants to switch something off again has seen it go on.
constexpr double SecondsToSwitchBack = 0.5;

constexpr std::array Modifiers{Qt::Key_Shift, Qt::Key_Control, Qt::Key_Alt, Qt::Key_AltGr, Qt::Key_Meta};
constexpr std::array Pressing{Qt::Key_Return, Qt::Key_Enter, Qt::Key_Space};
/// Once the focus has come to where it belongs, these and the pressing ones have done their part.
constexpr std::array Leading{Qt::Key_Tab, Qt::Key_Backtab, Qt::Key_Up, Qt::Key_Down, Qt::Key_Left, Qt::Key_Right};

bool IsThere(const QQuickItem* item) { return item && item->window() && item->isVisible() && item->isEnabled(); }

bool IsIn(const QQuickItem* around, const QQuickItem* item) { return around && item && around->isAncestorOf(item); }

bool IsWrittenOn(const QQuickItem* chosen) { return chosen && chosen->isVisible() && TakesWords(*chosen); }

/// What people read on it. Amounts change with each press.
QString WordsOn(const QQuickItem& item) {
    const QString text = item.property("text").toString();
    if (std::ranges::any_of(text, [](QChar letter) { return letter.isLetter(); })) return text;
    QString words;
    for (const QQuickItem* child : item.childItems()) {
        if (child->isVisible()) words += WordsOn(*child);
    }
    return words;
}

/// Whether it is chosen, open or switched on, and another press may end that.
bool IsOn(const QQuickItem& item) {
    constexpr std::array Names{"current", "checked", "chosen"};
    return std::ranges::any_of(Names, [&](const char* name) { return item.property(name).toBool(); });
}

/// Who sees a frame is on a page itself only as long as it has nothing to choose from.
bool IsWaitingPage(const QQuickItem* chosen) {
    return dynamic_cast<const Modal*>(chosen) && InputTypeHelper::Instance().IsLeading();
}

/// Only the left button presses. Others are for whoever has asked for that one, such as fields, which paste with it:
/// who gets all of them only wants to know where people point.
bool IsForNobody(QQuickWindow& window, const QMouseEvent& mouse) {
    if (mouse.button() == Qt::LeftButton || mouse.button() == Qt::NoButton) return false;
    const QQuickItem* holding = window.mouseGrabberItem();
    const QQuickItem* hit = holding ? holding : Surfaces(window).WhoGets(mouse.position(), mouse.button());
    return !hit || hit->acceptedMouseButtons() == Qt::AllButtons;
}

}  // namespace

Gate::Gate(QQuickWindow& window, FocusManager& focus) : window_(window), focus_(focus) {
    // It comes before all who listen to the window.
    qGuiApp->installEventFilter(this);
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

double Gate::SecondsToWait(QPointF place) {
    // What opened since the last frame is deaf, too.
    if (changes_ != Modal::Changes()) Settle();
    const double now = FrameLoop::Instance().Now();
    const bool isThere = (place - last_.Place).manhattanLength() < 10;
    return std::max(deafUntil_ - now, isThere ? last_.Time + SecondsOfImpatience - now : 0);
}

bool Gate::IsAdmitted(const QQuickItem& item) const { return !dialog_ || dialog_->Admits(item); }

void Gate::Update() {
    const double now = FrameLoop::Instance().Now();
    const QQuickItem* chosen = window_.activeFocusItem();
    // What closes by itself, such as a list of settings, takes away what they had chosen.
    const bool isGone = chosen && !chosen->isVisible();
    const bool isWaiting = isGone || (dialog_ ? !chosen || !dialog_->isAncestorOf(chosen) : IsWaitingPage(chosen));
    // A button that lost the focus while it is held down would not be clicked.
    if (changes_ == Modal::Changes() && (!isWaiting || isHeld_ || now < nextLook_)) return;
    nextLook_ = now + SecondsUntilNextLook;
    Settle();
}

// Keys

bool Gate::Admit(const QKeyEvent& press) {
    const auto isAmong = [&](const auto& keys) { return std::ranges::find(keys, press.key()) != keys.end(); };
    if (isAmong(Modifiers)) return true;
    const bool hasMoved = Settle();
    QQuickItem* chosen = window_.activeFocusItem();
    isWritten_ = IsWrittenOn(chosen);
    const bool isDeaf = IsDeaf(chosen);
    // A key that is held down doesn't press what it has opened.
    if (!press.isAutoRepeat()) pressedOn_ = hasMoved || isDeaf ? nullptr : chosen;
    if (isDeaf) return false;
    usedAt_ = FrameLoop::Instance().Now();
    if (isAmong(Pressing)) return !hasMoved && pressedOn_ == chosen;
    return !hasMoved || !isAmong(Leading);
}

bool Gate::IsSpent(const QKeyEvent& press) const {
    return isWritten_ && (press.key() == Qt::Key_Return || press.key() == Qt::Key_Enter);
}

bool Gate::IsDeaf(const QQuickItem* item) const {
    const bool isIt = surprise_ && (item == surprise_ || IsIn(surprise_, item));
    return isIt && FrameLoop::Instance().Now() < deafUntil_;
}

// Clicks and taps

bool Gate::eventFilter(QObject* object, QEvent* event) {
    if (object != &window_) return false;
    const auto* mouse = dynamic_cast<const QMouseEvent*>(event);
    if (mouse && IsForNobody(window_, *mouse)) return true;
    bool isAdmitted = true;
    switch (event->type()) {
    case QEvent::MouseButtonPress:
    case QEvent::TouchBegin: {
        const bool isTouch = event->type() == QEvent::TouchBegin;
        const QStyleHints& hints = *QGuiApplication::styleHints();
        const int nearness = isTouch ? hints.touchDoubleTapDistance() : hints.mouseDoubleClickDistance();
        const QPointF place = static_cast<QPointerEvent*>(event)->point(0).position();
        isHeld_ = true;
        Guard("a press", [&] { isDropping_ = !Admit(place, nearness); });
        isAdmitted = !isDropping_;
        break;
    }
    case QEvent::MouseMove:
    case QEvent::MouseButtonDblClick:
    case QEvent::TouchUpdate: isAdmitted = !isDropping_; break;
    case QEvent::MouseButtonRelease:
    case QEvent::TouchEnd:
    case QEvent::TouchCancel:
        usedAt_ = FrameLoop::Instance().Now();
        isHeld_ = false;
        isAdmitted = !std::exchange(isDropping_, false);
        break;
    default: return false;
    }
    // Or Qt makes a click of a tap that nobody wanted.
    if (!isAdmitted) event->accept();
    return !isAdmitted;
}

bool Gate::Admit(QPointF place, double nearness) {
    if (changes_ != Modal::Changes()) Settle();
    const double now = FrameLoop::Instance().Now();
    QQuickItem* hit = Surfaces(window_).WhoGets(place);
    if (IsDeaf(hit)) return false;

    const Press press{now, place, hit, hit ? WordsOn(*hit) : QString(), hit && IsOn(*hit)};
    const QPointF way = place - last_.Place;
    const double pause = now - last_.Time;
    const bool isSecond = pause < SecondsOfImpatience && std::hypot(way.x(), way.y()) <= nearness;
    // A button that was made anew is still the same to people.
    const bool isSame = press.Words == last_.Words && (hit == last_.Hit || !press.Words.isEmpty());
    if (isSecond && !isSame) {
        // What follows as quickly as a double click still means what the first press has hit.
        const double doubleClick = QGuiApplication::styleHints()->mouseDoubleClickInterval() / 1000.0;
        last_.Time = std::max(last_.Time, now + doubleClick - SecondsOfImpatience);
        return false;
    }
    if (isSecond && press.IsOn != last_.IsOn && pause < SecondsToSwitchBack) return false;
    last_ = press;
    usedAt_ = now;
    return true;
}

// Where the focus belongs

bool Gate::Settle() {
    // What has just opened covers itself until it is laid out.
    if (std::exchange(changes_, Modal::Changes()) != Modal::Changes()) {
        QQuickWindowPrivate::get(&window_)->polishItems();
    }
    const Surfaces surfaces(window_);
    dialog_ = surfaces.Dialog();
    QQuickItem* hint = dialog_ && dialog_->KeepsKeys() ? dialog_.get() : nullptr;
    Scene::Instance().Theme().setProperty("hint", QVariant::fromValue(hint));
    Modal* fresh = NoteOpen(surfaces.Open());
    const double now = FrameLoop::Instance().Now();
    if (fresh && now - usedAt_ > SecondsToOpen) {
        surprise_ = fresh;
        deafUntil_ = now + SecondsToNotice;
    }
    QQuickItem* chosen = focus_.GetCurrentSelected();
    if ((!fresh || IsIn(fresh, chosen) || IsWrittenOn(chosen)) && IsRight(surfaces, chosen)) return false;

    // Whoever has come to a page waits there for what it brings.
    const Modal* page = IsWaitingPage(chosen) ? Modal::Around(chosen) : nullptr;
    const Modal* waiting = page && page->TakesKeys() ? page : nullptr;
    QQuickItem* next = FindPlace(surfaces, fresh ? fresh : dialog_ ? dialog_.get() : waiting);
    if (!next && chosen && !chosen->isVisible()) chosen->setFocus(false);
    if (!next || next == chosen) return false;
    if (!fresh && !InputTypeHelper::Instance().IsPointerActive()) focus_.GoTo(next);
    // The keyboard on a phone's screen would cover what people read, so it waits for a tap.
    const QVariant opensKeyboard = next->property("activeFocusOnPress");
    if (opensKeyboard.isValid()) next->setProperty("activeFocusOnPress", false);
    // In a dialog people see what Enter would do.
    next->forceActiveFocus(dialog_ ? Qt::TabFocusReason : Qt::OtherFocusReason);
    if (opensKeyboard.isValid()) next->setProperty("activeFocusOnPress", opensKeyboard);
    // From the menu's bar people go on to the page, although that lies behind it.
    if (fresh && IsInFrontOf(chosen, next)) focus_.RevokeFocus(chosen);
    if (fresh) focus_.RequestFocus(next);
    return true;
}

bool Gate::IsRight(const Surfaces& surfaces, const QQuickItem* chosen) const {
    const Modal* around = Modal::Around(chosen);
    const bool isGone = around && (!around->IsOpen() || (around == chosen && around->IsFolded()));
    const Modal* dialog = surfaces.Dialog();
    if (!chosen || chosen == dialog || IsWaitingPage(chosen)) return !chosen && !dialog;
    // Qt leaves the focus where it was.
    if (!chosen->isVisible()) return false;
    // Nobody who writes is interrupted by what can wait.
    const bool isAdmitted = !dialog || (IsThere(chosen) && (dialog->Admits(*chosen) || IsWrittenOn(chosen)));
    const bool goesOnBelow = dialog && IsWrittenOn(chosen) && dialog->OnlyWaits();
    return isAdmitted && !isGone && (goesOnBelow || !surfaces.IsBelowAnother(*chosen));
}

Modal* Gate::NoteOpen(const std::vector<Modal*>& open) {
    const auto before = std::exchange(open_, {});
    for (const auto& [modal, occasion] : before) {
        if (!modal) continue;
        // A gamepad can't point at what has been folded.
        const bool isLeft = !modal->IsOpen() || (modal->IsFolded() && InputTypeHelper::Instance().IsPointerActive());
        if (isLeft || modal->Occasion() != occasion) Forget(*modal, isLeft && modal->IsPage());
    }
    Modal* fresh = nullptr;
    for (Modal* modal : open) {
        const bool isKnown = std::ranges::any_of(
            before, [=](const Shown& shown) { return shown.Item == modal && shown.Occasion == modal->Occasion(); });
        // What opens below a dialog has its turn when that closes.
        if (!isKnown && !IsAdmitted(*modal)) continue;
        if (!isKnown && !fresh) fresh = modal;
        // From the menu's bar they begin anew.
        const bool comesBack = InputTypeHelper::Instance().IsLeading() && focus_.LastPanel();
        if (!isKnown && modal->IsPage() && !comesBack) focus_.Forget(*modal);
        open_.push_back({modal, modal->Occasion()});
    }
    return fresh;
}

void Gate::Forget(Modal& closed, bool canComeBack) {
    canComeBack ? focus_.RevokeAllFocus(&closed) : focus_.Forget(closed);
    if (QQuickItem* last = closed.scopedFocusItem()) last->setFocus(false);
}

QQuickItem* Gate::FindPlace(const Surfaces& surfaces, const Modal* on) const {
    if (QQuickItem* place = focus_.FindPlace(surfaces.Stops(), on)) return place;
    const auto canBe = [&](const QQuickItem* item) {
        const Modal* around = Modal::Around(item);
        return IsThere(item) && item != around && (!on || on->isAncestorOf(item)) && (!around || around->TakesKeys()) &&
               !surfaces.IsBelowAnother(*item);
    };
    if (QQuickItem* requested = focus_.FindRequest(canBe)) return requested;
    if (!on && !surfaces.Open().empty()) on = surfaces.Open().front();
    if (!on) return nullptr;
    // From a page or a panel those who point begin their own way.
    const bool seesWhere = on == surfaces.Dialog() || InputTypeHelper::Instance().IsLeading();
    QQuickItem* first = seesWhere ? Answers(surfaces).FirstOn(*on) : nullptr;
    return first ? first : const_cast<Modal*>(on);
}

}  // namespace ulvar
