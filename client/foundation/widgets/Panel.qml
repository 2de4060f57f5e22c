import QtQuick
import Ulvar.Stage

/// The plate on which things stand. Clicks between them are not meant for what lies below.
Rectangle {
    id: panel
    /// It is only the ground of something that takes clicks itself.
    property bool isGround: false

    color: Theme.panel
    border.color: Theme.line
    border.width: Theme.thin
    radius: Theme.cornerLarge

    MouseArea {
        anchors.fill: parent
        enabled: !panel.isGround
        acceptedButtons: Qt.AllButtons
        hoverEnabled: enabled
        onWheel: wheel => wheel.accepted = true
    }
}
