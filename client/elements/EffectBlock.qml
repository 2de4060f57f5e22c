import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Elements

/// A line of an effect on a tile: the gain, and below it the price or what it is counted for.
Column {
    id: block
    property var line
    /// The size of the tile on which the block stands.
    property real size: 68

    readonly property int items: line?.gain.length ?? 0
    readonly property bool stacked: (line?.per.length ?? 0) + (line?.price.length ?? 0) > 0

    spacing: Math.round(size * 0.02)

    Amounts {
        anchors.horizontalCenter: parent.horizontalCenter
        parts: block.line?.gain ?? []
        size: Math.round(block.size * (block.stacked || block.items > 1 ? 0.29 : 0.35))
        spacing: Math.round(size * 0.25)
        tint: Theme.text
    }
    Row {
        anchors.horizontalCenter: parent.horizontalCenter
        visible: block.stacked
        spacing: Math.round(block.size * 0.06)

        Label {
            anchors.verticalCenter: parent.verticalCenter
            visible: (block.line?.per.length ?? 0) > 0
            height: Math.round(block.size * 0.27)
            text: "/"
            color: Theme.soft
            font.pixelSize: Theme.readable(Math.round(block.size * 0.22))
        }
        Amounts {
            anchors.verticalCenter: parent.verticalCenter
            visible: parts.length > 0
            parts: block.line?.per ?? []
            size: Math.round(block.size * ((block.line?.per.length ?? 0) > 1 ? 0.24 : 0.27))
            spacing: -1
        }
        Repeater {
            model: block.line?.price.length ?? 0
            Amount {
                required property int index
                anchors.verticalCenter: parent.verticalCenter
                sign: block.line?.price[index]?.sign ?? ""
                number: "−" + (block.line?.price[index]?.number ?? "")
                numberFirst: true
                size: Math.round(block.size * 0.27)
                color: Theme.soft
            }
        }
    }
}
