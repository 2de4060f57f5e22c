import QtQuick

/// Lays its content out in a fixed size and shows that as large as its parent allows. What the parent has left over on
/// one side goes to the content where this is set.
Item {
    required property size referenceResolution
    property bool maxWidth: false
    property bool maxHeight: false

    anchors.centerIn: parent
    scale: Math.min(parent.width / referenceResolution.width, parent.height / referenceResolution.height) || 1
    width: maxWidth ? parent.width / scale : referenceResolution.width
    height: maxHeight ? parent.height / scale : referenceResolution.height
}
