import QtQuick
import QtQuick.Templates as T
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Menu

/// Lobbies, each of which opens with a click.
Item {
    id: root
    required property LobbyListManager manager

    Label {
        height: refresh.height
        text: root.manager.title
        font.weight: Font.DemiBold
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
    ListView {
        id: list
        anchors { fill: parent; topMargin: refresh.height + Theme.sign }
        clip: true
        spacing: Theme.gap
        boundsBehavior: Flickable.StopAtBounds
        reuseItems: true
        model: root.manager.lobbies
        T.ScrollBar.vertical: ScrollBar {}
        delegate: T.Button {
            id: row
            required property var modelData

            objectName: "Lobby" + modelData.id
            width: ListView.view.width
            height: Theme.compact ? 72 : 62
            text: modelData.name
            hoverEnabled: true
            focusPolicy: Qt.StrongFocus
            onClicked: root.manager.open(modelData.id)

            background: Rectangle {
                radius: Theme.cornerLarge
                color: row.hovered ? Theme.hover : Theme.raised
                border { width: row.visualFocus ? 2 : Theme.thin; color: row.visualFocus ? Theme.text : Theme.line }
            }
            Column {
                x: Theme.sign - 1
                anchors.verticalCenter: parent.verticalCenter
                spacing: 2

                Label {
                    width: 320
                    text: row.text
                    elide: Text.ElideRight
                    font.weight: Font.DemiBold
                }
                Label {
                    text: row.modelData.kind
                    color: Theme.soft
                    font.pixelSize: Theme.caption
                }
            }
            Sign {
                anchors { right: parent.right; rightMargin: Theme.room; verticalCenter: parent.verticalCenter }
                name: "right"
                tint: Theme.soft
            }
            ClickSound {}
        }
    }
    Label {
        anchors.centerIn: list
        visible: list.count === 0 && !root.manager.loading
        text: Texts.of("Lobby/None")
        color: Theme.faint
    }
    WaitingOrbit {
        anchors.centerIn: list
        visible: list.count === 0 && root.manager.loading
    }
}
