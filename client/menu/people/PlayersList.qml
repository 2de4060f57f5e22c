import QtQuick
import QtQuick.Templates as T
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Menu

/// The players on the platform, in the right column of a page.
Item {
    id: root
    required property PlayersManager manager

    Label {
        id: heading
        height: refresh.height
        text: Texts.of("People/Players")
        font.weight: Font.DemiBold
    }
    ActionButton {
        id: refresh
        objectName: "RefreshPlayers"
        anchors.right: parent.right
        width: Theme.touch + Theme.hair
        height: width
        sign: "refresh"
        onClicked: root.manager.refresh()
    }
    ListView {
        id: list
        anchors { left: parent.left; right: parent.right; top: heading.bottom; bottom: parent.bottom; topMargin: Theme.gap }
        clip: true
        boundsBehavior: Flickable.StopAtBounds
        reuseItems: true
        model: root.manager.players
        T.ScrollBar.vertical: ScrollBar {}
        delegate: T.Button {
            id: row
            required property var modelData

            objectName: "Player" + modelData.id
            width: ListView.view.width
            height: Theme.touch + Theme.pad
            text: modelData.name
            hoverEnabled: true
            focusPolicy: Qt.StrongFocus
            onClicked: root.manager.choose(modelData.id)

            background: Rectangle {
                color: row.hovered ? Theme.raised : "transparent"

                Rectangle {
                    anchors.bottom: parent.bottom
                    width: parent.width
                    height: Theme.thin
                    color: Theme.line
                }
            }
            PersonDisc {
                id: disc
                anchors.verticalCenter: parent.verticalCenter
                size: 36
            }
            Label {
                anchors { left: disc.right; leftMargin: Theme.pad; right: parent.right; verticalCenter: parent.verticalCenter }
                text: row.text
                elide: Text.ElideRight
                font { pixelSize: Theme.label; weight: Font.DemiBold }
            }
            ClickSound {}
        }
    }
    Label {
        anchors.centerIn: list
        visible: list.count === 0 && !root.manager.loading
        text: Texts.of("People/Nobody")
        color: Theme.faint
    }
    WaitingOrbit {
        anchors.centerIn: list
        visible: list.count === 0 && root.manager.loading
    }
}
