import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Elements

/// The player at a seat: the home planet in the seat's orbit or, before the player has a faction, the sign of a person.
Item {
    id: picture
    property int kind: -1
    property int seat: -1
    property real size: 40
    /// Whether the computer player is thinking. Then something circles the planet.
    property bool thinking: false

    width: size
    height: size

    Planet {
        visible: known
        kind: picture.kind
        seat: picture.seat
        size: picture.size
    }
    Orbit {
        anchors.fill: parent
        visible: picture.kind < 0
        seat: picture.seat
        color: Theme.edgeStrong
        thickness: Math.max(1.5, picture.size * 0.05)
    }
    Sign {
        anchors.centerIn: parent
        visible: picture.kind < 0
        name: "person"
        tint: Theme.edgeStrong
        size: picture.size * 0.5
    }
    Item {
        anchors.fill: parent
        visible: picture.thinking
        Rotate on rotation { rotationsPerSecond: 0.5 }
        Rectangle {
            x: parent.width / 2 - width / 2
            y: -height / 2 + 1
            width: Math.max(5, picture.size * 0.15)
            height: width
            radius: width / 2
            color: Theme.text
        }
    }
}
