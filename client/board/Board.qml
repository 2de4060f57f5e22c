import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Elements
import Ulvar.Board

/// The board with what the mouse brings up. Fingers bring up nothing: the bar says it.
BoardView {
    id: board
    objectName: "Board"

    HexTooltip {
        id: hex
        view: board
    }
    Tip {
        objectName: "HexTip"
        target: board
        spot: hex.spot
        preferred: hex.side
        open: hex.shown && !Theme.compact
        distance: 6
        enabled: false

        Label {
            text: hex.title
            textFormat: Text.PlainText
            color: Theme.soft
            font.pixelSize: Theme.label - 1
        }
        Repeater {
            model: hex.lines
            Label {
                required property string modelData
                text: modelData
                textFormat: Text.PlainText
                font.pixelSize: Theme.label - 1
            }
        }
        Repeater {
            model: hex.prices
            Row {
                id: possibility
                required property var modelData
                spacing: Theme.gap
                Label {
                    visible: text
                    text: possibility.modelData.text
                    color: Theme.soft
                    font.pixelSize: Theme.label - 1
                    anchors.verticalCenter: parent.verticalCenter
                }
                Amounts {
                    parts: possibility.modelData.price
                    spacing: Theme.room
                }
            }
        }
    }
}
