import QtQuick
import Ulvar.Stage
import Ulvar.Elements

/// A planet by its number in the rules: `Planet { kind: 4; seat: 2 }`. With a seat it stands for a player and has the
/// orbit of that seat.
Item {
    id: planet
    property int kind: -1
    property int seat: -1
    property real size: Theme.signLarge

    readonly property bool known: kind >= 0 && kind < Theme.kinds.length

    implicitWidth: size
    implicitHeight: size

    Sign {
        anchors.centerIn: parent
        name: planet.known ? `planet-${Theme.kinds[planet.kind]}` : ""
        size: planet.seat >= 0 ? planet.size * 0.75 : planet.size
    }
    Orbit {
        anchors.fill: parent
        visible: planet.known && planet.seat >= 0
        seat: planet.seat
        color: planet.known ? Theme.kindColors[planet.kind] : Theme.soft
        thickness: Math.max(1.5, planet.size * 0.05)
    }
}
