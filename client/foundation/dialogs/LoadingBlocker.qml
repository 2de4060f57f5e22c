import QtQuick
import Ulvar.Stage
import Ulvar.Foundation

Modal {
    id: root
    required property LoadingBlockerManager manager

    anchors.fill: parent
    open: manager.tweener.open
    onlyWaits: !manager.buttonVisible
    subject: manager.text
    // Escape may come before the user has seen the box.
    onCancelled: if (manager.boxVisible) manager.buttonClicked()
    // A message stays until it has been read. A wait ends by itself.
    onScreenLeft: {}

    Tweened {
        tweener: root.manager.tweener
        PanelLayout { name: "Enter"; seconds: Theme.quick / 1000 }
        PanelLayout { name: "Exit"; seconds: Theme.quick / 1000; opacity: 0 }

        Veil { anchors.fill: parent }

        Panel {
            anchors.centerIn: parent
            width: root.manager.text.length > 170 ? 420 : 320
            height: content.height + 2 * Theme.wide
            visible: root.manager.boxVisible
            border.color: Theme.soft

            Column {
                id: content
                anchors { left: parent.left; right: parent.right; top: parent.top; margins: Theme.wide }
                spacing: Theme.room

                WaitingOrbit {
                    anchors.horizontalCenter: parent.horizontalCenter
                    visible: root.manager.waiting
                }
                Label {
                    width: parent.width
                    horizontalAlignment: Text.AlignHCenter
                    wrapMode: Text.Wrap
                    text: root.manager.text
                }
                ActionButton {
                    anchors.horizontalCenter: parent.horizontalCenter
                    visible: root.manager.buttonVisible
                    text: root.manager.button
                    onClicked: root.manager.buttonClicked()
                }
            }
        }
    }
}
