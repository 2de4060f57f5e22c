import QtQuick

/// Fills its parent as far as its shape allows: `AspectRatioFitter { minAspectRatio: 4 / 3; maxAspectRatio: 2 }`.
Item {
    /// The limits for its width divided by its height. Between them it has the shape of its parent.
    property real minAspectRatio: 1
    property real maxAspectRatio: minAspectRatio
    /// Whether it covers the whole parent and stands out beyond it, as a background does.
    property bool envelope: false

    readonly property size room: parent ? Qt.size(parent.width, parent.height) : Qt.size(1, 1)
    readonly property real parentRatio: room.width / room.height
    readonly property real aspectRatio: Math.min(Math.max(parentRatio, minAspectRatio), maxAspectRatio)
    readonly property bool asWideAsParent: (aspectRatio >= parentRatio) !== envelope

    anchors.centerIn: parent
    width: asWideAsParent ? room.width : room.height * aspectRatio
    height: asWideAsParent ? room.width / aspectRatio : room.height
}
