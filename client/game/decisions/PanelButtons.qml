import QtQuick
import Ulvar.Stage

/// The buttons at the foot of a panel, the committing one last. On phones that one has the whole width when it is alone.
Item {
    default property alias buttons: row.data

    readonly property bool isAlone: row.visibleChildren.length === 1

    width: parent?.width ?? 0
    height: row.height + (Theme.compact ? Theme.gap : Theme.wide + 4)

    Row {
        id: row
        anchors { right: parent.right; bottom: parent.bottom }
        spacing: Theme.gap
    }
}
