import QtQuick

/// Lays its content out in a fixed size and scales it to fit into the parent. With `maxWidth` or `maxHeight` the
/// content also gets the room that the parent has left in that direction.
Item {
    required property size referenceResolution
    property bool maxWidth: false
    property bool maxHeight: false

    anchors.centerIn: parent
    scale: Math.min(parent.width / referenceResolution.width, parent.height / referenceResolution.height) || 1
    width: maxWidth ? parent.width / scale : referenceResolution.width
    height: maxHeight ? parent.height / scale : referenceResolution.height
}
