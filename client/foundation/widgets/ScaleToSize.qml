import QtQuick

/// Scales its content so that its width or its height has the given size:
///
///     ScaleToSize { mode: ScaleToSize.Height; size: 48; TechTile { ... } }
Item {
    id: root
    enum Mode { Width, Height }
    property int mode: ScaleToSize.Width
    property real size
    default property alias content: original.data

    readonly property real originalSize: mode === ScaleToSize.Width ? original.width : original.height
    readonly property real factor: size > 0 && originalSize > 0 ? size / originalSize : 1

    implicitWidth: original.width * factor
    implicitHeight: original.height * factor

    Item {
        id: original
        width: childrenRect.width
        height: childrenRect.height
        scale: root.factor
        transformOrigin: Item.TopLeft
    }
}
