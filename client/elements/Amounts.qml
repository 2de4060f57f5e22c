import QtQuick
import Ulvar.Stage
import Ulvar.Elements

/// Signs with numbers in a row. `parts` is a price, or one part of an effect, as `Effects` returns it.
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
            part: row.parts[index]
            size: row.size
            color: row.color
            tint: row.tint
        }
    }
}
