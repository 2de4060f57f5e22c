import QtQuick
import Ulvar.Stage

/// The buttons at the foot of a panel, the committing one last. On phones a button that is alone takes the whole width.
Item {
    default property alias buttons: row.data

    property real spaceAbove: Theme.wide + 4
    readonly property bool isAlone: row.visibleChildren.length === 1

    width: parent?.width ?? 0
    height: row.height + spaceAbove

    Row {
        id: row
        anchors { right: parent.right; bottom: parent.bottom }
        spacing: Theme.gap
    }
}
