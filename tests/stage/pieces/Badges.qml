import QtQuick
import Ulvar.Stage
import Ulvar.Foundation

Row {
    padding: Theme.wide
    spacing: Theme.wide

    Repeater {
        model: [0, 7, 12, 150]
        ActionButton {
            id: button
            required property int modelData
            property int count: modelData
            sign: "messages"
            onClicked: count++

            Badge {
                anchors { horizontalCenter: parent.right; verticalCenter: parent.top }
                count: button.count
            }
        }
    }
}
