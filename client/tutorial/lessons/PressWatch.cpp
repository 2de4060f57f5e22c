/*
 * Filters a window's events and reports presses that nothing follows. A click, tap or key starts a
 * short wait; Forget cancels it when something has happened, and otherwise the callback gets the
 * place.
 */
#include "client/tutorial/lessons/PressWatch.h"

#include "client/stage/Surfaces.h"

#include <QGuiApplication>
#include <QKeyEvent>
#include <QQuickWindow>
#include <QStyleHints>

namespace ulvar {

namespace {

/// What a press does has begun by then.
constexpr double SecondsToAct = 0.4;

/// Others lead around the screen, or out of the lesson.
bool IsPress(const QKeyEvent& key) {
    // These keys carry text, so the test for empty text, which drops keys such as Shift, would let
    // them through.
    constexpr std::array leading{Qt::Key_Tab, Qt::Key_Backtab, Qt::Key_Escape};
    return !key.isAutoRepeat() && !key.text().isEmpty() && std::ranges::find(leading, key.key()) == leading.end();
}

}  // namespace

void PressWatch::Watch(QQuickWindow& window) { window.installEventFilter(this); }

void PressWatch::Forget() {
    pressed_.reset();
    waiting_.Cancel();
}

void PressWatch::Wait(QPointF place) {
    waiting_ = FrameLoop::Instance().After(SecondsToAct, this, [this, place] { onVainPress_(place); });
}

bool PressWatch::eventFilter(QObject* object, QEvent* event) {
    switch (event->type()) {
    case QEvent::MouseButtonPress:
    case QEvent::TouchBegin:
        Forget();
        pressed_ = static_cast<QPointerEvent*>(event)->point(0).position();
        break;
    case QEvent::MouseButtonRelease:
    case QEvent::TouchEnd: {
        const QPointF place = static_cast<QPointerEvent*>(event)->point(0).position();
        // A release counts only if its press was seen and not forgotten since.
        const std::optional<QPointF> pressed = std::exchange(pressed_, {});
        const int longest = QGuiApplication::styleHints()->startDragDistance();
        // With a drag distance of 10, a move by 6 and 5 makes 11 and is a drag.
        if (pressed && (place - *pressed).manhattanLength() < longest) Wait(place);
        break;
    }
    case QEvent::KeyPress: {
        const QQuickItem* chosen = static_cast<QQuickWindow*>(object)->activeFocusItem();
        // Without a focused item the place is the window's corner, (0, 0).
        if (IsPress(static_cast<const QKeyEvent&>(*event))) Wait(chosen ? MiddleOf(*chosen) : QPointF());
        break;
    }
    default: break;
    }
    // The window still gets every event.
    return false;
}

}  // namespace ulvar
