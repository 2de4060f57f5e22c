import QtQuick
import Ulvar.Stage

/// A sign on a disc that says what kind of player somebody is: `PlayerDisc { sign: "computer" }`.
Rectangle {
    id: disc
    property string sign: "person"
    /// Whether it is the user.
    property bool own: false
    property real size: 80

    implicitWidth: size
    implicitHeight: size
    radius: size / 2
    color: own ? Theme.text : sign === "guest" ? "transparent" : Theme.hover
    border { width: own ? 0 : 1.5; color: sign === "guest" ? Theme.soft : Theme.edge }

    Sign {
        anchors.centerIn: parent
        name: disc.sign
        tint: disc.own ? Theme.ink : Theme.text
        size: disc.size * 0.5
    }
}
