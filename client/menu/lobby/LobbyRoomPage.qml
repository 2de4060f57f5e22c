import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Menu

MenuPage {
    id: root
    required property LobbyRoomManager manager
    required property LobbySettingsManager settings
    property bool showsPlayers: false
    /// On phones the right column takes the place of seats and chat.
    property bool showsColumn: false

    tweener: manager.tweener
    title: manager.name
    hasBack: true
    contentHeight: 592
    onBack: manager.back()

    Item {
        id: main
        width: Theme.compact ? parent.width : 1048
        height: parent.height
        visible: !root.showsColumn

        Item {
            id: seats
            width: parent.width
            height: Theme.compact ? 160 : 167
        }
        ChatView {
            anchors { left: parent.left; right: parent.right; top: seats.bottom; bottom: parent.bottom; topMargin: Theme.wide }
            manager: root.manager.chat
            hint: Texts.of("LobbyRoom/Write")
        }
        WaitingOrbit {
            anchors.centerIn: parent
            visible: root.manager.loading
        }
    }
    Rectangle {
        x: 1080
        y: -parent.y
        width: Theme.thin
        height: root.panel.height
        visible: !Theme.compact
        color: Theme.line
    }
    Row {
        id: choice
        anchors.right: parent.right
        y: -parent.y + (Theme.compact ? 13 : 23)
        spacing: Theme.compact ? Theme.pad : 0

        Repeater {
            model: ["Settings", "Players"]
            ActionButton {
                required property string modelData
                required property int index
                objectName: "Lobby" + modelData
                width: Theme.compact ? implicitWidth : 132
                text: Texts.of("LobbyRoom/" + modelData)
                current: root.showsPlayers === (index === 1) && (!Theme.compact || root.showsColumn)
                onClicked: {
                    root.showsColumn = Theme.compact && !current;
                    root.showsPlayers = index === 1;
                }
            }
        }
    }
    Item {
        anchors.right: parent.right
        width: Theme.compact ? parent.width : 264
        height: parent.height
        visible: !Theme.compact || root.showsColumn

        LobbySettings {
            width: parent.width
            visible: !root.showsPlayers
            manager: root.settings
        }
        PlayersList {
            anchors.fill: parent
            visible: root.showsPlayers
            manager: root.manager.players
        }
    }
}
