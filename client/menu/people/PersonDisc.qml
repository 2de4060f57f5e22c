import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Elements

/// A person's picture in the menu, as a disc. Without a picture of its own the disc is white for the user, outlined for
/// a guest, and dark for everybody else.
Rectangle {
    id: disc
    /// A `Person`, or another object with a role, elements and a rank. These can also be set one by one.
    property var person: ({})
    /// One of own, guest, computer and friend.
    property string role: person.role ?? ""
    property var elements: person.elements ?? []
    /// The rank on the picture's rim. If it is unknown, which is -1, the picture has no rim.
    property int rank: person.rank ?? -1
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
