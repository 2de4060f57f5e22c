import QtQuick
import Ulvar.Stage
import Ulvar.Elements

/// How far the kinds of planets are from a Terra home: the seven kinds in the terraforming ring with a dot for each
/// step, and below them the kinds outside the ring.
Column {
    id: root
    readonly property var names: ["Terra", "Oxide", "Volcanic", "Desert", "Swamp", "Titanium", "Ice", "Vessa", "Lost", "Transdim"]
    readonly property real size: Math.min(32, (width - 6 * Theme.gap) / 7)

    spacing: Theme.gap

    component Kind: Column {
        id: entry
        required property int kind
        property int steps: 0

        objectName: root.names[kind]
        spacing: Theme.hair

        Planet {
            kind: entry.kind
            size: root.size
        }
        // One below the other, so that they keep apart from those of the neighbours.
        Column {
            anchors.horizontalCenter: parent.horizontalCenter
            spacing: 2
            Repeater {
                model: entry.steps
                Rectangle { width: 5; height: 5; radius: 2.5; color: Theme.soft }
            }
        }
    }

    Row {
        anchors.horizontalCenter: parent.horizontalCenter
        spacing: Theme.gap
        Repeater {
            model: [4, 5, 6, 0, 1, 2, 3]
            Kind {
                required property int index
                required property int modelData
                kind: modelData
                steps: Math.abs(index - 3)
            }
        }
    }
    Row {
        anchors.horizontalCenter: parent.horizontalCenter
        spacing: Theme.wide
        Repeater {
            model: [7, 8, 9]
            Kind {
                required property int modelData
                kind: modelData
            }
        }
    }
}
