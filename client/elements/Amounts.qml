import QtQuick
import Ulvar.Stage
import Ulvar.Elements

/// Signs and numbers in a row, as `Effects` and prices list them.
Row {
    id: row
    property var parts: []
    property real size: Theme.sign
    property color color: Theme.text
    property color tint: Theme.soft

    spacing: Math.round(size * 0.3)

    Repeater {
        model: row.parts.length
        Amount {
            required property int index
            readonly property var part: row.parts[index]
            sign: part?.sign ?? ""
            number: part?.number ?? ""
            size: row.size
            color: row.color
            tint: row.tint
        }
    }
}
