import QtQuick
import Ulvar.Stage
import Ulvar.Foundation

/// Tells how to go on after a text has been read: by a click, a key or a gamepad's button.
Row {
    id: root
    /// The width at which the text wraps.
    property real room: Infinity

    spacing: Theme.gap

    ControllerHint {
        id: button
        anchors.verticalCenter: parent.verticalCenter
        button: "A"
    }
    Label {
        anchors.verticalCenter: parent.verticalCenter
        width: Math.min(implicitWidth, root.room - (button.visible ? button.width + root.spacing : 0))
        text: Texts.of(Theme.usesPad ? "Tutorial/Continue"
                       : InputTypeHelper.touches ? "Tutorial/TapToContinue" : "Tutorial/ClickToContinue")
        wrapMode: Text.Wrap
        color: Theme.soft
        font.pixelSize: Theme.label
    }
}
