import QtQuick
import Ulvar.Stage
import Ulvar.Foundation

/// The white frame around what the guide means.
Rectangle {
    id: mark
    /// On the canvas.
    required property rect place
    property bool isHex: false
    /// Between the frame and its place.
    property real distance: Theme.hair + 2

    x: place.x - distance
    y: place.y - distance
    width: place.width + 2 * distance
    height: place.height + 2 * distance
    radius: isHex ? width / 2 : Theme.corner + distance
    color: "transparent"
    border { width: 3; color: Theme.text }

    // It stands out from what is bright itself.
    Rectangle {
        anchors { fill: parent; margins: -2 }
        z: -1
        radius: mark.radius + 2
        color: "transparent"
        border { width: Math.min(7, mark.distance + 2); color: Theme.ink }
        opacity: 0.6
    }
}
