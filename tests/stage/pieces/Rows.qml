import QtQuick
import Ulvar.Stage
import Ulvar.Foundation

/// As many beside each other as there is room for.
Column {
    padding: Theme.wide
    spacing: Theme.wide

    ValueSlider {
        id: room
        from: 100
        to: 600
        value: 300
        width: 600
    }
    Panel {
        width: room.value
        height: rows.height

        Flow {
            id: rows
            objectName: "rows"
            width: parent.width
            spacing: 10

            Repeater {
                model: 5
                Panel {
                    width: 100
                    height: 60
                    color: Theme.raised
                }
            }
        }
    }
}
