import QtQuick
import Ulvar.Stage
import Ulvar.Foundation

/// A person in the menu: white is you, outlined a guest, dark anybody else.
Rectangle {
    id: disc
    /// own, guest, computer or friend
    property string role
    property real size: 48
    property bool blinks: false
    readonly property bool own: role === "own"

    implicitWidth: size
    implicitHeight: size
    radius: size / 2
    color: own ? Theme.text : role === "guest" ? "transparent" : Theme.hover
    border { width: own ? 0 : size > 60 ? 2 : 1.5; color: role === "guest" ? Theme.soft : Theme.edge }

    Sign {
        anchors.centerIn: parent
        visible: !face.visible
        name: disc.role === "guest" ? "guest" : disc.role === "computer" ? "computer" : "person"
        tint: disc.own ? Theme.ink : Theme.text
        size: disc.size * 0.5
    }
    HALController {
        id: face
        anchors.centerIn: parent
        visible: disc.blinks && disc.role === "computer"
        tint: Theme.text
        size: disc.size * 0.5
    }
}
