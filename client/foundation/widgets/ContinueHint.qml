import QtQuick
import Ulvar.Stage
import Ulvar.Foundation

/// How to go on from what only has to be read, by the tool in hand.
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
