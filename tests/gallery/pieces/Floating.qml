import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Pieces

Item {
    anchors.fill: parent

    Repeater {
        // In the corners tips turn, and stay inside.
        model: [[0, 0], [1, 0], [0, 1], [1, 1], [0.5, 0.5]]
        ActionButton {
            required property var modelData
            x: modelData[0] * (parent.width - width)
            y: modelData[1] * (parent.height - height)
            text: "Hex"

            Tip {
                open: true
                text: "Mine, Vessa planet"

                SignText { text: "<credits> 2   <ore> 1   <qic> 1" }
            }
        }
    }
    ActionButton {
        anchors { horizontalCenter: parent.horizontalCenter; top: parent.top; topMargin: 200 }
        text: "Menu"
        sign: "menu"
        onClicked: menu.open = !menu.open

        Floating {
            id: menu
            open: true
            preferred: Floating.Right

            Panel {
                width: 200
                height: 160
            }
        }
    }
    Tip {
        open: true
        spot: Qt.rect(300, 700, 80, 60)
        preferred: Floating.Left
        text: "A part of something"
    }
    Rectangle {
        x: 300; y: 700; width: 80; height: 60
        color: Theme.raised
    }
}
