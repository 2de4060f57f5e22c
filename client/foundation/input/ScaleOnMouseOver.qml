import QtQuick

/// Makes the item in which it stands a little larger while the mouse is over it.
HoverHandler {
    property real factor: 1.05

    acceptedDevices: PointerDevice.Mouse | PointerDevice.TouchPad
    onHoveredChanged: parent.scale *= hovered ? factor : 1 / factor
}
