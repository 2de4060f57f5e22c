import QtQuick
import Ulvar.Stage
import Ulvar.Foundation

/// A text, with its first line as the title, and buttons. Further items can stand below the text as its `content`.
Panel {
    id: box
    property string text
    /// Whether only the title is shown.
    property bool folded: false
    default property alias buttons: buttonRow.data
    property alias corner: cornerRow.data
    property alias content: contentColumn.data
    /// Whether the box needs room for its content. Content that is hidden at times sets this itself.
    property bool hasContent: contentColumn.children.length > 0
    /// The largest width for a button.
    readonly property real room: width - 2 * Theme.wide
    readonly property int titleEnd: text.indexOf("\n")

    implicitWidth: 420
    implicitHeight: column.y + column.implicitHeight + Theme.wide
    border.color: Theme.soft

    Column {
        id: column
        anchors { left: parent.left; right: parent.right; top: parent.top; margins: Theme.wide; topMargin: Theme.wide - Theme.hair }
        spacing: Theme.pad

        Label {
            width: parent.width - (cornerRow.width ? cornerRow.width + Theme.gap : 0)
            wrapMode: Text.Wrap
            font { pixelSize: Theme.title; weight: Font.DemiBold }
            text: box.titleEnd < 0 ? box.text : box.text.slice(0, box.titleEnd)
        }
        Label {
            width: parent.width
            visible: text && !box.folded
            wrapMode: Text.Wrap
            color: Theme.soft
            font.pixelSize: Theme.label
            text: box.titleEnd < 0 ? "" : box.text.slice(box.titleEnd + 1)
        }
        Column {
            id: contentColumn
            width: parent.width
            topPadding: Theme.hair
            visible: box.hasContent && !box.folded
        }
        Item {
            width: parent.width
            height: buttonRow.width > 0 ? buttonRow.height + Theme.room : 0
            visible: !box.folded

            // Buttons that don't fit into one row stand below each other.
            Flow {
                id: buttonRow
                anchors { right: parent.right; bottom: parent.bottom }
                width: {
                    let all = -spacing;
                    for (let i = 0; i < children.length; i++)
                        all += children[i].visible ? children[i].width + spacing : 0;
                    return Math.min(all, parent.width);
                }
                spacing: Theme.pad
            }
        }
    }
    Row {
        id: cornerRow
        anchors { right: parent.right; top: parent.top; margins: Theme.pad }
        spacing: Theme.gap
    }
}
