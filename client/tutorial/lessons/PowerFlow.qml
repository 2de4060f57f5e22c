import QtQuick
import Ulvar.Stage
import Ulvar.Foundation

/// Tokens on their way through the three bowls, again and again. When power burns, one goes up for another that moves.
Row {
    id: root
    property bool burns: false
    /// How wide it may become.
    property real room: 244
    readonly property real bowlWidth: Math.min(76, (room - 2 * spacing) / 3)
    /// Which of the pictures in `bowls` shows.
    property int moment: 0
    /// Tokens in each bowl.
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
