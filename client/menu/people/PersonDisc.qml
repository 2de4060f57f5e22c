import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Elements

/// A person in the menu: white is you, outlined a guest, dark anybody else. Whoever has an account wears the picture that
/// they have chosen.
Rectangle {
    id: disc
    /// own, guest, computer or friend
    property string role
    property var elements: []
    /// -1: nobody knows it. Then a picture has no frame.
    property int rank: -1
    property real size: 48
    property bool blinks: false
    property bool outlined: role === "guest"
    property alias ground: avatar.ground
    readonly property bool own: role === "own"
    readonly property bool hasPicture: elements.length > 0 ? own || role === "friend" || role === "computer"
                                                     : rank >= 0 && (own || role === "friend")

    implicitWidth: size
    implicitHeight: size
    radius: size / 2
    color: hasPicture || outlined ? "transparent" : own ? Theme.text : Theme.hover
    border {
        width: own || hasPicture ? 0 : size > 60 ? 2 : 1.5
        color: outlined ? Theme.soft : Theme.edge
    }

    Avatar {
        id: avatar
        visible: disc.hasPicture
        elements: disc.hasPicture ? disc.elements : []
        rank: disc.rank
        own: disc.own
        blinks: disc.blinks
        size: disc.size
    }
    Sign {
        anchors.centerIn: parent
        visible: !disc.hasPicture
        name: disc.role === "guest" ? "guest" : disc.role === "computer" ? "computer" : "person"
        tint: disc.own ? Theme.ink : Theme.text
        size: disc.size * 0.5
    }
}
