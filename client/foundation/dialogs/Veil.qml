import QtQuick
import Ulvar.Stage

/// Dims what lies below and keeps clicks and the wheel from it.
Rectangle {
    color: Theme.space
    opacity: Theme.veil

    MouseArea {
        anchors.fill: parent
        acceptedButtons: Qt.AllButtons
        hoverEnabled: true
        onWheel: wheel => wheel.accepted = true
    }
}
