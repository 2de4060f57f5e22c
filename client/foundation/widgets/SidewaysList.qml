import QtQuick
import Ulvar.Stage

/// A row that may be wider than its room: `SidewaysList { Row { ... } }`. The user scrolls it by dragging or with the
/// wheel. Lines below the row show which part is visible, and a click on one leads to its part.
Item {
    id: root
    default property alias content: list.flickableData
    readonly property bool scrolls: list.contentWidth > list.width
    /// The height of the area for the lines below the row.
    property real footHeight: 2 * Theme.room + 6
    readonly property real last: Math.max(0, list.contentWidth - list.width)

    function slideTo(place: real): void {
        slide.to = Math.max(0, Math.min(place, last));
        slide.restart();
    }

    // Leaves room for the focus ring around the items in the row.
    Item {
        anchors { fill: parent; margins: -6 }
        clip: root.scrolls

        Flickable {
            id: list
            /// The wheel moves a row so much farther than a list, because its items are longer than lines are high.
            readonly property real wheelFactor: 3
            anchors { fill: parent; margins: 6 }
            contentWidth: contentItem.childrenRect.width
            interactive: root.scrolls
            // A row that stopped at its ends would leave a drag there to the button under the pointer, as a click.
            boundsBehavior: Flickable.DragOverBounds

            NumberAnimation { id: slide; target: list; property: "contentX"; duration: Theme.normal; easing.type: Theme.easeIn }
        }
    }
    Row {
        anchors { horizontalCenter: parent.horizontalCenter; top: parent.bottom }
        visible: root.scrolls

        Repeater {
            id: parts
            model: Math.ceil(list.contentWidth / Math.max(1, list.width))

            MouseArea {
                id: part
                required property int index
                readonly property real step: root.last / Math.max(1, parts.count - 1)
                readonly property bool current: Math.abs(list.contentX - index * step) <= step / 2

                objectName: `Part${index}`
                width: line.width + Theme.gap
                height: root.footHeight
                hoverEnabled: true
                onClicked: root.slideTo(index * step)

                Rectangle {
                    id: line
                    anchors.centerIn: parent
                    width: part.current ? 40 : 16
                    height: Math.min(6, root.footHeight / 2)
                    radius: height / 2
                    color: part.current ? Theme.edgeStrong : part.containsMouse ? Theme.edge : Theme.hover
                }
            }
        }
    }
}
