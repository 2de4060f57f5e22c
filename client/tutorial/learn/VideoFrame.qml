import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Tutorial

/// A video over the screen, as large as the screen allows.
Modal {
    id: root
    required property VideoPlayerManager manager

    anchors.fill: parent
    open: manager.tweener.open
    onCancelled: manager.hide()

    Tweened {
        tweener: root.manager.tweener
        PanelLayout { name: "Enter"; seconds: Theme.normal / 1000; easing: Theme.easeIn }
        PanelLayout { name: "Exit"; seconds: Theme.quick / 1000; opacity: 0 }

        Veil {
            anchors.fill: parent
            opacity: 0.85
            onClicked: root.manager.hide()
        }
        Panel {
            anchors.centerIn: parent
            width: screen.width + 20
            height: screen.height + 20

            Loader {
                id: screen
                readonly property size room: Qt.size(root.width - 40, root.height - 40)
                anchors.centerIn: parent
                width: Math.min(room.width, room.height * 16 / 9)
                height: width * 9 / 16
                active: root.manager.url !== ""
                sourceComponent: Item {
                    VideoPicture {
                        id: video
                        readonly property real ratio: pictureSize.height > 0 ? pictureSize.width / pictureSize.height : 16 / 9
                        anchors.centerIn: parent
                        width: Math.min(parent.width, parent.height * ratio)
                        height: width / ratio
                        url: root.manager.url
                        loops: root.manager.loops
                    }
                    WaitingOrbit {
                        anchors.centerIn: parent
                        visible: video.pictureSize.width <= 0 && !video.failed
                    }
                    Label {
                        objectName: "NoVideo"
                        anchors.centerIn: parent
                        visible: video.failed
                        text: Texts.of("Tutorial/CannotPlay")
                        color: Theme.faint
                    }
                }
            }
            RoundButton {
                objectName: "CloseVideo"
                anchors { right: parent.right; top: parent.top; margins: Theme.room }
                sign: "close"
                onClicked: root.manager.hide()
            }
        }
    }
}
