import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Menu

/// A card with somebody's picture, name and what can be done about them.
Modal {
    id: root
    required property SmallProfileManager manager
    readonly property var person: manager.person

    anchors.fill: parent
    open: manager.tweener.shown
    Keys.onEscapePressed: manager.close()

    Tweened {
        tweener: root.manager.tweener
        PanelLayout { name: "Enter"; seconds: Theme.normal / 1000; easing: Theme.easeIn }
        PanelLayout { name: "Exit"; seconds: Theme.quick / 1000; easing: Theme.easeOut; opacity: 0 }

        Veil {
            anchors.fill: parent
            onClicked: root.manager.close()
        }
        Panel {
            anchors.centerIn: parent
            width: 354
            height: content.height + 60
            border.color: Theme.edgeStrong

            MouseArea { anchors.fill: parent }
            Column {
                id: content
                anchors { left: parent.left; right: parent.right; top: parent.top; margins: Theme.wide; topMargin: 36 }
                spacing: Theme.room

                PersonDisc {
                    anchors.horizontalCenter: parent.horizontalCenter
                    role: root.person.role
                    elements: root.person.elements
                    rank: root.person.rank
                    size: 120
                }
                Label {
                    width: parent.width
                    horizontalAlignment: Text.AlignHCenter
                    text: root.person.name
                    elide: Text.ElideRight
                    maximumLineCount: 1
                    font { pixelSize: Theme.display; weight: Font.Light }
                }
                FriendButtons {
                    width: parent.width
                    manager: root.manager.friendship
                }
            }
            ActionButton {
                objectName: "CloseProfile"
                anchors { right: parent.right; top: parent.top; margins: Theme.pad }
                sign: "close"
                kind: ActionButton.Aside
                onClicked: root.manager.close()
            }
        }
    }
}
