import QtQuick
import Ulvar.Stage
import Ulvar.Foundation

/// Samples under a heading: `Section { title: "Switches"; Toggle {} }`. Two stand beside each other where there is room.
Column {
    id: section
    property string title
    property string note
    /// It takes the whole width.
    property bool wide: false
    default property alias samples: row.data

    readonly property real room: parent ? parent.width - 2 * Theme.wide : 0
    width: wide || room < 1200 ? room : (room - 2 * Theme.wide) / 2
    spacing: Theme.room

    Column {
        width: parent.width
        spacing: Theme.gap

        Label {
            text: section.title
            font.pixelSize: Theme.title
        }
        Rectangle {
            width: parent.width
            height: Theme.thin
            color: Theme.line
        }
        Label {
            width: parent.width
            visible: text
            wrapMode: Text.Wrap
            text: section.note
            color: Theme.soft
            font.pixelSize: Theme.label
        }
    }
    Flow {
        id: row
        width: parent.width
        spacing: Theme.wide
    }
}
