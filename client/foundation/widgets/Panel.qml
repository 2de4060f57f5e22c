import QtQuick
import Ulvar.Stage

/// The plate on which things stand.
Rectangle {
    color: Theme.panel
    border.color: Theme.line
    border.width: Theme.thin
    radius: Theme.cornerLarge
}
