import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Elements

/// The picture of a scenario: its planets on an orbit, large ones in front and small ones behind. A painted picture
/// from the content server replaces them if there is one.
Item {
    id: root
    property var planets: []
    property string painted: ""
    /// The middle of the orbit, as a part of the width.
    property real middle: 0.5
    readonly property real middleX: width * middle
    readonly property real middleY: height * 0.5
    readonly property real radiusX: Math.min(height * 0.84, width - middleX - 40)
    readonly property real radiusY: height * 0.315

    clip: true

    StarrySky {
        anchors.fill: parent
        light: root.middle
    }
    CloudImage {
        id: painting
        readonly property bool isThere: pictureSize.width > 0
        readonly property real ratio: isThere ? pictureSize.width / pictureSize.height : 1
        anchors.centerIn: parent
        width: Math.max(root.width, root.height * ratio)
        height: width / ratio
        path: root.painted
        jpg: true
    }
    // Darkens the painted picture at the left, where a text stands.
    Rectangle {
        width: parent.width * 0.6
        height: parent.height
        visible: painting.isThere && root.middle > 0.5
        gradient: Gradient {
            orientation: Gradient.Horizontal
            GradientStop { position: 0; color: Theme.ink }
            GradientStop { position: 1; color: "transparent" }
        }
    }
    Repeater {
        model: painting.isThere ? [] : [0.62, 1, 1.34]
        Rectangle {
            required property real modelData
            x: root.middleX - root.radiusX * modelData
            y: root.middleY - root.radiusX * modelData
            width: 2 * root.radiusX * modelData
            height: width
            radius: width / 2
            color: "transparent"
            border { width: modelData === 1 ? 2 : 1; color: modelData === 1 ? Theme.edge : Theme.line }
            transform: Scale {
                origin.y: root.radiusX * modelData
                yScale: root.radiusY / root.radiusX
            }
        }
    }
    Repeater {
        model: painting.isThere ? 0 : root.planets.length
        Planet {
            required property int index
            // The angle on the orbit. The first planet stands in front.
            readonly property real angle: Math.PI / 2 + 0.3 - index * 2 * Math.PI / root.planets.length
            readonly property real nearness: (1 + Math.sin(angle)) / 2

            kind: root.planets[index] ?? -1
            size: root.height * (0.07 + 0.13 * nearness)
            z: nearness
            x: root.middleX + root.radiusX * Math.cos(angle) - size / 2
            y: root.middleY + root.radiusY * Math.sin(angle) - size / 2

            NumberAnimation on opacity {
                from: 0
                to: 1
                duration: Theme.slow
            }
        }
    }
}
