import QtQuick
import Ulvar.Stage

/// A bar with a player's won games, which are brighter, and lost games.
Row {
    id: bar
    required property int won
    required property int lost
    readonly property real room: width - (wonPart.visible && lostPart.visible ? spacing : 0)
    spacing: 3

    Rectangle {
        id: wonPart
        visible: bar.won > 0
        width: bar.room * bar.won / Math.max(1, bar.won + bar.lost)
        height: 6
        radius: 3
        color: Theme.text
    }
    Rectangle {
        id: lostPart
        visible: bar.lost > 0 || bar.won === 0
        width: bar.lost > 0 ? bar.room * bar.lost / (bar.won + bar.lost) : bar.room
        height: 6
        radius: 3
        color: Theme.edge
    }
}
