import QtQuick
import Ulvar.Stage
import Ulvar.Foundation

Rectangle {
    /// How much is done, from 0 to 1.
    property real progress

    anchors.fill: parent
    color: Theme.space
    Component.onCompleted: ControllerSelectable.requestFocus()

    Column {
        anchors.centerIn: parent
        spacing: Theme.wide

        Sign {
            anchors.horizontalCenter: parent.horizontalCenter
            name: "wordmark"
            size: 240
        }
        Rectangle {
            width: 320
            height: Theme.hair
            radius: height / 2
            color: Theme.line

            Rectangle {
                width: parent.width * progress
                height: parent.height
                radius: height / 2
                color: Theme.text
            }
        }
        Label {
            anchors.horizontalCenter: parent.horizontalCenter
            text: Math.floor(progress * 100) + "%"
            color: Theme.soft
            font { pixelSize: Theme.label; weight: Font.Bold }
        }
    }
}
