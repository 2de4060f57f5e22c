import QtQuick
import Ulvar.Stage
import Ulvar.Foundation

/// A small scene, in a corner of the gallery.
Item {
    id: root
    required property QtObject manager
    required property string name

    anchors.fill: parent

    Panel {
        anchors { right: parent.right; bottom: parent.bottom; margins: 2 * Theme.wide }
        width: 480
        height: 270
        color: root.name === "Day" ? Theme.hover : Theme.raised

        TapHandler {
            enabled: root.name === "Guest"
            onTapped: root.visible = false
        }
        Label {
            anchors.centerIn: parent
            text: root.name
            font.pixelSize: Theme.title
        }
    }
}
