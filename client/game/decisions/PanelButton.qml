import QtQuick
import Ulvar.Stage
import Ulvar.Foundation

/// A button at the foot of a panel. It is larger than other buttons, because it gives the player's answer.
ActionButton {
    readonly property Item buttons: parent?.parent ?? null

    implicitHeight: Theme.compact ? 60 : 48
    width: Theme.compact && buttons?.isAlone ? buttons.width : implicitWidth
    leftPadding: Theme.wide - 4
    rightPadding: leftPadding
    font.pixelSize: Theme.body

    ControllerHint {
        anchors { horizontalCenter: parent.horizontalCenter; verticalCenter: parent.top }
        visible: parent.filled && parent.enabled && Theme.usesPad
        button: "X"
    }
}
