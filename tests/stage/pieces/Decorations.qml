import QtQuick
import Ulvar.Stage
import Ulvar.Foundation

Row {
    padding: Theme.wide
    spacing: Theme.wide

    Rectangle {
        width: 96
        height: 96
        radius: width / 2
        color: "transparent"
        border { width: 3; color: Theme.can }
        opacity: asked.value

        Pulse {
            id: asked
            running: Theme.motion > 0
        }
    }
    Sign {
        name: "planet-volcanic"
        size: 96
        Rotate on rotation { rotationsPerSecond: 0.1 }
    }
    TextureScroll {
        width: 240
        height: 96
        source: `image://signs/star/${Theme.line}`
        direction: Qt.point(1, 0)
    }
    HALController { size: 96 }
}
