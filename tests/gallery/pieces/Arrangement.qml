import QtQuick
import Ulvar.Stage
import Ulvar.Foundation

/// The game's screen in outline. It follows the window's size, and the switch between desktop and small screens.
Item {
    id: piece
    readonly property real side: Theme.compact ? 216 : 316

    component Part: Panel {
        property alias text: name.text
        Label {
            id: name
            anchors { fill: parent; margins: Theme.pad }
            wrapMode: Text.Wrap
            verticalAlignment: Text.AlignTop
        }
    }

    Column {
        id: strips
        x: Theme.room
        y: Theme.room
        width: piece.side
        spacing: Theme.gap

        Repeater {
            model: ["Mira", "Tomas", "Juno", "Okon"]
            Part {
                required property string modelData
                width: parent.width
                height: Theme.compact ? 94 : 168
                text: modelData
            }
        }
    }
    Part {
        anchors { left: strips.left; right: strips.right; top: strips.bottom; bottom: bar.top; topMargin: Theme.gap; bottomMargin: Theme.gap }
        text: "Log"
    }
    Part {
        id: research
        anchors { right: parent.right; top: parent.top; bottom: Theme.compact ? bar.top : parent.bottom; margins: Theme.room; bottomMargin: Theme.compact ? Theme.gap : Theme.room }
        width: Theme.compact ? 276 : 440
        text: "Research"
    }
    Part {
        anchors { left: strips.right; right: research.left; top: parent.top; bottom: bar.top; margins: Theme.gap; topMargin: Theme.room }
        text: "Board"

        AspectRatioFitter {
            minAspectRatio: 8 / 7
            maxAspectRatio: 4 / 3
            scale: 0.9

            Rectangle {
                anchors.fill: parent
                radius: Theme.cornerLarge
                color: Theme.floor

                Label {
                    anchors.centerIn: parent
                    text: "Keeps its shape"
                    color: Theme.faint
                }
            }
        }
    }
    Part {
        id: bar
        anchors { left: parent.left; right: Theme.compact ? parent.right : research.left; bottom: parent.bottom; margins: Theme.room; rightMargin: Theme.compact ? Theme.room : Theme.gap }
        height: Theme.compact ? 88 : 136
        text: "Build a mine: choose a planet"

        ActionButton {
            anchors { right: parent.right; bottom: parent.bottom; margins: Theme.pad }
            text: "Build"
            sign: "check"
            kind: ActionButton.Commit
        }
    }
}
