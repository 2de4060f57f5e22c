import QtQuick
import Ulvar.Stage

/// The white line around what the keyboard speaks to. Nothing else has one outside its edge, so that people tell it from
/// what is chosen. Where there is no room outside, it lies on the edge: `anchors.margins: 0`.
Rectangle {
    property bool shown

    anchors { fill: parent; margins: -6 }
    visible: shown
    radius: (parent?.radius ?? 0) - anchors.margins
    color: "transparent"
    border { width: 3; color: Theme.text }
}
