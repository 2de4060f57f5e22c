/*
 * Tracks whether the pointer, the keys or a game controller is in use, and passes each change on
 * to the theme and the mouse cursor. Pointer events arrive through the window's event filter and
 * leave a mark that the next Update takes away, so in that frame the pointer wins over the
 * controller. Update fills the pad early in the frame and its presses are cleared at the end, so
 * whatever runs in between sees the same ones. Every switch goes through Take.
 */
#include "client/foundation/input/InputTypeHelper.h"

#include "client/core/Guard.h"
#include "client/foundation/input/GameControllers.h"
#include "client/stage/FrameLoop.h"
#include "client/stage/Scene.h"
#include "client/stage/Workers.h"

#include <QGuiApplication>
#include <QMouseEvent>

namespace ulvar {

namespace {

constexpr double StickRests = 0.2;

}  // namespace

InputTypeHelper::InputTypeHelper() {
    FrameLoop::Instance().EveryFrame(FrameStage::Early, this, [this](double) { Update(); });
    FrameLoop::Instance().EveryFrame(FrameStage::End, this, [this](double) { pad_.EndFrame(); });
    window_ = &Scene::Instance().Window();
    window_->installEventFilter(this);
}

// The hidden cursor belongs to the application and would outlast this object, so a switch to the
// pointer brings it back.
InputTypeHelper::~InputTypeHelper() { Take(Tool::Pointer); }

bool InputTypeHelper::Controller() { return InstanceOrNull() && Instance().controllerEnabled_; }

void InputTypeHelper::EnableControllerInput() {
    if (std::exchange(controllerEnabled_, true)) return;
    // Until the search is done, controllers_ stays null and Update reads nothing.
    Workers::Instance().Run(
        this, [](std::stop_token) { return std::make_shared<GameControllers>(); },
        [this](const std::shared_ptr<GameControllers>& found) { controllers_ = found; });
}

void InputTypeHelper::Update() {
    if (controllers_) {
        // Reading goes on in an inactive window too, or old presses would pile up and arrive
        // together once it is active again.
        controllers_->Read(pad_);
        // A game controller counts only while the window is active.
        if (window_ && !window_->isActive()) pad_ = {};
    }
    const bool isPointing = std::exchange(pointerUsed_, false);
    // A stick at {0.15, -0.1} has the length 0.15 and changes nothing; at {0, -0.5} it takes over.
    if (!isPointing && (pad_.StickLength() > StickRests || pad_.IsPressed())) Take(Tool::Pad);
    if (pad_.IsPressed()) Q_EMIT pressed();
}

void InputTypeHelper::ForceEnablePointer() {
    pointerUsed_ = true;
    Take(Tool::Pointer);
}

void InputTypeHelper::TakeKeys() {
    // Keys don't take over from the pad.
    if (tool_ == Tool::Pointer) Take(Tool::Keys);
}

/// Switches to the mouse before the click takes effect, so that no click is lost.
bool InputTypeHelper::eventFilter(QObject*, QEvent* event) {
    const bool isPress = event->type() == QEvent::MouseButtonPress || event->type() == QEvent::TouchBegin;
    if (isPress || event->type() == QEvent::MouseMove) {
        const auto& pointing = static_cast<const QPointerEvent&>(*event);
        const bool touches = pointing.deviceType() == QInputDevice::DeviceType::TouchScreen;
        if (std::exchange(touches_, touches) != touches) Q_EMIT touchesChanged();
        // The mouse rests somewhere meanwhile, and no longer points at what is there.
        if (isPress && touches) LeaveWindow();
        const QPointF position = pointing.points().front().position();
        // The position is stored even while a move is ignored, so the next event is compared with
        // the latest place.
        const bool hasMoved = std::exchange(pointer_, position) != position;
        // While the keyboard is in use, a moved mouse changes nothing; a click does.
        if (isPress || (hasMoved && tool_ != Tool::Keys))
            Guard("a change to the mouse", [this] { ForceEnablePointer(); });
    }
    if (isPress) Q_EMIT pressed();
    return false;
}

void InputTypeHelper::LeaveWindow() {
    QEvent leave(QEvent::Leave);
    if (window_) QCoreApplication::sendEvent(window_, &leave);
}

void InputTypeHelper::Take(Tool tool) {
    const bool usedPad = UsesPad();
    if (std::exchange(tool_, tool) == tool) return;
    if (Scene* scene = Scene::InstanceOrNull()) {
        scene->Theme().setProperty("led", IsLeading());
        scene->Theme().setProperty("usesPad", UsesPad());
    }
    if (IsLeading()) LeaveWindow();
    if (UsesPad() == usedPad) return;
    if (UsesPad()) {
        // Qt stacks override cursors, so each one set needs exactly one restore. The return above
        // ensures this by letting only changes to or from the pad through.
        QGuiApplication::setOverrideCursor(Qt::BlankCursor);
    } else {
        QGuiApplication::restoreOverrideCursor();
    }
    Q_EMIT usesPadChanged();
}

InputTypeHelper* QmlInputTypeHelper::create(QQmlEngine* engine, QJSEngine*) {
    if (!InputTypeHelper::InstanceOrNull()) (new InputTypeHelper)->setParent(engine);
    return InputTypeHelper::InstanceOrNull();
}

}  // namespace ulvar
