import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Elements

/// A whole effect in one row: the gains, and after "/" the price or what they are counted for.
Row {
    id: row
    property var effect: []
    property real size: Theme.sign
    property color color: Theme.text
    property color tint: Theme.soft
    property bool prices: true

    spacing: Math.round(size * 0.3)

    Repeater {
        model: row.effect.length
        Row {
            id: line
            required property int index
            readonly property var content: row.effect[index]
            readonly property bool priced: row.prices && (content?.price.length ?? 0) > 0
            spacing: row.spacing

            Label {
                anchors.verticalCenter: parent.verticalCenter
                visible: line.index > 0
                height: row.size
                text: "+"
                color: Theme.soft
                font.pixelSize: Theme.readable(Math.round(row.size * 0.7))
            }
            Amounts {
                anchors.verticalCenter: parent.verticalCenter
                visible: line.priced
                parts: line.priced ? line.content.price : []
                size: row.size
                color: row.color
            }
            Sign {
                anchors.verticalCenter: parent.verticalCenter
                visible: line.priced && line.content.gain.length > 0
                name: "right"
                tint: Theme.faint
                size: row.size * 0.7
            }
            Amounts {
                anchors.verticalCenter: parent.verticalCenter
                parts: line.content?.gain ?? []
                size: row.size
                color: row.color
                tint: row.tint
            }
            Label {
                anchors.verticalCenter: parent.verticalCenter
                visible: (line.content?.per.length ?? 0) > 0
                height: row.size
                text: "/"
                color: Theme.soft
                font.pixelSize: Theme.readable(Math.round(row.size * 0.8))
            }
            Amounts {
                anchors.verticalCenter: parent.verticalCenter
                visible: parts.length > 0
                parts: line.content?.per ?? []
                size: Math.round(row.size * 0.9)
                spacing: 1
            }
        }
    }
}
