import QtQuick
import Ulvar.Stage

/// A bar of five parts, of which `value` are filled.
Row {
    id: bar
    property int value: 0
    property real partWidth: 16
    property color ink: Theme.text

    spacing: 4

    Repeater {
        model: 5
        Rectangle {
            required property int index
            width: bar.partWidth
            height: 6
            radius: height / 2
            color: index < bar.value ? bar.ink : Theme.line
        }
    }
}
