import QtQuick
import Ulvar.Stage

/// A line between two parts of a screen: `ThinLine { width: parent.width }`, `ThinLine { height: parent.height }`.
Rectangle {
    implicitWidth: Theme.thin
    implicitHeight: Theme.thin
    color: Theme.line
}
