/*
 * Moves a finger's press, and the mouse events that follow it, by one fixed shift, so that they
 * land on a nearby button. A touch with a shift is swallowed, Qt then makes mouse events of it,
 * and these are sent on as moved copies. Without a shift, events pass through unchanged.
 */
#include "client/foundation/input/Fingertip.h"

#include "client/core/Guard.h"
#include "client/stage/Surfaces.h"

#include <QGuiApplication>
#include <QMouseEvent>
#include <QQuickWindow>

namespace ulvar {

Fingertip::Fingertip(QQuickWindow& window) : window_(window) { qGuiApp->installEventFilter(this); }

bool Fingertip::eventFilter(QObject* object, QEvent* event) {
    // sendEvent() brings the moved copy through this filter again, where it would otherwise be
    // shifted a second time.
    if (object != &window_ || isSending_) return false;
    switch (event->type()) {
    case QEvent::TouchBegin:
    case QEvent::TouchUpdate:
    case QEvent::TouchEnd: {
        if (event->type() == QEvent::TouchBegin) Aim(static_cast<const QPointerEvent&>(*event));
        if (shift_.isNull()) return false;
        // Qt makes a mouse press of a touch that is ignored, and a mouse press can be moved.
        event->ignore();
        return true;
    }
    case QEvent::MouseButtonPress:
    case QEvent::MouseButtonDblClick:
    case QEvent::MouseMove:
    case QEvent::MouseButtonRelease: {
        const auto& mouse = static_cast<const QMouseEvent&>(*event);
        const bool isLeft = mouse.button() == Qt::LeftButton;
        if (isLeft && mouse.type() == QEvent::MouseButtonPress) Aim(mouse);
        if (shift_.isNull()) return false;
        event->setAccepted(Send(mouse));
        // Cleared only after Send(), so that the release is moved like the press.
        if (isLeft && mouse.type() == QEvent::MouseButtonRelease) shift_ = {};
        return true;
    }
    default: return false;
    }
}

void Fingertip::Aim(const QPointerEvent& press) {
    // Stays zero for a mouse, or if the search throws. A finger at (100, 50) with its target at
    // (108, 50) gives (8, 0).
    shift_ = {};
    const bool isFinger = press.deviceType() == QInputDevice::DeviceType::TouchScreen;
    const QPointF place = press.points().front().position();
    if (isFinger) Guard("a fingertip", [&] { shift_ = Surfaces(window_).Aim(place, Size) - place; });
}

bool Fingertip::Send(const QMouseEvent& mouse) {
    QMouseEvent moved(mouse.type(), mouse.position() + shift_, mouse.scenePosition() + shift_,
                      mouse.globalPosition() + shift_, mouse.button(), mouse.buttons(), mouse.modifiers(),
                      mouse.source(), mouse.pointingDevice());
    moved.setTimestamp(mouse.timestamp());
    isSending_ = true;
    QCoreApplication::sendEvent(&window_, &moved);
    isSending_ = false;
    return moved.isAccepted();
}

}  // namespace ulvar
