import QtQuick
import Ulvar.Stage
import Ulvar.Foundation

/// Tells how to go on after a text has been read: by a click, a key or a gamepad's button.
Row {
    spacing: Theme.gap

    ControllerHint {
        anchors.verticalCenter: parent.verticalCenter
        button: "A"
    }
    Label {
        anchors.verticalCenter: parent.verticalCenter
        text: Texts.of(!InputTypeHelper.pointerActive ? "Tutorial/Continue"
                       : InputTypeHelper.touches ? "Tutorial/TapToContinue" : "Tutorial/ClickToContinue")
        color: Theme.soft
        font.pixelSize: Theme.label
    }
}
