import QtQuick
import Ulvar.Stage
import Ulvar.Foundation

Column {
    padding: Theme.wide
    spacing: Theme.wide

    Row {
        spacing: Theme.room

        Repeater {
            model: ["Basic", "Button", "Panel", "Positive", "Negative", "Text"]
            Column {
                required property string modelData
                required property int index
                spacing: Theme.gap

                Rectangle {
                    width: 120
                    height: 60
                    radius: Theme.corner
                    color: shade.color
                    border { width: Theme.thin; color: Theme.line }
                }
                Label {
                    text: modelData
                    color: Theme.soft
                    font.pixelSize: Theme.caption
                }
                UIColorPicker {
                    id: shade
                    type: index
                    hueOffset: hue.value
                    saturationMultiplier: saturation.value
                    valueMultiplier: brightness.value
                }
            }
        }
    }
    Grid {
        columns: 2
        columnSpacing: Theme.room
        verticalItemAlignment: Grid.AlignVCenter

        Label { text: "Hue" }
        ValueSlider { id: hue; from: -180; to: 180; width: 360 }
        Label { text: "Saturation" }
        ValueSlider { id: saturation; to: 2; value: 1; width: 360 }
        Label { text: "Brightness" }
        ValueSlider { id: brightness; to: 2; value: 1; width: 360 }
    }
}
