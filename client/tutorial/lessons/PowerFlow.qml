import QtQuick
import Ulvar.Stage
import Ulvar.Foundation

/// Power tokens on their way through the three bowls, in a loop. When power burns, one is given up for each that moves.
Row {
    id: root
    property bool burns: false
    /// The width that the picture may take.
    property real room: 244
    readonly property real bowlWidth: Math.min(76, (room - 2 * spacing) / 3)
    /// The index in `bowls` of what is shown at the moment.
    property int moment: 0
    /// The number of tokens in each of the three bowls, moment by moment.
    readonly property var bowls: burns ? [[0, 4, 0], [0, 2, 1], [0, 0, 2]] : [[2, 2, 0], [1, 3, 0], [0, 4, 0], [0, 3, 1], [0, 2, 2]]

    spacing: Theme.compact ? Theme.hair : Theme.gap

    Drift on moment {
        running: Theme.motion > 0
        to: root.bowls.length
        steps: root.bowls.length
        seconds: 1.1 * root.bowls.length
    }

    Repeater {
        model: 3

        Rectangle {
            id: bowl
            required property int index
            readonly property int tokens: root.bowls[Math.min(root.moment, root.bowls.length - 1)][index]

            width: root.bowlWidth
            height: 56
            radius: Theme.cornerLarge
            color: Theme.raised
            border { width: Theme.thin; color: index === 2 ? Theme.power : Theme.edge }

            Label {
                anchors { horizontalCenter: parent.horizontalCenter; top: parent.top; topMargin: Theme.hair }
                text: ["I", "II", "III"][bowl.index]
                color: Theme.soft
                font.pixelSize: Theme.caption
            }
            Row {
                anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: Theme.gap }
                spacing: 2
                Repeater {
                    model: bowl.tokens
                    Sign { name: "power-token"; size: Math.min(Theme.signSmall, root.bowlWidth / 4 - 3) }
                }
            }
        }
    }
}
