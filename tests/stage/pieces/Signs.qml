import QtQuick
import Ulvar.Stage

Column {
    padding: Theme.wide
    spacing: Theme.room

    Label {
        text: "Ulvar"
        font.pixelSize: Theme.display
        font.weight: Font.Light
    }
    Sign {
        name: "wordmark"
        size: 160
    }
    Row {
        spacing: Theme.gap
        Repeater {
            model: Theme.kinds
            Sign {
                required property string modelData
                name: `planet-${modelData}`
                size: 56
            }
        }
    }
    Row {
        spacing: Theme.gap
        Repeater {
            model: Theme.kindColors.slice(0, 7)
            Column {
                required property color modelData
                Sign {
                    name: "planetary-institute"
                    tint: modelData
                    size: 48
                }
                Sign {
                    name: "planetary-institute"
                    tint: modelData
                    size: 48
                    flat: true
                }
            }
        }
    }
}
