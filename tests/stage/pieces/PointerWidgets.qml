import QtQuick
import Ulvar.Stage
import Ulvar.Foundation

Item {
    id: piece
    property int bid
    property string hits: "Press the mine"
    property int presses

    Column {
        padding: Theme.wide
        spacing: Theme.wide

        // One more by a click, five more by the right button or by holding it.
        Row {
            spacing: Theme.room
            DualButton {
                objectName: "more"
                sign: "plus"
                onClicked: piece.bid++
                onAlternativeClicked: piece.bid += 5
            }
            DualButton {
                enabled: false
                sign: "plus"
            }
            Label {
                anchors.verticalCenter: parent.verticalCenter
                text: piece.bid
                font { pixelSize: Theme.title; weight: Font.Bold }
            }
        }

        // Grows under the mouse.
        Panel {
            width: 200
            height: 96
            color: Theme.raised
            ScaleOnMouseOver {}
            Label {
                anchors.centerIn: parent
                text: "Look closer"
            }
        }

        // Only what is drawn can be hit.
        Row {
            spacing: Theme.room
            Sign {
                name: "mine"
                size: 128
                MouseArea {
                    objectName: "mine"
                    anchors.fill: parent
                    containmentMask: SignMask { sign: "mine"; size: 128 }
                    onPressed: piece.hits = "Hit"
                }
            }
            Label {
                anchors.verticalCenter: parent.verticalCenter
                text: piece.hits
            }
        }
        Label {
            text: `${piece.presses} presses on this side`
            color: Theme.soft
        }
    }
    ClickthroughOverlay {
        anchors.fill: parent
        onPassed: piece.presses++
    }
}
