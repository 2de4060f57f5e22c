import QtQuick
import Ulvar.Stage
import Ulvar.Foundation

/// A picture that is repeated and slides along without end, for decoration.
Item {
    id: root
    property alias source: picture.source
    /// How far the picture moves in `duration`, to the right and down, in widths and heights of the picture.
    property point direction: Qt.point(0, 1)
    /// The time for the way in `direction`, in seconds.
    property real duration: 1
    property bool running: true

    property real way: 0
    clip: true

    Image {
        id: picture
        readonly property size tile: Qt.size(implicitWidth, implicitHeight)
        x: tile.width * (root.way * root.direction.x % 1 - 1)
        y: tile.height * (root.way * root.direction.y % 1 - 1)
        width: root.width + 2 * tile.width
        height: root.height + 2 * tile.height
        fillMode: Image.Tile
        horizontalAlignment: Image.AlignLeft
        verticalAlignment: Image.AlignTop
    }
    Drift on way {
        running: root.running && Theme.motion > 0
        seconds: root.duration
    }
}
