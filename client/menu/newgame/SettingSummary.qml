import QtQuick
import Ulvar.Stage
import Ulvar.Foundation

/// A list of the chosen settings, only to read: `SettingSummary { rows: manager.summary; width: parent.width }`.
Column {
    id: summary
    property var rows: []

    Repeater {
        model: summary.rows.length
        Item {
            id: line
            required property int index
            readonly property var row: summary.rows[index] ?? {}
            width: summary.width
            height: 40

            Label {
                anchors.verticalCenter: parent.verticalCenter
                text: line.row.text ?? ""
                font.pixelSize: Theme.label
            }
            Label {
                anchors { right: parent.right; verticalCenter: parent.verticalCenter }
                text: line.row.shown ?? ""
                font { pixelSize: Theme.label; weight: Font.Bold }
            }
            ThinLine {
                anchors.bottom: parent.bottom
                width: parent.width
            }
        }
    }
}
