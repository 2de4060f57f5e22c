import QtQuick
import QtQuick.Templates as T
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Menu

/// A list of replays to choose from: `ReplayList { manager: profile.replays }`. Its last 12 units are the scroll bar's.
ListView {
    id: list
    required property ReplaysManager manager

    spacing: 8
    clip: true
    boundsBehavior: Flickable.StopAtBounds
    // Rows are made only when they come into sight.
    cacheBuffer: 0
    model: manager.replays
    T.ScrollBar.vertical: ScrollBar {}

    delegate: Pressable {
        id: row
        required property var modelData

        objectName: `Replay${modelData.id}`
        width: ListView.view.width - Theme.pad
        // On phones the players stand below the time, because four of them have no room beside it.
        implicitHeight: Theme.compact ? 116 : 76
        onClicked: list.manager.play(modelData.id)

        background: Rectangle {
            radius: Theme.cornerLarge
            color: row.hovered ? Theme.hover : Theme.raised
            border { width: Theme.thin; color: Theme.line }
            FocusRing { anchors.margins: 0; shown: row.visualFocus }
        }
        contentItem: Item {
            Grid {
                x: 18
                y: Theme.compact ? Theme.room : (parent.height - height) / 2
                columns: Theme.compact ? 2 : 1
                columnSpacing: Theme.room
                rowSpacing: 2
                verticalItemAlignment: Grid.AlignVCenter

                Label {
                    text: row.modelData.start
                    font { pixelSize: Theme.label; weight: Font.DemiBold }
                }
                Label {
                    text: row.modelData.end
                    color: Theme.soft
                    font.pixelSize: Theme.compact ? Theme.caption : Theme.readable(13)
                }
            }
            Repeater {
                model: row.modelData.players

                Row {
                    required property var modelData
                    required property int index
                    x: (Theme.compact ? 18 : 282) + 156 * index
                    y: Theme.compact ? parent.height - height - Theme.room : (parent.height - height) / 2
                    spacing: 10

                    PersonDisc {
                        person: parent.modelData
                        ground: Theme.raised
                        size: 40
                    }
                    TextOverflowScroll {
                        anchors.verticalCenter: parent.verticalCenter
                        width: Math.min(implicitWidth, 96)
                        text: parent.modelData.name
                        font.pixelSize: Theme.label
                    }
                }
            }
            Row {
                anchors { right: parent.right; rightMargin: Theme.compact ? 0 : Theme.pad }
                y: Theme.compact ? 0 : (parent.height - height) / 2

                ActionButton {
                    objectName: "Play"
                    sign: "play"
                    signSize: Theme.signSmall
                    kind: ActionButton.Aside
                    onClicked: list.manager.play(row.modelData.id)
                }
                ActionButton {
                    objectName: "Remove"
                    visible: row.modelData.removable
                    sign: "close"
                    kind: ActionButton.Aside
                    onClicked: list.manager.remove(row.modelData.id)
                }
            }
        }
    }
}
