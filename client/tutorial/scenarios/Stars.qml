import QtQuick
import Ulvar.Stage

/// A row of stars, of which `count` are filled. A fourth star shows only if it is filled.
Row {
    id: root
    property int count: 0
    property int total: Math.max(3, count)
    property real size: Theme.signTiny

    spacing: 6

    Repeater {
        model: root.total
        Sign {
            required property int index
            name: index < root.count ? "star" : "star-empty"
            tint: index < root.count ? Theme.points : Theme.edge
            size: root.size
        }
    }
}
