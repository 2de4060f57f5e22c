import QtQuick
import Ulvar.Foundation

/// Takes what is dropped beside all other targets of a page, in the whole window. It has to be declared before them, so
/// that they lie over it.
DropTarget {
    anchors { fill: parent; margins: -10000 }
}
