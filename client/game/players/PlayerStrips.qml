import QtQuick
import Ulvar.Stage
import Ulvar.Game

Column {
    id: column
    required property PlayerInfoManager manager

    objectName: "Strips"
    spacing: GameAreas.betweenStrips

    Repeater {
        model: column.manager.count

        PlayerStripItem {
            required property int index
            width: column.width
            strip: column.manager.strip(index)
            first: index === 0
        }
    }
}
