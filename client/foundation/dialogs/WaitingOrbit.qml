import QtQuick
import Ulvar.Stage
import Ulvar.Foundation

/// Two planets that circle while the client waits for something.
Item {
    implicitWidth: Theme.touch
    implicitHeight: Theme.touch

    Rectangle {
        anchors.fill: parent
        radius: width / 2
        color: "transparent"
        border { width: 2; color: Theme.line }
    }
    Item {
        anchors.fill: parent
        Rotate on rotation { rotationsPerSecond: 0.25 }
        Sign {
            name: "planet-terra"
            size: Theme.signTiny
            x: parent.width * 0.85 - size / 2
            y: parent.height * 0.15 - size / 2
        }
        Sign {
            name: "planet-volcanic"
            size: Theme.signMark
            x: parent.width * 0.15 - size / 2
            y: parent.height * 0.85 - size / 2
        }
    }
}
