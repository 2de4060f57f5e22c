import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Elements
import Ulvar.Board

/// The board, and the tooltip of the hex under the mouse. Touch opens no tooltip.
BoardView {
    id: board
    objectName: "Board"

    component Words: Label {
        font.pixelSize: Theme.compact ? Theme.caption : Theme.label - 1
    }

    HexTooltip {
        id: hex
        view: board
    }
    Tip {
        objectName: "HexTip"
        target: board
        spot: hex.spot
        preferred: hex.side
        open: hex.shown
        distance: 6
        enabled: false

        Repeater {
            model: hex.lines
            Row {
                id: line
                required property var modelData
                spacing: Theme.gap
                Words {
                    visible: text
                    text: line.modelData.text
                    color: line.modelData.color.a ? line.modelData.color : Theme.soft
                    anchors.verticalCenter: parent.verticalCenter
                }
                Amounts {
                    parts: line.modelData.price
                    spacing: Theme.room
                }
                SignText {
                    visible: line.modelData.afterExchange
                    text: Texts.of("Payments/AfterExchange")
                    color: Theme.soft
                    font.pixelSize: Theme.compact ? Theme.caption : Theme.label - 1
                    anchors.verticalCenter: parent.verticalCenter
                }
            }
        }
    }
}
