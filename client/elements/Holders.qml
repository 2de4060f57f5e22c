import QtQuick
import Ulvar.Stage
import Ulvar.Elements

/// Small planets on the lower edge of an item, for the players who have it.
Row {
    id: holders
    /// The kinds of these players' home planets, by their numbers in the rules.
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
