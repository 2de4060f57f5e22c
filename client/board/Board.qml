import QtQuick
import Ulvar.Stage
import Ulvar.Foundation
import Ulvar.Elements
import Ulvar.Board

/// The board with what the mouse brings up. Fingers bring up nothing: they pick a hex, and see it from close by.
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

        Words {
            text: hex.title
            color: Theme.soft
        }
        Repeater {
            model: hex.lines
            Words {
                required property string modelData
                text: modelData
            }
        }
        Repeater {
            model: hex.prices
            Row {
                id: possibility
                required property var modelData
                spacing: Theme.gap
                Words {
                    visible: text
                    text: possibility.modelData.text
                    color: Theme.soft
                    anchors.verticalCenter: parent.verticalCenter
                }
                Amounts {
                    parts: possibility.modelData.price
                    spacing: Theme.room
                }
                SignText {
                    visible: possibility.modelData.afterExchange
                    text: Texts.of("Payments/AfterExchange")
                    color: Theme.soft
                    font.pixelSize: Theme.compact ? Theme.caption : Theme.label - 1
                    anchors.verticalCenter: parent.verticalCenter
                }
            }
        }
    }
}
