import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Menu

Item {
    id: root
    required property LobbyListManager manager

    Label {
        height: refresh.height
        text: root.manager.title
        font.weight: Font.DemiBold
    }
    Switch {
        objectName: "HideFull"
        anchors { right: order.left; rightMargin: Theme.wide - 2; verticalCenter: refresh.verticalCenter }
        width: implicitContentWidth + Theme.hair
        visible: !root.manager.own
        text: Texts.of("Lobby/HideFull")
        ink: Theme.soft
        on: root.manager.hideFull
        onSwitched: on => root.manager.setHideFull(on)
    }
    Selector {
        id: order
        objectName: "LobbyOrder"
        anchors { right: refresh.left; rightMargin: 14 }
        width: Theme.compact ? 206 : 176
        height: refresh.height
        visible: !root.manager.own
        model: root.manager.orders
        chosen: root.manager.order
        onPicked: index => root.manager.setOrder(index)
    }
    ActionButton {
        id: refresh
        objectName: "RefreshLobbies"
        anchors.right: parent.right
        width: Theme.touch + Theme.hair
        height: width
        sign: "refresh"
        onClicked: root.manager.refresh()
    }
    // When other lobbies are loaded, the list begins at its top.
    Connections {
        target: root.manager.lobbies
        function onLayoutChanged(): void {
            list.positionViewAtBeginning();
        }
    }
    RowList {
        id: list
        objectName: "LobbyRows"
        // The list is wider than its rows, because the scroll bar stands beside them.
        anchors { fill: parent; topMargin: refresh.height + Theme.sign; rightMargin: -Theme.pad }
        spacing: Theme.gap
        model: root.manager.lobbies
        delegate: Pressable {
            id: row
            required property var modelData

            objectName: "Lobby" + modelData.id
            width: ListView.view.width - Theme.pad
            height: Theme.compact ? 72 : 62
            text: modelData.name
            onClicked: root.manager.open(modelData.id)

            background: Rectangle {
                radius: Theme.cornerLarge
                color: row.hovered ? Theme.hover : Theme.raised
                border { width: Theme.thin; color: Theme.line }
                FocusRing { anchors.margins: 0; shown: row.visualFocus }
            }
            Column {
                x: Theme.sign - 1
                anchors.verticalCenter: parent.verticalCenter
                spacing: 2

                TextOverflowScroll {
                    width: 320
                    text: row.text
                    // Names that are written from right to left begin at the left, too.
                    horizontalAlignment: Text.AlignLeft
                    font { weight: Font.DemiBold; italic: row.modelData.invited }
                }
                Label {
                    text: row.modelData.invited ? Texts.of("Lobby/Invited").replace("%1", row.modelData.kind) : row.modelData.kind
                    color: Theme.soft
                    font.pixelSize: Theme.caption
                }
            }
            Row {
                x: 353
                anchors.verticalCenter: parent.verticalCenter
                spacing: Theme.pad

                Repeater {
                    model: row.modelData.seats
                    LobbySeatMark {
                        required property string modelData
                        who: modelData
                    }
                }
            }
            Row {
                x: 556
                anchors.verticalCenter: parent.verticalCenter
                spacing: Theme.room

                Repeater {
                    model: row.modelData.signs
                    Sign {
                        required property string modelData
                        name: modelData
                        tint: Theme.soft
                        size: Theme.signButton
                    }
                }
            }
            // The button to decline is only made for the few rows that need it.
            Loader {
                anchors { right: arrow.left; rightMargin: Theme.room; verticalCenter: parent.verticalCenter }
                active: row.modelData.invited
                sourceComponent: ActionButton {
                    onRaised: true
                    text: Texts.of("Games/Decline")
                    onClicked: root.manager.decline(row.modelData.id)
                }
            }
            Sign {
                id: arrow
                anchors { right: parent.right; rightMargin: Theme.room; verticalCenter: parent.verticalCenter }
                name: "right"
                tint: Theme.soft
            }
        }
    }
    EmptyList {
        anchors.fill: list
        visible: root.manager.empty || loading
        loading: root.manager.loading
        text: root.manager.emptyLine
    }
}
