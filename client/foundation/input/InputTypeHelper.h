#pragma once

#include "client/core/Manager.h"
#include "client/core/Singleton.h"
#include "client/foundation/input/Gamepad.h"

#include <QtQml/qqmlregistration.h>
#include <QPointer>
#include <QQuickWindow>

namespace ulvar {

class Joystick;

/// Knows whether people point, by mouse or finger, lead the program by keys, or steer with a game controller. Without a
/// pointer nothing looks touched by it, and what is chosen has a frame; a controller hides the mouse cursor, too. QML
/// asks the one in use:
///
///     Row { visible: !InputTypeHelper.pointerActive; ... }  // only for those who steer
class InputTypeHelper : public Manager, public Singleton<InputTypeHelper> {
    Q_OBJECT
    Q_PROPERTY(bool pointerActive READ IsPointerActive NOTIFY pointerActiveChanged)
    Q_PROPERTY(bool touches READ Touches NOTIFY touchesChanged)
    Q_PROPERTY(ControllerType controllerType MEMBER controllerType_ NOTIFY controllerTypeChanged)

public:
    /// Whose buttons the hints show.
    enum ControllerType { Xbox, Switch };
    Q_ENUM(ControllerType)

    /// Made after the scene, if there is one.
    InputTypeHelper();
    ~InputTypeHelper() override;

    /// Whether game controllers are used at all. They are off at first.
    static bool Controller();
    void EnableControllerInput();
    Gamepad& Pad() { return pad_; }

    /// False while they use a controller.
    bool IsPointerActive() const { return tool_ != Tool::Pad; }
    /// They go from one thing to the next, and see where they are.
    bool IsLeading() const { return tool_ != Tool::Pointer; }
    /// A key has led people on. Beside a controller the keyboard is only another part of it.
    void TakeKeys();
    /// Whether they point with a finger: they tap where others click.
    bool Touches() const { return touches_; }
    /// As if people had touched the mouse.
    void ForceEnablePointer();

Q_SIGNALS:
    /// They click, tap or press a key, wherever that is. It comes before what that does.
    void pressed(bool byPointer);
    void pointerActiveChanged();
    void touchesChanged();
    void controllerTypeChanged();

private:
    bool eventFilter(QObject* window, QEvent* event) override;
    void LookForJoystick();
    void ReadJoystick();
    void Update();
    enum class Tool { Pointer, Keys, Pad };
    void Take(Tool tool);

    Tool tool_ = Tool::Pointer;
    bool pointerUsed_ = false;
    /// Phones have nothing else.
    bool touches_ = QStringList{"android", "ios"}.contains(QSysInfo::productType());
    QPointF pointer_;
    ControllerType controllerType_ = Xbox;

    bool controllerEnabled_ = false;
    Gamepad pad_;
    std::shared_ptr<Joystick> joystick_;

    QPointer<QQuickWindow> window_;
};

/// Makes it known to QML. A screen that is shown by itself, as in a test, gets one that stays with the mouse.
struct QmlInputTypeHelper {
    Q_GADGET
    QML_FOREIGN(ulvar::InputTypeHelper)
    QML_NAMED_ELEMENT(InputTypeHelper)
    QML_SINGLETON

public:
    static InputTypeHelper* create(QQmlEngine* engine, QJSEngine*);
};

}  // namespace ulvar
