import QtQuick
import QtQuick.Templates as T
import Ulvar.Stage

/// A scroll bar that can be dragged: `Flickable { T.ScrollBar.vertical: ScrollBar {} }`.
T.ScrollBar {
    id: bar

    readonly property real thickness: Theme.hair + (hovered || pressed ? 2 : 0)

    implicitWidth: Theme.pad
    implicitHeight: Theme.pad
    padding: 3
    minimumSize: orientation === Qt.Vertical ? Math.min(1, 32 / Math.max(1, height)) : Math.min(1, 32 / Math.max(1, width))
    visible: size < 1

    // The ring for a view that has the focus. It lies outside the view, which would cut it off.
    Item {
        readonly property Item view: bar.parent
        parent: view?.parent ?? null
        x: view?.x ?? 0
        y: view?.y ?? 0
        width: view?.width ?? 0
        height: view?.height ?? 0
        visible: Theme.led && bar.Window.activeFocusItem === view

        FocusRing { shown: true }
    }
    contentItem: Item {
        Rectangle {
            readonly property bool upright: bar.orientation === Qt.Vertical
            x: upright ? parent.width - width : 0
            y: upright ? 0 : parent.height - height
            width: upright ? bar.thickness : parent.width
            height: upright ? parent.height : bar.thickness
            radius: bar.thickness / 2
            color: bar.pressed ? Theme.text : bar.hovered ? Theme.soft : Theme.edge
        }
    }
}
