import QtQuick
import Ulvar.Stage

/// A line between two parts of a screen: `ThinLine { width: parent.width }`, `ThinLine { height: parent.height }`.
Rectangle {
    implicitWidth: Theme.thin
    implicitHeight: Theme.thin
    // Not quite opaque, because Qt leaves gaps in thin opaque lines when it draws without a graphics card.
    color: Qt.alpha(Theme.line, 0.99)
}
