import QtQuick
import Ulvar.Stage

/// The white line around what the keyboard speaks to.
Rectangle {
    property bool shown

    anchors { fill: parent; margins: -Theme.hair }
    visible: shown
    radius: (parent?.radius ?? 0) + Theme.hair
    color: "transparent"
    border { width: 2; color: Theme.text }
}
