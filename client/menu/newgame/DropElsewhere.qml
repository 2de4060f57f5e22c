import QtQuick
import Ulvar.Foundation

/// The rest of the window: takes what is dropped beside all other targets of a page. It stands before them.
DropTarget {
    anchors { fill: parent; margins: -10000 }
}
