import QtQuick
import Ulvar.Stage
import Ulvar.Elements

/// The small planets of those who hold a thing, side by side on its lower edge.
Row {
    id: holders
    /// Home planets, by their numbers in the rules.
    property var kinds: []
    property real size: Theme.signTiny

    spacing: -Math.round(size * 0.2)

    Repeater {
        model: holders.kinds.length
        Planet {
            required property int index
            kind: holders.kinds[index] ?? -1
            size: holders.size
        }
    }
}
