import QtQuick
import Ulvar.Stage
import Ulvar.Foundation

/// A button with a second action, for the right mouse button or for holding it:
///
///     DualButton { sign: "plus"; onClicked: bid++; onAlternativeClicked: bid += 5 }
ActionButton {
    id: button
    signal alternativeClicked
    /// Has the delays of the second action.
    readonly property DualPress press: DualPress {
        onClicked: button.clicked()
        onAlternativeClicked: button.alternativeClicked()
    }

    down: area.pressed && area.containsMouse

    MouseArea {
        id: area
        anchors.fill: parent
        acceptedButtons: Qt.LeftButton | Qt.RightButton
        hoverEnabled: true
        onPressed: {
            button.forceActiveFocus(Qt.MouseFocusReason);
            button.press.press();
        }
        onReleased: mouse => button.press.release(mouse.button === Qt.RightButton)
        onContainsMouseChanged: button.press.setOver(containsMouse)
        onCanceled: button.press.cancel()
    }
}
