import QtQuick
import Ulvar.Stage

/// Darkens everything below it and keeps clicks and the mouse wheel from it.
Rectangle {
    id: veil
    signal clicked

    color: Theme.space
    opacity: Theme.veil

    MouseArea {
        anchors.fill: parent
        acceptedButtons: Qt.AllButtons
        hoverEnabled: true
        onClicked: veil.clicked()
        onWheel: wheel => wheel.accepted = true
    }
}
