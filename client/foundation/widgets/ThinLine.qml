import QtQuick
import Ulvar.Stage

/// Between parts, across or upright: `ThinLine { width: parent.width }`, `ThinLine { height: parent.height }`.
Rectangle {
    implicitWidth: Theme.thin
    implicitHeight: Theme.thin
    // Qt, where it draws without a graphics card, leaves gaps in thin lines that are quite opaque.
    color: Qt.alpha(Theme.line, 0.99)
}
