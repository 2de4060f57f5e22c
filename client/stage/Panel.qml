import QtQuick

/// The plate on which things stand.
Rectangle {
    color: Theme.panel
    border.color: Theme.line
    border.width: 1
    radius: Theme.cornerLarge
}
