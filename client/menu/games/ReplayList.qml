import QtQuick
import QtQuick.Templates as T
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Menu

/// Replays to choose from: `ReplayList { manager: profile.replays }`.
ListView {
    id: list
    required property ReplaysManager manager

    spacing: 8
    clip: true
    boundsBehavior: Flickable.StopAtBounds
    model: manager.replays
    T.ScrollBar.vertical: ScrollBar {}

    delegate: T.Button {
        id: row
        required property var modelData

        objectName: `Replay${modelData.id}`
        width: ListView.view.width
        implicitHeight: Theme.compact ? 84 : 76
        hoverEnabled: true
        focusPolicy: Qt.StrongFocus
        onClicked: list.manager.play(modelData.id)

        background: Rectangle {
            radius: Theme.cornerLarge
            color: row.hovered ? Theme.hover : Theme.raised
            border { width: row.visualFocus ? 2 : Theme.thin; color: row.visualFocus ? Theme.text : Theme.line }
        }
        contentItem: Item {
            Column {
                x: 18
                anchors.verticalCenter: parent.verticalCenter
                spacing: 2

                Label {
                    text: row.modelData.start
                    font { pixelSize: Theme.label; weight: Font.DemiBold }
                }
                Label {
                    text: row.modelData.end
                    color: Theme.soft
                    font.pixelSize: Theme.compact ? Theme.caption : 13
                }
            }
            Repeater {
                model: row.modelData.players

                Row {
                    required property var modelData
                    required property int index
                    x: 246 + 156 * index
                    anchors.verticalCenter: parent.verticalCenter
                    spacing: 10

                    PersonDisc {
                        role: parent.modelData.role
                        elements: parent.modelData.elements
                        rank: parent.modelData.rank
                        ground: Theme.raised
                        size: 40
                    }
                    Label {
                        anchors.verticalCenter: parent.verticalCenter
                        width: Math.min(implicitWidth, 96)
                        text: parent.modelData.name
                        elide: Text.ElideRight
                        font.pixelSize: Theme.label
                    }
                }
            }
            Row {
                anchors { right: parent.right; rightMargin: Theme.pad; verticalCenter: parent.verticalCenter }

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
