import QtQuick
import Ulvar.Stage

/// A surface on which other items lie. It keeps clicks between them from what lies below the panel.
Rectangle {
    id: panel
    /// Whether the panel lets clicks through, because the item that it belongs to takes them itself.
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
