import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Pieces

Page {
    id: piece

    readonly property var players: ["Juno", "Lark", "Orrin", "Pip", "Tamsin", "Bram", "Isolde", "Quill", "Wren", "Faye"]

    Section {
        title: "Players"
        note: "Drag one to a seat. Up and down scrolls the list."

        ListView {
            width: 240
            height: 400
            clip: true
            spacing: Theme.hair
            model: ListModel { id: pool }
            delegate: Draggable {
                required property int index
                required property string name
                width: ListView.view.width
                height: Theme.touch + Theme.gap
                triggerDirections: Draggable.Horizontal

                Panel {
                    anchors.fill: parent
                    color: Theme.raised

                    Row {
                        anchors { verticalCenter: parent.verticalCenter; left: parent.left; leftMargin: Theme.pad }
                        spacing: Theme.gap
                        Sign { anchors.verticalCenter: parent.verticalCenter; name: "person"; tint: Theme.soft }
                        Label { text: name; font { pixelSize: Theme.label; weight: Font.DemiBold } }
                    }
                    ActionButton {
                        objectName: "Remove" + name
                        anchors { right: parent.right; verticalCenter: parent.verticalCenter }
                        kind: ActionButton.Aside
                        sign: "close"
                        onClicked: pool.remove(index)
                    }
                }
            }
            Component.onCompleted: piece.players.forEach(name => pool.append({ name: name }))
        }
    }
    Section {
        title: "Seats"

        Repeater {
            model: 3
            DropTarget {
                id: seat
                required property int index
                property string player
                objectName: "seat" + index
                width: 216
                height: 272

                function take(name: string): void {
                    if (player)
                        pool.append({ name: player });
                    player = name;
                }
                onDropped: item => {
                    take(item.name);
                    item.accept();
                    pool.remove(item.index);
                }

                Panel {
                    anchors.fill: parent
                    color: Theme.raised
                    border.color: seat.player ? Theme.edge : Theme.can
                }
                Label {
                    x: Theme.room
                    y: Theme.pad
                    color: Theme.faint
                    font.pixelSize: Theme.caption
                    text: "Player " + (seat.index + 1)
                }
                Column {
                    anchors.centerIn: parent
                    visible: !seat.player
                    spacing: Theme.pad
                    Sign {
                        anchors.horizontalCenter: parent.horizontalCenter
                        name: "plus"
                        tint: Theme.can
                        size: Theme.signHero
                    }
                    Label {
                        color: Theme.soft
                        font.pixelSize: Theme.label
                        text: "Drag a player here"
                    }
                }
                Column {
                    anchors.horizontalCenter: parent.horizontalCenter
                    y: 44
                    visible: seat.player
                    spacing: Theme.gap
                    Rectangle {
                        anchors.horizontalCenter: parent.horizontalCenter
                        width: 84
                        height: width
                        radius: width / 2
                        color: Theme.hover
                        border { width: 2; color: Theme.edge }
                        Sign { anchors.centerIn: parent; name: "person"; size: 44 }
                    }
                    Label {
                        anchors.horizontalCenter: parent.horizontalCenter
                        text: seat.player
                        font { pixelSize: Theme.body; weight: Font.DemiBold }
                    }
                }
                ActionButton {
                    anchors { right: parent.right; top: parent.top }
                    visible: seat.player
                    kind: ActionButton.Aside
                    sign: "close"
                    onClicked: seat.take("")
                }
            }
        }
    }
}
