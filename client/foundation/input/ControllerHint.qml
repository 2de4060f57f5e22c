import QtQuick
import Ulvar.Stage
import Ulvar.Foundation

/// The name of the gamepad's button for an action. It is visible only while a gamepad is in use.
Rectangle {
    /// "A", "B", "X", "Y", "LB", "RB", "LT" or "RT".
    required property string button
    readonly property var switchNames: ({ LB: "L", RB: "R", LT: "ZL", RT: "ZR" })

    visible: Theme.usesPad
    implicitWidth: Math.max(height, name.implicitWidth + 2 * Theme.gap)
    implicitHeight: Theme.signLarge
    radius: button.length === 1 ? height / 2 : Theme.corner
    color: Theme.ink
    border { width: Theme.thin; color: Theme.edgeStrong }

    Label {
        id: name
        anchors.centerIn: parent
        text: InputTypeHelper.controllerType === InputTypeHelper.Switch && parent.switchNames[parent.button] || parent.button
        font { pixelSize: Theme.caption; weight: Font.Bold }
    }
}
