#pragma once

#include "client/core/Manager.h"
#include "client/core/Singleton.h"
#include "client/foundation/input/Gamepad.h"

#include <QtQml/qqmlregistration.h>
#include <QPointer>
#include <QQuickWindow>

namespace ulvar {

class GameControllers;

/// Knows whether the user points by mouse or finger, steers by keys, or uses a game controller. While the user doesn't
/// point, no item looks hovered, and the item with the focus has a frame; a controller hides the mouse cursor, too. QML
/// reads `Theme.led` and `Theme.usesPad`.
class InputTypeHelper : public Manager, public Singleton<InputTypeHelper> {
    Q_OBJECT
    Q_PROPERTY(bool touches READ Touches NOTIFY touchesChanged)
    Q_PROPERTY(ControllerType controllerType MEMBER controllerType_ NOTIFY controllerTypeChanged)

public:
    /// The kind of controller whose buttons the hints show.
    enum ControllerType { Xbox, Switch };
    Q_ENUM(ControllerType)

    /// The scene must exist already.
    InputTypeHelper();
    ~InputTypeHelper() override;

    /// Whether game controllers are enabled. They are disabled at first.
    static bool Controller();
    void EnableControllerInput();
    Gamepad& Pad() { return pad_; }

    /// Whether the user steers with a game controller.
    bool UsesPad() const { return tool_ == Tool::Pad; }
    /// Whether the user moves the focus by keys or game controller, and sees its frame.
    bool IsLeading() const { return tool_ != Tool::Pointer; }
    /// Switches from the mouse to the keyboard. A game controller stays in use: the keyboard counts as a part of it.
    void TakeKeys();
    /// Whether the user points with a finger.
    bool Touches() const { return touches_; }
    /// Switches to the mouse, as if the user had moved it.
    void ForceEnablePointer();

Q_SIGNALS:
    /// The user clicks, taps, or presses a key or a gamepad's button anywhere in the window. The signal comes before
    /// the press takes effect. Steering sends it for keys, many of which it uses up before the window gets them.
    void pressed();
    void usesPadChanged();
    void touchesChanged();
    void controllerTypeChanged();

private:
    bool eventFilter(QObject* window, QEvent* event) override;
    void Update();
    enum class Tool { Pointer, Keys, Pad };
    void Take(Tool tool);
    /// Takes the mouse off the window: no item looks hovered until the mouse moves again.
    void LeaveWindow();

    Tool tool_ = Tool::Pointer;
    bool pointerUsed_ = false;
    /// Phones start with touch.
    bool touches_ = QStringList{"android", "ios"}.contains(QSysInfo::productType());
    QPointF pointer_;
    ControllerType controllerType_ = Xbox;

    bool controllerEnabled_ = false;
    Gamepad pad_;
    std::shared_ptr<GameControllers> controllers_;

    QPointer<QQuickWindow> window_;
};

/// Makes InputTypeHelper known to QML. A screen that is shown by itself, as in a test, gets one that stays with the
/// mouse.
struct QmlInputTypeHelper {
    Q_GADGET
    QML_FOREIGN(ulvar::InputTypeHelper)
    QML_NAMED_ELEMENT(InputTypeHelper)
    QML_SINGLETON

public:
    static InputTypeHelper* create(QQmlEngine* engine, QJSEngine*);
};

}  // namespace ulvar
