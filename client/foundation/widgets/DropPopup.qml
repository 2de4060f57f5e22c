import QtQuick
import QtQuick.Templates as T
import Ulvar.Stage
import Ulvar.Foundation

/// A popup below its parent, or above it where there is more room. Its layer isn't scaled with the window.
T.Popup {
    readonly property real distance: Theme.hair + 2
    property real roomAbove
    property real roomBelow
    readonly property real wanted: contentItem.implicitHeight + 2 * padding
    readonly property size screen: Qt.size(parent?.Window.width ?? 0, parent?.Window.height ?? 0)
    readonly property bool below: wanted <= roomBelow || roomBelow >= roomAbove

    // A press anywhere beside the popup closes it and does nothing else.
    modal: true
    dim: false
    onAboutToShow: {
        // A combo box would keep its list open when the box itself is pressed.
        closePolicy = T.Popup.CloseOnEscape | T.Popup.CloseOnPressOutside;
        const top = parent.mapToItem(null, 0, 0).y / Theme.zoom;
        roomAbove = top - distance;
        roomBelow = parent.Window.height / Theme.zoom - top - parent.height - distance;
    }
    // The room was measured in a window of another size.
    onScreenChanged: close()
    y: below ? (parent?.height ?? 0) + distance : -height - distance
    width: parent?.width ?? 0
    height: Math.min(wanted, 8 * Theme.touch, below ? roomBelow : roomAbove)
    padding: Theme.hair
    scale: Theme.zoom
    transformOrigin: Item.TopLeft

    background: Rectangle {
        radius: Theme.corner
        color: Theme.raised
        border { width: Theme.thin; color: Theme.soft }
    }
}
