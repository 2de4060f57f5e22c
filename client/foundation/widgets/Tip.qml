import QtQuick
import Ulvar.Stage
import Ulvar.Foundation

/// A small plate that explains an item, with an arrow that points at the item:
/// `ActionButton { Tip { text: "Order of the next round" } }`. It opens while the mouse is over the item, unless `open`
/// is set. It shows `text`, or the items in it.
Floating {
    id: tip
    property string text
    default property alias content: column.data
    readonly property bool upright: side === Floating.Below || side === Floating.Above

    open: (hover?.hovered ?? false) && (text || column.children.length > 1)
    distance: 14
    implicitWidth: plate.width
    implicitHeight: plate.height

    HoverHandler {
        id: hover
        parent: tip.target
        // A touch also reaches what lies below the touched item, and isn't over when a list takes it.
        acceptedDevices: PointerDevice.AllDevices & ~PointerDevice.TouchScreen
    }
    Rectangle {
        id: plate
        width: column.width + 2 * Theme.pad
        height: column.height + 2 * Theme.gap + 2
        radius: Theme.hair
        color: Theme.panel
        border { width: Theme.thin; color: Theme.text }

        Column {
            id: column
            x: Theme.pad
            y: Theme.gap + 1
            spacing: Theme.gap

            Label {
                width: Math.min(implicitWidth, 320)
                visible: text
                text: tip.text
                color: Theme.soft
                wrapMode: Text.Wrap
                font.pixelSize: Theme.compact ? Theme.caption : Theme.label - 1
            }
        }
    }
    // The arrow covers the edge of the plate where it begins.
    Canvas {
        readonly property real along: Math.max(Theme.pad, Math.min((tip.upright ? plate.width : plate.height) - Theme.pad, tip.arrow))
        width: 18
        height: 18
        x: tip.upright ? along - 9 : tip.side === Floating.Right ? -9 : plate.width - 9
        y: !tip.upright ? along - 9 : tip.side === Floating.Below ? -9 : plate.height - 9
        rotation: [0, 180, 270, 90][tip.side]
        onPaint: {
            const pen = getContext("2d");
            pen.reset();
            pen.beginPath();
            pen.moveTo(0.5, 10);
            pen.lineTo(9, 1);
            pen.lineTo(17.5, 10);
            pen.fillStyle = Theme.panel;
            pen.fill();
            pen.lineWidth = 1;
            pen.strokeStyle = Theme.text;
            pen.stroke();
        }
    }
}
