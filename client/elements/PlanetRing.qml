import QtQuick
import QtQuick.Templates as T
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Elements

/// The seven home planets in a ring; neighbours are one step of terraforming apart. A click emits `picked`. When
/// `selected` changes, the ring turns that planet to the top the short way.
///
///     PlanetRing { selected: manager.planet; onPicked: kind => manager.selectPlanet(kind); Label { text: "Derarid" } }
Item {
    id: ring
    property int selected: 0
    property real radius: 159
    property real planetSize: 52
    /// Whether each planet can be chosen. `seats` and `names` tell which player has it.
    property var free: [true, true, true, true, true, true, true]
    property var seats: []
    property var names: []
    /// Whether only the planet on top is there
    property bool alone: false
    /// The items in the middle of the ring
    default property alias middle: content.data
    signal picked(int kind)

    /// The planet on top. It isn't limited to 0 to 6, so that the ring can turn on in the same direction.
    property int target: 0
    property real position: target
    // Rounding can end a turn beside its target.
    readonly property bool turning: Math.abs(position - target) > 0.01

    Component.onCompleted: target = selected
    onSelectedChanged: {
        const steps = ((selected - target) % 7 + 7) % 7;
        target += steps > 3 ? steps - 7 : steps;
    }
    Behavior on position {
        NumberAnimation { duration: Theme.slow; easing.type: Theme.easeMove }
    }

    ControllerSelectable.group: true
    implicitWidth: 2 * (radius + planetSize)
    implicitHeight: implicitWidth

    Rectangle {
        anchors.centerIn: parent
        width: 2 * ring.radius
        height: width
        radius: width / 2
        visible: !ring.alone
        color: "transparent"
        border { width: 1.5; color: Theme.line }
    }
    Repeater {
        id: planets
        model: 7

        T.AbstractButton {
            id: planet
            required property int index
            readonly property bool chosen: index === ring.selected
            readonly property int seat: ring.seats[index] ?? -1
            readonly property real angle: ring.alone ? 0 : (index - ring.position) * 2 * Math.PI / 7

            objectName: "Home" + index
            visible: chosen || !ring.alone
            x: ring.width / 2 + ring.radius * Math.sin(angle) - width / 2
            y: ring.height / 2 - ring.radius * Math.cos(angle) - height / 2
            z: chosen ? 1 : 0
            width: ring.planetSize * (chosen ? 2.06 : 1.3)
            height: width
            focusPolicy: Qt.StrongFocus
            // The way into the ring leads to the planet on top. There, another press commits nothing.
            ControllerSelectable.chosen: chosen && !activeFocus
            // From the planet on top, the "down" key leads to the next planet.
            ControllerSelectable.down: chosen ? planets.itemAt((index + 1) % 7) : null
            hoverEnabled: true
            // While the ring turns, another planet may come below the pointer.
            onClicked: {
                if (!ring.turning)
                    ring.picked(index);
            }

            // Covers the ring's line, so that it ends before the planet.
            background: Rectangle {
                radius: width / 2
                color: Theme.panel
                border { width: planet.chosen ? 2 : 0; color: Theme.chosen }

                FocusRing { shown: planet.visualFocus }
            }
            contentItem: Item {
                Item {
                    anchors.centerIn: parent
                    width: 1.42 * ring.planetSize
                    height: width
                    opacity: (ring.free[planet.index] ?? true) ? 1 : 0.5
                    scale: planet.hovered && !planet.chosen ? 1.06 : 1

                    Planet {
                        anchors.centerIn: parent
                        kind: planet.index
                        size: ring.planetSize * (planet.chosen ? 1.5 : planet.seat >= 0 ? 1.08 : 1)
                        Behavior on size { NumberAnimation { duration: Theme.slow / 2 } }
                    }
                    Orbit {
                        anchors.fill: parent
                        visible: !planet.chosen
                        seat: planet.seat
                        color: Theme.kindColors[planet.index]
                        thickness: 1.8
                    }
                }
                Label {
                    anchors { horizontalCenter: parent.horizontalCenter; top: parent.bottom; topMargin: planet.chosen ? -2 : 4 }
                    text: ring.names[planet.index] ?? ""
                    color: Theme.soft
                    font.pixelSize: Theme.caption + (Theme.compact ? 0 : 0.5)
                }
            }
            Behavior on width { NumberAnimation { duration: Theme.slow / 2 } }
        }
    }
    Item {
        id: content
        anchors.centerIn: parent
        width: 2 * ring.radius - 1.5 * ring.planetSize
        height: width
    }
}
