import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Pieces

Item {
    id: piece
    property int bid
    property string hits: "Press the mine"
    property int presses

    anchors.fill: parent

    Page {
        Section {
            title: "Two actions"
            note: "A click adds one. The right button adds five, and so does holding, over and over."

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
                height: Theme.touch
                text: piece.bid
                font { pixelSize: Theme.title; weight: Font.Bold }
            }
        }
        Section {
            title: "Grows under the mouse"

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
        }
        Section {
            title: "Only what is drawn can be hit"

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
                height: 128
                text: piece.hits
            }
        }
        Section {
            title: "An overlay that lets presses through"

            Label {
                text: `${piece.presses} presses on this side`
                color: Theme.soft
            }
        }
    }
    ClickthroughOverlay {
        anchors.fill: parent
        onPassed: piece.presses++
    }
}
