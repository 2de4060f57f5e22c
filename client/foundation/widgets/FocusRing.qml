import QtQuick
import Ulvar.Stage

/// The white ring around the item that has the focus. It lies outside the item's edge, which marks what is chosen.
/// Where there is no room outside, `anchors.margins: 0` puts it on the edge.
Rectangle {
    property bool shown

    anchors { fill: parent; margins: -6 }
    visible: shown
    radius: (parent?.radius ?? 0) - anchors.margins
    color: "transparent"
    border { width: 3; color: Theme.text }
}
